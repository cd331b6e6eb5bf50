// Numbers as texts and as the rules round them.
#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Texts are read the same in every language: white space at both ends, a sign, digits, a period as the decimal point,
// an exponent; no group separators. None for anything else.
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
// The same forms with a whole value in range: 12, 12.0 and 1e3, but not 12.5.
std::optional<int> ParseInt(std::string_view text);
// White space, a sign and digits only.
std::optional<int> ParsePlainInt(std::string_view text);

// The shortest text that reads back as the same number; from 1e15 on with an exponent, as in 1E+15.
std::string NumberText(float value);
std::string NumberText(double value);

// By a pattern: "0", "00", "0.0", "0.#", "0.##", "#,##0", also with "%" (times 100) and other characters around it, or
// "F2", "N0", "D3", "X2". Halves go away from zero; only the 7 or 15 digits that the type can tell apart count, so that
// 1.005 becomes 1.01.
std::string FormatNumber(float value, std::string_view pattern);
std::string FormatNumber(double value, std::string_view pattern);
std::string FormatNumber(std::int64_t value, std::string_view pattern);

// The integer that a number is; none when it has a fraction or does not fit.
template <class T>
std::optional<T> ExactInteger(double value) {
  // Both limits as powers of two, which doubles hold exactly.
  constexpr double above = static_cast<double>(std::numeric_limits<T>::max() / 2 + 1) * 2;
  constexpr double lowest = std::is_signed_v<T> ? -above : 0;
  if (!(value >= lowest && value < above) || value != std::trunc(value)) return std::nullopt;
  return static_cast<T>(value);
}

// The nearest whole number; halves go to the even one.
float RoundHalfEven(float value);
double RoundHalfEven(double value);
int RoundToInt(float value);
// Towards zero. What no int can hold becomes the nearest limit, and a result that is no number 0.
int TruncateToInt(double value);
int FloorToInt(float value);
int CeilToInt(float value);
// Equal but for rounding errors: within a millionth of the larger value.
bool Approximately(float a, float b);

}  // namespace engine
