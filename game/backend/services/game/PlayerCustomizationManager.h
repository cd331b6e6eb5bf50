#pragma once

#include <string>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// How the player appears to others, and whether opponents may send emotes.
class PlayerCustomizationManager : public ToolModule::ManagerBase<PlayerCustomizationManager> {
 public:
  engine::Task<> Init() override { co_return; }

  void ChangeName(const std::string& name);
  // Others see it after the next UpdatePlayerProfile of the leaderboards.
  void ChangeHeadShot(const std::string& id);
  void ChangeAiSendEmoji(bool allowed);
};

}  // namespace GameModule
