#pragma once

#include "game/battle/board/FixedHexLayout.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// What a guided battle shows: the last is both others together.
enum class OldPlayerFeatureGuideKind { None, GoldMineRevamp, LegendaryTile, GoldMineRevampAndLegendaryTile };
enum class OldPlayerFeatureGuideUserType { Unknown, NewPlayer, OldPlayer };

// One battle that shows what is new to players who learned the game before it was there: legendary tiles, mines in the
// wild. The lobby prepares it, its entrance tutorial queues it, and the next one in the arena is this.
class OldPlayerFeatureGuideManager : public ToolModule::ManagerBase<OldPlayerFeatureGuideManager> {
 public:
  using Kind = OldPlayerFeatureGuideKind;

  engine::Task<> Init() override { co_return; }

  static inline bool IsCurrentGuideGame = false;
  // Of the battle that is played; none outside of a guided one.
  static inline std::optional<FixedHexLayout> CurrentLayout;
  static constexpr int PlayerInitialCoin = 1000;

  // Whether the player is to be led to such a battle. Developers get one in any case.
  bool PrepareEntranceGuideRuntime(bool force = false);
  bool ShouldTriggerEntranceGuide() const { return !HasGuideRuntimePending() && DetermineGuideKind() != Kind::None; }
  // The entrance tutorial has begun.
  void CommitPreparedEntranceGuide();
  // Without an entrance.
  bool PrepareNextGuideBattle();
  // The next battle is one, or one is played.
  bool HasCurrentGuideConfig() const { return GetPreparedOrCurrentGuideKind() != Kind::None; }
  bool HasGuideRuntimePending() const { return prepared_ != Kind::None || HasCurrentGuideConfig(); }
  // Of the battle that is played, or else of the next one.
  Kind GetPreparedOrCurrentGuideKind() const { return current_ == Kind::None ? queued_ : current_; }
  void StartGuideGame();
  // Another kind of battle begins.
  void ClearCurrentGuideRuntime();
  void ClearAllGuideRuntime();
  // The match intro has gone, in any battle.
  engine::Task<> TriggerBeginGuideTutor();
  // Also when it was lost.
  void OnGuideGameComplete();

  // The player has met what the battle showed; asked while its board stands.
  static void MarkFeatureCoverage();
  // Decided once for each player.
  static OldPlayerFeatureGuideUserType GetOrInitFeatureGuideUserType();

  void OnDestroyed() override { ClearCurrentGuideRuntime(); }

 private:
  static Kind DetermineGuideKind(bool ignoreCompletion = false);

  Kind prepared_ = Kind::None, queued_ = Kind::None, current_ = Kind::None;
  bool hasTriggeredGuideThisBattle_ = false;
};

}  // namespace GameModule
