/*
 * Converts between world, viewport and pixels, and moves the camera between virtual ones. The
 * conversions split a point into parts along the camera's right, up and forward axes and scale
 * them by half the visible height at that depth. CameraBlend picks a virtual camera each frame and
 * eases the real camera towards it.
 */
#include "engine/render/Camera.h"

namespace engine {

namespace {

// Half the height that is seen at a distance.
float HalfHeight(const Camera& camera, float distance) {
  // With a field of view of 60 degrees and a distance of 10 this is 10 * tan(30°), about 5.77.
  return camera.orthographic ? camera.size : distance * std::tan(camera.fieldOfView / 2 * kDegrees);
}

}  // namespace

Vec3 Camera::WorldToViewport(Vec3 point) const {
  const Vec3 way = point - position;
  const float depth = way.Dot(Forward());
  const float half = HalfHeight(*this, depth);
  // In the plane of a perspective camera's eye nothing has a height, and the division below would
  // fail; the middle stands in.
  if (half == 0) return {0.5f, 0.5f, depth};
  return {0.5f + way.Dot(Right()) / (2 * half * Aspect()), 0.5f + way.Dot(Up()) / (2 * half), depth};
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
  return WorldToViewport(point) * Vec3{pixels.x, pixels.y, 1};
}

Vec3 Camera::ScreenToWorld(Vec3 point) const {
  const float half = HalfHeight(*this, point.z);
  const float x = (point.x / pixels.x * 2 - 1) * half * Aspect(), y = (point.y / pixels.y * 2 - 1) * half;
  return position + Right() * x + Up() * y + Forward() * point.z;
}

Ray Camera::ScreenRay(Vec2 pixel) const {
  const Vec3 start = ScreenToWorld({pixel.x, pixel.y, nearPlane});
  if (orthographic) return {start, Forward()};
  // A second point under the same pixel, one unit deeper, gives the direction in which the
  // perspective ray spreads.
  const Vec3 way = ScreenToWorld({pixel.x, pixel.y, nearPlane + 1}) - start;
  return {start, way.Normalised()};
}

float Camera::PixelsPerUnit(float distance) const {
  const float half = HalfHeight(*this, distance);
  return half > 0 ? pixels.y / (2 * half) : 0;
}

bool MeetPlane(const Ray& ray, float height, Vec3& point) {
  // A level ray divides by zero and gives infinity, or NaN when it lies in the plane.
  const float way = (height - ray.origin.y) / ray.direction.y;
  // A level ray never arrives; one that leads away met the plane behind its start.
  if (!std::isfinite(way) || way < 0) return false;
  point = ray.At(way);
  return true;
}

Projection::Projection(const Camera& camera, Vec3 middle) {
  const Vec3 base = camera.WorldToScreen(middle);
  const auto axis = [&](Vec3 step) {
    const Vec3 end = camera.WorldToScreen(middle + step);
    return Vec2{end.x - base.x, end.y - base.y};
  };
  x = axis({1, 0, 0});
  y = axis({0, 1, 0});
  z = axis({0, 0, 1});
  // Chosen so that the middle lands exactly on its own pixel, whatever the error is elsewhere.
  origin = Vec2{base.x, base.y} - x * middle.x - y * middle.y - z * middle.z;
}

void CameraBlend::Update(const std::vector<const VirtualCamera*>& cameras, float seconds, Camera& camera) {
  const VirtualCamera* best = nullptr;
  for (const auto* one : cameras) {
    if (!one->enabled) continue;
    if (!best || one->priority > best->priority || (one->priority == best->priority && one == followed_)) best = one;
  }
  if (!best) {
    // Forgetting it makes the next camera that appears a cut.
    followed_ = nullptr;
    return;
  }
  if (best != followed_) {
    // Blends begin where the camera stands now, also in the middle of another blend. The first one is a cut.
    from_ = {camera.position, camera.rotation, camera.size, camera.fieldOfView, camera.aspect, 0, followed_ != nullptr};
    followed_ = best;
    passed_ = 0;
  } else {
    passed_ += seconds;
  }
  // Eased at both ends: 0.125 of 0.5 seconds gives t = 0.25 and eased = 0.156. After a cut t is 1
  // at once.
  const float t = from_.enabled && blendTime > 0 ? Clamp01(passed_ / blendTime) : 1, eased = t * t * (3 - 2 * t);
  camera.position = Lerp(from_.position, best->position, eased);
  camera.rotation = eased < 1 ? Slerp(from_.rotation, best->rotation, eased) : best->rotation;
  camera.size = Lerp(from_.size, best->size, eased);
  camera.fieldOfView = Lerp(from_.fieldOfView, best->fieldOfView, eased);
  // Taken over without blending, since 0 stands for the screen's own aspect and has no meaning as
  // a number to mix.
  camera.aspect = best->aspect;
}

}  // namespace engine
