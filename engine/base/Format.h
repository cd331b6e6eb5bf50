#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/EnumNames.h"

namespace engine {

class BigInt;
class DateTime;
class TimeSpan;

// One argument of Format. It points to texts, so it must not outlive the call.
class FormatArgument {
 public:
  FormatArgument(bool value) : kind_(Kind::Text), text_(value ? "True" : "False") {}
  FormatArgument(std::integral auto value) : kind_(Kind::Integer), integer_(static_cast<std::int64_t>(value)) {}
  FormatArgument(float value) : kind_(Kind::Float), real_(value) {}
  FormatArgument(double value) : kind_(Kind::Double), real_(value) {}
  FormatArgument(NamedEnum auto value) : kind_(Kind::Text), text_(EnumName(value)) {}
  FormatArgument(const char* text) : kind_(Kind::Text), text_(text ? text : "") {}
  FormatArgument(std::string_view text) : kind_(Kind::Text), text_(text) {}
  FormatArgument(const std::string& text) : kind_(Kind::Text), text_(text) {}
  FormatArgument(const BigInt& value) : kind_(Kind::Big), object_(&value) {}
  FormatArgument(const DateTime& value) : kind_(Kind::Date), object_(&value) {}
  FormatArgument(const TimeSpan& value) : kind_(Kind::Span), object_(&value) {}

  // Numbers by the patterns of FormatNumber, dates by those of DateTime; texts ignore the pattern.
  std::string ToString(std::string_view pattern) const;

 private:
  enum class Kind { Integer, Float, Double, Text, Big, Date, Span };
  Kind kind_;
  std::int64_t integer_ = 0;
  double real_ = 0;
  std::string_view text_;
  const void* object_ = nullptr;
};

// Puts the arguments in place of "{0}", "{1:00}", "{2,8}" and so on; "{{" and "}}" stand for single braces. A
// placeholder without an argument stays as it is.
std::string FormatList(std::string_view pattern, const FormatArgument* arguments, std::size_t count);

template <class... T>
std::string Format(std::string_view pattern, const T&... arguments) {
  const FormatArgument list[] = {FormatArgument(arguments)..., FormatArgument(0)};
  return FormatList(pattern, list, sizeof...(T));
}

}  // namespace engine
