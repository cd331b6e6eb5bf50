/*
 * Drives the battle camera and the city camera with simulated fingers, mouse and events, and
 * checks where they end up. Input is queued first and becomes current with BeginFrame, then one
 * stepped frame of 0.05 seconds lets the behaviours act on it. Most expected numbers follow from a
 * screen of 1080 by 2220 and a half height of 13 units, which makes about 85.385 pixels to a unit.
 * The game's managers, the input and the fingers that are down are static, so a test has to leave
 * them as the next one expects them.
 */
#include "engine/input/Input.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/meta/maincity/CameraControllerMoveBehaviour.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using namespace GameModule;
using engine::Input;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using EventModule::EventManager;
using StrConstants::Events;

// Half of 1080 and half of 2220, the screen that the fixture sets.
constexpr Vec2 kMiddle{540, 1110};

class Cameras : public Presentation {
 protected:
  Cameras() {
    engine::Panels::SetScreen(1080, 2220);
    SDKModule::ABTestManager::Instance().hadGetAbTestValue = true;
    BuildMainCamera(*SceneObject::Create("CameraRoot"));
    CoreGameManager::Gaming = true;
    Frame();
  }
  // Runs before the scene is cleared by the base class. These values are static and would
  // otherwise reach into the next test.
  ~Cameras() override {
    CoreGameManager::Gaming = false;
    TrainingGroundManager::CurrentLayout.reset();
    Input::Reset();
  }

  static SceneCamera& Main() { return *CameraManager::Instance().MainCamera(); }
  static Vec3 Place() { return Main().Object().Position(); }
  static CameraMoveBehaviour& Mover() { return *Main().Object().Get<CameraMoveBehaviour>(); }
  // BeginFrame has to come first, or the frame would not see the input that was just queued.
  static void Frame() {
    Input::BeginFrame();
    engine::MainLoop::SteppedFrame(0.05);
  }
  // Takes the places of all fingers that are down now, by index, and works out what changed since
  // the last call. After two places, a call with one moves finger 0 there and releases finger 1
  // where it last lay. An empty list lifts all.
  static void Fingers(std::initializer_list<Vec2> places) {
    int finger = 0;
    for (const Vec2 place : places) {
      if (finger < down_) {
        Input::Move(finger, place);
      } else {
        Input::Press(finger, place);
      }
      last_[finger++] = place;
    }
    // Here finger equals the number of places given, so this goes over those that were down before
    // and are no longer named.
    for (int up = finger; up < down_; ++up) Input::Release(up, last_[up]);
    down_ = finger;
    Frame();
  }
  // Takes three frames: press, move, release. The whole way is covered in the one in the middle.
  static void Drag(Vec2 by) {
    Fingers({kMiddle});
    Fingers({kMiddle + by});
    Fingers({});
  }

 private:
  // Outlasts a test, so each has to end with its fingers lifted; otherwise the first touch of the
  // next one would be sent as a move.
  static inline int down_ = 0;
  // Room for four fingers at once.
  static inline Vec2 last_[4];
};

TEST_F(Cameras, TallScreensSeeMoreHeight) {
  struct Case {
    int width, height;
    bool orthographic;
    float before, after;
  };
  // Sizes grow with the height beyond 2220: 13 * 2400 / 2220 = 14.054. For a field of view it is
  // the tangent of the half angle that grows: tan 30° * 2400 / 2220 belongs to 31.97°, which
  // doubled is 63.94. Screens of 2220 or less keep their value.
  for (const Case& c : {Case{1080, 2400, true, 13, 14.054f}, Case{1080, 2400, false, 60, 63.94f},
                        Case{1080, 2220, true, 13, 13}, Case{1080, 1920, false, 60, 60}}) {
    engine::Panels::SetScreen(c.width, c.height);
    Main().orthographic = c.orthographic;
    (c.orthographic ? Main().orthographicSize : Main().fieldOfView) = c.before;
    CameraManager::Instance().CameraAdaptation();
    EXPECT_NEAR(c.orthographic ? Main().orthographicSize : Main().fieldOfView, c.after, 0.005f) << c.height;
  }
  Main().orthographicSize = 6.5f;
  // 13 / 6.5 = 2. Once the camera is destroyed, the ratio falls back to 1.
  EXPECT_EQ(CameraManager::Instance().GetUIScaleRatio(), 2);
  engine::DestroyNow(&Main().Object());
  EXPECT_EQ(CameraManager::Instance().GetUIScaleRatio(), 1);
}

TEST_F(Cameras, TwoFingersZoomAndNeverJump) {
  const auto pinch = [](float distance) { Fingers({{400, 500}, {400 + distance, 500}}); };
  pinch(200);
  pinch(400);
  // Halfway from 13 to the smallest size, 6. The way back below goes from 9.5 halfway to 13, which
  // is 11.25.
  EXPECT_FLOAT_EQ(Main().orthographicSize, 9.5f);
  pinch(200);
  EXPECT_FLOAT_EQ(Main().orthographicSize, 11.25f);
  pinch(200);
  // Fingers that keep their distance are still a pinch.
  EXPECT_TRUE(Mover().isZoomIng);
  // A third finger ends the pinch; the two that remain lie elsewhere, and begin anew.
  Fingers({{400, 500}, {600, 500}, {100, 100}});
  EXPECT_FALSE(Mover().isZoomIng);
  // The first frame with two fingers again just notes their distance. Measured against the old
  // 200, this would have zoomed.
  pinch(500);
  EXPECT_FLOAT_EQ(Main().orthographicSize, 11.25f);
  // Nor is there a ratio to fingers that lay on one point.
  pinch(0);
  // Read after the fingers have met, because closing them may itself change the size; what matters
  // is that parting from distance zero doesn't.
  const float size = Main().orthographicSize;
  pinch(300);
  EXPECT_FLOAT_EQ(Main().orthographicSize, size);
  pinch(3000);
  EXPECT_FLOAT_EQ(Main().orthographicSize, 6);

  // The finger that stays begins a drag from where it is.
  const Vec3 place = Place();
  Fingers({{400, 500}});
  // A second frame at the same spot: a drag that began from a wrong place would show as a jump by
  // now.
  Fingers({{400, 500}});
  EXPECT_EQ(Place(), place);
  Fingers({});
}

TEST_F(Cameras, TheWheelZoomsAtTheMouseAndNowhereElse) {
  Mover().SetMap(10, -10, 10, -45);
  const Vec2 mouse{900, 1500};
  // The point at height 0 under the mouse. Zooming at the mouse means that this point stays put
  // while the size changes.
  const auto ground = [&] {
    Vec3 point;
    MeetPlane(Main().View().ScreenRay(mouse), 0, point);
    return point;
  };
  // Differs from Frame in that the event system takes the input too, before the behaviours run;
  // the popup below relies on that to cover the board.
  const auto turn = [&](float steps) {
    Input::Move(Input::kMouse, mouse);
    Input::Turn({0, steps});
    Input::BeginFrame();
    engine::EventSystem::TakeInput();
    engine::MainLoop::SteppedFrame(0.05);
  };
  const Vec3 before = ground();
  turn(4);
  // Four steps go 0.4 of the 7 units between 13 and 6.
  EXPECT_NEAR(Main().orthographicSize, 13 - 0.4f * 7, 0.001f);
  EXPECT_NEAR(Distance(ground(), before), 0, 0.001f);
  turn(-1);
  EXPECT_NEAR(Distance(ground(), before), 0, 0.001f);

  // Something that is open lies over the board.
  SceneObject* popup = SceneObject::Create("Popup");
  popup->SetRect({});
  popup->Add<engine::Canvas>();
  popup->Add<engine::Image>();
  // Gives the new popup its place on the screen before the mouse is tested against it.
  engine::Panels::Layout();
  const float size = Main().orthographicSize;
  turn(3);
  EXPECT_EQ(Main().orthographicSize, size);
}

TEST_F(Cameras, TheGroundStaysUnderTheFingerWithinTheMap) {
  Mover().SetMap(10, -10, 10, -45);
  const Vec3 ground = Main().ScreenToWorldPoint(kMiddle);
  // 2220 pixels show 26 units, so 85.385 pixels are one unit. The finger goes left, the camera
  // right.
  Drag({-85.385f, 0});
  EXPECT_NEAR(Place().x, 1, 0.001f);
  EXPECT_NEAR(Main().ScreenToWorldPoint(kMiddle + Vec2{-85.385f, 0}).x, ground.x, 0.001f);
  EXPECT_EQ(Place().y, 30);
  const float from = Place().z;
  Drag({0, -85.385f});
  // The camera looks down at 60°, so a unit on the screen's vertical covers 1 / sin 60° = 2 / √3
  // units of ground.
  EXPECT_NEAR(Place().z - from, 2 / std::sqrt(3.f), 0.001f);
  // Nearly 12 units from x = 1, but the map ends at 10.
  Drag({-1000, 0});
  EXPECT_EQ(Place().x, 10);
  Mover().SetExternalDragLock(true);
  Drag({500, 0});
  EXPECT_EQ(Place().x, 10);
  Mover().SetExternalDragLock(false);
  EventManager::Instance().TriggerEvent("OnUpgradeMainTowerPanelChangeActive", true);
  Drag({-170.77f, 0});
  // While that panel is open the camera may leave the map: 170.77 pixels are 2 units, from 10 to
  // 12.
  EXPECT_NEAR(Place().x, 12, 0.01f);
  EventManager::Instance().TriggerEvent(Events::SkillSteerIngBanCameraMove);
  Drag({500, 0});
  EXPECT_NEAR(Place().x, 12, 0.01f);

  // 30 units a second.
  Mover().CameraResert();
  Mover().MoveByEdgeDirection({3, 0}, 10);
  // 30 units times one frame of 0.05 seconds is 1.5. A negative second argument moves nothing, and
  // a huge one stops at the map's edge.
  EXPECT_NEAR(Place().x, 1.5f, 0.001f);
  Mover().MoveByEdgeDirection({3, 0}, -1);
  EXPECT_NEAR(Place().x, 1.5f, 0.001f);
  Mover().MoveByEdgeDirection({0, -1}, 1000);
  EXPECT_EQ(Place().z, -45);
}

TEST_F(Cameras, TrainingBattlesMayNarrowTheMap) {
  struct Case {
    const char* text;
    float maxX;
    // Null where nothing may be logged.
    const char* error;
  };
  // A text with too few or unreadable numbers is dropped as a whole, and the 10 given to SetMap
  // stays. An unknown event after the colon is merely reported: the four numbers still apply.
  const Case cases[] = {
      {"12,-12,5,-30", 12, nullptr},
      {"12,-12,5", 10, "训练场相机边界配置格式错误: 12,-12,5，应为 maxX,minX,maxZ,minZ"},
      {"12,-12,5,x", 10, "训练场相机边界配置解析失败: 12,-12,5,x，无法解析为浮点数"},
      {"12,-12,5,-30:Nonsense", 12, "训练场相机边界恢复事件配置错误: Nonsense，在 StrConstants.Events 中未找到该事件"},
      {"12,-12,5,-30:GameEnd", 12, nullptr}};
  for (const Case& c : cases) {
    const LogLines lines;
    Mover().CameraResert();
    // SetMap reads this text, so it has to be in place before that call.
    TrainingGroundManager::CurrentLayout.emplace().cameraLimitBounds = c.text;
    Mover().SetMap(10, -10, 10, -45);
    EXPECT_EQ(Mover().MapBounds().mapMaxX, c.maxX) << c.text;
    EXPECT_EQ(lines.all, c.error ? std::vector<std::string>{c.error} : std::vector<std::string>{});
  }
  // Relies on the last case, which is still in force and names GameEnd as the event that restores
  // the full map.
  EventManager::Instance().TriggerEvent(Events::GameEnd);
  EXPECT_EQ(Mover().MapBounds().mapMaxX, 10);
  EXPECT_EQ(Mover().MapBounds().mapMinZ, -45);
}

TEST_F(Cameras, ScriptedMovesOwnTheView) {
  auto& board = BattleGameSceneManager::Instance();
  board.playerMainTowerPos = {2, 0, -8};
  Mover().SetMap(10, -10, 10, -45);
  Mover().SetCameraBeginPos(20, 70);
  EXPECT_EQ(Main().orthographicSize, 20);
  Mover().DoPullInAni(true).Forget();
  Seconds(0.8);
  // Falls into the middle of the animation and must not shift where it ends: ten units behind the
  // tower at z = -8, so at -18.
  Drag({300, 0});
  Seconds(0.3);
  EXPECT_EQ(Place(), (Vec3{2, 30, -18}));
  EXPECT_EQ(Main().orthographicSize, 13);
  EXPECT_NEAR(Main().Object().Euler().x, 60, 0.01f);

  // 100 pixels from the middle are near enough, 300 are not.
  const Vec3 middle{2, 0, -18 + 30 / std::sqrt(3.f)};
  // Pixels to a unit at size 13.
  const float unit = 1110 / 13.f;
  for (const float pixels : {100.f, 300.f}) {
    Mover().FocusOnWorldPointIfFarAsync(middle + Vec3{pixels / unit, 0, 0}, 0.22f, 0.3f).Forget();
    Seconds(0.4);
    EXPECT_NEAR(Place().x, pixels < 200 ? 2 : 2 + pixels / unit, 0.001f);
  }

  // A finger that holds the board meanwhile doesn't pull it back, and drags on from there.
  Fingers({kMiddle});
  Fingers({kMiddle + Vec2{50, 0}});
  Mover().FocusOnWorldPointIfFarAsync({-3, 0, 0}, 0.22f, 0.3f).Forget();
  Seconds(0.4);
  // The camera stops ten units behind the point it was sent to.
  EXPECT_EQ(Place(), (Vec3{-3, 30, -10}));
  // One unit to the left of where the finger was held, so the camera goes one unit right, from -3
  // to -2.
  Fingers({kMiddle + Vec2{50 - unit, 0}});
  EXPECT_NEAR(Place().x, -2, 0.001f);
  Fingers({});

  // The second value is added to the tower's z of -8: "Map_09" puts the camera at 2, "Map_7" at
  // -18. Names with a letter after the number, without the prefix or without a number must work
  // too.
  for (const auto& [map, behind] :
       {std::pair{"Map_10A", 0}, {"Map_09", 10}, {"Map_7", -10}, {"15", 0}, {"Map_", -10}}) {
    board.mapType = DataModule::MapType::PolygonMap;
    board.polygonMapId = map;
    Mover().DoAnimation(22, 65);
    Seconds(0.6);
    EXPECT_EQ(Place(), (Vec3{2, 30, -8.f + float(behind)})) << map;
  }
  EXPECT_EQ(Main().orthographicSize, 22);

  // Nothing falls where nothing stands.
  EventManager::Instance().TriggerEvent(Events::EnemyMainTowerDestroyCameraShake);
  Seconds(0.1);
  const Vec3 still = Place();
  board.AddArchitecture(*SceneObject::Create("Tower"), true);
  EventManager::Instance().TriggerEvent(Events::EnemyMainTowerDestroyCameraShake);
  Seconds(0.1);
  EXPECT_NE(Place(), still);
  Seconds(0.5);
  // The shake has to end exactly where it began, or each one would shift the view a little.
  EXPECT_EQ(Place(), still);
  EventManager::Instance().TriggerEvent(Events::OnGameOver);
  // Back to the start, where the view's middle lies on the origin: 30 / √3 = 17.32.
  EXPECT_EQ(Place(), (Vec3{0, 30, -17.32f}));
  EXPECT_EQ(Main().orthographicSize, 13);

  SceneObject* hare = SceneObject::Create("Hare");
  hare->SetPosition({5, 0, 5});
  Mover().SetFollowTarget(hare, 0.1f, 0);
  Seconds(3);
  // Follows seven units behind its target: 5 - 7 = -2.
  EXPECT_NEAR(Distance(Place(), {5, 30, -2}), 0, 0.01f);
}

TEST_F(Cameras, TheCityStaysInSight) {
  engine::Panels::SetScreen(1080, 2400);
  const auto rigs =
      AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>("MainCityCameraController").Take();
  SceneObject* rig = rigs->Instantiate({0, 30, 5}, {}, Main().Object().Parent());
  auto* city = rig->Get<CameraControllerMoveBehaviour>();
  // Both behaviours would otherwise move the same camera.
  Mover().SetEnabled(false);
  Frame();
  const auto& bounds = city->MapBounds();
  // At size 13 this screen shows 13 * 1080 / 2400 = 5.85 units to each side, and 24.15 + 5.85 =
  // 30. The bounds hold the camera's centre, not the edge of what it shows.
  EXPECT_NEAR(bounds.mapMaxX, 24.15f, 0.01f);
  EXPECT_NEAR(bounds.mapMinX, -24.15f, 0.01f);
  EXPECT_NEAR(bounds.mapMaxZ, -2.33f, 0.01f);
  EXPECT_NEAR(bounds.mapMinZ, -35.31f, 0.01f);
  // The rig was placed at z = 5, beyond the bounds, and has been pulled back to the nearest edge.
  EXPECT_EQ(city->GetCameraPosition().z, bounds.mapMaxZ);
  Frame();
  EXPECT_EQ(Place(), city->GetCameraPosition());

  CoreGameManager::Gaming = false;
  Drag({-1080, 0});
  // Drags are ignored until the event below has come.
  EXPECT_EQ(Place().x, 0);
  EventManager::Instance().TriggerEvent("OnUpgradeMainTowerPanelChangeActive", true);
  // A drag over the full width is 11.7 units, so four are more than enough to reach 24.15.
  for (int i = 0; i < 4; ++i) Drag({-1080, 0});
  Frame();
  EXPECT_EQ(Place().x, bounds.mapMaxX);
  const auto pinch = [](float from, float to) {
    Fingers({{0, 500}, {from, 500}});
    Fingers({{0, 500}, {to, 500}});
    Fingers({});
  };
  pinch(1000, 1);
  pinch(1000, 1);
  EXPECT_EQ(city->GetCameraSize(), 25);
  pinch(100, 1000);
  EXPECT_EQ(city->GetCameraSize(), 6);
  city->SetCameraSize(13);
  Frame();
  EXPECT_EQ(Main().orthographicSize, 13);
  engine::Panels::SetScreen(2220, 1080);
  city->SetCameraSize(25);
  // Here the view reaches 25 * 2220 / 1080 = 51 units to each side, more than the city's 30. No
  // place keeps the edges out of sight, so the camera stays in the centre.
  EXPECT_EQ(city->GetCameraPosition().x, 0);
}

}  // namespace
