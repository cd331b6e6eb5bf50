/*
 * Derives the places of tabs, dividers and marking field from one number, the progress in pages.
 * Scrolling and marking both end in UpdateByProgress, which spreads the tabs over the bar, pushes
 * them away from the focus and sets the field between the two nearest. The mark is kept as an id
 * and looked up again when tabs are set, so it may be given before there are any.
 */
#include "game/ui/lobby/MetaSwitchBottomLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Number.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Layouts.h"

namespace UIModule {

using engine::SceneObject;

namespace {

// A progress between two pages: the one on the left, the one on the right, and how far it is between them.
struct Between {
  // With five tabs, 2.25 gives left 2, right 3 and part 0.25; at 4 both sides are 4 and part is 0.
  // The count must be at least 1, or the clamp's upper bound falls below its lower one.
  Between(float progress, int count)
      : left(std::clamp(static_cast<int>(std::floor(progress)), 0, count - 1)),
        right(std::min(left + 1, count - 1)),
        part(std::clamp(progress - static_cast<float>(left), 0.f, 1.f)) {}
  float Mix(float from, float to) const { return from + (to - from) * part; }

  // The order of declaration matters: right is initialized from left, and part from left too.
  int left, right;
  float part;
};

// With the anchor on the left edge and the pivot in the middle, x is the distance from the bar's
// left edge to the element's centre. Vertical values stay as they were.
void HangFromLeft(SceneObject& element, float x, float width) {
  engine::UiRect rect = *element.Rect();
  rect.anchorMin.x = rect.anchorMax.x = 0;
  rect.pivot.x = 0.5f;
  rect.position.x = x;
  rect.size.x = width;
  element.SetRect(rect);
}

}  // namespace

MetaSwitchBottomLayout::MetaSwitchBottomLayout(SceneObject* bottomRoot, SceneObject* selectedLine)
    : bottomRoot_(bottomRoot), selectedLine_(selectedLine) {}

int MetaSwitchBottomLayout::IndexOf(std::string_view metaId) const {
  const auto found = std::find_if(buttons_.begin(), buttons_.end(),
                                  [&](const IMetaSwitchBtn* button) { return button->MetaInfoId() == metaId; });
  return metaId.empty() || found == buttons_.end() ? -1 : static_cast<int>(found - buttons_.begin());
}

float MetaSwitchBottomLayout::GetProgressByMetaId(std::string_view metaId) const {
  // An id that no tab has gives 0 as well, so the result can't tell it from the first tab.
  return static_cast<float>(std::max(0, IndexOf(metaId.empty() ? selectedId_ : metaId)));
}

void MetaSwitchBottomLayout::SetButtons(std::vector<IMetaSwitchBtn*> buttons) {
  buttons_ = std::move(buttons);
  // Dividers come first, because the next step shows or hides them and UpdateByProgress places one
  // for each gap.
  MakeDividers();
  ApplySelectedState();
  if (selectedIndex_ >= 0) UpdateByProgress(static_cast<float>(selectedIndex_));
}

void MetaSwitchBottomLayout::UpdateSelected(std::string_view selectedId) {
  selectedId_ = selectedId;
  // The id is already stored, so SetButtons can mark the tab later.
  if (buttons_.empty()) return;
  ApplySelectedState();
  // The field stays where it is until the pages move.
  if (const float place = lastProgress_ >= 0 ? lastProgress_ : static_cast<float>(selectedIndex_); place >= 0) {
    UpdateByProgress(place);
  }
  if (selectedIndex_ >= 0) PlaySelectedLineFocus();
}

void MetaSwitchBottomLayout::ApplySelectedState() {
  selectedIndex_ = IndexOf(selectedId_);
  for (IMetaSwitchBtn* button : buttons_) button->UpdateSelected(selectedId_);
  ShowDividers();
}

float MetaSwitchBottomLayout::GetPushedButtonCenterX(int index, float parentWidth, float pageProgress) const {
  const int count = Count();
  if (count < 2) return 0;
  // On a bar 1175 wide, five tabs leave gaps of 25. At progress 2 the centre of tab 2 is 587.5,
  // tab 1 lies at 322.5 and tab 3 at 852.5, each pushed out by 25. At 2.5 tabs 2 and 3 are each
  // pushed by half, 12.5. A bar too narrow makes the gap negative and the tabs overlap.
  const float gap = (parentWidth - ButtonWidth * static_cast<float>(count)) / static_cast<float>(count - 1);
  const auto push = [index](int focus) {
    return index == focus ? 0 : index < focus ? -FocusPushOffset : FocusPushOffset;
  };
  const Between at(pageProgress, count);
  return (gap + ButtonWidth) * static_cast<float>(index) + ButtonWidth / 2 + at.Mix(push(at.left), push(at.right));
}

void MetaSwitchBottomLayout::UpdateByProgress(float pageProgress) {
  const float width = bottomRoot_ ? bottomRoot_->Room().width : 0;
  // A bar without width places nothing and leaves lastProgress_ untouched.
  if (buttons_.empty() || width <= 0) return;
  lastProgress_ = std::clamp(pageProgress, 0.f, static_cast<float>(Count() - 1));
  std::vector<float> centres;
  for (int i = 0; i < Count(); ++i) {
    SceneObject& button = buttons_[i]->RectTransform();
    centres.push_back(GetPushedButtonCenterX(i, width, lastProgress_));
    HangFromLeft(button, centres.back(), ButtonWidth);
    button.SetRectSize({ButtonWidth, ButtonHeight});
    if (i > 0) dividers_[i - 1]->SetRectPosition({(centres[i - 1] + centres[i]) / 2, -2});
  }
  const Between at(lastProgress_, Count());
  PlaceSelectedLine(lastProgress_, centres[at.left], centres[at.right]);
}

void MetaSwitchBottomLayout::PlaceSelectedLine(float pageProgress, float left, float right) {
  if (!selectedLine_) return;
  // Without a marked tab the nearest page counts as marked. The field is widest there and shrinks
  // to its moving width one page away: marked 2, progress 2.5 and a focus width of 265 give 240.
  const float marked = selectedIndex_ >= 0 ? static_cast<float>(selectedIndex_) : engine::RoundHalfEven(pageProgress);
  const float near = std::clamp(1 - std::abs(pageProgress - marked), 0.f, 1.f);
  const float width = SelectedLineMovingWidth + (focusWidth_ - SelectedLineMovingWidth) * near;
  // At the two ends of the bar it grows inwards only.
  const auto shift = [&, inwards = std::max(width - SelectedLineMovingWidth, 0.f) / 2](int focus) {
    if (Count() < 2) return 0.f;
    return focus < 1 ? inwards : focus >= Count() - 1 ? -inwards : 0.f;
  };
  const Between at(pageProgress, Count());
  HangFromLeft(*selectedLine_, at.Mix(left, right) + at.Mix(shift(at.left), shift(at.right)), width);
}

void MetaSwitchBottomLayout::PlaySelectedLineFocus() {
  if (!selectedLine_) return;
  constexpr float kSeconds = 0.24f;
  focusTween_.Kill();
  focusWidth_ = SelectedLinePulseStartWidth;
  const auto show = [this](float width) {
    focusWidth_ = width;
    // The pulse changes only focusWidth_; placing everything again at the last progress lets it
    // run while the pages scroll. OutBack overshoots, so the field is briefly wider than its
    // resting width.
    UpdateByProgress(lastProgress_);
  };
  focusTween_ = engine::Tween::Value(SelectedLinePulseStartWidth, SelectedLineFocusedWidth, kSeconds, show, this);
  focusTween_.SetEase(engine::Ease::OutBack);
}

void MetaSwitchBottomLayout::MakeDividers() {
  // Made once, at the first call that finds a bar and two tabs. Line i belongs between tabs i and
  // i + 1, which placing and hiding both rely on.
  if (!dividers_.empty() || !bottomRoot_ || Count() < 2) return;
  SceneObject* root = engine::Layouts::MakeElement("holder", "DividerRoot", bottomRoot_.Get());
  root->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {}});
  // Behind the field and the tabs.
  root->SetAsFirstSibling();
  for (int i = 0; i < Count() - 1; ++i) {
    SceneObject* line = engine::Layouts::MakeElement("divider", "DividerLine_" + std::to_string(i), root);
    line->SetRect({.anchorMin = {0, 0.5f}, .anchorMax = {0, 0.5f}, .size = line->RectSize()});
    dividers_.push_back(line);
  }
}

// All but those that touch the marked tab.
void MetaSwitchBottomLayout::ShowDividers() {
  for (int i = 0; i < static_cast<int>(dividers_.size()); ++i) {
    dividers_[i]->SetActive(selectedIndex_ < 0 || (i != selectedIndex_ && i != selectedIndex_ - 1));
  }
}

}  // namespace UIModule
