/*
 * Picks an index in proportion to its weight by adding up weights until the sum passes a drawn
 * number.
 */
#include "game/core/tools/WeightRandomTool.h"

#include <numeric>

#include "engine/base/Dice.h"

namespace ToolModule::WeightRandomTool {

int GetRandomIndexByWeight(std::span<const int> weights) {
  const int drawn = engine::Dice::Shared().Range(0, std::accumulate(weights.begin(), weights.end(), 0));
  int sum = 0;
  for (std::size_t i = 0; i < weights.size(); ++i) {
    sum += weights[i];
    // With weights 2, 0 and 3, a draw of 1 gives index 0 and a draw of 2 gives index 2.
    if (sum > drawn) return static_cast<int>(i);
  }
  return static_cast<int>(weights.size()) - 1;
}

}  // namespace ToolModule::WeightRandomTool
