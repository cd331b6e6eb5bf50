#pragma once

#include <map>
#include <string>

namespace LocalizationModule {

// Each language has its fonts, under two terms: one for either art variant.
struct LocalizationFontTermHelper {
  static constexpr const char* DefaultFontTerm = "01Font";
  // A language without a value here keeps its default font.
  static constexpr const char* ArtVisualFontTerm = "02Font";

  // Lets the default term speak of the variant's fonts, or of its own again, and has all texts shown anew.
  static void ApplyArtVisualV1FontTerm(bool useArtVisualFont);
  // Every font that some language uses, with the code of the first language that does.
  static std::map<std::string, std::string> GetConfiguredFontPaths();
};

}  // namespace LocalizationModule
