#pragma once

#include <string>
#include <string_view>

#include "engine/base/Vec.h"

namespace GameModule {
class BattleDeck;
}

namespace UIModule {

// What cards of a deck may have in common: their faction, or the way in which they attack.
struct Synergy {
  const char* icon;
  bool isFetter;
  // The number of the faction or the way in the table of cards.
  int value;
  const char* linesKey;
  const char* titleKey;
  // In the old art's popup with a deck: the point of the bubble that lies on its button.
  engine::Vec2 pivot;

  int Count(const GameModule::BattleDeck& deck) const;
  // From 0 to 3.
  int Level(const GameModule::BattleDeck& deck) const;
  std::string IconPath(int level) const;
};

// Orcs, undead, humans, machines, melee, ranged.
extern const Synergy kSynergies[6];

// The three lines of a synergy, those that so many cards reach in green, the others in grey. Lines that the text lacks
// are empty.
std::string ColourFetterLines(std::string_view text, int activeCount, bool isFetter);

}  // namespace UIModule
