#pragma once

#include <string>

namespace GameModule {

class CoreGameManager {
 public:
  // From the start of a battle to its end.
  static inline bool Gaming = false;
  // The arena that is played, also between battles.
  static inline std::string NowPlayEdArenaID = "1001";
};

}  // namespace GameModule
