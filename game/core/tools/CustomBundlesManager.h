#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/task/Task.h"

namespace engine {
class Font;
}

namespace LocalizationModule {

// Keeps the fonts of all languages at hand, so that no text waits for its letters. Texts name them by the paths that
// the terms of LocalizationFontTermHelper give; without a name they have those of the present language.
class CustomBundlesManager {
 public:
  static CustomBundlesManager& Instance();

  engine::Task<> Init();
  // None when no language has this font.
  std::shared_ptr<engine::Font> LoadFromBundle(std::string_view path) const;

 private:
  std::map<std::string, std::shared_ptr<engine::Font>, std::less<>> objectsDict_;
};

}  // namespace LocalizationModule
