// How the weekly clash, the season's pass and the hero of the week look in play.
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/FundData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/records/SeasonData.h"
#include "game/data/records/UserWeeklyActivityData.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/data/tables/WeeklyClashConfig.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/Timer.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/events/BattleStatusLeaderboardItem.h"
#include "game/ui/events/BoardRequest.h"
#include "game/ui/events/GoldCardWeeklyStageRewardRoot.h"
#include "game/ui/events/SeasonPassRewardItem.h"
#include "game/ui/events/SeasonPassRewardItem_Line.h"
#include "game/ui/events/WeeklyCardDailyTaskUIItem.h"
#include "game/ui/events/WeeklyClashPanel_BattleStatus.h"
#include "game/ui/events/WeeklyClashPanel_SettlementStatus.h"
#include "game/ui/events/WeeklyClashRewardPreviewItem.h"
#include "game/ui/events/WeeklyClashRoleRankingItem.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::FundType;
using UIFramework::PanelArgs;

// Kept as a std::string so that each panel opened with it gets the same argument type. The pass,
// the hero of the week and the gold card packs all use it.
static const std::string kMenu(StrConstants::IAPPlacement::MainMenu);

// Five have fought, the player as the second best.
static UIModule::BoardRequest::Board Board() {
  UIModule::BoardRequest::Board board;
  // The list is in order of rank. The empty name in second place marks the player's own row.
  for (const char* name : {"Rowan_1013", "", "Tamsin_1005", "Osric_1007", "Wren_1002"}) {
    // Each row starts from the default record for the player, and the lines below overwrite what
    // should differ. The reference is good only until the next emplace_back, which may move the
    // rows.
    auto& row = board.top.Records.emplace_back(BFLeaderboardManager::Instance().GetDefaultPlayerLeaderboardData(0));
    // An empty name is skipped, so the second row keeps the name that came with the default
    // record.
    if (*name) row.PlayerData->DisplayName = name;
    // The row is already in the list when its size is read, so places count from 1 and not from 0.
    const int place = static_cast<int>(board.top.Records.size());
    row.PlayerData->PositionInRanking = place;
    // Points fall by five per place: 31, 26, 21, 16 and 11. They must go on falling if rows are
    // added, or the order would no longer fit the places.
    row.PlayerData->Points = 36 - 5 * place;
  }
  // Index 1 is the unnamed row, at place 2 with 26 points. It is taken after the loop, once its
  // place and points are set.
  board.own = board.top.Records[1];
  return board;
}

// The third hour of a clash's battles, unless a clash is on.
static void GoToWeekend() {
  // Set before the early return below, so the made-up board is used even when a clash is already
  // running.
  UIModule::BoardRequest::standIn = Board;
  SeasonManager& seasons = SeasonManager::Instance();
  // With a clash on, the clock is left alone. This also keeps a second example from pushing the
  // time on again once the first has reached a clash.
  if (seasons.GetWeeklyClashStatus() != DataModule::WeeklyClashStatus::NoClash) return;
  auto& time = TimeModule::TimeManager::Instance();
  const engine::DateTime begin = DataModule::WeeklyClashConfig(1).GetBattleStartTime();
  // The cast drops the fraction of an hour, so without the extra 2 the clock would stop just short
  // of the start. If the battles are 30.6 hours away, 30 + 2 = 32 hours are added.
  time.AddOffsetHours(static_cast<int>((begin - time.GetNetworkTime()).TotalHours()) + 2);
  // The timer to the week's end was set by the old clock, so it is restarted with the span that
  // holds after the jump. It may not exist yet, hence the check.
  if (const auto week = time.GetTimer(StrConstants::TimerKeys::TimeToWeekKey)) {
    week->Restart(time.GetTimeSpanToWeek(), true);
  }
  // Both refreshes come after the clock has moved, so that season and clash are worked out for the
  // new time. The season goes first and the clash after it.
  seasons.RefreshCurrentSeason();
  seasons.RefreshCurrentWeeklyClash();
}

static const Examples::Entry kPass("SeasonPassPanel", [] {
  // Moves the clock and refreshes the season before any fund data is read for the panel.
  GoToWeekend();
  FundManager& funds = FundManager::Instance();
  // The levels go in by address, so the list has to stay with the manager for as long as the panel
  // is open.
  return PanelArgs{funds.GetFundData(FundType::SeasonPass), &funds.GetLevels(FundType::SeasonPass), kMenu};
});
static const Examples::Entry kPassLevel("SeasonPassRewardItem_Line", [](UIModule::SeasonPassRewardItem_Line& cell) {
  FundManager& funds = FundManager::Instance();
  // Pairs the data of level 2 with the fund it belongs to. Both are asked for with the same
  // FundType and should be changed together.
  cell.Show({funds.GetLevelData(FundType::SeasonPass, 2), funds.GetFundData(FundType::SeasonPass)}).Forget();
});

static const Examples::Entry kPassReward("SeasonPassRewardItem", [](UIModule::SeasonPassRewardItem& cell) {
  // Shows one reward, fifty of 20006, without looking up a level, so this cell does not depend on
  // the level table.
  cell.Show({RewardConfig("20006:50", {}), FundManager::Instance().GetFundData(FundType::SeasonPass), 1, "Free"})
      .Forget();
});

// After so many battles in the arena, which let in.
template <int battles>
static PanelArgs Clash() {
  GoToWeekend();
  // Written after GoToWeekend, which refreshes the current clash, so the number goes into the data
  // that the panel will find. The clash data is dereferenced directly and must exist by now.
  SeasonManager::Instance().GetCurrentWeeklyClashData()->requirementStatusBattleNumber = battles;
  return {};
}
// The number of battles is a template argument, so Clash<3> and Clash<99> are two plain functions
// without captures. The two examples differ in that number alone.
static const Examples::Entry kClash("WeeklyClashPanel", Clash<3>);
static const Examples::Entry kClashBattles("WeeklyClashPanel/Battles", Clash<99>);
static const Examples::Entry kBattles("WeeklyClashPanel_BattleStatus",
                                      [](UIModule::WeeklyClashPanel_BattleStatus& view) {
                                        // This view is shown without its panel, so it has to bring
                                        // the clock into a clash itself before Show reads any
                                        // state.
                                        GoToWeekend();
                                        view.Show({}).Forget();
                                      });
static const Examples::Entry kEnd("WeeklyClashPanel_SettlementStatus",
                                  [](UIModule::WeeklyClashPanel_SettlementStatus& view) {
                                    // Also moves to the battles and not to the settlement. The
                                    // view is simply shown directly, whatever the clash's status
                                    // is.
                                    GoToWeekend();
                                    view.Show({}).Forget();
                                  });
static const Examples::Entry kSettled("WeeklyClashSettlementPopupPanel", [] {
  // The reward string is asked for rank 2, which matches the 2 passed as the third argument.
  // Change one and the other has to follow.
  return PanelArgs{"Season 1", "Week 1", 2, 999, 27, 81, SeasonManager::GetRewardStringByRank(2, true), true};
});
static const Examples::Entry kPlace("BattleStatusLeaderboardItem", [](UIModule::BattleStatusLeaderboardItem& cell) {
  BFLeaderboardManager::Record record = BFLeaderboardManager::Instance().GetDefaultPlayerLeaderboardData(27);
  // The place is set by hand, as the default record is not part of any board here.
  record.PlayerData->PositionInRanking = 2;
  cell.Show({record, false}).Forget();
});
static const Examples::Entry kPodium("WeeklyClashRoleRankingItem", [](UIModule::WeeklyClashRoleRankingItem& cell) {
  // A record built on the spot, so the podium cell needs neither a board nor a finished season.
  DataModule::SeasonRankData second;
  second.playerName = "Rowan_1013";
  second.score = 27;
  second.rank = 2;
  cell.Show({second, true}).Forget();
});
static const Examples::Entry kRewards("WeeklyClashRewardPreviewItem", [](UIModule::WeeklyClashRewardPreviewItem& cell) {
  // Points at the first row of the loaded table, which must have one. The cell gets the address
  // and not a copy made here.
  const DataModule::SeasonRankingRewardConfig* first = &DataManager::GlobalInfo->seasonRewardConfigs[0];
  cell.Show({first, false}).Forget();
});

// Its packs opened by themselves earlier today.
static const Examples::Entry kHero("WeeklyCardActivityPanel", [] {
  DataModule::PlayerCoreData& core = *DataManager::newUserData->playerCoreData;
  // Date drops the time of day, leaving today's date by the game's clock. Together with the count
  // below it records three popups as already shown today.
  core.WeeklyCardLastPopupDate = TimeModule::TimeManager::Instance().GetNetworkTime().Date();
  core.WeeklyCardDailyPopupCount = 3;
  DataModule::UserWeeklyActivityData& week = *core.userWeeklyActivityData;
  // These lines write to the loaded player data itself, so the level and the claims stay in place
  // after the example has opened.
  week.weeklyProgress.currentActivityLevel = 85;
  // Replaces the whole list of claims, leaving 1 as the only milestone claimed however many were
  // there before.
  week.weeklyProgress.claimedMilestoneRewards = {1};
  // Counts down across the tasks: the first gets progress 3 and is completed, the second 2, the
  // third 1, and the rest 0.
  int done = 3;
  for (const auto& task : week.dailyTasks) {
    task->currentProgress = done;
    task->isCompleted = done == 3;
    // Stops at zero, so a longer list of tasks never gets a negative progress.
    if (done > 0) --done;
  }
  return PanelArgs{kMenu};
});
static const Examples::Entry kPacks("WeeklyGoldCardGiftPackPanel", [] {
  // Takes the address of the player's own list, spelled out as a pointer to const, so the panel is
  // handed the packs to read and not to change.
  const DataModule::SharedList<DataModule::GoldCardWeeklyGiftPackData>* packs =
      &DataManager::newUserData->playerShopData->goldCardWeeklyGiftPackData;
  return PanelArgs{packs, false, kMenu};
});
static const Examples::Entry kStage("GoldCardWeeklyStageRewardRoot", [](UIModule::GoldCardWeeklyStageRewardRoot& cell) {
  // Gives the stage's values by hand, with ten of 20006 as its reward, so no weekly progress has
  // to be set up first.
  cell.UpdateInfo({50, RewardConfig("20006:10", {}), true, 1});
});
static const Examples::Entry kTask("WeeklyCardDailyTaskUIItem", [](UIModule::WeeklyCardDailyTaskUIItem& cell) {
  const auto tasks = WeeklyCardActivityManager::Instance().GetSortedTasks();
  // With no tasks loaded the cell is left as it was built, since there would be no first element
  // to read.
  if (!tasks.empty()) cell.Show({tasks[0]}).Forget();
});

}  // namespace GameModule
