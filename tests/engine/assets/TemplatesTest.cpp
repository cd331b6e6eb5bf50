/*
 * Checks that the templates and layouts of the built game lead to pictures that exist. One test
 * reads the layout sources word by word; the other makes the keys of figures, buildings and
 * effects from the catalogue's lists and examines the clips, parts and particle layers derived
 * from them. Both load the built art first and stop if that fails.
 */
#include "engine/assets/Templates.h"

#include <filesystem>
#include <fstream>

#include "BuildPaths.h"
#include "engine/assets/Pictures.h"

namespace engine {

// Layouts name pictures by "sprite=NAME"; a wrong one would show nothing.
TEST(Content, LayoutsNamePicturesThatExist) {
  const auto loaded = Pictures::Load(BF_BUILD_DIR "/assets/art");
  ASSERT_TRUE(loaded) << loaded.Error();
  int count = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator(BF_SOURCE_DIR "/content/ui")) {
    std::ifstream in(file.path());
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
      for (const std::string& word : SplitWords(line)) {
        // Names with a $ are not complete until they are filled in, so they are passed over.
        // "sprite=" has 7 characters: a longer word has a name, which starts at 7.
        if (word.starts_with("sprite=") && word.find('$') == std::string::npos && word.size() > 7) {
          EXPECT_TRUE((*loaded)->Find(word.substr(7))) << file.path() << ":" << number << " " << word;
          ++count;
        }
      }
    }
  }
  // Guards against a wrong folder or pattern, with which the loops would pass without testing
  // anything.
  EXPECT_GT(count, 0);
}

TEST(Content, BoardTemplatesAreComplete) {
  const auto loaded = Pictures::Load(BF_BUILD_DIR "/assets/art");
  ASSERT_TRUE(loaded) << loaded.Error();
  const Pictures& pictures = **loaded;
  const std::string folder = "02CoreGameBundle/Prefabs/CoreGame/";
  const NameLists::List* units = pictures.Keys().Lists().Find("unit");
  ASSERT_TRUE(units);
  int revived = 0;
  // The map leads from each name to its row's index, so other names of a unit are tested as well.
  for (const auto& [name, row] : units->names) {
    for (const char* end : {"_Blue.prefab", "_Red_B.prefab", "_Gray.prefab"}) {
      const Asset* figure = pictures.Keys().Find(folder + "Character/Role_" + name + end);
      ASSERT_TRUE(figure) << name;
      EXPECT_TRUE(pictures.Find(figure->Get("picture"))) << name;
      const std::vector<Clip> clips = ClipsOf(*figure, pictures);
      ASSERT_GE(clips.size(), 4u) << name;
      // Clips are told by position here: the attack is third, and a revival, if the unit's fifth
      // cell asks for one, comes last.
      EXPECT_EQ(clips[2].name, "Attack");
      EXPECT_FALSE(clips[2].loop);
      const bool revives = units->rows[std::size_t(row)][4] == "Revival";
      EXPECT_EQ(clips.back().name == "Revival", revives) << name;
      revived += revives;
    }
    EXPECT_TRUE(
        pictures.Find(pictures.Keys().Find(folder + "Build/Build_" + name + "_Red_New.prefab")->Get("picture")));
  }
  // At least one unit must revive, or the comparison above would never have met that case.
  EXPECT_GT(revived, 0);
  EXPECT_EQ(PartsOf(*pictures.Keys().Find(folder + "Character/Role_Gargoyle_Red")),
            (std::vector<std::string>{"IceBall", "SkillEff"}));

  for (const auto& row : pictures.Keys().Lists().Find("effect")->rows) {
    const auto layers = LayersOf(*pictures.Keys().Find("EffectsBundle/Effects/" + row[0] + "Blue.prefab"), pictures);
    EXPECT_FALSE(layers.empty()) << row[0];
    for (const ParticleLayer& layer : layers) {
      // A layer needs a picture, particles to send out and a life longer than zero to be seen.
      EXPECT_TRUE(layer.once.sprite) << row[0];
      EXPECT_GT(layer.once.burst, 0) << row[0];
      EXPECT_GT(layer.once.life.to, 0) << row[0];
    }
  }
}

}  // namespace engine
