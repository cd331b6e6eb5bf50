/*
 * Holds the view to page_, the page that ought to be shown, which lies at page_ / 4 of the scroll
 * range. JumpToPage changes it; a drag merely asks for a neighbour through OnDragPageSelected and
 * leaves page_ alone until JumpToPage answers. When no tween or pointer is at work, the late tick
 * slides a view that is off its place back to page_.
 */
#include "game/ui/lobby/MeatScrollRectPageController.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/ui/ScrollRect.h"
#include "game/core/constants/ConfigIds.h"

namespace UIModule {

namespace {

// The least part of the whole way that turns a page.
constexpr float kSnapThreshold = 0.04f;
constexpr float kSnapDuration = 0.6f;
constexpr int kBattlePage = 2;
constexpr float kLastPage = MeatScrollRectPageController::FixedPageCount - 1;
using StrConstants::MetaIds;
// A name's place here is its page number, so the order must match the pages from left to right and
// kBattlePage must point at the battle's entry.
constexpr std::string_view kPageNames[] = {MetaIds::Shop, MetaIds::Card, MetaIds::Battle, MetaIds::MainTower,
                                           MetaIds::Ranks};

int Clamp(int page) {
  return std::clamp(page, 0, static_cast<int>(kLastPage));
}

}  // namespace

void MeatScrollRectPageController::OnCreated() {
  scrollRect = Object().Get<engine::ScrollRect>();
  if (!scrollRect) {
    engine::Log::Error("MeatScrollRectPageController 必须挂在含有 ScrollRect 的对象上！");
    return;
  }
  scrollRect->SetInertia(false);
  scrollRect->SetElastic(false);
  scrollRect->OnChange().Add(this, &MeatScrollRectPageController::OnScrollChanged);
}

// When the window changes its shape, the pages do too.
void MeatScrollRectPageController::OnLateTick() {
  if (!scrollRect) return;
  // However a touch has ended, a whole page stands there: the one whose tab is marked.
  constexpr float kOff = 0.001f;
  // The small tolerance keeps rounding errors from starting a new slide at every tick.
  if (!moveTween.IsActive() && !engine::Input::PointerHeld() && !engine::Input::PointerPressed() &&
      std::abs(scrollRect->Position().x - static_cast<float>(page_) / kLastPage) > kOff) {
    SnapToPage(page_, true);
  }
  const float width = Object().RectSize().x;
  // width_ begins at 0, so the first tick with a real width also places the page and reports its
  // progress.
  if (width == width_) return;
  width_ = width;
  moveTween.Kill();
  MoveTo(static_cast<float>(page_) / kLastPage);
}

void MeatScrollRectPageController::OnBeginDrag(const engine::PointerEvent& pointer) {
  moveTween.Kill();
  dragStartPosition = scrollRect->Position().x;
  // Also while it still slides there.
  dragStartPageIndex = page_;
}

void MeatScrollRectPageController::HandlePageSnap() {
  const float moved = scrollRect->Position().x - dragStartPosition;
  // One page is 0.25 of the way, so the threshold is about a sixth of a page. From page 2 at 0.5,
  // letting go at 0.55 asks for page 3, while 0.53 slides back.
  const int step = std::abs(moved) <= kSnapThreshold ? 0 : moved > 0 ? 1 : -1;
  const int target = Clamp(dragStartPageIndex + step);
  if (target == dragStartPageIndex) return SnapToPage(target, true);
  OnDragPageSelected(std::string(kPageNames[target]));
}

void MeatScrollRectPageController::JumpToPage(std::string_view pageName, bool playAnim) {
  moveTween.Kill();
  const auto* page = std::find(std::begin(kPageNames), std::end(kPageNames), pageName);
  // An unknown name leaves page_ as it was; the running slide has been stopped by then, and the
  // late tick takes it up again.
  if (page == std::end(kPageNames)) {
    engine::Log::Error("MeatScrollRectPageController 未找到页签: " + std::string(pageName));
    return;
  }
  SnapToPage(static_cast<int>(page - kPageNames), playAnim);
}

void MeatScrollRectPageController::SnapToPage(int index, bool playAnim) {
  moveTween.Kill();
  page_ = index;
  const float end = static_cast<float>(index) / kLastPage;
  // Setting the position at once is kept for the battle's page; for others playAnim = false still
  // slides.
  if (index == kBattlePage && !playAnim) return MoveTo(end);
  moveTween = engine::Tween::To(scrollRect.Get(), engine::ScrollRect::kPosition, {end, 1}, kSnapDuration);
  moveTween.SetEase(engine::Ease::OutCubic).SetOwner(this);
}

void MeatScrollRectPageController::MoveTo(float position) {
  scrollRect->SetPosition({position, 1});
  OnScrollChanged();
}

void MeatScrollRectPageController::OnScrollChanged() {
  OnPageProgressChanged(std::clamp(scrollRect->Position().x * kLastPage, 0.f, kLastPage));
}

}  // namespace UIModule
