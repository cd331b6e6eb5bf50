#pragma once

#include <cstdint>
#include <memory>
#include <memory_resource>
#include <unordered_map>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/render/Shelves.h"
#include "engine/render/Sprite.h"
#include "game/battle/effects/FloatingTextConfig.h"

namespace GameModule {

// Health bars and rings of progress, each painted once as it is seen: drawing one is copying one rectangle, which the
// software driver does ten times faster than laying tinted shapes upon each other.
class BarPictures {
 public:
  // In pixels; the rim comes on top. `progress` is what is left, `ghost` what has just been lost, as parts of the bar.
  struct Bar {
    int width = 0, radius = 0, rim = 0;
    float progress = 0, ghost = 0;
    bool isEnemy = false;
  };
  // All in one style.
  const engine::Sprite& Of(const Bar& bar, const FloatingTextConfig& style);

  // A ring that fills from above, counter-clockwise; `radius` to the middle of its band. In pixels, too.
  struct Ring {
    float radius = 0, width = 0, rim = 0, progress = 0;
    engine::Colour back, front;
  };
  const engine::Sprite& Of(const Ring& ring);

 private:
  void Begin();
  void StartOver();
  // What is on the canvas now, as large as that.
  const engine::Sprite& Keep(std::uint64_t key, int width, int height);

  // And the one before it.
  std::shared_ptr<engine::Texture> page_, before_;
  engine::Shelves room_{0, 0};
  unsigned paintedBy_ = 0;
  // A bar that has just changed asks for no memory.
  std::pmr::unsynchronized_pool_resource memory_;
  std::pmr::unordered_map<std::uint64_t, engine::Sprite> pictures_{2048, &memory_};
  std::vector<engine::Colour> canvas_;
  std::vector<std::uint32_t> pixels_;
};

}  // namespace GameModule
