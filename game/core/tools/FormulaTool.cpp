/*
 * Evaluates a formula whose arguments come as texts and turns a failed result into an
 * ArgumentError.
 */
#include "game/core/tools/FormulaTool.h"

#include "engine/base/Errors.h"
#include "engine/base/Formula.h"

namespace ToolModule {

double FormulaTool::Evaluate(std::string_view formula, std::initializer_list<std::string> args) {
  // The views point into the caller's strings, which live until the call is over, so they must not
  // be kept beyond it.
  const std::vector<std::string_view> texts(args.begin(), args.end());
  const engine::Result<double> value = engine::EvaluateFormula(formula, texts.data(), texts.size());
  if (!value) throw engine::ArgumentError(value.Error());
  return *value;
}

}  // namespace ToolModule
