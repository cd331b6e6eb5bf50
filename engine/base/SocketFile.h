#pragma once

#include <string>

namespace engine {

// Socket files can only be reached by paths of up to 107 letters. This gives the path itself where it is short enough,
// and otherwise a short way to the same file, good in this process for as long as it runs.
std::string ShortWayTo(const std::string& socketFile);

}  // namespace engine
