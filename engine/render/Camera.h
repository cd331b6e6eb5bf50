#pragma once

#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Quat.h"
#include "engine/base/Vec.h"

namespace engine {

struct Ray {
  Vec3 origin, direction;
  Vec3 At(float distance) const { return origin + direction * distance; }
};

// From where, and how, the world is seen. Screen points are pixels from the lower left corner; their z is the distance
// from the camera along its view.
struct Camera {
  Vec3 position{0, 30, -17.32f};
  // 60 degrees down, along z.
  Quat rotation = Quat::Euler({60, 0, 0});
  bool orthographic = true;
  // Half the height that is seen, in world units.
  float size = 13;
  // Vertical, in degrees; for a perspective camera.
  float fieldOfView = 60;
  // May lie behind an orthographic camera.
  float nearPlane = -40, farPlane = 1000;
  // Width by height; the screen's own when 0.
  float aspect = 0;
  Vec2 pixels{1080, 2220};

  float Aspect() const { return aspect > 0 ? aspect : pixels.y > 0 ? pixels.x / pixels.y : 1; }
  Vec3 Forward() const { return rotation * Vec3{0, 0, 1}; }
  Vec3 Up() const { return rotation * Vec3{0, 1, 0}; }
  Vec3 Right() const { return rotation * Vec3{1, 0, 0}; }

  Vec3 WorldToScreen(Vec3 point) const;
  Vec3 ScreenToWorld(Vec3 point) const;
  // From (0, 0) at the lower left to (1, 1).
  Vec3 WorldToViewport(Vec3 point) const;
  // Begins on the near plane; the direction has length 1.
  Ray ScreenRay(Vec2 pixel) const;
  // Pixels for one unit across the view, at this distance.
  float PixelsPerUnit(float distance = 1) const;
};

// Where the ray meets the level plane at this height; false when it never does.
bool MeetPlane(const Ray& ray, float height, Vec3& point);

// The affine way from the world to pixels, for whoever projects many points. Exact for an orthographic camera; for a
// perspective one it holds near the middle point given.
struct Projection {
  Vec2 x, y, z, origin;
  explicit Projection(const Camera& camera, Vec3 middle = {});
  Vec2 operator()(Vec3 p) const { return x * p.x + y * p.y + z * p.z + origin; }
};

// A pose that the main camera can take over.
struct VirtualCamera {
  Vec3 position;
  Quat rotation;
  float size = 13, fieldOfView = 60, aspect = 0;
  int priority = 0;
  bool enabled = true;
};

// Lets a camera follow the virtual camera of the highest priority (of equals: the one that has been followed, else the
// first), and blends when that changes.
class CameraBlend {
 public:
  // Seconds; 0 cuts.
  float blendTime = 0.5f;

  // Virtual cameras are told apart by their address, which must stay. Without any, the camera is left alone.
  void Update(const std::vector<const VirtualCamera*>& cameras, float seconds, Camera& camera);

 private:
  const VirtualCamera* followed_ = nullptr;
  VirtualCamera from_{.enabled = false};
  float passed_ = 0;
};

}  // namespace engine
