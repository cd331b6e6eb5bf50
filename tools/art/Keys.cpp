/*
 * Collects the strings in a tree of files that look like asset keys, and turns the result into
 * text and back. FindKeys reads the files in sorted order and hands each to InCode, which yields
 * string literals, or to InText, which yields runs of path characters. Both pass what they find to
 * a callback that filters with IsKey and keeps the first file for each key.
 */
#include "tools/art/Keys.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <sstream>
#include <string_view>

#include "tools/Files.h"

using namespace tools;

namespace art {

namespace {

constexpr std::array<std::string_view, 8> kSuffixes{".png", ".JPG", ".jpg", ".prefab",
                                                    ".mat", ".mp3", ".wav", ".asset"};
constexpr std::array<std::string_view, 2> kPictures{"icon/", "flat/"};

// "icon/shop" passes by its start and "ui/a.png" by its ending; "icon/" alone, "a.png" without a
// folder and whatever holds "//", such as a web address, do not.
bool IsKey(std::string_view text) {
  const std::size_t slash = text.find('/');
  if (slash == std::string_view::npos || slash == 0 || text.find("//") != std::string_view::npos) return false;
  const auto starts = [&](std::string_view picture) {
    return text.starts_with(picture) && text.size() > picture.size();
  };
  const auto ends = [&](std::string_view suffix) { return text.ends_with(suffix); };
  return std::any_of(kPictures.begin(), kPictures.end(), starts) ||
         std::any_of(kSuffixes.begin(), kSuffixes.end(), ends);
}

template <class Add>
void InCode(std::string_view text, const Add& add) {
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '/' && i + 1 < text.size() && text[i + 1] == '/') {
      // Quotes within a comment must not open a literal. Without a further line break the search
      // ends at the end of the text.
      i = std::min(text.find('\n', i), text.size());
    } else if (text[i] == '\'' && i + 2 < text.size() && text[i + 2] == '\'') {
      // Steps over a character constant, since '"' would otherwise open a literal.
      i += 2;
    } else if (text[i] == '#' && text.substr(i, 8) == "#include") {
      i = std::min(text.find('\n', i), text.size());
    } else if (text[i] == '"') {
      // Literals with nothing but blanks between them are one.
      std::string literal;
      // "ui/" "a.png" is handed on once, as ui/a.png. Afterwards i rests on the last closing
      // quote, which the outer loop steps over.
      for (std::size_t next = i; next < text.size() && text[next] == '"';) {
        const std::size_t start = i = next + 1;
        while (i < text.size() && text[i] != '"' && text[i] != '\n') i += text[i] == '\\' ? 2 : 1;
        // A backslash as the last character moves i one past the end, hence the limit. Escapes are
        // kept as written.
        literal += text.substr(start, std::min(i, text.size()) - start);
        next = text.find_first_not_of(" \t\r\n", std::min(i + 1, text.size()));
      }
      add(std::string_view(literal));
    }
  }
}

// Takes the longest runs, so a comma, blank or quote ends a key, while braces and colons stay part
// of it.
template <class Add>
void InText(std::string_view text, const Add& add) {
  const auto belongs = [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) ||
           std::string_view("/_.-{}@:").find(c) != std::string_view::npos;
  };
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (belongs(text[i])) {
      const std::size_t start = i;
      while (i < text.size() && belongs(text[i])) ++i;
      add(text.substr(start, i - start));
    }
  }
}

}  // namespace

std::map<std::string, std::string> FindKeys(const std::vector<std::string>& folders) {
  std::vector<std::string> files;
  for (const std::string& folder : folders) {
    std::error_code error;
    // With the error passed in, a folder that cannot be opened gives no entries instead of an
    // exception.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
      if (entry.is_regular_file()) files.push_back(entry.path().generic_string());
    }
  }
  // Directories are listed in no fixed order; sorting makes the file that emplace keeps for a key
  // the same in each run.
  std::sort(files.begin(), files.end());
  std::map<std::string, std::string> keys;
  for (const std::string& file : files) {
    // What tables name is listed by the build, one file for each table.
    const std::filesystem::path path(file);
    const bool isTable = path.parent_path().filename() == "keys";
    // For example, "x/keys/shop.txt" stands for "content/tables/shop.table".
    const std::string place = isTable ? "content/tables/" + path.stem().string() + ".table" : file;
    const auto add = [&](std::string_view text) {
      if (IsKey(text)) keys.emplace(text, place);
    };
    const std::string text = ReadFile(file);
    if (file.ends_with(".cpp") || file.ends_with(".h")) {
      InCode(text, add);
    } else {
      InText(text, add);
    }
  }
  return keys;
}

std::string ToText(const std::map<std::string, std::string>& keys) {
  std::string text;
  for (const auto& [key, file] : keys) text += key + "\t" + file + "\n";
  return text;
}

// Reads back what ToText wrote, splitting at the first tab; lines without one are skipped.
std::map<std::string, std::string> FromText(const std::string& text) {
  std::map<std::string, std::string> keys;
  std::istringstream in(text);
  for (std::string line; std::getline(in, line);) {
    const std::size_t tab = line.find('\t');
    if (tab != std::string::npos) keys.emplace(line.substr(0, tab), line.substr(tab + 1));
  }
  return keys;
}

}  // namespace art
