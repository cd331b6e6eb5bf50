/*
 * Keeps for each key a row of values in the order of the languages and looks texts up by the place
 * of the current one. Add extends the rows, SetCurrent moves the place, SetTerm replaces a row,
 * and a change made by them calls changed so that shown texts can be asked for again.
 */
#include "engine/text/Localisation.h"

#include "engine/json/Json.h"
#include "engine/storage/Settings.h"

namespace engine {

namespace {

constexpr std::string_view kSetting = "Language";

}  // namespace

Localisation& Localisation::Shared() {
  static Localisation shared;
  return shared;
}

Result<> Localisation::Add(Language language, std::string_view texts) {
  OrderedMap<std::string, std::string> read;
  // Read before anything is stored, so a failure leaves languages and terms as they were.
  if (Result<> result = ReadJson(texts, read); !result) return Failure{language.name + ": " + result.Error()};
  const std::size_t place = languages_.size();
  languages_.push_back(std::move(language));
  for (auto& [key, text] : read) {
    std::vector<std::string>& values = terms_[key];
    // Fills the places of earlier languages that lack the key: for a third language, place 2, a
    // new key gets two empty values before its text.
    values.resize(place);
    values.push_back(std::move(text));
  }
  changed();
  return {};
}

std::string Localisation::LanguageByCode(std::string_view code) const {
  for (const Language& language : languages_) {
    if (language.code == code) return language.name;
  }
  return {};
}

bool Localisation::SetCurrent(std::string_view name, bool store) {
  for (std::size_t i = 0; i < languages_.size(); ++i) {
    if (languages_[i].name != name) continue;
    if (store) {
      Settings::Shared().SetText(kSetting, name);
      Settings::Shared().Flush();
    }
    // Choosing the current language again may store it but tells nobody.
    if (std::exchange(current_, i) != i) changed();
    return true;
  }
  return false;
}

std::string Localisation::Stored() {
  return Settings::Shared().GetText(kSetting);
}

void Localisation::UseStored() {
  if (const std::string stored = Stored(); !stored.empty()) SetCurrent(stored);
}

const std::string& Localisation::Translate(std::string_view key) const {
  static const std::string none;
  const std::vector<std::string>* values = terms_.Find(key);
  if (!values || values->empty()) return none;
  return current_ < values->size() && !(*values)[current_].empty() ? (*values)[current_] : values->front();
}

void Localisation::SetTerm(std::string_view key, std::vector<std::string> values) {
  terms_[key] = std::move(values);
  changed();
}

}  // namespace engine
