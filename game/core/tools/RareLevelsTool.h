#pragma once

#include <array>
#include <string_view>

namespace ToolModule::RareLevelsTool {

// A scale of its own, apart from the rarities of cards and artifacts.
inline constexpr std::array<std::string_view, 5> kLetters = {"N", "R", "SR", "SSR", "UR"};

// From 1 to 5; 1 for other texts.
constexpr int GetRareLevelInt(std::string_view letters) {
  for (std::size_t i = 0; i < kLetters.size(); ++i) {
    if (kLetters[i] == letters) return static_cast<int>(i) + 1;
  }
  return 1;
}
constexpr std::string_view GetRareLevelStr(int level) {
  return level >= 1 && level <= 5 ? kLetters[level - 1] : kLetters[0];
}

}  // namespace ToolModule::RareLevelsTool
