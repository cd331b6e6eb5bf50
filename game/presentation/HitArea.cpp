/*
 * Keeps a list of the enabled areas and finds the nearest one that a ray meets. Each area takes
 * the ray into its own space and cuts the stretch inside it down with pairs of parallel planes,
 * first for the height and then for the sides of a box or hexagon. What is left begins at the
 * distance of the hit.
 */
#include "game/presentation/HitArea.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/scene/Layers.h"

namespace GameModule {

using engine::Vec3;

namespace {

std::vector<HitArea*> areas;

// Cuts [from, to] down to where the ray is between two planes across the axis.
bool Between(const engine::Ray& ray, Vec3 axis, float low, float high, float& from, float& to) {
  const float start = ray.origin.Dot(axis), speed = ray.direction.Dot(axis);
  // A ray along the planes never crosses them: it is between them over its whole length or not at
  // all, and dividing by its speed would fail.
  if (std::abs(speed) < 1e-9f) return start >= low && start <= high;
  const float a = (low - start) / speed, b = (high - start) / speed;
  from = std::max(from, std::min(a, b));
  to = std::min(to, std::max(a, b));
  return from <= to;
}

}  // namespace

void HitArea::OnEnabled() {
  place_ = areas.size();
  areas.push_back(this);
}

void HitArea::OnDisabled() {
  // The last area fills the gap and learns its new index, so removal needs no search but changes
  // the order. If this area is itself the last, both assignments change nothing.
  areas[place_] = areas.back();
  areas[place_]->place_ = place_;
  areas.pop_back();
}

float HitArea::Meet(const engine::Ray& world) const {
  const engine::Affine inside = Object().World().Inverse();
  // The direction keeps the object's scale, so that distances stay those of the world.
  const engine::Ray ray{inside.Point(world.origin), inside.Direction(world.direction)};
  // Starting at 0 leaves out what lies behind the origin, and a ray that begins inside meets the
  // area at 0. That is a hit, so a miss is -1.
  float from = 0, to = 1e9f;
  if (!Between(ray, {0, 1, 0}, 0, height, from, to)) return -1;
  if (shape == Shape::Box) {
    return Between(ray, {1, 0, 0}, -size.x / 2, size.x / 2, from, to) &&
                   Between(ray, {0, 0, 1}, -size.y / 2, size.y / 2, from, to)
               ? from
               : -1;
  }
  // Half the distance between opposite sides of a regular hexagon whose corners lie `size.x` apart
  // along x: a width of 2 gives 0.866. The three axes stand square to its three pairs of sides.
  const float inner = size.x * 0.4330127f;
  for (const Vec3 axis : {Vec3{0, 0, 1}, Vec3{0.8660254f, 0, 0.5f}, Vec3{0.8660254f, 0, -0.5f}}) {
    if (!Between(ray, axis, -inner, inner, from, to)) return -1;
  }
  return from;
}

RayHit CastRay(const engine::Ray& ray, float length, std::string_view layer) {
  const int wanted = layer.empty() ? -1 : engine::LayerByName(layer);
  // An unknown layer name hits nothing; without this check its negative number would mean all
  // layers.
  if (!layer.empty() && wanted < 0) return {};
  HitArea* hit = nullptr;
  for (HitArea* area : areas) {
    if (wanted >= 0 && area->Object().Layer() != wanted) continue;
    const float way = area->Meet(ray);
    if (way < 0 || way > length) continue;
    hit = area;
    // Shortening the ray to each hit leaves the nearest at the end; of two at the same distance
    // the later in the list wins.
    length = way;
  }
  return hit ? RayHit{&hit->Object(), ray.At(length)} : RayHit{};
}

}  // namespace GameModule
