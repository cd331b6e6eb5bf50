/*
 * Takes in the shipped words, picks the starting language and connects the panels to it.
 * EnsureStartupLanguage keeps a fixed order: languages must be there before Choose can match one,
 * and ShowLanguage needs the chosen index. After that, the callback on the shared Localisation
 * repeats ShowLanguage and refreshes the labels whenever the words report a change.
 */
#include "game/core/tools/StartupLanguageHelper.h"

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/storage/Files.h"
#include "engine/storage/Shipped.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiSources.h"
#include "game/core/constants/Keys.h"

namespace LocalizationModule {

namespace {

using StrConstants::LanguageCode;

// The first is the one that others fall back to. A language is offered when its words are shipped.
constexpr std::pair<const char*, StrConstants::Constant> kLanguages[] = {{"English", LanguageCode::En},
                                                                         {"Chinese (Simplified)", LanguageCode::ZhCn},
                                                                         {"Chinese (Traditional)", LanguageCode::ZhTw},
                                                                         {"French", LanguageCode::Fr},
                                                                         {"German", LanguageCode::De},
                                                                         {"Indonesian", LanguageCode::Id},
                                                                         {"Italian", LanguageCode::It},
                                                                         {"Japanese", LanguageCode::Ja},
                                                                         {"Korean", LanguageCode::Ko},
                                                                         {"Portuguese", LanguageCode::Pt},
                                                                         {"Russian", LanguageCode::Ru},
                                                                         {"Spanish", LanguageCode::EsEs},
                                                                         {"Tagalog", LanguageCode::Tl},
                                                                         {"Thai", LanguageCode::Th},
                                                                         {"Turkish", LanguageCode::Tr},
                                                                         {"Vietnamese", LanguageCode::Vi}};

// Panels show the language's words in its letters.
void ShowLanguage() {
  const engine::Localisation& words = engine::Localisation::Shared();
  // The lambda holds a reference to the shared words and looks each term up when asked, so it
  // follows later changes of the language.
  engine::UiSources::Shared().text = [&words](std::string_view term) { return words.Translate(term); };
  // CurrentIndex() must point at a language that has been taken in, so this cannot come before
  // TakeInLanguages.
  engine::UiSources::SetLanguage(words.Languages()[words.CurrentIndex()].code);
}

void TakeInLanguages(engine::Localisation& words) {
  // A filled list means that an earlier call did the work; going on would add the languages and
  // the callback a second time.
  if (!words.Languages().empty()) return;
  for (const auto& [name, code] : kLanguages) {
    const std::string file = "text/" + code + ".json";
    // A language without a file is passed over, so a place in kLanguages is no index into
    // Languages().
    if (!engine::Files::Exists(engine::Shipped::Path(file))) continue;
    const auto text = engine::Shipped::Read(file);
    // A failed read and a failed Add end in the same result: the error is logged and the loop goes
    // on with the next language.
    const engine::Result<> added = text ? words.Add({name, code}, *text) : engine::Failure{text.Error()};
    if (!added) engine::Log::Error(added.Error());
  }
  words.changed.Add([] {
    // Comes before the refresh, so that the panels' language code is already the new one when the
    // labels take their terms again.
    ShowLanguage();
    engine::Label::RefreshTerms();
  });
}

}  // namespace

std::string StartupLanguageHelper::LanguageFor(std::string_view locale) {
  const engine::Localisation& words = engine::Localisation::Shared();
  // The full locale is tried first, as the prefix rule below would turn every Chinese locale into
  // ZhCn. "fr-CA" without a match of its own becomes French; "de-AT" without one gives an empty
  // text, as German has no prefix rule.
  const std::string exact = words.LanguageByCode(locale);
  if (!exact.empty()) return exact;
  if (locale.starts_with("zh")) return words.LanguageByCode(LanguageCode::ZhCn);
  if (locale.starts_with("fr")) return words.LanguageByCode(LanguageCode::Fr);
  return {};
}

void StartupLanguageHelper::EnsureStartupLanguage() {
  engine::Localisation& words = engine::Localisation::Shared();
  TakeInLanguages(words);
  Choose(words);
  // Called outright, because Choose may return without setting a language, and then no change need
  // be reported.
  ShowLanguage();
}

void StartupLanguageHelper::Choose(engine::Localisation& words) {
  // A saved choice wins, and the return keeps the device's locale from replacing it.
  if (const std::string saved = engine::Localisation::Stored(); !saved.empty()) {
    engine::Log::Info("[LangInit] Use saved language: " + saved);
    words.UseStored();
    return;
  }
  std::string code = engine::Device::Facts().locale;
  engine::Log::Info("[LangInit] System Locale => " + code);
  // The system language is asked only when the locale is empty, not when the locale matches
  // nothing.
  if (code.empty()) {
    code = engine::Device::Facts().language;
    engine::Log::Info("[LangInit] Fallback to the system language: " + code);
  }
  const std::string language = LanguageFor(code);
  if (language.empty()) {
    engine::Log::Warning("[LangInit] Cannot match language for code=" + code + ", the default language stays");
    return;
  }
  words.SetCurrent(language);
  engine::Log::Info("[LangInit] Apply language: " + language + " (code=" + code + ")");
}

}  // namespace LocalizationModule
