#pragma once

#include <string>
#include <string_view>

#include "game/meta/progression/CurrencyType.h"

namespace GameModule {

// What an entry of a reward can tell of itself in its further arguments, for the reports: with what it was paid, and
// where.
class ApplyRewardBase {
 public:
  static constexpr std::string_view kCurrencyUsed = "currencyUsed:", kPlacement = "placement:";

  static std::string BuildCurrencyUsedArg(CurrencyType currencyType) {
    return std::string(kCurrencyUsed) + std::string(engine::EnumName(currencyType));
  }
  static std::string BuildPlacementArg(std::string_view placement) {
    return std::string(kPlacement) + std::string(placement);
  }
};

}  // namespace GameModule
