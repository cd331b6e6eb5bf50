#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/json/JsonStyle.h"

namespace engine {

// Writes one document piece by piece; the caller sees to it that Begin and End match.
class JsonWriter {
 public:
  explicit JsonWriter(const JsonStyle& style) : style(style) {}

  void BeginObject() { Begin('{'); }
  void EndObject() { End('}'); }
  void BeginList() { Begin('['); }
  void EndList() { End(']'); }
  // The name of the member whose value is written next.
  void Name(std::string_view name);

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

  std::string Take() { return std::move(out_); }

  const JsonStyle& style;

 private:
  void Begin(char bracket);
  void End(char bracket);
  void Separate();
  void Line();
  void Quote(std::string_view text);
  template <class F>
  void WriteReal(F value);

  std::string out_;
  int depth_ = 0;
  bool first_ = true;
  bool named_ = false;
};

}  // namespace engine
