#pragma once

namespace engine {

// How much the picture may cost. Set by the game for the device it runs on; the main loop and the painters read it.
struct Quality {
  int frameRate = 60;
  // Pixels drawn for one pixel of the screen, along each side; small windows keep all of theirs.
  float renderScale = 1;
  // Samples for each pixel, where a graphics card draws; a software driver does without.
  int multisampling = 1;
  // Only told, by the log and to whoever asks: nothing in the pictures is brighter than white.
  bool hdr = false;
  // 300 shows everything; below it, clouds of particles are that much thinner.
  int detailLimit = 300;

  static Quality& Shared() {
    static Quality quality;
    return quality;
  }
};

}  // namespace engine
