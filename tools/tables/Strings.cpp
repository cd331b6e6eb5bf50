/*
 * Turns text into numbers and back for the tables, strictly in reading and as short as possible in
 * writing.
 */
#include "tools/tables/Strings.h"

#include <charconv>
#include <cmath>
#include <cstdio>

namespace tables {

bool ReadNumber(std::string_view text, double& number) {
  if (text.starts_with('+')) text.remove_prefix(1);
  const auto end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number);
  // The number must fill the whole text: "12px" is refused, and so are "inf" and "nan".
  return !text.empty() && error == std::errc() && stop == end && std::isfinite(number);
}

std::string NumberText(double number, int decimals) {
  char text[64];
  std::snprintf(text, sizeof text, "%.*f", decimals, number);
  std::string result = text;
  if (result.find('.') != result.npos) {
    result.erase(result.find_last_not_of('0') + 1);
    if (result.ends_with('.')) result.pop_back();
  }
  // -0.0000001 is printed as "-0.000000" and cut to "-0".
  return result == "-0" ? "0" : result;
}

}  // namespace tables
