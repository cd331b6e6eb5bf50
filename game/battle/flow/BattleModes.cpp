#include "game/battle/flow/BattleModes.h"

#include "game/core/abtest/Modes.h"

namespace GameModule {

static const SDKModule::Modes::Entry entries[] = {{"GoldMineRevamp", BattleModes::GoldMineRevamp},
                                                  {"SeasonLook", BattleModes::SeasonLook},
                                                  {"MirroredHalves", BattleModes::MirroredHalves},
                                                  {"UnitCollision", BattleModes::UnitCollision},
                                                  {"Stakes", BattleModes::Stakes},
                                                  {"Blessings", BattleModes::Blessings}};

}  // namespace GameModule
