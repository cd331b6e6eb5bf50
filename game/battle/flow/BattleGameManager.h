#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// A running battle and its end.
class BattleGameManager : public ToolModule::ManagerBase<BattleGameManager> {
 public:
  engine::Task<> Init() override;
  // Begins the end of the battle; the text that announces it may be left out.
  void GameEnd(bool isVictory, bool doTxtAni);
};

}  // namespace GameModule
