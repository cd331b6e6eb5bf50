// How the messages of the game server are declared: a RECORD whose members travel under their own names in snake case
// (UserId as "user_id").
#pragma once

#include <algorithm>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/json/Record.h"

// A member of any type that a RECORD can hold; lists and maps are always sent, also when they are empty.
#define FIELD(name, ...) STORED_AS(name, NakamaHttp::kSnakeCase<#name>.Text(), __VA_ARGS__)
// Texts of an answer; one that the server leaves out reads as empty.
#define TEXTS(...) ENGINE_FOR_EACH(NAKAMA_TEXT, __VA_ARGS__) static_assert(true)
// Texts of a request: one without a value is left out, an empty one is sent.
#define OPTIONAL_TEXTS(...) ENGINE_FOR_EACH(NAKAMA_OPTIONAL_TEXT, __VA_ARGS__) static_assert(true)

#define NAKAMA_TEXT(name) FIELD(name, std::string);
#define NAKAMA_OPTIONAL_TEXT(name) FIELD(name, std::optional<std::string>);

namespace NakamaHttp {

template <std::size_t N>
struct Name {
  constexpr Name(const char (&text)[N]) { std::copy_n(text, N, letters); }
  char letters[N];
};

struct SnakeCase {
  constexpr explicit SnakeCase(std::string_view name) {
    for (const char letter : name) {
      const bool capital = letter >= 'A' && letter <= 'Z';
      if (capital && size) letters[size++] = '_';
      letters[size++] = capital ? static_cast<char>(letter - 'A' + 'a') : letter;
    }
  }
  constexpr std::string_view Text() const { return {letters, size}; }
  char letters[48] = {};
  std::size_t size = 0;
};
template <Name name>
inline constexpr SnakeCase kSnakeCase{std::string_view(name.letters)};

}  // namespace NakamaHttp
