#pragma once

#include <memory>
#include <string_view>

#include "engine/base/Colour.h"
#include "engine/render/Clip.h"
#include "engine/render/Sprite.h"
#include "game/presentation/WorldThing.h"

namespace engine {
class Material;
}

namespace GameModule {

// A picture that stands or lies where its object is: the one renderer of tiles, walls, buildings, shadows and signs. It
// follows its object's scale and faces where that looks; turned about its depth (z) it grows narrow, as a tile that
// turns over.
class WorldPicture : public WorldThing {
 public:
  WorldPicture() = default;
  explicit WorldPicture(std::string_view nameOrKey, int order = WorldOrder::Standing) : order(order) {
    SetPicture(nameOrKey);
  }

  // A picture's name or an asset key; one that does not exist shows nothing.
  void SetPicture(std::string_view nameOrKey);

  engine::Sprite sprite;
  // Its picture, where it has one, comes before the sprite, and its "_BaseColor" tints. Shared; copy one to change it
  // for this object alone.
  std::shared_ptr<const engine::Material> material;
  int order = WorldOrder::Standing;
  // Pixels of the sprite for one unit of the world.
  float density = 128;
  engine::Colour colour;
  engine::Pose pose;

  void Enter(engine::Stage& stage) override;
};

}  // namespace GameModule
