#pragma once

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// Buttons that give something for an advert.
class AdButtonManager : public ToolModule::ManagerBase<AdButtonManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace SDKModule
