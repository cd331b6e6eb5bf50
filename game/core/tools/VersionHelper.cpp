/*
 * Orders dotted version strings by splitting both and comparing the parts as integers from the
 * left until two differ.
 */
#include "game/core/tools/VersionHelper.h"

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"

namespace ToolModule::VersionHelper {

int CompareVersions(std::string_view version1, std::string_view version2) {
  const auto a = engine::Split(version1, '.'), b = engine::Split(version2, '.');
  // A missing part counts as 0: 1.2 against 1.2.1 compares 0 with 1 at the third part and gives
  // -1.
  const auto part = [](const std::vector<std::string_view>& parts, std::size_t i) {
    return i < parts.size() ? StringTool::ToInt(parts[i]) : 0;
  };
  for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
    if (part(a, i) != part(b, i)) return part(a, i) < part(b, i) ? -1 : 1;
  }
  return 0;
}

}  // namespace ToolModule::VersionHelper
