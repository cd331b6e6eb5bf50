/*
 * Places a bubble above or below an element, points its arrow there and scales it in and out.
 * ShowPropDetails sets the texts, places the bubble and grows it; a tap on the touch layer shrinks
 * it, and Closed then passes the tap on to what lay beneath. _isShowing holds from the start of
 * the growing to the end of the shrinking, and while _bubbleTweener is active both showing and
 * closing return at once.
 */
#include "game/ui/framework/PropDetailsPanel.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/tween/SceneTweens.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"
#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, PropDetailsPanel);

namespace UIModule {

using engine::SceneObject;
using engine::Vec2;

namespace {

constexpr float AnimDuration = 0.2f;
// From the screen's edges; between bubble and element; between arrow and the bubble's sides; into the bubble.
constexpr float EdgePadding = 20, OffsetDistance = 8, ArrowPadding = 8, ArrowOffsetY = 4.5f;

// Of two limits that leave no room the lower one counts.
float Within(float value, float low, float high) {
  // With low 30 and high 10, a value of 50 gives max(30, 10) = 30; std::clamp is undefined for
  // such limits.
  return value < low ? low : std::max(low, std::min(value, high));
}

}  // namespace

engine::Task<> PropDetailsPanel::Show(PanelArgs args) {
  co_await PropDetailsPanelComponents::Show(args);
  ObjectTouchBack()->SetActive(false);
  _isShowing = false;
}

void PropDetailsPanel::ShowPropDetails(const SceneObject& target, std::string_view propName, std::string_view hint) {
  if (_bubbleTweener.IsActive()) return;
  LabelName()->SetText(propName);
  LabelHint()->SetText(hint);
  ObjectTouchBack()->SetActive(true);
  CalculateAndSetBubblePosition(target);
  if (_isShowing) return;
  _isShowing = true;
  ObjectBubble()->SetLocalScale(0);
  _bubbleTweener = engine::ScaleTo(ObjectBubble(), 1, AnimDuration).SetEase(engine::Ease::OutBack);
}

void PropDetailsPanel::CalculateAndSetBubblePosition(const SceneObject& target) {
  SceneObject& bubble = *ObjectBubble();
  // Closing leaves the scale at 0, at which the arrow's place could not be worked out in the
  // bubble's own space.
  bubble.SetLocalScale(1);
  // Done now, so that the size read below fits the texts just set.
  engine::Panels::Layout();
  const auto corners = target.WorldCorners();
  const float low = Object().ToLocal(corners[0]).y, high = Object().ToLocal(corners[2]).y;
  const float top = std::max(low, high), bottom = std::min(low, high);
  const engine::Rect canvas = Object().LocalRect();
  const Vec2 least = canvas.Min() + Vec2{EdgePadding, EdgePadding},
             most = canvas.Max() - Vec2{EdgePadding, EdgePadding};
  const Vec2 size = bubble.RectSize(), pivot = bubble.Rect()->pivot;

  // Above comes first, then below; if neither has room it goes above and Within pushes it back
  // inside. With most.y 500, top 450 and height 60, 450 + 8 + 60 = 518 is too high; with bottom
  // 400, the lower edge at 332 fits if least.y is no more than that.
  const bool above = top + OffsetDistance + size.y <= most.y;
  const bool below = !above && bottom - OffsetDistance - size.y >= least.y;
  // Goes from the wanted edge to the pivot: below a bottom of 400, height 60 and pivot 0.5 give
  // 400 - 8 - 30 = 362, which puts the bubble's upper edge at 392.
  const float y = below ? bottom - OffsetDistance - size.y * (1 - pivot.y) : top + OffsetDistance + size.y * pivot.y;
  const float x = Object().ToLocal(target.Position()).x;
  bubble.SetRectPosition({Within(x, least.x + size.x * pivot.x, most.x - size.x * (1 - pivot.x)),
                          Within(y, least.y + size.y * pivot.y, most.y - size.y * (1 - pivot.y))});
  UpdateArrowPosition(target.Position(), below);
}

void PropDetailsPanel::UpdateArrowPosition(engine::Vec3 targetPosition, bool placedBelow) {
  SceneObject& arrow = *ObjectArrows();
  const engine::Rect bubble = ObjectBubble()->LocalRect();
  // Keeps the arrow off the corners: 20 wide, it needs 8 + 10 = 18, so in a bubble from -100 to
  // 100 its x stays within -82 and 82.
  const float margin = ArrowPadding + arrow.RectSize().x / 2;
  const float x = Within(ObjectBubble()->ToLocal(targetPosition).x, bubble.Min().x + margin, bubble.Max().x - margin);
  engine::UiRect rect = *arrow.Rect();
  // Sits on the edge that faces the element: the top one, flipped, when the bubble is below, else
  // the bottom one.
  rect.anchorMin = rect.anchorMax = {0.5f, placedBelow ? 1.f : 0.f};
  rect.position = {x, placedBelow ? -ArrowOffsetY : ArrowOffsetY};
  arrow.SetRect(rect);
  arrow.SetLocalScale({1, placedBelow ? -1.f : 1.f, 1});
}

void PropDetailsPanel::OnButtonExtendTouchBackClicked() {
  PropDetailsPanelComponents::OnButtonExtendTouchBackClicked();
  if (_bubbleTweener.IsActive() || !_isShowing) return;
  const Vec2 pixel = engine::EventSystem::LastPixel();
  // A key closes it and touches nothing.
  const bool isTap = !engine::Input::KeyPressed(engine::Key::Escape);
  // Looked up before the shrinking, for Closed to compare with what is there afterwards; null for
  // a key, so that nothing is pressed.
  const engine::Ref<SceneObject> under = isTap ? Under(pixel) : nullptr;
  _bubbleTweener = engine::ScaleTo(ObjectBubble(), 0, AnimDuration).SetEase(engine::Ease::InBack);
  _bubbleTweener.SetOwner(this).OnComplete([=, this] { Closed(pixel, under); });
}

void PropDetailsPanel::Closed(Vec2 pixel, const engine::Ref<SceneObject>& under) {
  ObjectTouchBack()->SetActive(false);
  _isShowing = false;
  // All state is reset before the press below, since that may lead to ShowPropDetails, which
  // returns while a tween is active.
  _bubbleTweener = {};
  // Something else may have come up there meanwhile.
  if (!under || !(under == Under(pixel))) return;
  constexpr int kFinger = -1;
  engine::EventSystem::Press(kFinger, pixel);
  engine::EventSystem::Release(kFinger, pixel);
}

SceneObject* PropDetailsPanel::Under(Vec2 pixel) const {
  for (const engine::Panels::Hit& hit : engine::Panels::HitsAt(pixel)) {
    // Passes over the panel and its own parts.
    if (hit.element != &Object() && !hit.element->IsBelow(Object())) return hit.element;
  }
  return nullptr;
}

}  // namespace UIModule
