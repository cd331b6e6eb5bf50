// How the weekly clash, the season's pass and the hero of the week look in play.
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/core/constants/Keys.h"
#include "game/core/time/TimeManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/FundData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/records/SeasonData.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/data/tables/WeeklyClashConfig.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/events/BattleStatusLeaderboardItem.h"
#include "game/ui/events/SeasonPassRewardItem_Line.h"
#include "game/ui/events/WeeklyCardDailyTaskUIItem.h"
#include "game/ui/events/WeeklyClashRewardPreviewItem.h"
#include "game/ui/events/WeeklyClashRoleRankingItem.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::FundType;
using UIFramework::PanelArgs;

static const std::string kMenu(StrConstants::IAPPlacement::MainMenu);

// The third hour of a clash's battles, unless a clash is on.
static void GoToWeekend() {
  SeasonManager& seasons = SeasonManager::Instance();
  if (seasons.GetWeeklyClashStatus() != DataModule::WeeklyClashStatus::NoClash) return;
  auto& time = TimeModule::TimeManager::Instance();
  const engine::DateTime begin = DataModule::WeeklyClashConfig(1).GetBattleStartTime();
  time.AddOffsetHours(static_cast<int>((begin - time.GetNetworkTime()).TotalHours()) + 2);
  seasons.RefreshCurrentSeason();
  seasons.RefreshCurrentWeeklyClash();
}

static const Examples::Entry kPass("SeasonPassPanel", [] {
  GoToWeekend();
  FundManager& funds = FundManager::Instance();
  return PanelArgs{funds.GetFundData(FundType::SeasonPass), &funds.GetLevels(FundType::SeasonPass), kMenu};
});
static const Examples::Entry kPassLevel("SeasonPassRewardItem_Line", [](UIModule::SeasonPassRewardItem_Line& cell) {
  FundManager& funds = FundManager::Instance();
  cell.Show({funds.GetLevelData(FundType::SeasonPass, 2), funds.GetFundData(FundType::SeasonPass)}).Forget();
});

static const Examples::Entry kClash("WeeklyClashPanel", [] {
  GoToWeekend();
  return PanelArgs();
});
static const Examples::Entry kSettled("WeeklyClashSettlementPopupPanel", [] {
  return PanelArgs{"S1", "W1", 2, 999, 27, 81, SeasonManager::GetRewardStringByRank(2, true), true};
});
static const Examples::Entry kPlace("BattleStatusLeaderboardItem", [](UIModule::BattleStatusLeaderboardItem& cell) {
  BFLeaderboardManager::Record record = BFLeaderboardManager::Instance().GetDefaultPlayerLeaderboardData(27);
  record.PlayerData->PositionInRanking = 2;
  cell.Show({record, false}).Forget();
});
static const Examples::Entry kPodium("WeeklyClashRoleRankingItem", [](UIModule::WeeklyClashRoleRankingItem& cell) {
  DataModule::SeasonRankData second;
  second.playerName = "Rowan";
  second.score = 27;
  second.rank = 2;
  cell.Show({second, true}).Forget();
});
static const Examples::Entry kRewards("WeeklyClashRewardPreviewItem", [](UIModule::WeeklyClashRewardPreviewItem& cell) {
  const DataModule::SeasonRankingRewardConfig* first = &DataManager::GlobalInfo->seasonRewardConfigs[0];
  cell.Show({first, false}).Forget();
});

static const Examples::Entry kPacks("WeeklyGoldCardGiftPackPanel", [] {
  const DataModule::SharedList<DataModule::GoldCardWeeklyGiftPackData>* packs =
      &DataManager::newUserData->playerShopData->goldCardWeeklyGiftPackData;
  return PanelArgs{packs, false, kMenu};
});
static const Examples::Entry kTask("WeeklyCardDailyTaskUIItem", [](UIModule::WeeklyCardDailyTaskUIItem& cell) {
  const auto tasks = WeeklyCardActivityManager::Instance().GetSortedTasks();
  if (!tasks.empty()) cell.Show({tasks[0]}).Forget();
});

}  // namespace GameModule
