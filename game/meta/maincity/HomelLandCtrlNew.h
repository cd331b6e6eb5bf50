#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The main city's map.
class HomelLandCtrlNew : public ToolModule::ManagerBase<HomelLandCtrlNew> {
 public:
  engine::Task<> Init() override { co_return; }
  // Opens or closes the bubble over a tile. No tile has one yet.
  void BattleEventAnim(bool isClose) {}
};

}  // namespace GameModule
