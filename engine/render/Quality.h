#pragma once

namespace engine {

// How much the picture may cost. Set by the game for the device it runs on; the main loop and the painters read it.
struct Quality {
  int frameRate = 60;
  // Pixels drawn for one pixel of the screen, along each side; small windows keep all of theirs.
  float renderScale = 1;
  // These two are only told, by the log and to whoever asks. Pictures bring their own smooth edges and nothing in them
  // is brighter than white, so they would change nothing that is seen, and cost a software driver several times the
  // frame.
  int multisampling = 0;
  bool hdr = false;
  // 300 shows everything; below it, clouds of particles are that much thinner.
  int detailLimit = 300;

  static Quality& Shared() {
    static Quality quality;
    return quality;
  }
};

}  // namespace engine
