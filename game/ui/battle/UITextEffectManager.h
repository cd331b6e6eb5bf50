#pragma once

#include "game/core/startup/ManagerBase.h"

namespace UIModule {

// Texts that fly up from the board.
class UITextEffectManager : public ToolModule::ManagerBase<UITextEffectManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace UIModule
