#pragma once

#include <deque>
#include <optional>
#include <string>

#include "engine/base/Vec.h"
#include "game/battle/ai/HexStrategyController.h"
#include "game/battle/flow/BattleContext.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/meta/cards/BattleDeck.h"

namespace GameModule {

class OpponentChatter;

// The opponent of a battle. "CallRecordEnemyInfo" or "EnemyRandomBattleCardData" tell who it is before the battle
// begins; once the match intro has closed it opens tiles, fires its artifact and chats.
class AIBehaviourManager : public ToolModule::ManagerBase<AIBehaviourManager> {
 public:
  engine::Task<> Init() override;
  // Draws an opponent where nobody has prepared one.
  void StartGame();
  void EndGame();
  // Its time stands still.
  void SetGamePaused(bool paused) { isGamePaused_ = paused; }
  bool IsGamePaused() const { return isGamePaused_; }

  // Name and portrait, deck, card levels, talents, artifact, city levels and difficulty; empty after the battle.
  DataModule::EnemyBattleDataCofig enemy;
  const BattleDeck& Deck() const { return deck_; }
  // 0 for a card that it doesn't have.
  int CardLevel(std::string_view cardId) const { return enemy.cardLevelDic.Get(cardId); }
  // Of its main tower, by its city.
  int GetMainTowerTalentInfo() const;
  AIType Type() const { return strategy_.aiType; }

  // --- Battle coins
  int hasCoin = 0;
  // Below 0 spends them.
  void ChangeCoin(int coinNum);

  // --- Its artifact
  int propLevel = 0;
  int PropUsedCount() const { return play_.propUsedCount; }
  // Without the newer rules it fires once: the seconds that have passed, and those that it takes. Below 0 it has.
  float PropElapsedTime() const { return play_.propElapsedTime; }
  float PropReadyTime() const { return play_.propReadyTime; }
  // By the newer rules, each number of opened tiles brings another use.
  bool HasPropChargeAvailable() const;
  void OnArtifactAIReleased();

  // --- What it did in this battle
  // Cheap tiles that it opened.
  int openHexCount = 0;
  bool enemyNowGameOpenGoldCardEd = false;

  // --- The tutorial
  // It may open tiles from now on.
  void AllowGuideOpenHex();
  void OnGuideOpenCardProbabilityPanel() { AllowGuideOpenHex(); }
  // Opens the tile at this place, for nothing. False when there is none that can be opened.
  bool ForceGuideEnemyOpenHex(engine::Vec3 position);
  // Places that it opens next, one at each decision, before all else and whatever they cost. It waits for one that it
  // can't open yet, and passes over one that somebody has taken. They end with the battle.
  void SetGuideEnemyOpenHexSequence(const std::vector<engine::Vec3>& places);
  void ClearGuideEnemyOpenHexSequence() { play_.places.clear(); }
  std::optional<engine::Vec3> TryPeekGuideEnemyOpenHexPos() const;
  void ConsumeGuideEnemyOpenHexPos();

  void OnTick() override;

 private:
  // Of one battle.
  struct Play {
    bool isOpenHexing = true, canAction = false;
    // Seconds of its own clock: now, of its next decision, and until when its buildings count as attacked.
    float time = 0, nextDecision = 3, attackedUntil = 0;
    // For how long it has been allowed to play.
    float seconds = 0;
    float propElapsedTime = 0, propReadyTime = 0;
    int propUsedCount = 0;
    std::deque<engine::Vec3> places;
  };

  void EnemyRandomBattleData();
  void CallRecordEnemyInfo(const BattleContext& context);
  void PrepareOpponent(DataModule::EnemyBattleDataCofig prepared, GameType gameType);
  void CountOpenHex() { ++openHexCount; }
  void HasEnemyArchitectureWound();
  void CloseMatchPanel();

  void EnemyOpenHex();
  bool TryOpen(HexBehaviour* hex, bool evenWithoutCoins);
  void TakeNextInterval();
  void JudgmentPropTiming(float deltaTime);

  BattleDeck deck_;
  HexStrategyController strategy_;
  Play play_;
  // Seconds between two decisions.
  float openHexTimeOffset_ = 0;
  bool isGamePaused_ = false;
  engine::Ref<OpponentChatter> chatter_;
};

}  // namespace GameModule
