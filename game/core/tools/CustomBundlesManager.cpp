/*
 * Fills a table of fonts by path and makes it the engine's source for fonts asked by name. Init
 * must run first: before it the table is empty and the engine does not ask here.
 */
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
  for (const auto& [path, language] : LocalizationFontTermHelper::GetConfiguredFontPaths()) {
    if (auto font = engine::UiSources::LettersOf(language)) {
      objectsDict_.emplace(path, std::move(font));
    } else {
      // A font that fails leaves no entry, so texts that name its path get the default letters
      // below.
      engine::Log::Warning("[LocalizationFont] Font asset load failed: " + path);
    }
  }
  engine::UiSources::Shared().font = [](std::string_view name) {
    // Looks in the table at each request, so a repeated Init needs no new hook. Empty and unknown
    // names both end at LettersOf without a language.
    const auto font = Instance().LoadFromBundle(name);
    return font ? font : engine::UiSources::LettersOf();
  };
  co_return;
}

std::shared_ptr<engine::Font> CustomBundlesManager::LoadFromBundle(std::string_view path) const {
  const auto found = objectsDict_.find(path);
  return found == objectsDict_.end() ? nullptr : found->second;
}

}  // namespace LocalizationModule
