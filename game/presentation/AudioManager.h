#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Music and sounds.
class AudioManager : public ToolModule::ManagerBase<AudioManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
