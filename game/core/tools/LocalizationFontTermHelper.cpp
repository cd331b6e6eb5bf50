#include "game/core/tools/LocalizationFontTermHelper.h"

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"

namespace LocalizationModule {

void LocalizationFontTermHelper::ApplyArtVisualV1FontTerm(bool useArtVisualFont) {
  engine::Localisation& words = engine::Localisation::Shared();
  const std::vector<std::string>* present = words.Term(DefaultFontTerm);
  if (!present) {
    engine::Log::Warning("[LocalizationFont] Missing term: 01Font");
    return;
  }
  // As they were shipped, so that the variant can be left again.
  static const std::vector<std::string> defaults = *present;
  std::vector<std::string> fonts = defaults;
  if (useArtVisualFont) {
    const std::vector<std::string>* art = words.Term(ArtVisualFontTerm);
    if (!art) {
      engine::Log::Warning("[LocalizationFont] Missing term: 02Font, fallback to 01Font");
      return;
    }
    for (std::size_t i = 0; i < std::min(fonts.size(), art->size()); ++i) {
      if (!(*art)[i].empty()) fonts[i] = (*art)[i];
    }
  }
  words.SetTerm(DefaultFontTerm, std::move(fonts));
}

std::set<std::string> LocalizationFontTermHelper::GetConfiguredFontPaths() {
  std::set<std::string> paths;
  for (const char* term : {DefaultFontTerm, ArtVisualFontTerm}) {
    if (const auto* fonts = engine::Localisation::Shared().Term(term)) paths.insert(fonts->begin(), fonts->end());
  }
  paths.erase("");
  return paths;
}

}  // namespace LocalizationModule
