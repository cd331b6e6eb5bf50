#pragma once

#include <charconv>
#include <string>
#include <string_view>

#include "engine/base/Number.h"
#include "engine/json/JsonStyle.h"

namespace engine {

// What all levels of one reading share.
struct JsonReader {
  const JsonStyle& style;
  // Where reading stopped and why.
  std::string path, why;
};

// A whole text as a number, with a period as the decimal point and without white space. Whole numbers may also be
// written with zeros behind the point or with an exponent.
template <class T>
bool ParseJsonNumber(std::string_view text, T& out) {
  const char* end = text.data() + text.size();
  if (const auto [at, error] = std::from_chars(text.data(), end, out); at == end && error == std::errc()) return true;
  if constexpr (std::is_integral_v<T>) {
    double real = 0;
    const auto [at, error] = std::from_chars(text.data(), end, real);
    const std::optional<T> integer = ExactInteger<T>(real);
    if (at != end || error != std::errc() || !integer) return false;
    out = *integer;
    return true;
  }
  return false;
}

}  // namespace engine
