// Seasons and weekly clashes by the calendar.
#include "engine/scene/MainLoop.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/progression/WeeklyClashScoreValidator.h"
#include "game/ui/framework/BadgeManager.h"
#include "tests/kit/Player.h"
#include "tests/kit/Tuned.h"

namespace GameModule {
namespace {

using DataModule::DataManager;
using DataModule::FundType;
using DataModule::SeasonStatus;
using DataModule::WeeklyClashStatus;
using engine::DateTime;
using testing::ElementsAre;

// Puts a new player on the shipped tables and then walks the clock from date to date with GoTo,
// reading what the season and clash managers make of each. The managers are shared instances and
// the player's records stay between the steps, so a later step builds on what the earlier dates
// left behind. The tests write straight into those records to set up wins, purchases or claims,
// and then ask the managers. Seasons and clashes have to be looked at separately, since a clash
// can outlast its season.
class Seasons : public kit::Player {
 protected:
  Seasons() {
    UseShippedTables();
    NewPlayer();
  }

  static SeasonManager& Manager() { return SeasonManager::Instance(); }
  static DataModule::SeasonData& Record() { return DataManager::newUserData->playerCoreData->seasonData; }
  // The time is set before both refreshes, so that they already see the new date. A test that
  // moved the clock without them would go on asking about the season and clash of the last date.
  static void GoTo(DateTime time) {
    SetTime(time);
    Manager().RefreshCurrentSeason();
    Manager().RefreshCurrentWeeklyClash();
  }
};

TEST_F(Seasons, ComeAndGoByTheCalendar) {
  // Pairs of times stand on both sides of a boundary, and the first moment belongs to the new
  // phase: 31 October 19:59 is still Preparation, 20:00 is Battle, and 2 November 23:00 is
  // Settlement.
  const DataModule::WeeklyClashConfig clash(1);
  const struct {
    DateTime time;
    WeeklyClashStatus status;
  } cases[] = {{DateTime(2025, 10, 29, 23, 59), WeeklyClashStatus::NoClash},
               {DateTime(2025, 10, 30), WeeklyClashStatus::Preparation},
               {DateTime(2025, 10, 31, 19, 59), WeeklyClashStatus::Preparation},
               {DateTime(2025, 10, 31, 20), WeeklyClashStatus::Battle},
               {DateTime(2025, 11, 2, 22, 59), WeeklyClashStatus::Battle},
               {DateTime(2025, 11, 2, 23), WeeklyClashStatus::Settlement},
               {DateTime(2025, 11, 4, 23, 59), WeeklyClashStatus::NoClash}};
  for (const auto& each : cases) EXPECT_EQ(clash.GetStatus(each.time), each.status) << each.time.ToString();
  // What remains is counted to the next phase, not to the end of the clash: from 19:00 to the
  // battle at 20:00 is 60 minutes.
  EXPECT_EQ(clash.GetPhaseRemainingTime(DateTime(2025, 10, 31, 19)).TotalMinutes(), 60);
  // Contains reaches further than the status does: for this same minute GetStatus has just told
  // NoClash.
  EXPECT_TRUE(clash.Contains(DateTime(2025, 11, 4, 23, 59)));

  // A day in the gap after the first clash. The current clash is null here though the season goes
  // on, so a caller has to check the pointer even in the middle of a season.
  GoTo(DateTime(2025, 11, 5, 12));
  EXPECT_EQ(Manager().GetCurrentWeeklyClash(), nullptr);
  EXPECT_EQ(Manager().GetCurrentSeasonStatus(), SeasonStatus::InProgress);
  EXPECT_FALSE(Manager().IsShowWeeklyClashEnterBtn());
  EXPECT_EQ(Manager().GetCurrentWeeklyClashLeaderboardId(), "");

  // The first week of the second season still ends a clash of the first.
  GoTo(DateTime(2025, 11, 24));
  EXPECT_EQ(Record().currentSeasonId, "Season2");
  EXPECT_EQ(Manager().GetCurrentSeasonNumber(), 2) << "its pictures come at once";
  EXPECT_EQ(Record().currentWeeklyClashId, "WeeklyClash4");
  EXPECT_EQ(Manager().GetCurrentWeeklyClashLeaderboardId(), "Season1_WeeklyClash4B");
  // The season's leaderboard follows the clash and not the calendar: clash 4 belongs to Season1,
  // so this id stays with Season1 while the current season is already Season2.
  EXPECT_EQ(Manager().GetSeasonLeaderboardIdByWeeklyClash(), "Season1B");
  EXPECT_EQ(Manager().GetSeasonBannerId(), "6102");
}

TEST_F(Seasons, AreKnownAWhileAhead) {
  GoTo(DateTime(2025, 12, 30));
  // Counted from 27 October this is the tenth week, so fourteen clashes reach four weeks beyond
  // the present one.
  EXPECT_EQ(Manager().weeklyClashConfigs.size(), 14u);
  EXPECT_EQ(Manager().seasonConfigs.size(), 4u);
  // Also for whoever never ends the game.
  GoTo(DateTime(2026, 6, 5));
  // The jump leads far past the fourteen clashes counted above, so the refresh has to add more by
  // itself. It is a Friday, a day on which a clash should stand.
  EXPECT_TRUE(Manager().GetCurrentWeeklyClash());

  const DateTime first(2025, 10, 27);
  const struct {
    DateTime time;
    int week, season;
  } cases[] = {{DateTime(2025, 10, 24), 1, 1}, {DateTime(2025, 10, 20), 0, 1}, {DateTime(2025, 11, 3), 2, 1}};
  for (const auto& each : cases) {
    // The expected numbers agree with whole days divided by seven, cut towards zero, plus one:
    // three days early gives 0 + 1 = 1, seven days early gives -1 + 1 = 0, and seven days late
    // gives 1 + 1 = 2.
    EXPECT_EQ(SeasonManager::CalculateCurrentWeeklyIndex(first, each.time), each.week);
    EXPECT_EQ(SeasonManager::CalculateCurrentSeasonIndex(first, each.time), each.season);
  }
}

TEST_F(Seasons, TellWhenTheyBeginAndEnd) {
  GoTo(DateTime(2025, 10, 31, 19));
  EXPECT_EQ(Manager().GetTimeUntilBattleStart().TotalMinutes(), 60);
  EXPECT_FALSE(Manager().IsInWeeklyClashBattleTime());
  // The clash starts with its preparation, so its start already lies in the past while the battle
  // is still an hour away.
  EXPECT_EQ(Manager().GetCurrentWeeklyClashStartTime(), DateTime(2025, 10, 30));
  EXPECT_EQ(Manager().GetCurrentSeasonEndTime(), DateTime(2025, 11, 23, 23, 59));
  // Between two clashes.
  GoTo(DateTime(2025, 11, 5, 12));
  EXPECT_TRUE(Manager().IsSeasonActive());
  // With no clash at hand the answers are a negative span and the greatest date, not zero or an
  // error. Code that shows a countdown has to tell these apart from real times.
  EXPECT_LT(Manager().GetTimeUntilBattleEnd(), engine::TimeSpan());
  EXPECT_EQ(Manager().GetCurrentWeeklyClashEndTime(), DateTime::Max());
  // The season's reward can be claimed for almost three days after the season has ended on 23
  // November, and this date is known even between two clashes.
  EXPECT_EQ(Manager().GetCurrentWeeklyClashSeasonClaimRewardEndTime(), DateTime(2025, 11, 26, 23, 58));
  // Mondays and Tuesdays belong to none.
  EXPECT_EQ(SeasonManager::CalculateCurrentWeeklyTournament(DateTime(2025, 11, 4)), 0);
  // The number turns to 2 on Wednesday, although on this same day GetCurrentWeeklyClash still
  // gives null. The number alone does not mean that a clash is open.
  EXPECT_EQ(SeasonManager::CalculateCurrentWeeklyTournament(DateTime(2025, 11, 5)), 2);
  // A season beyond the prepared list is made when it is asked for by its number.
  EXPECT_EQ(Manager().GetOrCreateSeasonConfig(7).id, "Season7");
}

TEST_F(Seasons, ImpossibleScoresLeaveTheList) {
  GoTo(DateTime(2025, 11, 1));
  const int most = WeeklyClashScoreValidator::CalculateMaxPossibleScore(false);
  NakamaHttp::LeaderboardPlayerDataRecordList list;
  // The limit itself is a possible score and one more is not. The scores are entered in rising
  // order, so the greatest coming first below shows that the list is sorted too.
  for (const int points : {0, 3, most, most + 1}) list.Records.emplace_back().PlayerData.emplace().Points = points;
  // A record without player data must be dropped before anything reads its points.
  list.Records.emplace_back();
  WeeklyClashScoreValidator::ValidateAndFilterLeaderboard(list, false, true);
  ASSERT_EQ(list.Records.size(), 2u);
  EXPECT_EQ(list.Records[0].PlayerData->Points, most);
  // Places are given anew after the filter, so those who stay are counted without gaps.
  EXPECT_EQ(list.Records[1].PlayerData->PositionInRanking, 2);
}

TEST_F(Seasons, EachHasAPassOfItsOwn) {
  GoTo(DateTime(2025, 11, 1));
  const auto pass = DataManager::newUserData->playerShopData->fundData.Get(FundType::SeasonPass);
  // The paid tracks are marked as bought and two levels as claimed, so that both a reset and a
  // return can be seen later.
  for (const auto& track : pass->fundItem) track->hadBuy = true, track->hadClaimLevel = {1, 10};
  Manager().GetCurrentSeasonData()->hadBuyPass = true;
  pass->currentLevel = 12;
  GoTo(DateTime(2025, 11, 20));
  EXPECT_EQ(pass->currentLevel, 12);

  // The tenth level brings the banner, once.
  auto& skins = SkinManager::Instance();
  skins.Init().Forget();
  const auto& banners = DataManager::newUserData->playerCustomizationData->playerSkinData->HaveBanner;
  // The count is a copy taken after a first start, while banners is a reference that shows later
  // additions.
  const auto owned = banners.size();
  Manager().hadInit = true;
  // Two starts in a row have to add one banner together. Level 12 is past the tenth on both, so
  // the second must notice that the banner is owned.
  for (int start = 0; start < 2; ++start) skins.Init().Forget();
  EXPECT_EQ(banners.size(), owned + 1);
  EXPECT_EQ(banners.back(), "6101");

  GoTo(DateTime(2025, 11, 24));
  EXPECT_EQ(pass->currentLevel, 1);
  for (const auto& track : pass->fundItem) {
    // In a new season the free track alone counts as bought; the others have to be paid for again.
    EXPECT_EQ(track->hadBuy, track->key == "Free") << track->key;
    EXPECT_THAT(track->hadClaimLevel, testing::IsEmpty());
  }

  // The clock had been wrong.
  GoTo(DateTime(2025, 11, 20));
  // Going back brings the old level and claims again, so the reset must not destroy the state of
  // the season that was left. Otherwise its levels could be claimed twice.
  EXPECT_EQ(pass->currentLevel, 12);
  for (const auto& track : pass->fundItem) {
    EXPECT_TRUE(track->hadBuy) << track->key;
    EXPECT_THAT(track->hadClaimLevel, ElementsAre(1, 10));
  }
}

TEST_F(Seasons, AClashIsOpenToWhoeverHasWonEnoughOrHasThePass) {
  GoTo(DateTime(2025, 11, 1));
  const auto clash = Manager().GetCurrentWeeklyClashData();
  EXPECT_EQ(clash->remainingBattleNumber, SeasonManager::WeeklyClashMaxBattleNumber());
  EXPECT_FALSE(Manager().IsEligibleForCurrentWeeklyClash());
  // Reaching the needed number exactly is enough.
  clash->requirementStatusBattleNumber = SeasonManager::needBattleNumber();
  EXPECT_TRUE(Manager().IsEligibleForCurrentWeeklyClash());
  // The wins are taken away first, so that the pass alone decides the answer.
  clash->requirementStatusBattleNumber = 0;
  clash->GetSeason()->hadBuyPass = true;
  EXPECT_TRUE(Manager().IsEligibleForCurrentWeeklyClash());

  // What was won before the clash counts, if it was in the same week.
  DataManager::newUserData->playerCoreData->PlayerWeeklyWonGameCount = 7;
  // A reference, since the test has to change the player's record itself and not a copy.
  auto& lastHere = DataManager::newUserData->playerTimeData->lastExitGameTime;
  lastHere = DateTime(2025, 11, 4);
  GoTo(DateTime(2025, 11, 6));
  EXPECT_EQ(Manager().GetCurrentWeeklyClashData()->requirementStatusBattleNumber, 7);
  GoTo(DateTime(2025, 11, 13));
  // The last visit on 4 November lies in an earlier week than 13 November, so the seven wins are
  // not carried over.
  EXPECT_EQ(Manager().GetCurrentWeeklyClashData()->requirementStatusBattleNumber, 0);
  // That date was wrong; now it comes.
  GoTo(DateTime(2025, 11, 6));
  lastHere = DateTime(2025, 11, 12);
  GoTo(DateTime(2025, 11, 13));
  // This clash has been entered before with 0 wins. With the last visit now on 12 November, in the
  // same week, entering it again takes over the 7.
  EXPECT_EQ(Manager().GetCurrentWeeklyClashData()->requirementStatusBattleNumber, 7);
}

TEST_F(Seasons, ScoresComeFromTheBattlesAndPayByPlace) {
  GoTo(DateTime(2025, 11, 1));
  const auto clash = Manager().GetCurrentWeeklyClashData();
  const auto& battles = Tables().weeklyClashDifficultyConfigs;
  kit::Tuned(battles.Get("1")).battleWinReward = "20016:3";
  kit::Tuned(battles.Get("2")).battleLoseReward = "20016:1";
  kit::Tuned(Tables().seasonRewardConfigs[0]).weeklyClashRewards = "20006:200";
  clash->scores = 1000;
  clash->battlesNumber = 1;
  Manager().ChangeWeeklyClashScores(true, "1");
  Manager().ChangeWeeklyClashScores(false, "2");
  // A win at "1" brings 3 and a loss at "2" brings 1. The sum is 4, so the 1000 set by hand has no
  // part in it.
  EXPECT_EQ(clash->scores, 4);
  EXPECT_EQ(clash->GetSeason()->score, 4);
  for (int i = 0; i < 20; ++i) Manager().ChangeWeeklyClashScores(true, "10");
  // A score beyond the possible is not held at the limit but falls far below it.
  EXPECT_EQ(clash->scores, 1) << "more than can be won";

  GoTo(DateTime(2025, 11, 3));
  const engine::BigInt gems = UserResourcesManager::Instance().Diamond();
  // Place 0 earns nothing and must not mark the reward as claimed, since the claim for place 1
  // still has to succeed.
  EXPECT_FALSE(Manager().ClaimCurrentWeeklyClashReward(0));
  EXPECT_EQ(SeasonManager::GetRewardStringByRank(3, true), Tables().seasonRewardConfigs[2].weeklyClashRewards);
  // A place beyond the table takes its last row. The flag chooses between the clash's reward and
  // the season's.
  EXPECT_EQ(SeasonManager::GetRewardStringByRank(250, false), Tables().seasonRewardConfigs.back().seasonRewards);
  EXPECT_TRUE(Manager().ClaimCurrentWeeklyClashReward(1));
  EXPECT_FALSE(Manager().ClaimCurrentWeeklyClashReward(1));
  EXPECT_EQ(UserResourcesManager::Instance().Diamond(), gems + 200);
  EXPECT_TRUE(Manager().IsCurrentWeeklyClashRewardClaimed());
  EXPECT_TRUE(Manager().IsWeeklyClashRewardClaimed("WeeklyClash1"));
  // Claims of a clash and of its season are kept apart, so paying one leaves the other open.
  EXPECT_FALSE(Manager().IsSeasonRewardClaimed("Season1"));
  EXPECT_FALSE(Manager().ClaimWeeklyClashReward("WeeklyClash99", 1));
}

// Its last clash ends in the first week of the next one.
TEST_F(Seasons, ASeasonStillPaysWhenTheNextOneHasBegun) {
  int dot = 0;
  // Registered before the clock moves, so that a change of the badge during GoTo reaches dot.
  Pipwork::BadgeManager::Instance().RegisterBadgeCountChangeAction("WeeklyClashBtn", [&](int count) { dot = count; });
  GoTo(DateTime(2025, 11, 22));
  const auto clash = Manager().GetCurrentWeeklyClashData();
  // With the clash's own reward already claimed, the dot that comes later can stand only for the
  // season's.
  clash->hadClaimReward = true;
  clash->GetSeason()->battlesNumber = 1;
  GoTo(DateTime(2025, 11, 24, 12));
  EXPECT_EQ(dot, 1);
  // The season to be paid is found through the current clash, which still belongs to the old
  // season on this day.
  EXPECT_TRUE(Manager().ClaimCurrentWeeklyClashSeasonReward(1));
  EXPECT_FALSE(Manager().ClaimCurrentWeeklyClashSeasonReward(1));
  EXPECT_EQ(dot, 0);
}

TEST_F(Seasons, WinsBringPointsForThePassUpToTheDaysLimit) {
  GoTo(DateTime(2025, 11, 1));
  EXPECT_EQ(Manager().CalculatePVPWinSeasonPassExpReward(), 0) << "the player has no seasons yet";
  auto& features = DataManager::newUserData->playerGuideData->UserUnlockFeatureList;
  features.Set("Feature_Season", std::make_shared<DataModule::UserFeatureUnlockData>())->isUnlock = true;
  const int points = Manager().CalculatePVPWinSeasonPassExpReward();
  EXPECT_TRUE(points >= 20 && points <= 30) << points;
  Record().PlayerDailyGetSeasonPassScore = 490;
  // 500 - 490 leaves 10, which is less than the smallest usual reward of 20, so the limit decides
  // the result.
  EXPECT_EQ(Manager().CalculatePVPWinSeasonPassExpReward(), 10);
  Record().PlayerDailyGetSeasonPassScore = 520;
  // Being over the limit gives 0 and never a negative reward.
  EXPECT_EQ(Manager().CalculatePVPWinSeasonPassExpReward(), 0);
  // The first number is what can still be won, not what has been: with 520 already won it reads 0.
  EXPECT_EQ(Manager().GetDailySeasonPassScoreString(), "0 / 500");
}

TEST_F(Seasons, WhatOpensByItselfWaitsForItsTurn) {
  auto& queue = GiftPackageManager::Instance();
  std::string shown;
  // The name is written before the failure, so shown also tells of panels that were tried and
  // failed. Name and failure are captured by value because the task runs after add has returned.
  const auto add = [&](int priority, char name, bool fails = false) {
    queue.AddGiftPackageNotPlay("", priority, [&shown, name, fails]() -> engine::Task<> {
      shown += name;
      if (fails) throw std::runtime_error("no such panel");
      co_return;
    });
  };
  // Smaller numbers go first, and of two equal ones the later added goes first: d, c, b, a are
  // added, and a, b, c come out.
  add(40, 'd');
  add(20, 'c');
  add(20, 'b', true);
  add(10, 'a');
  queue.GiftDisplayComplete();
  EXPECT_EQ(shown, "");
  queue.Init();
  queue.Play();
  EXPECT_EQ(shown, "") << "the loading screen still stands";
  queue.Rest();
  queue.Begin();
  EXPECT_EQ(shown, "") << "a battle runs";
  queue.LobbyIsBack();
  queue.Play();
  EXPECT_EQ(shown, "a");
  // Play does not push the next panel over one that still shows; only its completion moves the
  // queue on.
  queue.Play();
  EXPECT_EQ(shown, "a");
  queue.GiftDisplayComplete();
  EXPECT_EQ(shown, "abc") << "nobody closes what has failed";
  // At this point d still waits, and the end of a battle has to drop it.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::GameEnd);
  queue.GiftDisplayComplete();
  EXPECT_EQ(shown, "abc") << "a battle leaves nothing of what waited";
}

}  // namespace
}  // namespace GameModule
