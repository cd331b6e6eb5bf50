// Whatever a player or the opponent does to a battle is an order: opening a tile, using an artifact, giving up. All of
// them come through here, so that a battle can be recorded, and fought again from the same seed and the same orders.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Dice.h"
#include "engine/base/Registry.h"
#include "engine/base/Vec.h"

namespace GameModule {

struct BattleOrder {
  // A verb, and what it needs: "OpenHex", "UseProp 3004", "Surrender".
  std::string what;
  engine::Vec3 place;
  bool isEnemy = false;
  // Of the battle, when it was carried out.
  std::int64_t frame = 0;

  bool operator==(const BattleOrder&) const = default;
};

// How each verb is carried out. Whoever offers one enters it, in its own .cpp:
//   const BattleVerbs::Entry useProp("UseProp", [](const BattleOrder& order) { ... });
struct BattleVerbs : engine::Registry<BattleVerbs, void (*)(const BattleOrder&)> {};

namespace BattleOrders {

// The opponent's are carried out at once; the player's in the next tick, wherever on the screen they come from. Nothing
// outside of a running battle.
void Give(BattleOrder order);
// A battle begins, and its sides are known.
void Begin();
// The next battle begins with these dice.
void BeginWith(const engine::Dice::State& dice);
// A developer reaches into the running battle: it can't be fought again, and its record goes.
void Bend();
// How many frames it has run.
std::int64_t Frame();
// The match intro has closed.
void IntroHasClosed();

// All that were carried out in this battle.
const std::vector<BattleOrder>& Given();
// Gives the player's orders of an earlier battle again, in the same frames. The opponent makes up its own mind again.
// To be called before the battle's first frame.
void Repeat(const std::vector<BattleOrder>& orders);
// Once in each frame of a running battle.
void Tick();

}  // namespace BattleOrders

// The whole state of a battle as a text: coins, tiles, units and buildings with their health and places, and what would
// be rolled next. Equal for equal battles.
std::string BattleDigest();

}  // namespace GameModule
