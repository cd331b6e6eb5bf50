#pragma once

#include <vector>

namespace engine {

// Finds room for small pictures on a page, in rows of things about as high as each other.
class Shelves {
 public:
  Shelves(int width, int height) : width_(width), height_(height) {}

  // The top left corner of a free place; false when there is none.
  bool Place(int width, int height, int& x, int& y) {
    if (width > width_ || height > height_) return false;
    for (Shelf& shelf : shelves_) {
      if (height <= shelf.height && height * 5 > shelf.height * 4 && shelf.used + width <= width_) {
        x = shelf.used;
        y = shelf.y;
        shelf.used += width;
        return true;
      }
    }
    // A little higher than needed, for the next ones.
    const int rise = std::min((height + 7) / 8 * 8, height_ - used_);
    if (rise < height) return PlaceAnywhere(width, height, x, y);
    shelves_.push_back({used_, rise, width});
    x = 0;
    y = used_;
    used_ += rise;
    return true;
  }

 private:
  struct Shelf {
    int y, height, used;
  };

  // No room for another row: any that is high enough will do.
  bool PlaceAnywhere(int width, int height, int& x, int& y) {
    for (Shelf& shelf : shelves_) {
      if (height > shelf.height || shelf.used + width > width_) continue;
      x = shelf.used;
      y = shelf.y;
      shelf.used += width;
      return true;
    }
    return false;
  }

  int width_, height_, used_ = 0;
  std::vector<Shelf> shelves_;
};

}  // namespace engine
