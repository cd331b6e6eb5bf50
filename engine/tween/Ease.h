#pragma once

namespace engine {

// OutQuad is meant wherever no easing is named.
enum class Ease {
  Linear,
  InQuad,
  OutQuad,
  InOutQuad,
  OutCubic,
  InSine,
  OutSine,
  InOutSine,
  InExpo,
  OutCirc,
  InBack,
  OutBack,
  OutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
};

// t from 0 to 1. Amplitude and period shape OutElastic alone; a period of 0 is 0.3.
float Evaluate(Ease ease, float t, float amplitude = 1, float period = 0);

}  // namespace engine
