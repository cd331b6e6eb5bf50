#pragma once

#include <vector>

#include "engine/base/EnumNames.h"

namespace GameModule {

class HexBehaviour;

// What an opponent goes for in a battle: coins, luck or troops.
NAMED_ENUM(AIType, Development, Gambling, Offense);

// Chooses the tiles that a side opens: the opponent's, or the player's where somebody plays for him.
class HexStrategyController {
 public:
  HexStrategyController() = default;
  // Rolled anew for each battle.
  static HexStrategyController ForBattle(bool isEnemy = true);

  AIType aiType = AIType::Development;

  struct Situation {
    int hasCoin = 0;
    // Its buildings are hit.
    bool isAttacked = false;
    // For how long it has been playing.
    float seconds = 0;
    // Strong opponents know what a legendary tile is worth.
    bool seeksLegendary = false;
  };
  // One that it can pay; none while it waits for something better.
  HexBehaviour* Choose(const Situation& situation);
  // A tutorial has chosen its first tile for it.
  void SkipFirstOpen() { isFirstOpen_ = false; }

 private:
  using Hexes = std::vector<HexBehaviour*>;
  struct Wish;

  Wish Develop(const Situation& situation, const struct OpenableHexes& hexes) const;
  Wish Gamble(const struct OpenableHexes& hexes) const;
  Wish Attack(const struct OpenableHexes& hexes) const;
  HexBehaviour* TryOpenHex(const Wish& wish, const Situation& situation) const;

  bool isEnemy_ = true, isFirstOpen_ = true, prefersSpecialHexes_ = false;
  // Comes round after three.
  int openUnchartedHexCount_ = 0;
};

}  // namespace GameModule
