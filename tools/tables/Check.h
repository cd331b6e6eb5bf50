#pragma once

#include "tools/tables/Library.h"
#include "tools/tables/Texts.h"

namespace tables {

// Holds every cell against its column's kind, and every key that must be unique. Without texts, text keys pass.
void CheckRows(Library& library, const Texts* texts, const std::set<std::string>* assets, Problems& problems);

}  // namespace tables
