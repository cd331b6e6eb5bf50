/*
 * Checks late in the frame whether an offer's element can be seen, and reports its product and
 * placement once it can. Track puts the component on the element and SetProductId names the offer;
 * OnLateTick then asks again until Report has gone through. _reported ends the checks until
 * another offer is set or the component is enabled anew.
 */
#include "game/ui/shop/OfferShownTracker.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollRect.h"
#include "game/meta/reports/ReportEventsManager.h"

namespace UIModule {

using engine::Panels;
using engine::SceneObject;

// Least seconds between two reports.
static constexpr double kReportInterval = 1;

void OfferShownTracker::Track(SceneObject* element, std::string_view productId, std::string_view placement) {
  if (element && !productId.empty()) element->GetOrAdd<OfferShownTracker>()->SetProductId(productId, placement);
}

void OfferShownTracker::SetProductId(std::string_view productId, std::string_view placement) {
  // A cell filled again with the same offer is no new showing, so _reported must stay as it is.
  if (productId == _productId && placement == _placement) return;
  _productId = productId;
  _placement = placement;
  _reported = false;
}

static engine::Vec2 CentreOf(const SceneObject& element) {
  return Panels::ToPixels(element).Point(element.LocalRect().Centre());
}

static const engine::ScrollRect* ListOf(const SceneObject& element) {
  // The search begins with the element itself, and the nearest list wins.
  for (const SceneObject* above = &element; above; above = above->Parent()) {
    if (const auto* list = above->Get<engine::ScrollRect>()) return list;
  }
  return nullptr;
}

bool OfferShownTracker::IsVisible() const {
  if (!Object().Rect() || !Object().ActiveInTree() || !engine::Canvas::RootOf(Object())) return false;
  const engine::Vec2 centre = CentreOf(Object()), screen = Panels::ScreenPixels();
  // The far edges are outside: on a screen 1080 wide, x counts from 0 to just below 1080.
  if (centre.x < 0 || centre.y < 0 || centre.x >= screen.x || centre.y >= screen.y) return false;
  const engine::ScrollRect* list = ListOf(Object());
  return !list || !list->Viewport() || Panels::Contains(*list->Viewport(), centre);
}

void OfferShownTracker::OnLateTick() {
  if (_reported || _productId.empty()) return;
  // What was shown in this frame has no place before.
  Panels::Layout();
  if (IsVisible()) Report();
}

void OfferShownTracker::Report() {
  const double now = engine::Clock::RealTime();
  // A report that comes too soon is put off, not lost: _reported stays false and the next late
  // tick tries again. After one at 10.0, another offer seen at 10.4 waits until 11.0.
  if (now - _lastReportTime < kReportInterval) return;
  _reported = true;
  _lastReportTime = now;
  SDKModule::ReportEventsManager::Instance().TrackOfferShown(_productId, _placement);
}

}  // namespace UIModule
