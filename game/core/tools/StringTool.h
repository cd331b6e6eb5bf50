// Reading the texts of configuration cells, and texts for the screen. Bad input gives a fixed default.
#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/BigInt.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"

namespace ToolModule::StringTool {

// 12, 12.0 and 1e3 are whole numbers; 0 for anything else.
int ToInt(std::string_view text);
// A comma counts as a decimal point. 0 for a blank, and, with a line in the log, for what is no number.
float ToFloat(std::string_view text);
// "true", "1", "yes", "on" and "y" in any case, and whole numbers other than 0.
bool ToBool(std::string_view text);
engine::BigInt ToBigInter(std::string_view text);
// By exact name or number; the value 0 for anything else.
template <engine::NamedEnum E>
E ToEnum(std::string_view text) {
  return engine::ParseEnum<E>(text).value_or(E{});
}
// Every piece, empty ones included; none for an empty text.
std::vector<std::string> ToList(std::string_view content, char separator = ',');

namespace detail {
std::vector<std::pair<std::string_view, std::string_view>> Entries(std::string_view content);
[[noreturn]] void FailOnKey(std::string_view key);
int StrictInt(std::string_view text);
float StrictFloat(std::string_view text);
std::string Translate(std::string_view key, const engine::FormatArgument* arguments, std::size_t count);

template <class T>
T Convert(std::string_view text) {
  if constexpr (std::is_same_v<T, std::vector<std::string>>) {
    return ToList(text);
  } else if constexpr (std::is_floating_point_v<T>) {
    return StrictFloat(text);
  } else if constexpr (std::is_integral_v<T>) {
    return StrictInt(text);
  } else {
    return T(text);
  }
}
}  // namespace detail

// "R:70;SR:25" in its written order. Entries without exactly one ":" are passed over; a value of the wrong type or a
// key that stands twice raises an ArgumentError.
template <class K, class V>
engine::OrderedMap<K, V> ToDictionary(std::string_view content) {
  engine::OrderedMap<K, V> all;
  for (const auto& [key, value] : detail::Entries(content)) {
    if (!all.TryAdd(detail::Convert<K>(key), detail::Convert<V>(value)).second) detail::FailOnKey(key);
  }
  return all;
}

bool IsNullOrEmpty(std::string_view text, bool trimSpaces = true);

// The text behind a key in the player's language, with "{0}" and so on replaced by the arguments. Empty for a key
// without a text.
template <class... A>
std::string GetLocalization(std::string_view key, const A&... arguments) {
  const engine::FormatArgument list[] = {engine::FormatArgument(arguments)..., engine::FormatArgument(0)};
  return detail::Translate(key, list, sizeof...(A));
}

// The text with the icon of this name in front; the text alone without a name.
std::string ToSpriteTag(std::string_view value, std::string_view id);
inline std::string ToRichTextSprite(std::string_view value, std::string_view id) {
  return ToSpriteTag(value, id);
}
inline std::string ToSpriteText(std::string_view value, std::string_view id) {
  return ToSpriteTag(value, id);
}
inline std::string ToInlineSpriteText(std::string_view value, std::string_view id) {
  return ToSpriteTag(value, id);
}

}  // namespace ToolModule::StringTool
