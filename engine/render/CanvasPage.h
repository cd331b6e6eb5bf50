#pragma once

#include <memory>

#include "engine/render/Shelves.h"

namespace engine {

class DrawList;
class Texture;

// A canvas that is filled with pictures as they are needed. Whoever paints on it keeps the places, and
// forgets them all whenever the page has been wiped.
class CanvasPage {
 public:
  CanvasPage(int width, int height) : width_(width), height_(height), room_(width, height) {}

  // To be called before places are used: false when a new driver has lost what was painted; the page is wiped then.
  bool Kept(DrawList& list);
  void Wipe(DrawList& list);
  // Room for a picture, by its top left corner; false when there is none.
  bool Place(int width, int height, int& x, int& y) { return room_.Place(width, height, x, y); }

  // Where to paint, in pixels of the page, y upwards.
  DrawList& Painter(DrawList& list) const;
  const std::shared_ptr<Texture>& Picture() const { return canvas_; }
  int Height() const { return height_; }

 private:
  int width_, height_;
  std::shared_ptr<Texture> canvas_;
  Shelves room_;
  unsigned paintedBy_ = ~0u;
};

}  // namespace engine
