#pragma once

#include "engine/base/Callbacks.h"

namespace engine {

// What the desktop does to the program. The window's code raises these on the main loop.
struct AppEvents {
  static AppEvents& Shared() {
    static AppEvents shared;
    return shared;
  }

  // With whether the program now has the focus.
  Callbacks<bool> focus;
  // With whether it stands still: its window is hidden, or the computer goes to sleep.
  Callbacks<bool> paused;
  // The last moment to save something; no frame comes after it.
  Callbacks<> quitting;
};

}  // namespace engine
