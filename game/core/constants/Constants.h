// How the game's constant tables are made: each is one list, from which come the constants and the table as data.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace StrConstants {

// A fixed text that goes wherever a text is asked for.
class Constant : public std::string_view {
 public:
  constexpr Constant(const char* text) : std::string_view(text) {}
  operator std::string() const { return std::string(data(), size()); }
  constexpr const char* c_str() const { return data(); }

  friend std::string operator+(Constant a, std::string_view b) { return std::string(a).append(b); }
  friend std::string operator+(std::string a, Constant b) { return std::move(a.append(b)); }
};

// A table as data, in its own order.
class ConstantTable {
 public:
  explicit ConstantTable(std::string_view declaration);

  struct Row {
    std::string name, value;
  };
  const std::vector<Row>& Rows() const { return rows_; }
  // Null when no constant has this name.
  const std::string* Find(std::string_view name) const;

 private:
  std::vector<Row> rows_;
};

}  // namespace StrConstants

// Inside a class: CONSTANTS(Coin = "20001", NAMED(Wood)); declares Coin and Wood, and All(). The value of a NAMED
// constant is its name.
#define CONSTANTS(...) CONSTANTS_AS_WRITTEN(__VA_ARGS__)
#define CONSTANTS_AS_WRITTEN(...)                                   \
  static constexpr ::StrConstants::Constant __VA_ARGS__;            \
  static const ::StrConstants::ConstantTable& All() {               \
    static const ::StrConstants::ConstantTable table(#__VA_ARGS__); \
    return table;                                                   \
  }                                                                 \
  static_assert(true)
#define NAMED(name) name = #name
