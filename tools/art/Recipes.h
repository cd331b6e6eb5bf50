#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Icons.h"

namespace art {

// What is wrong in a source, with "file:line".
struct Problem {
  std::string place, text;
};

using Values = std::map<std::string, std::string, std::less<>>;

struct Picture {
  std::string name, atlas, svg;
  int width = 0, height = 0;
  std::array<int, 4> border{};
  std::array<double, 2> pivot{0.5, 0.5};
};

struct Key {
  std::string kind, picture;
  Values properties;
};

// The recipes under content/art: colours, lists, shapes made of layers, and rules that give names their shape and keys
// their picture. docs/content.md tells how they are written.
class Recipes {
 public:
  explicit Recipes(const Icons& icons) : icons_(icons) {}

  void Read(const std::string& path, std::string_view text);

  // The first picture rule that matches the name draws it. None without a rule.
  std::optional<Picture> Draw(const std::string& name);
  // What the first key rule that matches says of an asset key.
  std::optional<Key> Resolve(std::string_view key);
  // The pictures whose names are spelt out by their rules and lists; all others are drawn when somebody asks for them.
  std::vector<std::string> Named() const;

  const std::vector<Problem>& Problems() const { return problems_; }

 private:
  struct Line {
    std::string place, text;
  };
  struct Shape {
    Values defaults;
    std::string width, height, place;
    std::vector<Line> layers;
  };
  // A piece of a pattern: plain text, or the name of what stands there.
  struct Piece {
    bool capture = false;
    std::string text;
  };
  struct Rule {
    std::string place, target, kind;
    std::vector<Piece> pattern;
    std::vector<std::string> arguments;
  };
  struct List {
    std::vector<std::string> fields;
    std::vector<std::vector<std::string>> rows;
    // Every way to write a row's name, longest first.
    std::vector<std::pair<std::string, int>> names;
  };

  void Complain(const std::string& place, std::string text) { problems_.push_back({place, std::move(text)}); }
  std::vector<Piece> Pattern(const std::string& place, std::string_view text);
  bool Match(const std::vector<Piece>& pattern, std::size_t piece, std::string_view text, Values& values) const;
  // Replaces $name, $name.field, $name:+40 (lighter) and [sums].
  std::string Expand(const Line& line, std::string_view text, const Values& values);
  std::string Lookup(const Line& line, std::string_view name, std::string_view field, const Values& values);
  std::string Icon(const Line& line, std::string_view name, const Values& values);
  std::string FindIcon(std::string_view words) const;
  void Layers(const Shape& shape, const Values& values, int depth, std::string& svg);
  void Layer(const Line& line, std::string_view text, const Values& values, int depth, std::string& svg);
  Values Arguments(const Line& line, const std::vector<std::string>& words, std::size_t from, const Values& values);

  const Icons& icons_;
  Values colours_;
  std::map<std::string, List, std::less<>> lists_;
  std::map<std::string, Shape, std::less<>> shapes_;
  std::vector<Rule> pictures_, keys_;
  std::vector<Problem> problems_;
  std::set<std::string> told_;
  std::string drawing_;
};

}  // namespace art
