// What lies over the board, as a finger meets it.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/PanelProbe.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalTipInfo.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/battle/GamePanel.h"
#include "game/ui/framework/UIManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using engine::Input;
using EventModule::EventManager;
using StrConstants::Events;

// Opens the first tile on the player's side that can still be opened, with 1000 coins added so
// that the price does not stand in the way. It gives the order directly, without a tap on the
// board. If no such tile is left, only the coins are added.
void OpenATile() {
  auto& battle = GameModule::BattleGameManager::Instance();
  battle.hasCoin += 1000;
  for (const auto& hex : GameModule::BattleGameSceneManager::Instance().allHexObjBehaviour) {
    if (hex->isEnemyHex || !hex->canOpen || hex->isOpened) continue;
    return GameModule::BattleOrders::Give({.what = "OpenHex", .place = hex->Center()});
  }
}

TEST(BattleDisplay, AnArtifactChargesWithTilesAndIsFiredByADrag) {
  GameRun game;
  // Set before the game starts to play, so that the lobby and the battle are built under these
  // rules.
  const kit::Flags flags(R"({"PerformanceImproveV1": 1, "NewArtifactsPlayV2": 1, "ArtVisualV1": 1})");
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  game.Seconds(2);
  auto& arenas = DataModule::DataManager::newUserData->playerArenaData->userArenaDataList;
  for (std::size_t i = 0; i < 5; ++i) arenas[i]->isUnLock = true;
  game.Tap("StartBtn");
  ASSERT_TRUE(game.UntilEvent(Events::CloseMatchPanel, 60));

  const auto* ring = game.Element("ImgCircleProgress")->Get<engine::Image>();
  // Each opened tile fills a fifth of the ring. The fifth one completes it, so the ring falls back
  // to 0 and one use is added, which the counter shows as 1.
  for (const float filled : {0.2f, 0.4f, 0.6f, 0.8f, 0.f}) {
    OpenATile();
    game.Seconds(1);
    EXPECT_NEAR(ring->Fill(), filled, 0.01f);
  }
  EXPECT_EQ(game.Text("TxtUseCount"), "1");

  int fired = 0;
  EventManager::Instance().StartListening(Events::PlayerUseProp, [&fired](const engine::EventArgument&) { ++fired; });
  game.Tap("SkillItem");
  EXPECT_EQ(fired, 0) << "a tap";
  // From just inside its edge to just outside.
  const auto* button = game.Element("SkillItem");
  // Local x runs from the middle of the button. With a width of 100 this gives -47, three units
  // inside the left edge at -50; the drags below start from here and only need a short way to
  // leave the button.
  const engine::Vec2 edge = engine::Panels::WorldToPixel(button->ToWorld({3 - button->RectSize().x / 2, 0, 0}));
  const auto view = [] { return GameModule::CameraManager::Instance().MainCamera()->Object().Position(); };
  // Presses at the button's edge, moves through the places with ten frames at each, and lets go at
  // the last one. The answer is whether the camera stands elsewhere afterwards, so a view that
  // returned to its exact start would count as unmoved.
  const auto drag = [&](std::initializer_list<engine::Vec2> places) {
    const engine::Vec3 begin = view();
    Input::Press(Input::kMouse, edge);
    game.Frames(2);
    for (const engine::Vec2 place : places) {
      Input::Move(Input::kMouse, place);
      game.Frames(10);
    }
    Input::Release(Input::kMouse, *(places.end() - 1));
    game.Frames(2);
    return view() != begin;
  };
  const engine::Vec2 middle = engine::Panels::ScreenPixels() / 2;
  // The finger goes to the middle, then to two pixels from the left of the screen, and ends on the
  // button. The view has moved, but letting go on the button takes the shot back, so the use is
  // not spent.
  EXPECT_TRUE(drag({middle, {2, middle.y}, edge})) << "at the edge of the screen the finger moves the view";
  EXPECT_EQ(fired, 0) << "back to the button";
  // The limit lies between the two ways. After 14 pixels neither the view nor the artifact reacts,
  // and fired stays 0; after 16 both do, and fired becomes 1.
  for (const float way : {14.f, 16.f}) {
    EXPECT_EQ(drag({{edge.x - way, edge.y}}), way > 15) << "the button itself lies at the edge";
    EXPECT_EQ(fired, way > 15) << way;
  }
  EXPECT_EQ(game.Text("TxtUseCount"), "0");

  // From behind, an element and its children are mirrored, each of them once.
  engine::SceneObject* element = game.Element("SkillItem");
  UIModule::GamePanel::RotateSelfAndImmediateChildren(*element);
  for (const engine::SceneObject* each : {element, element->Child(0)}) {
    // Compares where the element's own x of 0 and of 1 land on the screen. If 1 lies to the left
    // of 0 the element is mirrored; one that was turned twice would read the right way round
    // again.
    const auto pixel = [&](float x) { return engine::Panels::WorldToPixel(each->ToWorld({x, 0, 0})).x; };
    EXPECT_LT(pixel(1), pixel(0));
  }
}

TEST(BattleDisplay, TheMatchIntroHoldsAllTipsInTheirOrder) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  game.Seconds(2);
  game.Tap("StartBtn");
  game.Until([&] { return game.Shows("TipScrollView/Content"); }, 4, "the tips");
  std::vector<std::string> shown, all;
  for (const auto* tip : game.Element("TipScrollView/Content")->Children()) {
    shown.push_back(tip->Get<engine::Label>()->GetText());
  }
  // The same lookup as for the player's language, row by row. Comparing whole lists catches a
  // missing tip, a doubled one and a changed order alike.
  for (const auto& row : DataModule::DataManager::GlobalInfo->tipInfoList)
    all.push_back(ToolModule::StringTool::GetLocalization(row.name));
  EXPECT_EQ(shown, all);
}

TEST(BattleDisplay, WhoeverSeesNoResultGoesOnAllTheSame) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  int over = 0;
  EventManager::Instance().StartListening(Events::OnGameOver, [&over](const engine::EventArgument&) { ++over; });
  // The panel expects a battle result and gets a string instead. It must still open and let the
  // player leave, or they would be stuck after the battle.
  UIFramework::UIManager::Instance()
      .ShowPanel(StrConstants::NewPanelPaths::NewBattleResultPanel, {"mistyped"})
      .Forget();
  game.Until([&] { return game.Shows("TxtSure"); }, 10, "the result");
  game.Seconds(1);
  game.TapAt(540, 130);
  // The second tap may come while the panel is already closing. The end of the game must still be
  // told only once.
  game.TapAt(540, 130);
  game.Seconds(1);
  EXPECT_EQ(over, 1);
  EXPECT_FALSE(game.Shows("TxtSure"));
}

TEST(BattleDisplay, ASingleRewardIsNotListed) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  // Shows the result panel with the given rewards, notes whether it lists them, and hides it again
  // so that the next case starts with a fresh panel. The second after each step leaves time for
  // the panel to open or close.
  const auto lists = [&](GameModule::GameType type, const char* rewards) {
    GameModule::BattleResult result;
    result.BattleContext.GameType = type;
    result.BattleContext.rewardConfig = GameModule::RewardConfig(rewards, {});
    UIFramework::UIManager::Instance().ShowPanel(StrConstants::NewPanelPaths::NewBattleResultPanel, {result}).Forget();
    game.Seconds(1);
    const bool shown = game.Shows("RewardsRoot");
    UIFramework::UIManager::Instance().HidePanel(StrConstants::NewPanelPaths::NewBattleResultPanel).Forget();
    game.Seconds(1);
    return shown;
  };
  using enum GameModule::GameType;
  EXPECT_FALSE(lists(PVE, "20005:5"));
  // Rewards are written as id:amount, separated by semicolons. Here 20006 has an amount of 0 and
  // 20007 does not count towards the list, so a single one remains. In the next case 20006 has an
  // amount of 1, which makes two, and the list appears.
  EXPECT_FALSE(lists(PVE, "20005:5;20006:0;20007:9"));
  EXPECT_TRUE(lists(PVE, "20005:5;20006:1"));
  EXPECT_TRUE(lists(PVE, "20008:1")) << "wood always is";
  EXPECT_TRUE(lists(PVP, "20005:5")) << "a chest comes with it";
}

TEST(BattleDisplay, TheOldArtHasAPlaceForTheChestAndAPackThatGoes) {
  // Declared before the game, so the empty set of flags is in force from its start until after it
  // has ended.
  const kit::Flags oldArt("{}");
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  auto& player = *DataModule::DataManager::newUserData;
  player.playerCoreData->PlayerGameCount = 4;
  GameModule::BattleResult result;
  result.BattleContext.rewardConfig = GameModule::RewardConfig("20004:-5", {});
  // The chest is named in both rounds, so only gotChest decides whether it is shown as won.
  result.settlement.chest = &DataModule::DataManager::GlobalInfo->boxInfos[0];
  const std::string place = "ImgRewardLayOutRoot/ImgBoxBg";
  for (const bool given : {true, false}) {
    result.settlement.gotChest = given;
    UIFramework::UIManager::Instance().ShowPanel(StrConstants::PanelPaths::BattleResultPanel, {result}).Forget();
    game.Seconds(1);
    EXPECT_TRUE(game.Shows("SparkleAreaYellow")) << "also on defeat";
    // The place shows either the chest with its text or the cross with its own, never a mixture:
    // each pair is checked for being there and for being absent.
    for (const char* part : {"/ImgBoxIcon", "/TxtBoxReward"}) EXPECT_EQ(game.Shows(place + part), given) << part;
    for (const char* part : {"/ImgCrosses", "/TxtNoEmpty"}) EXPECT_EQ(game.Shows(place + part), !given) << part;
    game.Tap(place);
    game.Seconds(0.5);
    EXPECT_EQ(game.Shows("PropDetailsPanel/TouchBack/Bubble"), given)
        << "nothing is told of a chest that one hasn't got";
    // Only a bubble that has opened needs to be closed before the next tap.
    if (given) game.TapAt(540, 1900);
    game.Seconds(0.5);
    // The next battle brings another pack.
    game.Tap("BtnAd");
    // The pack arrives only after the advertisement, hence the long wait. The button must then be
    // gone, yet the second round taps it again, so a newly shown panel has to bring it back.
    game.Until([&] { return game.Shows("Pack1/DuiHao"); }, 60, "the pack");
    EXPECT_FALSE(game.Shows("BtnAd"));
    UIFramework::UIManager::Instance().HidePanel(StrConstants::PanelPaths::BattleResultPanel).Forget();
    game.Seconds(1);
  }
}

}  // namespace
