#pragma once

#include <functional>

#include "tools/tables/Effects.h"
#include "tools/tables/Program.h"
#include "tools/tables/Texts.h"

namespace tables {

// Asked for every asset path in a cell; whether there is such an asset.
using AskAsset = std::function<bool(const Source& source, const std::string& path)>;

// Holds every cell against its column's kind, and every key that must be unique. Without texts, text keys pass, and
// without the program, its names.
void CheckRows(Library& library, const Effects& effects, const Texts* texts, const Program* program,
               const AskAsset& hasAsset, Problems& problems);

}  // namespace tables
