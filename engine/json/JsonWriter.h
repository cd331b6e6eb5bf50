#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/json/JsonStyle.h"

namespace engine {

// Writes one document piece by piece; the caller sees to it that Begin and End match.
class JsonWriter {
 public:
  explicit JsonWriter(const JsonStyle& style);
  ~JsonWriter();

  void BeginObject() { Begin('{'); }
  void EndObject() { End('}'); }
  void BeginList() { Begin('['); }
  void EndList() { End(']'); }
  // The name of the member whose value is written next.
  void Name(std::string_view name);
  // The same for a name that needs no escapes.
  void PlainName(std::string_view name);

  void Null() { Raw("null"); }
  void Bool(bool value) { Raw(value ? "true" : "false"); }
  void Integer(std::int64_t value);
  void Unsigned(std::uint64_t value);
  // The shortest text that reads back as the same number.
  void Real(double value);
  void Real(float value);
  void Text(std::string_view text);
  // Text that is JSON already.
  void Raw(std::string_view json);

  std::string Take() const { return {buffer_.bytes.get(), size_}; }

  const JsonStyle& style;

 private:
  void Begin(char bracket);
  void End(char bracket);
  void Separate();
  void EndName();
  void Line();
  void Quote(std::string_view text);
  template <class F>
  void WriteReal(F value);

  // A place for so many bytes behind what is written; Wrote tells where they ended.
  char* Room(std::size_t bytes) {
    return (buffer_.capacity - size_ < bytes ? Grow(bytes) : buffer_.bytes.get()) + size_;
  }
  void Wrote(const char* end) { size_ = static_cast<std::size_t>(end - buffer_.bytes.get()); }
  char* Grow(std::size_t bytes);

  struct Buffer {
    std::unique_ptr<char[]> bytes;
    std::size_t capacity = 0;
  };
  struct Spare;

  Buffer buffer_;
  std::size_t size_ = 0;
  int depth_ = 0;
  bool first_ = true;
  bool named_ = false;
};

}  // namespace engine
