#pragma once

#include <memory>

#include "engine/base/Vec.h"

namespace engine {

class Texture;

// A part of a texture, in its pixels; y counts from the top.
struct Sprite {
  std::shared_ptr<Texture> texture;
  float x = 0, y = 0, width = 0, height = 0;
  // The edges that keep their size when the sprite is drawn as a resizable frame.
  float left = 0, right = 0, bottom = 0, top = 0;
  // Where the sprite is held, from its lower left corner (0, 0) to its upper right one (1, 1).
  Vec2 pivot{0.5f, 0.5f};
  // Nothing but white with alpha: its colour comes from the tint alone.
  bool white = false;

  explicit operator bool() const { return texture != nullptr; }
  bool HasBorder() const { return left + right + bottom + top > 0; }
};

}  // namespace engine
