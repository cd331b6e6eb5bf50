/*
 * Turns colours, curves and sizes from the settings into their engine types, and works out how
 * visible a text is at a given age.
 */
#include "game/battle/effects/FloatingTextConfig.h"

namespace GameModule {

template <engine::Colour FloatingTextConfig::*member>
void FloatingTextConfig::TakeColour(const std::string& text) {
  // Text that is no colour leaves the default in place.
  if (const auto colour = engine::Colour::Parse(text)) this->*member = *colour;
}

template <engine::Curve FloatingTextConfig::*member>
void FloatingTextConfig::TakeCurve(const std::vector<std::vector<float>>& keys) {
  std::vector<engine::Curve::Key> curve;
  for (const auto& key : keys) {
    if (key.size() == 2) curve.push_back({key[0], key[1]});
  }
  this->*member = engine::Curve(std::move(curve));
}

void FloatingTextConfig::TakeSize(const std::vector<float>& size) {
  if (size.size() == 2) backgroundSize = {size[0], size[1]};
}

RECORD_TABLES(FloatingTextConfig, FloatingTextFontConfig);

float FloatingTextConfig::Alpha(float age) const {
  if (enableFadeIn && age < fadeInDuration) return age / fadeInDuration;
  // With a life of 1.2 and a fade of 0.4 seconds, age 1 gives 0.5. Past the end the result stays
  // at 0.
  if (enableFadeOut && age > lifeTime - fadeOutDuration) return engine::Clamp01((lifeTime - age) / fadeOutDuration);
  return 1;
}

}  // namespace GameModule
