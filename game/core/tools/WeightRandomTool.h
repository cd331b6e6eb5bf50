#pragma once

#include <span>

namespace ToolModule::WeightRandomTool {

// An index, each as likely as its weight says, by the rules' dice. The last one when all weights are 0; -1 for none.
int GetRandomIndexByWeight(std::span<const int> weights);

}  // namespace ToolModule::WeightRandomTool
