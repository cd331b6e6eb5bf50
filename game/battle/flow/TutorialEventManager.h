#pragma once

#include <string_view>

#include "engine/base/EventBus.h"
#include "game/core/startup/ManagerBase.h"

namespace Wayfinch {

// Decides when the tutorials of the game's features may begin.
class TutorialEventManager : public ToolModule::ManagerBase<TutorialEventManager> {
 public:
  // Once the lobby's managers stand.
  engine::Task<> Init() override;

  // Offers the first tutorial that is due in the lobby.
  engine::Task<> CheckTutorial();
  // What is new to players who know the game, if there is something; developers force it. Whether it was offered.
  bool CheckOldPlayerFeatureGuideEntranceTutorial(bool force);
  // The battle's camera has come to the player's main tower.
  void CheckBattleArtifactTutorialOnCameraReady();
  // Under the newer rules the player has to drag the artifact; whoever sees that clears it.
  bool IsArtifactDragTutorialActive = false;

  // Of the chests' tutorials, the one that fits the present rules.
  static std::string_view GetCurrentChestTutorialId();

 private:
  engine::Task<> CheckTutorialOnArenaUnlock();
  void CheckChestTutorial();
  bool CheckRuneStoneTutorial();
  void OnArtifactFullCharge();
  void OnTutorialStart(const engine::EventArgument& id);
};

}  // namespace Wayfinch
