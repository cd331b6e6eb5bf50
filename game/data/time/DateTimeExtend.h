#pragma once

#include <optional>
#include <string_view>

#include "engine/base/DateTime.h"

namespace ToolModule::DateTimeExtend {

// Whether the game's clock has come so many days after a time; counted from midnight to midnight if isZero.
bool IsAfterDays(engine::DateTime lastTime, int interval, bool isZero);
// Seconds since 1970 of a reading of the local clock, and back.
inline std::int64_t ToLong(engine::DateTime local) {
  return local.As(engine::DateTime::Kind::Local).ToUnix();
}
inline engine::DateTime ToDateTime(std::int64_t seconds) {
  return engine::DateTime::FromUnix(static_cast<double>(seconds)).ToLocal();
}
// "2025.10.27"; the minimum date for an empty text.
engine::DateTime ToDateTime(std::string_view text);
constexpr std::int64_t MinutesToLong(int minutes) {
  return std::int64_t{60} * minutes;
}
// In one of the forms in which people write dates; see DateTime::ParseCommon.
inline std::optional<engine::DateTime> TryParseDateTime(std::string_view text) {
  return engine::DateTime::ParseCommon(text);
}

}  // namespace ToolModule::DateTimeExtend
