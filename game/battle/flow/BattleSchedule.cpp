#include "game/battle/flow/BattleSchedule.h"

#include <utility>

#include "engine/base/Log.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/core/abtest/ABTestManager.h"

namespace GameModule {
namespace {

constexpr float kTogether = 0.02f;

// From the last to the first. Who falls meanwhile shortens the list, which may end the pass early.
template <class Entities>
void UpdateAll(Entities& entities) {
  for (int i = entities.Count() - 1; i >= 0 && i < entities.Count(); --i) {
    EntityBase* entity = entities.Get(i);
    if (!entity) continue;
    try {
      entity->MyUpdate();
    } catch (...) {
      engine::Log::Exception(engine::Log::CurrentException(), entity->Object().Name());
    }
  }
}

void UpdateUnits(std::initializer_list<bool> sides) {
  HexPathRuntimeService& paths = HexPathRuntimeService::Instance();
  paths.BeginPathRebuildSchedulingFrame();
  for (const bool isEnemy : sides) UpdateAll(BattleRegistry::Instance().Roles(isEnemy));
  paths.ProcessQueuedPathRebuilds();
}

void UpdateHexes() {
  auto& hexes = BattleGameSceneManager::Instance().allHexObjBehaviour;
  for (std::size_t i = hexes.size(); i-- > 0 && i < hexes.size();) {
    if (HexBehaviour* hex = hexes[i].Get()) hex->MyUpdate();
  }
}

void UpdateArchitectures() {
  // Both sides' buildings are one list to the rules, of which the order is nobody's advantage.
  for (const bool isEnemy : {true, false}) UpdateAll(BattleRegistry::Instance().Architectures(isEnemy));
}

struct System {
  float interval, firstTimer;
  void (*run)();
};
// The player's units come a frame after the opponent's.
constexpr System kSystems[] = {
    {0.0333f, 0, [] { UpdateUnits({true}); }},
    {0.0333f, -0.0167f, [] { UpdateUnits({false}); }},
    {0.2f, 0, UpdateHexes},
    {0.05f, 0, UpdateArchitectures},
};

}  // namespace

void BattleSchedule::Tick(float deltaTime) {
  if (deltaTime <= 0) return;
  const bool together = !SDKModule::ABTestManager::Instance().PerformanceImproveV1IsBTest();
  if (auto* mines = BattleGameSceneManager::Instance().GoldMineRevamp()) {
    // They get all the time that has passed.
    constexpr float kMineInterval = 0.1f;
    mineTimer_ += deltaTime;
    if (together || mineTimer_ > kMineInterval) mines->Tick(std::exchange(mineTimer_, 0.f));
  }
  if (together) return TickAll(deltaTime);
  if (!begun_) {
    begun_ = true;
    for (std::size_t i = 0; i < std::size(kSystems); ++i) timers_[i] = kSystems[i].firstTimer;
  }
  for (std::size_t i = 0; i < std::size(kSystems); ++i) {
    timers_[i] += deltaTime;
    if (timers_[i] <= kSystems[i].interval) continue;
    timers_[i] = 0;
    kSystems[i].run();
  }
}

void BattleSchedule::TickAll(float deltaTime) {
  begun_ = false;
  legacyTimer_ += deltaTime;
  if (legacyTimer_ <= kTogether) return;
  legacyTimer_ = 0;
  UpdateUnits({true, false});
  UpdateHexes();
  UpdateArchitectures();
}

}  // namespace GameModule
