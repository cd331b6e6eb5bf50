#pragma once

#include <cstdint>
#include <memory>
#include <memory_resource>
#include <unordered_map>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Vec.h"
#include "engine/render/Camera.h"
#include "engine/render/CanvasPage.h"
#include "engine/render/Clip.h"
#include "engine/render/Sprite.h"

namespace engine {

class DrawList;
class StillGround;
class Texture;
struct Surroundings;

// Everything upright or flat that is seen on the board in one frame: tiles, shadows, buildings, figures. Things are
// told in any order and drawn from the back to the front, in a few calls.
//
// Each sprite is painted once for its lean and for the zoom onto the stage's own page; after that, drawing is nothing
// but copying upright rectangles pixel by pixel.
class Stage {
 public:
  Stage();
  ~Stage();

  // What lies behind everything, if it is told, comes with it: together with the ground it is drawn much faster.
  void Begin(const Camera& camera, const Surroundings* surroundings = nullptr);

  struct Thing {
    Vec3 position;
    // Higher orders lie on top; within one, what is nearer to the camera.
    int order = 0;
    // Pixels of the sprite for one unit of the board.
    float density = 128;
    float scale = 1;
    // Along the board, of length 1.
    Vec2 facing{1, 0};
    Pose pose;
    // Tinted and fading things lie below the others of their order.
    Colour tint;
    // Of its width alone, about its foot: a tile that turns over, a bar that empties.
    float stretch = 1;
    // Lies on the ground. Its picture shows it from 60 degrees; from elsewhere it is higher or lower.
    bool flat = false;
  };
  // Where a place is seen, in pixels.
  Vec2 Seen(Vec3 place) const { return project_(place); }
  // The sprite's pivot stands on the position.
  void Add(const Sprite& sprite, const Thing& thing);

  // All that was added since Begin.
  void Draw(DrawList& list);

 private:
  struct Key {
    const Texture* texture;
    std::uint64_t place;
    // Zoom, lean and density.
    std::uint64_t how;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& key) const {
      return (std::uintptr_t(key.texture) ^ key.place * 0x9e3779b97f4a7c15u) * 0xff51afd7ed558ccdu ^
             key.how * 0xc4ceb9fe1a85ec53u;
    }
  };
  // Where a sprite lies on the page, and the way from its foot to its lower left corner.
  struct Cell {
    float x, y, width, height;
    Vec2 corner;
    // Keeps the address in the key from being used for another texture.
    std::shared_ptr<Texture> source;
  };
  struct Item {
    Sprite sprite;
    float density;
    int lean, zoom;
    // What is left of the zoom: exactly 1 at rest. The other two are of the width and of the height alone.
    float grow, stretch, squash;
    int order;
    bool tinted;
    float depth;
    Vec2 foot;
    Colour tint;
    const Cell* cell;
  };

  // Nothing when the page is full.
  const Cell* CellOf(const Item& item, DrawList& list);
  void DrawStraight(const Item& item, DrawList& list) const;

  Camera camera_;
  Projection project_{camera_};
  // Pixels for a unit, and for one at rest; and how high what lies flat is seen.
  float unit_ = 0, resting_ = 0, flatness_ = 1;
  std::vector<Item> items_;
  std::vector<std::uint32_t> order_;

  const Surroundings* surroundings_ = nullptr;
  std::unique_ptr<StillGround> ground_;
  CanvasPage page_{0, 0};
  // Cells come and go with the poses that are seen; their memory stays.
  std::pmr::unsynchronized_pool_resource room_;
  std::pmr::unordered_map<Key, Cell, Hash> cells_{1024, &room_};
  // The resting scale that the cells were painted for, and the frames since the page was last wiped.
  float paintedFor_ = 0;
  int drawn_ = 0;
};

}  // namespace engine
