#pragma once

#include <span>
#include <string_view>

#include "game/data/tables/TableFlag.h"

namespace DataModule {

struct GlobalTables;

struct TableLoad {
  std::string_view file;
  // Taken instead when the flag is on.
  std::string_view fileWhenOn;
  TableFlag flag;
  // Reads the text of the asset into the table's list and dictionaries. Throws when it is damaged.
  void (*fill)(GlobalTables& tables, std::string_view packed);
};

// All tables in the order in which their loads start.
std::span<const TableLoad> TableLoads();

}  // namespace DataModule
