// What is told of players and their battles.
#include "game/battle/flow/BattleContext.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/publisher/BFSDKManager.h"
#include "tests/kit/Player.h"

namespace SDKModule {
namespace {

using DataModule::DataManager;
using GameModule::CurrencyTransactionSceneType;
using GameModule::CurrencyType;
using GameModule::GameType;

// Every test begins with UseShippedTables followed by NewPlayer. The reports are then read back
// from the event list of BFSDKManager, which is shared and outlives a single test, so expectations
// look at the newest event or at a difference in size and not at absolute positions.
class Reports : public kit::Player {
 protected:
  Reports() {
    UseShippedTables();
    NewPlayer();
  }
  static ReportEventsManager& Manager() { return ReportEventsManager::Instance(); }
  // The list must not be empty, so call this after a report that has added an event. Read it anew
  // after every report, since the newest event changes.
  static const BFSDKManager::Event& Last() { return BFSDKManager::Instance().Events().back(); }
};

TEST_F(Reports, TellWhatWasPaidAndWhere) {
  // A row holds one scene type with what two reports make of it. For wood_shop with coins given,
  // ItemTransaction tells gems at wood_shop, while ShardsItemTransaction tells coins at shop_gems.
  // The last row shows that a given currency can appear in the second report and stay empty in the
  // first.
  const struct {
    CurrencyTransactionSceneType type;
    CurrencyType given;
    const char *currency, *placement, *copiesCurrency, *copiesPlacement;
  } cases[] = {
      {CurrencyTransactionSceneType::wood_shop, CurrencyType::coins, "gems", "wood_shop", "coins", "shop_gems"},
      {CurrencyTransactionSceneType::gems_packs, CurrencyType::none, "iap", "gems_packs", "iap", "shop_iap"},
      {CurrencyTransactionSceneType::coins_shop, CurrencyType::none, "gems", "coins_shop", "coins", "shop_coins"},
      {CurrencyTransactionSceneType::open_cheast_battle, CurrencyType::none, "", "open_cheast_battle", "",
       "daily_chest_free"},
      {CurrencyTransactionSceneType::none, CurrencyType::gems, "", "none", "gems", "none"}};
  for (const auto& each : cases) {
    Manager().ItemTransaction("20006", true, each.type, 5, each.given);
    EXPECT_EQ(Last().values["currencyUsed"].ToText(), each.currency) << each.placement;
    EXPECT_EQ(Last().values["placement"].ToText(), each.placement);
    EXPECT_EQ(Last().values["kind"].ToText(), "hard_currency");
    Manager().ShardsItemTransaction(true, each.type, 5, each.given);
    EXPECT_EQ(Last().values["currencyUsed"].ToText(), each.copiesCurrency) << each.placement;
    EXPECT_EQ(Last().values["placement"].ToText(), each.copiesPlacement);
  }
  Manager().ShardsItemTransaction(false, CurrencyTransactionSceneType::card_upgrade, 5, CurrencyType::none);
  EXPECT_EQ(Last().values["placement"].ToText(), "card_upgrade");
  // Counted beforehand, because a report that adds nothing leaves the card_upgrade event as the
  // last one, and Last() could not show the difference.
  const std::size_t count = BFSDKManager::Instance().Events().size();
  Manager().ItemTransaction("20004", true, CurrencyTransactionSceneType::game_finish, 5, CurrencyType::none);
  EXPECT_EQ(BFSDKManager::Instance().Events().size(), count) << "trophies are no goods";
}

TEST_F(Reports, ABattleIsToldWithItsCardsAndNeverFails) {
  // The manager pulls the figures of the battle through this callback. It captures nothing, so it
  // may stay set in the shared manager after the test has ended.
  Manager().getBattleFigures = [] {
    return BattleFigures{.arena = "1002",
                         .rivalTrophies = 7,
                         .rivalLevels = 95,
                         .wildMines = {.firstConnectTime = 12.3f, .ownershipSwitches = 4},
                         .cardOpenCount = {{"1002", 2}, {"1003", 0}}};
  };
  auto& player = *DataManager::newUserData;
  // 1003 stands first in the deck but was opened zero times. That key_a is nevertheless 1002 below
  // shows that a card without openings takes no key ahead of one that was opened.
  player.playerCardData->GetBattleCardIDList() = {1003, 1002};
  Manager().OnGameStart(GameType::PVP);
  EXPECT_TRUE(Last().values["winrate"].IsNull()) << "nothing was played yet";
  EXPECT_EQ(Last().values["rival_trophies"].ToInt(), 7);
  // The callback still offers 7 trophies, so the zero comes from the game type.
  Manager().OnGameStart(GameType::PVE);
  EXPECT_EQ(Last().values["rival_trophies"].ToInt(), 0);

  // The streak is stored as a positive number and told with a minus sign after a defeat: 2 becomes
  // -2.
  player.playerCoreData->userLoseStreak = 2;
  Manager().OnGameFinish(false, 0, GameType::PVP);
  EXPECT_EQ(Last().values["pvpstreak"].ToInt(), -2);
  EXPECT_EQ(Last().values["first_connect_time"].ToText(), "12.3");
  EXPECT_EQ(Last().values["ownership_switch_count"].ToInt(), 4);
  // The loadout travels as JSON text inside a value of the event, so it has to be parsed before
  // its keys can be read.
  const engine::JsonValue loadout = *engine::JsonValue::Parse(Last().values["loadout"].ToText());
  EXPECT_EQ(loadout["key_a"]["id"].ToText(), DataManager::GlobalInfo->heroCardInfos.Get("1002").enName);
  EXPECT_TRUE(loadout["key_b"].IsNull()) << "a card that never came";
  EXPECT_EQ(player.playerCoreData->cardBattleStatisticsDic.Get("1002").nbrGameUsed, 1);
  Manager().BattleEndRbi(true);
  EXPECT_EQ(Last().name.substr(0, 20), "BattleCompleted:Win:");
  // 11.875 is the rival's 95 levels divided by 8.
  EXPECT_TRUE(Last().name.ends_with(":11.875:2")) << Last().name;

  // Nothing is expected of these calls except that they return, with an unknown card and then
  // without user data. They come last because the pointer is static and the expectations above
  // need what it leads to.
  Manager().UpgradeCardRbi("no such card");
  DataManager::newUserData = nullptr;
  Manager().OnGameFinish(true, 0, GameType::PVP);
  Manager().AppOpenEvent();
}

}  // namespace
}  // namespace SDKModule
