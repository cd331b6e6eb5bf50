/*
 * Reads the texts of all languages into one map by key, checks that each key has every language
 * with the same arguments, and writes one language as JSON. The constructor does all reading and
 * checking, in the order of the sorted paths, so a key that stands twice is told at its later
 * place. Faults don't stop it; Has and Json work with what was read.
 */
#include "tools/tables/Texts.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <set>

#include "tools/tables/Strings.h"

namespace tables {

namespace {

// The numbers of "{0}" and the like.
std::set<std::string> Arguments(std::string_view text) {
  // As a set, neither order nor repetition counts: "{1} of {0}" and "{0}, {1}, {0}" take the same
  // arguments.
  std::set<std::string> numbers;
  ForWordsAfter(text, "{", [&](std::string number) { numbers.insert(std::move(number)); });
  return numbers;
}

}  // namespace

Texts::Texts(const std::string& folder, Problems& problems) {
  std::vector<std::string> paths;
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(folder, error))
    if (entry.path().extension() == ".txt") paths.push_back(entry.path().string());
  std::sort(paths.begin(), paths.end());
  for (const auto& path : paths) {
    std::string content;
    if (!ReadFile(path, content)) problems.Add(path, 0, "can't be read");
    // The key that indented lines belong to, anew for each file. The pointer stays good while
    // texts_ grows, as a map doesn't move its entries.
    Entry* entry = nullptr;
    int number = 0;
    for (const auto& raw : Split(content, '\n')) {
      ++number;
      const std::string text(Trim(raw));
      if (text.empty() || text.starts_with('#')) continue;
      if (!raw.starts_with(' ')) {
        // For a key that exists, place is the older entry: the message names where that stands,
        // and the lines below go into it.
        const auto [place, isNew] = texts_.emplace(text, Entry{path, number, {}});
        entry = &place->second;
        if (!isNew)
          problems.Add(path, number,
                       "text " + text + " stands already in " + entry->file + ":" + std::to_string(entry->line));
        continue;
      }
      // Trimming has taken blanks from the end, so "\s" there stands for one: "en: Wave\s" gives
      // "Wave ".
      const auto colon = text.find(": ");
      const std::string language = text.substr(0, std::min(colon, text.size()));
      if (!entry || colon == text.npos ||
          std::find(std::begin(kLanguages), std::end(kLanguages), language) == std::end(kLanguages))
        problems.Add(path, number, "'" + text + "' is no key and no 'en: text' or 'zh-CN: text'");
      else
        entry->languages[language] =
            text.ends_with("\\s") ? text.substr(colon + 2, text.size() - colon - 4) + " " : text.substr(colon + 2);
    }
  }
  for (const auto& [key, entry] : texts_) {
    for (const char* language : kLanguages)
      if (!entry.languages.count(language))
        problems.Add(entry.file, entry.line, "text " + key + " has no line '" + language + ": '");
    // All are compared with the first language in the map, which is enough to find any difference.
    for (const auto& [language, text] : entry.languages)
      if (Arguments(text) != Arguments(entry.languages.begin()->second))
        problems.Add(entry.file, entry.line, "text " + key + " takes other arguments in " + language);
  }
}

// The lower bound is the first key not before this one. If any key begins with "Item_", such as
// "Item_Coin", it is the one found.
bool Texts::Has(const std::string& key) const {
  const auto found = texts_.lower_bound(key);
  return found != texts_.end() && (found->first == key || (key.ends_with('_') && found->first.starts_with(key)));
}

std::string Texts::Json(const std::string& language) const {
  std::string json = "{";
  for (const auto& [key, entry] : texts_) {
    const auto text = entry.languages.find(language);
    if (text == entry.languages.end()) continue;
    json += (json.size() > 1 ? ",\n\"" : "\n\"") + key + "\":\"";
    for (size_t i = 0; i < text->second.size(); ++i) {
      const char c = text->second[i];
      // "\n" in a text is JSON's own way to write a new line.
      if (c == '"' || (c == '\\' && text->second.substr(i, 2) != "\\n")) json += '\\';
      json += c;
    }
    json += '"';
  }
  return json + "\n}\n";
}

}  // namespace tables
