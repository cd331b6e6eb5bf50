#pragma once

#include "game/battle/board/FixedHexLayout.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// One battle that shows legendary tiles to players who learned the game before there were any. The lobby prepares it,
// its entrance tutorial queues it, and whichever battle begins next is this one.
class OldPlayerFeatureGuideManager : public ToolModule::ManagerBase<OldPlayerFeatureGuideManager> {
 public:
  engine::Task<> Init() override { co_return; }

  static inline bool IsCurrentGuideGame = false;
  // Of the battle that is played; none outside of a guided one.
  static inline std::optional<FixedHexLayout> CurrentLayout;
  static constexpr int PlayerInitialCoin = 1000;

  // Whether the player is to be led to such a battle. Developers get one in any case.
  bool PrepareEntranceGuideRuntime(bool force = false);
  // The entrance tutorial has begun.
  void CommitPreparedEntranceGuide();
  // The next battle is one, or one is played.
  bool HasCurrentGuideConfig() const { return IsCurrentGuideGame || queued_; }
  void StartGuideGame();
  // Another kind of battle begins.
  void ClearCurrentGuideRuntime();
  // The match intro has gone, in any battle.
  engine::Task<> TriggerBeginGuideTutor();
  // Also when it was lost.
  void OnGuideGameComplete();

  // The player has met legendary tiles.
  static void MarkFeatureCoverage();

  void OnDestroyed() override { ClearCurrentGuideRuntime(); }

 private:
  bool prepared_ = false, queued_ = false, hasTriggeredGuideThisBattle_ = false;
};

}  // namespace GameModule
