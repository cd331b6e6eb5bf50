/*
 * Puts a filter before the log's handler that drops warnings and passes other lines on.
 */
#include "game/data/config/DisableAllWarnings.h"

#include "engine/base/Log.h"

namespace CoreModule {

void DisableAllWarnings::InitSubsystem() {
  static bool installed = false;
  // A second run would store the filter as its own predecessor, and it would call itself
  // endlessly.
  if (installed) return;
  installed = true;
  static engine::Log::Handler before;
  before = engine::Log::SetHandler([](engine::LogLevel level, std::string_view text, std::string_view context) {
    if (level == engine::LogLevel::Warning) return;
    if (before) {
      before(level, text, context);
    } else {
      engine::Log::Output(level, text, context);
    }
  });
}

}  // namespace CoreModule
