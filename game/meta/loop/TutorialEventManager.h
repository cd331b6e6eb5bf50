#pragma once

#include "game/core/startup/ManagerBase.h"

namespace Wayfinch {

// Decides when the tutorials of the game's features may begin. There are none yet.
class TutorialEventManager : public ToolModule::ManagerBase<TutorialEventManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // The battle's camera has come to the player's main tower.
  void CheckBattleArtifactTutorialOnCameraReady() {}
};

}  // namespace Wayfinch
