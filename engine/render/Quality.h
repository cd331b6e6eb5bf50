#pragma once

namespace engine {

// What the device's performance tier has chosen.
struct Quality {
  // Frames a second that the main loop aims at.
  int frameRate = 60;
  // The window's pixels for each pixel drawn, turned over: at 0.5 a quarter of the pixels is drawn. Window::SetScale.
  float renderScale = 1;
  // Of interest to the device report only: edges are smooth in the pictures themselves, and nothing here has more or
  // less detail, or more than eight bits for a colour.
  int shaderDetail = 300, samples = 1;
  bool highRange = false;

  static Quality& Current() {
    static Quality quality;
    return quality;
  }
};

}  // namespace engine
