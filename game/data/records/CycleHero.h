#pragma once

#include <span>
#include <string_view>

#include "game/data/records/Enums.h"

namespace DataModule {

// A hero of the weekly activity. Only that activity gives them: no other card is drawn to be one of them.
struct CycleHero {
  CycleCardType type;
  std::string_view cardId, unitId, portrait;

  // Those that take part, in the order in which they take turns.
  static std::span<const CycleHero> TakingPart();
  static bool IsOne(std::string_view cardId);
  // Of all that there are; null for none of them.
  static const CycleHero* Find(CycleCardType type);
};

}  // namespace DataModule
