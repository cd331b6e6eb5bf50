/*
 * Helpers for dates, of which IsAfterDays goes by the game's network time and not by the device's
 * clock.
 */
#include "game/data/time/DateTimeExtend.h"

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/time/TimeManager.h"

namespace ToolModule::DateTimeExtend {

bool IsAfterDays(engine::DateTime lastTime, int interval, bool isZero) {
  const engine::DateTime now = TimeModule::TimeManager::Instance().GetNetworkTime();
  // With an interval of 1 and a last time of 23:00, the first form holds from the next midnight,
  // the second from 23:00 the next day.
  return isZero ? now.Date() >= lastTime.Date().AddDays(interval) : now >= lastTime.AddDays(interval);
}

engine::DateTime ToDateTime(std::string_view text) {
  if (engine::IsBlank(text)) return {};
  auto parts = engine::Split(text, '.');
  // Makes the three reads below valid for a shorter text and drops further parts.
  parts.resize(3);
  return engine::DateTime(StringTool::ToInt(parts[0]), StringTool::ToInt(parts[1]), StringTool::ToInt(parts[2]));
}

}  // namespace ToolModule::DateTimeExtend
