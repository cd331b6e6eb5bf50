#pragma once

#include <memory>
#include <string_view>

#include "engine/base/Errors.h"
#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/RewardConfig.h"

namespace DataModule {
struct UserBoxData;
}

namespace GameModule {

// The player's chests.
class BoxManager : public ToolModule::ManagerBase<BoxManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Hands over what is in a chest that has opened, and frees its place. Nothing is in them yet.
  void OpenBoxComplete(const std::shared_ptr<DataModule::UserBoxData>& chest) {}
  // Draws what a chest of this kind holds, and gives it to the player. Nobody knows that yet: it fails, and the chest
  // stays.
  RewardConfig GetBoxReward(std::string_view cardRewardNumCofig, CurrencyTransactionSceneType type, int boxId) {
    throw engine::InvalidOperation("nobody can open chests yet");
  }
};

}  // namespace GameModule
