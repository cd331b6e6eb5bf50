#include "game/core/tools/CustomBundlesManager.h"

#include "engine/base/Log.h"
#include "engine/ui/UiSources.h"
#include "game/core/tools/LocalizationFontTermHelper.h"

namespace LocalizationModule {

CustomBundlesManager& CustomBundlesManager::Instance() {
  static CustomBundlesManager instance;
  return instance;
}

engine::Task<> CustomBundlesManager::Init() {
  objectsDict_.clear();
  for (const std::string& path : LocalizationFontTermHelper::GetConfiguredFontPaths()) {
    if (auto font = engine::UiSources::FindFont(path)) {
      objectsDict_.emplace(path, std::move(font));
    } else {
      engine::Log::Warning("[LocalizationFont] Font asset load failed: " + path);
    }
  }
  co_return;
}

std::shared_ptr<engine::Font> CustomBundlesManager::LoadFromBundle(const std::string& path) const {
  const auto found = objectsDict_.find(path);
  return found == objectsDict_.end() ? nullptr : found->second;
}

}  // namespace LocalizationModule
