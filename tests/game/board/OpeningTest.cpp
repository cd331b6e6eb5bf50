/*
 * Plays the opening of tiles the way a player does, with a finger on the screen, and checks what
 * follows. The fixture starts a battle under the main camera; its helpers turn a place on the
 * board into a pixel and feed presses to the input frame by frame. Tests that need no finger call
 * OpenHex directly on a tile found by Offered or by its coordinates. Opening takes time, so they
 * let seconds pass before they look at buildings, soldiers or new land.
 */
#include "engine/input/Input.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldText.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;
using DataModule::RareLevel;
using engine::Input;
using engine::SceneObject;

// With the main camera and the player's finger.
class Opening : public BoardTest {
 protected:
  // The camera has to exist before its pull-in can start. That motion runs on by itself after
  // Forget, so a second passes here before a test turns places into pixels or compares camera
  // positions.
  Opening() {
    engine::Panels::SetScreen(1080, 2220);
    BuildMainCamera(*SceneObject::Create("CameraRoot"));
    Wayfinch::TutorialManager::Instance().completeSteps.emplace("1008");
    CoreGameManager::NowPlayEdArenaID = "1002";
    Step();
    StartBattle();
    Camera().Get<CameraMoveBehaviour>()->DoPullInAni(false).Forget();
    Seconds(1);
  }
  // Input is shared by all tests, and the zoom test ends with two fingers still down; without the
  // reset they would reach the next test.
  ~Opening() override { Input::Reset(); }

  static SceneObject& Camera() { return CameraManager::Instance().MainCamera()->Object(); }
  static void Feed() {
    Input::BeginFrame();
    Step();
  }
  static engine::Vec2 Pixel(Vec3 place) {
    const Vec3 pixel = CameraManager::Instance().MainCamera()->WorldToScreenPoint(place);
    return {pixel.x, pixel.y};
  }
  // The finger jumps to its end in the first of ten equal moves and rests there for the others.
  // Press and release have frames of their own, so a drag takes twelve frames.
  static void Drag(engine::Vec2 from, engine::Vec2 to) {
    Input::Press(0, from);
    Feed();
    for (int i = 0; i < 10; ++i) {
      Input::Move(0, to);
      Feed();
    }
    Input::Release(0, to);
    Feed();
  }
  // A drag without distance. Both pixels are worked out before the finger goes down, so a camera
  // that moves meanwhile doesn't change them.
  static void Tap(HexBehaviour& hex) { Drag(Pixel(hex.Center()), Pixel(hex.Center())); }
  static int& Coins() { return BattleGameManager::Instance().hasCoin; }
  // A closed and cheap tile beside the player's main tower that will hold a building.
  HexBehaviour& Offered() {
    HexBehaviour& tower = At(0, -8);
    HexBehaviour* near[6];
    // The condition fills the array anew on each pass and gives the number of valid entries, six
    // at most. With no match the test fails, and the tower is returned only because a reference is
    // needed.
    for (int i = 0; i < tower.GetNeighborHexesNonAlloc(near); ++i) {
      if (near[i]->_info && near[i]->canOpen && near[i]->price < 250) return *near[i];
    }
    ADD_FAILURE();
    return tower;
  }
};

TEST_F(Opening, ATapBuysATileThatTheCoinsCover) {
  HexBehaviour& hex = Offered();
  auto* price = hex.Object().GetBelow<WorldText>();
  ASSERT_TRUE(price);
  EXPECT_EQ(price->Content(), std::to_string(hex.price));
  // One coin short: the tap is refused, the price is animated and no coin is taken.
  Coins() = hex.price - 1;
  Tap(hex);
  EXPECT_FALSE(hex.isOpened);
  EXPECT_TRUE(engine::Tween::IsTweening(&price->Object()));
  EXPECT_EQ(Coins(), hex.price - 1);

  // Coins writes the field directly. The last coin goes through ChangeCoin instead, and the colour
  // of the price is expected to follow.
  BattleGameManager::Instance().ChangeCoin(1);
  EXPECT_EQ(price->colour.g, 1);
  std::vector<std::string> heard;
  // The event name is captured by value because the listener outlives this turn of the loop.
  for (const auto& event : {Events::PlayerBeginOpenHex, Events::HasBuildCreat, Events::HasHexOpen}) {
    EventManager::Instance().StartListening(event, [&heard, event] { heard.emplace_back(event); });
  }
  const int held = Board().HexCount(false);
  Tap(hex);
  EXPECT_TRUE(hex.isOpened && !hex.canOpen && !hex.hasArchitecture);
  EXPECT_EQ(Coins(), 0);
  EXPECT_EQ(heard, std::vector<std::string>{"PlayerBeginOpenHex"});
  Seconds(0.1);
  EXPECT_EQ(heard.size(), 1) << "what is on it shows once it has turned over";
  Seconds(0.5);
  EXPECT_EQ(heard, (std::vector<std::string>{"PlayerBeginOpenHex", "HasBuildCreat", "HasHexOpen"}));
  EXPECT_TRUE(hex.hasArchitecture);
  EXPECT_FLOAT_EQ(hex.Center().y, -1);
  EXPECT_EQ(Board().HexCount(false), held);
  // Opening an open tile again must raise none of the three events a second time.
  hex.OpenHex(false);
  Seconds(1);
  EXPECT_EQ(heard.size(), 3);
}

TEST_F(Opening, SoldiersLeapOutOfTheirPile) {
  // The units are counted exactly below, so nothing but the pile may add any.
  SampleScenes::StopBuildings();
  auto& units = BattleRegistry::Instance().Roles(false);
  // The rarer the pile, the fewer its soldiers: 8 for R down to 2 for SSSR.
  for (const auto& [rareLevel, soldiers] :
       {std::pair(RareLevel::R, 8), {RareLevel::SR, 5}, {RareLevel::SSR, 3}, {RareLevel::SSSR, 2}}) {
    // Read anew for each pile, so that its soldiers are the entries from this index to the end.
    const int before = units.Count();
    HexBehaviour& hex = Offered();
    hex.Hold(BattleDeck::BuildingOf("1005"));
    hex.hexBuildType = HexBehaviour::HexType::soldierpile;
    hex.rareLevel = rareLevel;
    // What is cheap may not be that good at the beginning.
    hex.price = 250;
    hex.OpenHex(false);
    Seconds(1.5);
    ASSERT_EQ(units.Count(), before + soldiers);
    for (int i = before; i < units.Count(); ++i) {
      EXPECT_EQ(units[i]->UnitId(), "1004");
      EXPECT_GT(Distance(units[i]->Place(), hex.Center()), 1);
    }
    EXPECT_FALSE(hex.hasArchitecture);
  }
}

TEST_F(Opening, TheFirstCheapTilesHoldNothingRare) {
  for (const bool isEarly : {true, false}) {
    // With 2 tiles counted the next one loses its SSR level, with 3 it keeps it. The tile of the
    // first round is open by then, so Offered has to find another.
    BattleGameManager::Instance().openHexCount = isEarly ? 2 : 3;
    HexBehaviour& hex = Offered();
    hex.Hold(BattleDeck::BuildingOf("1007"));
    hex.rareLevel = RareLevel::SSR;
    hex.OpenHex(false);
    Seconds(1);
    EXPECT_EQ(hex.rareLevel == RareLevel::SSR, !isEarly);
  }
}

TEST_F(Opening, OnlyCheapTilesAreCounted) {
  int begun = 0;
  EventManager::Instance().StartListening(Events::PlayerBeginOpenHex, [&begun] { ++begun; });
  // The limit lies between 249 and 250: the tile at 250 opens without the event and without being
  // counted, the one at 249 brings both to 1.
  At(0, -6).price = 250;
  At(0, -6).OpenHex(false);
  EXPECT_EQ(begun, 0);
  At(0, -10).price = 249;
  At(0, -10).OpenHex(false);
  EXPECT_EQ(begun, 1);
  EXPECT_EQ(BattleGameManager::Instance().openHexCount, 1);
}

TEST_F(Opening, LandGrowsFromWhatIsHeldAndStands) {
  // Tiles in a column lie 2 apart, so the tower at -8 touches first but not next, which can only
  // be reached through first.
  HexBehaviour &first = At(0, -6), &next = At(0, -4);
  EXPECT_FALSE(next.canOpen);
  first.OpenHex(false);
  Seconds(1);
  EXPECT_TRUE(next.canOpen);
  // A ruin is the other side's, and leads nowhere.
  first.ArchitectureDeadCallBack().Forget();
  EXPECT_TRUE(first.isEnemyHex && first.IsRuinHex());
  // Raised by hand, so that canOpen is worked out again without another tile being opened.
  EventManager::Instance().TriggerEvent(Events::HasHexOpen, &At(0, -8));
  EXPECT_FALSE(next.canOpen);
  EXPECT_GT(first.RuinSequenceId, 0);
}

TEST_F(Opening, TheBoardIsDraggedAndZoomedWithinItsBounds) {
  SceneObject& camera = Camera();
  const auto& bounds = camera.Get<CameraMoveBehaviour>()->MapBounds();
  const Vec3 before = camera.Position();
  HexBehaviour& hex = Offered();
  // Plenty of coins, so that a lack of them can't be why the tile stays closed.
  Coins() = 1000;
  Drag(Pixel(hex.Center()), Pixel(hex.Center()) + engine::Vec2{-100, -300});
  EXPECT_FALSE(hex.isOpened) << "whoever drags buys nothing";
  EXPECT_GT(camera.Position().x, before.x + 0.5f);
  EXPECT_GT(camera.Position().z, before.z + 1);
  EXPECT_FLOAT_EQ(camera.Position().y, 30);
  // Each drag covers 800 by 1900 pixels, and twenty of them press the camera against both upper
  // bounds, where it must stop exactly.
  for (int i = 0; i < 20; ++i) Drag({900, 2000}, {100, 100});
  EXPECT_FLOAT_EQ(camera.Position().x, bounds.mapMaxX);
  EXPECT_FLOAT_EQ(camera.Position().z, bounds.mapMaxZ);

  const SceneCamera& view = *CameraManager::Instance().MainCamera();
  EXPECT_FLOAT_EQ(view.orthographicSize, 13);
  // The fingers start 200 pixels apart, and the first Feed lets that distance be seen. Spreading
  // them to 400 brings the size from 13 to 9.5; at 1500 it stops at 6, the lower bound.
  Input::Press(1, {500, 1000});
  Input::Press(2, {700, 1000});
  Feed();
  Input::Move(2, {900, 1000});
  Feed();
  EXPECT_FLOAT_EQ(view.orthographicSize, 9.5f);
  Input::Move(2, {2000, 1000});
  Feed();
  EXPECT_FLOAT_EQ(view.orthographicSize, 6);
}

}  // namespace
