/*
 * Recolours a unit's whole kind by building a material and handing it to the battle's crowd under
 * the figure's look.
 */
#include "game/battle/units/GPUInstanceSetColorBehaviour.h"

#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/units/BFGPUInstancerManager.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

void GPUInstanceSetColorBehaviour::ChangeColor(engine::Colour color) {
  // Works on a copy, as the base is shared and const. The copy becomes the next base, so another
  // colour replaces this one.
  auto coloured =
      baseMaterial ? std::make_shared<engine::Material>(*baseMaterial) : std::make_shared<engine::Material>();
  coloured->Set("_BaseColor", color);
  ChangeMaterial(std::move(coloured));
}

void GPUInstanceSetColorBehaviour::ChangeMaterial(std::shared_ptr<const engine::Material> material) {
  baseMaterial = std::move(material);
  const auto* figure = Object().Get<WorldFigure>();
  if (figure && baseMaterial) BFGPUInstancerManager::Instance().ChangeMaterial(figure->Look(), *baseMaterial);
}

}  // namespace GameModule
