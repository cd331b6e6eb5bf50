#pragma once

#include <string_view>

namespace engine {

// The layers that scene objects can be put on, by number.
enum Layer : int { kDefaultLayer = 0, kUiLayer = 5, kHexLayer = 8, kGroundLayer, kPlayerWallLayer, kEnemyWallLayer };

// -1 when no layer has this name.
constexpr int LayerByName(std::string_view name) {
  return name == "Default"      ? kDefaultLayer
         : name == "UI"         ? kUiLayer
         : name == "Hex"        ? kHexLayer
         : name == "Ground"     ? kGroundLayer
         : name == "PlayerWall" ? kPlayerWallLayer
         : name == "EnemyWall"  ? kEnemyWallLayer
                                : -1;
}

}  // namespace engine
