#pragma once

#include <string>
#include <vector>

#include "game/data/tables/Enums.h"

namespace DataModule {

// The base of almost every row. Rows are read once at the start and never change; columns that a row leaves blank are
// empty texts, 0 or false.
struct GlobalInfoBase {
  std::string id;
};

}  // namespace DataModule
