#pragma once

#include "engine/scene/Component.h"

namespace GameModule {

// Plays the player's side by itself, plainly: whenever it can pay for a tile, it opens one, the cheapest first.
class IdlePlayer final : public engine::Component {
 public:
  // Seconds between two tiles at least.
  float pause = 1;

  void OnTick() override;

 private:
  float waited_ = 0;
};

}  // namespace GameModule
