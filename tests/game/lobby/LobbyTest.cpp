// The lobby in the real program: what a tap on its page does, and the panels that open from it.
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/render/StagePainter.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/data/tables/GlobalFundInfo.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/PropDetailsManager.h"
#include "game/ui/framework/UIManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"
#include "tests/kit/Tuned.h"

namespace {

using DataModule::DataManager;
using EventModule::EventManager;
using GameModule::GameReadyManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using UIFramework::UIManager;

// Plays the program up to the lobby before each test. Tests then tap by path, change the player's
// live records directly and send the events that the game itself would send; what matters is read
// from the screen, from the records or from `heard`. A record changed by hand often shows only
// after an event or after leaving the page and coming back.
class Lobby : public testing::Test {
 protected:
  Lobby() {
    run.Play();
    run.Until([&] { return run.Shows(kStart); });
    run.Seconds(1);
  }
  // The names of these events with what they bring, in the order in which they come.
  void Hear(std::initializer_list<std::string_view> events) {
    for (const std::string_view event : events) {
      EventManager::Instance().StartListening(event, [this, event](const engine::EventArgument& what) {
        heard += std::string(event) + " " + std::string(what.Text()) + "; ";
      });
    }
  }
  // Puts the text straight into the field, with no focus and no key presses, so the field's panel
  // must have been opened before.
  void Fill(std::string_view field, std::string_view text) {
    run.Element(field)->Get<engine::InputField>()->SetText(std::string(text));
  }

  static constexpr std::string_view kStart = "NewMainReadyPanel/PvP/StartBtn";
  GameRun run;
  std::string heard;
};

TEST_F(Lobby, StartBeginsABattleUnlessRewardsFlyOrATutorialSpeaks) {
  Hear({"BetNum", "BetStartGame", "OnArenaUIBGItemStartBtnClicked"});
  // Each obstacle is tried alone: the flag is taken back before the tutorial's event is sent.
  // Otherwise the second tap could be refused for the first reason.
  GameReadyManager::Instance().isAnimation = true;
  run.Tap(kStart);
  GameReadyManager::Instance().isAnimation = false;
  EventManager::Instance().TriggerEvent(Events::BeginBanClick);
  run.Tap(kStart);
  EXPECT_EQ(heard, "");
  EventManager::Instance().TriggerEvent(Events::EndBanClick);
  run.Tap(kStart);
  const int coins = DataManager::GlobalInfo->arenaInfos[0].victoryGoldNoBet;
  // One string holds the names, what they bring and their order: first the bet, then the start
  // with the coins of a victory without a bet, last the arena's id.
  EXPECT_EQ(heard, "BetNum ; BetStartGame " + std::to_string(coins) + "; OnArenaUIBGItemStartBtnClicked 1001; ");
}

TEST_F(Lobby, IsDrawnOnceASecondWhileNobodyTouchesIt) {
  auto& chests = GameModule::BoxManager::Instance();
  const auto chest = chests.GetOneBoxDataByArenaId("1001", 3);
  chests.GetOneBox(chest);
  // The chest is won first and then put into the first place, where its countdown gives the lobby
  // something that has to be drawn.
  chests.PutIntoSlot(*chest, 0);
  // The other pages, on which things never stop moving, have been left, and what comes to them lets them rest.
  const auto& cards = DataManager::newUserData->playerCardData->userHeroCardDataList;
  // Cards at odd positions get plenty of copies and the others none, so the pages are visited with
  // both kinds. After the pages are left all get plenty, and the two events below bring that
  // change to pages that are no longer on screen.
  for (std::size_t i = 0; i < cards.size(); ++i) cards[i]->count = i % 2 ? "9999" : "0";
  // The lobby's own tab comes last, so the measurement takes place there, with the other pages
  // visited but left.
  for (const char* page : {"10001", "10002", "10004", "10005", "10003"}) {
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string(page));
    run.Seconds(1);
  }
  for (const auto& card : cards) card->count = "9999";
  for (const auto event : {Events::RefreshHeroCardViewUI, Events::TimeToZeroRefreshFreeResUI}) {
    EventManager::Instance().TriggerEvent(event);
  }
  // Its last minutes show seconds.
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(
      DataManager::newUserData->playerChestData->userBoxData[0]->UnlockKey);
  // The end is set from the timer's start, not from now. What has passed until the measurement is
  // far less than ten minutes, so the countdown is still running then.
  timer->SetTargetEndTime(timer->StartTime + engine::TimeSpan::Minutes(10));
  // Lets the movements that the visits and events began come to rest before counting starts.
  run.Seconds(30);
  int drawn = 0;
  for (int frame = 0; frame < 180; ++frame) {
    run.Frames(1);
    // A frame counts when the panels or the stage ask to be drawn. The picture is really taken,
    // because the count rests on a drawn frame leaving nothing to draw in the next.
    if (!engine::Panels::NeedsDrawing() && !engine::StagePainter::AnyHasChanged()) continue;
    run.TakePicture();
    ++drawn;
  }
  // At 60 frames a second, 180 frames are three seconds, so a countdown by the second gives about
  // three pictures. The bounds leave some room, but anything that keeps moving would give far more
  // than five.
  EXPECT_GE(drawn, 2);
  EXPECT_LE(drawn, 5);
}

TEST_F(Lobby, AVideoTakesHalfAnHourOffHoweverLongAChestHasToWait) {
  auto& chests = GameModule::BoxManager::Instance();
  const auto won = chests.GetOneBoxDataByArenaId("1001", 3);
  chests.GetOneBox(won);
  chests.PutIntoSlot(*won, 0);
  // Taken from the record, because the timer is found by the key of the chest that lies in the
  // place.
  const auto chest = DataManager::newUserData->playerChestData->userBoxData[0];
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(chest->UnlockKey);
  UIManager::Instance().ShowPanel(PanelPaths::NewOpenBoxPanel, {chest}).Forget();
  // One wait is longer than the half hour and one shorter. With 5 minutes left the labels still
  // have to name the full 30.
  for (const int minutes : {45, 5}) {
    // Counts from the network's time, so exactly this many minutes are left, however long the
    // chest has been waiting.
    timer->SetTargetEndTime(TimeModule::TimeManager::Instance().GetNetworkTime() + engine::TimeSpan::Minutes(minutes));
    run.Seconds(0.5);
    EXPECT_EQ(run.Text("TxtLess"), "-30m");
    run.Seconds(1);
    EXPECT_EQ(run.Text("BtnAd/TxtAd"), "-30m");
  }
}

TEST_F(Lobby, AChestThatAnotherDeviceHasOpenedIsGoneAndCostsNothing) {
  auto& chests = GameModule::BoxManager::Instance();
  const auto won = chests.GetOneBoxDataByArenaId("1001", 3);
  chests.GetOneBox(won);
  chests.PutIntoSlot(*won, 0);
  auto& record = *DataManager::newUserData->playerChestData;
  constexpr std::string_view kCell = "BottomTreasureBox/ImgBoxBg1/NewBoxItem";
  ASSERT_TRUE(run.Shows(kCell));
  auto& balances = GameModule::UserResourcesManager::Instance();
  // Makes the player able to pay. Without enough gems the balance would stay the same anyway and
  // the check below would prove nothing.
  balances.AddResourceCount("20006", 1000, false, {});
  const auto gems = balances.GetResourceCount("20006");
  // Another one may lie there by now.
  for (const bool another : {true, false}) {
    UIManager::Instance().ShowPanel(PanelPaths::NewOpenBoxPanel, {record.userBoxData[0]}).Forget();
    run.Seconds(1);
    // The chest is changed within the same object, so comparing pointers wouldn't show that it is
    // another one; its content has to tell.
    if (another) record.userBoxData[0]->boxRewardCofig.insert(0, "1");
    if (!another) record.userBoxData[0] = nullptr;
    // Sent by hand, this stands for a record that has just arrived from elsewhere while the panel
    // is open.
    DataManager::Instance().onRecordRefilled(record);
    run.Frames(1);
    EXPECT_EQ(run.Shows(kCell), another);
    // The panel was opened for a chest that is gone. The tap to pay must close it and leave the
    // gems as they were.
    run.Tap("BtnFeeDiamondToUnLock");
    run.Seconds(1);
    EXPECT_FALSE(run.Shows("NewOpenBoxPanel"));
    EXPECT_EQ(balances.GetResourceCount("20006"), gems);
  }

  // One that opens there goes on here: its time comes with the next record.
  won->isUnlockIng = true;
  won->UnlockKey = "there";
  // The chest says that it is opening, but no timer has its key yet when the record is announced.
  // That gap must not be taken for a finished or an idle chest; the timer is created only
  // afterwards.
  record.userBoxData[0] = won;
  DataManager::Instance().onRecordRefilled(record);
  TimeModule::TimeManager::Instance().CreateTimer("there", engine::TimeSpan::Hours(3), true);
  run.Seconds(2);
  EXPECT_TRUE(won->isUnlockIng);
}

TEST_F(Lobby, AnArenaThatIsCompleteMakesRoomForTheNext) {
  auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  EXPECT_EQ(run.Text("ImgTitleBg/TxtArena"), "Arena 1");
  // Exactly the required number, the lowest with which the arena is complete.
  arenas[0]->trophyNum = DataManager::GlobalInfo->arenaInfos[0].completeTrophyRequire;
  EventManager::Instance().TriggerEvent(Events::HasArenaStayUnLock, arenas[1]->arenaID);
  // Until the rewards have flown, the arena that they came from stays.
  GameReadyManager::Instance().DoAnimation(GameModule::RewardConfig("20007:20;20004:20", {}), true);
  EventManager::Instance().TriggerEvent("OnClimbRankPanelBtnCloseClicked");
  run.Frames(3);
  EXPECT_EQ(run.Text("ImgTitleBg/TxtArena"), "Arena 1");
  run.Seconds(4);
  EXPECT_EQ(run.Text("ImgTitleBg/TxtArena"), "Arena 2");
  EXPECT_TRUE(arenas[1]->isUnLock);
  // A flag left standing would make the start button refuse each tap, as the first test shows.
  EXPECT_FALSE(GameReadyManager::Instance().isAnimation);
  run.Tap(kStart);
}

TEST_F(Lobby, TheSecondPlaceForAChestOpensWithItsArena) {
  constexpr std::string_view kPlace = "BottomTreasureBox/ImgBoxBg2";
  EXPECT_TRUE(run.Shows(std::string(kPlace) + "/TxtEmpty"));
  // The panel for choosing a chest opens only from a place that may be used, so its appearance
  // answers the question.
  const auto mayChoose = [&] {
    run.Tap(kPlace);
    run.Seconds(1);
    return run.Shows("ChooseBoxToUnlockPanel");
  };
  EXPECT_FALSE(mayChoose());
  // Ties the place to the fourth arena, which is index 3 in the player's list, so the test doesn't
  // depend on the table's own value.
  kit::Tuned(DataManager::GlobalInfo->globalFeatureUnlockInfos.Get(StrConstants::FeatureId::Feature_CheatSlot2)).args =
      "4";
  auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  for (int i = 0; i < 3; ++i) arenas[i]->isUnLock = true;
  // More than enough trophies to complete the third arena. The fourth isn't unlocked by hand:
  // going to another page and back has to do it, and the place has to open with it.
  arenas[2]->trophyNum = 10000;
  run.Tap("MetaSwitchBtn10002");
  run.Seconds(1);
  run.Tap("MetaSwitchBtn10003");
  run.Seconds(1);
  EXPECT_TRUE(arenas[3]->isUnLock);
  EXPECT_TRUE(mayChoose());
}

TEST_F(Lobby, EveryWayOfShowingRewardsEnds) {
  // Plays one set of rewards to its end. After two frames the mask must lie over the lobby, after
  // three seconds both mask and flag must be gone. If one stayed, the player would be locked out.
  const auto show = [&](const char* rewards, bool isVictory) {
    GameReadyManager::Instance().DoAnimation(GameModule::RewardConfig(rewards, {}), isVictory);
    EventManager::Instance().TriggerEvent("OnClimbRankPanelBtnCloseClicked");
    run.Frames(2);
    EXPECT_TRUE(run.Shows("MaskPanel"));
    run.Seconds(3);
    EXPECT_FALSE(run.Shows("MaskPanel") || GameReadyManager::Instance().isAnimation) << rewards;
  };
  // A lost battle takes trophies away while experience still grows, so the amounts differ in sign.
  show("20007:5;20004:-5", false);
  show("9999:1;20004:20", true);
  // Two levels at once, and then the highest.
  auto& resources = *DataManager::newUserData->playerResourcesData;
  // Experience is counted as a total, so this is 5 beyond what the third level needs. If that
  // level needed 300, the player would have 305, which shows as level 3 with a progress of "5/".
  const int third = DataManager::GlobalInfo->UserLevelDic.Get(3).exp + 5;
  // The record is raised before the rewards are shown, as the display only tells of what the
  // player already has.
  resources.ChangeResourceCount("20007", third);
  show(("20007:" + std::to_string(third)).c_str(), true);
  EXPECT_EQ(run.Text("ExperienceProgress/OpenUpgradeRewardsPreview/ImgLevelBG/TxtLevel"), "3");
  EXPECT_EQ(run.Text("ImgExpProgressBG/TxtExpProgress").substr(0, 2), "5/");
  // Far beyond the last level's need: the level has to stop at 100 and the display must still come
  // to its end.
  resources.ChangeResourceCount("20007", 1'000'000'000);
  show("20007:5", true);
  EXPECT_EQ(run.Text("ExperienceProgress/OpenUpgradeRewardsPreview/ImgLevelBG/TxtLevel"), "100");
}

TEST_F(Lobby, TheProfileChangesWhoThePlayerIs) {
  auto& records = *DataManager::newUserData;
  auto& looks = *records.playerCustomizationData;
  records.playerCoreData->PlayerGameCount = 9;
  records.playerCoreData->WonGameCount = 7;
  run.Tap("NewMainReadyPanel/Head/Avatar/BtnClick");
  run.Seconds(1);
  const auto* facts = run.Element("NewHeadShotDetailPanel/ImgBg/BasicDataBg");
  // 7 of 9 is 77.78 percent. The label cuts the rest off and doesn't round up to 78.
  EXPECT_EQ(facts->Child(3)->Find("Value")->Get<engine::Label>()->GetText(), "77%");

  const std::string before = looks.playerName;
  // A name of blanks alone isn't taken: after closing, the old one still stands.
  Fill("Names/NameInput", "  ");
  run.Tap("NewHeadShotDetailPanel/ImgBg/BtnClose");
  run.Seconds(1);
  EXPECT_EQ(looks.playerName, before);
  run.Tap("NewMainReadyPanel/Head/Avatar/BtnClick");
  run.Seconds(1);
  // Characters that look like markup are part of the name and must be kept as they are, in the
  // record as well as in the lobby's label. Closing the profile is what takes the name over.
  Fill("Names/NameInput", "Ann <b>");
  run.Tap("NewHeadShotDetailPanel/ImgBg/BtnClose");
  run.Seconds(1);
  EXPECT_EQ(looks.playerName, "Ann <b>");
  EXPECT_EQ(run.Text("NewMainReadyPanel/Head/Who/TxtPlayerName"), "Ann <b>");
}

TEST_F(Lobby, RewardsCanBeClosedOnceAllAreSeen) {
  const std::string panel = PanelPaths::NewRewardPanel;
  // The same id appears twice, so these are four entries; the set that replaces them has three,
  // and the two can be told apart by their number.
  UIManager::Instance().ShowPanel(panel, {std::string("20005:1;20006:1;20007:1;20005:2")}).Forget();
  run.Frames(5);
  run.Tap("NewRewardPanel/ConfirmBtn");
  run.Seconds(0.2);
  // Another battle's rewards take the place of these, and start anew.
  UIManager::Instance().ShowPanel(panel, {std::string("20005:1;20006:1;20007:1")}).Forget();
  run.Seconds(0.25);
  // Exactly three: the cells of the first set must be gone and not stand beside the new ones.
  EXPECT_EQ(run.Element("NewRewardPanel/ItemsGroup")->ChildCount(), 3);
  // Comes 0.25 seconds after the second set began, before all of it has been seen, so the panel
  // stays. The time spent on the first set must not count.
  run.Tap("NewRewardPanel/ConfirmBtn");
  EXPECT_TRUE(run.Shows("NewRewardPanel"));
  run.Seconds(0.5);
  run.Tap("NewRewardPanel/ConfirmBtn");
  run.Seconds(0.5);
  EXPECT_FALSE(run.Shows("NewRewardPanel"));
  // Whoever forgets what to show does not lock the player in.
  UIManager::Instance().ShowPanel(panel).Forget();
  run.Seconds(0.5);
  run.Tap("NewRewardPanel/ConfirmBtn");
  run.Seconds(0.5);
  EXPECT_FALSE(run.Shows("NewRewardPanel"));
}

TEST_F(Lobby, OffersAndThePassStandBesideTheArena) {
  constexpr std::string_view kStore = "Content/BtnMysteriousStore", kFunds = "Content/BtnFund";
  constexpr std::string_view kPass = "NewMainReadyPanel/NewSeasonPassEntranceBtn";
  // The lobby looks at the records again when it is entered, so a change made by hand needs this
  // detour before it can be checked.
  const auto comeBack = [&] {
    run.Tap("MetaSwitchBtn10002");
    run.Seconds(1);
    run.Tap("MetaSwitchBtn10003");
    run.Seconds(1);
  };
  auto& records = *DataManager::newUserData;
  EXPECT_TRUE(run.Shows(kFunds));
  EXPECT_FALSE(run.Shows(kStore) || run.Shows(kPass));
  // The third arena brings the store, and the season's entry in the list of unlocked features
  // brings the pass. Both are set before a single return to the lobby.
  records.playerArenaData->userArenaDataList[2]->isUnLock = true;
  auto season = std::make_shared<DataModule::UserFeatureUnlockData>();
  season->isUnlock = true;
  records.playerGuideData->UserUnlockFeatureList["Feature_Season"] = season;
  comeBack();
  EXPECT_TRUE(run.Shows(kStore));
  // Half of the way from the second level to the third.
  const auto& levels = DataManager::GlobalInfo->globalFundInfos_SeasonPass;
  // If the second level needed 100 and the third 200, this would add 150: the bar stands at 50 of
  // 100 and the icon names the level that comes next, 3.
  GameModule::FundManager::Instance().AddActivity(DataModule::FundType::SeasonPass,
                                                  (levels[1].need + levels[2].need) / 2);
  EXPECT_EQ(run.Text(std::string(kPass) + "/Progress/ProgressIcon"), "3");
  EXPECT_NEAR(run.Element("ProgressBG/ProgressBar")->Get<engine::Image>()->Fill(), 0.5f, 0.01f);
  for (const auto& [offer, screen] :
       {std::pair(kFunds, "NewFundPanel"), std::pair(kStore, "NewMysteriousStorePanel")}) {
    run.Tap(offer);
    run.Seconds(1);
    // The two panels name their closing buttons differently, so the path depends on which offer
    // was tapped.
    run.Tap(std::string(screen) + (offer == kFunds ? "/Root/Frame/CloseBtn" : "/Root/Frame/Close"));
    run.Seconds(1);
    EXPECT_FALSE(run.Shows(screen));
  }
  run.Tap(kPass);
  run.Seconds(1);
  run.Tap("NewSeasonPassPanel/Safe/CloseBtn");
  run.Seconds(1);
  // Nothing else is taken back: arena, season and activity still stand, and an unfinished training
  // alone must hide all three entrances.
  records.playerGuideData->isTrainingComplete = false;
  comeBack();
  EXPECT_FALSE(run.Shows(kStore) || run.Shows(kFunds) || run.Shows(kPass));
}

TEST_F(Lobby, EscapeClosesThePanelOnTop) {
  run.Tap("NewMainReadyPanel/SettingsBtn");
  run.Seconds(1);
  run.Tap("NewSettingsPanel/PopUp/Buttons/PlayerFeedbackBtn");
  run.Seconds(1);
  // The key is down for a single frame, so one call stands for one press; the second afterwards
  // lets the closing panel disappear.
  const auto escape = [&] {
    engine::Input::KeyDown(engine::Key::Escape, false);
    run.Frames(1);
    engine::Input::KeyUp(engine::Key::Escape);
    run.Seconds(1);
  };
  // Everything below depends on both panels lying over each other, so the test stops here if the
  // upper one didn't open.
  ASSERT_TRUE(run.Shows("NewPlayerFeedbackPanel/PopUp"));
  escape();
  EXPECT_FALSE(run.Shows("NewPlayerFeedbackPanel/PopUp"));
  EXPECT_TRUE(run.Shows("NewSettingsPanel/PopUp"));
  // A bubble goes alone, and what was tapped last isn't tapped again.
  UIModule::PropDetailsManager::Instance().ShowDetailsString(run.Element("NewSettingsPanel/PopUp"), "Coins", "Gold.");
  run.Seconds(1);
  EXPECT_TRUE(run.Shows("PropDetailsPanel/TouchBack/Bubble"));
  escape();
  EXPECT_FALSE(run.Shows("PropDetailsPanel/TouchBack/Bubble"));
  EXPECT_FALSE(run.Shows("NewPlayerFeedbackPanel/PopUp"));
  EXPECT_TRUE(run.Shows("NewSettingsPanel/PopUp"));
  escape();
  EXPECT_FALSE(run.Shows("NewSettingsPanel/PopUp"));
  // Nothing is open any more, and one more press must leave the lobby as it is.
  escape();
  EXPECT_TRUE(run.Shows("StartBtn"));
  GameModule::WeeklyCardActivityManager::Instance().ShowWeeklyCardActivityPanel("main_menu");
  run.Seconds(1);
  ASSERT_TRUE(run.Shows("NewWeeklyCardActivityPanel"));
  // Its pack lies on top.
  escape();
  EXPECT_TRUE(run.Shows("NewWeeklyCardActivityPanel"));
  escape();
  EXPECT_FALSE(run.Shows("NewWeeklyCardActivityPanel"));
}

TEST_F(Lobby, FeedbackNeedsAMessageAndAnAddress) {
  run.Tap("NewMainReadyPanel/SettingsBtn");
  run.Seconds(1);
  run.Tap("NewSettingsPanel/PopUp/Buttons/PlayerFeedbackBtn");
  run.Seconds(1);
  constexpr std::string_view kMessage = "FeedbackInputFieldBG/FeedbackInputField", kAddress = "PopUp/EmailInputField";
  // What has arrived is gone from the form.
  const auto arrives = [&] {
    run.Tap("NewPlayerFeedbackPanel/PopUp/SendBtn");
    run.Seconds(0.5);
    EXPECT_FALSE(run.Shows("NewPlayerFeedbackPanel/Mask"));
    return run.Element(kMessage)->Get<engine::InputField>()->GetText().empty();
  };
  // The three attempts lack first the address, then the message, then nothing. The address from
  // the second attempt is still in its field for the third.
  Fill(kMessage, "The gate\nis closed.");
  EXPECT_FALSE(arrives());
  Fill(kMessage, " ");
  Fill(kAddress, "ann@example.com");
  EXPECT_FALSE(arrives());
  Fill(kMessage, "The gate\nis closed.");
  EXPECT_TRUE(arrives());
}

// The same lobby with no flags set, which gives the old art with other panels and paths. `flags`
// is declared before `run`, so it is in force before the program is made and is released only
// after the program has gone.
class OldLobby : public testing::Test {
 protected:
  OldLobby() {
    run.Play();
    run.Until([&] { return run.Shows("ArenaUIBGItem/StartBtn"); });
    run.Seconds(1);
  }
  const kit::Flags flags{"{}"};
  GameRun run;
};

TEST_F(OldLobby, PortraitsAreChosenWithinTheProfile) {
  const auto& looks = *DataManager::newUserData->playerCustomizationData;
  run.Tap("MainReadyPlayerBanner/Avatar/BtnClick");
  run.Seconds(1);
  const engine::Vec2 portrait = engine::Panels::WorldToPixel(run.Element("ImgBg/Who/ChangeAvatar")->Position());
  // Both taps come before any wait, and the position is taken beforehand. The choice of portraits
  // must open just once: a second one would still be there after the single press that closes it
  // below.
  for (int taps = 0; taps < 2; ++taps) run.TapAt(portrait.x, portrait.y);
  run.Seconds(1);
  const auto& cells = run.Element("HeadTips/Bg/ScrollViewHeadShot/Content/ContentHeadShot")->Children();
  // Three cards of the table have no cell here. The test stops if the number is wrong, because the
  // cells are used by index from here on.
  ASSERT_EQ(cells.size(), DataManager::GlobalInfo->heroCardInfos.size() - 3);
  const auto isMarked = [&](std::size_t cell) { return cells[cell]->Find("ImgEff")->ActiveSelf(); };
  EXPECT_TRUE(isMarked(1)) << "the skeleton, with whom everybody begins";
  const engine::Vec2 third = engine::Panels::WorldToPixel(cells[2]->Position());
  run.TapAt(third.x, third.y);
  EXPECT_EQ(looks.HeadShotID, "1004");
  // The mark has to move at once, from cell 1 to cell 2, without the old one remaining.
  EXPECT_TRUE(isMarked(2) && !isMarked(1));
  run.Seconds(0.5);
  // A press beside the choice closes that alone; the profile below stays open.
  run.TapAt(540, 100);
  run.Seconds(0.5);
  EXPECT_FALSE(run.Shows("HeadTips"));
  EXPECT_TRUE(run.Shows("HeadShotDetailPanel/ImgBg"));
  // They don't wait for the next time when the player goes to the shop.
  run.Tap("ImgBg/Who/ChangeAvatar");
  run.Seconds(1);
  // Sends the player to the shop while the choice is still open. On coming back, the profile has
  // to open without it.
  EventManager::Instance().TriggerEvent(Events::JumpToPrimaryResBuy, std::string("20006"));
  run.Seconds(1);
  run.Tap("MetaSwitchBtn10003");
  run.Seconds(1);
  run.Tap("MainReadyPlayerBanner/Avatar/BtnClick");
  run.Seconds(1);
  EXPECT_TRUE(run.Shows("HeadShotDetailPanel/ImgBg"));
  EXPECT_FALSE(run.Shows("HeadTips"));
}

TEST_F(OldLobby, AnArenaThatIsCompleteShowsItAtOnce) {
  auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  // Also the last one, after which no other comes.
  for (const auto& arena : arenas) arena->isUnLock = true;
  // The list's last index is used for the table too, so this is what the player's last arena
  // requires.
  const int all = DataManager::GlobalInfo->arenaInfos[arenas.size() - 1].completeTrophyRequire;
  // Two wins of 20 are missing. If 1000 were required, the player would go from 960 to 980 and
  // then to 1000.
  arenas.back()->trophyNum = all - 40;
  // Leaving and coming back makes the lobby show the arena that was set by hand.
  for (const char* tab : {"MetaSwitchBtn10002", "MetaSwitchBtn10003"}) {
    run.Tap(tab);
    run.Seconds(1);
  }
  // Wins 20 trophies and returns what the label shows two frames after the flight begins. The
  // record is raised first; the three seconds let the display finish before the next win.
  const auto win = [&] {
    arenas.back()->trophyNum += 20;
    GameReadyManager::Instance().DoAnimation(GameModule::RewardConfig("20007:20;20004:20", {}), true);
    EventManager::Instance().TriggerEvent("OnClimbRankPanelBtnCloseClicked");
    run.Frames(2);
    const std::string shown = run.Text("TrophyBG/TxtProgress");
    run.Seconds(3);
    return shown;
  };
  const auto count = [all](int trophies) { return std::to_string(trophies) + "/" + std::to_string(all); };
  // After the first win the label is still on its way at that moment and reaches the number later.
  // The second win completes the arena, so the full number must stand there already.
  EXPECT_NE(win(), count(all - 20)) << "it counts";
  EXPECT_EQ(run.Text("TrophyBG/TxtProgress"), count(all - 20));
  EXPECT_EQ(win(), count(all));
}

TEST(TrophyRoad, IsLeftByADoubleClick) {
  // The road in the old art, the same with `arenaRoad` set, and the new art. Each case plays a
  // program of its own, with the flags set before it is made.
  const struct { bool isOldArt, arenaRoad; } cases[] = {{true, false}, {true, true}, {false, false}};
  for (const auto& [isOldArt, arenaRoad] : cases) {
    GameModule::ArenaProgressManager::arenaRoad = arenaRoad;
    const kit::Flags flags(isOldArt ? "{}" : R"({"ArtVisualV1": 1})");
    GameRun run;
    run.Play();
    run.Until([&] { return run.Shows("StartBtn"); });
    run.Seconds(1);
    run.Tap("ImgTitleBg");
    run.Seconds(1);
    run.Tap("BtnBack");
    // Five frames between the two taps make them a double click. The button is on its way out by
    // then, and the second press lands on the lobby's tab, which must not open the road again.
    run.Frames(5);
    run.Tap("MetaSwitchBtn10003");
    run.Seconds(1);
    EXPECT_FALSE(run.Shows("BtnBack")) << "the tab lies below";
    run.Tap("MetaSwitchBtn10003");
    run.Seconds(1);
    // A second has passed, so this tap stands for itself: in the old art it opens the road, in the
    // new art it doesn't.
    EXPECT_EQ(run.Shows("BtnBack"), isOldArt) << "a second tap on the tab";
  }
  // The switch is static and outlives the test, so it is set back for the tests that come after.
  GameModule::ArenaProgressManager::arenaRoad = false;
}

}  // namespace
