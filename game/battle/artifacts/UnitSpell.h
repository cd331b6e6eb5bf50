#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace GameModule {

class RoleBehaviour;

// Units that something holds for a while: each once, and only the living. Who falls is let go, and so are all when this
// ends.
class UnitSpell final : public engine::Tracked {
 public:
  using Change = std::function<void(RoleBehaviour&)>;
  // What it does to a unit, and what gives that back.
  explicit UnitSpell(Change cast = {}, Change lift = {});
  ~UnitSpell() override { LiftAll(); }

  void Cast(RoleBehaviour& unit);
  void Cast(const std::vector<RoleBehaviour*>& units) {
    for (RoleBehaviour* unit : units) Cast(*unit);
  }
  // Also on who comes to this side from now on.
  void CastOnNewcomers(bool ofEnemy);
  void Lift(const RoleBehaviour& unit);
  void LiftAll();
  // They keep it. Returns them.
  std::vector<engine::Life<RoleBehaviour>> Leave() { return std::exchange(units_, {}); }
  // Exactly these hold it from now on.
  void HoldOnly(const std::vector<RoleBehaviour*>& units);

  // The living among them, in the order in which they came.
  std::vector<RoleBehaviour*> Units() const;

 private:
  void HasRoleCreat(RoleBehaviour* unit);
  void HasRoleDead(engine::SceneObject* object);
  bool Holds(const RoleBehaviour& unit) const;

  Change cast_, lift_;
  std::vector<engine::Life<RoleBehaviour>> units_;
};

}  // namespace GameModule
