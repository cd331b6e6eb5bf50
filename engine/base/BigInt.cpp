/*
 * Calculates in plain 64-bit integers as long as values fit and in OpenSSL numbers beyond that.
 * The operators try the small form first; where a side is large or the result might not fit, they
 * turn both sides into Large, compute there and hand the result to BigInt(Large). That constructor
 * puts whatever fits back into small_, so each value has just one form, on which ToInt64 relies
 * when it answers with a limit.
 */
#include "engine/base/BigInt.h"

#include <openssl/bn.h>

#include <cassert>
#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>
#include <utility>

#include "engine/base/Text.h"

namespace engine {

struct BigInt::Large {
  Large() : number(BN_new()) {}
  explicit Large(const BigInt& value) : number(value.large_ ? BN_dup(value.large_->number) : BN_new()) {
    if (value.large_) return;
    // Subtracting from 0 as unsigned also gives the magnitude of the smallest integer, 2^63, where
    // a signed negation would overflow.
    const std::uint64_t magnitude =
        value.small_ < 0 ? 0 - static_cast<std::uint64_t>(value.small_) : static_cast<std::uint64_t>(value.small_);
    BN_set_word(number, magnitude);
    BN_set_negative(number, value.small_ < 0);
  }
  Large(Large&& other) noexcept : number(std::exchange(other.number, nullptr)) {}
  Large& operator=(Large&&) = delete;
  ~Large() { BN_free(number); }

  BIGNUM* number;
};

namespace {

BN_CTX* Context() {
  // Scratch space for OpenSSL, one for each thread because it must not be used by two at once.
  thread_local const std::unique_ptr<BN_CTX, void (*)(BN_CTX*)> context(BN_CTX_new(), BN_CTX_free);
  return context.get();
}

}  // namespace

// An unsigned 2^64 - 1 arrives as -1 with positive set, and the cast back to unsigned restores it.
BigInt::BigInt(std::int64_t bits, bool positive) : small_(bits) {
  if (bits >= 0 || !positive) return;
  small_ = 0;
  large_ = std::make_unique<Large>();
  BN_set_word(large_->number, static_cast<std::uint64_t>(bits));
}

BigInt::BigInt(Large large) {
  const int bits = BN_num_bits(large.number);
  const bool negative = BN_is_negative(large.number);
  const std::uint64_t magnitude = bits <= 64 ? BN_get_word(large.number) : 0;
  constexpr std::uint64_t limit = 1ull << 63;
  // 2^63 needs 64 bits and stays large, but -2^63 fits: it is the one 64-bit magnitude let
  // through.
  if (bits < 64 || (negative && bits == 64 && magnitude == limit)) {
    small_ = static_cast<std::int64_t>(negative ? 0 - magnitude : magnitude);
  } else {
    large_ = std::make_unique<Large>(std::move(large));
  }
}

BigInt::BigInt(double value) {
  assert(std::isfinite(value));
  if (std::abs(value) < 0x1p63) {
    small_ = static_cast<std::int64_t>(value);
    return;
  }
  // A double holds 53 bits, so scaling the mantissa by 2^53 gives an exact integer. For 2^64 the
  // mantissa is 0.5 and the exponent 65: 2^52 is shifted left by 12. The exponent is at least 64
  // here, so the shift is never negative.
  int exponent = 0;
  const double mantissa = std::frexp(value, &exponent);
  Large large(BigInt(static_cast<std::int64_t>(std::ldexp(mantissa, 53))));
  BN_lshift(large.number, large.number, exponent - 53);
  *this = BigInt(std::move(large));
}

BigInt::BigInt(const BigInt& other)
    : small_(other.small_), large_(other.large_ ? std::make_unique<Large>(other) : nullptr) {}
BigInt::BigInt() = default;
BigInt::BigInt(BigInt&&) noexcept = default;
BigInt& BigInt::operator=(const BigInt& other) {
  return *this = BigInt(other);
}
BigInt& BigInt::operator=(BigInt&&) noexcept = default;
BigInt::~BigInt() = default;

std::optional<BigInt> BigInt::Parse(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+')) {
    text.remove_prefix(1);
    // Otherwise +-5 would pass as -5.
    if (text.starts_with('-')) return std::nullopt;
  }
  const std::string digits(text);
  const std::size_t start = digits.starts_with('-') ? 1 : 0;
  if (digits.size() == start || digits.find_first_not_of("0123456789", start) != std::string::npos) return std::nullopt;
  // Up to 18 characters always fit into 64 bits. Longer text with a small value, such as one with
  // leading zeros, is put back by BigInt(Large).
  if (digits.size() < 19) return BigInt(static_cast<std::int64_t>(std::strtoll(digits.c_str(), nullptr, 10)));
  Large large;
  BN_dec2bn(&large.number, digits.c_str());
  return BigInt(std::move(large));
}

std::string BigInt::ToString() const {
  if (!large_) return std::to_string(small_);
  char* text = BN_bn2dec(large_->number);
  std::string result(text);
  OPENSSL_free(text);
  return result;
}

std::int64_t BigInt::ToInt64() const {
  if (!large_) return small_;
  return BN_is_negative(large_->number) ? std::numeric_limits<std::int64_t>::min()
                                        : std::numeric_limits<std::int64_t>::max();
}

int BigInt::ToInt() const {
  constexpr std::int64_t lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(ToInt64(), lowest, highest));
}

double BigInt::ToDouble() const {
  if (!large_) return static_cast<double>(small_);
  // Decimal text leaves the rounding to from_chars. A large value can only fail by being too big,
  // such as 10^400, which becomes infinity with its sign.
  const std::string text = ToString();
  double value = 0;
  const bool tooLarge = std::from_chars(text.data(), text.data() + text.size(), value).ec != std::errc();
  return tooLarge ? std::copysign(std::numeric_limits<double>::infinity(), text[0] == '-' ? -1 : 1) : value;
}

BigInt BigInt::operator-() const {
  // Subtraction also covers the smallest integer, whose negation 2^63 becomes large.
  return BigInt() - *this;
}

BigInt operator+(const BigInt& a, const BigInt& b) {
  std::int64_t sum = 0;
  // 2^63 - 1 plus 1 overflows, so it is computed again as Large and stays there.
  if (!a.large_ && !b.large_ && !__builtin_add_overflow(a.small_, b.small_, &sum)) return sum;
  BigInt::Large result(a);
  BN_add(result.number, result.number, BigInt::Large(b).number);
  return BigInt(std::move(result));
}

BigInt operator-(const BigInt& a, const BigInt& b) {
  std::int64_t difference = 0;
  if (!a.large_ && !b.large_ && !__builtin_sub_overflow(a.small_, b.small_, &difference)) return difference;
  BigInt::Large result(a);
  BN_sub(result.number, result.number, BigInt::Large(b).number);
  return BigInt(std::move(result));
}

BigInt operator*(const BigInt& a, const BigInt& b) {
  std::int64_t product = 0;
  if (!a.large_ && !b.large_ && !__builtin_mul_overflow(a.small_, b.small_, &product)) return product;
  BigInt::Large result(a);
  BN_mul(result.number, result.number, BigInt::Large(b).number, Context());
  return BigInt(std::move(result));
}

BigInt BigInt::Divide(const BigInt& a, const BigInt& b, bool remainder) {
  if (b == BigInt()) throw std::domain_error("division by zero");
  // The smallest integer divided by -1 is the one quotient that does not fit.
  if (!a.large_ && !b.large_ && b.small_ != -1) return remainder ? a.small_ % b.small_ : a.small_ / b.small_;
  Large quotient, rest;
  // BN_div cuts towards zero like the integer operators: -7 by 2 gives -3 and the rest -1.
  BN_div(quotient.number, rest.number, Large(a).number, Large(b).number, Context());
  return BigInt(std::move(remainder ? rest : quotient));
}

BigInt operator/(const BigInt& a, const BigInt& b) {
  return BigInt::Divide(a, b, false);
}
BigInt operator%(const BigInt& a, const BigInt& b) {
  return BigInt::Divide(a, b, true);
}

std::strong_ordering operator<=>(const BigInt& a, const BigInt& b) {
  if (!a.large_ && !b.large_) return a.small_ <=> b.small_;
  // A small side is widened first, so mixed forms compare by value; equality comes through here
  // too.
  return BN_cmp(BigInt::Large(a).number, BigInt::Large(b).number) <=> 0;
}

}  // namespace engine
