#pragma once

namespace GameModule {

// The first battles, in which the player learns the game.
class TrainingGroundManager {
 public:
  static inline bool IsCurrentTrainingGame = false;
};

}  // namespace GameModule
