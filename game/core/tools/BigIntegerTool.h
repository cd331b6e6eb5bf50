#pragma once

#include <string>
#include <string_view>

#include "engine/base/BigInt.h"

namespace ToolModule::BigIntegerTool {

// At most four characters and a sign for the thousands left out: 12345 is "12K". Nothing is rounded.
std::string ToShortString(std::string_view value);
inline std::string ToShortString(const engine::BigInt& value) {
  return ToShortString(value.ToString());
}
inline engine::BigInt Min(const engine::BigInt& a, const engine::BigInt& b) {
  return a <= b ? a : b;
}
// The factor counts to six decimals; the product is cut to a whole number.
engine::BigInt MultiplyWithFloat(const engine::BigInt& a, float b);
// How many hundredths of the divisor the dividend is. Raises for a divisor of 0.
std::string DivideAndCalculatePercentage(const engine::BigInt& dividend, const engine::BigInt& divisor);

}  // namespace ToolModule::BigIntegerTool
