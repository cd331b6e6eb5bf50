/*
 * Finds a usable font among those installed on the device and gives it to labels, as a fallback or
 * as their main font. GetSystemFontAsset has OrderFonts sort the installed paths, loads the first
 * one that opens and keeps it for later calls. The functions for input fields put that font on the
 * labels that TextsOf finds.
 */
#include "game/core/tools/FontTool.h"

#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "engine/text/Font.h"
#include "engine/text/InstalledFonts.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

namespace ToolModule::FontTool {

namespace {

using Keywords = std::vector<std::string_view>;

// What the paths of good fonts for a language hold.
const Keywords& KeywordsFor(std::string_view language) {
  static const Keywords chinese = {"NotoSansCJK", "NotoSansSC", "DroidSansFallback", "MiSans", "HarmonyOS", "msyh",
                                   "simsun",      "simhei",     "PingFang",          "Heiti",  "STHeiti"},
                        japanese = {"NotoSansCJK", "NotoSansJP", "DroidSansJapanese", "Hiragino", "YuGothic", "Meiryo"},
                        korean = {"NotoSansCJK", "NotoSansKR", "DroidSansKorean", "Malgun", "AppleGothic"},
                        arabic = {"NotoSansArabic", "NotoNaskhArabic", "DroidSansArabic", "Geeza", "Al Nile"},
                        thai = {"NotoSansThai", "DroidSansThai", "Thonburi"},
                        others = {"Roboto", "NotoSans", "DroidSans", "Arial", "Helvetica"};
  // Compares only the beginning, so that every language name starting with "Chinese" shares one
  // list.
  if (language.starts_with("Chinese")) return chinese;
  if (language == "Japanese") return japanese;
  if (language == "Korean") return korean;
  if (language == "Arabic") return arabic;
  return language == "Thai" ? thai : others;
}

}  // namespace

std::vector<std::string> OrderFonts(std::vector<std::string> installed, const std::string& language) {
  std::vector<std::string> ordered;
  // Moves the matching paths from installed to ordered, so each entry is placed once, by the first
  // keyword it fits. Both sides are compared in lower case: "msyh" also finds "MSYH.TTC".
  const auto take = [&](std::string_view keyword) {
    const std::string wanted = engine::Lower(keyword);
    std::erase_if(installed, [&](const std::string& path) {
      if (engine::Lower(path).find(wanted) == std::string::npos) return false;
      ordered.push_back(path);
      return true;
    });
  };
  for (const auto keyword : KeywordsFor(language)) take(keyword);
  const bool eastern = language.starts_with("Chinese") || language == "Japanese" || language == "Korean";
  // For these languages, any other font with CJK in its path comes before the common ones, such as
  // a "NotoSerifCJK" that the lists above do not name.
  for (const auto keyword : eastern ? Keywords{"CJK", "DroidSansFallback"} : Keywords{}) take(keyword);
  // An empty language selects the common list. Where the language used that list already, this
  // round finds nothing more.
  for (const auto keyword : KeywordsFor({})) take(keyword);
  // An empty keyword is found in every path, so this takes all that is left.
  take({});
  return ordered;
}

std::shared_ptr<engine::Font> GetSystemFontAsset() {
  static std::shared_ptr<engine::Font> found;
  // Only a success is kept: while nothing could be loaded, each call goes through the installed
  // fonts again. Once found, the font stays even if the device's language changes.
  if (found) return found;
  for (const std::string& path : OrderFonts(engine::InstalledFonts(), engine::Device::Facts().language)) {
    // A font that can't be loaded is passed over for the next best.
    if (auto font = engine::Font::Load(path)) return found = *std::move(font);
  }
  return nullptr;
}

void AddFallbackFont(engine::Label& text, std::shared_ptr<engine::Font> fallback) {
  if (!fallback) return;
  engine::TextStyle style = text.Style();
  // A label without a font takes the fallback as its own. Otherwise the fallback is added to the
  // font itself, which also affects other labels that share it; the comparison keeps a font from
  // becoming its own fallback.
  if (!style.font) {
    style.font = std::move(fallback);
    text.SetStyle(style);
  } else if (style.font != fallback) {
    style.font->AddFallback(std::move(fallback));
    // The style has not changed here, so the letters are rebuilt explicitly to take up the new
    // fallback.
    text.Letters().Rebuild();
  }
}

namespace {

std::vector<engine::Label*> TextsOf(engine::InputField& inputField) {
  std::vector<engine::Label*> texts;
  for (const char* child : {"Text", "Placeholder"}) {
    const engine::SceneObject* element = inputField.Object().Find(child);
    // A child that is missing or has no label is left out, so the list may be empty.
    if (auto* label = element ? element->Get<engine::Label>() : nullptr) texts.push_back(label);
  }
  return texts;
}

}  // namespace

void SetSystemFontFallbackForInputField(engine::InputField& inputField) {
  for (engine::Label* text : TextsOf(inputField)) AddFallbackFont(*text, GetSystemFontAsset());
}

void SetSystemFontForInputField(engine::InputField& inputField) {
  const auto font = GetSystemFontAsset();
  // Without a system font the field keeps the fonts it has.
  if (!font) return;
  for (engine::Label* text : TextsOf(inputField)) {
    engine::TextStyle style = text->Style();
    style.font = font;
    text->SetStyle(style);
  }
}

}  // namespace ToolModule::FontTool
