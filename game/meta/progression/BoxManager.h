#pragma once

#include <memory>

#include "game/core/startup/ManagerBase.h"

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
};

}  // namespace GameModule
