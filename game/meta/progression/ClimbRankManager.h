#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The player's rank and place in the list of ranks, before a battle's trophies count and after.
class ClimbRankManager : public ToolModule::ManagerBase<ClimbRankManager> {
 public:
  engine::Task<> Init() override { co_return; }

  void RefreshRecordOldDanNum();
  void RefreshRecordOldRankIndex();
  void RefreshRecordNowInfo();

  int _oldDanNum = 0, _oldRankIndex = 0, _newDanNum = 0, _newRankIndex = 0;
};

}  // namespace GameModule
