#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Result.h"

namespace engine {

// All that is said to the player, by key and language. The first language is the one every other falls back to.
class Localisation {
 public:
  struct Language {
    // In English: "Chinese (Simplified)". Languages are called by this name everywhere.
    std::string name;
    // "zh-CN"
    std::string code;
  };

  // The program's own, which keeps its language in the stored settings.
  static Localisation& Shared();

  // Adds a language with its texts, a JSON object of key and text.
  Result<> Add(Language language, std::string_view texts);
  const std::vector<Language>& Languages() const { return languages_; }
  // The language with exactly this code; empty when there is none.
  std::string LanguageByCode(std::string_view code) const;

  const std::string& Current() const { return languages_.at(current_).name; }
  int CurrentIndex() const { return static_cast<int>(current_); }
  // Takes the language and tells all texts; unless it is for this run only, the next start takes it too. False for an
  // unknown name.
  bool SetCurrent(std::string_view name, bool store = true);
  // The language that was stored, also one that is no longer offered; empty before the first choice.
  static std::string Stored();
  // Takes the stored language, if it is offered.
  void UseStored();

  // The text in the current language, else in the first one, else nothing.
  const std::string& Translate(std::string_view key) const;
  // With arguments in place of "{0}", "{1}" and so on.
  template <class... T>
  std::string Translate(std::string_view key, const T&... arguments) const {
    return Format(Translate(key), arguments...);
  }
  bool Has(std::string_view key) const { return terms_.Contains(key); }

  // The values of a term in the order of the languages, empty where one is missing; null for an unknown key.
  const std::vector<std::string>* Term(std::string_view key) const { return terms_.Find(key); }
  void SetTerm(std::string_view key, std::vector<std::string> values);

  // Called whenever shown texts may no longer be right.
  Callbacks<> changed;

 private:
  std::vector<Language> languages_;
  OrderedMap<std::string, std::vector<std::string>> terms_;
  std::size_t current_ = 0;
};

}  // namespace engine
