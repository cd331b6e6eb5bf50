#pragma once

#include <string_view>

#include "engine/base/Result.h"

namespace GameModule {

// For looking at things of the world without a battle: effects, buildings, missiles.
class WorldViewer {
 public:
  // Whether the key is of this kind; panels have a viewer of their own.
  static bool Shows(std::string_view key);
  // Fills the empty scene with one row for each of the keys, which commas part: the same thing, older from left to
  // right.
  static engine::Result<> Show(std::string_view keys);
};

}  // namespace GameModule
