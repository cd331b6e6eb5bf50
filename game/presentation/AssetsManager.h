#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace AssetsModule {

// Loads what asset keys stand for.
class AssetsManager : public ToolModule::ManagerBase<AssetsManager> {
 public:
  engine::Task<> Init() override;
  bool InitComplete = false;
  // From 0 to 1.
  float BundleLoadingProgress = 0;

  // A table, a settings asset or another text. Raises an ArgumentError for a key without an asset.
  engine::Task<std::string> LoadText(std::string assetPath);
};

}  // namespace AssetsModule
