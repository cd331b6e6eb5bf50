#pragma once

#include <algorithm>

namespace engine {

// How much the picture may cost. Set by the game for the device it runs on; the main loop and the painters read it.
struct Quality {
  int frameRate = 60;
  // Pixels drawn for one pixel of the screen, along each side; small windows keep all of theirs.
  float renderScale = 1;
  // No more pixels are drawn along the longer and the shorter side, whatever the window's size; 0 for no limit.
  int longestSide = 0, shortestSide = 0;
  // Samples for each pixel, where a graphics card draws; a software driver does without.
  int multisampling = 1;
  // Only told, by the log and to whoever asks: nothing in the pictures is brighter than white.
  bool hdr = false;
  // 300 shows everything; below it, clouds of particles are that much thinner.
  int detailLimit = 300;

  // What the two limits leave of a screen of this size.
  float Limit(float width, float height) const {
    if (longestSide == 0 || width < 1 || height < 1) return 1;
    return std::min({1.f, static_cast<float>(longestSide) / std::max(width, height),
                     static_cast<float>(shortestSide) / std::min(width, height)});
  }

  static Quality& Shared() {
    static Quality quality;
    return quality;
  }
};

}  // namespace engine
