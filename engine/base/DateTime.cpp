/*
 * Converts between tick counts and calendar dates, and reads and writes dates and spans as text.
 * Calendar fields are worked out from the ticks by std::chrono when asked for, while zone offsets
 * come from the C library. ToString and Parse walk the same kind of pattern: a piece is cut off
 * its front, and ToString appends text for it while a Parser takes matching text away. The Parser
 * gathers the fields, and Result checks them together once the text is used up. The parsers for
 * common, ISO and HTTP dates try fixed patterns in turn.
 */
#include "engine/base/DateTime.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

constexpr std::int64_t kUnixEpochDays = 719'162;
constexpr std::string_view kMonths[] = {"January", "February", "March",     "April",   "May",      "June",
                                        "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view kWeekdays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

std::chrono::year_month_day Calendar(std::int64_t ticks) {
  const std::int64_t days = ticks / TimeSpan::kTicksPerDay - kUnixEpochDays;
  return std::chrono::sys_days(std::chrono::days(days));
}

// Drops the fraction. The division comes before the subtraction because ticks are never negative
// and so round down, also before 1970: half a second before that year gives -1, not 0.
std::int64_t UnixSeconds(std::int64_t ticks) {
  return ticks / TimeSpan::kTicksPerSecond - kUnixEpochDays * 86400;
}

// Seconds that the device's zone is ahead of UTC: at a moment, or when its clocks read so.
std::int64_t ZoneAtMoment(std::int64_t unix) {
  const std::time_t time = unix;
  std::tm parts{};
  return localtime_r(&time, &parts) ? parts.tm_gmtoff : 0;
}
// Splits the reading into fields as if it were UTC and lets mktime read them in the device's zone;
// the difference is the offset. Two hours ahead of UTC, a reading of 7200 makes mktime give 0, so
// the answer is 7200.
std::int64_t ZoneAtReading(std::int64_t reading) {
  const std::time_t time = reading;
  std::tm parts{};
  if (!gmtime_r(&time, &parts)) return 0;
  // gmtime_r left 0 here, which would claim standard time; -1 lets mktime find out whether summer
  // time holds.
  parts.tm_isdst = -1;
  return reading - std::mktime(&parts);
}

// Takes the run of equal letters off the front of a pattern.
std::string_view TakeToken(std::string_view& pattern) {
  const std::size_t end = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
  const std::string_view token = pattern.substr(0, end);
  pattern.remove_prefix(end);
  return token;
}

// 'literal' between quotes; the pattern begins with the opening one.
std::string_view TakeLiteral(std::string_view& pattern) {
  const std::size_t end = std::min(pattern.find(pattern[0], 1), pattern.size() - 1);
  const std::string_view literal = pattern.substr(1, end - 1);
  pattern.remove_prefix(end + 1);
  return literal;
}

std::string Padded(std::int64_t value, std::size_t digits) {
  std::string text = std::to_string(value);
  if (text.size() < digits) text.insert(0, digits - text.size(), '0');
  return text;
}

std::string Offset(std::int64_t seconds) {
  const std::int64_t minutes = std::abs(seconds) / 60;
  return (seconds < 0 ? "-" : "+") + Padded(minutes / 60, 2) + ":" + Padded(minutes % 60, 2);
}

// Reads a text by a pattern, piece by piece.
struct Parser {
  std::string_view text;
  // Fields that the pattern does not name keep these values, so a date alone means midnight. A
  // weekday of -1 tells Result that there is none to check.
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, weekday = -1;
  int half = -1;
  std::int64_t fraction = 0;
  std::optional<std::int64_t> zone;

  // Takes the digits off the text even when there are too few of them, so after a false the parser
  // cannot be used to try something else.
  bool Digits(std::size_t least, std::size_t most, int& value) {
    std::size_t count = 0;
    value = 0;
    for (; count < most && count < text.size() && text[count] >= '0' && text[count] <= '9'; ++count) {
      value = value * 10 + (text[count] - '0');
    }
    text.remove_prefix(count);
    return count >= least;
  }
  bool Literal(std::string_view literal) {
    if (!text.starts_with(literal)) return false;
    text.remove_prefix(literal.size());
    return true;
  }
  // Sets value to the index of the name that the text begins with, counted from 0. The short form
  // is the first three letters.
  template <std::size_t N>
  bool Name(const std::string_view (&names)[N], bool whole, int& value) {
    for (value = 0; value < static_cast<int>(N); ++value) {
      const std::string_view name = whole ? names[value] : names[value].substr(0, 3);
      if (EqualIgnoringCase(text.substr(0, name.size()), name)) {
        text.remove_prefix(name.size());
        return true;
      }
    }
    return false;
  }
  bool Zone() {
    int hours = 0, minutes = 0;
    const bool behind = text.starts_with('-');
    if (!behind && !text.starts_with('+')) return false;
    text.remove_prefix(1);
    if (!Digits(2, 2, hours)) return false;
    if (text.starts_with(':')) text.remove_prefix(1);
    if (!Digits(2, 2, minutes) || hours > 23 || minutes > 59) return false;
    zone = (behind ? -1 : 1) * (hours * 3600 + minutes * 60);
    return true;
  }
  bool Fraction(std::size_t least, std::size_t most) {
    std::int64_t unit = TimeSpan::kTicksPerSecond;
    std::size_t count = 0;
    fraction = 0;
    for (; count < most && !text.empty() && text[0] >= '0' && text[0] <= '9'; ++count, text.remove_prefix(1)) {
      // The unit shrinks before it is used, so the first digit counts tenths of a second: "25"
      // gives 2 * 1,000,000 + 5 * 100,000 ticks.
      fraction += (text[0] - '0') * (unit /= 10);
    }
    return count >= least;
  }

  bool Token(std::string_view token) {
    const std::size_t size = token.size();
    const std::size_t least = size > 1 ? 2 : 1;
    switch (token[0]) {
      case 'y':
        if (size > 2) return Digits(4, 4, year);
        if (!Digits(2, 2, year)) return false;
        // 49 becomes 2049 and 50 becomes 1950.
        year += year < 50 ? 2000 : 1900;
        return true;
      case 'M':
        if (size < 3) return Digits(least, 2, month);
        // Name counts January as 0. The increment gives at least 1, so it cannot turn a match into
        // false.
        return Name(kMonths, size > 3, month) && ++month;
      case 'd':
        return size < 3 ? Digits(least, 2, day) : Name(kWeekdays, size > 3, weekday);
      case 'H':
      case 'h':
        return Digits(least, 2, hour);
      case 'm':
        return Digits(least, 2, minute);
      case 's':
        return Digits(least, 2, second);
      case 'f':
        return Fraction(size, size);
      case 'F':
        // The digits may be missing, but a period before them in the pattern is a literal and must
        // be there. ParseIso therefore has a pattern without either.
        return Fraction(0, size);
      case 't':
        half = text.starts_with('P') || text.starts_with('p') ? 1 : 0;
        return EqualIgnoringCase(text.substr(0, 2), half ? "PM" : "AM") && (text.remove_prefix(2), true);
      case 'z':
        return Zone();
      case 'K':
        if (text.starts_with('Z')) {
          text.remove_prefix(1);
          zone = 0;
          return true;
        }
        // Without a zone the text must end here; zone then stays empty and the result is of kind
        // Unspecified.
        return text.empty() || Zone();
      default:
        return Literal(token);
    }
  }

  std::optional<DateTime> Result() {
    if (half >= 0) {
      if (hour < 1 || hour > 12) return std::nullopt;
      // The remainder turns 12 into 0, so 12 AM is hour 0, 12 PM is 12 and 3 PM is 15.
      hour = hour % 12 + half * 12;
    }
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    // This must come before the constructor, which would turn 30 February into the minimum date
    // instead of reporting a failure.
    if (!date.ok() || year < 1 || hour > 23 || minute > 59 || second > 59) return std::nullopt;
    const DateTime time = DateTime(year, month, day, hour, minute, second) + TimeSpan(fraction);
    if (weekday >= 0 && weekday != time.Weekday()) return std::nullopt;
    if (!zone) return time;
    // A zone ahead of UTC is taken off: 12:00 at +02:00 is 10:00 UTC. The subtraction keeps the
    // kind, so As has to set it.
    return (time - TimeSpan(*zone * TimeSpan::kTicksPerSecond)).As(DateTime::Kind::Utc);
  }
};

}  // namespace

TimeSpan TimeSpan::Seconds(double seconds) {
  const double ticks = std::round(seconds * kTicksPerSecond);
  constexpr std::int64_t longest = std::numeric_limits<std::int64_t>::max();
  if (std::isnan(ticks)) return {};
  // Casting a double outside the integer's range is undefined, so both ends are cut off first. The
  // bound is 2 to the 63rd because the largest integer has no exact double. The lower end is
  // -longest, which can still be negated.
  return TimeSpan(ticks >= 0x1p63 ? longest : ticks <= -0x1p63 ? -longest : static_cast<std::int64_t>(ticks));
}

std::string TimeSpan::ToString() const {
  std::string text = ticks_ < 0 ? "-" : "";
  if (DayPart() != 0) text += std::to_string(std::abs(DayPart())) + ".";
  text += Padded(std::abs(HourPart()), 2) + ":" + Padded(std::abs(MinutePart()), 2) + ":" +
          Padded(std::abs(SecondPart()), 2);
  const std::int64_t fraction = std::abs(ticks_ % kTicksPerSecond);
  return fraction == 0 ? text : text + "." + Padded(fraction, 7);
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
  Parser parser{Trim(text)};
  const bool negative = parser.Literal("-");
  int days = 0;
  const std::size_t point = parser.text.find('.');
  // A period before the first colon ends a number of days, a later one begins the fraction:
  // "1.02:00" is a day and two hours, "0:00:01.5" has no days. With no period, npos is never less
  // than the colon's place.
  if (point < parser.text.find(':') && (!parser.Digits(1, 8, days) || !parser.Literal("."))) return std::nullopt;
  if (!parser.Digits(1, 2, parser.hour) || !parser.Literal(":") || !parser.Digits(2, 2, parser.minute)) {
    return std::nullopt;
  }
  if (parser.Literal(":") && !parser.Digits(2, 2, parser.second)) return std::nullopt;
  if (parser.Literal(".") && !parser.Fraction(1, 7)) return std::nullopt;
  if (!parser.text.empty() || parser.hour > 23 || parser.minute > 59 || parser.second > 59) return std::nullopt;
  const std::int64_t seconds = parser.hour * 3600 + parser.minute * 60 + parser.second;
  const TimeSpan span(days * kTicksPerDay + seconds * kTicksPerSecond + parser.fraction);
  return negative ? -span : span;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kind kind) : kind_(kind) {
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day))};
  const bool valid = date.ok() && year >= 1 && year <= 9999 && month > 0 && day > 0 && hour >= 0 && hour < 24 &&
                     minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (!valid) return;
  const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + kUnixEpochDays;
  ticks_ = days * TimeSpan::kTicksPerDay + (hour * 3600 + minute * 60 + second) * TimeSpan::kTicksPerSecond;
}

DateTime DateTime::UtcNow() {
  return FromUnix(Clock::UnixTime());
}

DateTime DateTime::FromUnix(double seconds) {
  return DateTime(kUnixEpochDays * TimeSpan::kTicksPerDay, Kind::Utc) + TimeSpan::Seconds(seconds);
}

std::int64_t DateTime::ToUnix() const {
  const std::int64_t reading = UnixSeconds(ticks_);
  return kind_ == Kind::Utc ? reading : reading - ZoneAtReading(reading);
}

int DateTime::Year() const {
  return static_cast<int>(Calendar(ticks_).year());
}
int DateTime::Month() const {
  return static_cast<int>(static_cast<unsigned>(Calendar(ticks_).month()));
}
int DateTime::Day() const {
  return static_cast<int>(static_cast<unsigned>(Calendar(ticks_).day()));
}

DateTime DateTime::ToLocal() const {
  // These two stand for "unset" and "never"; two hours ahead of UTC, a shifted minimum would
  // become 02:00 and no longer pass IsMin.
  if (kind_ == Kind::Local || ticks_ == 0 || ticks_ == kMaxTicks) return As(Kind::Local);
  return (*this + TimeSpan(ZoneAtMoment(UnixSeconds(ticks_)) * TimeSpan::kTicksPerSecond)).As(Kind::Local);
}

DateTime DateTime::ToUtc() const {
  if (kind_ == Kind::Utc || ticks_ == 0 || ticks_ == kMaxTicks) return As(Kind::Utc);
  // The ticks are a local reading here, whereas ToLocal starts from a UTC moment. Mixing up the
  // two lookups would give a wrong offset near a change to or from summer time.
  return (*this - TimeSpan(ZoneAtReading(UnixSeconds(ticks_)) * TimeSpan::kTicksPerSecond)).As(Kind::Utc);
}

TimeSpan DateTime::ZoneOffset() const {
  const std::int64_t reading = UnixSeconds(ticks_);
  return TimeSpan((kind_ == Kind::Utc ? ZoneAtMoment(reading) : ZoneAtReading(reading)) * TimeSpan::kTicksPerSecond);
}

DateTime DateTime::operator+(TimeSpan span) const {
  std::int64_t ticks = 0;
  // The sum no longer fits, so the span's sign tells which end was passed; FromTicks limits sums
  // that fit but lie outside the calendar.
  if (__builtin_add_overflow(ticks_, span.Ticks(), &ticks)) ticks = span.Ticks() < 0 ? 0 : kMaxTicks;
  return FromTicks(ticks, kind_);
}

std::string DateTime::ToString(std::string_view pattern) const {
  if (pattern.empty()) pattern = "M/d/yyyy h:mm:ss tt";
  std::string text;
  while (!pattern.empty()) {
    if (pattern[0] == '\'' || pattern[0] == '"') {
      text += TakeLiteral(pattern);
      continue;
    }
    const std::string_view token = TakeToken(pattern);
    const std::size_t size = token.size();
    switch (token[0]) {
      case 'y':
        text += size > 2 ? Padded(Year(), size) : Padded(Year() % 100, size);
        break;
      case 'M':
        text += size < 3 ? Padded(Month(), size) : kMonths[Month() - 1].substr(0, size == 3 ? 3 : std::string::npos);
        break;
      case 'd':
        text += size < 3 ? Padded(Day(), size) : kWeekdays[Weekday()].substr(0, size == 3 ? 3 : std::string::npos);
        break;
      case 'H':
        text += Padded(Hour(), size);
        break;
      case 'h':
        // Hour 0 gives 12, 12 stays 12 and 13 gives 1.
        text += Padded((Hour() + 11) % 12 + 1, size);
        break;
      case 'm':
        text += Padded(Minute(), size);
        break;
      case 's':
        text += Padded(Second(), size);
        break;
      case 'f':
      case 'F': {
        // Padding to seven digits first keeps leading zeros: 50,000 ticks are "0050000", and "fff"
        // gives "005". The rest is cut off, not rounded.
        std::string fraction = Padded(ticks_ % TimeSpan::kTicksPerSecond, 7).substr(0, size);
        if (token[0] == 'F') {
          // If only zeros are left, the search gives npos, and adding 1 makes it 0, so the whole
          // fraction goes. The period written before it then goes too.
          fraction.erase(fraction.find_last_not_of('0') + 1);
          if (fraction.empty() && text.ends_with('.')) text.pop_back();
        }
        text += fraction;
        break;
      }
      case 't':
        text += std::string_view(Hour() < 12 ? "AM" : "PM").substr(0, size);
        break;
      case 'z':
        text += Offset(kind_ == Kind::Utc ? 0 : ZoneOffset().Ticks() / TimeSpan::kTicksPerSecond);
        break;
      case 'K':
        if (kind_ == Kind::Utc) text += 'Z';
        if (kind_ == Kind::Local) text += Offset(ZoneOffset().Ticks() / TimeSpan::kTicksPerSecond);
        break;
      default:
        text += token;
    }
  }
  return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
  Parser parser{text};
  while (!pattern.empty()) {
    const bool quoted = pattern[0] == '\'' || pattern[0] == '"';
    if (quoted ? !parser.Literal(TakeLiteral(pattern)) : !parser.Token(TakeToken(pattern))) return std::nullopt;
  }
  // Text left over is a failure, so "yyyy-MM-dd" does not accept a date with a time behind it.
  return parser.text.empty() ? parser.Result() : std::nullopt;
}

std::optional<DateTime> DateTime::ParseCommon(std::string_view text) {
  // The first that fits holds, so that 03/04/2025 is the 4th of March.
  constexpr std::string_view patterns[] = {
      "yyyy-MM-dd HH:mm:ss", "yyyy-MM-ddTHH:mm:ss", "yyyy/MM/dd HH:mm:ss", "yyyy-MM-dd",        "yyyy/MM/dd",
      "MM/dd/yyyy HH:mm:ss", "MM/dd/yyyy",          "dd/MM/yyyy HH:mm:ss", "dd/MM/yyyy",        "yyyy/MM/dd H:mm:ss",
      "yyyy/MM/dd H:mm",     "yyyy/MM/dd H",        "MM/dd/yyyy H:mm:ss",  "MM/dd/yyyy H:mm",   "MM/dd/yyyy H",
      "dd/MM/yyyy H:mm:ss",  "dd/MM/yyyy H:mm",     "dd/MM/yyyy H",        "yyyy/M/d HH:mm:ss", "yyyy/M/d HH:mm",
      "yyyy/M/d H:mm:ss",    "yyyy/M/d H:mm",       "yyyy/M/d H",          "M/d/yyyy HH:mm:ss", "M/d/yyyy HH:mm",
      "M/d/yyyy H:mm:ss",    "M/d/yyyy H:mm",       "M/d/yyyy H",          "d/M/yyyy HH:mm:ss", "d/M/yyyy HH:mm",
      "d/M/yyyy H:mm:ss",    "d/M/yyyy H:mm",       "d/M/yyyy H",
  };
  // 25/12/2024 fails as "MM/dd/yyyy" because Result finds no month 25, and is then read as
  // "dd/MM/yyyy".
  for (const std::string_view pattern : patterns) {
    if (const std::optional<DateTime> time = Parse(text, pattern)) return time;
  }
  return std::nullopt;
}

std::optional<DateTime> DateTime::ParseIso(std::string_view text) {
  for (const std::string_view pattern :
       {"yyyy-MM-ddTHH:mm:ssK", "yyyy-MM-ddTHH:mm:ss.FFFFFFFK", "yyyy-MM-ddTHH:mmK", "yyyy-MM-dd"}) {
    const std::optional<DateTime> time = Parse(text, pattern);
    // Kind Utc without a "Z" at the end means that the text had an offset. A text without a zone
    // stays Unspecified.
    if (time) return time->GetKind() == Kind::Utc && !text.ends_with('Z') ? time->ToLocal() : *time;
  }
  return std::nullopt;
}

std::optional<DateTime> DateTime::ParseHttp(std::string_view text) {
  // Some hosts write "+0000", also behind "GMT".
  constexpr std::string_view kZero = "+0000";
  if (text.ends_with(kZero)) {
    std::string plain(text.substr(0, text.size() - kZero.size()));
    while (plain.ends_with(' ')) plain.pop_back();
    // The text handed on ends with "GMT" either way, so this calls itself only once.
    return ParseHttp(plain.ends_with("GMT") ? plain : plain + " GMT");
  }
  for (const std::string_view pattern : {"ddd, dd MMM yyyy HH:mm:ss 'GMT'", "dddd, dd-MMM-yy HH:mm:ss 'GMT'"}) {
    // The quotes make GMT a literal; otherwise its M would ask for a month. A literal sets no
    // zone, so the kind is set here.
    if (const std::optional<DateTime> time = Parse(text, pattern)) return time->As(Kind::Utc);
  }
  return std::nullopt;
}

}  // namespace engine
