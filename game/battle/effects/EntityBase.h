#pragma once

#include "engine/scene/SceneObject.h"

namespace GameModule {

// Whatever can be hit in a battle: units, buildings and the walls on the tiles' edges.
class EntityBase : public engine::Component {
 public:
  // The opponent's side.
  bool isEnemy = false;
  bool isDead = false;
};

}  // namespace GameModule
