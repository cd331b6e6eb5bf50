#pragma once

#include "game/ui/bindings/BattleResultItemComponents.h"

namespace GameModule {
struct RewardConfigSingle;
}

namespace UIModule {

// Trophies, experience and the like: what came in, and how far the next step is.
class BattleResultItem : public BattleResultItemComponents {
 public:
  using Entry = std::shared_ptr<const GameModule::RewardConfigSingle>;
  static bool IsFor(std::string_view rewardId);
  using BattleResultItemComponents::UpdateInfo;
  void UpdateInfo(Entry entry);
  void OnButtonExtendBattleResultItemClicked() override;

 private:
  Entry configSingle;
};

}  // namespace UIModule
