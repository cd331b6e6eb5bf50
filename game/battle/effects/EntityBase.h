#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

class EntityBase;

// One blow, arrow or stone that meets an entity.
struct Hit {
  int damage = 0;
  // Configuration id of the unit or building that deals it, for the battle's records.
  std::string_view id;
  bool isBuild = false;
  // Who deals it; may be none.
  EntityBase* attacker = nullptr;
  bool isLandRole = false;
  DataModule::AtkWayType atkWayType = DataModule::AtkWayType::Null;
  DataModule::CardFettersType fetterType = DataModule::CardFettersType::Null;
  // What carried it, where that knows the unit behind it.
  engine::Tracked* linkAttackObj = nullptr;
};

// Whatever can be hit in a battle: units, buildings and the walls on the tiles' edges.
class EntityBase : public engine::Component {
 public:
  // The opponent's side.
  bool isEnemy = false;
  // Never alive again once it is set.
  bool isDead = false;

  virtual void Wound(const Hit& hit) {}
  // Its share of the battle's time. Whoever owns it calls this.
  virtual void MyUpdate() {}
  virtual engine::Task<> FindTarget(float range) { co_return; }
  // Takes away the numbers and rings that are shown over it.
  void RemoveHpUI();
};

}  // namespace GameModule
