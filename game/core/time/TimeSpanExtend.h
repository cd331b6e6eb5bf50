// Lengths of time as players read them, with the language's words for days, hours, minutes and seconds.
#pragma once

#include <string>

#include "engine/base/TimeSpan.h"

namespace ToolModule::TimeSpanExtend {

// A negative span counts as zero. Styles:
//   0  1d01h05m06s, 24h00m00s, 05m06s, 06s; 0 for nothing
//   1  06
//   2  05:06
//   3  the two largest units: 2d 3h, 3h 5m, 5m 6s
//   5  three units, also empty ones: 1d2h3m, 0h30m0s
//   others  25:05:06
std::string GetFormattedString(engine::TimeSpan timeSpan, int unit);
inline std::string GetFormattedRemainingTime(engine::TimeSpan timeSpan, int unit) {
  return GetFormattedString(timeSpan, unit);
}

}  // namespace ToolModule::TimeSpanExtend

namespace ToolModule::DateTool {
inline std::string GetTimeSpanFormat(engine::TimeSpan remainingTime, int unit) {
  return TimeSpanExtend::GetFormattedString(remainingTime, unit);
}
}  // namespace ToolModule::DateTool

namespace TimeUtili {
// "1h 1m 1s" without the empty parts.
std::string GetTimeLocalizationString(int seconds);
// "1h 30m"
std::string GetTimeLocalizationStringByMinutes(int totalMinutes);
}  // namespace TimeUtili
