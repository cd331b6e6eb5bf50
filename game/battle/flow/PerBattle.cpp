/*
 * Numbers the battles and keeps a list of everything that must be forgotten between them.
 * ForgetAll raises the number and resets each enrolled memory, so a SameBattle made before it
 * stays false from then on.
 */
#include "game/battle/flow/PerBattle.h"

#include <vector>

#include "engine/base/FreshStart.h"
#include "game/battle/flow/CoreGameManager.h"

namespace GameModule {
namespace {

std::vector<BattleMemory*>& All() {
  // Local to the function, because memories in other files enrol during static initialisation,
  // possibly before a global list here would exist.
  static std::vector<BattleMemory*> all;
  return all;
}

int battle = 0;

const engine::FreshStart first(&BattleMemory::ForgetAll);

}  // namespace

BattleMemory::BattleMemory() {
  All().push_back(this);
}

void BattleMemory::ForgetAll() {
  ++battle;
  for (BattleMemory* memory : All()) memory->Forget();
}

SameBattle::SameBattle() : battle_(battle) {}

SameBattle::operator bool() const {
  return battle_ == battle && CoreGameManager::Gaming;
}

}  // namespace GameModule
