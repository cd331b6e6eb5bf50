#include "engine/json/JsonWriter.h"

#include <charconv>
#include <cmath>

namespace engine {

void JsonWriter::Line() {
  out_ += '\n';
  out_.append(static_cast<std::size_t>(depth_) * 2, ' ');
}

void JsonWriter::Separate() {
  if (named_) {
    named_ = false;
    return;
  }
  if (!first_) out_ += ',';
  first_ = false;
  if (style.indented && depth_ > 0) Line();
}

void JsonWriter::Begin(char bracket) {
  Separate();
  out_ += bracket;
  ++depth_;
  first_ = true;
}

void JsonWriter::End(char bracket) {
  --depth_;
  if (style.indented && !first_) Line();
  out_ += bracket;
  first_ = false;
}

void JsonWriter::Name(std::string_view name) {
  Separate();
  Quote(name);
  out_ += style.indented ? ": " : ":";
  named_ = true;
}

void JsonWriter::Raw(std::string_view json) {
  Separate();
  out_ += json;
}

void JsonWriter::Text(std::string_view text) {
  Separate();
  Quote(text);
}

void JsonWriter::Integer(std::int64_t value) {
  char buffer[24];
  Raw({buffer, std::to_chars(buffer, std::end(buffer), value).ptr});
}

void JsonWriter::Unsigned(std::uint64_t value) {
  char buffer[24];
  Raw({buffer, std::to_chars(buffer, std::end(buffer), value).ptr});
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

void JsonWriter::Quote(std::string_view text) {
  out_ += '"';
  std::size_t done = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const unsigned char c = static_cast<unsigned char>(text[i]);
    if (c >= 0x20 && c != '"' && c != '\\') continue;
    out_.append(text, done, i - done);
    done = i + 1;
    out_ += '\\';
    switch (c) {
      case '"':
      case '\\':
        out_ += static_cast<char>(c);
        break;
      case '\n':
        out_ += 'n';
        break;
      case '\r':
        out_ += 'r';
        break;
      case '\t':
        out_ += 't';
        break;
      case '\b':
        out_ += 'b';
        break;
      case '\f':
        out_ += 'f';
        break;
      default:
        out_ += "u00";
        out_ += "01"[c >> 4];
        out_ += "0123456789ABCDEF"[c & 15];
    }
  }
  out_.append(text, done);
  out_ += '"';
}

}  // namespace engine
