#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Vec.h"

namespace engine {

class DrawList;
class Texture;

// Remembers what each tile of a picture shows, to tell where the next list shows something else. Tiles are as large,
// and counted from the same corner, as the parts in which the software driver works.
class ShownTiles {
 public:
  static constexpr int kTile = 64;
  static constexpr std::size_t kMostAreas = 4;

  // Where `list` differs from the list before it, in pixels: a few areas that do not touch. Everything for the first
  // one, and when the size is new. What the list has yet to paint on textures counts too, so compare before it is
  // drawn.
  const std::vector<Rect>& Compare(const DrawList& list, int width, int height);

 private:
  // Columns of a row of tiles, and the rows that share them.
  struct Band {
    int left, right, top, bottom;
    int Size() const { return (right - left) * (bottom - top); }
    Band With(const Band& other) const;
  };
  // What is painted anew on a texture, in its pixels from the top.
  struct Renewed {
    const Texture* texture;
    Rect area;
  };

  void FindRenewed(const DrawList& list);
  void Tell(const DrawList& list);
  // The tiles that pixels from `min` to `max` can touch; y counts from the bottom.
  Band TilesOf(Vec2 min, Vec2 max) const;
  void Mark(const Band& tiles);
  void Gather();

  int width_ = 0, height_ = 0, columns_ = 0, rows_ = 0;
  std::vector<std::uint64_t> now_, before_;
  std::vector<char> changed_;
  std::vector<Renewed> renewed_;
  std::vector<Band> bands_;
  std::vector<Rect> areas_;
};

}  // namespace engine
