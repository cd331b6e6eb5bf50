#include "engine/json/JsonWriter.h"

#include <charconv>
#include <cmath>
#include <cstring>

namespace engine {

// Documents are written all the time: the next one begins where the last one needed room. The last ones of all, as the
// settings at the program's end, find it gone.
struct JsonWriter::Spare {
  ~Spare() { isGone = true; }
  Buffer buffer;
  static thread_local bool isGone;
  static thread_local Spare one;
};
thread_local bool JsonWriter::Spare::isGone = false;
thread_local JsonWriter::Spare JsonWriter::Spare::one;

JsonWriter::JsonWriter(const JsonStyle& style) : style(style) {
  if (!Spare::isGone) buffer_ = std::exchange(Spare::one.buffer, {});
}

JsonWriter::~JsonWriter() {
  constexpr std::size_t kLargestSpare = 1 << 20;
  if (!Spare::isGone && buffer_.capacity <= kLargestSpare) Spare::one.buffer = std::move(buffer_);
}

char* JsonWriter::Grow(std::size_t bytes) {
  const std::size_t capacity = std::max<std::size_t>({buffer_.capacity * 2, size_ + bytes, 256});
  Buffer larger{std::unique_ptr<char[]>(new char[capacity]), capacity};
  if (size_ > 0) std::memcpy(larger.bytes.get(), buffer_.bytes.get(), size_);
  buffer_ = std::move(larger);
  return buffer_.bytes.get();
}

void JsonWriter::Line() {
  const std::size_t indent = static_cast<std::size_t>(depth_) * 2;
  char* at = Room(indent + 1);
  *at++ = '\n';
  Wrote(std::fill_n(at, indent, ' '));
}

void JsonWriter::Separate() {
  if (named_) {
    named_ = false;
    return;
  }
  if (!first_) {
    char* at = Room(1);
    *at++ = ',';
    Wrote(at);
  }
  first_ = false;
  if (style.indented && depth_ > 0) Line();
}

void JsonWriter::Begin(char bracket) {
  Separate();
  char* at = Room(1);
  *at++ = bracket;
  Wrote(at);
  ++depth_;
  first_ = true;
}

void JsonWriter::End(char bracket) {
  --depth_;
  if (style.indented && !first_) Line();
  char* at = Room(1);
  *at++ = bracket;
  Wrote(at);
  first_ = false;
}

void JsonWriter::EndName() {
  char* at = Room(2);
  *at++ = ':';
  if (style.indented) *at++ = ' ';
  Wrote(at);
  named_ = true;
}

void JsonWriter::Name(std::string_view name) {
  Separate();
  Quote(name);
  EndName();
}

void JsonWriter::PlainName(std::string_view name) {
  Separate();
  char* at = Room(name.size() + 2);
  *at++ = '"';
  std::memcpy(at, name.data(), name.size());
  at += name.size();
  *at++ = '"';
  Wrote(at);
  EndName();
}

void JsonWriter::Raw(std::string_view json) {
  Separate();
  char* at = Room(json.size());
  std::memcpy(at, json.data(), json.size());
  Wrote(at + json.size());
}

void JsonWriter::Text(std::string_view text) {
  Separate();
  Quote(text);
}

void JsonWriter::Integer(std::int64_t value) {
  constexpr std::size_t kLongest = 24;
  Separate();
  char* at = Room(kLongest);
  Wrote(std::to_chars(at, at + kLongest, value).ptr);
}

void JsonWriter::Unsigned(std::uint64_t value) {
  constexpr std::size_t kLongest = 24;
  Separate();
  char* at = Room(kLongest);
  Wrote(std::to_chars(at, at + kLongest, value).ptr);
}

template <class F>
void JsonWriter::WriteReal(F value) {
  // JSON has no such numbers; readers take these names.
  if (!std::isfinite(value)) return Text(std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity");
  char buffer[40];
  char* end = std::to_chars(buffer, buffer + 32, value).ptr;
  // So that a value of any type reads back as a real number.
  if (std::string_view(buffer, end).find_first_of(".e") == std::string_view::npos) *end++ = '.', *end++ = '0';
  Raw({buffer, end});
}

void JsonWriter::Real(double value) {
  WriteReal(value);
}

void JsonWriter::Real(float value) {
  WriteReal(value);
}

namespace {

// The letter behind the backslash; 'u' for those that are written by number, 0 for all that stand for themselves.
constexpr std::array<char, 256> kEscapes = [] {
  std::array<char, 256> escapes{};
  std::fill_n(escapes.begin(), 0x20, 'u');
  constexpr std::pair<char, char> kOwn[] = {{'"', '"'},  {'\\', '\\'}, {'\n', 'n'}, {'\r', 'r'},
                                            {'\t', 't'}, {'\b', 'b'},  {'\f', 'f'}};
  for (const auto& [character, letter] : kOwn) escapes[static_cast<unsigned char>(character)] = letter;
  return escapes;
}();

}  // namespace

void JsonWriter::Quote(std::string_view text) {
  constexpr std::size_t kLongestEscape = 6;
  // A text grows only where it has escapes, so room for all of them is asked for piece by piece.
  constexpr std::size_t kPiece = 4096;
  char* at = Room(1);
  *at++ = '"';
  Wrote(at);
  do {
    const std::string_view piece = text.substr(0, kPiece);
    text.remove_prefix(piece.size());
    at = Room(piece.size() * kLongestEscape + 1);
    for (const char c : piece) {
      const char escape = kEscapes[static_cast<unsigned char>(c)];
      if (escape == 0) {
        *at++ = c;
        continue;
      }
      *at++ = '\\';
      *at++ = escape;
      if (escape != 'u') continue;
      for (const char digit : {'0', '0', "01"[c >> 4], "0123456789ABCDEF"[c & 15]}) *at++ = digit;
    }
    Wrote(at);
  } while (!text.empty());
  *at++ = '"';
  Wrote(at);
}

}  // namespace engine
