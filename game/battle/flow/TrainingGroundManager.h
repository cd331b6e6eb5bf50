#pragma once

#include <string>

#include "engine/base/EventBus.h"
#include "game/battle/board/FixedHexLayout.h"
#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobalTrainingMapInfo;
}

namespace GameModule {

// The first battles, in which the player learns the game. A row of GlobalTrainingMapInfo prescribes each: its board,
// its opponent and both sides' coins. Won or lost, the next one follows; after the last the player is on his own.
class TrainingGroundManager : public ToolModule::ManagerBase<TrainingGroundManager> {
 public:
  // Brings the player's record in line with the rows there are.
  engine::Task<> Init() override;

  // The training is not over yet, also between its battles.
  static bool IsInGuidedGame();
  // Nor has the player fought any battle yet.
  static bool ShouldEnterTraining();
  // The battle that is played, or was played last, is one of it.
  static inline bool IsCurrentTrainingGame = false;
  // Of the battle that is played; none outside of the training.
  static inline std::optional<FixedHexLayout> CurrentLayout;

  // Of the battle that comes next or is played; null once the training is over.
  const DataModule::GlobalTrainingMapInfo* GetCurrentTrainingConfig() const;
  void StartTrainingGame();
  // Also when it was lost. Gives the lesson's gift.
  void OnTrainingGameComplete();

  int GetPlayerInitialCoin() const;
  // Barracks need so many milliseconds for these units.
  static constexpr int GuidedGameSkeletonSpawnTime = 14373, GuidedGameSkeletonGiantSpawnTime = 33995;

  // A tutorial's step has ended: tiles that waited for it can be bought. Whether there were any.
  bool OnGuideEndEvent(std::string endTriggerEventId);

  // --- The script of the steps, TrainingScript.cpp
  // After the step of the second battle that shows its tower.
  static bool TakesMineBesideTower();
  // The match intro has gone, in any battle.
  engine::Task<> TriggerBeginTrainingGroundTutor();
  // For the older group: tells of the mine in the wild once the opponent has opened what it was told to.
  void TryTriggerGoldMineRevampTutorialAfterEnemyFixedFlips();
  void PauseGameAndEnemyAI() { SetPaused(true); }
  void ResumeGameAndEnemyAI() { SetPaused(false); }
  // After the lobby has shown the player's rank.
  void TriggerOldCardUpgradeTutor();
  void TriggerOldFetterTutor();
  void TriggerUniversalCardTutor();

  void OnDestroyed() override;

 private:
  static int RowCount();
  void EnsureIncompleteTrainingReentryConsistency();
  void ReadRow();

  void ListenToScript();
  static void SetPaused(bool paused);
  // The training's battle of this number, from 0 on, is played now.
  static bool Runs(int trainingGame);
  static void MarkTrainingStepsComplete();
  bool KeepsStandingStill() const;
  void ResumeAfterStep();
  void OnTutorialStart(const engine::EventArgument& id);
  engine::Task<> OnTutorialStepEnded();
  bool MayTellOfGoldMineRevamp() const;
  engine::Task<> DelayTriggerGoldMineRevampTutorial();
  void OnTutorOpenDefenseEnd();
  void OnTutorOpenGoldMineEnd();
  engine::Task<> HoldTheGiant();
  engine::Task<> OnTutorOpenArcherEnd();
  void OnTutorAttractionStrategyEnded();
  void OnTutorStrategyEnded();
  void OnPlayerCoinChange();
  void OnEnemyBeginOpenHex();
  engine::Task<> OnTutorClaimUniversalCardEnd();
  engine::Task<> ShowWhatTilesHold(bool again);
  void OnGameSteerEndShowCardProbabilityPanel() { ShowWhatTilesHold(false).Forget(); }
  engine::Task<> OfferTimeStep();
  bool MayOfferStrategyStep() const;
  engine::Task<> OfferStrategyStep();

  // What the script has done in this battle.
  struct Script {
    std::string currentTutorialId;
    bool offeredTime = false, offeredCoin = false, offeredStrategy = false, shownTilesAgain = false;
    bool toldOfGoldMineRevamp = false, strategyTimer = false, strategyRewardDue = false, waitsToResume = false;
  };
  Script script_;
  bool handlingUniversalCard_ = false;
};

}  // namespace GameModule
