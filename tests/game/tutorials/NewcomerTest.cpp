// A newcomer who only does what the hand shows.
#include <gtest/gtest.h>

#include "engine/ui/Panels.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/TutorialEventManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/framework/UIManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"
#include "tests/kit/Tuned.h"

namespace {

using GameModule::BattleGameManager;
using GameModule::CoreGameManager;
using Wayfinch::TutorialManager;

// Plays the game through taps and stepped time and checks when lessons begin, wait, give way and
// end. Each test starts its own GameRun, reaches the wanted state by playing or by writing to the
// player's data and the managers, and then lets time pass with Seconds or Until. What came of it
// is read from TutorialManager, mostly from tutorialing together with CurrentTutorialId. The waits
// matter, because lessons and panels need frames to appear before a tap or a check can meet them.
TEST(Newcomer, IsLedThroughTheFirstBattle) {
  GameRun run;
  run.PlayAsNewcomer();
  std::vector<std::string> steps;
  // Ends when step 1008 is complete, or after 200 rounds of 1.2 seconds, which are 240 seconds, so
  // a stuck lesson fails the count below and doesn't hang.
  for (int i = 0; i < 200 && !TutorialManager::Instance().IsStepComplete("1008"); ++i) {
    run.Seconds(1.2);
    const std::string step = TutorialManager::Instance().CurrentTutorialId;
    if (!TutorialManager::Instance().tutorialing) continue;
    // A step that needs several taps is listed once, since an id is added only when it differs
    // from the last one.
    if (steps.empty() || steps.back() != step) steps.push_back(step);
    // Without a hand the tap goes to where the zero point lies on the screen, which serves for
    // steps that go on after a tap anywhere.
    const auto hand =
        run.Shows("TutorialPanel/Hands/Hand") ? run.Element("TutorialPanel/Hands/Hand")->Position() : engine::Vec3{};
    const auto pixel = engine::Panels::WorldToPixel(hand);
    run.TapAt(pixel.x, pixel.y);
  }
  run.Seconds(2);
  EXPECT_EQ(steps.size(), 10u) << testing::PrintToString(steps);

  // The panel may or may not be open by now, and Tap is called only if there is something to
  // close.
  if (run.Shows("BtnClose")) run.Tap("BtnClose");
  run.Seconds(1);
  // The clock stands only while the battle does, and the view stays where a lesson has led it.
  const auto* camera = &GameModule::CameraManager::Instance().MainCamera()->Object();
  const engine::Vec3 before = camera->Position();
  // Taken before the lesson starts, so that the difference is the time that ran during it.
  const float elapsed = BattleGameManager::Instance().ElapseTime();
  TutorialManager::Instance().StartTutorial("19007");
  run.Seconds(6);
  // Of the 6 seconds at least 5 must have counted. The one left over allows for the start of the
  // lesson.
  EXPECT_GE(BattleGameManager::Instance().ElapseTime(), elapsed + 5);
  const engine::Vec3 led = camera->Position();
  EXPECT_NE(led, before);
  run.TapAt(540, 130);
  run.Seconds(1);
  // The tap has ended the lesson, and the view must not jump back from where it was led.
  EXPECT_FALSE(TutorialManager::Instance().tutorialing);
  EXPECT_EQ(camera->Position(), led);
}

// Finds a tile by its place on the ground, with y at 0. There has to be a tile there, because the
// result is dereferenced unchecked.
GameModule::HexBehaviour& Tile(float x, float z) {
  return *GameModule::HexManager::TryGetHexAt({x, 0, z});
}

// Beside the finger's tip lies another tile.
TEST(Newcomer, TakesTheTileAloneWithATapInItsRing) {
  // The screen's size decides which tile lies under a pixel, so the coordinates tapped below hold
  // for 447 by 920 alone.
  GameRun run([](Options& options) { options.width = 447, options.height = 920; });
  run.PlayAsNewcomer();
  const TutorialManager& tutorials = TutorialManager::Instance();
  const auto tapUntil = [&](const char* step, float x, float y) {
    // Taps once a second and stops as soon as the step is reached. After 40 taps it gives up, and
    // the checks that follow tell.
    for (int i = 0; i < 40 && tutorials.CurrentTutorialId != step; ++i) {
      run.TapAt(x, y);
      run.Seconds(1);
    }
  };
  tapUntil("1001", 220, 200);
  run.Seconds(1);
  // Read before the taps that buy the tile, to compare with the purse afterwards.
  const int coins = BattleGameManager::Instance().hasCoin;
  tapUntil("1002", 265, 204);
  EXPECT_TRUE(Tile(0, -6).isOpened);
  EXPECT_FALSE(Tile(1.73f, -7).isOpened);
  // Exactly one price is gone. Had the neighbour been taken as well, the purse would be smaller.
  EXPECT_EQ(BattleGameManager::Instance().hasCoin, coins - Tile(0, -6).price);
}

// The giant comes meanwhile.
TEST(Newcomer, FindsTheTileOfTheThirdBattleHoweverLongHeReads) {
  GameRun run;
  run.Play();
  run.Until([&] { return run.Shows("StartBtn"); }, 20, "the lobby");
  run.Seconds(1);
  DataModule::PlayerGuideData& guide = *DataModule::DataManager::newUserData->playerGuideData;
  // Both fields are set before the start button is tapped, so that the battle begins as the
  // training game with index 2.
  guide.isTrainingComplete = false;
  guide.trainingGameIndex = 2;
  run.Tap("StartBtn");
  run.Until([] { return TutorialManager::Instance().CurrentTutorialId == "19001"; }, 30, "the giant's step");
  // A minute passes on the step without a tap, long enough for the enemy to take the tile at (0,
  // -4).
  run.Seconds(60);
  EXPECT_TRUE(Tile(0, -4).isEnemyHex) << "he has come";
  // A tap away from the hand ends the reading, and the hand shows itself after it.
  run.TapAt(300, 500);
  run.Until([&] { return run.Shows("TutorialPanel/Hands/Hand"); }, 5, "the hand");
  run.Seconds(1.5);
  const auto pixel = engine::Panels::WorldToPixel(run.Element("TutorialPanel/Hands/Hand")->Position());
  run.TapAt(pixel.x, pixel.y);
  run.Seconds(0.5);
  // The tile must have become the player's: an opened tile that belongs to the enemy would not do.
  EXPECT_TRUE(Tile(0, -6).isOpened && !Tile(0, -6).isEnemyHex);
}

// Who leaves the lesson on the way to the summons that it promises meets it again, until something was summoned.
TEST(Newcomer, IsOfferedTheFreeSummonsUntilHeTookIt) {
  GameRun run;
  run.Play();
  run.Until([&] { return run.Shows("StartBtn"); }, 20, "the lobby");
  for (const char* arena : {"1002", "1003", "1004", "1005"}) GameModule::ArenaManager::Instance().UnLockArena(arena);
  TutorialManager& tutorials = TutorialManager::Instance();
  const std::string first(StrConstants::TutorialIds::TutorialArtifact_B1);
  // Asks for a check as a return to the lobby would, and tells whether the first lesson of the
  // summons is running. The check isn't awaited, hence the second that passes before the answer is
  // read.
  const auto comeBack = [&] {
    run.Seconds(1);
    Wayfinch::TutorialEventManager::Instance().CheckTutorial().Forget();
    run.Seconds(1);
    return tutorials.tutorialing && tutorials.CurrentTutorialId == first;
  };
  EXPECT_FALSE(comeBack());
  // Leaving this one step undone is enough for the offer to come again.
  tutorials.SetUnComplete("20005");
  EXPECT_TRUE(comeBack());
  // Ends the lesson that has just begun. Otherwise it would still be running at the next check and
  // count as a new offer.
  tutorials.ForceResetRuntimeState();
  tutorials.SetComplete(first);
  // One point of this resource stands for a summons that was made.
  GameModule::UserResourcesManager::Instance().AddResourceCount(StrConstants::ResourcesId::SummonExp, 1, false,
                                                                GameModule::CurrencyTransactionSceneType::shop_related);
  EXPECT_FALSE(comeBack());
  // The game ended before the last step.
  const std::string last(StrConstants::TutorialIds::TutorialEquipArtifacts);
  // With just the last step undone, the lesson must resume there. Changing to the other page
  // doesn't start it yet, opening BtnProp does.
  tutorials.SetUnComplete(last);
  run.Tap("MetaSwitchBtn10002");
  run.Seconds(1);
  EXPECT_FALSE(tutorials.tutorialing);
  run.Tap("BtnProp");
  run.Until([&] { return tutorials.tutorialing && tutorials.CurrentTutorialId == last; }, 3, "the last step");
}

// The lesson of the chests points at the first place: it comes while there is something to do there.
TEST(Newcomer, HearsOfChestsUntilHeUsesTheFirstPlace) {
  // Each round has a new game. The flags are set before Play, and only for the older rules.
  for (const bool older : {false, true}) {
    GameRun run;
    std::optional<kit::Flags> flags;
    if (older) flags.emplace(R"({"ArtVisualV1": 1})");
    run.Play();
    run.Until([&] { return run.Shows("StartBtn"); }, 20, "the lobby");
    run.Seconds(1);
    TutorialManager& tutorials = TutorialManager::Instance();
    const std::string id(Wayfinch::TutorialEventManager::GetCurrentChestTutorialId());
    EXPECT_EQ(id, older ? "14001" : "15001");
    auto& places = DataModule::DataManager::newUserData->playerChestData->userBoxData;
    auto& chests = GameModule::BoxManager::Instance();
    // Four empty places and no chest in store, whatever the new player began with.
    places.assign(4, nullptr);
    DataModule::DataManager::newUserData->playerChestData->userHasAllBoxdata.clear();
    // Offers the lesson while a block holds it back, lets something happen in between, then lifts
    // the block and tells whether the lesson began. It cleans up before it returns, so that one
    // call leaves nothing running for the next.
    const auto comes = [&](const std::function<void()>& meanwhile = {}) {
      tutorials.SetUnComplete(id);
      tutorials.AddOneBlockTutorialTriggerKey("a panel");
      EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::UpgradeCardSteerEnd);
      run.Seconds(0.2);
      // Runs after the event but before the block is lifted. A lesson that looked at the chests
      // only when the event came would miss this change.
      if (meanwhile) meanwhile();
      tutorials.RemoveOneBlockTutorialTriggerKey("a panel");
      run.Seconds(1);
      const bool began = tutorials.tutorialing && tutorials.CurrentTutorialId == id;
      tutorials.ForceResetRuntimeState();
      tutorials.CleanAllTutorial();
      return began;
    };
    EXPECT_FALSE(comes()) << "without a chest";
    const auto first = chests.GetOneBoxDataByArenaId("1001", 0), second = chests.GetOneBoxDataByArenaId("1001", 1);
    chests.GetOneBox(first);
    chests.GetOneBox(second);
    EXPECT_TRUE(comes());
    // The two rules use the first place differently: the older one starts to open the chest, the
    // newer one puts it into slot 0.
    EXPECT_FALSE(comes([&] { older ? chests.StartOpenBox(first) : void(chests.PutIntoSlot(*first, 0)); }));
    EXPECT_FALSE(comes()) << "he has found the way";
    // Empties the first place again while the second chest is still there. Under the newer rules
    // it could go into this place, so the lesson is due once more.
    places[0] = nullptr;
    // By the older rules the other one lies in its own place.
    EXPECT_EQ(comes(), !older);
  }
}

// On the older page of a card, which has been opened at the level of its first talent.
TEST(Newcomer, HearsOfTalentsOnceHeCanPayForOne) {
  GameRun run;
  const kit::Flags older("{}");
  run.Play();
  run.Until([&] { return run.Shows("StartBtn"); }, 20, "the lobby");
  TutorialManager& tutorials = TutorialManager::Instance();
  const std::string id(StrConstants::TutorialIds::TutorialUseRuneStone);
  tutorials.SetUnComplete(id);
  const auto card = DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic.Get("1002");
  auto& craft = kit::Tuned(DataModule::DataManager::GlobalInfo->upgradeTalentPriceDic.Get(1));
  // The card stands exactly at the level that unlocks the talent, so that only the price is left
  // to decide.
  card->level = craft.unlockLevel = 3;
  craft.levelOnePrice = 5;
  UIFramework::UIManager::Instance()
      .ShowPanel(std::string(SDKModule::ABTestManager::Instance().UpgradeCardPanelPath()), {card, true})
      .Forget();
  run.Seconds(1);
  // The stones add up over the calls. With a price of 5, the first 4 are one too few and the next
  // 1 makes 5.
  const auto begins = [&](int stones) {
    GameModule::UserResourcesManager::Instance().AddResourceCount(
        StrConstants::ResourcesId::AbilityStone, stones, false, GameModule::CurrencyTransactionSceneType::shop_related);
    // The lesson is looked for when a card changes, so the event has to follow the stones.
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::CardUpgrade, card.get());
    run.Seconds(0.5);
    return tutorials.tutorialing && tutorials.CurrentTutorialId == id;
  };
  EXPECT_FALSE(begins(4));
  EXPECT_TRUE(begins(1));
}

// Whoever would rather go on with the battle than drag his artifact can.
TEST(Newcomer, CanTakeTilesWhileAnArtifactWaitsToBeDragged) {
  GameRun run;
  run.Play();
  run.Until([&] { return run.Shows("StartBtn"); }, 20, "the lobby");
  run.Seconds(1);
  run.Tap("StartBtn");
  run.Until([] { return CoreGameManager::Gaming; }, 30, "the battle");
  run.Seconds(3);
  TutorialManager::Instance().StartTutorial("20002");
  run.Seconds(1.5);
  ASSERT_TRUE(run.Shows("TutorialPanel/Hands/Hand"));
  // The step offers no button to go on with, so it waits for the artifact to be dragged.
  EXPECT_FALSE(run.Shows("TutorialPanel/IntroContent/IntroBack/NextStep"));
  // Enough coins that the price of a tile doesn't decide the outcome.
  BattleGameManager::Instance().ChangeCoin(1000);
  const auto& view = *GameModule::CameraManager::Instance().MainCamera();
  for (const auto& hex : GameModule::BattleGameSceneManager::Instance().allHexObjBehaviour) {
    // Looks for the first tile that the player could take and that isn't open yet. One is enough,
    // so the loop ends after it.
    if (!hex || hex->isEnemyHex || !hex->canOpen || hex->isOpened) continue;
    const engine::Vec3 pixel = view.WorldToScreenPoint(hex->Center());
    run.TapAt(pixel.x, pixel.y);
    run.Seconds(0.5);
    EXPECT_TRUE(hex->isOpened);
    break;
  }
  // Taking a tile neither finishes nor breaks off the lesson.
  EXPECT_TRUE(TutorialManager::Instance().tutorialing);
}

// What greets the player comes first; the lessons of the lobby are looked for when that queue moves on.
TEST(Newcomer, HearsOfTheCityOnceTheQueueMovesOn) {
  GameRun run;
  run.Play();
  const std::string city(StrConstants::TutorialIds::TutorialMainTowerB);
  TutorialManager& tutorials = TutorialManager::Instance();
  // The feature's condition and the arena are set first, so that from here on only the queue holds
  // the lesson back.
  kit::Tuned(DataModule::DataManager::GlobalInfo->globalFeatureUnlockInfos.Get(StrConstants::FeatureId::Fief)).args =
      "2";
  GameModule::ArenaManager::Instance().UnLockArena("1002");
  tutorials.SetUnComplete(city);
  run.Seconds(3);
  EXPECT_FALSE(tutorials.tutorialing);
  // Moves the queue on, and with it comes the search for lessons.
  GameModule::GiftPackageManager::Instance().Play();
  run.Seconds(1);
  EXPECT_EQ(tutorials.CurrentTutorialId, city);
  // An offer doesn't cover what the hand points at.
  bool offered = false;
  // The offer shows nothing. It only notes that its turn has come.
  GameModule::GiftPackageManager::Instance().AddGiftPackage("Offer", 0, [&offered]() -> engine::Task<> {
    offered = true;
    co_return;
  });
  run.Seconds(2);
  EXPECT_FALSE(offered);
  // Once no lesson runs, the queue goes on by itself and reaches the offer.
  tutorials.ForceResetRuntimeState();
  run.Seconds(1);
  EXPECT_TRUE(offered);
}

// A quick finger hits the target while a mask still lies over it: nothing has happened, so the step waits.
TEST(Newcomer, ATapCountsOnceItsTargetTakesIt) {
  GameRun run;
  run.Play();
  run.Until([&] { return run.Shows("StartBtn"); }, 20, "the lobby");
  run.Seconds(1);
  TutorialManager& tutorials = TutorialManager::Instance();
  const std::string first(StrConstants::TutorialIds::TutorialMainTowerB);
  tutorials.StartTutorial(first);
  run.Until([&] { return run.Shows("TutorialPanel/Hands/Hand"); }, 5, "the hand");
  run.Seconds(1.5);
  // Looks up the hand's place for each tap, since it may have moved since the last one.
  const auto tap = [&] {
    const auto pixel = engine::Panels::WorldToPixel(run.Element("TutorialPanel/Hands/Hand")->Position());
    run.TapAt(pixel.x, pixel.y);
    run.Seconds(0.2);
  };
  // The mask takes the taps in place of the button, and three of them must leave the step as it
  // is.
  GameModule::MaskManager::Instance().ShowMask("test", false);
  for (int i = 0; i < 3; ++i) tap();
  EXPECT_EQ(tutorials.CurrentTutorialId, first);
  EXPECT_TRUE(tutorials.tutorialing);
  // A question that wants an answer can't get one below the lesson.
  GameModule::GameManager::Instance().ShowConfirmPanel("", "", "", false, [](bool) {});
  run.Seconds(1);
  GameModule::MaskManager::Instance().HideMask("test");
  // Up to 20 taps, 0.2 seconds apart, give the mask about 4 seconds to be gone. The loop ends with
  // the first tap that counts.
  for (int i = 0; i < 20 && tutorials.CurrentTutorialId == first; ++i) tap();
  EXPECT_NE(tutorials.CurrentTutorialId, first);
}

}  // namespace
