/*
 * Trims, splits, joins, replaces and changes the case of texts, and reads and writes single UTF-8
 * characters. Trim and Split return views into their input, while the functions that change text
 * build new strings. TakeCharacter shortens the view it is given, and CountCharacters repeats it
 * until nothing is left, so both treat damaged bytes alike.
 */
#include "engine/base/Text.h"

namespace engine {

namespace {

// The length of the white space character that the text begins with, or 0.
std::size_t SpaceAt(std::string_view text) {
  if (text.empty()) return 0;
  const unsigned char c = static_cast<unsigned char>(text[0]);
  if (c == ' ' || (c >= 9 && c <= 13)) return 1;
  if (c < 0x80) return 0;
  for (std::string_view space : {"\u0085", "\u00A0", "\u1680", "\u2028", "\u2029", "\u202F", "\u205F", "\u3000"}) {
    if (text.starts_with(space)) return space.size();
  }
  // U+2000 to U+200A
  return text.size() >= 3 && text.starts_with("\xE2\x80") && static_cast<unsigned char>(text[2]) >= 0x80 &&
                 static_cast<unsigned char>(text[2]) <= 0x8A
             ? 3
             : 0;
}

}  // namespace

std::string_view Trim(std::string_view text) {
  while (const std::size_t size = SpaceAt(text)) text.remove_prefix(size);
  while (!text.empty()) {
    // Walks back over continuation bytes to the start of the last character. For "a" and U+00A0
    // that is byte 1 of 3, and the space must fill both bytes left. A blank followed by a stray
    // continuation byte therefore stays.
    std::size_t start = text.size() - 1;
    while (start > 0 && (text[start] & 0xC0) == 0x80) --start;
    if (SpaceAt(text.substr(start)) != text.size() - start) break;
    text.remove_suffix(text.size() - start);
  }
  return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (;;) {
    const std::size_t end = text.find(separator);
    // Without another separator this takes the whole rest. "a,,b" gives "a", "" and "b", and "a,"
    // ends with an empty piece.
    pieces.push_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + 1);
  }
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string text;
  for (const std::string& piece : pieces) {
    // Compares addresses, not contents, so a later piece equal to the first still gets its
    // separator.
    if (&piece != &pieces.front()) text += separator;
    text += piece;
  }
  return text;
}

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
  std::string result;
  std::size_t done = 0;
  // An empty search text would match everywhere without moving on, so it replaces nothing. The
  // search goes on behind each match: "aaa" with "aa" to "b" gives "ba".
  for (std::size_t at; !from.empty() && (at = text.find(from, done)) != std::string_view::npos;
       done = at + from.size()) {
    result.append(text, done, at - done).append(to);
  }
  return result.append(text, done);
}

std::string Lower(std::string_view text) {
  std::string result(text);
  for (char& c : result) c += c >= 'A' && c <= 'Z' ? 'a' - 'A' : 0;
  return result;
}

std::string Upper(std::string_view text) {
  std::string result(text);
  for (char& c : result) c -= c >= 'a' && c <= 'z' ? 'a' - 'A' : 0;
  return result;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
  return a.size() == b.size() && Lower(a) == Lower(b);
}

char32_t TakeCharacter(std::string_view& text) {
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned char first = byte(0);
  // C0 and C1 could only begin overlong forms, and F5 upwards would pass U+10FFFF. These and stray
  // continuation bytes get size 0 and are taken as one damaged byte.
  const std::size_t size = first < 0x80                    ? 1
                           : first >= 0xC2 && first < 0xE0 ? 2
                           : (first & 0xF0) == 0xE0        ? 3
                           : first >= 0xF0 && first < 0xF5 ? 4
                                                           : 0;
  char32_t character = size == 1 ? first : first & (0x7F >> size);
  for (std::size_t i = 1; i < size; ++i) {
    if (i >= text.size() || (byte(i) & 0xC0) != 0x80) {
      // Leaves the byte that broke the sequence for the next call: E2 80 followed by "A" gives
      // U+FFFD and then "A".
      text.remove_prefix(i);
      return 0xFFFD;
    }
    character = (character << 6) | (byte(i) & 0x3F);
  }
  text.remove_prefix(size == 0 ? 1 : size);
  constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
  // Refuses values that a shorter form could hold, values above U+10FFFF, and surrogates: D800 to
  // DFFF shifted right by 11 are all 1B.
  const bool fits = size > 0 && character >= least[size] && character < 0x110000 && (character >> 11) != 0x1B;
  return fits ? character : 0xFFFD;
}

// The first byte carries the length and the top bits, each further byte six bits. U+20AC becomes
// E2 82 AC.
void AppendCharacter(std::string& text, char32_t c) {
  const auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((c >> shift) & 0x3F)); };
  if (c < 0x80) {
    text += static_cast<char>(c);
  } else if (c < 0x800) {
    text += static_cast<char>(0xC0 | (c >> 6));
    tail(0);
  } else if (c < 0x10000) {
    text += static_cast<char>(0xE0 | (c >> 12));
    tail(6);
    tail(0);
  } else {
    text += static_cast<char>(0xF0 | (c >> 18));
    tail(12);
    tail(6);
    tail(0);
  }
}

std::size_t CountCharacters(std::string_view text) {
  std::size_t count = 0;
  while (!text.empty()) {
    TakeCharacter(text);
    ++count;
  }
  return count;
}

}  // namespace engine
