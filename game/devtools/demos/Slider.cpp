/*
 * Keeps a number inside its range, shows it as a fill and works it out from the pointer's place.
 */
#include "game/devtools/demos/Slider.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Panels.h"

namespace GameModule {

void Slider::SetValue(float value) {
  // std::clamp needs an upper bound that is not below the lower.
  value_ = std::clamp(value, from, std::max(from, to));
  engine::SceneObject* fill = Object().Find("Fill");
  if (auto* image = fill ? fill->Get<engine::Image>() : nullptr; image && to > from) {
    image->SetFill((value_ - from) / (to - from));
  }
}

void Slider::Follow(const engine::PointerEvent& pointer) {
  const auto point = engine::Panels::PixelToLocal(Object(), pointer.pixel);
  const engine::Rect area = Object().LocalRect();
  if (!point || area.width <= 0) return;
  const float before = value_;
  // On a track 200 wide, 50 from its left edge on a range of 0 to 5 gives 1.25.
  SetValue(from + (to - from) * (point->x - area.x) / area.width);
  if (value_ != before) onChange_(value_);
}

}  // namespace GameModule
