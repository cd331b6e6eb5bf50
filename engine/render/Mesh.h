#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Quat.h"
#include "engine/base/Vec.h"
#include "engine/render/DrawList.h"

namespace engine {

struct Camera;

// Triangles made while the game runs. They are painted in their order: what comes later lies on top.
struct Mesh {
  std::vector<Vec3> positions;
  // Each of the others may be empty. In parts of the texture, y from the top.
  std::vector<Vec2> uv;
  std::vector<Colour> colours;
  std::vector<std::uint32_t> indices;

  void Draw(DrawList& list, const Camera& camera, const Affine& toWorld,
            const std::shared_ptr<Texture>& texture = nullptr, const Paint& paint = {}) const;
};

}  // namespace engine
