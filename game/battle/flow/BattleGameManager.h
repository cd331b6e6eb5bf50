#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/EventBus.h"
#include "engine/base/TimeSpan.h"
#include "engine/task/Waits.h"
#include "game/battle/flow/BattleContext.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class GPUInstanceAnimationBehaviour;
class RoleBehaviour;

// A running battle as the player's side plays it: coins, clock, pause, records, its end and what it brings.
class BattleGameManager : public ToolModule::ManagerBase<BattleGameManager> {
 public:
  engine::Task<> Init() override;
  // The battle for which everything is made ready.
  void Expect(BattleContext battleContext);
  void StartGame();
  // Begins the end of the battle, once; with doTxtAni the clock shows that time is up.
  void GameEnd(bool isVictory, bool doTxtAni, BattleDecision decision = {});
  // After the player has left the battle.
  void EndGame();

  GameModule::GameType GameType = GameModule::GameType::PVP;
  // Of the last battle that ended.
  bool isVictory = false;
  const BattleContext& Context() const { return _battleContext; }

  // --- Battle coins
  int hasCoin = 0;
  // Adds them; below 0 spends them.
  void ChangeCoin(int coinNum);
  // What taps on tiles have cost.
  void RecordCoinCount(int num) { gameUseCoinNums += num; }
  int gameUseCoinNums = 0;

  // --- The clock
  int countDownTime = 0;
  bool isCountDowning = false;
  float ElapseTime() const { return static_cast<float>(countDownTime) - _timeLeft; }
  // As the player reads it, "3:00".
  const std::string& TimeString() const { return _timeString; }
  // Once the match intro has closed, which "CloseMatchPanel" tells.
  engine::Task<> BeginStartCountDown();
  // A tutorial has shown what tiles hold: the first battle of all begins in earnest.
  void OnGuideOpenCardProbabilityPanel();
  // When the opponent's artifacts are ready, in seconds.
  static constexpr int PropBTestChargeTime[] = {30, 90, 210};

  // --- Pause. Units, buildings, missiles and the clock stand still; time does not.
  static inline bool IsGamePaused = false;
  void SetGamePaused(bool paused);
  // A unit that comes meanwhile.
  void TryApplyPauseToNewRole(RoleBehaviour& unit);

  // --- Surrender
  bool CanSurrenderBattle() const;
  void ShowSurrenderConfirmPanel();
  void SurrenderBattle();

  // --- The match intro
  static std::string GetFoundEnemyPanelPath();
  // Nothing where it shows already, or where nothing is shown at all.
  void ShowFoundEnemyPanel(GameModule::GameType gameType);
  void HideFoundEnemyPanel();

  // --- The result, BattleSettlement.cpp
  static std::string GetBattleResultPanelPath();
  // Experience, by the kind of battle.
  static int GetBattleExpReward(GameModule::GameType gameType, bool isVictory);
  int GetBattleExpReward(bool isVictory) const { return GetBattleExpReward(GameType, isVictory); }
  // Trophies of a victory in the arena that is played.
  static int GameSuccessGetTrophyNumber();
  // The picture of whoever dealt the most.
  std::string GetDamageMaxPath() const;
  // What the last battle gave; none after one that showed something new.
  std::optional<RewardConfig> tempConfig;
  BattleResult battleResult;
  // How many battles in a row ended alike, as long as the program runs.
  int nowWinStreakCount = 0, nowLoseStreakCount = 0;
  // What a victory pays in coins, told by "BetStartGame".
  std::string BetRewardNum;
  // It has nothing to do with the free coins of the day; see BattleModes.
  bool hasStakes = false;
  // Coins that the player has paid for the battle which is about to begin.
  int stake = 0;
  // For developers: why there was an interstitial, or none.
  static void LogInterstitialDebugInfo();

  // --- Records of the battle
  // Cheap tiles that the player opened.
  int openHexCount = 0;
  bool playerNowGameOpenGoldCardEd = false;
  using Counts = std::map<std::string, int, std::less<>>;
  // How often a tile held a card, by its id. All cards of the deck are there.
  Counts cardOpenCount;
  void RecordCardCount(std::string_view id) { Add(cardOpenCount, id, 1); }
  // What was done to the other side, by units and by buildings.
  Counts roleAllDamageDic, towerAllDamageDic;
  void RecordDamage(std::string_view id, int damage, bool isBuild) {
    Add(isBuild ? towerAllDamageDic : roleAllDamageDic, id, damage);
  }

 private:
  static void Add(Counts& counts, std::string_view id, int number);
  void CountOpenHex() { ++openHexCount; }
  void RecordBet(const std::string& reward);
  void CloseMatchPanel() { canCutDown = true; }
  void CoinChangeUpdateGamePanel();

  void StartClock();
  void StopClock();
  void ShowTime();
  engine::Task<> RunClock(engine::CancelToken stopped);
  void CountDownEnd();

  void GameEndCheck();
  engine::Task<> OnPlayerIsBack(engine::TimeSpan away);
  engine::Task<> PlayEnd(bool doTxtAni, engine::CancelToken left);
  void OnBattleEndCloseSurrenderConfirm();

  void Freeze(RoleBehaviour& unit);

  void Settle();
  engine::Task<> SettlementAnimationEnd();
  void SettleRewards();
  void RecordGameResult();
  // Whether it is one of the arena's or the clash's.
  void CountBattle(bool counts);
  void GiveChest(BattleSettlement& settled);
  void ShowInterstitial(const engine::EventArgument& result);

  BattleContext _battleContext;
  BattleDecision decision_;
  bool _hasGameEnded = false;
  bool _isSurrenderConfirmShowing = false, canCutDown = false;
  float _timeLeft = 0;
  std::string _timeString = "3:00";
  engine::CancelSource clock_, battle_;

  // Every figure that stands still, and how fast it played.
  struct PausedFigure {
    engine::Ref<GPUInstanceAnimationBehaviour> figure;
    float speed;
  };
  std::vector<PausedFigure> paused_;
};

}  // namespace GameModule
