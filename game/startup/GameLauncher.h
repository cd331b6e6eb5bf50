#pragma once

#include <string>

#include "game/core/startup/ManagerBase.h"

namespace CoreModule {

// The start scene's one component that brings the game up, from an empty process until GameManager takes over. All
// managers hang below its object and go with it.
//
// Three chains run side by side: the base managers from the object's creation on; the loading screen with save, login
// and test flags once the scene starts; and from there the managers of the game, which wait for the first chain. What a
// step waits for, and what has failed, is told on the loading screen.
class GameLauncher : public ToolModule::ManagersRoot {
 public:
  void OnCreated() override;
  void OnStarted() override;

 private:
  engine::Task<> InitBaseManager();
  engine::Task<> StartScene();
  engine::Task<> GameLogic();
  void OnInitFinished(const std::string& result);
  engine::Task<> InitManager();
  void SetFirstEnterGameTime();
  void Loading();
  void LoadingCompleted();
  engine::Task<> InitGame();

  bool baseManagersReady_ = false;
};

}  // namespace CoreModule
