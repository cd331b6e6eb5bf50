#pragma once

#include "game/battle/units/UnitDriver.h"

namespace GameModule {

// Over the grid, with followers that avoid each other.
std::unique_ptr<UnitDriver> MakeFollowerDriver(RoleBehaviour& unit);

}  // namespace GameModule
