/*
 * Turns a step's targets into rectangles in panel space, tests taps against them and passes taps
 * on. Elements are looked up by path and measured by their corners, while world places are
 * projected through the main camera as a box. A scene object borrows that second way by building a
 * world place from its current position for each question. Nothing measured is kept between calls,
 * so moving targets and a moving camera are followed.
 */
#include "game/meta/loop/TutorialPoints.h"

#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Panels.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/framework/UIManager.h"

namespace Wayfinch {

using engine::Panels;
using engine::Rect;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

namespace {

// None for what lies outside of the screen, where no finger comes.
std::optional<Rect> OnScreen(Rect area) {
  const Vec2 screen = Panels::ScreenSize(), centre = area.Centre();
  // Judged by the centre alone: on a screen 1000 wide, a centre at x 500 still counts and one at
  // 501 does not, however far the area itself reaches.
  if (std::abs(centre.x) > screen.x / 2 || std::abs(centre.y) > screen.y / 2) return std::nullopt;
  return area;
}

std::optional<Vec2> ToPanels(Vec3 world) {
  const auto* camera = GameModule::CameraManager::Instance().MainCamera();
  if (!camera) return std::nullopt;
  const Vec3 pixel = camera->WorldToScreenPoint(world);
  const Vec3 place = Panels::PixelToWorld({pixel.x, pixel.y});
  return Vec2{place.x, place.y};
}

}  // namespace

// --- An element

SceneObject* TutorialPointRectTransInfo::Element() const {
  // Searched for only while the reference is empty. A hidden element stays remembered and is
  // merely reported as null until it is active again.
  if (!_rectTrans) _rectTrans = UIFramework::UIManager::Instance().FindRectTrans(_path);
  return _rectTrans && _rectTrans->Rect() && _rectTrans->ActiveInTree() ? _rectTrans.Get() : nullptr;
}

std::optional<Rect> TutorialPointRectTransInfo::Area() const {
  const SceneObject* element = Element();
  if (!element) return std::nullopt;
  const auto corners = element->WorldCorners();
  constexpr float kRim = 2;
  // The rim adds one unit on each side: corners at 10 and 110 give x 9 and width 102. Taps are
  // tested against the element itself, without the rim.
  return OnScreen({corners[0].x - kRim / 2, corners[0].y - kRim / 2, corners[2].x - corners[0].x + kRim,
                   corners[2].y - corners[0].y + kRim});
}

bool TutorialPointRectTransInfo::IsClickedInRange(Vec2 place) const {
  const SceneObject* element = Element();
  return element && Panels::Contains(*element, Panels::WorldToPixel({place.x, place.y, 0}));
}

void TutorialPointRectTransInfo::OnClick() {
  SceneObject* element = Element();
  if (!element) return;
  const auto* button = element->GetBelow<engine::Button>();
  // Without a button at or below the element, the element itself gets the click.
  engine::EventSystem::Click(button ? button->Object() : *element);
}

// --- A place

std::optional<Rect> TutorialPointWorldPosInfo::Seen() const {
  const auto low = ToPanels(_worldPos - _halfSize), high = ToPanels(_worldPos + _halfSize);
  if (!low || !high) return std::nullopt;
  return Rect{low->x, low->y, high->x - low->x, high->y - low->y};
}

std::optional<Rect> TutorialPointWorldPosInfo::Area() const {
  const auto seen = Seen();
  const auto centre = ToPanels(_worldPos);
  if (!seen || !centre) return std::nullopt;
  // The box reaches over the neighbours; what is shown is the thing itself.
  const Vec2 size{seen->width / 2, seen->height / 2};
  // A box seen as 80 by 60 is shown as 40 by 30 around the projected centre, while taps count in
  // the full 80 by 60.
  return OnScreen({centre->x - size.x / 2, centre->y - size.y / 2, size.x, size.y});
}

bool TutorialPointWorldPosInfo::IsClickedInRange(Vec2 place) const {
  // Asked before the camera is needed, so a point without size takes taps even when nothing can be
  // projected.
  if (IsClickAnywhere()) return true;
  const auto seen = Seen();
  return seen && place.x > seen->x && place.x < seen->x + seen->width && place.y > seen->y &&
         place.y < seen->y + seen->height;
}

// --- An object

std::optional<Rect> TutorialPointTransInfo::Area() const {
  return _trans ? Now().Area() : std::nullopt;
}
bool TutorialPointTransInfo::IsClickedInRange(Vec2 place) const {
  return _trans && Now().IsClickedInRange(place);
}
std::optional<Vec3> TutorialPointTransInfo::TryGetWorldFocusPoint() const {
  return _trans ? std::optional(_trans->Position()) : std::nullopt;
}

ITutorialClick* TutorialPointTransInfo::Taker() const {
  if (!_trans) return nullptr;
  for (engine::Component* component : _trans->Components()) {
    // Alive is asked before the cast, so a dead component is passed over. The first live one that
    // takes taps wins.
    if (auto* click = component->Alive() ? dynamic_cast<ITutorialClick*>(component) : nullptr) return click;
  }
  return nullptr;
}

void TutorialPointTransInfo::OnClick() {
  if (ITutorialClick* taker = Taker()) taker->OnTutorialClick();
}

}  // namespace Wayfinch
