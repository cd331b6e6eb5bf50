#pragma once

namespace GameModule {

// Ways to fight that players don't have yet. Each counts from the next battle on; see SDKModule::Modes.
struct BattleModes {
  // Mines lie on the board from the start. Nobody buys one: it belongs to whoever holds more of the land around it.
  static inline bool GoldMineRevamp = false;
  // The weekly clash is fought on a board painted in rings, over which monuments rise once a season.
  static inline bool SeasonLook = false;
  // A tile and the one across the middle line have equally many stars.
  static inline bool MirroredHalves = false;
  // By the older movement: who stops to strike stays where he is, and others go round him.
  static inline bool UnitCollision = false;
  // The player chooses how many coins he puts up.
  static inline bool Stakes = false;
  // Badges tell of the day's blessing.
  static inline bool Blessings = false;

  static bool AnyOn();
};

}  // namespace GameModule
