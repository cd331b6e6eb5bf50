// Enumerations whose values are known by name at run time: declare them with NAMED_ENUM.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// NAMED_ENUM(Rarity, R, SR, SSR = 5, SSSR); is an enum class over int. A value may be given as a decimal number.
#define NAMED_ENUM(Name, ...) NAMED_ENUM_OF(Name, int, __VA_ARGS__)
#define NAMED_ENUM_OF(Name, Type, ...)               \
  enum class Name : Type { __VA_ARGS__ };            \
  constexpr std::string_view EnumDeclaration(Name) { \
    return #__VA_ARGS__;                             \
  }                                                  \
  static_assert(true)
// The same inside a class.
#define NAMED_ENUM_MEMBER(Name, ...)                        \
  enum class Name : int { __VA_ARGS__ };                    \
  friend constexpr std::string_view EnumDeclaration(Name) { \
    return #__VA_ARGS__;                                    \
  }                                                         \
  static_assert(true)

namespace engine {

class EnumNames {
 public:
  // From the text between the braces of the declaration.
  explicit EnumNames(std::string_view declaration);
  ~EnumNames();

  template <class E>
  static const EnumNames& Of() {
    static const EnumNames names(EnumDeclaration(E()));
    return names;
  }

  // In the order of declaration.
  const std::vector<std::pair<std::string_view, std::int64_t>>& All() const { return all_; }
  // Empty for a value without a name.
  std::string_view Name(std::int64_t value) const;
  // A name in exact case or a decimal number (of a value with or without a name); blanks around it are ignored.
  std::optional<std::int64_t> Parse(std::string_view text) const;

 private:
  std::vector<std::pair<std::string_view, std::int64_t>> all_;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires {
  EnumDeclaration(E());
};

template <NamedEnum E>
std::string_view EnumName(E value) {
  return EnumNames::Of<E>().Name(static_cast<std::int64_t>(value));
}

template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view text) {
  const std::optional<std::int64_t> value = EnumNames::Of<E>().Parse(text);
  return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

}  // namespace engine
