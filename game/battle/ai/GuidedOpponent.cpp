/*
 * Keeps the prescription for a guided opponent in one place for the whole program and parses it
 * from a row of the training map table.
 */
#include "game/battle/ai/GuidedOpponent.h"

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"

namespace GameModule {

using ToolModule::StringTool::ToFloat;

// Returned by reference, so callers set or clear the shared value through it.
std::optional<GuidedOpponent>& GuidedOpponent::Current() {
  static std::optional<GuidedOpponent> current;
  return current;
}

GuidedOpponent GuidedOpponent::Read(const DataModule::GlobalTrainingMapInfo& row) {
  GuidedOpponent opponent{.difficultLevel = row.enemyDifficultLevel, .coins = row.enemyInitialCoin, .isTraining = true};
  for (const std::string_view card : engine::Split(row.enemyCardDeck, ',')) {
    if (!card.empty()) opponent.deck.emplace_back(card);
  }
  for (const std::string_view place : engine::Split(row.enemyFlipHexSeq, ';')) {
    const auto parts = engine::Split(place, ',');
    // A place needs exactly three numbers; others are dropped silently, so "1,2,3;4,5" gives one
    // place.
    if (parts.size() == 3) opponent.places.push_back({ToFloat(parts[0]), ToFloat(parts[1]), ToFloat(parts[2])});
  }
  for (const std::string_view seconds : engine::Split(row.enemyFlipIntervals, ',')) {
    if (!seconds.empty()) opponent.intervals.push_back(ToFloat(seconds));
  }
  return opponent;
}

}  // namespace GameModule
