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
  // A new level begins from nothing, which needs a word beside what came in.
  void UpdateInfo(Entry entry, bool isLevelUp = false);
  void OnButtonExtendBattleResultItemClicked() override;

 private:
  Entry configSingle;
};

}  // namespace UIModule
