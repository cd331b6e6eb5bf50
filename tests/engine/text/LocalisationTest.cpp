/*
 * Checks how a text is chosen among languages, then holds the built language files against the
 * fonts that are to show them. The first test builds its own small tables; the second reads the
 * assets of the build directory and needs them to be there.
 */
#include "engine/text/Localisation.h"

#include <filesystem>
#include <fstream>
#include <set>

#include "BuildPaths.h"
#include "engine/base/Text.h"
#include "engine/storage/Settings.h"
#include "engine/text/Font.h"
#include "engine/ui/UiSources.h"

namespace engine {

TEST(Localisation, FallsBackAndRemembers) {
  Localisation texts;
  ASSERT_TRUE(texts.Add({"English", "en"}, R"({"Days":"{0} days","Only":"English","Font":"Lilita"})"));
  ASSERT_TRUE(texts.Add({"Chinese (Simplified)", "zh-CN"}, R"({"Days":"{0}天","Font":"","More":"更多"})"));
  // Broken JSON adds no language, which is why "French" can't be chosen below.
  EXPECT_FALSE(texts.Add({"French", "fr"}, "{"));
  int changes = 0;
  texts.changed.Add([&] { ++changes; });
  EXPECT_EQ(texts.Translate("Days", 3), "3 days");
  EXPECT_EQ(texts.Translate("More"), "");

  EXPECT_TRUE(texts.SetCurrent(texts.LanguageByCode("zh-CN")));
  EXPECT_FALSE(texts.SetCurrent("French"));
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(texts.Translate("Days", 3), "3天");
  // The Chinese table lacks this key, so the English text, from the language added first, steps
  // in.
  EXPECT_EQ(texts.Translate("Only"), "English");
  EXPECT_EQ(texts.Translate("Font"), "Lilita");
  EXPECT_EQ(texts.Translate("Missing", 3), "");

  EXPECT_EQ(Localisation::Stored(), "Chinese (Simplified)");
  // The texts of a term stand in the order in which the languages were added: Chinese is second
  // and current, so "B" is shown.
  texts.SetTerm("Font", {"A", "B"});
  EXPECT_EQ(texts.Translate("Font"), "B");
  EXPECT_EQ(texts.Term("More")->front(), "");
}

TEST(Content, EveryLanguageHasItsLetters) {
  ASSERT_TRUE(UiSources::Open(BF_BUILD_DIR "/assets"));
  int languages = 0;
  for (const auto& file : std::filesystem::directory_iterator(BF_BUILD_DIR "/assets/text")) {
    std::ifstream in(file.path());
    const std::string texts{std::istreambuf_iterator<char>(in), {}};
    const std::shared_ptr<Font> font = UiSources::LettersOf(file.path().stem());
    std::set<char32_t> missing;
    for (std::string_view rest = texts; !rest.empty();) {
      // Takes one whole character off the front of rest, which is what ends the loop.
      const char32_t letter = TakeCharacter(rest);
      const auto has = [letter](const std::shared_ptr<Font>& other) { return other->Has(letter); };
      // Control characters such as line breaks need no glyph. A letter is missing only if neither
      // the font nor one of its fallbacks has it.
      if (letter >= ' ' && !font->Has(letter) && std::none_of(font->Fallbacks().begin(), font->Fallbacks().end(), has))
        missing.insert(letter);
    }
    EXPECT_EQ(missing, std::set<char32_t>{}) << file.path();
    ++languages;
  }
  // Without this, an empty folder would pass.
  EXPECT_GE(languages, 2);
}

}  // namespace engine
