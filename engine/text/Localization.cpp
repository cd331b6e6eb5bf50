/*
 * Keeps the languages of the program and their words in one state that the static methods share.
 * Open sets the list and the source and has to come first; a language's words are loaded by Read
 * when Translate, Term or SetTerm first needs them. Places in words and languages match, so a
 * pointer into languages gives the index into both.
 */
#include "engine/text/Localization.h"

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/json/Json.h"
#include "engine/storage/Settings.h"

namespace engine {

namespace {

constexpr std::string_view kSetting = "Language";

struct Words {
  bool read = false;
  OrderedMap<std::string, std::string> texts;
};

struct State {
  std::vector<Localization::Language> languages;
  Localization::Source source;
  std::vector<Words> words;
  int current = 0;
  Callbacks<> changed;
};

State& Shared() {
  static State state;
  return state;
}

Words& Read(int language) {
  State& state = Shared();
  Words& words = state.words[language];
  if (!words.read) {
    // Set before the source is asked, so a language whose words cannot be read is logged once and
    // not tried again.
    words.read = true;
    const Localization::Language& which = state.languages[language];
    const Result<> result = ReadJson(state.source(which), words.texts);
    if (!result) Log::Error("The words of the language cannot be read: " + result.Error(), which.name);
  }
  return words;
}

// The field picks what is compared, name or code. The pointer holds until Open replaces the list.
const Localization::Language* Find(std::string_view text, std::string Localization::Language::*field) {
  for (const auto& language : Shared().languages) {
    if (language.*field == text) return &language;
  }
  return nullptr;
}

}  // namespace

void Localization::Open(std::vector<Language> languages, Source source) {
  State& state = Shared();
  state.words.assign(languages.size(), {});
  // ByName searches the new list, so it has to be in place before the kept name is looked up; an
  // unknown name leaves the first language.
  state.languages = std::move(languages);
  state.source = std::move(source);
  const Language* kept = ByName(Kept());
  state.current = kept ? static_cast<int>(kept - state.languages.data()) : 0;
}

const std::vector<Localization::Language>& Localization::Languages() {
  return Shared().languages;
}

const Localization::Language* Localization::ByCode(std::string_view code) {
  return Find(code, &Language::code);
}

const Localization::Language* Localization::ByName(std::string_view name) {
  return Find(name, &Language::name);
}

const Localization::Language& Localization::Current() {
  return Shared().languages[Shared().current];
}

int Localization::CurrentIndex() {
  return Shared().current;
}

bool Localization::SetCurrent(std::string_view name) {
  const Language* language = ByName(name);
  if (!language) return false;
  Shared().current = static_cast<int>(language - Shared().languages.data());
  Settings::Shared().SetText(kSetting, name);
  SayAnew();
  return true;
}

std::string Localization::Kept() {
  return Settings::Shared().GetText(kSetting);
}

std::string_view Localization::Translate(std::string_view key) {
  const int current = Shared().current;
  if (Shared().words.empty()) return {};
  // The first language is read only when the current one has no text or an empty one.
  for (const int language : {current, 0}) {
    const std::string* text = Read(language).texts.Find(key);
    if (text && !text->empty()) return *text;
  }
  return {};
}

std::vector<std::string> Localization::Term(std::string_view key) {
  std::vector<std::string> values;
  // Tells a key that is empty everywhere from one that no language has.
  bool known = false;
  for (std::size_t i = 0; i < Shared().words.size(); ++i) {
    const std::string* value = Read(static_cast<int>(i)).texts.Find(key);
    known = known || value;
    values.push_back(value ? *value : std::string());
  }
  return known ? values : std::vector<std::string>();
}

void Localization::SetTerm(std::string_view key, const std::vector<std::string>& values) {
  for (std::size_t i = 0; i < Shared().words.size(); ++i) {
    // Reading first keeps a later Read from loading over the new value. Languages beyond the given
    // values get an empty one, and Changed is not called.
    Read(static_cast<int>(i)).texts[key] = i < values.size() ? values[i] : std::string();
  }
}

Callbacks<>& Localization::Changed() {
  return Shared().changed;
}

}  // namespace engine
