#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callbacks.h"

namespace engine {

// All words of a program by key, in the player's language. What a language lacks comes from the first one.
class Localization {
 public:
  struct Language {
    // As players read it, "Chinese (Simplified)", and its code, "zh-CN".
    std::string name, code;
  };
  // Gives a language's words as a JSON object; asked when the language is first needed.
  using Source = std::function<std::string(const Language&)>;

  // Once, before everything else here. The first language is the one to fall back to; it is current until another is
  // chosen. Forgets what was open before.
  static void Open(std::vector<Language> languages, Source source);

  static const std::vector<Language>& Languages();
  // None when there is no such language.
  static const Language* ByCode(std::string_view code);
  static const Language* ByName(std::string_view name);
  static const Language& Current();
  // Its place among the languages.
  static int CurrentIndex();
  // Chooses a language by name, keeps it for the next start, and has everything on the screen said anew. False when
  // there is no such language.
  static bool SetCurrent(std::string_view name);
  // The name kept by SetCurrent; empty at the first start.
  static std::string Kept();

  // Empty for an unknown key. The text stays where it is until the words change.
  static std::string_view Translate(std::string_view key);
  // One value for each language, in their order, as for fonts; empty when no language has the key.
  static std::vector<std::string> Term(std::string_view key);
  static void SetTerm(std::string_view key, const std::vector<std::string>& values);

  // Whoever shows words listens here and asks for them again.
  static Callbacks<>& Changed();
  static void SayAnew() { Changed()(); }
};

}  // namespace engine
