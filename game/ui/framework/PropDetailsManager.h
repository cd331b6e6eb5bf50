#pragma once

#include "game/core/startup/ManagerBase.h"

namespace UIModule {

// Bubbles that tell what an item is.
class PropDetailsManager : public ToolModule::ManagerBase<PropDetailsManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace UIModule
