#pragma once

namespace engine {

// How much the picture may cost. Set by the game for the device it runs on; the main loop and the painters read it.
struct Quality {
  int frameRate = 60;
  // Pixels drawn for one pixel of the screen, along each side.
  float renderScale = 1;
  int multisampling = 0;
  bool hdr = false;
  // Painters leave out what is more than this.
  int detailLimit = 300;

  static Quality& Shared() {
    static Quality quality;
    return quality;
  }
};

}  // namespace engine
