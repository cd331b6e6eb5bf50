#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class ArenaManager : public ToolModule::ManagerBase<ArenaManager> {
 public:
  engine::Task<> Init() override { co_return; }

  static constexpr int MaxDanNumber = 15;
  int GetUnLockArenaCount() const;
  // True once for each arena.
  bool IsFirstEntryArena(std::string_view arenaId);
  // Counts a battle of the arena that is played.
  void AddNowPlayArenaGameCount();
  // By its id. It must exist.
  bool GetArenaIsUnLock(std::string_view arenaId) const;
  void UnLockArena(const std::string& arenaId);
};

}  // namespace GameModule
