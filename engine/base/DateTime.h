#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/TimeSpan.h"

namespace engine {

// A calendar date and time of day from year 1 to 9999, in ticks of 100 nanoseconds. It knows whether it means UTC, the
// device's time zone or neither. Comparing and subtracting look at the clock reading only, not at the kind.
class DateTime {
 public:
  enum class Kind : std::uint8_t { Unspecified, Utc, Local };

  // The minimum date, which means "unset".
  constexpr DateTime() = default;
  // An impossible date gives the minimum.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind kind = Kind::Unspecified);
  // The last moment of year 9999, which means "never".
  static constexpr DateTime Max() { return DateTime(kMaxTicks, Kind::Unspecified); }

  // The device's clock; see Clock::UnixTime.
  static DateTime UtcNow();
  static DateTime Now() { return UtcNow().ToLocal(); }
  static DateTime FromUnix(double seconds);
  static constexpr DateTime FromTicks(std::int64_t ticks, Kind kind) {
    return DateTime(ticks < 0 ? 0 : ticks > kMaxTicks ? kMaxTicks : ticks, kind);
  }
  // A clock reading of kind Unspecified counts as local.
  std::int64_t ToUnix() const;

  constexpr std::int64_t Ticks() const { return ticks_; }
  constexpr Kind GetKind() const { return kind_; }
  constexpr bool IsMin() const { return ticks_ == 0; }
  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return TimeOfDay().HourPart(); }
  int Minute() const { return TimeOfDay().MinutePart(); }
  int Second() const { return TimeOfDay().SecondPart(); }
  // Sunday is 0.
  int Weekday() const { return static_cast<int>((ticks_ / TimeSpan::kTicksPerDay + 1) % 7); }
  DateTime Date() const { return DateTime(ticks_ - ticks_ % TimeSpan::kTicksPerDay, kind_); }
  TimeSpan TimeOfDay() const { return TimeSpan(ticks_ % TimeSpan::kTicksPerDay); }

  // The same clock reading, said to be of another kind.
  DateTime As(Kind kind) const { return DateTime(ticks_, kind); }
  // The same moment in another zone. Of kind Unspecified, a time counts as UTC for ToLocal and as local for ToUtc. The
  // minimum and the maximum stay what they are.
  DateTime ToLocal() const;
  DateTime ToUtc() const;
  // How far the device's zone is ahead of UTC at this moment.
  TimeSpan ZoneOffset() const;

  // Results beyond the first or last date become that date.
  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  TimeSpan operator-(DateTime o) const { return TimeSpan(ticks_ - o.ticks_); }
  DateTime AddDays(int days) const { return *this + TimeSpan(days * TimeSpan::kTicksPerDay); }
  friend constexpr bool operator==(DateTime a, DateTime b) { return a.ticks_ == b.ticks_; }
  friend constexpr auto operator<=>(DateTime a, DateTime b) { return a.ticks_ <=> b.ticks_; }

  // Patterns: yyyy yy MMMM MMM MM M dddd ddd dd d HH H hh h mm m ss s tt, f to fffffff (fraction), F to FFFFFFF (the
  // same without zeros at its end, and with the period before it gone when nothing is left), zzz (+hh:mm), K (Z, +hh:mm
  // or nothing, by the kind), 'literal'; other characters stand for themselves. Names are English. Without a pattern
  // "M/d/yyyy h:mm:ss tt".
  std::string ToString(std::string_view pattern = {}) const;
  // ISO 8601 as dates are stored: up to seven digits of the fraction, and the kind.
  std::string ToIso() const { return ToString("yyyy-MM-ddTHH:mm:ss.FFFFFFFK"); }

  // The whole text exactly by the pattern. Two letters ask for two digits, one letter for one or two; a weekday must be
  // that of the date. A zone in the text gives a time of kind Utc.
  static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);
  // A date, or date and time, as people write it: year first with "-" or "/", or month first, or (when that fails) day
  // first, both with "/".
  static std::optional<DateTime> ParseCommon(std::string_view text);
  // As ToIso writes it, also without fraction, seconds or time. An offset gives the moment in the device's zone.
  static std::optional<DateTime> ParseIso(std::string_view text);
  // The Date header of an HTTP reply, in its present or its older form.
  static std::optional<DateTime> ParseHttp(std::string_view text);

 private:
  static constexpr std::int64_t kMaxTicks = 3'652'059 * TimeSpan::kTicksPerDay - 1;
  constexpr DateTime(std::int64_t ticks, Kind kind) : ticks_(ticks), kind_(kind) {}

  std::int64_t ticks_ = 0;
  Kind kind_ = Kind::Unspecified;
};

}  // namespace engine
