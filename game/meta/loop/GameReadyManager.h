#pragma once

#include <optional>
#include <utility>

#include "game/core/startup/ManagerBase.h"
#include "game/meta/loop/ThrottleTrigger.h"
#include "game/meta/progression/RewardConfig.h"

namespace GameModule {

// What the lobby has to show after a battle.
class GameReadyManager : public ToolModule::ManagerBase<GameReadyManager> {
 public:
  // Brings the lobby's page for battles when its tab is shown.
  engine::Task<> Init() override;

  // Rewards have still to fly to their counters, or do so. Until then the lobby takes no taps that lead away.
  bool isAnimation = false;
  // What the battle gave, whether it was won, and whether it has completed the arena.
  std::optional<RewardConfig> rewardCofig;
  bool isVictory = false, isCompleteReward = false;

  void DoAnimation(RewardConfig cofig, bool isVictory);
  // Also takes the mask away that covers the lobby meanwhile. May be called at any time.
  void EndAnimation();

  // For the bar of the player's level: what was gained in the level, and what it takes; at the highest level all
  // experience, and what that level took.
  std::pair<int, int> GetBTestExpNumber() const;
  // The same for so much experience.
  static std::pair<int, int> GetBTestExpNumber(const engine::BigInt& experience);

 private:
  // What waits for the player in the lobby; at most five times a second.
  void AskForRedDot() { redDotThrottleTrigger->RegisterOneTrigger(); }
  void CheckRedDot();
  void ShowMainPanel();
  void HideMainPanel();

  std::unique_ptr<Pipwork::ThrottleTrigger> redDotThrottleTrigger;
};

}  // namespace GameModule
