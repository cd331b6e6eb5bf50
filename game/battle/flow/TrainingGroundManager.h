#pragma once

#include "game/battle/board/FixedHexLayout.h"

namespace GameModule {

// The first battles, in which the player learns the game.
class TrainingGroundManager {
 public:
  static inline bool IsCurrentTrainingGame = false;
  // Of the battle that is played; none outside of a guided one.
  static inline std::optional<FixedHexLayout> CurrentLayout;
};

}  // namespace GameModule
