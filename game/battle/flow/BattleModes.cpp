/*
 * Names the switches of BattleModes in one table, through which AnyOn reads them at the moment of
 * the call.
 */
#include "game/battle/flow/BattleModes.h"

#include <algorithm>

#include "game/core/abtest/Modes.h"

namespace GameModule {

// A switch left out of this table is not seen by AnyOn, so BattleOrders would go on recording
// battles fought with it.
static const SDKModule::Modes::Entry entries[] = {{"GoldMineRevamp", BattleModes::GoldMineRevamp},
                                                  {"SeasonLook", BattleModes::SeasonLook},
                                                  {"MirroredHalves", BattleModes::MirroredHalves},
                                                  {"UnitCollision", BattleModes::UnitCollision},
                                                  {"Stakes", BattleModes::Stakes},
                                                  {"Blessings", BattleModes::Blessings}};

bool BattleModes::AnyOn() {
  return std::ranges::any_of(entries, [](const SDKModule::Modes::Entry& mode) { return *mode.on; });
}

}  // namespace GameModule
