/*
 * Turns text into numbers and numbers into text. Reading strips white space and a plus sign, then
 * from_chars has to use up all the rest. Writing goes through Decimal: FromScientific splits the
 * output of to_chars into digits and a point, and ShortestText or Write lays them out. Write
 * follows a Shape made from the pattern and rounds the decimal digits, not the binary value.
 */
#include "engine/base/Number.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/Text.h"

namespace engine {

namespace {

template <class T>
std::optional<T> ParseReal(std::string_view text) {
  text = Trim(text);
  // from_chars knows no plus sign, and takes words like "inf".
  if (text.starts_with('+') && text.size() > 1 && text[1] != '-') text.remove_prefix(1);
  const std::size_t start = text.starts_with('-') ? 1 : 0;
  // Requires a digit or a point after the sign, which refuses inf and nan. A plus kept before a
  // minus fails here too, so +-5 is no number.
  if (start >= text.size() || !(text[start] == '.' || (text[start] >= '0' && text[start] <= '9'))) return std::nullopt;
  T value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (end != text.data() + text.size() || error != std::errc()) return std::nullopt;
  return value;
}

template <class T>
std::optional<T> ParseDigits(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+') && text.size() > 1 && text[1] != '-') text.remove_prefix(1);
  T value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (text.empty() || end != text.data() + text.size() || error != std::errc()) return std::nullopt;
  return value;
}

template <class T>
std::optional<T> ParseWhole(std::string_view text) {
  if (const std::optional<T> value = ParseDigits<T>(text)) return value;
  // Only what ParseDigits refuses gets here: 1e3 is read as 1000.0 and accepted, 12.5 has a
  // fraction and is refused.
  const std::optional<double> real = ParseReal<double>(text);
  return real ? ExactInteger<T>(*real) : std::nullopt;
}

// A number as decimal digits: 0.d1d2d3... times ten to the power of point.
struct Decimal {
  bool negative = false;
  std::string digits;
  int point = 0;

  // Keeps so many digits; halves go up.
  void Round(int keep) {
    if (keep >= static_cast<int>(digits.size())) return;
    const bool up = keep >= 0 && digits[static_cast<std::size_t>(keep)] >= '5';
    digits.resize(static_cast<std::size_t>(std::max(keep, 0)));
    if (!up) return;
    // Carries through nines: 996 kept to two digits turns 99 into 00, then gets a 1 in front and
    // the point moves up by one, so 9.96 becomes 10.0.
    std::size_t i = digits.size();
    while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
    if (i > 0) {
      ++digits[i - 1];
    } else {
      digits.insert(0, "1");
      ++point;
    }
  }
};

// From the text of to_chars in scientific form.
Decimal FromScientific(std::string_view text) {
  // Takes 1.25e+02 to the digits 125 and the point 3, which is 0.125 times 1000. The point is one
  // more than the exponent because the scientific form has a digit before its period.
  Decimal decimal;
  if (text.starts_with('-')) decimal.negative = true, text.remove_prefix(1);
  const std::size_t e = text.find('e');
  for (const char c : text.substr(0, e)) {
    if (c != '.') decimal.digits += c;
  }
  decimal.point = ParseDigits<int>(text.substr(e + 1)).value_or(0) + 1;
  return decimal;
}

std::string NoNumber(double value) {
  return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
}

template <class T>
std::string ShortestText(T value) {
  if (!std::isfinite(value)) return NoNumber(value);
  // Covers negative zero too, which would otherwise be written with a sign.
  if (value == 0) return "0";
  char buffer[40];
  Decimal decimal =
      FromScientific({buffer, std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific).ptr});
  std::string digits = std::move(decimal.digits);
  const int size = static_cast<int>(digits.size()), point = decimal.point;
  std::string text = decimal.negative ? "-" : "";
  // The point is the exponent plus one: 1e15 has 16 and is written 1E+15, while 0.00001 has -4 and
  // is still written out.
  if (point > 15 || point < -4) {
    if (size > 1) digits.insert(1, ".");
    const int exponent = point - 1;
    text += digits + (exponent < 0 ? "E-" : "E+") + (std::abs(exponent) < 10 ? "0" : "") +
            std::to_string(std::abs(exponent));
  } else if (point <= 0) {
    text += "0." + std::string(static_cast<std::size_t>(-point), '0') + digits;
  } else {
    // Digits 12 with point 4 are padded to 1200, and 125 with point 2 becomes 12.5.
    if (size < point) digits.append(static_cast<std::size_t>(point - size), '0');
    if (size > point) digits.insert(static_cast<std::size_t>(point), ".");
    text += digits;
  }
  return text;
}

// What a pattern asks for.
struct Shape {
  std::string_view before, after;
  int least = 0, decimals = 0, leastDecimals = 0;
  bool groups = false;
};

Shape Custom(std::string_view pattern) {
  Shape shape;
  const std::size_t first = std::min(pattern.find_first_of("0#"), pattern.size());
  const std::size_t last = std::min(pattern.find_last_of("0#"), pattern.size() - 1);
  shape.before = pattern.substr(0, first);
  if (first == pattern.size()) return shape;
  shape.after = pattern.substr(last + 1);
  bool fraction = false;
  // For #,##0.0# this gives groups, least 1, decimals 2 and leastDecimals 1.
  for (const char c : pattern.substr(first, last + 1 - first)) {
    if (c == '.') {
      fraction = true;
    } else if (c == ',') {
      shape.groups = true;
    } else if (fraction) {
      ++shape.decimals;
      if (c == '0') shape.leastDecimals = shape.decimals;
    } else if (c == '0' || shape.least > 0) {
      // After the first 0 a # counts as a required place as well.
      ++shape.least;
    }
  }
  return shape;
}

std::string Write(Decimal decimal, std::string_view pattern) {
  Shape shape;
  const char letter = pattern.empty() ? '\0' : pattern[0];
  if (letter == 'F' || letter == 'N' || letter == 'D') {
    // The count is optional: F and N alone mean two decimals, D alone one digit.
    const int count = ParseDigits<int>(pattern.substr(1)).value_or(letter == 'D' ? 1 : 2);
    shape.least = letter == 'D' ? count : 1;
    shape.decimals = shape.leastDecimals = letter == 'D' ? 0 : count;
    shape.groups = letter == 'N';
  } else {
    shape = Custom(pattern);
    // Moving the point multiplies by 100 without a rounding error. It comes before Round, so the
    // decimals count on the percentage: 0.125 with 0.0% gives 12.5%.
    if (pattern.find('%') != std::string_view::npos) decimal.point += 2;
  }
  // The digits before the point and the wanted decimals stay: 1.005 with 0.00 has point 1, keeps
  // three digits, and the 5 behind them makes it 1.01.
  decimal.Round(decimal.point + shape.decimals);

  std::string whole, fraction;
  for (int i = 0; i < decimal.point; ++i) {
    whole += i < static_cast<int>(decimal.digits.size()) ? decimal.digits[static_cast<std::size_t>(i)] : '0';
  }
  for (int i = decimal.point; i < static_cast<int>(decimal.digits.size()); ++i) {
    fraction += i < 0 ? '0' : decimal.digits[static_cast<std::size_t>(i)];
  }
  if (decimal.point < 0 && !decimal.digits.empty()) {
    fraction.assign(static_cast<std::size_t>(-decimal.point), '0');
    fraction += decimal.digits;
  }
  // Zero in a percent pattern has point 2 and no digits, which made 00 here; least puts back what
  // the pattern needs.
  whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
  // Checked after rounding, so that -0.001 with 0.0 is written 0.0 and not -0.0.
  const bool zero = whole.empty() && fraction.find_first_not_of('0') == std::string::npos;
  if (static_cast<int>(whole.size()) < shape.least)
    whole.insert(0, static_cast<std::size_t>(shape.least) - whole.size(), '0');
  while (static_cast<int>(fraction.size()) > shape.leastDecimals && fraction.back() == '0') fraction.pop_back();
  if (static_cast<int>(fraction.size()) < shape.leastDecimals)
    fraction.resize(static_cast<std::size_t>(shape.leastDecimals), '0');
  if (shape.groups) {
    // Works from the right, so an inserted comma doesn't shift the places still to come: 1234567
    // becomes 1234,567, then 1,234,567.
    for (int i = static_cast<int>(whole.size()) - 3; i > 0; i -= 3) whole.insert(static_cast<std::size_t>(i), ",");
  }
  std::string text = decimal.negative && !zero ? "-" : "";
  text.append(shape.before).append(whole);
  if (!fraction.empty()) text.append(".").append(fraction);
  return text.append(shape.after);
}

std::string FormatReal(double value, int digits, std::string_view pattern) {
  if (!std::isfinite(value)) return NoNumber(value);
  char buffer[40];
  // One digit stands before the period, hence digits - 1. Cutting to so many digits hides the
  // binary error: the double nearest 1.005 lies slightly below it, but comes out as
  // 1.00500000000000.
  const char* end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific, digits - 1).ptr;
  Decimal decimal = FromScientific({buffer, end});
  if (value == 0) decimal = {};
  return Write(std::move(decimal), pattern);
}

}  // namespace

std::optional<float> ParseFloat(std::string_view text) {
  return ParseReal<float>(text);
}
std::optional<double> ParseDouble(std::string_view text) {
  return ParseReal<double>(text);
}
std::optional<int> ParseInt(std::string_view text) {
  return ParseWhole<int>(text);
}
std::optional<int> ParsePlainInt(std::string_view text) {
  return ParseDigits<int>(text);
}

std::string NumberText(float value) {
  return ShortestText(value);
}
std::string NumberText(double value) {
  return ShortestText(value);
}

std::string FormatNumber(float value, std::string_view pattern) {
  return pattern.empty() ? NumberText(value) : FormatReal(value, 7, pattern);
}

std::string FormatNumber(double value, std::string_view pattern) {
  return pattern.empty() ? NumberText(value) : FormatReal(value, 15, pattern);
}

std::string FormatNumber(std::int64_t value, std::string_view pattern) {
  std::string text = std::to_string(value);
  if (pattern.empty()) return text;
  if (pattern[0] == 'X' || pattern[0] == 'x') {
    char buffer[20];
    // A negative value is written as its 64-bit two's complement, so -1 gives sixteen f.
    std::string hex(buffer, std::to_chars(buffer, std::end(buffer), static_cast<std::uint64_t>(value), 16).ptr);
    const std::size_t least = static_cast<std::size_t>(ParseDigits<int>(pattern.substr(1)).value_or(1));
    if (hex.size() < least) hex.insert(0, least - hex.size(), '0');
    return pattern[0] == 'X' ? Upper(hex) : hex;
  }
  Decimal decimal;
  decimal.negative = value < 0;
  // The digits are taken from the text without its sign; negating the smallest 64-bit value would
  // overflow.
  if (value != 0) decimal.digits = text.substr(value < 0 ? 1 : 0);
  decimal.point = static_cast<int>(decimal.digits.size());
  return Write(std::move(decimal), pattern);
}

float RoundHalfEven(float value) {
  return std::nearbyint(value);
}
double RoundHalfEven(double value) {
  return std::nearbyint(value);
}
int RoundToInt(float value) {
  return TruncateToInt(std::nearbyint(value));
}
int FloorToInt(float value) {
  return TruncateToInt(std::floor(value));
}
int CeilToInt(float value) {
  return TruncateToInt(std::ceil(value));
}

int TruncateToInt(double value) {
  // Converting NaN or a value out of range to int is undefined, so these are sorted out before the
  // cast.
  if (std::isnan(value)) return 0;
  if (value >= 2147483647.0) return std::numeric_limits<int>::max();
  if (value <= -2147483648.0) return std::numeric_limits<int>::min();
  return static_cast<int>(value);
}

bool Approximately(float a, float b) {
  const float larger = std::max(std::abs(a), std::abs(b));
  // The comparison is strict, so the tiny constant is what makes zero equal to zero. Between
  // 1000000 and 1000000.5 the limit is about 1, and they count as equal.
  return std::abs(b - a) < std::max(1e-6f * larger, std::numeric_limits<float>::denorm_min() * 8);
}

}  // namespace engine
