#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// What comes with the arenas.
class ArenaProgressManager : public ToolModule::ManagerBase<ArenaProgressManager> {
 public:
  engine::Task<> Init() override { co_return; }

  bool ArtifactsIsUnLock() const;
  // The balance of trophies follows from the arenas.
  void ArenaProgressPlayerTrophyRefreshSync();
};

}  // namespace GameModule
