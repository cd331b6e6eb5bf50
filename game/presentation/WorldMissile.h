#pragma once

#include "engine/base/Colour.h"
#include "engine/render/Sprite.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// The picture of something that flies, its right end ahead: where its object looks.
class WorldMissile : public WorldThing {
 public:
  explicit WorldMissile(engine::Sprite sprite) : sprite(std::move(sprite)) {}

  engine::Sprite sprite;
  engine::Colour colour;
  // Pixels of the sprite for one unit of the world.
  float density = 128;

  void Enter(engine::Stage& stage) override;
};

}  // namespace GameModule
