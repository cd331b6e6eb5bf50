// Named looks that layouts are made of.
//
//   colour ink #4a2f1c                 used as $ink, or $ink@50 for half of it
//   style text                         a style: parts with their properties
//     Label size=44 colour=$ink
//   style title text size=64           based on another, with short settings
//   style button.confirm               what "button.confirm" adds to "button"
#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/layouts/Parts.h"
#include "tools/layouts/Source.h"

namespace layouts {

// Parts with their settings, and where the element stands.
struct Look {
  struct PartLook {
    std::string part;
    std::vector<std::pair<std::string, std::string>> settings;
  };
  std::vector<PartLook> parts;
  // w, h, at, inset and the like.
  std::map<std::string, std::string> place;

  PartLook& At(const std::string& part);
  const PartLook* Find(const std::string& part) const;
};

class Theme {
 public:
  explicit Theme(const Parts& parts) : parts_(parts) {}

  // Later files add to styles of earlier ones.
  void Read(const std::string& file);
  // "button.confirm.small"; a fault at the given place when there is none.
  const Look& Style(const std::string& name, const std::string& file, int line) const;
  // One word of an element's or style's line.
  void Apply(Look& look, const Word& word, const std::string& file, int line) const;
  // A line that names a part and its settings.
  void ApplyPart(Look& look, const Line& line, const std::string& file) const;

  // All by name, to be looked up by the running program.
  std::map<std::string, Look> All() const;

 private:
  struct Definition {
    std::string file;
    int line;
    std::vector<std::string> bases;
    std::vector<Word> words;
    std::vector<Line> parts;
  };

  std::string Value(const std::string& value, const std::string& file, int line) const;
  void Set(Look& look, const std::string& part, const std::string& key, const std::string& value,
           const std::string& file, int line) const;
  void Add(Look& look, const std::string& name, int depth) const;
  // Where a modifier of a style is defined: at the style itself or at one that it is based on.
  std::string Modifier(const std::string& style, const std::string& modifier) const;

  const Parts& parts_;
  std::map<std::string, std::string> colours_;
  std::map<std::string, std::vector<Definition>> styles_;
  mutable std::map<std::string, Look> looks_;
};

bool IsPlaceWord(const std::string& word);

}  // namespace layouts
