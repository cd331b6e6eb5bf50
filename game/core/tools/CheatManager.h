#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The developers' switches. They outlast the program, but are all off unless it was started with --developer.
class CheatManager : public ToolModule::ManagerBase<CheatManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // A battle shows what the opponent hides, and the panel that interferes with it.
  bool OpenBattleCheating() const;
  void OpenBattleCheat();
  // The opponent's artifact is watched like the player's own.
  bool ShowEnemyArtifact() const;
  void SetShowEnemyArtifact(bool show);

  // Whoever would watch a video gets its reward at once.
  static inline bool noWatchAd = false;
  // Artifacts can be fired again and again. Lasts as long as the program.
  bool propNoCd = false;
};

}  // namespace GameModule
