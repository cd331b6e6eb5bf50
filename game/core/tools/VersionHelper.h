#pragma once

#include <string_view>

namespace ToolModule::VersionHelper {

// -1, 0 or 1, part by part as numbers: 1.10 is newer than 1.9, and 1.0 is 1.0.0.
int CompareVersions(std::string_view version1, std::string_view version2);
inline bool IsVersionOrNewer(std::string_view currentVersion, std::string_view targetVersion) {
  return CompareVersions(currentVersion, targetVersion) >= 0;
}

}  // namespace ToolModule::VersionHelper
