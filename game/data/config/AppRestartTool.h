#pragma once

#include "engine/platform/Program.h"

namespace ToolModule {

// Ends the game, which saves all, and starts it anew.
struct AppRestartTool {
  static void RestartApp() { engine::Program::Quit(true); }
  static void RestartAndroid() { RestartApp(); }
};

}  // namespace ToolModule
