/*
 * Turns raw input into calls on the handlers of panel elements. A press looks up the topmost
 * element and notes which objects at or above it take presses, clicks and drags; later moves and
 * the release go to those noted objects, found again by the touch's id. Release and Cancel both
 * end a touch, but only Release can click. The wheel keeps no such record and asks the handlers
 * upwards from the pointer until one takes it, while text and keys go to the focused input field.
 */
#include "engine/ui/EventSystem.h"

#include <map>

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Panels.h"

namespace engine {
namespace {

// Further than this, in units, a press becomes a drag.
constexpr float kDragDistance = 12;
// Units for one step of the wheel.
constexpr float kWheelStep = 140;

// What a finger that is down has hit. The three targets are fixed at the press and may be
// different objects: a button inside a scrolling list can be pressed while the list is dragged.
// Cleared targets are simply not told any more.
struct Touch {
  PointerEvent event;
  Ref<SceneObject> pressed, clicked, dragged;
  bool dragging = false, inside = true;
};

struct State {
  std::map<int, Touch> touches;
  Vec2 lastPixel;
};

State& Shared() {
  // Made at first use and never deleted, so it does not depend on the order in which static
  // objects are made or destroyed.
  static auto* state = new State;
  return *state;
}

// The object, from here upwards, whose components handle it.
template <class Handler>
SceneObject* HandlerAbove(SceneObject* object) {
  for (; object; object = object->Parent()) {
    for (Component* component : object->Components()) {
      if (component->Alive() && component->ActiveAndEnabled() && dynamic_cast<Handler*>(component)) return object;
    }
  }
  return nullptr;
}

// Calls every component of the object that is a Handler. The references are gathered first and
// each is tested again before its call, because a handler may add, remove or destroy components
// while the others still wait.
template <class Handler, class Call>
void Tell(const Ref<SceneObject>& object, Call call, bool inactiveToo = false) {
  if (!object) return;
  std::vector<Ref<Component>> components;
  for (Component* component : object->Components()) {
    if (component->Alive() && (inactiveToo || component->ActiveAndEnabled())) components.emplace_back(component);
  }
  for (const Ref<Component>& component : components) {
    if (auto* handler = component ? dynamic_cast<Handler*>(component.Get()) : nullptr) call(*handler);
  }
}

// What has begun also ends for those that have been hidden or switched off meanwhile.
void TellReleased(const Ref<SceneObject>& object, const PointerEvent& event) {
  Tell<PressHandler>(
      object, [&](PressHandler& handler) { handler.OnPointerUp(event); }, true);
}
void TellDragEnded(const Touch& touch) {
  if (!touch.dragging) return;
  Tell<DragHandler>(
      touch.dragged, [&](DragHandler& handler) { handler.OnEndDrag(touch.event); }, true);
}

SceneObject* Topmost(Vec2 pixel, Canvas** canvas = nullptr) {
  const std::vector<Panels::Hit> hits = Panels::HitsAt(pixel);
  if (hits.empty()) return nullptr;
  if (canvas) *canvas = hits[0].canvas;
  return hits[0].element;
}

// Beside a page it is the page that is meant: the point at the same height in its middle.
Vec2 InPage(const PointerEvent& pointer) {
  if (!pointer.canvas) return pointer.pixel;
  const SceneObject& canvas = pointer.canvas->Object();
  const std::optional<Vec2> point = Panels::PixelToLocal(canvas, pointer.pixel);
  const Rect page = canvas.Room();
  // On a page from -360 to 360, a point at 500 is moved to 0 at the same height, while one at 300
  // stays as it is.
  if (!point || (point->x >= page.x && point->x <= page.Max().x)) return pointer.pixel;
  return Panels::ToPixels(canvas).Point({page.Centre().x, point->y});
}

void Update(Touch& touch, Vec2 pixel) {
  touch.event.delta = pixel - touch.event.pixel;
  touch.event.pixel = pixel;
  touch.event.world = Panels::PixelToWorld(pixel);
  Shared().lastPixel = pixel;
}

}  // namespace

void EventSystem::TakeInput() {
  // Goes through a copy, so that handlers which cause changes to the input's own list do not
  // disturb the loop. The edits below are copied for the same reason.
  for (const Input::Touch& touch : std::vector(Input::Touches().begin(), Input::Touches().end())) {
    switch (touch.phase) {
      case Input::Phase::Began:
        Press(touch.finger, touch.position);
        break;
      case Input::Phase::Moved:
        Move(touch.finger, touch.position);
        break;
      case Input::Phase::Ended:
        Release(touch.finger, touch.position);
        break;
      case Input::Phase::Cancelled:
        Cancel(touch.finger);
        break;
      case Input::Phase::Resting:
        break;
    }
  }
  // A turn upwards shows what lies above, so the content goes down.
  const Vec2 wheel = Input::Wheel() * -kWheelStep;
  // Taken from the input only if a panel was there; otherwise it stays for others to read.
  if (wheel != Vec2{} && Wheel(Input::PointerPosition(), wheel)) Input::TakeWheel();
  for (const Input::Edit& edit : std::vector(Input::Edits().begin(), Input::Edits().end())) {
    // An edit without a key is text. The first one that finds no focused field ends the loop, as a
    // key may have taken the focus away.
    if (edit.key == Key::None ? !Type(edit.text) : !Press(edit.key)) break;
  }
  if (InputField* field = InputField::Focused()) field->Compose(Input::Composing());
}

bool EventSystem::Press(int id, Vec2 pixel) {
  // An earlier touch with the same id is ended first, so its handlers still get their release.
  Cancel(id);
  Touch touch;
  Update(touch, pixel);
  // Update measured from the pixel of a fresh event, which is no movement of the finger.
  touch.event.delta = {};
  touch.event.id = id;
  touch.event.pressPixel = pixel;
  SceneObject* hit = Topmost(pixel, &touch.event.canvas);
  touch.event.element = hit;
  InputField::BlurUnless(hit);
  touch.clicked = HandlerAbove<ClickHandler>(hit);
  touch.pressed = HandlerAbove<PressHandler>(hit);
  touch.dragged = HandlerAbove<DragHandler>(hit);
  // Stored before anyone is told, so a handler can already find or cancel this touch.
  Shared().touches[id] = touch;
  Tell<PressHandler>(touch.pressed, [&](PressHandler& handler) { handler.OnPointerDown(touch.event); });
  return hit != nullptr;
}

void EventSystem::Move(int id, Vec2 pixel) {
  const auto found = Shared().touches.find(id);
  if (found == Shared().touches.end()) return;
  Touch& touch = found->second;
  Update(touch, pixel);
  const PointerEvent event = touch.event;
  const Ref<SceneObject> pressed = touch.pressed, dragged = touch.dragged;
  // The distance counts from the press, not from the last move, and is scaled to the screen: at 2
  // pixels per unit the finger must go further than 24 pixels.
  if (!touch.dragging && dragged && Distance(pixel, event.pressPixel) > kDragDistance * Panels::PixelsPerUnit()) {
    touch.dragging = true;
    // A drag by another object takes the press over: the pressed one is released and can no longer
    // be clicked. An object that handles both keeps its press, and may get a click at the end as
    // well.
    if (pressed != dragged) {
      touch.pressed = touch.clicked = nullptr;
      TellReleased(pressed, event);
    }
    Tell<DragHandler>(dragged, [&](DragHandler& handler) { handler.OnBeginDrag(event); });
  }
  if (touch.dragging) Tell<DragHandler>(dragged, [&](DragHandler& handler) { handler.OnDrag(event); });
  if (touch.pressed) {
    const SceneObject* over = Topmost(pixel);
    const bool inside = over && (touch.pressed == over || over->IsBelow(*touch.pressed));
    // Told only on the way from inside to outside; coming back sets the flag again, so a second
    // exit is told too.
    if (touch.inside && !inside)
      Tell<PressHandler>(pressed, [&](PressHandler& handler) { handler.OnPointerExit(event); });
    touch.inside = inside;
  }
}

void EventSystem::Release(int id, Vec2 pixel) {
  const auto found = Shared().touches.find(id);
  if (found == Shared().touches.end()) return;
  Update(found->second, pixel);
  // Copied and erased before the calls, so a handler that asks for this id finds no touch, and the
  // events stay valid whatever happens to the map.
  const Touch touch = found->second;
  Shared().touches.erase(found);
  TellReleased(touch.pressed, touch.event);
  // The finger must come up over something that leads to the same click handler as at the press;
  // another child of the same button will do. The order is release, click, end of drag.
  if (touch.clicked && touch.clicked == HandlerAbove<ClickHandler>(Topmost(pixel))) {
    Tell<ClickHandler>(touch.clicked, [&](ClickHandler& handler) { handler.OnPointerClick(touch.event); });
  }
  TellDragEnded(touch);
}

void EventSystem::Cancel(int id) {
  const auto found = Shared().touches.find(id);
  if (found == Shared().touches.end()) return;
  const Touch touch = found->second;
  Shared().touches.erase(found);
  TellReleased(touch.pressed, touch.event);
  TellDragEnded(touch);
}

bool EventSystem::Wheel(Vec2 pixel, Vec2 amount) {
  PointerEvent event;
  event.pixel = event.pressPixel = pixel;
  event.world = Panels::PixelToWorld(pixel);
  event.element = Topmost(pixel, &event.canvas);
  // First what lies under the pointer, then what the page shows at that height, for a pointer in
  // the margin.
  SceneObject* const places[] = {event.element, Topmost(InPage(event))};
  // A plain wheel also moves what only runs sideways, unless something above runs the wheel's way.
  for (const Vec2 way : {amount, Vec2{-amount.y, 0}}) {
    for (SceneObject* place : places) {
      for (SceneObject* object = HandlerAbove<WheelHandler>(place); object;
           object = HandlerAbove<WheelHandler>(object->Parent())) {
        bool taken = false;
        Tell<WheelHandler>(object, [&](WheelHandler& handler) { taken |= handler.OnWheel(event, way); });
        if (taken) return true;
      }
    }
  }
  return event.element != nullptr;
}

// True if a field had the focus, whatever it made of the text.
bool EventSystem::Type(std::string_view text) {
  InputField* field = InputField::Focused();
  if (field) field->Type(text);
  return field;
}
bool EventSystem::Press(Key key) {
  InputField* field = InputField::Focused();
  if (field) field->Press(key);
  return field;
}

bool EventSystem::Click(SceneObject& element) {
  // No press or release is told, and whether something covers the element does not matter.
  const Ref<SceneObject> object = HandlerAbove<ClickHandler>(&element);
  PointerEvent event;
  event.element = &element;
  event.world = element.Position();
  event.pixel = event.pressPixel = Panels::WorldToPixel(event.world);
  Tell<ClickHandler>(object, [&](ClickHandler& handler) { handler.OnPointerClick(event); });
  return object != nullptr;
}

Vec2 EventSystem::LastPixel() {
  return Shared().lastPixel;
}

bool EventSystem::IsOverPanel(Vec2 pixel) {
  return Topmost(pixel) != nullptr;
}
bool EventSystem::IsOverPanel(int id) {
  const auto found = Shared().touches.find(id);
  return found != Shared().touches.end() && Topmost(found->second.event.pixel) != nullptr;
}

}  // namespace engine
