#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Makes the tutorials ready, and tells which features are open to the player.
class FeatureUnlockManager : public ToolModule::ManagerBase<FeatureUnlockManager> {
 public:
  engine::Task<> Init() override;

  // As the player's record has it; showTip tells the player what a locked one waits for.
  bool IsUnlock(std::string_view infoId, bool showTip) const;
  void ShowUnlockTip(std::string_view infoId) const;
  std::string GetUnlockTip(std::string_view infoId) const;

 private:
  // Opens what comes with the arenas that are open. Nothing else opens anything yet.
  void CheckArenas();
};

}  // namespace GameModule
