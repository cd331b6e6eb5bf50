/*
 * Switches fonts by rewriting the values of the default font term in the shared Localisation, so
 * code that reads this term needs no knowledge of the art variant. The switch builds a full list
 * from a kept copy and stores it in one step. The configured fonts are gathered from both terms.
 */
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
  // Starts from the kept copy, not from the term's present values, so repeated switches do not
  // build on each other. Defaults A, B, C with art values X and an empty one give X, B, C.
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

std::map<std::string, std::string> LocalizationFontTermHelper::GetConfiguredFontPaths() {
  const engine::Localisation& words = engine::Localisation::Shared();
  std::map<std::string, std::string> paths;
  for (const char* term : {DefaultFontTerm, ArtVisualFontTerm}) {
    const std::vector<std::string>* fonts = words.Term(term);
    for (std::size_t i = 0; fonts && i < fonts->size(); ++i) {
      // emplace keeps the entry that is already there, so a font shared by languages 0 and 3 stays
      // with the code of language 0.
      if (!(*fonts)[i].empty()) paths.emplace((*fonts)[i], words.Languages()[i].code);
    }
  }
  return paths;
}

}  // namespace LocalizationModule
