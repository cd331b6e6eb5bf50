#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Visual effects in the scene.
class EffectManager : public ToolModule::ManagerBase<EffectManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
