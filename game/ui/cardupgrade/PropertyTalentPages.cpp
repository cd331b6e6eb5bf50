/*
 * Settles a scroll view on one of two pages, with x running from 0 at the first page to 1 at the
 * second. The start of a drag stops the running tween, the late tick calls onPage when the view
 * crosses the middle, and the end of the drag picks a page and snaps to it.
 */
#include "game/ui/cardupgrade/PropertyTalentPages.h"

#include "engine/ui/ScrollRect.h"

namespace UIModule {

engine::ScrollRect& PropertyTalentPages::View() const {
  return *Object().Get<engine::ScrollRect>();
}

bool PropertyTalentPages::LiesOnPropertyPage() const {
  return View().Position().x <= 0.5f;
}

void PropertyTalentPages::SnapPropertyTalentPage(bool showPropertyPage, bool immediate) {
  // The old tween and the view's own glide would otherwise go on pulling against the new target.
  snap_.Kill();
  View().Stop();
  isDragged_ = false;
  showsPropertyPage_ = showPropertyPage;
  const float end = showPropertyPage ? 0 : 1;
  if (immediate) {
    View().SetPosition({end, 1});
  } else {
    snap_ = engine::Tween::To(&View(), engine::ScrollRect::kPosition, {end, 1}, PropertyTalentPageSnapDuration);
    snap_.SetEase(engine::Ease::OutCubic).SetOwner(this);
  }
  onPage(showPropertyPage);
}

void PropertyTalentPages::OnLateTick() {
  if (isDragged_ && LiesOnPropertyPage() != showsPropertyPage_) {
    showsPropertyPage_ = !showsPropertyPage_;
    onPage(showsPropertyPage_);
  }
  // When the window changes its shape, the pages do too.
  const float width = Object().RectSize().x;
  // width_ starts at 0, so the first tick with a real width snaps as well, which also calls
  // onPage.
  if (width == width_) return;
  width_ = width;
  SnapPropertyTalentPage(showsPropertyPage_, true);
}

void PropertyTalentPages::OnBeginDrag(const engine::PointerEvent& pointer) {
  snap_.Kill();
  isDragged_ = true;
  wasOnPropertyPage_ = LiesOnPropertyPage();
}

void PropertyTalentPages::OnEndDrag(const engine::PointerEvent& pointer) {
  const float turns = PropertyTalentPageSwitchNormalizedThreshold;
  // With a threshold of 0.25, a drag from the first page falls back to it below 0.25, and one from
  // the second page turns to the first below 0.75.
  SnapPropertyTalentPage(View().Position().x < (wasOnPropertyPage_ ? turns : 1 - turns), false);
}

}  // namespace UIModule
