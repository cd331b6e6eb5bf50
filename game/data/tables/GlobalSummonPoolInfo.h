#pragma once

#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobalSummonPoolInfoColumns.h"

namespace DataModule {

struct GlobalSummonPoolInfo : GlobalSummonPoolInfoColumns {
  int Weight() const { return ToolModule::StringTool::ToInt(weight); }
};

}  // namespace DataModule
