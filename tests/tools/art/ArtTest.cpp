/*
 * Drives the built art tool through the shell and checks the files it leaves. The constructor
 * writes one icon and imports it as a pack, since Draw passes that pack on with the recipe a.art,
 * the list of wanted keys and the cache. The tests then read the atlas index, the list of keys
 * without a rule and the error text. A second Draw in the same test meets the output and cache of
 * the first, and the checks on unchanged and vanished files rest on that.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include <unistd.h>

#include "BuildPaths.h"

// Runs the tool over a handful of recipes in a folder of its own.
class Art : public testing::Test {
 protected:
  Art() {
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    Write("icons.json", R"({"width":8,"icons":{"dot":{"body":"<path fill=\"currentColor\" d=\"M0 0h8v8H0z\"/>"}}})");
    EXPECT_EQ(Run("import " + folder_ + "/pack set=" + folder_ + "/icons.json"), 0);
  }
  ~Art() override { std::filesystem::remove_all(folder_); }

  void Write(const std::string& name, const std::string& text) { std::ofstream(folder_ + "/" + name) << text; }
  std::string Read(const std::string& name) {
    std::ostringstream text;
    text << std::ifstream(folder_ + "/" + name).rdbuf();
    return text.str();
  }
  // Error text goes to a file that every run starts afresh, so Read("errors") tells of the last
  // run alone.
  int Run(const std::string& arguments) {
    return std::system(("'" BF_BUILD_DIR "/art' " + arguments + " 2>" + folder_ + "/errors").c_str());
  }
  int Draw() {
    return Run("draw " + folder_ + "/out " + folder_ + "/cache " + folder_ + "/pack " + folder_ + "/keys " + folder_ +
               "/a.art");
  }

  // Set before the constructor body runs, which already writes below it. The process id keeps test
  // processes that run side by side out of each other's folders.
  const std::string folder_ = testing::TempDir() + "art-test-" + std::to_string(getpid());
};

TEST_F(Art, DrawsRulesAndKeysIntoAnAtlas) {
  Write("a.art", R"(
list side tint
  left #ff0000
  right #0000ff
shape box [8+$more] 8 more=0 tint=#ffffff border=1,2,3,4 pivot=0.5,0
  rect 0 0 20 8 0 $tint
  ?more icon dot 4 4 8
picture box/{side} box tint=$side.tint
picture wide/{name} box more=$name
key Sprites/{name} sprite wide/$name
)");
  // The first key fits the Sprites rule with name 4, so the box is 8 + 4 = 12 wide. The second
  // fits no rule and must be the one line in amiss; the third still has a placeholder and must not
  // be complained about.
  Write("keys", "Sprites/4.png\tgame/A.cpp\nOther/5.png\tgame/B.cpp\nSprites/{0}.png\tgame/C.cpp\n");
  ASSERT_EQ(Draw(), 0) << Read("errors");
  const std::string index = Read("out/ui.atlas");
  EXPECT_NE(index.find(" 8 8 1 2 3 4 0.5 0\n"), std::string::npos) << index;
  EXPECT_NE(index.find("wide/4 0 "), std::string::npos) << index;
  EXPECT_NE(index.find(" 12 8 "), std::string::npos) << index;
  EXPECT_EQ(Read("out/amiss"), "game/B.cpp: no rule for the asset key 'Other/5.png'\n");

  // Nothing changed: nothing is written again.
  const auto written = std::filesystem::last_write_time(folder_ + "/out/ui-0.png");
  ASSERT_EQ(Draw(), 0);
  EXPECT_EQ(std::filesystem::last_write_time(folder_ + "/out/ui-0.png"), written);

  // What no recipe draws any more goes.
  Write("a.art", "shape box 8 8 atlas=new\n  rect 0 0 8 8 0 #ffffff\npicture b box\nkey {name*} sprite b\n");
  // The shape now asks for the atlas "new", so the ui atlas and its page from the runs before have
  // to disappear.
  ASSERT_EQ(Draw(), 0) << Read("errors");
  EXPECT_TRUE(std::filesystem::exists(folder_ + "/out/new.atlas"));
  EXPECT_FALSE(std::filesystem::exists(folder_ + "/out/ui.atlas"));
  EXPECT_FALSE(std::filesystem::exists(folder_ + "/out/ui-0.png"));
}

TEST_F(Art, NamesThePlaceOfAMistake) {
  Write("a.art",
        "shape box 8 8 i=\n  icon $i 4 4 8\n  blob\n  rect 0 0 $w 8 0 #fff\npicture a box i=nothing\n"
        "list unit sign\n  bear den\npicture {unit} box i=$unit.sign\n");
  EXPECT_NE(Draw(), 0);
  const std::string errors = Read("errors");
  EXPECT_NE(errors.find("a.art:2: no icon 'nothing' for 'a'"), std::string::npos) << errors;
  EXPECT_NE(errors.find("a.art:7: no icon 'den' for 'bear'"), std::string::npos) << errors;
  EXPECT_NE(errors.find("a.art:3: 'blob'"), std::string::npos) << errors;
  EXPECT_NE(errors.find("a.art:4: $w has no value"), std::string::npos) << errors;
}

TEST_F(Art, FindsKeysInCodeAndTables) {
  std::filesystem::create_directories(folder_ + "/src");
  Write("src/a.cpp",
        "#include \"a/b.png\"\n// \"no/remark.png\"\nf(\"A/\"\n  \"Coin.png\", 'x', \"icon/shop\", \"a/b\");\n");
  Write("src/t.table", "row 1 | SpritesBundle/X_1.png;B/Y.mp3 | 3/4\n");
  ASSERT_EQ(Run("keys " + folder_ + "/found " + folder_ + "/src"), 0);
  const std::string found = Read("found");
  // Two literals next to each other make one key, "A/" and "Coin.png" giving A/Coin.png. The
  // include, the string in the remark, the bare "a/b" and the 3/4 of the table must add no line to
  // these four.
  EXPECT_EQ(std::count(found.begin(), found.end(), '\n'), 4) << found;
  for (const char* key : {"A/Coin.png\t", "icon/shop\t", "SpritesBundle/X_1.png\t", "B/Y.mp3\t"}) {
    EXPECT_NE(found.find(key), std::string::npos) << key << " in " << found;
  }
}
