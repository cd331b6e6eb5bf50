#pragma once

#include <memory>

#include "engine/base/Colour.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
}

namespace GameModule {

// On a unit: gives all units of its kind another colour or picture, for this battle.
class GPUInstanceSetColorBehaviour : public engine::Component {
 public:
  void ChangeColor(engine::Colour color);
  // Also what later colours are put on.
  void ChangeMaterial(std::shared_ptr<const engine::Material> material);

 private:
  std::shared_ptr<const engine::Material> baseMaterial;
};

}  // namespace GameModule
