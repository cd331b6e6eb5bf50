/*
 * Collects the centres of hexagonal tiles by a breadth-first walk from a starting point. Each
 * centre inside the bounds puts its six neighbours into a queue unless they are there already.
 * GetKey rounds every position first, so that a tile reached by different ways compares equal.
 */
#include "game/core/tools/GenerateHexTool.h"

#include "engine/base/Number.h"

namespace ToolModule::GenerateHexTool {

namespace {

// Keys compare exactly, unlike positions.
bool Same(engine::Vec3 a, engine::Vec3 b) {
  return a.x == b.x && a.y == b.y && a.z == b.z;
}
bool Contains(const std::vector<engine::Vec3>& list, engine::Vec3 value) {
  return std::any_of(list.begin(), list.end(), [&](engine::Vec3 each) { return Same(each, value); });
}
float Rounded(float value) {
  // 1.7320508 becomes 1.73, which hides the small differences that sums of floats pick up.
  return std::abs(value) < 0.000001f ? 0 : engine::RoundHalfEven(value * 100) / 100;
}

}  // namespace

engine::Vec3 GetKey(engine::Vec3 ori) {
  return {Rounded(ori.x), Rounded(ori.y), Rounded(ori.z)};
}

void AddWillCreatHexPosToList(std::vector<engine::Vec3>& list, engine::Vec3 value) {
  // Searches the whole list, so the work of a walk grows with the square of its tiles.
  if (!Contains(list, value)) list.push_back(value);
}

std::vector<engine::Vec3> GetAllPos(engine::Vec3 ori, float xMax, float zMax, float xMin, float zMin) {
  // Tiles exactly on the border belong to the area; y plays no part.
  return GetAllPos(ori, [=](engine::Vec3 at) { return at.z >= zMin && at.x >= xMin && at.x <= xMax && at.z <= zMax; });
}

std::vector<engine::Vec3> GetAllPos(engine::Vec3 ori, const std::function<bool(engine::Vec3)>& isInside) {
  // The square root of 3: a step of this in x and 1 in z has the length 2, like the straight step
  // in z.
  constexpr float kAcross = 1.7320508f;
  constexpr float kNeighbours[][2] = {{-kAcross, 1}, {0, 2}, {kAcross, 1}, {kAcross, -1}, {0, -2}, {-kAcross, -1}};
  std::vector<engine::Vec3> found;
  // Positions that were looked at stay in the queue: a tile out of bounds need not be looked at again.
  std::vector<engine::Vec3> queue = {GetKey(ori)};
  // The queue grows during the loop and may move its elements, hence the index and the copy of the
  // position.
  for (std::size_t next = 0; next < queue.size(); ++next) {
    const engine::Vec3 at = queue[next];
    // Places outside add no neighbours, which is what ends the walk: isInside must accept only a
    // limited area. A start outside gives an empty list.
    if (!isInside(at)) continue;
    found.push_back(at);
    for (const auto& [dx, dz] : kNeighbours) {
      AddWillCreatHexPosToList(queue, GetKey({at.x + dx, at.y, at.z + dz}));
    }
  }
  return found;
}

}  // namespace ToolModule::GenerateHexTool
