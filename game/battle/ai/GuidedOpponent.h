#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Vec.h"

namespace DataModule {
struct GlobalTrainingMapInfo;
}

namespace GameModule {

// What a guided battle prescribes to the opponent. Whoever prepares such a battle puts one into Current before it
// begins, and takes it away for the next ordinary one.
struct GuidedOpponent {
  static std::optional<GuidedOpponent>& Current();
  static GuidedOpponent Read(const DataModule::GlobalTrainingMapInfo& row);

  // Empty: it draws its own.
  std::vector<std::string> deck;
  int difficultLevel = 1;
  int coins = 0;
  // Tiles that it opens first, whatever they cost, and the seconds before each of its openings, also the later ones.
  std::deque<engine::Vec3> places;
  std::deque<float> intervals;
  // One of the first battles of all: it leaves the player an interval at the beginning.
  bool isTraining = false;
  // It opens nothing before the tutorial allows it.
  bool waits = false;
};

}  // namespace GameModule
