/*
 * Searches the files below a folder, line by line, for text keys and layout names, and tells those
 * that Texts or Program don't know. The ending of a file decides which signs stand before a key;
 * files of other sorts are left out. It is a search in plain text, so a key put together in code
 * isn't found as a whole.
 */
#include "tools/tables/TextUse.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "tools/tables/Strings.h"

namespace tables {

void CheckTextUse(const std::string& folder, const Texts& texts, const Program& program, Problems& problems) {
  std::vector<std::string> files;
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error))
    if (entry.is_regular_file()) files.push_back(entry.path().generic_string());
  // A missing key is told only at its first place; sorting keeps that place the same in each run.
  std::sort(files.begin(), files.end());
  std::set<std::string> told;
  for (const auto& file : files) {
    std::vector<std::string_view> signs;
    if (file.ends_with(".ui"))
      signs = {" term="};
    else if (file.ends_with("/LocTermKeys.h"))
      signs = {"NAMED(", " = \""};
    else if (file.ends_with(".cpp") || file.ends_with(".h"))
      signs = {"GetLocalization(\"", "Translate(\""};
    std::string content;
    if (signs.empty() || !ReadFile(file, content)) continue;
    int number = 0;
    for (const auto& line : Split(content, '\n')) {
      ++number;
      for (const auto sign : signs)
        ForWordsAfter(line, sign, [&](const std::string& key) {
          if (!texts.Has(key) && told.insert(key).second)
            problems.Add(file, number, "no text has the key '" + key + "'");
        });
      for (const auto sign : {"ShowPanel(\"", "OpenScreen(\"", "Layouts::Make(\""})
        ForWordsAfter(line, sign, [&](const std::string& name) {
          // What goes on is a path.
          if (line.find(sign + name + '"') != line.npos && !program.HasLayout(name))
            problems.Add(file, number, "there is no layout '" + name + "'");
        });
    }
  }
}

}  // namespace tables
