#include "game/presentation/AssetsManager.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/storage/Shipped.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace AssetsModule {

engine::Task<> AssetsManager::Init() {
  BundleLoadingProgress = 1;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::AssetsManagerInitComplete);
  InitComplete = true;
  co_return;
}

engine::Task<std::string> AssetsManager::LoadText(std::string assetPath) {
  const bool isKey = !assetPath.starts_with('/') && assetPath.find("..") == std::string::npos;
  engine::Result<std::string> text =
      isKey ? engine::Shipped::Read(assetPath) : engine::Failure{"no asset key: " + assetPath};
  if (!text) {
    engine::Log::Error(text.Error());
    throw engine::ArgumentError(text.Error());
  }
  co_return *std::move(text);
}

}  // namespace AssetsModule
