/*
 * Turns the object's world transform into one entry on the stage. The material's pictures come
 * before the component's own sprite, and its back shows while the y axis points down.
 */
#include "game/presentation/WorldPicture.h"

#include <cmath>

#include "engine/render/Material.h"
#include "engine/render/Stage.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiSources.h"

namespace GameModule {

using engine::Colour;

void WorldPicture::SetPicture(std::string_view nameOrKey) {
  sprite = engine::UiSources::FindSprite(nameOrKey);
}

void WorldPicture::Enter(engine::Stage& stage) {
  const engine::Affine& place = Object().World();
  const bool turnedOver = material && material->back && place.y.y < 0;
  const engine::Sprite& picture = turnedOver                     ? material->back
                                  : material && material->sprite ? material->sprite
                                                                 : sprite;
  // A missing picture is no error: nothing goes onto the stage.
  if (!picture) return;
  // The length of the x axis is the scale, and its level part tells how narrow the picture looks.
  // An x axis of (1.2, 1.6, 0) gives level 1.2, scale 2 and stretch 0.6.
  const float level = std::sqrt(place.x.x * place.x.x + place.x.z * place.x.z),
              scale = std::sqrt(level * level + place.x.y * place.x.y);
  // Keeps the stretch below from dividing by zero; written this way round, it also turns away a
  // scale that is not a number.
  if (!(scale > 0)) return;
  const engine::Vec2 way = engine::Vec2{place.z.x, place.z.z}.Normalised();
  stage.Add(picture, {.position = place.t,
                      .order = order,
                      .density = density,
                      .scale = scale,
                      .facing = way,
                      .pose = pose,
                      .tint = material ? colour * material->Get("_BaseColor", Colour{}) : colour,
                      .stretch = level / scale,
                      .flat = WorldOrder::LiesFlat(order)});
}

}  // namespace GameModule
