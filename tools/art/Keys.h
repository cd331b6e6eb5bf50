#pragma once

#include <map>
#include <string>
#include <vector>

namespace art {

// Asset keys that code, tables and layouts below the folders name in full, each with the first file that does. A key is
// a path with a known file suffix, or a picture by its own name ("icon/shop").
std::map<std::string, std::string> FindKeys(const std::vector<std::string>& folders);

// One key a line, with its file.
std::string ToText(const std::map<std::string, std::string>& keys);
std::map<std::string, std::string> FromText(const std::string& text);

}  // namespace art
