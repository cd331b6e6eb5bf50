#pragma once

#include <string>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Motion.h"
#include "engine/base/Vec.h"
#include "engine/json/Record.h"

namespace GameModule {

// How the numbers over the board look and move, or the bars; each has a file in content/settings. Sizes on the picture
// are hundredths of a unit of the board: they grow with what they stand over. Colours are texts like "#2b1d3f", curves
// lists of [time, value].
struct FloatingTextConfig {
  RECORD(FloatingTextConfig);

  // --- Letters. Bars stand half a letter higher.
  STORED(fontSize, float) = 32;
  // Of a text for which nobody chose one.
  engine::Colour textColor{1, 0, 0, 1};
  ONLY_READ("textColor", template TakeColour<&FloatingTextConfig::textColor>, std::string);
  // From letter to letter, in their widths.
  STORED(characterSpacing, float) = 1;
  STORED(outlineWidth, float) = 1;
  engine::Colour outlineColor{0, 0, 0, 1};
  ONLY_READ("outlineColor", template TakeColour<&FloatingTextConfig::outlineColor>, std::string);

  // --- Their ways, in units of the board and seconds
  // A bar is seen so long after the last change.
  STORED(lifeTime, float) = 1.2f;
  STORED(healMoveSpeed, float) = 0.5f;
  STORED(horizontalSpread, float) = 2.5f;
  engine::Curve spreadCurve{{0, 0}, {1, 1}};
  ONLY_READ("spreadCurve", template TakeCurve<&FloatingTextConfig::spreadCurve>, std::vector<std::vector<float>>);
  STORED(popMoveHeight, float) = 4;
  engine::Curve popMoveCurve{{0, 0}, {0.4f, 1}, {1, -0.5f}};
  ONLY_READ("popMoveCurve", template TakeCurve<&FloatingTextConfig::popMoveCurve>, std::vector<std::vector<float>>);
  engine::Curve popScaleCurve{{0, 0}, {0.15f, 1.8f}, {0.35f, 1}};
  ONLY_READ("popScaleCurve", template TakeCurve<&FloatingTextConfig::popScaleCurve>, std::vector<std::vector<float>>);
  STORED(enableFadeIn, bool) = true;
  STORED(fadeInDuration, float) = 0.1f;
  STORED(enableFadeOut, bool) = true;
  STORED(fadeOutDuration, float) = 0.4f;
  // Nothing new is shown over what is out of sight; the margin is a part of the picture.
  STORED(checkScreenBounds, bool) = true;
  STORED(screenMargin, float) = 0.1f;

  // --- Bars
  engine::Colour defaultBackgroundColor{0, 0, 0, 0.5f};
  ONLY_READ("defaultBackgroundColor", template TakeColour<&FloatingTextConfig::defaultBackgroundColor>, std::string);
  // Of the player's side.
  engine::Colour defaultProgressColor{0, 1, 0, 0.7f};
  ONLY_READ("defaultProgressColor", template TakeColour<&FloatingTextConfig::defaultProgressColor>, std::string);
  engine::Vec2 backgroundSize{100, 50};
  ONLY_READ("backgroundSize", TakeSize, std::vector<float>);
  // Round what is left, in parts of the bar.
  STORED(progressPaddingX, float) = 0.1f;
  STORED(progressPaddingY, float) = 0.1f;
  STORED(progressFromLeft, bool) = true;
  STORED(cornerRadius, float) = 0;
  // What was just lost: it waits, and then closes up.
  STORED(enableGhostHp, bool) = true;
  engine::Colour ghostColor{1, 1, 1, 0.8f};
  ONLY_READ("ghostColor", template TakeColour<&FloatingTextConfig::ghostColor>, std::string);
  STORED(ghostDelay, float) = 0.5f;
  STORED(ghostSpeed, float) = 2;
  // Upwards.
  STORED(extraOffsetY, float) = 0;
  // How long the bar of whoever fell fades.
  STORED(deathDelayDuration, float) = 0.5f;

  // At this age.
  float Alpha(float age) const;

 private:
  template <engine::Colour FloatingTextConfig::*member>
  void TakeColour(const std::string& text);
  template <engine::Curve FloatingTextConfig::*member>
  void TakeCurve(const std::vector<std::vector<float>>& keys);
  void TakeSize(const std::vector<float>& size);
};

// The letters that can fly up; others are passed over.
struct FloatingTextFontConfig {
  RECORD(FloatingTextFontConfig);
  STORED(charSequence, std::string) = "-+0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
};

}  // namespace GameModule
