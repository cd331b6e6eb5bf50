#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A whole number of any size. What fits into 64 bits costs no more than an integer.
class BigInt {
 public:
  BigInt();
  BigInt(std::integral auto value) : BigInt(static_cast<std::int64_t>(value), value > 0) {}
  // Towards zero. The value must be finite.
  explicit BigInt(double value);
  BigInt(const BigInt& other);
  BigInt(BigInt&&) noexcept;
  BigInt& operator=(const BigInt& other);
  BigInt& operator=(BigInt&&) noexcept;
  ~BigInt();

  // Decimal digits with an optional sign; white space around them is ignored.
  static std::optional<BigInt> Parse(std::string_view text);
  std::string ToString() const;
  // What does not fit becomes the nearest limit.
  int ToInt() const;
  std::int64_t ToInt64() const;
  double ToDouble() const;

  BigInt operator-() const;
  friend BigInt operator+(const BigInt& a, const BigInt& b);
  friend BigInt operator-(const BigInt& a, const BigInt& b);
  friend BigInt operator*(const BigInt& a, const BigInt& b);
  // Towards zero; the remainder has the sign of a. A zero divisor throws std::domain_error.
  friend BigInt operator/(const BigInt& a, const BigInt& b);
  friend BigInt operator%(const BigInt& a, const BigInt& b);
  BigInt& operator+=(const BigInt& o) { return *this = *this + o; }
  BigInt& operator-=(const BigInt& o) { return *this = *this - o; }
  BigInt& operator*=(const BigInt& o) { return *this = *this * o; }
  BigInt& operator/=(const BigInt& o) { return *this = *this / o; }

  friend bool operator==(const BigInt& a, const BigInt& b) { return (a <=> b) == 0; }
  friend std::strong_ordering operator<=>(const BigInt& a, const BigInt& b);

 private:
  struct Large;
  // Bits of an unsigned value beyond the range of std::int64_t are told by positive.
  BigInt(std::int64_t bits, bool positive);
  explicit BigInt(Large large);
  static BigInt Divide(const BigInt& a, const BigInt& b, bool remainder);

  std::int64_t small_ = 0;
  // Set exactly when the value does not fit into small_.
  std::unique_ptr<Large> large_;
};

}  // namespace engine
