#include "game/presentation/WorldMissile.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

void WorldMissile::Paint(engine::DrawList& list, const engine::Camera& camera) {
  const engine::Affine& place = Object().World();
  const engine::Projection project(camera, place.t);
  const engine::Vec2 middle = project(place.t), ahead = project(place.t + place.z) - middle;
  const float scale = project.x.Length() * place.x.Length() / density;
  const engine::Vec2 size = engine::Vec2{sprite.width, sprite.height} * scale;
  const engine::Transform2 before = list.CurrentTransform();
  list.SetTransform(engine::Transform2::Move(middle) *
                    engine::Transform2::Turn(std::atan2(ahead.y, ahead.x) / engine::kDegrees));
  list.Draw(sprite, {size.x * -0.5f, size.y * -0.5f, size.x, size.y}, {colour});
  list.SetTransform(before);
}

}  // namespace GameModule
