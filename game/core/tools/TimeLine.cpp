/*
 * Logs a start-up milestone by joining the caller's text and the clock reading; callers bring
 * their own separator.
 */
#include "game/core/tools/TimeLine.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"

namespace ToolModule {

void TimeLine(std::string_view text) {
  engine::Log::Info(std::string(text) + engine::NumberText(static_cast<float>(engine::Clock::RealTime())));
}

}  // namespace ToolModule
