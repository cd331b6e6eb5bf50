/*
 * Shortens, scales and divides big integers in whole-number steps that cut and do not round.
 */
#include "game/core/tools/BigIntegerTool.h"

#include <stdexcept>

namespace ToolModule::BigIntegerTool {

std::string ToShortString(std::string_view value) {
  // After these come "AA", "AB" and so on up to "AY".
  constexpr std::string_view kFirst[] = {"", "K", "M", "B", "T", "Q"};
  constexpr int kNamed = std::size(kFirst), kEnd = 31;
  int thousands = 0;
  // Three digits go per round until four or fewer characters are left: 1234567 becomes 1234 after
  // one round and reads "1234K".
  while (value.size() > 4) {
    value.remove_suffix(3);
    if (++thousands == kEnd) return std::string(value) + "--";
  }
  std::string text(value);
  if (thousands < kNamed) return text.append(kFirst[thousands]);
  // The second letter counts on from the named signs: 6 thousands give "AA", 30 give "AY".
  return text + 'A' + static_cast<char>('A' + thousands - kNamed);
}

engine::BigInt MultiplyWithFloat(const engine::BigInt& a, float b) {
  constexpr int kParts = 1'000'000;
  // The factor becomes millionths, 1.5 being 1500000, and the division comes last so that its
  // fraction still counts.
  return a * engine::BigInt(static_cast<double>(b * kParts)) / kParts;
}

std::string DivideAndCalculatePercentage(const engine::BigInt& dividend, const engine::BigInt& divisor) {
  if (divisor == 0) throw std::domain_error("Divisor cannot be zero.");
  // Multiplying first keeps the fraction: 1 of 3 gives 33, where dividing first would give 0.
  return (dividend * 100 / divisor).ToString();
}

}  // namespace ToolModule::BigIntegerTool
