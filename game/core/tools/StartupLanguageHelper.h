#pragma once

#include <string>
#include <string_view>

namespace LocalizationModule {

struct StartupLanguageHelper {
  // Takes in all shipped languages, and chooses the one the player has chosen before, or that of the device.
  static void EnsureStartupLanguage();
  // The language for a locale such as "fr-CA"; empty when none fits.
  static std::string LanguageFor(std::string_view locale);
};

}  // namespace LocalizationModule
