#pragma once

#include <string>
#include <vector>

namespace engine {

// The paths of all font files that the system and the user have installed, in the same order each time.
std::vector<std::string> InstalledFonts();

}  // namespace engine
