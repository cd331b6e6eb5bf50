// What goes on around the battles, in the real program: days and weeks, the connection, and the page of the old art.
#include <gtest/gtest.h>

#include "engine/task/Completion.h"
#include "engine/ui/Layouts.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/ui/lobby/MainReadyPanel_ActivityBtnRoot.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using EventModule::EventManager;
using GameModule::MaskManager;
using StrConstants::Events;
using TimeModule::TimeManager;

// Drives the whole program through a GameRun: Play brings up the lobby, then a test changes the
// player's data, the clock or the connection directly, lets the game run on, and reads what the
// managers made of it. The waits between matter, since resets, panels and masks come about while
// the program runs and not at the moment a value is set. GoogleTest builds the fixture anew for
// each test, so none inherits another's run.
class Loop : public testing::Test {
 protected:
  // Returns once the element at start is on screen and one more second has passed. A test that
  // brings up another lobby has to name a button of that lobby, as the one of the old art does.
  void Play(std::string_view start = "NewMainReadyPanel/PvP/StartBtn") {
    run.Play();
    run.Until([&] { return run.Shows(start); });
    run.Seconds(1);
  }
  GameRun run;
};

TEST_F(Loop, ANewWeekBringsBackWhatWasUsedUp) {
  Play();
  auto& player = *DataManager::newUserData;
  auto& shop = *player.playerShopData;
  const std::string cards = "com.tovrin.brackenfall.universalcards1";
  EXPECT_TRUE(shop.isShowNewBieGiftPack);
  // This counts down what may still be bought, so zero means used up and the new week must put
  // back limitCount. The card pack count on the next line runs the other way: it counts purchases
  // and must return to zero.
  shop.universalCardPurchaseRestriction[cards] = 0;
  shop.cardPackBuyCountNowWeek["com.tovrin.brackenfall.humanpack"] = 2;
  for (auto& [pack, bought] : shop.playerRuneStoneBuyState) bought = true;
  // Counts down as well: none left now, five again after the reset.
  player.playerAdData->WatchCoinAdCount = 0;
  // Both counters get 9, so the sum checked below would be 18 with no reset and 9 if one of the
  // two were forgotten.
  player.playerCoreData->PlayerDailyPlayGameCount = player.playerCoreData->PlayerWeeklyPlayGameCount = 9;
  player.playerCoreData->DailyNoBetGoldEarned = 9;
  player.playerChestData->userGetBoxCount = player.playerCoreData->seasonData.PlayerDailyGetSeasonPassScore = 9;
  GameModule::MysteriousStoreManager::Instance().BuyMysteriousStoreItem(0);
  for (const auto& pack : shop.goldCardWeeklyGiftPackData) pack->IsPurchase = true;
  // A cell that fails when it hears of the new day costs the player none of it.
  EventManager::Instance().StartListening(Events::TimeToZeroRefreshFreeResUI, [] { throw std::runtime_error("cell"); });
  // Seven whole days hold a change of day and a change of week on whatever weekday the test runs,
  // so daily and weekly resets are both due.
  TimeManager::Instance().AddOffsetHours(24 * 7);
  run.Seconds(2);
  EXPECT_FALSE(shop.isShowNewBieGiftPack) << "the newcomers' two days are over";
  const auto& wares = DataManager::GlobalInfo->shopInfoList;
  EXPECT_EQ(shop.universalCardPurchaseRestriction[cards], wares.Get("201").limitCount);
  EXPECT_EQ(shop.cardPackBuyCountNowWeek["com.tovrin.brackenfall.humanpack"], 0);
  for (const auto& [pack, bought] : shop.playerRuneStoneBuyState) EXPECT_FALSE(bought) << pack;
  EXPECT_EQ(player.playerAdData->WatchCoinAdCount, 5);
  EXPECT_EQ(player.playerCoreData->PlayerDailyPlayGameCount + player.playerCoreData->PlayerWeeklyPlayGameCount, 0);
  EXPECT_EQ(player.playerCoreData->DailyNoBetGoldEarned, 0);
  EXPECT_EQ(player.playerChestData->userGetBoxCount, 0);
  EXPECT_EQ(player.playerCoreData->seasonData.PlayerDailyGetSeasonPassScore, 0);
  for (const auto& pack : shop.goldCardWeeklyGiftPackData) EXPECT_FALSE(pack->IsPurchase) << pack->IAP_id;
  EXPECT_FALSE(shop.mysteriousStoreData[0]->IsGet) << "the hidden store has new offers";
}

TEST_F(Loop, FeaturesOpenByTheCalendarAndTakeTurns) {
  Play();
  TimeManager& time = TimeManager::Instance();
  auto& player = *DataManager::newUserData;
  auto& known = player.playerGuideData->UserUnlockFeatureList;
  // The days are counted from the first entry. Set to today's midnight, the first step of the loop
  // below leads into the second day and the next one into the third.
  player.playerCoreData->firstEnterGameTime = time.GetNetworkTime().Date();
  // Without their records these must be opened anew by the calendar, and what the start of the
  // program did with them can't decide the result.
  for (const char* feature : {"Feature_CycleGiftSystem", "Feature_Interstitial", "Feature_GiftChain2"}) {
    known.Remove(feature);
  }
  // Writes an unlocked record straight into the player's data, past the manager's own conditions.
  const auto open = [&](const char* feature) {
    known.Set(feature, std::make_shared<DataModule::UserFeatureUnlockData>())->isUnlock = true;
  };
  open("Feature_SelectableCardPack");
  open("Feature_ArtifactCustomPack");
  // After midnight of each day: whether the second and the third day have come, and whose turn it is. The first turn
  // lasts two days, then there is a pause of one; the feature between the two is still closed.
  const char* const days[] = {"10 ", "11 SelectableCardPack", "11 SelectableCardPack", "11 ", "11 ArtifactCustomPack"};
  // One feature waits for the first Saturday and then stays open, so the flag starts with today
  // and is only ever added to. A run begun on a Sunday gets as far as Friday and must find the
  // feature closed on all five days.
  bool saturday = time.GetNetworkTime().Weekday() == 6;
  const auto& features = GameModule::FeatureUnlockManager::Instance();
  // Taken once and read after each midnight, so the check relies on the daily reset clearing this
  // very record.
  auto& task = *player.playerCoreData->userWeeklyActivityData->dailyTasks[0];
  for (const char* day : days) {
    task.currentProgress = 1;
    time.AddOffsetHours(24);
    run.Seconds(1.5);
    EXPECT_EQ(task.currentProgress, 0) << "the daily tasks of the week's hero";
    saturday |= time.GetNetworkTime().Weekday() == 6;
    const std::string turn = features.GetCurrentActiveFeature("Feature_CycleGiftSystem");
    // Builds the same text as the table: one digit for each of the two features, a space, then the
    // active feature without its prefix. sizeof("Feature") is 8, as it counts the closing zero,
    // which is just the length of "Feature_"; std::min keeps substr in range when no feature is
    // active.
    EXPECT_EQ(std::to_string(features.IsUnlock("Feature_Interstitial", false)) +
                  std::to_string(features.IsUnlock("Feature_GiftChain2", false)) + " " +
                  turn.substr(std::min(turn.size(), sizeof("Feature"))),
              day);
    EXPECT_EQ(features.IsUnlock("Feature_GiftChain", false), saturday);
  }
  EXPECT_FALSE(features.IsUnlock("Feature_Ranks", false));
  // After a month's absence, too, one of them is open.
  time.AddOffsetHours(24 * 31);
  run.Seconds(1.5);
  // Which one it is stays open here; it is enough that the long gap doesn't leave the cycle
  // without a turn.
  EXPECT_NE(features.GetCurrentActiveFeature("Feature_CycleGiftSystem"), "");
}

TEST_F(Loop, WithoutAConnectionTheBattleWaits) {
  Play();
  constexpr std::string_view kPanel = "NoInternetPanel/TxtNoInternet";
  // A reference to the program's own flag: writing to it is how this test cuts and restores the
  // connection.
  bool& connected = TimeManager::Instance().IsNetworkConnected;
  // Doesn't restore the connection, so the calls before connected is set again make up one long
  // absence. The panel stays away after 0.3 seconds, and for 3 more under the Login mask, but is
  // there within 2 seconds of the mask's end.
  const auto lose = [&](double seconds) {
    connected = false;
    run.Seconds(seconds);
    return run.Shows(kPanel);
  };
  // Also when a mask lay over the screen at first; but not for a moment's absence.
  EXPECT_FALSE(lose(0.3));
  MaskManager::Instance().ShowMask("Login", true);
  EXPECT_FALSE(lose(3));
  MaskManager::Instance().HideMask("Login");
  EXPECT_TRUE(lose(2));
  EXPECT_TRUE(run.Shows("MaskPanel/BlackBG")) << "it still waits";
  connected = true;
  run.Seconds(1);
  EXPECT_FALSE(run.Shows(kPanel) || run.Shows("MaskPanel"));

  run.Tap("NewMainReadyPanel/PvP/StartBtn");
  // The battle follows the match panel, so a loss of connection from here on has to pause the game
  // as well as show the panel.
  ASSERT_TRUE(run.UntilEvent(Events::CloseMatchPanel, 30));
  EXPECT_TRUE(lose(1));
  EXPECT_TRUE(GameModule::BattleGameManager::IsGamePaused);
  connected = true;
  run.Seconds(1);
  EXPECT_FALSE(run.Shows(kPanel) || GameModule::BattleGameManager::IsGamePaused);
}

TEST_F(Loop, ABattleStandsStillWhileTheWindowIsHiddenAndIsLostAfterTenSeconds) {
  using GameModule::CoreGameManager;
  Play();
  const auto now = [] { return TimeManager::Instance().GetNetworkTime(); };
  // Taken before the window is hidden for the first time, so that all three absences count: 60 +
  // 10 + 3600 gives the 3670 seconds asked for at the end.
  const engine::DateTime before = now();
  run.Tap("NewMainReadyPanel/PvP/StartBtn");
  run.Seconds(1);
  // Hidden while an opponent is still being sought. Even a whole minute doesn't cost the match
  // here, as the wait below still sees it begin.
  run.Hide(60);
  ASSERT_TRUE(run.UntilEvent(Events::CloseMatchPanel, 30));
  run.Seconds(15);
  // A reference, so the check after the defeat reads the new number and not a copy from before it.
  const auto& trophies = DataManager::newUserData->playerArenaData->userArenaDataList[0]->trophyNum;
  // Gives the defeat something to take: the result must be these 20 less the first arena's
  // trophyPunish.
  GameModule::ArenaManager::Instance().ChangeArenaTrophy("1001", 20, false);
  const auto frame = GameModule::BattleOrders::Frame();
  run.Hide(10);
  // One frame more is allowed, for a step that was already under way when the window went away.
  EXPECT_LE(GameModule::BattleOrders::Frame(), frame + 1);
  run.Seconds(1);
  EXPECT_TRUE(CoreGameManager::Gaming);
  run.Hide(3600);
  run.Until([&] { return run.Shows("TxtSure"); }, 20, "the result");
  EXPECT_TRUE(run.Shows("LoseBg") && run.Shows("TxtAFK"));
  EXPECT_FALSE(run.Shows("TxtReason"));
  EXPECT_EQ(trophies, 20 - DataManager::GlobalInfo->arenaInfos[0].trophyPunish);
  EXPECT_GE((now() - before).TotalSeconds(), 3670) << "chests and days have gone on";
  run.Seconds(1);
  // The next defeat has another reason.
  run.TapAt(540, 130);
  ASSERT_TRUE(run.ReachLobby());
  run.Tap("NewMainReadyPanel/PvP/StartBtn");
  ASSERT_TRUE(run.UntilEvent(Events::CloseMatchPanel, 30));
  // A defeat by surrender right after one by absence: the result must show its reason again and
  // keep nothing of the earlier text.
  GameModule::BattleGameManager::Instance().SurrenderBattle();
  run.Until([&] { return run.Shows("TxtReason"); }, 20, "the result");
  EXPECT_FALSE(run.Shows("TxtAFK"));
}

// Takes the completion by value because a coroutine keeps its parameters in its own frame. The
// lambdas that call it are no coroutines themselves, so nothing that is suspended depends on their
// captures.
static engine::Task<> WaitFor(engine::Completion<> wait) {
  co_await wait;
}

TEST_F(Loop, AMaskEndsWithTheWaitBelowIt) {
  Play();
  auto& masks = MaskManager::Instance();
  auto& gifts = GameModule::GiftPackageManager::Instance();
  engine::Completion<> wait;
  bool next = false;
  gifts.AddGiftPackage("First", 0, [wait] { return WaitFor(wait); });
  // Sets its completion before it is waited for, so this package ends at once; next turns true
  // only when its turn has come.
  gifts.AddGiftPackage("Second", 1, [&next, done = engine::Completion<>()]() mutable {
    next = done.Set();
    return WaitFor(done);
  });
  run.Seconds(0.5);
  EXPECT_TRUE(masks.IsHeld() && run.Shows("MaskPanel"));
  // Ends the first wait by cancelling, not by success. The queue must still go on to the second
  // package and let go of the mask.
  wait.Cancel();
  run.Seconds(0.5);
  EXPECT_TRUE(next) << "whatever became of the first";
  EXPECT_FALSE(masks.IsHeld() || run.Shows("MaskPanel"));

  // Two may hold one name; each lets go of its own share.
  std::optional<MaskManager::Hold> first(std::in_place, "Login"), second(std::in_place, "Login", true);
  second.reset();
  EXPECT_TRUE(masks.IsHeld());
  // Takes the one share that is left, although first still exists.
  masks.HideMask("Login");
  EXPECT_FALSE(masks.IsHeld());
  masks.ShowMask("Login", false);
  // The share of first went with HideMask above, so its end must not take the one that ShowMask
  // has just added.
  first.reset();
  EXPECT_TRUE(masks.IsHeld());

  // The sign that something loads comes with the next release.
  masks.ShowMask("SummonMask", true);
  EXPECT_FALSE(run.Shows("MaskPanel/BlackBG"));
  masks.HideMaskImmediately("Login");
  EXPECT_TRUE(run.Shows("MaskPanel/BlackBG"));
  masks.HideMaskImmediately("SummonMask");
}

TEST_F(Loop, ASecondTapOnATabLeadsOnWithinItsPage) {
  Play();
  std::string places;
  for (const std::string_view event : {Events::ShopOnSecondClick, Events::AllianceOnSecondClick}) {
    EventManager::Instance().StartListening(event, [&](int place) { places += std::to_string(place); });
  }
  auto& adverts = *DataManager::newUserData->playerAdData;
  // Returns the places told by this run of taps, one digit for each; the step itself carries over
  // from one call to the next.
  const auto tap = [&](const std::string& tab, int times) {
    places.clear();
    while (times-- > 0) EventManager::Instance().TriggerEvent(Events::MetaPanelOnSecondClick, tab);
    return places;
  };
  // The shop has four places, and after 3 comes 0 again: 1, 2, 3, 0, 1.
  EXPECT_EQ(tap("10001", 5), "12301");
  EventManager::Instance().TriggerEvent(Events::UpdateShopOnSecondClickStep, 0);
  // With no coin adverts left place 2 is passed over, and with no wood adverts place 3 too. The
  // taps then give 1, 3, 0 and later 1, 0.
  adverts.WatchCoinAdCount = 0;
  EXPECT_EQ(tap("10001", 3), "130");
  adverts.WatchWoodAdCount = 0;
  EXPECT_EQ(tap("10001", 2), "10");
  EXPECT_EQ(tap("10005", 3), "101");
  // Whoever asks for coins goes to the shop, and stays there.
  places.clear();
  // The second request finds the shop already open. It must not count as a second tap on the tab,
  // which would lead on to another place.
  for (int times = 2; times > 0; --times) {
    EventManager::Instance().TriggerEvent(Events::JumpToPrimaryResBuy, std::string("20005"));
  }
  EXPECT_EQ(GameModule::MetaGameManager::Instance().CurrentId(), "10001");
  EXPECT_EQ(places, "");
}

TEST_F(Loop, ActivitiesTakeTurnsInTheOldArt) {
  // Has to exist before Play, as the lobby is chosen while the program starts, and stays until the
  // test ends.
  const kit::Flags flags("{}");
  Play("ArenaUIBGItem/StartBtn");
  const std::string group = "MainReadyPanel/MainReadyPanel_ActivityBtnRoot/ImgBg";
  EXPECT_FALSE(run.Shows(group));
  DataManager::newUserData->playerGuideData->UserUnlockFeatureList
      .Set("Feature_Season", std::make_shared<DataModule::UserFeatureUnlockData>())
      ->isUnlock = true;
  // Thursday at noon, when a clash has begun.
  TimeManager& time = TimeManager::Instance();
  const engine::DateTime now = time.GetNetworkTime();
  // Between 7 and 13 days ahead and so never in the past: on a Thursday 0 + 7, on a Friday 6 + 7.
  const auto noon = now.Date().AddDays((4 - now.Weekday() + 7) % 7 + 7) + engine::TimeSpan::Hours(12);
  // The cast drops the part of an hour, so the clock lands at noon or less than an hour before it:
  // from 9:20 it comes to 11:20.
  time.AddOffsetHours(static_cast<int>((noon - now).TotalHours()));
  run.Seconds(2);
  ASSERT_TRUE(run.Shows(group));
  EXPECT_FALSE(run.Shows(group + "/IndicatorRoot"));

  auto* clash = run.Element(group + "/Viewport/Content/WeeklyClashBtn");
  auto* other = engine::Layouts::Make("ActivityBtn", clash->Parent());
  auto* activities = clash->GetAbove<UIModule::MainReadyPanel_ActivityBtnRoot>();
  // The button made above was put in by hand, so the row has to be read again before it takes part
  // in the turns.
  activities->RefreshActiveButtons();
  EXPECT_EQ(clash->RectPosition().x, -10);
  EXPECT_EQ(other->RectPosition().x, 200);
  // Long enough for the first change to have begun: the clash is on its way out to the left.
  run.Seconds(3.2);
  EXPECT_LT(clash->RectPosition().x, -100);
  // Changes begin anew, also while they move.
  activities->RefreshActiveButtons();
  EXPECT_EQ(clash->RectPosition().x, -10);
  run.Seconds(4);
  EXPECT_EQ(other->RectPosition().x, -10);
  run.Seconds(3.5);
  // With two activities the turn comes back to the first one, which enters at the same resting
  // place of -10.
  EXPECT_EQ(clash->RectPosition().x, -10);
}

}  // namespace
