#pragma once

#include "engine/base/Callbacks.h"

namespace engine {

// What the desktop does to the program. The window's code raises these on the main loop.
struct AppEvents {
  static AppEvents& Shared() {
    static AppEvents shared;
    return shared;
  }

  // With whether it stands still: its window is hidden, or the computer sleeps.
  Callbacks<bool> paused;
  // The player is back after so many seconds.
  Callbacks<double> back;
  // The last moment to save something; no frame comes after it.
  Callbacks<> quitting;
};

}  // namespace engine
