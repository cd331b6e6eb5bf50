#pragma once

#include <string>
#include <string_view>

namespace engine {
class Localisation;
}

namespace LocalizationModule {

struct StartupLanguageHelper {
  // Takes in all shipped languages, and chooses the one the player has chosen before, or that of the device. Comes
  // before the first panel; panels follow the language from then on.
  static void EnsureStartupLanguage();
  // The language for a locale such as "fr-CA"; empty when none fits.
  static std::string LanguageFor(std::string_view locale);

 private:
  static void Choose(engine::Localisation& words);
};

}  // namespace LocalizationModule
