#pragma once

#include <optional>

#include "game/meta/progression/RewardConfig.h"

namespace GameModule {

// What a battle that the lobby began brings; the arena's trophies change at once. Nothing for one that shows something
// new to a player who knows the game.
std::optional<RewardConfig> BattleRewards(bool isVictory);

}  // namespace GameModule
