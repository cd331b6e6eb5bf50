// Turns what is written under content/ui into binding classes and packed layouts.
//   layouts parts FILE.parts OUT.cpp
//   layouts build CLASSES PACKED SOURCES…   sources: *.parts, *.theme, *.ui, *.list
//   layouts check SOURCES…                  only tells the faults
// "@FILE" stands for the words in a file, one a line.
//
// PACKED gets a folder for each art variant. styles.theme holds for both, old.theme and new.theme add to it. A list
// names the files of the code: the class of a layout is written in the one that is called like it, or else made here.

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "tools/layouts/Bindings.h"

namespace {

using namespace layouts;

// What a run writes. Whatever else lies in its folders comes from layouts that are gone, and goes too.
class Output {
 public:
  explicit Output(bool isKept) : isKept_(isKept) {}
  void Write(const std::string& folder, const std::string& name, const std::string& text) {
    if (!isKept_) return;
    layouts::Write(folder + "/" + name, text);
    written_[folder].insert(name);
  }
  void RemoveOthers() const {
    for (const auto& [folder, names] : written_) {
      for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.is_regular_file() && !names.count(entry.path().filename())) std::filesystem::remove(entry.path());
      }
    }
  }

 private:
  const bool isKept_;
  std::map<std::string, std::set<std::string>> written_;
};

int Build(const std::string& classes, const std::string& packed, const std::vector<std::string>& sources, bool isKept) {
  Parts parts;
  std::vector<std::string> themes, files;
  std::set<std::string> written;
  for (const std::string& source : sources) {
    const std::string kind = std::filesystem::path(source).extension().string();
    if (kind == ".parts") {
      for (const Part& part : parts.Read(source)) written.insert(part.name);
    } else if (kind == ".list") {
      std::ifstream list(source);
      for (std::string file; std::getline(list, file);) written.insert(std::filesystem::path(file).stem());
    } else {
      (kind == ".theme" ? themes : files).push_back(source);
    }
  }
  std::set<std::string> faults;
  Output output(isKept);
  std::set<std::string> events;
  for (const std::string& variant : {std::string("new"), std::string("old")}) {
    Theme theme(parts);
    for (const std::string& wanted : {std::string("styles"), variant}) {
      for (const std::string& file : themes) {
        if (std::filesystem::path(file).stem() == wanted) theme.Read(file);
      }
    }
    Library library(theme, files, written);
    const std::string folder = packed + "/" + variant;
    output.Write(folder, "styles", PackStyles(theme, parts));
    const auto tell = [&](const Fault& fault) {
      if (faults.insert(fault.what()).second) std::fprintf(stderr, "%s\n", fault.what());
    };
    std::vector<const Layout*> layouts;
    for (const std::string& name : library.Names()) {
      try {
        layouts.push_back(&library.Get(name));
      } catch (const Fault& fault) {
        tell(fault);
      }
    }
    for (const Layout* layout : layouts) {
      try {
        output.Write(folder, layout->name + ".layout", Pack(*layout, parts));
        if (variant != "new") continue;
        const std::string header = layout->name + "Components.h";
        if (layout->type.empty() || layout->binding != layout->name) {
          // Empty, but there: a build that misses one begins anew every time.
          output.Write(classes, header, "");
          continue;
        }
        std::vector<const Layout*> twins{layout};
        for (const Layout* other : layouts) {
          if (other != layout && other->binding == layout->name) twins.push_back(other);
        }
        output.Write(classes, header, WriteBinding(twins, parts, library, events));
      } catch (const Fault& fault) {
        tell(fault);
      }
    }
    if (!faults.empty()) break;
    output.Write(classes, "PlainClasses.cpp", WritePlainClasses(layouts));
  }
  if (!faults.empty()) return 1;
  output.Write(classes, "UIEvents.h", WriteEvents(events));
  output.RemoveOthers();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  std::vector<std::string> words;
  for (int i = 1; i < count; ++i) {
    if (*arguments[i] != '@') {
      words.emplace_back(arguments[i]);
      continue;
    }
    std::ifstream list(arguments[i] + 1);
    for (std::string word; std::getline(list, word);) words.push_back(word);
  }
  try {
    if (words.size() == 3 && words[0] == "parts") {
      Parts parts;
      Write(words[2], WriteParts(words[1], parts.Read(words[1])));
      return 0;
    }
    if (words.size() > 3 && words[0] == "build")
      return Build(words[1], words[2], {words.begin() + 3, words.end()}, true);
    if (words.size() > 1 && words[0] == "check") return Build({}, {}, {words.begin() + 1, words.end()}, false);
    std::fprintf(stderr,
                 "layouts parts FILE.parts OUT.cpp\nlayouts build CLASSES PACKED SOURCES…\nlayouts check SOURCES…\n");
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
  }
  return 1;
}
