#pragma once

#include "game/core/startup/ManagerBase.h"

namespace UIModule {

// Health bars and spawn times above the board.
class UIHUDManager : public ToolModule::ManagerBase<UIHUDManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace UIModule
