/*
 * Projects a mesh's corners to the screen and hands them to the draw list as triangles.
 */
#include "engine/render/Mesh.h"

#include "engine/render/Camera.h"

namespace engine {

void Mesh::Draw(DrawList& list, const Camera& camera, const Affine& toWorld, const std::shared_ptr<Texture>& texture,
                const Paint& paint) const {
  // Kept between calls to reuse its memory, so two threads must not draw meshes at once.
  static std::vector<DrawList::Corner> corners;
  corners.clear();
  for (std::size_t i = 0; i < positions.size(); ++i) {
    const Vec3 at = camera.WorldToScreen(toWorld.Point(positions[i]));
    corners.push_back({{at.x, at.y}, i < uv.size() ? uv[i] : Vec2{}, i < colours.size() ? colours[i] : Colour{}});
  }
  const Transform2 before = list.CurrentTransform();
  // The corners are in screen pixels already, so the list's own transform is set aside and put
  // back afterwards.
  list.SetTransform({});
  list.Triangles(texture, corners, indices, paint);
  list.SetTransform(before);
}

}  // namespace engine
