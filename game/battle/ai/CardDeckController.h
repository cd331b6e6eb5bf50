#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/data/tables/Enums.h"

namespace GameModule {

// Draws the cards that an opponent takes into battle: mixes that suit the arena, or one people alone.
struct CardDeckController {
  // Eight cards with the gold mine, as a rule. `enemyCardConfig` tells how many of each rarity a drawn deck may hold.
  // Custom cards come first in it; those that there aren't are passed over.
  static std::vector<std::string> RanDomAICardFollowFetter(std::string_view enemyCardConfig,
                                                           const std::vector<std::string>& customCardListId = {});
  // One of each rarity, and as many more. Empty when the people has too few.
  static std::vector<std::string> RandomSingleRaceDeck(DataModule::CardFettersType raceType);
};

}  // namespace GameModule
