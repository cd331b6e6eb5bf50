#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// What comes with the arenas.
class ArenaProgressManager : public ToolModule::ManagerBase<ArenaProgressManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // The lobby shows that an arena has opened; the screens that tell of it wait for that.
  bool arenaProgressAnimationIng = false;
  void BeginAnimation() { arenaProgressAnimationIng = true; }
  void AnimationEnd() { arenaProgressAnimationIng = false; }
  bool ArtifactsIsUnLock() const;
  // The balance of trophies follows from the arenas.
  void ArenaProgressPlayerTrophyRefreshSync();
};

}  // namespace GameModule
