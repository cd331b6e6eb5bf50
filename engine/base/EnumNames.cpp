/*
 * Turns the text of an enum declaration into pairs of name and value and searches them both ways.
 * The constructor cuts at commas and counts as the language does; Name and Parse scan in order, so
 * the first match wins. The names are views into the declaration, which must outlive this object.
 */
#include "engine/base/EnumNames.h"

#include <cassert>
#include <charconv>

#include "engine/base/Text.h"

namespace engine {

namespace {

std::optional<std::int64_t> Number(std::string_view text) {
  // from_chars takes a minus sign but no plus.
  if (text.starts_with('+')) text.remove_prefix(1);
  std::int64_t value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

}  // namespace

EnumNames::EnumNames(std::string_view declaration) {
  std::int64_t next = 0;
  while (!declaration.empty()) {
    const std::size_t comma = std::min(declaration.find(','), declaration.size());
    std::string_view name = declaration.substr(0, comma);
    declaration.remove_prefix(std::min(comma + 1, declaration.size()));
    if (const std::size_t equals = name.find('='); equals != std::string_view::npos) {
      const std::optional<std::int64_t> value = Number(Trim(name.substr(equals + 1)));
      assert(value && "a named enumeration gives its values as decimal numbers");
      // Counting goes on from a given value: "R, SR, SSR = 5, SSSR" gives 0, 1, 5, 6.
      next = value.value_or(next);
      name = name.substr(0, equals);
    }
    name = Trim(name);
    if (!name.empty()) all_.emplace_back(name, next++);
  }
}

EnumNames::~EnumNames() = default;

std::string_view EnumNames::Name(std::int64_t value) const {
  for (const auto& [name, number] : all_) {
    if (number == value) return name;
  }
  return {};
}

std::optional<std::int64_t> EnumNames::Parse(std::string_view text) const {
  text = Trim(text);
  for (const auto& [name, number] : all_) {
    if (name == text) return number;
  }
  return Number(text);
}

}  // namespace engine
