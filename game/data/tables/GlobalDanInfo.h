#pragma once

#include "game/data/tables/GlobalDanInfoColumns.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

// An arena rank: the n-th row is rank n.
struct GlobalDanInfo : GlobalDanInfoColumns {
  const std::string& iconPath() const { return IsOn(TableFlag::ArtVisualV1IsBTest) ? iconPathNew : iconPathOld; }
};

}  // namespace DataModule
