#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/NameRules.h"
#include "tools/art/Icons.h"

namespace art {

// What is wrong in a source, with "file:line".
struct Problem {
  std::string place, text;
};

using Values = engine::NameValues;

struct Picture {
  std::string name, atlas, svg;
  int width = 0, height = 0;
  std::array<int, 4> border{};
  std::array<double, 2> pivot{0.5, 0.5};
};

// The recipes under content/art: colours, lists, shapes made of layers, and rules that give names their shape. Lists
// and rules for asset keys are handed on to the catalogue. docs/content.md tells how all of them are written.
class Recipes {
 public:
  explicit Recipes(const Icons& icons) : icons_(icons) {}

  void Read(const std::string& path, std::string_view text);

  // The first picture rule that matches the name draws it. None without a rule.
  std::optional<Picture> Draw(const std::string& name);
  // The pictures whose names are spelt out by their rules and lists; all others are drawn when somebody asks for them.
  std::vector<std::string> Named() const;

  // All lists, and the rules for asset keys, as the catalogue reads them.
  std::string ForCatalogue() const;
  // Asset keys that the recipes spell out.
  std::vector<std::string> Known();

  const std::vector<Problem>& Problems() const { return problems_; }
  // The icon that a name speaks of: by the list "word" first, then by the sets' own names. Empty when there is none.
  std::string FindIcon(std::string_view text) const;

 private:
  struct Line {
    std::string place, text;
  };
  struct Shape {
    Values defaults;
    std::string width, height, place;
    std::vector<Line> layers;
  };
  struct Rule {
    std::string place, shape;
    engine::NamePattern pattern;
    std::vector<std::string> arguments;
  };

  void Complain(const std::string& place, std::string text) { problems_.push_back({place, std::move(text)}); }
  // Every text that a pattern with {a|b}, {1..9} and {list.field} stands for.
  std::vector<std::string> Spell(const Line& line, std::string_view pattern);
  // Replaces $name, $name.field, $name:+40 (lighter) and [sums].
  std::string Expand(const Line& line, std::string_view text, const Values& values);
  std::string Lookup(const Line& line, std::string_view name, std::string_view field, const Values& values);
  // Where the row of a list stands that names this icon.
  std::optional<std::string> PlaceOfCell(std::string_view icon) const;
  std::string Icon(const Line& line, std::string_view name, const Values& values);
  void Layers(const Shape& shape, const Values& values, int depth, std::string& svg);
  void Layer(const Line& line, std::string_view text, const Values& values, int depth, std::string& svg);
  Values Arguments(const Line& line, const std::vector<std::string>& words, std::size_t from, const Values& values);

  const Icons& icons_;
  Values colours_;
  engine::NameLists lists_;
  // Where the rows of each list stand.
  std::map<std::string, std::vector<std::string>, std::less<>> rowPlaces_;
  std::map<std::string, Shape, std::less<>> shapes_;
  std::vector<Rule> pictures_;
  std::vector<std::string> keys_;
  std::vector<Line> spelt_;
  std::vector<Problem> problems_;
  std::set<std::string> told_;
  std::string drawing_;
};

}  // namespace art
