/*
 * Holds the table of the six synergies and turns a deck into what the screens show of them. Count
 * and Level pass the question to the deck, choosing by isFetter which enum the row's value means.
 * IconPath builds the picture's path from the row and a level, and ColourFetterLines colours a
 * synergy's text by the number of cards.
 */
#include "game/ui/cards/Synergies.h"

#include "engine/base/Text.h"
#include "game/core/constants/AssetPaths.h"
#include "game/meta/cards/BattleDeck.h"

namespace UIModule {

using DataModule::AtkWayType;
using DataModule::CardFettersType;
using GameModule::BattleDeck;

// The synergy buttons use this order too, so moving a row moves its meaning. The value restarts at
// 0 for the attack ways, so it says nothing without isFetter.
const Synergy kSynergies[6] = {
    {"shouzu", true, 0, "HeroCardPanel_OrcsFettersBuff_B", "Fetter_OrcsName", {0.5f, 1}},
    {"wangling", true, 1, "HeroCardPanel_UndeadFettersBuff_B", "Fetter_UnDeadName", {0, 0}},
    {"renzu", true, 2, "HeroCardPanel_TerranFettersBuff_B", "Fetter_TerranName", {0.5f, 1}},
    {"jixie", true, 3, "HeroCardPanel_MachineFettersBuff_B", "Fetter_MachineName", {1, 1}},
    {"jinzhan", false, 0, "HeroCardPanel_MeleeFettersBuff", "AtkWayType_Melee", {1, 0.5f}},
    {"yuancheng", false, 1, "HeroCardPanel_RemoteFettersBuff", "AtkWayType_Remote", {1, 0.5f}}};

int Synergy::Count(const BattleDeck& deck) const {
  return isFetter ? deck.Count(static_cast<CardFettersType>(value)) : deck.Count(static_cast<AtkWayType>(value));
}

int Synergy::Level(const BattleDeck& deck) const {
  return isFetter ? deck.Level(static_cast<CardFettersType>(value)) : deck.Level(static_cast<AtkWayType>(value));
}

std::string Synergy::IconPath(int level) const {
  return std::string(StrConstants::PathInArt("04MetaGameBundle/Sprites/", "SpritesBundleNew/Common/Quality/Card/")) +
         icon + "_" + std::to_string(level) + ".png";
}

std::string ColourFetterLines(std::string_view text, int activeCount, bool isFetter) {
  const std::string green = "<color=#00FF00>", grey = "<color=#808080>", end = "</color>";
  const auto lines = engine::Split(text, '\n');
  std::string coloured;
  bool wasReached = false;
  for (int i = 0; i < 3; ++i) {
    // A faction's lines are reached at 2, 4 and 6 cards, an attack way's at 3, 5 and 7.
    const bool isReached = activeCount >= (isFetter ? 2 : 3) + 2 * i;
    // The colour tag stays open across lines of the same state. With 4 cards of a faction, lines
    // one and two share a green tag and the third gets a grey one.
    if (i > 0) coloured += isReached == wasReached ? "\n" : end + "\n";
    if (i == 0 || isReached != wasReached) coloured += isReached ? green : grey;
    if (i < static_cast<int>(lines.size())) coloured += lines[static_cast<std::size_t>(i)];
    wasReached = isReached;
  }
  return coloured + end;
}

}  // namespace UIModule
