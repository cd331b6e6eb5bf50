// A whole battle: its beginning, its clock, its end, and the next one.
#include <cmath>

#include "game/data/UserLableManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "tests/game/board/BoardKit.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Tuned.h"

namespace {

using namespace kit;
using DataModule::DataManager;

// Leads battles from start to end through the shared managers, moving time with Seconds and
// reading the clock, the coins, the events and battleResult. A battle begins with StartBattle or
// with StartGame and a context; time, fallen buildings, a long absence or GameEnd finish it, and
// OnGameOver clears the board for the next. Hear writes names of events into heard_ as they come,
// which is how their order is compared. The managers live on between battles, so a test that
// fights twice ends the first battle before it starts another.
class Battle : public BoardTest {
 protected:
  static BattleGameManager& Manager() { return BattleGameManager::Instance(); }
  static int Units(bool isEnemy) { return BattleRegistry::Instance().Roles(isEnemy).Count(); }
  static RoleBehaviour* Spawn(bool isEnemy, Vec3 place) { return UnitWorld::Spawn("1005", isEnemy, place); }
  // Names of events in the order in which they come.
  void Hear(std::initializer_list<std::string_view> events) {
    for (const std::string_view event : events) {
      // The listener keeps a view of the name, not a copy, so the text passed to Hear must outlive
      // the listener, as constants do.
      EventManager::Instance().StartListening(event, [this, event] { heard_.emplace_back(event); });
    }
  }
  std::vector<std::string> heard_;
};

TEST_F(Battle, BeginsInItsOrderAndRunsByItsClock) {
  Hear({Events::CallRecordEnemyInfo, Events::EnemyRandomBattleCardData, Events::MatchSuccess, Events::StartGame,
        Events::CraetHexEnd, Events::CloseMatchPanel});
  Tuned(DataManager::GlobalInfo->arenaInfos[0]).countDownTime = 180;
  CoreGameManager::Instance().StartGame({}).Forget();
  EXPECT_EQ(heard_, (std::vector<std::string>{"EnemyRandomBattleCardData", "MatchSuccess", "StartGame"}));
  EXPECT_EQ(Manager().hasCoin, 50);
  EXPECT_EQ(Manager().TimeString(), "3:00");
  // The battle opens between 1.4 and 1.55 s after the start, but the countdown waits for
  // EndMatchIntro.
  Seconds(1.4);
  EXPECT_FALSE(CoreGameManager::Gaming);
  Seconds(0.15);
  EXPECT_TRUE(CoreGameManager::Gaming);
  Seconds(1);
  EXPECT_FALSE(Manager().isCountDowning);
  CoreGameManager::Instance().EndMatchIntro();
  EXPECT_EQ(heard_.back(), "CloseMatchPanel");
  // Counted from the end of the intro: at 0.9 s the clock still shows 3:00, at 1.1 s one second is
  // gone.
  Seconds(0.9);
  EXPECT_EQ(Manager().TimeString(), "3:00");
  Seconds(0.2);
  EXPECT_EQ(Manager().TimeString(), "2:59");
  EXPECT_EQ(Manager().ElapseTime(), 1);

  Manager().SetGamePaused(true);
  Seconds(5);
  EXPECT_EQ(Manager().TimeString(), "2:59");
  Manager().SetGamePaused(false);
  Seconds(2.2);
  EXPECT_EQ(Manager().TimeString(), "2:56");
}

TEST_F(Battle, BothMainTowersStandAndPay) {
  StartBattle();
  for (const bool isEnemy : {false, true}) {
    auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
    ASSERT_EQ(buildings.Count(), 1);
    EXPECT_FALSE(buildings[0]->PropertyTemp) << "whatever its tile had drawn";
  }
  const int coins = Manager().hasCoin;
  Seconds(8.2);
  EXPECT_GE(Manager().hasCoin, coins + 15);
}

TEST_F(Battle, CoinsStayWithinTheirBounds) {
  StartBattle();
  std::vector<std::pair<std::string, int>> heard;
  for (const auto& event : {Events::PlayerGameCostCoin, Events::PlayerCoinChange}) {
    EventManager::Instance().StartListening(event, [&heard, event](int coins) { heard.emplace_back(event, coins); });
  }
  // 50 coins less 80 would be -30; the purse stops at 0, while the event for the cost names the
  // full 80.
  Manager().ChangeCoin(-80);
  EXPECT_EQ(heard, (std::vector<std::pair<std::string, int>>{{"PlayerGameCostCoin", 80}, {"PlayerCoinChange", 0}}));
  Manager().ChangeCoin(20'000'000);
  EXPECT_EQ(Manager().hasCoin, 10'000'000);
}

TEST_F(Battle, WhenTimeIsUpLandCountsThenUnits) {
  struct Case {
    const char* name;
    // Who is ahead: 1 the player, -1 the enemy, 0 nobody. The first two cases set the units
    // against the land, which shows that land is asked first.
    int tiles, units;
    // The player's, or none for more time.
    std::optional<bool> victory;
  };
  for (const Case& c : {Case{"more land", 1, -1, true},
                        {"less land", -1, 1, false},
                        {"more units", 0, 1, true},
                        {"fewer units", 0, -1, false},
                        {"a tie", 0, 0, std::nullopt}}) {
    SCOPED_TRACE(c.name);
    StartBattle();
    CoreGameManager::Instance().EndMatchIntro();
    // The opponent and the buildings are halted, so that the tile and the unit set below make the
    // difference.
    AIBehaviourManager::Instance().SetGamePaused(true);
    SampleScenes::StopBuildings();
    ASSERT_EQ(Board().HexCount(false), Board().HexCount(true));
    // One tile changes hands: row 12 of the enemy's land goes to the player, or row -10 of the
    // player's land to the enemy.
    if (c.tiles) Board().ChangeSide(At(0, c.tiles > 0 ? 12 : -10), c.tiles < 0);
    // Gives up after 400 s, so a clock that doesn't reach 0:01 fails the test instead of hanging
    // it.
    for (int second = 0; second < 400 && Manager().TimeString() != "0:01"; ++second) Seconds(1);
    // The unit comes in the last second, so it is there to be counted but has hardly any time to
    // fight.
    if (c.units) ASSERT_TRUE(Spawn(c.units < 0, {0, 0, c.units < 0 ? 6.f : -6.f}));
    if (!c.victory) {
      while (Manager().TimeString() == "0:01") Step();
      EXPECT_EQ(Manager().TimeString(), "0:10") << "overtime";
    }
    Seconds(1.1);
    EXPECT_EQ(CoreGameManager::Gaming, !c.victory);
    if (c.victory) {
      EXPECT_EQ(Manager().isVictory, *c.victory);
      const BattleDecision& why = Manager().battleResult.decision;
      EXPECT_EQ(why.by, c.tiles ? BattleEnd::Land : BattleEnd::Units);
      EXPECT_EQ(why.own > why.opponents, *c.victory);
    } else {
      // Overtime begins at ten seconds, and 11.1 have passed after this with the sides still even.
      Seconds(10);
      EXPECT_TRUE(CoreGameManager::Gaming && Manager().isCountDowning) << "and once more";
    }
    EventManager::Instance().TriggerEvent(Events::OnGameOver);
    Step();
  }
}

TEST_F(Battle, EndsWithTheLastBuilding) {
  StartBattle();
  const auto fall = [](HexBehaviour& hex) { hex.ArchitectureDeadCallBack().Forget(); };
  // Row 10 holds the enemy's last building and row -8 the player's, so the first fall is a victory
  // and the second alone would be a defeat.
  fall(At(0, 10));
  Seconds(0.2);
  EXPECT_FALSE(CoreGameManager::Gaming);
  EXPECT_TRUE(Manager().isVictory);
  EXPECT_EQ(Manager().battleResult.decision.by, BattleEnd::Buildings);
  // What falls later changes nothing.
  fall(At(0, -8));
  Seconds(0.2);
  EXPECT_TRUE(Manager().isVictory);
}

TEST_F(Battle, IsLostByWhoeverStaysAwayForLong) {
  bool& isFirst = DataManager::newUserData->playerGuideData->isFirstThroghGame;
  Hear({Events::ShowDefeatPanelAFKTips});
  // In a first game even 60 s are forgiven; otherwise 10 s are still allowed and 11 are not. The
  // three share one battle, so the one that loses it has to be last.
  const struct {
    double seconds;
    bool isFirst, isLost;
  } absences[] = {{60, true, false}, {10, false, false}, {11, false, true}};
  StartBattle();
  for (const auto& each : absences) {
    isFirst = each.isFirst;
    EventManager::Instance().TriggerEvent(Events::PlayerIsBack, engine::TimeSpan::Seconds(each.seconds));
    Seconds(0.2);
    EXPECT_EQ(!CoreGameManager::Gaming, each.isLost) << each.seconds;
    EXPECT_EQ(heard_.size(), each.isLost);
  }
  EXPECT_FALSE(Manager().isVictory);
  EXPECT_EQ(Manager().battleResult.decision.by, BattleEnd::None);
}

TEST_F(Battle, TheBoardTurnsToTheWinnerAndTheRewardsAreGranted) {
  int ended = 0, applied = 0;
  const auto wood = [] { return DataManager::newUserData->playerResourcesData->GetResourceCount("20008"); };
  const auto before = wood();
  BattleContext context;
  context.rewardConfigCallBack = [](bool victory) { return std::optional<RewardConfig>(); };
  // One call with a victory gives 1; a defeat or a second call would show as another sum.
  context.gameEndCallBack = [&ended](bool victory) { ended += victory ? 1 : 100; };
  context.gameEndApplyRewardCallBack = [&applied](bool victory) {
    ++applied;
    // This failure must not hold up what follows: OnGameOver and the other callback still have to
    // come, and applied stays at 1.
    throw std::runtime_error("the city cannot be reached");
  };
  CoreGameManager::Instance().StartGame(context).Forget();
  Seconds(2);
  ASSERT_TRUE(CoreGameManager::Gaming);
  Board().playerCanGetWoodNum = 12;
  for (int i = 0; i < 3; ++i) Spawn(i == 0, {0, 0, i * 2.f});
  Hear({Events::GameEnd, Events::Battle_RewardCalculated_PreDisplay, Events::OnGameOver});
  Manager().GameEnd(true, false);
  // The battle is already decided, so this call neither raises the event again nor turns the
  // victory into a defeat.
  Manager().GameEnd(false, false);
  EXPECT_EQ(heard_, std::vector<std::string>{"GameEnd"});

  // From the player's edge on, fifty rows a second.
  Seconds(0.8);
  const auto turned = [](const HexBehaviour& hex) { return std::abs(hex.Object().LocalEuler().z) > 1; };
  // Rows -10 and 8 are 18 apart, 0.36 s at that speed, so the turning is between them at 0.8 s and
  // past both at 1.6 s.
  EXPECT_TRUE(turned(At(0, -10)));
  EXPECT_FALSE(turned(At(0, 8)));
  EXPECT_FALSE(BattleRegistry::Instance().Roles(false)[0]->Object().ActiveSelf());
  Seconds(0.8);
  EXPECT_TRUE(turned(At(0, 8)));
  Seconds(1.2);
  EXPECT_EQ(heard_, (std::vector<std::string>{"GameEnd", "Battle_RewardCalculated_PreDisplay"}));
  EXPECT_EQ(wood() - before, 12);
  EXPECT_EQ(applied, 1);
  ASSERT_TRUE(Manager().battleResult.BattleContext.GetRewardConfig());
  EXPECT_EQ(Manager().battleResult.BattleContext.GetRewardConfig()->RewardAssetList.size(), 1u);
  ASSERT_TRUE(Manager().battleResult.BattleContext.enemyDataCofig);
  EXPECT_EQ(Manager().battleResult.BattleContext.enemyDataCofig->battleCardIDList.size(), 8u);

  // Nothing shows the result here, so the player is led on.
  Seconds(1.1);
  EXPECT_EQ(heard_.back(), "OnGameOver");
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(Board().allHexObjBehaviour.empty());
  EXPECT_EQ(Units(false) + Units(true), 0);

  StartBattle();
  EXPECT_EQ(Manager().hasCoin, 50);
  EXPECT_EQ(Board().allHexObjBehaviour.size(), 98u);
  // The numbers of units start at 1 again, although units were made in the battle before.
  EXPECT_EQ(Spawn(false, {0, 0, -4})->_instanceID, 1);

  EXPECT_EQ(Manager().nowWinStreakCount, 1);
  Board().playerCanGetWoodNum = 7;
  Manager().GameEnd(false, false);
  EXPECT_EQ(wood() - before, 12) << "who loses brings nothing home";
  EXPECT_EQ(Manager().nowWinStreakCount, 0);
  EXPECT_EQ(Manager().nowLoseStreakCount, 1);
}

TEST_F(Battle, OneThatCannotBeginLeadsBack) {
  int ended = 0, givenBack = 0;
  BattleContext context;
  context.gameEndCallBack = [&ended](bool victory) { ended += victory ? 100 : 1; };
  context.didNotBeginCallBack = [&givenBack] { ++givenBack; };
  // As if left by an earlier win: the callback must still be told of no victory, which adds 1 and
  // not 100.
  Manager().isVictory = true;
  EventManager::Instance().StartListening(Events::MatchSuccess, [] { throw std::runtime_error("no board"); });
  auto start = CoreGameManager::Instance().StartGame(context);
  Seconds(3);
  EXPECT_TRUE(start.Done());
  EXPECT_FALSE(CoreGameManager::Gaming);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(givenBack, 1) << "what was paid for it";
}

TEST_F(Battle, APauseStopsUnitsAndThoseThatComeMeanwhile) {
  UnitWorld world;
  const auto speed = [](RoleBehaviour* unit) { return unit->Figure()->GetPlayingSpeed(); };
  RoleBehaviour* first = world.Spawn("1005", false, {0, 0, -4});
  Seconds(0.5);
  Manager().SetGamePaused(true);
  const Vec3 place = first->Place();
  // It was not there when the pause was set, so it has to find out by itself that its figure must
  // stand still.
  RoleBehaviour* second = world.Spawn("1005", true, {1.73f, 0, 4});
  Seconds(1);
  EXPECT_EQ(first->Place(), place);
  EXPECT_EQ(speed(first), 0);
  EXPECT_EQ(speed(second), 0);
  Manager().SetGamePaused(false);
  Seconds(1);
  EXPECT_NE(first->Place(), place);
  EXPECT_GT(speed(first), 0);
  EXPECT_GT(speed(second), 0);
}

TEST_F(Battle, WhoeverDealtTheMostIsShown) {
  const auto& tables = *DataManager::GlobalInfo;
  EXPECT_EQ(Manager().GetDamageMaxPath(), tables.roleInfos.Get("1012").showModelPath);
  Manager().RecordDamage("1003", 10, false);
  // At 10 to 10 the one recorded first is shown, 1003. One more point makes it 11 to 10 for 1014,
  // whose picture is the icon from the card table and not a model from the role table.
  Manager().RecordDamage("1014", 10, true);
  EXPECT_EQ(Manager().GetDamageMaxPath(), tables.roleInfos.Get("1003").showModelPath);
  Manager().RecordDamage("1014", 1, true);
  EXPECT_EQ(Manager().GetDamageMaxPath(), tables.heroCardInfos.Get("1014").iconPath);
}

TEST_F(Battle, OpponentsAreKinderToSome) {
  using DataModule::UserLable;
  auto& labels = UserLableManager::Instance();
  const auto is = [&](UserLable label) { return labels.Has(label); };
  DataManager::newUserData->playerCustomizationData->userLableData = nullptr;
  labels.Init().Forget();
  EXPECT_TRUE(is(UserLable::NormalPlayer) && is(UserLable::FirstMatchUser));
  EXPECT_EQ(labels.EnmeyOpenHexOffsetHandle(10), 15);
  // Four losses are no streak yet; the fifth, recorded below, makes them one.
  for (int i = 0; i < 4; ++i) labels.RecordBattle(false);
  EXPECT_FALSE(is(UserLable::FirstMatchUser) || is(UserLable::LosingStreak));
  EXPECT_EQ(labels.EnmeyOpenHexOffsetHandle(10), 10);
  labels.RecordBattle(false);
  EXPECT_TRUE(is(UserLable::LosingStreak));
  labels.RefreshUserLableJustNowPaidData();
  for (int i = 0; i < 5; ++i) {
    EXPECT_TRUE(is(UserLable::JustPaidUser));
    labels.RecordBattle(true);
  }
  EXPECT_FALSE(is(UserLable::JustPaidUser) || is(UserLable::LosingStreak));
  EXPECT_TRUE(is(UserLable::WinningStreak));
  // The last twenty are the five wins above and these fifteen with six more, 5 + 6 = 11. The two
  // losses that follow push out two of the older wins, which leaves 9 of 20 and makes a rookie.
  for (int i = 0; i < 15; ++i) labels.RecordBattle(i < 6);
  EXPECT_TRUE(is(UserLable::NormalPlayer)) << "eleven of twenty";
  for (int i = 0; i < 2; ++i) labels.RecordBattle(false);
  EXPECT_TRUE(is(UserLable::Rookie));
  // One level easier, but not below 1.
  EXPECT_EQ(labels.EnmeyDifficultyLevelHandle(1), 1);
  EXPECT_EQ(labels.EnmeyDifficultyLevelHandle(5), 4);
}

}  // namespace
