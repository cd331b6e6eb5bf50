#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace tables {

// A value in a law: a number, or a text that may hold one.
struct Value {
  Value(double number) : number_(number), isNumber_(true) {}
  Value(std::string text) : text_(std::move(text)) {}

  double Number() const;
  std::string Text() const;
  bool IsTrue() const { return Number() != 0; }
  friend bool operator==(const Value& a, const Value& b);

 private:
  std::string text_;
  double number_ = 0;
  bool isNumber_ = false;
};

// What the names in a law stand for. Chained: a function's parameters hide the row's columns.
class Names {
 public:
  virtual ~Names() = default;
  virtual Value Get(std::string_view name) const = 0;
  // Functions written in the tables, and those that look into other tables. Arguments are not yet evaluated.
  virtual Value Call(std::string_view name, const std::vector<std::string>& arguments, const Names& caller) const = 0;
};

// One more name over an outer scope.
class WithName : public Names {
 public:
  WithName(const Names& outer, std::string name, Value value)
      : outer_(outer), name_(std::move(name)), value_(std::move(value)) {}
  Value Get(std::string_view name) const override { return name == name_ ? value_ : outer_.Get(name); }
  Value Call(std::string_view name, const std::vector<std::string>& arguments, const Names& caller) const override {
    return outer_.Call(name, arguments, caller);
  }

 private:
  const Names& outer_;
  std::string name_;
  Value value_;
};

// Evaluates an expression; throws Fault with a reason.
Value Evaluate(std::string_view expression, const Names& names);

// Replaces each "$(expression)" of a cell; "$(expression:02)" writes at least two digits, "$(expression:.1)" at most
// one decimal.
std::string Fill(std::string_view text, const Names& names);

}  // namespace tables
