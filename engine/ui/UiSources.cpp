/*
 * Loads the packed assets and answers by name for pictures, skeletons, fonts and texts. Open puts
 * functions into the one shared UiSources, and the Find functions ask these, with an empty answer
 * or the term itself where none is set. Fonts come from a shared Letters object, which builds the
 * chain of a language when it is first asked for and keeps it.
 */
#include "engine/ui/UiSources.h"

#include <fstream>
#include <map>
#include <sstream>

#include "engine/assets/Pictures.h"
#include "engine/base/Log.h"
#include "engine/text/Font.h"
#include "engine/text/Text.h"
#include "engine/ui/Layouts.h"

namespace engine {
namespace {

// Letters for every language: the first font, and in their order those that stand in for what it lacks.
class Letters {
 public:
  explicit Letters(std::string folder) : folder_(std::move(folder)) {}

  std::shared_ptr<Font> For(const std::string& language) {
    // A reference into the map, so filling it below also stores it. If no line yields a font it
    // stays null, and the next call reads the list again.
    std::shared_ptr<Font>& first = fonts_[language];
    if (first) return first;
    std::ifstream in(folder_ + "/letters.txt");
    for (std::string line; std::getline(in, line);) {
      std::istringstream words(line);
      std::string file, only;
      int face = 0;
      // A line holds a file, a face number and a language code, or * for every language. Shorter
      // lines and those that begin with # are passed over.
      if (line.starts_with('#') || !(words >> file >> face >> only) || (only != "*" && only != language)) continue;
      // The first one has fallbacks of its own for each language, so it is not shared.
      std::shared_ptr<Font>& shared = files_[file + ":" + std::to_string(face)];
      // Fallbacks are shared between languages by file and face, so a large font is loaded once
      // for that use.
      std::shared_ptr<Font> font = first ? shared : nullptr;
      if (!font) {
        Result<std::shared_ptr<Font>> loaded = Font::Load(folder_ + "/" + file, face);
        if (!loaded) {
          Log::Error(loaded.Error());
          // The next fitting line that loads may then become the first font.
          continue;
        }
        font = *std::move(loaded);
      }
      if (first) {
        shared = font;
        first->AddFallback(font);
      } else {
        first = font;
      }
    }
    return first;
  }

  std::string language = "en";

 private:
  std::string folder_;
  std::map<std::string, std::shared_ptr<Font>> fonts_, files_;
};

std::shared_ptr<Letters>& SharedLetters() {
  static std::shared_ptr<Letters> letters;
  return letters;
}

}  // namespace

UiSources& UiSources::Shared() {
  static UiSources sources;
  return sources;
}

Result<> UiSources::Open(const std::string& folder) {
  Result<std::unique_ptr<Pictures>> loaded = Pictures::Load(folder + "/art");
  if (!loaded) return Failure{loaded.Error()};
  const std::shared_ptr<Pictures> pictures = *std::move(loaded);
  const auto letters = std::make_shared<Letters>(folder + "/fonts");
  // Checked before anything is published: a failure up to here leaves the earlier sources in
  // place.
  if (!letters->For("en")) return Failure{folder + "/fonts: no letters"};
  SharedLetters() = letters;
  UiSources& sources = Shared();
  sources.pictures = pictures;
  // The function holds the pictures too, so they live as long as it does.
  sources.sprite = [pictures](std::string_view name) { return pictures->Find(name); };
  sources.skeletal = [pictures](std::string_view key) { return pictures->FindSkeletal(key); };
  // The name is ignored. The language is looked up at each call, so SetLanguage works without a
  // new function.
  sources.font = [](std::string_view) { return LettersOf(); };
  Text::SetSprites(sources.sprite);
  Layouts::SetFolder(folder + "/ui");
  return {};
}

void UiSources::SetLanguage(const std::string& code) {
  // Before Open this does nothing, and Letters starts with "en".
  if (SharedLetters()) SharedLetters()->language = code;
}

std::shared_ptr<Font> UiSources::LettersOf(const std::string& code) {
  const auto& letters = SharedLetters();
  return letters ? letters->For(code.empty() ? letters->language : code) : nullptr;
}

Sprite UiSources::FindSprite(std::string_view name) {
  return !name.empty() && Shared().sprite ? Shared().sprite(name) : Sprite{};
}
std::shared_ptr<const SkeletalData> UiSources::FindSkeletal(std::string_view key) {
  return !key.empty() && Shared().skeletal ? Shared().skeletal(key) : nullptr;
}
std::shared_ptr<Font> UiSources::FindFont(std::string_view name) {
  return Shared().font ? Shared().font(name) : nullptr;
}
std::string UiSources::FindText(std::string_view term) {
  return Shared().text ? Shared().text(term) : std::string(term);
}

}  // namespace engine
