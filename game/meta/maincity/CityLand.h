#pragma once

#include <array>
#include <string>
#include <string_view>

namespace GameModule {

// How the land around the castle is laid out and what kinds of it there are. A tile is known by its key, "x_y_z".
struct CityLand {
  static constexpr std::string_view kCastle = "0_0_0";

  // The six tiles around one: left up, up, right up, right down, down, left down.
  static std::array<std::string, 6> Around(std::string_view key);

  // Mountains and lakes open as a whole.
  static bool IsRegion(std::string_view tileType);
};

}  // namespace GameModule
