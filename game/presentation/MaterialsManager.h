#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Materials of tiles and skins.
class MaterialsManager : public ToolModule::ManagerBase<MaterialsManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
