#pragma once

#include <string_view>

#include "game/core/tools/TimeLine.h"

namespace GameModule {

// Begins a manager's start without waiting for its end; a failure stays its own, and is logged.
template <class Manager>
void Begin(std::string_view timeLine = {}) {
  Manager::Instance().Init().Forget();
  if (!timeLine.empty()) ToolModule::TimeLine(timeLine);
}

}  // namespace GameModule
