/*
 * Fills placeholders in a pattern with arguments turned into text. FormatList eats the pattern
 * from the front, copying plain stretches and handling one brace at a time, and ToString picks the
 * conversion by the kind stored in the argument. Malformed placeholders are copied to the result
 * and raise no error.
 */
#include "engine/base/Format.h"

#include "engine/base/BigInt.h"
#include "engine/base/DateTime.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace engine {

std::string FormatArgument::ToString(std::string_view pattern) const {
  switch (kind_) {
    case Kind::Integer:
      return FormatNumber(integer_, pattern);
    case Kind::Float:
      return FormatNumber(static_cast<float>(real_), pattern);
    case Kind::Double:
      return FormatNumber(real_, pattern);
    case Kind::Big:
      return static_cast<const BigInt*>(object_)->ToString();
    case Kind::Date:
      return static_cast<const DateTime*>(object_)->ToString(pattern);
    case Kind::Span:
      return static_cast<const TimeSpan*>(object_)->ToString();
    case Kind::Text:
      break;
  }
  return std::string(text_);
}

std::string FormatList(std::string_view pattern, const FormatArgument* arguments, std::size_t count) {
  std::string result;
  while (!pattern.empty()) {
    const std::size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
    result += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.empty()) break;
    const std::size_t end = pattern.find('}');
    // Doubled braces are tested before placeholders, so "{{0}}" comes out as "{0}".
    if (pattern.size() > 1 && pattern[1] == pattern[0]) {
      result += pattern[0];
      pattern.remove_prefix(2);
      continue;
    }
    if (pattern[0] == '}' || end == std::string_view::npos) {
      result += pattern[0];
      pattern.remove_prefix(1);
      continue;
    }
    const std::string_view inside = pattern.substr(1, end - 1);
    const std::size_t colon = std::min(inside.find(':'), inside.size());
    // Only a comma before the colon starts a width; in "{0:#,0}" it belongs to the number pattern.
    const std::size_t comma = std::min(inside.find(','), colon);
    const std::optional<int> index = ParsePlainInt(inside.substr(0, comma));
    if (!index || *index < 0 || static_cast<std::size_t>(*index) >= count) {
      result += pattern.substr(0, end + 1);
    } else {
      // The min keeps substr within the text when there is no colon; the pattern is then empty.
      std::string text = arguments[*index].ToString(inside.substr(std::min(colon + 1, inside.size())));
      const int width = comma < colon ? ParsePlainInt(inside.substr(comma + 1, colon - comma - 1)).value_or(0) : 0;
      const std::size_t size = CountCharacters(text), wanted = static_cast<std::size_t>(std::abs(width));
      // A positive width pads in front: "{0,5}" with "ab" puts three blanks before it. Longer text
      // is not cut.
      if (size < wanted) text.insert(width > 0 ? 0 : text.size(), wanted - size, ' ');
      result += text;
    }
    pattern.remove_prefix(end + 1);
  }
  return result;
}

}  // namespace engine
