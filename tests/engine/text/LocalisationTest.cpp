#include "engine/text/Localisation.h"

#include "engine/storage/Settings.h"

namespace engine {

TEST(Localisation, FallsBackAndRemembers) {
  Localisation texts;
  ASSERT_TRUE(texts.Add({"English", "en"}, R"({"Days":"{0} days","Only":"English","Font":"Lilita"})"));
  ASSERT_TRUE(texts.Add({"Chinese (Simplified)", "zh-CN"}, R"({"Days":"{0}天","Font":"","More":"更多"})"));
  EXPECT_FALSE(texts.Add({"French", "fr"}, "{"));
  int changes = 0;
  texts.changed.Add([&] { ++changes; });
  EXPECT_EQ(texts.Translate("Days", 3), "3 days");
  EXPECT_EQ(texts.Translate("More"), "");

  EXPECT_TRUE(texts.SetCurrent(texts.LanguageByCode("zh-CN")));
  EXPECT_FALSE(texts.SetCurrent("French"));
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(texts.Translate("Days", 3), "3天");
  EXPECT_EQ(texts.Translate("Only"), "English");
  EXPECT_EQ(texts.Translate("Font"), "Lilita");
  EXPECT_EQ(texts.Translate("Missing", 3), "");

  EXPECT_EQ(Localisation::Stored(), "Chinese (Simplified)");
  texts.SetTerm("Font", {"A", "B"});
  EXPECT_EQ(texts.Translate("Font"), "B");
  EXPECT_EQ(texts.Term("More")->front(), "");
}

}  // namespace engine
