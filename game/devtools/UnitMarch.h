#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Result.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

class BattleDeck;
class HexBehaviour;
class RoleBehaviour;
class RoleHexMover;

// Hundreds of units of both sides on their way over a real battle's board, round its walls or through them. Nobody
// fights: this shows, and measures, how many of them move and are drawn.
class UnitMarch : public engine::Component {
 public:
  // Brings up a battle in an empty scene, settles its land and lets the units go. Steps the game until they stand.
  static engine::Result<UnitMarch*> Begin(int count);

  int arrivals = 0, blows = 0;

  void OnTick() override;

 private:
  struct Unit {
    RoleBehaviour* role;
    RoleHexMover* mover;
    engine::Ref<engine::SceneObject> target;
  };
  engine::Result<> Spawn(int count);
  void Step(Unit& unit);
  engine::Vec3 Somewhere(bool isEnemy) const;
  engine::SceneObject* NextTarget(const Unit& unit) const;

  std::vector<Unit> units_;
  std::vector<engine::SceneObject*> places_[2];
};

}  // namespace GameModule
