#pragma once

#include <string_view>

#include "engine/base/Ref.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

// Makes an object one that rays can hit: an upright column with its foot on the object's origin. It counts in the
// object's own units and moves, turns and grows with it.
class HitArea : public engine::Component {
 public:
  enum class Shape { Hexagon, Box };

  HitArea() = default;
  // A hexagon by its width between two corners, which lie to the left and right; a box by its width and depth.
  HitArea(Shape shape, engine::Vec2 size, float height = 0) : shape(shape), size(size), height(height) {}

  Shape shape = Shape::Hexagon;
  engine::Vec2 size{2.31f, 2};
  float height = 0;

  // The way along the ray to where it enters; negative when it does not.
  float Meet(const engine::Ray& ray) const;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::size_t place_ = 0;
};

struct RayHit {
  // None when nothing was hit.
  engine::Ref<engine::SceneObject> object;
  engine::Vec3 point;

  explicit operator bool() const { return bool(object); }
};

// The first thing that the ray meets within this length. With a layer's name, things on other layers let it through.
RayHit CastRay(const engine::Ray& ray, float length, std::string_view layer = {});

}  // namespace GameModule
