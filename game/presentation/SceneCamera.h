#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace GameModule {

// A camera of the scene. It looks from where its object stands, as its object is turned.
class SceneCamera : public engine::Component {
 public:
  bool orthographic = true;
  // Half the height that is seen, in world units.
  float orthographicSize = 13;
  // Vertical, in degrees; for a perspective camera.
  float fieldOfView = 60;
  // May lie behind an orthographic camera.
  float nearClip = -40;
  // Width by height; the screen's own when 0.
  float aspect = 0;

  // As it stands now; points, rays and projections are asked of this.
  virtual engine::Camera View() const;

  // Pixels from the lower left corner; z is the distance along the view.
  engine::Vec3 WorldToScreenPoint(engine::Vec3 point) const { return View().WorldToScreen(point); }
  engine::Vec3 ScreenToWorldPoint(engine::Vec3 point) const { return View().ScreenToWorld(point); }
  // The point on the near plane.
  engine::Vec3 ScreenToWorldPoint(engine::Vec2 pixel) const { return ScreenToWorldPoint({pixel.x, pixel.y, nearClip}); }
};

// Looks at the panels, in their own space: whoever converts places between the world and the panels asks it like any
// other camera.
class PanelCamera : public SceneCamera {
 public:
  engine::Camera View() const override;
};

engine::Tween SizeTo(SceneCamera* camera, float orthographicSize, float seconds);
engine::Tween FieldOfViewTo(SceneCamera* camera, float degrees, float seconds);

}  // namespace GameModule
