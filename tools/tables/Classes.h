#pragma once

#include <string>

#include "tools/tables/Library.h"

namespace tables {

// Writes the row classes, the tables' container and their readers into the folder. False if a file can't be written.
bool WriteClasses(const Library& library, const std::string& folder);

}  // namespace tables
