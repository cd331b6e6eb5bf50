// Funds, the hero of the week, the hidden store and offers that come by the player's label.
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/records/FollowRows.h"
#include "game/data/tables/GlobalFundInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalMysteriousStore.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/GlobalWeeklyCardStageInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/meta/shop/UserLablePushPackManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "tests/kit/Player.h"
#include "tests/kit/Tuned.h"

namespace GameModule {
namespace {

using DataModule::CycleCardType;
using DataModule::DataManager;
using DataModule::FundType;
using DataModule::UserLable;
using DataModule::WeekLyTaskType;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::IApId;
using StrConstants::TimerKeys;
using testing::ElementsAre;

// Runs the managers of the shop on the shipped tables with a new player and a clock set by hand.
// The tests tune single rows where they need known numbers, set player data directly or trigger
// the game's events, and then compare balances and records. A manager has to be given its Init
// before use, and again after Reopen.
class Offers : public kit::Player {
 protected:
  Offers() {
    UseShippedTables();
    NewPlayer();
    // A Wednesday.
    SetTime({2026, 3, 4, 12});
  }
  static DataModule::PlayerShopData& Shop() { return *DataManager::newUserData->playerShopData; }
  static int Balance(std::string_view id) { return UserResourcesManager::Instance().GetResourceCount(id); }
  // As when the game is closed and started again at another time.
  static void Reopen(engine::DateTime time) {
    // Clears the scene but leaves the player's data alone, which is why tests can hold references
    // to it across a restart.
    engine::Scene::Clear();
    SetTime(time);
  }
};

// --- Funds

TEST_F(Offers, AFundPaysEachReachedLevelOnceOnEachTrack) {
  constexpr FundType kPass = FundType::SeasonPass;
  const auto& levels = Tables().globalFundInfos_SeasonPass;
  // Level i needs 70 * i points, so the first one is reached with none.
  for (std::size_t i = 0; i < levels.size(); ++i) kit::Tuned(levels[i]).need = 70 * static_cast<int>(i);
  // Rewards are written as id:count. The two tracks of the first level get different goods, so
  // each payment shows in a balance of its own.
  kit::Tuned(levels[0]).reward1B = "20018:5";
  kit::Tuned(levels[0]).reward2B = "20006:25";
  kit::Tuned(Tables().globalFundInfos_AbilityFund[0]).need = 5;
  FundManager& funds = FundManager::Instance();
  // Points from before Init must not be lost: 5 + 140 = 145, which is two full steps of 70 and 5
  // over, hence the third level.
  funds.AddActivity(kPass, 5);
  funds.Init().Forget();
  // 70 points a level, from the first one on.
  funds.AddActivity(kPass, 140);
  EXPECT_EQ(funds.GetFundLevel(kPass), 3);
  EXPECT_EQ(funds.GetCurrentLevelActivity(kPass), 5);
  // The full size of the step, not the 65 points that are still missing.
  EXPECT_EQ(funds.GetActivityToNextLevel(kPass), 70);
  EXPECT_EQ(funds.GetCanClaimCount(kPass), 3);
  // A claim on a track that hasn't been bought changes nothing, and its levels don't count as open
  // yet.
  funds.ClaimFundRewards(kPass, IApId::SeasonPass, 1);
  EXPECT_EQ(funds.GetCanClaimCount(kPass), 3) << "the track is not bought";
  funds.GetFundData(kPass)->GetFundItem(IApId::SeasonPass)->hadBuy = true;
  // Three levels reached on two tracks.
  EXPECT_EQ(funds.GetCanClaimCount(kPass), 6);

  std::string told;
  EventManager::Instance().StartListening(Events::ClaimFundReward,
                                          [&](const std::string& what) { told += what + " "; });
  const int gems = Balance("20006"), stones = Balance("20018");
  // The second tap must neither pay nor raise the event. Two rewards are gone afterwards, and 6 -
  // 2 = 4 are left.
  for (int tap = 0; tap < 2; ++tap) funds.ClaimFundRewards(kPass, "Free", 1);
  for (int tap = 0; tap < 2; ++tap) funds.ClaimFundRewards(kPass, IApId::SeasonPass, 1);
  EXPECT_EQ(told, "1;Free 1;" + std::string(IApId::SeasonPass) + " ");
  EXPECT_EQ(Balance("20018"), stones + 5);
  EXPECT_EQ(Balance("20006"), gems + 25);
  EXPECT_EQ(funds.GetCanClaimCount(kPass), 4);
  EXPECT_EQ(funds.GetActivityToNextLevel(FundType::AbilityFund), 5);
}

// --- The hero of the week

TEST_F(Offers, HeroesTakeTurnsWithTheWeeks) {
  auto& core = *DataManager::newUserData->playerCoreData;
  // Who begins on a Sunday meets the first hero on the next day.
  core.firstEnterGameTime = engine::DateTime(2026, 3, 1, 20);
  Reopen({2026, 3, 1, 21});
  WeeklyCardActivityManager::Instance().Init().Forget();
  EXPECT_FALSE(WeeklyCardActivityManager::Instance().ShouldShowEntryButton());
  Reopen({2026, 3, 2, 8});
  WeeklyCardActivityManager::Instance().Init().Forget();
  ASSERT_TRUE(WeeklyCardActivityManager::Instance().ShouldShowEntryButton());
  const auto order = WeeklyCardActivityManager::GetOrderedCycleCardTypes();
  EXPECT_EQ(core.userWeeklyActivityData->cycleCardType, order[0]);
  // Points with the first hero, which must not pass to a later one.
  core.userWeeklyActivityData->weeklyProgress.currentActivityLevel = 50;
  // Two weeks later, on a Tuesday.
  Reopen({2026, 3, 17, 8});
  WeeklyCardActivityManager::Instance().Init().Forget();
  // The weeks begin on Mondays, here on the 2nd, the 9th and the 16th, so the 17th falls into the
  // third. The week without a start counts too.
  EXPECT_EQ(core.userWeeklyActivityData->cycleCardType, order[2]);
  EXPECT_EQ(WeeklyCardActivityManager::Instance().GetActivityPoints(), 0);
  EXPECT_EQ(WeeklyCardActivityManager::Instance().GetNowCycleCardID(), DataModule::CycleHero::Find(order[2])->cardId);
  // Starts with wrong dates cost neither the hero nor what was reached with him, and what was claimed stays claimed.
  const auto& progress = core.userWeeklyActivityData->weeklyProgress;
  // Progress worth keeping: 70 points and one claimed milestone.
  core.userWeeklyActivityData->weeklyProgress = {70, {1}};
  for (const engine::DateTime start :
       {engine::DateTime(2027, 4, 20, 8), engine::DateTime(2026, 3, 18, 8), engine::DateTime(2025, 3, 4, 8),
        engine::DateTime(2027, 4, 20, 8), engine::DateTime(2026, 3, 18, 8)}) {
    Reopen(start);
    WeeklyCardActivityManager::Instance().Init().Forget();
    // The starts in other years have the wrong clock. They show an empty week, and each return to
    // 2026 must find the 70 points and the claim again, even after two wrong starts in a row.
    const bool isRight = start.Year() == 2026;
    EXPECT_EQ(progress.currentActivityLevel, isRight ? 70 : 0) << start.Year();
    EXPECT_EQ(progress.claimedMilestoneRewards.size(), isRight ? 1u : 0u);
    if (isRight) EXPECT_EQ(core.userWeeklyActivityData->cycleCardType, order[2]);
  }
  Reopen({2026, 3, 24, 8});
  WeeklyCardActivityManager::Instance().Init().Forget();
  // The next Monday was the 23rd, so the fourth hero's week has begun, with nothing reached yet.
  EXPECT_EQ(core.userWeeklyActivityData->cycleCardType, order[3]);
  EXPECT_EQ(progress.currentActivityLevel, 0);
  // Cards are not drawn from among the heroes.
  for (const auto& card : HeroCardManager::Instance().GetRandomCardByRareLevel(
           "SSSR", 100, false, WeeklyCardActivityManager::Instance().GetExcludedCardIdsForExternalRandomPools())) {
    EXPECT_FALSE(WeeklyCardActivityManager::Instance().IsCycleCardId(card.id)) << card.id;
  }
}

TEST_F(Offers, TasksAndStagesOfTheWeekPayOnce) {
  const auto& stages = Tables().globalWeeklyCardStageInfo;
  // Stages at 35, 70, 105, 140 and so on. The reward with the id -1 stands for the hero of the
  // week, whoever that is, here three copies at the fourth stage.
  for (std::size_t i = 0; i < stages.size(); ++i) {
    auto& stage = kit::Tuned(stages[i]);
    stage.reachStageRequire = 35 * (static_cast<int>(i) + 1);
    stage.reward = i == 0 ? "20005:500" : i == 3 ? "-1:3" : "20018:10";
  }
  // Sets the goal and returns the row for further changes. Calling it twice for one task is
  // harmless as long as the value is the same.
  const auto task = [](const char* id, int value) -> DataModule::GlobalWeeklyCardDailyTaskInfo& {
    auto& row = kit::Tuned(Tables().globalWeeklyCardDailyTaskInfo.Get(id));
    row.value = value;
    return row;
  };
  task("1", 3).reward = "20011:20";
  task("1", 3).activityNumber = 10;
  task("2", 8);
  task("7", 50);
  auto& week = WeeklyCardActivityManager::Instance();
  week.Init().Forget();
  const auto cost = [](WeekLyTaskType type, int count) {
    EventManager::Instance().TriggerEvent(Events::WeeklyCardActivityTaskTrigger, WeeklyCardTask{type, count});
  };
  // Far more than the 50 that task 7 asks for: progress stops at the goal.
  cost(WeekLyTaskType::CostDiamonds, 300);
  // Counts for two tasks at once: it completes task 1 with 3 of 3 and leaves task 2 at 3 of 8.
  cost(WeekLyTaskType::PlayGames, 3);
  EXPECT_EQ(week.GetDailyTaskProgress("7"), 50);
  EXPECT_TRUE(week.GetDailyTaskIsComplete("1"));
  EXPECT_EQ(week.GetDailyTaskProgress("2"), 3);
  const int coins = Balance("20005"), wild = Balance("20011");
  // The second tap pays nothing, and neither does task 2, which isn't finished.
  for (int tap = 0; tap < 2; ++tap) week.ClaimDailyTaskReward("1");
  week.ClaimDailyTaskReward("2");
  EXPECT_EQ(Balance("20011"), wild + 20);
  EXPECT_EQ(week.GetActivityPoints(), 10);
  // Of the first seven, however many there are.
  std::string order;
  for (const auto* task : week.GetSortedTasks()) {
    if (std::stoi(task->id) <= 7) order += task->id;
  }
  // Finished tasks that can be claimed come first, then the open ones in the order of their ids,
  // and claimed ones last.
  EXPECT_EQ(order, "7234561");

  DataManager::newUserData->playerCoreData->userWeeklyActivityData->weeklyProgress.currentActivityLevel = 140;
  const auto hero = HeroCardManager::Instance().GetCardInfo(week.GetNowCycleCardID());
  EXPECT_FALSE(hero->IsUnlock());
  // One call claims all four stages that 140 points have reached, so nothing is left for the
  // second.
  for (int tap = 0; tap < 2; ++tap) week.ClaimStageReward();
  EXPECT_TRUE(hero->IsUnlock());
  EXPECT_EQ(hero->Count(), 2) << "the first of three copies opens the card";
  EXPECT_EQ(Balance("20005"), coins + 500);
  EXPECT_FALSE(week.HasClaimableStageReward());
}

TEST_F(Offers, ThreePacksAWeekGoWithTheHero) {
  auto& week = WeeklyCardActivityManager::Instance();
  week.Init().Forget();
  ASSERT_EQ(week.GetGiftPackIapInfo().size(), 3u);
  std::vector<int> next;
  EventManager::Instance().StartListening(Events::RefreshGoldCardWeeklyGiftPackPanel,
                                          [&](int index) { next.push_back(index); });
  // Three times a day the offer opens by itself and the fourth time it doesn't; the next day the
  // count begins again. Both days lie within one week.
  for (int day = 0; day < 2; ++day) {
    for (const bool opens : {true, true, true, false}) EXPECT_EQ(week.TryPopupWeeklyCard(), opens);
    TimeModule::TimeManager::Instance().AddOffsetHours(24);
  }
  for (const int pack : {0, 1, 2}) {
    EventManager::Instance().TriggerEvent(Events::GoldCardWeeklyGiftPackBuySuccess,
                                          week.GetGiftPackIapInfo()[static_cast<std::size_t>(pack)]->googleProductId);
  }
  // After a purchase the panel is told which pack to show next, and after the last one it goes
  // back to index 0.
  EXPECT_THAT(next, ElementsAre(1, 2, 0));
  // The clock has moved on by a day since the last refusal, so the daily count isn't the reason:
  // all three packs are bought.
  EXPECT_FALSE(week.TryPopupWeeklyCard());
}

TEST_F(Offers, RecordsFollowTheRowsOfTheirTable) {
  using Record = DataModule::UserWeekDailyTaskData;
  const auto first = std::make_shared<Record>("1"), gone = std::make_shared<Record>("9");
  // Out of order, with a record whose row is gone and a second one for the same row.
  DataModule::SharedList<Record> records{gone, first, std::make_shared<Record>("1")};
  const std::vector<std::string> rows{"2", "1"};
  // True means that the list was changed. It now has a new record for 2, the first of the two for
  // 1, and last the one without a row; the double is dropped. A second call finds nothing to do.
  EXPECT_TRUE(DataModule::FollowRows(records, &Record::taskID, rows));
  ASSERT_EQ(records.size(), 3u);
  EXPECT_EQ(records[0]->taskID, "2");
  EXPECT_EQ(records[1], first);
  EXPECT_EQ(records[2], gone);
  EXPECT_FALSE(DataModule::FollowRows(records, &Record::taskID, rows));
}

// --- The hidden store

TEST_F(Offers, TheHiddenStoreSellsEachOfNineOffersOnce) {
  auto& store = MysteriousStoreManager::Instance();
  store.Init().Forget();
  const auto first = store.GetDisplayStoreData();
  // An arena opened in the middle of the week must not change the offers, though it may widen the
  // choice for the next.
  EventManager::Instance().TriggerEvent(Events::HasArenaUnLock, "1003");
  EXPECT_EQ(store.GetDisplayStoreData(), first) << "only a new week brings others";
  const auto offers = store.GetDisplayStoreData();
  ASSERT_EQ(offers.size(), 9u);
  for (const auto& offer : offers) {
    EXPECT_FALSE(offer->AssetsInfoId.empty() || offer->AssetsInfoId.starts_with('3')) << "no artifacts yet";
    // Discount is the factor that the price is multiplied by, so 1 means the full price.
    EXPECT_TRUE(offer->Count > 0 && offer->Discount > 0 && offer->Discount <= 1);
  }
  store.BuyMysteriousStoreItem(offers[4]);
  EXPECT_TRUE(store.GetDisplayStoreData()[4]->IsGet);
  // The week turned while the player was asked.
  store.EnsureStoreFresh(true);
  // This offer is from the list before the refresh. Buying it must not mark an offer of the new
  // list as sold.
  store.BuyMysteriousStoreItem(offers[5]);
  for (const auto& offer : store.GetDisplayStoreData()) EXPECT_FALSE(offer->IsGet);
  // A row that has gone leaves another one in its place, sold as before.
  const auto lost = store.GetDisplayStoreData()[0];
  lost->ConfigId = "gone";
  lost->IsGet = true;
  // An hour later on the same day, so what changes the record is its missing row and not a new
  // week.
  Reopen({2026, 3, 4, 13});
  MysteriousStoreManager::Instance().Init().Forget();
  EXPECT_TRUE(DataManager::GlobalInfo->globalMysteriousStoreInfos.Find(lost->ConfigId));
  EXPECT_TRUE(lost->IsGet);

  // Count times price times factor, cut to whole gems: 10 * 30 * 0.75 = 225. In the last case
  // 0.57f is a little less than 0.57, so the total is 56 and not 57.
  const struct {
    int count, price;
    float factor;
    int gems;
  } cases[] = {{10, 30, 0.75f, 225}, {3, 50, 0.5f, 75}, {7, 10, 1, 70}, {10, 10, 0.57f, 56}};
  for (const auto& each : cases) {
    EXPECT_EQ(MysteriousStoreManager::CalculateTheTotalValue(each.count, each.price, each.factor), each.gems);
  }
}

// --- Offers by label

TEST_F(Offers, TheFirstVideoInTheFourthArenaBringsTheSpecialOfferForADay) {
  auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  for (std::size_t i = 0; i < 4; ++i) arenas[i]->isUnLock = true;
  // The labels come first, as the packs are chosen by them.
  const auto open = [] {
    UserLableManager::Instance().Init().Forget();
    UserLablePushPackManager::Instance().Init().Forget();
  };
  const auto special = [] { return UserLablePushPackManager::Instance().HasSpecialOffer(); };
  open();
  // Four open arenas alone are not enough; the first watched video is still missing.
  EXPECT_FALSE(special());
  // The record alone doesn't change the label. The refresh after it does, and that brings the
  // offer.
  Shop().RecordUserWathcAdCount("reduce_chest_unlocktime");
  UserLableManager::Instance().RefreshUserLableHasWatchedAdData();
  EXPECT_TRUE(special());
  const engine::DateTime end = TimeModule::TimeManager::Instance().GetTimer(TimerKeys::SpecialOffer)->TargetEndTime;
  // Exactly 24 hours after the fixture's time, noon on the 4th.
  EXPECT_EQ(end, engine::DateTime(2026, 3, 5, 12));
  // Who pays meanwhile gets the other one too.
  Shop().RecordPurchase(IApId::Gem1);
  // A purchase has two labels to refresh, one for paying just now and one for having paid at all.
  UserLableManager::Instance().RefreshUserLableJustNowPaidData();
  UserLableManager::Instance().RefreshUserLableHasPaidData();
  EXPECT_TRUE(UserLablePushPackManager::Instance().HasElitePack());
  EventManager::Instance().TriggerEvent(Events::BuyElitePack);
  // Both the manager and the player's data must have let go of the pack, or it could return with
  // the next start.
  EXPECT_FALSE(UserLablePushPackManager::Instance().HasElitePack() || Shop().hasElitePack);
}

}  // namespace
}  // namespace GameModule
