#pragma once

#include <cctype>
#include <string>
#include <string_view>
#include <vector>

#include "tools/Files.h"

namespace tables {

using tools::ReadFile;
using tools::WriteIfChanged;

inline std::string_view Trim(std::string_view text) {
  const auto from = text.find_first_not_of(" \t\r");
  return from == text.npos ? std::string_view() : text.substr(from, text.find_last_not_of(" \t\r") - from + 1);
}

// Splits at every separator and keeps empty pieces.
inline std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  for (size_t from = 0;;) {
    const auto to = text.find(separator, from);
    pieces.emplace_back(text.substr(from, to == text.npos ? to : to - from));
    if (to == text.npos) return pieces;
    from = to + 1;
  }
}

inline std::vector<std::string> Words(std::string_view text) {
  std::vector<std::string> words;
  for (auto& piece : Split(text, ' '))
    if (!Trim(piece).empty()) words.emplace_back(Trim(piece));
  return words;
}

// Calls visit for the word that follows each sign, without a quote before it.
template <class Visit>
void ForWordsAfter(std::string_view text, std::string_view sign, const Visit& visit) {
  for (size_t at = text.find(sign); at != text.npos; at = text.find(sign, at + 1)) {
    size_t from = at + sign.size();
    if (from < text.size() && text[from] == '"') ++from;
    size_t to = from;
    while (to < text.size() && (std::isalnum(static_cast<unsigned char>(text[to])) || text[to] == '_')) ++to;
    if (to > from) visit(std::string(text.substr(from, to - from)));
  }
}

bool ReadNumber(std::string_view text, double& number);

// The shortest text that reads well: whole numbers without a point, others with six decimals at most.
std::string NumberText(double number, int decimals = 6);

}  // namespace tables
