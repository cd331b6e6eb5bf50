// Buttons and the small things that layouts attach to their elements.
#include "engine/base/Clock.h"
#include "engine/platform/Desktop.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "game/presentation/UIFlyingEffect.h"
#include "game/ui/framework/ButtonExtend.h"
#include "game/ui/framework/ClickDragDetector.h"
#include "game/ui/framework/DraggableButton.h"
#include "game/ui/framework/GridLayoutMiddleCenter.h"
#include "game/ui/framework/TapGuard.h"
#include "game/ui/framework/UIEffectTools.h"
#include "game/ui/framework/UIJumpTween.h"
#include "tests/game/ui/PanelKit.h"

namespace {

using engine::SceneObject;
using engine::ToneEffect;
using engine::ToneReplica;
using engine::Vec2;
using ToolModule::UIEffectTools;

// Puts buttons, drag helpers, layouts and tweens on scene elements and checks what they have done
// after a stretch of time. A fresh canvas carries the elements; pointer events go straight into a
// component or through the event system, Seconds lets time run, and then scale, place or a counter
// is read. The waits are part of the checks, since sizes and places change gradually and an early
// look would catch them halfway. The purchase guard needs no element: a task held open stands for
// a purchase still under way.
class WidgetsTest : public kit::Panels {
 protected:
  WidgetsTest() {
    canvas = SceneObject::Create("Canvas");
    UIFramework::UIManager::InitToCanvas(*canvas, 0);
  }
  // The desktop is shared and outlives the test, while a haptic handler set by a test may hold
  // references to its locals. An empty handler takes its place before anything can call the old
  // one.
  ~WidgetsTest() override {
    engine::Desktop::Shared().playHaptic = [](engine::Haptic) {};
  }
  static SceneObject* Element(const char* name, SceneObject* parent, Vec2 position = {}) {
    SceneObject* element = SceneObject::Create(name, parent);
    element->SetRect({.position = position});
    element->Add<engine::Image>();
    return element;
  }
  static engine::PointerEvent Pointer(float x, int id = 0) { return {.id = id, .pixel = {x, 0}}; }

  SceneObject* canvas;
};

TEST_F(WidgetsTest, AButtonGivesWayAndComesBack) {
  int pulses = 0;
  engine::Desktop::Shared().playHaptic = [&](engine::Haptic) { ++pulses; };
  SceneObject* element = Element("Btn", canvas);
  auto* button = element->Add<UIModule::UIAnim::ButtonExtend>();
  std::string heard;
  button->OnPointerDownAction = [&] { heard += 'd'; };
  button->OnPointerUpAction = [&] { heard += 'u'; };

  // A press on a disabled button must leave no trace: no pulse here, and no extra 'd' in the
  // string compared at the end.
  button->SetInteractable(false);
  button->OnPointerDown({});
  button->SetInteractable(true);
  EXPECT_EQ(pulses, 0);
  button->OnPointerDown({});
  Seconds(0.2);
  EXPECT_FLOAT_EQ(element->LocalScale().x, 0.9f);
  // Pressed again on its way back, it starts from its own size.
  button->OnPointerExit({});
  button->OnPointerUp({});
  // Long enough to start growing back from 0.9, too short to arrive at 1.
  Seconds(0.05);
  button->OnPointerDown({});
  EXPECT_FLOAT_EQ(element->LocalScale().x, 1);
  button->OnPointerUp({});
  Seconds(0.3);
  // Had the second press taken the size in between for the button's own, it would come to rest
  // below 1.
  EXPECT_FLOAT_EQ(element->LocalScale().x, 1);
  // One 'd' and one 'u' for each of the two presses, although the first one saw both an exit and
  // an up.
  EXPECT_EQ(heard, "dudu");
  EXPECT_EQ(pulses, 2);
}

TEST_F(WidgetsTest, APressNearTheEdgeStaysInsideWhileTheButtonGivesWay) {
  SceneObject* element = Element("Btn", canvas);
  element->SetRect({.size = {400, 120}});
  int clicks = 0;
  element->Add<UIModule::UIAnim::ButtonExtend>()->OnClick().Add([&] { ++clicks; });
  engine::Panels::Layout();
  const auto press = [](Vec2 down, Vec2 up) {
    using engine::EventSystem;
    const auto pixel = [](Vec2 at) { return engine::Panels::WorldToPixel({at.x, at.y, 0}); };
    // Half of 400 by 120 is 200 by 60, so (197, 57) lies inside. At 0.9 the halves are 180 and 54,
    // and the same point lies outside what is drawn.
    EventSystem::Press(1, pixel(down));
    // The button must have shrunk before the finger lifts, or the release would be tested against
    // the full size anyway.
    Seconds(0.2);
    EventSystem::Move(1, pixel(up));
    EventSystem::Release(1, pixel(up));
    Seconds(0.3);
  };
  press({197, 57}, {198, 58});
  EXPECT_EQ(clicks, 1);
  // 203 is past the full half width of 200, so this release is outside even by the size at rest
  // and the count stays at 1.
  press({197, 57}, {203, 57});
  EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetsTest, AButtonMayHideItsPanel) {
  auto* panel = Element("Popup", canvas)->Add<UIFramework::UIPanel>();
  SceneObject* element = Element("CloseBtn", &panel->Object());
  auto* button = element->Add<UIModule::UIAnim::ButtonExtend>();
  button->hidesPanel = true;
  bool shown = false;
  // Notes the panel's state at the moment the handler runs; it turns true only if the panel is
  // hidden after the handlers, not before them.
  button->OnClick().Add([&] { shown = panel->IsShowing(); });
  button->SetInteractable(false);
  // A click on a disabled button must not hide the panel either.
  engine::EventSystem::Click(*element);
  EXPECT_TRUE(panel->IsShowing());
  button->SetInteractable(true);
  engine::EventSystem::Click(*element);
  EXPECT_TRUE(shown) << "its handler comes first";
  EXPECT_FALSE(panel->IsShowing());
}

TEST_F(WidgetsTest, GreyGivesBackWhatWasThere) {
  SceneObject* element = Element("Card", canvas);
  SceneObject *own = Element("Own", element), *mirror = Element("Mirror", element), *plain = Element("Plain", element);
  auto* effect = own->Add<ToneEffect>();
  effect->SetFilter(ToneEffect::Filter::Grayscale);
  effect->SetIntensity(0.2f);
  // The element's own effect starts disabled and at 0.2, so that giving back can be told from
  // merely setting it to zero.
  effect->SetEnabled(false);
  auto* replica = mirror->Add<ToneReplica>();
  replica->SetTarget(effect);

  // Asks for 1.5 and gets 1, as the amount is capped. The three children cover the cases: one with
  // an effect, one whose replica follows another effect, and one with neither, which is given a
  // replica.
  UIEffectTools::SetGrayStateChildren(element, 1.5f);
  EXPECT_FLOAT_EQ(element->Get<ToneEffect>()->Grey(), 1);
  EXPECT_FLOAT_EQ(effect->Grey(), 1);
  EXPECT_FLOAT_EQ(plain->Get<ToneReplica>()->Grey(), 1);
  EXPECT_EQ(replica->Target(), element->Get<ToneEffect>());
  // The element alone.
  UIEffectTools::SetGrayState(element, 0.5f);
  EXPECT_FLOAT_EQ(element->Get<ToneEffect>()->Grey(), 0.5f);
  // Greying the element alone first undoes what was done to the children: the effect is back at
  // 0.2 and disabled, the replica follows its old target, and the added replica shows no grey.
  EXPECT_FLOAT_EQ(effect->Intensity(), 0.2f);
  EXPECT_FALSE(effect->Enabled());
  EXPECT_EQ(replica->Target(), effect);
  EXPECT_FLOAT_EQ(plain->Get<ToneReplica>()->Grey(), 0);
  UIEffectTools::SetGrayState(element, 0);
  EXPECT_FLOAT_EQ(element->Get<ToneEffect>()->Grey(), 0);
  // Grey can be set again after it has been taken away, so clearing must not leave the element
  // unable to take it.
  UIEffectTools::SetGrayState(element, 0.7f);
  EXPECT_FLOAT_EQ(element->Get<ToneEffect>()->Grey(), 0.7f);
}

TEST_F(WidgetsTest, TapsAndDragsAreToldApart) {
  auto* detector = Element("Area", canvas)->Add<UIModule::ClickDragDetector>();
  std::string heard;
  detector->onClick.Add([&] { heard += 'c'; });
  detector->onDragStart.Add([&] { heard += 's'; });
  detector->onDragEnd.Add([&] { heard += 'e'; });
  const auto gesture = [&](float to, bool drags) {
    heard.clear();
    detector->OnPointerDown(Pointer(0));
    // Another finger lifts at the starting point in the middle of the gesture. If it were taken
    // for the first one, the distance would be 0 and the second case would hear a 'c'.
    detector->OnPointerUp(Pointer(0, 1));
    if (drags) detector->OnDrag(Pointer(to));
    detector->OnPointerUp(Pointer(to));
    return heard;
  };
  // A distance of exactly 10 is still a tap; 10.5 is not. Without a drag event such a release
  // means nothing, and with one it gives a start and an end but no click.
  EXPECT_EQ(gesture(10, false), "c");
  EXPECT_EQ(gesture(10.5f, false), "");
  EXPECT_EQ(gesture(10.5f, true), "se");

  SceneObject* floating = Element("Float", canvas, {30, 40});
  auto* draggable = floating->Add<UIModule::DraggableButton>();
  Seconds(0.1);
  // From x = 30 the nearer side is the right one; the height of 40 is kept. A point exactly in the
  // middle, x = 0, goes left.
  EXPECT_EQ(floating->RectPosition(), (Vec2{485, 40}));
  EXPECT_EQ(draggable->GetNearestEdgePosition({0, 7}), (Vec2{-485, 7}));
  SceneObject* hanging = SceneObject::Create("Hanging", canvas);
  // Here 300 counts from the parent's left edge. Read as a distance from the centre it would send
  // the button to the right, so the check below uses the world position.
  hanging->SetRect({.anchorMin = {0, 0.5f}, .anchorMax = {0, 0.5f}, .position = {300, 40}});
  hanging->Add<UIModule::DraggableButton>();
  Seconds(0.1);
  EXPECT_EQ(hanging->Position(), (engine::Vec3{-485, 40, 0})) << "wherever it is anchored";
}

TEST_F(WidgetsTest, WhatIsHiddenUnderTheFingerIsFreeAgain) {
  SceneObject* element = Element("Float", canvas);
  element->Add<UIModule::UIAnim::ButtonExtend>();
  element->Add<UIModule::DraggableButton>();
  int clicks = 0;
  element->Add<UIModule::ClickDragDetector>()->onClick.Add([&] { ++clicks; });
  Seconds(0.1);
  const Vec2 at = engine::Panels::WorldToPixel(element->Position());
  engine::EventSystem::Press(0, at);
  engine::EventSystem::Move(0, at + Vec2{-40, 0});
  element->SetActive(false);
  // The finger lifts while the element is hidden, so a press or drag cannot count on this release
  // to end it.
  engine::EventSystem::Release(0, at);
  element->SetActive(true);
  Seconds(0.2);
  EXPECT_FLOAT_EQ(element->LocalScale().x, 1);
  EXPECT_TRUE(engine::PanelProbe::Tap("Float"));
  // The broken-off drag counts for nothing; the one click is the tap after the element is back.
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(element->Get<engine::Button>()->CanPress());
}

TEST_F(WidgetsTest, RowsAreCentredEachForItself) {
  SceneObject* group = Element("Group", canvas);
  std::vector<SceneObject*> items;
  for (int i = 0; i < 7; ++i) items.push_back(Element("Item", group));
  // A hidden item takes no cell. Six remain: four in the first row from -150 to 150, then two in
  // the second, centred at -50 and 50 instead of starting under -150.
  items[0]->SetActive(false);
  group->Add<ToolModule::UI::GridLayoutMiddleCenter>()->Arrange();
  EXPECT_EQ(items[1]->RectPosition(), (Vec2{-150, 0}));
  EXPECT_EQ(items[5]->RectPosition(), (Vec2{-50, -100}));
  EXPECT_EQ(items[6]->RectPosition(), (Vec2{50, -100}));
}

TEST_F(WidgetsTest, MovesOnTheirOwn) {
  SceneObject* hopping = Element("Hop", canvas, {0, 50});
  hopping->Add<UIModule::UIJumpTween>();
  Seconds(2.3);
  EXPECT_NEAR(hopping->RectPosition().y, 130, 10);
  Seconds(1.5);
  EXPECT_FLOAT_EQ(hopping->RectPosition().y, 50);
  EXPECT_FLOAT_EQ(hopping->LocalScale().y, 1);

  SceneObject *flying = Element("Fly", canvas), *target = Element("Target", canvas, {200, 100});
  int arrived = 0;
  // Game time stands still, yet the flight goes on: halfway to x = 200 at about 0.3 seconds, and
  // there by 0.7 with its callback called once.
  engine::Clock::SetTimeScale(0);
  flying->Add<ToolModule::UIFlyingEffect>()->Init({0, 0}, *target, *canvas, 0, [&] { ++arrived; });
  Seconds(0.3);
  EXPECT_NEAR(flying->RectPosition().x, 100, 10);
  Seconds(0.4);
  EXPECT_EQ(flying->RectPosition(), (Vec2{200, 100}));
  EXPECT_EQ(arrived, 1);
}

struct Shop : engine::Tracked {
  engine::Task<> Buy() {
    ++bought;
    co_await engine::Until([this] { return answered; });
  }
  bool Tap() {
    // Gives back whether the guard let the tap through; a refused one does not start Buy, so
    // bought counts only purchases begun.
    return buying.Run([this] { return Buy(); });
  }
  UIFramework::TapGuard buying;
  int bought = 0;
  bool answered = false;
};

TEST_F(WidgetsTest, AGuardLetsOnePurchaseThroughAtATime) {
  Shop shop;
  EXPECT_TRUE(shop.Tap());
  EXPECT_FALSE(shop.Tap());
  shop.answered = true;
  // The waiting purchase needs time to run on and notice the answer before the guard opens.
  Seconds(0.1);
  EXPECT_TRUE(shop.Tap());
  EXPECT_TRUE(shop.Tap()) << "answered at once, it is free again";
  // One held open, one refused, then two that end at once: 1 + 0 + 1 + 1.
  EXPECT_EQ(shop.bought, 3);
}

}  // namespace
