#pragma once

#include <string>
#include <vector>

namespace art {

// A contact sheet of the finished atlases in the folder: every picture whose name holds one of the words, or all.
int Sheet(const std::string& png, const std::string& folder, const std::vector<std::string>& words);

}  // namespace art
