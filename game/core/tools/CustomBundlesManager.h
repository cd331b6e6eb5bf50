#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/task/Task.h"

namespace engine {
class Font;
}

namespace LocalizationModule {

// Keeps the fonts of all languages at hand, so that no text waits for its letters.
class CustomBundlesManager {
 public:
  static CustomBundlesManager& Instance();

  engine::Task<> Init();
  // None when no language names this font.
  std::shared_ptr<engine::Font> LoadFromBundle(const std::string& path) const;

 private:
  std::map<std::string, std::shared_ptr<engine::Font>> objectsDict_;
};

}  // namespace LocalizationModule
