// Levels and trophies as the player sees them: the list of levels, the road, and the feast for a new arena.
#include <gtest/gtest.h>

#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/LoopList.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/progress/TrophyProgressItem.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using GameModule::ArenaProgressManager;
using GameModule::CurrencyTransactionSceneType;
using GameModule::TrophyProgressManager;
using GameModule::UpgradeRewardManager;
using GameModule::UserResourcesManager;
using StrConstants::Events;
using StrConstants::ResourcesId;

// The tests play the game through GameRun: they tap elements by name, let time pass and look at
// what is shown. To get quickly to the moment of interest they write experience, trophies and
// claims straight into the player's records. Most use the run of the fixture and start it with
// Play(), which ends in the lobby; the two that depend on ArtVisualV1 set the flag first and then
// make a game of their own. The waiting times matter, since some checks look at an animation under
// way and others at its end.
class Roads : public testing::Test {
 protected:
  void Play() {
    run.Play();
    run.Until([this] { return run.Shows("StartBtn"); }, 20, "the lobby");
    run.Seconds(1);
  }
  static DataModule::PlayerArenaData& Arenas() { return *DataManager::newUserData->playerArenaData; }
  static int Balance(std::string_view id) {
    return DataManager::newUserData->playerResourcesData->GetResourceCount(id).ToInt();
  }
  static void Give(std::string_view id, int count) {
    UserResourcesManager::Instance().AddResourceCount(id, count, false, CurrencyTransactionSceneType::none);
  }
  // In the first arena, just before the end.
  void WinIntoTheSecondArena() {
    const auto& arena = DataManager::GlobalInfo->arenaInfos[0];
    // One victory is missing: with a requirement of 100 and a reward of 30, say, the arena starts
    // at 70 and the win brings exactly 100.
    const int trophies = arena.completeTrophyRequire - arena.trophyReward;
    Arenas().userArenaDataList[0]->trophyNum = trophies;
    ArenaProgressManager::Instance().ArenaProgressPlayerTrophyRefreshSync();
    DataManager::newUserData->playerCoreData->TheHighestTrophy = trophies;
    run.Tap("StartBtn");
    // ASSERT leaves just this function, so after a failure here the test that called it still goes
    // on.
    ASSERT_TRUE(run.UntilEvent(Events::CloseMatchPanel, 60));
    GameModule::BattleGameManager::Instance().GameEnd(true, false);
    run.Until([this] { return run.Shows("TxtSure"); }, 30, "the result");
    run.Seconds(1);
    run.TapAt(540, 130);
  }
  // Taps the chest until it is closed.
  void OpenChest() {
    run.Until([this] { return run.Shows("OpenBoxAnimationPanel"); }, 10, "the chest");
    // At most 30 taps half a second apart, so about 15 seconds. A chest that is still open then is
    // no failure here; the caller has to check.
    for (int tap = 0; tap < 30 && run.Shows("OpenBoxAnimationPanel"); ++tap) {
      run.TapAt(540, 260);
      run.Seconds(0.5);
    }
  }
  // Counts how often the event comes while during runs. The listener writes to a local variable,
  // so it has to be removed by its token before the function returns.
  int Count(const std::function<void()>& during, std::string_view event) {
    int count = 0;
    const auto token = EventModule::EventManager::Instance().StartListening(event, [&count] { ++count; });
    during();
    EventModule::EventManager::Instance().StopListening(event, token);
    return count;
  }
  GameRun run;
};

TEST_F(Roads, ANewLevelFallsOpenAndHandsOverItsGift) {
  Play();
  const auto exp = [](int level) { return DataManager::GlobalInfo->UserLevelDic.Get(level).exp; };
  Give(ResourcesId::Exp, exp(2));
  const int level = UserResourcesManager::Instance().ExpLevel();
  ASSERT_EQ(level, 2);
  UpgradeRewardManager::Instance().ShowUpgradeRewardsPreviewPanel(true);
  // Early enough to see the mask and the lock before it falls.
  run.Seconds(0.6);
  EXPECT_TRUE(run.Shows("MaskPanel"));
  EXPECT_TRUE(run.Shows("LockIcon")) << "it is still to fall";
  run.Until([this] { return run.Shows("Page/ClaimBtn"); }, 4, "the congratulation");
  run.Seconds(0.5);
  EXPECT_EQ(run.Text("LastLevel") + run.Text("CurrentLevel"), "Lv. 1Lv. 2");
  // What is reached meanwhile has its own gift.
  Give(ResourcesId::Exp, exp(3) - exp(2));
  // The experience now stands at exp(3), as Give adds the difference, but the congratulation is
  // still for level 2. The claim must take the level that is shown, not the one the player has
  // now.
  run.Tap("Page/ClaimBtn");
  run.Seconds(1);
  UpgradeRewardManager& levels = UpgradeRewardManager::Instance();
  EXPECT_TRUE(levels.IsGetLevelReward("2"));
  EXPECT_FALSE(levels.IsGetLevelReward("3"));
  // Only a card that is new shows itself.
  EXPECT_FALSE(run.Shows("NewRewardPanel"));
  run.Seconds(2);
  EXPECT_FALSE(run.Shows("MaskPanel"));
}

// A chest can bring a new card beside it; whoever has them all gets a copy there too. New cards show themselves, also
// with wild cards beside them.
TEST_F(Roads, WhoeverHasEveryCardIsPromisedACopyAndSeesIt) {
  Play();
  const auto claim = [this](int level, const char* gift, bool isCopy) {
    // Sets the experience instead of adding to it, so that the levels can come in any order: 10,
    // back to 2, then 43.
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Exp,
                                                      DataManager::GlobalInfo->UserLevelDic.Get(level).exp);
    UpgradeRewardManager::Instance().ShowUpgradeRewardsPreviewPanel(true);
    run.Until([this] { return run.Shows("Page/ClaimBtn"); }, 6, "the congratulation");
    run.Seconds(0.5);
    EXPECT_EQ(run.Text("Rewards/rewardName"), gift);
    run.Tap("Page/ClaimBtn");
    run.Seconds(2);
    EXPECT_EQ(run.Shows("NewRewardPanel"), isCopy) << level;
    run.TapAt(540, 2000);
    run.Seconds(1);
  };
  claim(10, "New card!", false);
  // From here on no card is new, so the next two gifts have to bring copies.
  for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
    if (!card->IsUnlock()) card->AddCardLevel();
  }
  claim(2, "Common card", true);
  claim(43, "Magic Chest", true);
  // GiftName gives the key of a text, not the text: level 10 read "New card!" on the screen. A
  // claimed level keeps the name it had, while level 3 follows the cards owned now.
  const auto name = [](const char* level) {
    return UpgradeRewardManager::GiftName(DataManager::GlobalInfo->globaUpgradeRewards.Get(level));
  };
  EXPECT_EQ(name("10"), "GetNewCardPanel_NewCard") << "as it was claimed";
  EXPECT_EQ(name("3"), "Voucher_Copy_SR") << "still to come";
}

// While the list shows the new level, the records of another device take over: there it was claimed, or not yet
// reached.
TEST_F(Roads, OnlyALevelWithAGiftIsCongratulated) {
  Play();
  const int exp = DataManager::GlobalInfo->UserLevelDic.Get(2).exp;
  // With exp the other device has claimed level 2, with 0 it hasn't reached it.
  for (const int there : {exp, 0}) {
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Exp, exp);
    DataManager::newUserData->playerCoreData->UpgradeReward["2"] = false;
    UpgradeRewardManager::Instance().ShowUpgradeRewardsPreviewPanel(true);
    run.Seconds(0.6);
    DataManager::newUserData->playerCoreData->UpgradeReward["2"] = there == exp;
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Exp, there);
    // The first test gives the congratulation this long to appear, so it would be there by now.
    run.Seconds(4);
    EXPECT_FALSE(run.Shows("Page/ClaimBtn")) << there;
    EXPECT_FALSE(run.Shows("MaskPanel"));
    run.Tap("NewUpgradeRewardsPreviewPanel/Contents/Close");
    run.Seconds(1);
  }
}

TEST_F(Roads, AVictoryIntoANewArenaEndsInAFeast) {
  Play();
  WinIntoTheSecondArena();
  run.Until([this] { return run.Shows("NewTrophyProgressPanel"); }, 20, "the road");
  run.Seconds(0.3);
  run.Tap("NewTrophyProgressPanel/Bottom/BtnBack");
  EXPECT_TRUE(run.Shows("NewTrophyProgressPanel")) << "nobody leaves the feast";
  run.Until([this] { return run.Shows("BtnClaim"); }, 10, "the new arena");
  run.Seconds(1.2);
  const int coins = Balance(ResourcesId::OutSideCoin), gems = Balance(ResourcesId::Diamond);
  const auto step = TrophyProgressManager::Instance().GetRewardDataByArenaId("1002");
  // The end of the unlocking is announced when the choice is confirmed and not before: no event up
  // to here, one after BTnConfirm.
  EXPECT_EQ(Count(
                [&] {
                  run.Tap("BtnClaim");
                  run.Tap("BtnClaim");
                  OpenChest();
                  run.Until([this] { return run.Shows("BTnConfirm"); }, 10, "the choice");
                  run.Seconds(0.5);
                },
                Events::ArenaUnLockAnimationEnd),
            0);
  const auto& gift = *step->GetConfig();
  // Two bounds instead of an exact sum, since a chest is opened in between and may bring coins
  // too. Staying below twice the gold shows that the double tap paid once, as long as the chest
  // brings less than gift.Gold.
  EXPECT_GE(Balance(ResourcesId::OutSideCoin), coins + gift.Gold);
  EXPECT_LT(Balance(ResourcesId::OutSideCoin), coins + 2 * gift.Gold);
  EXPECT_GE(Balance(ResourcesId::Diamond), gems + gift.Diamond);
  EXPECT_TRUE(run.Shows("NewUnLockArenaTipPanel"));
  EXPECT_EQ(Count(
                [&] {
                  run.Tap("BTnConfirm");
                  run.Seconds(1);
                },
                Events::ArenaUnLockAnimationEnd),
            1);
  EXPECT_TRUE(step->IsNormalRewardClaimed && step->IsCardRewardClaimed());
  EXPECT_FALSE(run.Shows("NewUnLockArenaTipPanel"));
  EXPECT_FALSE(ArenaProgressManager::Instance().arenaProgressAnimationIng);
}

TEST_F(Roads, WhoIsKilledWhileHeClaimsHasAllOfIt) {
  Play();
  Arenas().userArenaDataList[0]->trophyNum = 100;
  Arenas().userArenaDataList[1]->isUnLock = true;
  ArenaProgressManager::Instance().ArenaProgressPlayerTrophyRefreshSync();
  ArenaProgressManager::Instance().ShowUnLockArenaTipPanel().Forget();
  run.Seconds(1.5);
  const int coins = Balance(ResourcesId::OutSideCoin), wood = Balance(ResourcesId::Wood);
  run.Tap("BtnClaim");
  run.Seconds(0.2);
  // Nobody has tapped the chest open yet, so the coins and its contents must be booked with the
  // claim and not when the animation ends.
  run.Crash();
  const auto step = TrophyProgressManager::Instance().GetRewardDataByArenaId("1002");
  EXPECT_TRUE(step->IsNormalRewardClaimed);
  EXPECT_FALSE(step->IsCardRewardClaimed());
  EXPECT_GE(Balance(ResourcesId::OutSideCoin), coins + 500);
  EXPECT_GT(Balance(ResourcesId::Wood), wood) << "what was in the chest";
}

TEST_F(Roads, TwoChestsThatAreClaimedAtOnceOpenInTurn) {
  Play();
  const int changes = Count(
      [&] {
        for (const char* arena : {"1002", "1004"}) {
          const auto step = TrophyProgressManager::Instance().GetRewardDataByArenaId(arena);
          TrophyProgressManager::ClaimNormalReward(step, {}, {}).Forget();
          // Short enough for the second claim to come while the first chest is still on its way.
          run.Seconds(0.2);
        }
        // One call serves both chests: the loop goes on tapping as long as it finds the panel
        // shown.
        OpenChest();
        run.Seconds(1);
      },
      StrConstants::UIEvents::OnOpenBoxAnimationPanelChangeActive);
  // Two chests with two changes each. If the second were lost or joined the first, there would be
  // fewer.
  EXPECT_EQ(changes, 4) << "each opens and closes";
  EXPECT_FALSE(run.Shows("OpenBoxAnimationPanel"));
}

// Trophies that were lost again: the new road remembers them.
TEST_F(Roads, WhatIsReachedDependsOnTheArt) {
  for (const bool isNew : {true, false}) {
    SCOPED_TRACE(isNew);
    // The flag has to be set before the game is made and to outlast it. Locals are destroyed in
    // reverse order, so game goes first.
    const kit::Flags flags(isNew ? R"({"ArtVisualV1": 1})" : R"({"ArtVisualV1": 0})");
    GameRun game;
    game.Play();
    game.Seconds(2);
    auto& steps = Arenas().trophyProgressRewardDataList;
    const int wanted = DataManager::GlobalInfo->trophyProgressInfos[8].TrophyRequire;
    for (const auto& step : steps) {
      // Marks what lies at other numbers of trophies as claimed, so that the steps at wanted
      // decide the answer. Steps without a row are left alone.
      if (const auto* row = step->GetConfig(); row && row->TrophyRequire != wanted) {
        step->IsNormalRewardClaimed = step->IsExpressionRewardClaimed = true;
        step->ClaimedCardId = "1002";
      }
    }
    // The player has 10 trophies too few now but once had enough. The new road goes by the highest
    // number and finds something to claim; the old one goes by the present number and finds
    // nothing.
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Trophy, wanted - 10);
    DataManager::newUserData->playerCoreData->TheHighestTrophy = wanted;
    const TrophyProgressManager& road = TrophyProgressManager::Instance();
    EXPECT_EQ(road.HasClaimableReward(), isNew);

    // Of the cards at an arena the old road marks the one that was tapped.
    TrophyProgressManager::Instance().GetRewardDataByArenaId("1002")->ClaimedCardId.clear();
    TrophyProgressManager::Instance().ShowTrophyProgressPanel();
    game.Seconds(1.5);
    game.Tap("RewardRoot/BtnRewardThere");
    game.Seconds(0.5);
    EXPECT_EQ(game.Shows("ImgChooseThereEff"), !isNew);
    EXPECT_EQ(game.Shows("ImgChooseOneEff"), isNew);
    EXPECT_EQ(game.Shows("BtnChooseThere/RewardItemUI2/ImgProcessBG"), !isNew) << "the copies that one has";
  }
}

// In the old art each reward of a step has marks of its own.
TEST_F(Roads, LocksAndDotsTellWhatCanBeTaken) {
  const kit::Flags flags(R"({"ArtVisualV1": 0})");
  GameRun game;
  game.Play();
  // A single cell straight from its layout, without the road around it, so that Show can be called
  // again for each case.
  auto* cell = engine::Layouts::Make("TrophyProgressItem_Arena", UIFramework::UIManager::Instance().panelsParent.Get())
                   ->Get<UIModule::TrophyProgressItem>();
  const auto step = TrophyProgressManager::Instance().GetRewardDataByArenaId("1002");
  const std::string second = ToolModule::StringTool::ToList(step->GetConfig()->Card, ';')[1];
  // Choosing the second card takes the marks off both cards. When trophies are lost again, the
  // coins carry the tick and the lock together. The lock of the whole step is looked at too, but
  // expected in no case.
  const struct {
    bool reached, claimed, chosen;
    std::string marks;
  } cases[] = {{false, false, false, "coin locked, card 1 locked, card 2 locked, "},
               {true, false, false, "coin dotted, card 1 dotted, card 2 dotted, "},
               {true, true, false, "coin ticked, card 1 dotted, card 2 dotted, "},
               {true, false, true, "coin dotted, "},
               // Trophies were lost again.
               {false, true, true, "coin ticked, coin locked, "}};
  for (const auto& each : cases) {
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Trophy,
                                                      step->GetConfig()->TrophyRequire - !each.reached);
    step->IsNormalRewardClaimed = each.claimed;
    // Card holds entries like "id:count", and just the id before the colon is recorded.
    step->ClaimedCardId = each.chosen ? second.substr(0, second.find(':')) : "";
    cell->Show(step, 0);
    std::string marks;
    // The order here is the order in the expected text. The first pair spells out the type for the
    // braces after it.
    for (const auto& [mark, text] : {std::pair(cell->ObjectLock(), "step locked, "),
                                     {cell->ObjectRedDot_UICoin(), "coin dotted, "},
                                     {cell->ObjectImgCoinDuiHao(), "coin ticked, "},
                                     {cell->ObjectImgCoinLockIcon(), "coin locked, "},
                                     {cell->ObjectRedDot_UIOne(), "card 1 dotted, "},
                                     {cell->ObjectImgSelectReward1LockIcon(), "card 1 locked, "},
                                     {cell->ObjectRedDot_UITow(), "card 2 dotted, "},
                                     {cell->ObjectImgSelectReward2LockIcon(), "card 2 locked, "}}) {
      if (mark->ActiveInTree()) marks += text;
    }
    EXPECT_EQ(marks, each.marks);
  }
}

TEST_F(Roads, TheClimbLandsWhereThePlayerIs) {
  Play();
  // The panel gets 40 and 20 and has to end on "#21", one more than the second number.
  UIFramework::UIManager::Instance()
      .ShowPanel(std::string(StrConstants::PanelPaths::ClimbRankPanel), {40, 20, false})
      .Forget();
  run.Seconds(0.5);
  run.Seconds(1.5);
  EXPECT_EQ(run.Text("ClimbRankPanel/Player/TxtRankNum"), "#21");
  run.Tap("ClimbRankPanel/BtnClose");
  run.Seconds(0.2);
  EXPECT_FALSE(run.Shows("ClimbRankPanel"));
}

TEST_F(Roads, OnTheOlderRoadArenasPayForThemselves) {
  // The switch is static and would stay on for later tests, so it is set before Play() and taken
  // back at the end.
  ArenaProgressManager::arenaRoad = true;
  Play();
  WinIntoTheSecondArena();
  run.Until([this] { return run.Shows("ArenaProgressPanel"); }, 20, "the road");
  const auto& first = DataManager::GlobalInfo->arenaInfos[0];
  EXPECT_EQ(run.Text("ProgressBubble"), std::to_string(first.completeTrophyRequire - first.trophyReward))
      << "from here it climbs";
  run.Seconds(1);
  run.Until([this] { return run.Shows("BtnClaim"); }, 10, "the new arena");
  run.Seconds(1.2);
  const int coins = Balance(ResourcesId::OutSideCoin);
  run.Tap("BtnClaim");
  OpenChest();
  run.Until([this] { return run.Shows("BTnConfirm"); }, 10, "the choice");
  run.Seconds(0.5);
  run.Tap("BTnConfirm");
  run.Seconds(1);
  // The pay comes from the row of the arena just completed, and despite the name of the field it
  // is coins that grow. The claim itself is noted at the new arena, index 1.
  EXPECT_GE(Balance(ResourcesId::OutSideCoin), coins + DataManager::GlobalInfo->arenaInfos[0].completeDiamondReward);
  EXPECT_TRUE(Arenas().userArenaDataList[1]->chaimProgressReward);
  // The trophy road shows it as claimed.
  const auto step = TrophyProgressManager::Instance().GetRewardDataByArenaId("1002");
  EXPECT_TRUE(step->IsNormalRewardClaimed && step->IsCardRewardClaimed());
  ArenaProgressManager::arenaRoad = false;
}

TEST_F(Roads, TheOlderRoadFillsItsBarAfterATapInTheLobby) {
  ArenaProgressManager::arenaRoad = true;
  Play();
  constexpr std::size_t kArena = 6;
  const auto& arenas = Arenas().userArenaDataList;
  // Arenas 0 to 6 are open and claimed; 0 to 5 are full and 6 is half full. The division is one of
  // whole numbers, so an odd requirement at 6 would miss the 0.5 expected below.
  for (std::size_t i = 0; i <= kArena; ++i) {
    arenas[i]->isUnLock = arenas[i]->chaimProgressReward = arenas[i]->isGetCompleteReward = true;
    arenas[i]->trophyNum = DataManager::GlobalInfo->arenaInfos[i].completeTrophyRequire / (i == kArena ? 2 : 1);
  }
  const auto part = [&](std::size_t arena, std::string_view path) {
    // Looked up with each call, because the panel is closed and opened again between the rounds.
    auto* list = run.Element("ArenaProgressPanel/LoopScrollView")->Get<engine::LoopList>();
    return list->Shown(static_cast<int>(arena))->Find(path);
  };
  const auto fill = [&](std::size_t arena) {
    return part(arena, "ProgressBarRoot/ProgressOwn")->Get<engine::Image>()->Fill();
  };
  // The first time and again; then it has just opened, and the one before fills its last part.
  for (const bool isEmpty : {false, false, true}) {
    if (isEmpty) arenas[kArena]->trophyNum = 0;
    // The bool counts as 1: with no trophies in arena 6, the bar that moves is that of arena 5,
    // and it ends at 1 instead of 0.5.
    const std::size_t fills = kArena - isEmpty;
    run.Tap("BtnButtonArena");
    run.Seconds(0.5);
    EXPECT_LT(fill(fills), isEmpty ? 1 : 0.5f) << "it still fills";
    run.Seconds(1);
    EXPECT_FLOAT_EQ(fill(fills), isEmpty ? 1 : 0.5f);
    for (const std::size_t arena : {kArena - 1, kArena}) {
      EXPECT_EQ(part(arena, "ProgressBarRoot/ProgressBubble")->ActiveSelf(), arena == fills) << "where the bar ends";
    }
    // Arena 6 counts as open even in the last round, when it has no trophies, so its lock is gone
    // while that of 7 stays.
    for (const std::size_t arena : {kArena, kArena + 1}) {
      const auto* lock = part(arena, "Reward/CompleteRewardRoot/BtnClaimCompleteReward/ImgGemRewardBg/ImgGemLockIcon");
      EXPECT_EQ(lock->ActiveSelf(), arena > kArena);
    }
    // Back to the lobby, where the next round taps the button again.
    run.Tap("ArenaProgressPanel/Bottom/BtnBack");
    run.Seconds(1);
  }
  ArenaProgressManager::arenaRoad = false;
}

}  // namespace
