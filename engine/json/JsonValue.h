#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Result.h"

namespace engine {

struct JsonStyle;

// Any JSON document or part of one. Objects keep the order of their members; of two with one name the last counts.
class JsonValue {
 public:
  using List = std::vector<JsonValue>;
  using Object = OrderedMap<std::string, JsonValue>;
  // The exact text of a number that neither a 64-bit integer nor a double holds without loss.
  struct BigNumber {
    std::string text;
    bool operator==(const BigNumber&) const = default;
  };
  enum class Kind { Null, Bool, Integer, Real, BigNumber, Text, List, Object };

  // Not here: many files include this one, and each would compile what a variant needs for it.
  JsonValue() noexcept;
  JsonValue(const JsonValue& other);
  JsonValue(JsonValue&& other) noexcept;
  JsonValue& operator=(const JsonValue& other);
  JsonValue& operator=(JsonValue&& other) noexcept;
  ~JsonValue();

  JsonValue(std::nullptr_t) : JsonValue() {}
  JsonValue(bool value);
  JsonValue(std::int64_t value);
  JsonValue(double value);
  JsonValue(std::integral auto value) : JsonValue(static_cast<std::int64_t>(value)) {}
  JsonValue(std::floating_point auto value) : JsonValue(static_cast<double>(value)) {}
  JsonValue(const char* text) : JsonValue(std::string(text)) {}
  JsonValue(std::string_view text) : JsonValue(std::string(text)) {}
  JsonValue(std::string text);
  JsonValue(BigNumber number);
  JsonValue(List list);
  JsonValue(Object object);

  // The error names line and column.
  static Result<JsonValue> Parse(std::string_view text);
  std::string Write(bool indented = false) const;

  Kind GetKind() const { return static_cast<Kind>(value_.index()); }
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsNumber() const {
    return GetKind() == Kind::Integer || GetKind() == Kind::Real || GetKind() == Kind::BigNumber;
  }

  // Reading back at any width: a number of another kind is converted, a text is parsed, everything else (also a value
  // out of range) gives the default.
  bool ToBool(bool otherwise = false) const;
  int ToInt(int otherwise = 0) const;
  std::int64_t ToInt64(std::int64_t otherwise = 0) const;
  double ToDouble(double otherwise = 0) const;
  // A text as it is; a number or flag as JSON writes it; an object or a list as compact JSON; nothing for null.
  std::string ToText() const;

  // The parts of a value; null when it is of another kind.
  const std::string* Text() const;
  const List* AsList() const;
  List* AsList();
  const Object* AsObject() const;
  Object* AsObject();

  // A member of an object, an element of a list, or else the null value, so that whole paths can be asked for.
  const JsonValue& operator[](std::string_view member) const;
  const JsonValue& operator[](const char* member) const { return (*this)[std::string_view(member)]; }
  const JsonValue& operator[](std::size_t element) const;
  const JsonValue& operator[](int element) const { return (*this)[static_cast<std::size_t>(element)]; }

  friend bool operator==(const JsonValue& a, const JsonValue& b);

 private:
  std::variant<std::monostate, bool, std::int64_t, double, BigNumber, std::string, List, Object> value_;
};

}  // namespace engine
