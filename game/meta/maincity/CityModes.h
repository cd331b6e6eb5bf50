#pragma once

namespace GameModule {

// Ways to play in the city that players don't meet. They are read when the city starts.
struct CityModes {
  // In place of the land an island that grows tile by tile.
  static bool FirstCity;
  // Open land asks what is to be built on it, and families have names.
  static bool LandEvents;
};

}  // namespace GameModule
