/*
 * Writes test lines to the engine's log; timed lines take the same path.
 */
#include "game/backend/services/HttpServerManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"

namespace SDKModule {

void HttpServerManager::AddTestLog(std::string_view log) {
  engine::Log::Info(log);
}

void HttpServerManager::AddTimeLog(std::string_view text) {
  // Narrowed to float, so fractions get coarser the longer the program runs.
  AddTestLog(std::string(text) + engine::NumberText(static_cast<float>(engine::Clock::RealTime())));
}

}  // namespace SDKModule
