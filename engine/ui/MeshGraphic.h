#pragma once

#include "engine/render/Mesh.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Triangles on an element, in its own units: charts, rays, odd shapes.
class MeshGraphic : public Graphic {
 public:
  void SetMesh(Mesh mesh);
  const Mesh& GetMesh() const { return mesh_; }
  // None: plain colours.
  void SetTexture(std::shared_ptr<Texture> texture);

  void OnPaint(Painter& painter) override;

 private:
  Mesh mesh_;
  std::shared_ptr<Texture> texture_;
};

}  // namespace engine
