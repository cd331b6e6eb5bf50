#pragma once

#include <functional>

#include "engine/base/Vec.h"

namespace GameModule {

// How far the player has zoomed in with two fingers or the wheel: 0 is the widest view, 1 the closest.
class GenealogyTransCtrl {
 public:
  using ScaleChange = std::function<void(float ratio)>;

  // Whoever takes the ratios stores those that hold with UpdateCurrentScaleRatio. Without one, they go to the main
  // camera, whose view is half as high at the closest.
  explicit GenealogyTransCtrl(ScaleChange onScaleChange = {});

  // Reads this frame's fingers and wheel. True while there are exactly two, even if they rest, or while it turns.
  bool ToUpdate();
  void AddScaleRatio(float delta) { onScaleChange_(engine::Clamp01(ratio_ + delta)); }
  void UpdateCurrentScaleRatio(float ratio) { ratio_ = ratio; }

  static void OnScaleValueChange(float ratio);

 private:
  ScaleChange onScaleChange_;
  float ratio_ = 0;
  // Pixels between the fingers at the last step; 0 when none was measured.
  float distance_ = 0;
};

}  // namespace GameModule
