#include "game/battle/flow/BattleGameManager.h"

#include "game/battle/flow/CoreGameManager.h"

namespace GameModule {

engine::Task<> BattleGameManager::Init() {
  co_return;
}

void BattleGameManager::GameEnd(bool isVictory, bool doTxtAni) {
  CoreGameManager::Gaming = false;
}

}  // namespace GameModule
