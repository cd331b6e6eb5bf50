#pragma once

#include <string>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {
enum class GameType : int;
}

namespace SDKModule {

// Reports what players do.
class ReportEventsManager : public ToolModule::ManagerBase<ReportEventsManager> {
 public:
  engine::Task<> Init() override { co_return; }

  void UnlockedUnitEvent();
  void UnitUpgradeEvent();
  // The game is ready, with so many arenas open; the shop was opened with so many.
  void ArenaUnLockRbi(int arenas);
  void AppOpenEvent();
  void ShopOpenedEvent(int arenas);
  // The player reached a rank for the first time.
  void DanUpGradeRbi();
  void ChangeNameRbi();
  void CardCollection();
  void OnGameStart(GameModule::GameType gameType);
  void OnGameFinish(bool levelComplete, GameModule::GameType gameType);
  // The sums of the levels of the cards in both decks.
  void BattleEndRbi(bool isVictory, int playerLevels, int enemyLevels, std::string_view arena);
  void GetNewCardRbi(const std::string& cardID);
  // Coins, gems, wood, crystals or ability stones that come or go; nothing for other resources.
  void ItemTransaction(std::string_view resId, bool earn, std::string_view placement, int num,
                       std::string_view currencyUsed);
  // Copies of cards that come or go; nothing for none.
  void ShardsItemTransaction(bool earn, std::string_view placement, int num, std::string_view currencyUsed);
};

}  // namespace SDKModule
