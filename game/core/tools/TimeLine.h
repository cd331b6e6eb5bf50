#pragma once

#include <string_view>

namespace ToolModule {

// A line about the start for the log: the text, directly followed by the seconds since the program's start.
void TimeLine(std::string_view text);

}  // namespace ToolModule
