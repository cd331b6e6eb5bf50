#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/JsonValue.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"
#include "game/meta/progression/CurrencyTransactionSceneType.h"
#include "game/meta/progression/CurrencyType.h"

namespace GameModule {
enum class GameType : int;
}

namespace SDKModule {

// What reports tell of the battle that runs or has just ended.
struct BattleFigures {
  std::string arena;
  // It teaches the player something: then it belongs to no arena.
  bool isTraining = false, isFeatureGuide = false;
  int rivalTrophies = 0;
  // Sum of the levels of the opponent's cards.
  int rivalLevels = 0;
  int coinsSpent = 0, tilesOpened = 0, unitsTrained = 0, goldMinesUsed = 0;
  // The mines in the wild; as they are here in a battle without them.
  struct WildMines {
    float firstConnectTime = -1, avgOwned = 0;
    int ownershipSwitches = 0, peakConnected = 0;
  } wildMines;
  // By Quality.
  std::array<int, 4> tilesByQuality{};
  // How often a tile held a card, by its id; 0 for cards of the deck that never came.
  std::map<std::string, int, std::less<>> cardOpenCount;
};

// Reports what players do. Nothing of it leaves this computer; see BFSDKManager. A report that fails is logged, and
// whoever sent it goes on.
class ReportEventsManager : public ToolModule::ManagerBase<ReportEventsManager> {
 public:
  using SceneType = GameModule::CurrencyTransactionSceneType;
  using CurrencyType = GameModule::CurrencyType;

  engine::Task<> Init() override;
  // Told by the battles.
  std::function<BattleFigures()> getBattleFigures;

  // --- The player's way
  // A level was gained, perhaps with a new card. Only while the older way through the arenas is played.
  static inline bool olderArenaProcess = false;
  void ExpUpGradeRbi(bool isGetSuccess);
  // A rank was reached for the first time.
  void DanUpGradeRbi();
  void UnLockNewArenaRbi();
  // How many arenas are open, for every later event.
  void ArenaUnLockRbi();
  void ChangeNameRbi();
  void AppOpenEvent();
  void ShopOpenedEvent();
  // The first city's tower.
  void MainTowerUpgradeAttackRbi();
  void MainTowerUpgradeHpRbi();
  void MainTowerUpgradeCdRbi();
  // The weekend's gift chain.
  void ChainStartEvent();
  void ChainEndEvent();
  // An offer can be seen: a store product, and where.
  void TrackOfferShown(std::string_view productId, std::string_view placement = {});

  // --- Cards
  void UnlockedUnitEvent();
  void UnitUpgradeEvent();
  void GetNewCardRbi(std::string_view cardID);
  // Its level has risen already.
  void UpgradeCardRbi(std::string_view cardID);

  // --- Battles, BattleReports.cpp
  void CardCollection();
  void OnGameStart(GameModule::GameType gameType);
  void OnGameFinish(bool levelComplete, int score, GameModule::GameType gameType);
  // The result is shown.
  void BattleEndRbi(bool isVictory);
  // Uses of each artifact in this battle.
  std::map<std::string, int, std::less<>> artifactUseCount;

  // --- What comes and goes, TransactionReports.cpp
  // Coins, gems, wood, crystals or ability stones; nothing for other resources.
  void ItemTransaction(std::string_view resId, bool earn, SceneType type, int num, CurrencyType currencyUsedType);
  // Copies of cards; nothing for none. The placement follows from the type, unless it is given.
  void ShardsItemTransaction(bool earn, SceneType type, int num, CurrencyType currencyUsedType,
                             std::string_view placementOverride = {});

 private:
  using Json = engine::JsonValue;

  static void DesignEvent(std::string_view eventName, const std::vector<std::string>& values);
  // Name, level, rank, arenas, and the average level of the cards.
  static void ProgressEvent(std::string_view eventName, int first, float cards);
  static void EnsureCardBattleStatisticsInitialized();
  BattleFigures Battle() const { return getBattleFigures ? getBattleFigures() : BattleFigures(); }
  int ArenaOfBattle() const;

  void PlayerUsesProp(const std::string& propId);
  void ResetArtifactUsageTracking();
  static Json::Object BattleContext(GameModule::GameType gameType, const BattleFigures& battle);
  static void UpdateCardBattleStatistics(bool levelComplete, GameModule::GameType gameType);
  static std::string PlayerDeckJson();
  static std::string LoadoutJson(const BattleFigures& battle);
  std::string BuildArtifactDeckJson() const;
};

// A float as it is meant: 3.2 stays 3.2.
engine::JsonValue ReportNumber(float value);
// Runs a report, if there is a player. A failure in it ends there, in the log.
void TryReport(const std::function<void()>& report);

}  // namespace SDKModule
