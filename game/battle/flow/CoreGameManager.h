#pragma once

namespace GameModule {

class CoreGameManager {
 public:
  // From the start of a battle to its end.
  static inline bool Gaming = false;
};

}  // namespace GameModule
