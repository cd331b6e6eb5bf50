#pragma once

#include <string_view>

#include "engine/base/Colour.h"

namespace ToolModule {

// Lines for developers, which are written only while the switch is on.
class DebugExtend {
 public:
  // Set from the game's settings; ask first where building the text costs something.
  static bool IsEnableDebugOnOther;

  static void Log(std::string_view message);
  static void Log(std::string_view message, engine::Colour color);
  static void LogWarning(std::string_view message);
  static void LogError(std::string_view message);
};

}  // namespace ToolModule
