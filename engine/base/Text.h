// Plain operations on UTF-8 texts. All compare and sort by bytes, whatever the language of the system.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// Without white space at both ends; also the white space of other scripts (no-break, ideographic and the like).
std::string_view Trim(std::string_view text);
inline bool IsBlank(std::string_view text) {
  return Trim(text).empty();
}

// All pieces between the separators, empty ones included; one empty piece for an empty text. They point into the text.
std::vector<std::string_view> Split(std::string_view text, char separator);
// Of a text that is gone at once nothing would be left to point into: keep it first.
template <class Text>
requires std::is_same_v<std::remove_const_t<Text>, std::string>
void Split(Text&& text, char separator) = delete;
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

// Letters of the English alphabet only.
std::string Lower(std::string_view text);
std::string Upper(std::string_view text);
bool EqualIgnoringCase(std::string_view a, std::string_view b);

// Takes the next character off the front; a damaged one reads as U+FFFD. The text must not be empty.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);
std::size_t CountCharacters(std::string_view text);

}  // namespace engine
