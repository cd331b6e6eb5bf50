/*
 * Evaluates a table formula for a card level, with or without a rarity, and turns the result into
 * an int.
 */
#include "game/data/tables/BasePropertyTemp.h"

#include "game/core/tools/FormulaTool.h"

namespace DataModule {

int BasePropertyTemp::Evaluate(const std::string& formula, int cardLevel) {
  return ToolModule::FormulaTool::EvaluateFormula(formula, cardLevel).ToInt();
}

int BasePropertyTemp::Evaluate(const std::string& formula, int cardLevel, int rarity) {
  return ToolModule::FormulaTool::EvaluateFormula(formula, cardLevel, rarity).ToInt();
}

}  // namespace DataModule
