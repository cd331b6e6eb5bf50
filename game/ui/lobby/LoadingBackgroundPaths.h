#pragma once

#include <string>

namespace StrConstants {

// What changes with the season, by its number.
struct LoadingBackgroundPaths {
  static std::string GetSeasonBackgroundSpinePath(int season);
  static std::string GetSeasonBackgroundSpineFolderPath(int season);
  static std::string GetSeasonBackgroundSpritePath(int season);
  static std::string GetSeasonPassIconPath(int season);
  static std::string GetSeasonPassIconSpinePath(int season);
  static std::string GetSeasonPassIconSpineFolderPath(int season);
  // The portrait of the season's unit; empty for a season that the tables lack.
  static std::string GetSeasonPassCharacterIllustrationPath(int season);
};

}  // namespace StrConstants
