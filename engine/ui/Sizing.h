#pragma once

#include "engine/base/EnumNames.h"
#include "engine/ui/UiPart.h"

namespace engine {

// How large an element is when its rectangle does not say it. Elements without this keep the size of their rectangle.
class Sizing : public UiPart {
 public:
  // Auto is what a group finds fitting: as wide as a column, as high as its content. Without a group it is Fit.
  NAMED_ENUM_MEMBER(Mode, fixed, automatic, fit, fill);

  void SetWidth(Mode mode) { Change(width_, mode); }
  void SetHeight(Mode mode) { Change(height_, mode); }
  Mode Width() const { return width_; }
  Mode Height() const { return height_; }
  void SetMinWidth(float width) { Change(minimum_.x, width); }
  void SetMinHeight(float height) { Change(minimum_.y, height); }
  void SetMaxWidth(float width) { Change(maxWidth_, width); }
  Vec2 Minimum() const { return minimum_; }
  float MaxWidth() const { return maxWidth_; }
  // Takes its share of what a group has to spare along its direction.
  void SetGrows(bool grows) { Change(grows_, grows); }
  bool Grows() const { return grows_; }
  // In a column: stands on the same line as the element before it.
  void SetBeside(bool beside) { Change(beside_, beside); }
  bool Beside() const { return beside_; }
  // Not placed by its group.
  void SetFree(bool free) { Change(free_, free); }
  bool Free() const { return free_; }

 private:
  Mode width_ = Mode::fixed, height_ = Mode::fixed;
  bool grows_ = false, beside_ = false, free_ = false;
  Vec2 minimum_;
  float maxWidth_ = kAnyWidth;
};

// The size that an element would like to have when it may be this wide.
Vec2 WantedSize(SceneObject& element, float width);
// Lays out an element, whose own size is settled, and all active ones below it.
void LayOut(SceneObject& element);

}  // namespace engine
