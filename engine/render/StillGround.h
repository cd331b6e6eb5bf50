#pragma once

#include <memory>
#include <span>

#include "engine/render/DrawList.h"

namespace engine {

class Texture;
struct Camera;
struct Surroundings;

// What lies under everything that moves. It covers the whole screen and hardly ever changes, so it is painted once onto
// a picture as large as the screen, and mended there where a tile turns over.
class StillGround {
 public:
  // The quads lie before the surroundings.
  void Draw(DrawList& list, const Camera& camera, const Surroundings& surroundings,
            const std::shared_ptr<Texture>& texture, std::span<const DrawList::Quad> quads);

 private:
  std::shared_ptr<Texture> canvas_;
  unsigned paintedBy_ = ~0u;
  // What the canvas shows, what the last frame has shown, and what this one is to show.
  DrawList painted_, before_, now_;
};

}  // namespace engine
