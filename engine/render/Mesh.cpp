#include "engine/render/Mesh.h"

#include "engine/render/Camera.h"

namespace engine {

void Mesh::FindBounds() {
  low = high = positions.empty() ? Vec3{} : positions.front();
  for (const Vec3 p : positions) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
}

void Mesh::Draw(DrawList& list, const Camera& camera, const Affine& toWorld, const std::shared_ptr<Texture>& texture,
                const Paint& paint) const {
  static std::vector<DrawList::Corner> corners;
  corners.clear();
  for (std::size_t i = 0; i < positions.size(); ++i) {
    const Vec3 at = camera.WorldToScreen(toWorld.Point(positions[i]));
    corners.push_back({{at.x, at.y}, i < uv.size() ? uv[i] : Vec2{}, i < colours.size() ? colours[i] : Colour{}});
  }
  const Transform2 before = list.CurrentTransform();
  list.SetTransform({});
  list.Triangles(texture, corners, indices, paint);
  list.SetTransform(before);
}

}  // namespace engine
