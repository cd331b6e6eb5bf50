/*
 * Lets the art flag choose between the A and B animation paths for a module's icon.
 */
#pragma once

#include "game/data/tables/GlobalMetaModuleInfoColumns.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

struct GlobalMetaModuleInfo : GlobalMetaModuleInfoColumns {
  const std::string& spineIconPath() const {
    return IsOn(TableFlag::ArtVisualV1IsBTest) ? spineIconBPath : spineIconAPath;
  }
};

}  // namespace DataModule
