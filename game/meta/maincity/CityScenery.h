// Things that scenes of the city may hold. No tile has them yet.
#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace GameModule {

// Holds somebody's figure.
class HumanBehaviour final : public engine::Component {
 public:
  // Without a model only the camp changes.
  engine::Task<> Init(std::string camp, std::string modelPath);

  std::string camp;
  engine::Ref<engine::SceneObject> model;
  bool canAttack = true;
};

// The edge of a tile in the colour of who holds it.
class TileEdgeBehaviour final : public engine::Component {
 public:
  // Red for the enemy, blue for all others.
  void ChangeColor(const std::string& tileCamp);

  engine::Ref<engine::SceneObject> redEdge, blueEdge;

 private:
  std::string currentCamp;
};

}  // namespace GameModule
