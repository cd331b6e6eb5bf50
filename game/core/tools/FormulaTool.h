#pragma once

#include <string>
#include <string_view>

#include "engine/base/BigInt.h"

namespace ToolModule {

// Formulas of the configuration: arithmetic in which x1, x2 and so on stand for the arguments (texts or numbers).
class FormulaTool {
 public:
  // Cut to a whole number. Raises an ArgumentError for what is no formula or has no finite result.
  template <class... A>
  static engine::BigInt EvaluateFormula(std::string_view formula, const A&... args) {
    return engine::BigInt(Evaluate(formula, {Text(args)...}));
  }
  template <class... A>
  static float EvaluateFormulaFloat(std::string_view formula, const A&... args) {
    return static_cast<float>(Evaluate(formula, {Text(args)...}));
  }

 private:
  static std::string Text(std::string_view text) { return std::string(text); }
  static std::string Text(std::integral auto value) { return std::to_string(value); }
  static std::string Text(const engine::BigInt& value) { return value.ToString(); }
  static double Evaluate(std::string_view formula, std::initializer_list<std::string> args);
};

}  // namespace ToolModule
