/*
 * Hands a stored triangle mesh, with its optional texture, to the painter's draw list each time it
 * is painted without a material of its own.
 */
#include "engine/ui/MeshGraphic.h"

namespace engine {

void MeshGraphic::SetMesh(Mesh mesh) {
  mesh_ = std::move(mesh);
  Changed();
}

void MeshGraphic::SetTexture(std::shared_ptr<Texture> texture) {
  Change(texture_, texture);
}

void MeshGraphic::OnPaint(Painter& painter) {
  if (mesh_.indices.empty() || PaintMaterial(painter)) return;
  std::vector<DrawList::Corner> corners(mesh_.positions.size());
  for (std::size_t i = 0; i < corners.size(); ++i) {
    corners[i].at = {mesh_.positions[i].x, mesh_.positions[i].y};
    // Corners beyond the end of a shorter uv or colour list keep their defaults.
    if (i < mesh_.uv.size()) corners[i].uv = mesh_.uv[i];
    if (i < mesh_.colours.size()) corners[i].colour = mesh_.colours[i];
  }
  painter.list.Triangles(texture_, corners, mesh_.indices, GetPaint());
}

}  // namespace engine
