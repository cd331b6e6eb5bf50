#pragma once

#include <string>

namespace GameModule {

// The arena that is played, also between battles.
struct PlayedArena {
  static inline std::string NowPlayEdArenaID = "1001";
  // The first one where none is set.
  static std::string ArenaId() { return NowPlayEdArenaID.empty() ? "1001" : NowPlayEdArenaID; }
};

}  // namespace GameModule
