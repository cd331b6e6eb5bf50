#pragma once

#include <string>

#include "tools/tables/Problems.h"
#include "tools/tables/Program.h"
#include "tools/tables/Texts.h"

namespace tables {

// Every text key that the layouts ("term=KEY") or the code below the folder name in full must have a text. A key that
// ends in "_" is the start of several. What code opens or makes by the name of its layout must have one.
void CheckTextUse(const std::string& folder, const Texts& texts, const Program& program, Problems& problems);

}  // namespace tables
