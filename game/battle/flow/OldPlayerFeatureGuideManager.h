#pragma once

#include "game/battle/board/FixedHexLayout.h"

namespace GameModule {

// Battles that show a new feature to players of an earlier version.
class OldPlayerFeatureGuideManager {
 public:
  static inline bool IsCurrentGuideGame = false;
  // Of the battle that is played; none outside of a guided one.
  static inline std::optional<FixedHexLayout> CurrentLayout;
};

}  // namespace GameModule
