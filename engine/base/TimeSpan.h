#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A length of time in ticks of 100 nanoseconds; may be negative.
class TimeSpan {
 public:
  static constexpr std::int64_t kTicksPerSecond = 10'000'000, kTicksPerDay = 86'400 * kTicksPerSecond;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(std::int64_t ticks) : ticks_(ticks) {}
  // What is too long to be told becomes the longest span.
  static TimeSpan Seconds(double seconds);
  static TimeSpan Minutes(double minutes) { return Seconds(minutes * 60); }
  static TimeSpan Hours(double hours) { return Seconds(hours * 3600); }
  static TimeSpan Days(double days) { return Seconds(days * 86400); }

  constexpr std::int64_t Ticks() const { return ticks_; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / kTicksPerSecond; }
  constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
  constexpr double TotalHours() const { return TotalSeconds() / 3600; }
  constexpr double TotalDays() const { return TotalSeconds() / 86400; }
  // The parts, all with the sign of the whole: hours from 0 to 23, minutes and seconds from 0 to 59.
  constexpr int DayPart() const { return static_cast<int>(ticks_ / kTicksPerDay); }
  constexpr int HourPart() const { return static_cast<int>(ticks_ / kTicksPerSecond / 3600 % 24); }
  constexpr int MinutePart() const { return static_cast<int>(ticks_ / kTicksPerSecond / 60 % 60); }
  constexpr int SecondPart() const { return static_cast<int>(ticks_ / kTicksPerSecond % 60); }

  // "[-][days.]hh:mm:ss[.fffffff]"
  std::string ToString() const;
  static std::optional<TimeSpan> Parse(std::string_view text);

  constexpr TimeSpan operator+(TimeSpan o) const { return TimeSpan(ticks_ + o.ticks_); }
  constexpr TimeSpan operator-(TimeSpan o) const { return TimeSpan(ticks_ - o.ticks_); }
  constexpr TimeSpan operator-() const { return TimeSpan(-ticks_); }
  constexpr auto operator<=>(const TimeSpan&) const = default;

 private:
  std::int64_t ticks_ = 0;
};

}  // namespace engine
