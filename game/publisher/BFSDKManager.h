#pragma once

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// The publisher's services. There are none on a desktop, so they are ready from the start.
class BFSDKManager : public ToolModule::ManagerBase<BFSDKManager> {
 public:
  engine::Task<> Init() override { co_return; }
  static constexpr bool InitSuccess = true;
  // Reports go with the player's rank from then on.
  void AddZELDanNumSessionContextParameter() {}
};

}  // namespace SDKModule
