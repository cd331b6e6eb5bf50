#pragma once

#include <map>
#include <string>

#include "tools/tables/Problems.h"

namespace tables {

// What the game says, by key and language, from content/text/*.txt: a key at the start of a line, below it one
// indented line for each language, "en: …". "\n" starts a new line.
class Texts {
 public:
  Texts(const std::string& folder, Problems& problems);

  // A key that ends in "_" stands for all that begin with it.
  bool Has(const std::string& key) const;
  // A JSON object with every key, for one language.
  std::string Json(const std::string& language) const;

  static constexpr const char* kLanguages[] = {"en", "zh-CN"};

 private:
  struct Entry {
    std::string file;
    int line;
    std::map<std::string, std::string> languages;
  };
  std::map<std::string, Entry> texts_;
};

}  // namespace tables
