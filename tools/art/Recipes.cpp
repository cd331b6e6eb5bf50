/*
 * Turns recipe texts into SVG pictures. Read sorts their lines into colours, lists, shapes,
 * picture rules and rules for keys, and keeps most of the text as written. Draw takes the first
 * rule that fits a name, fills in the shape's values through Expand and Lookup, and has Layers and
 * Layer write the SVG; those two call each other when one shape uses another. Lists and shapes
 * must be read before anything is drawn or spelt out. Mistakes are gathered as problems with their
 * place, so that one bad line does not stop the rest.
 */
#include "tools/art/Recipes.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace art {

namespace {

std::string_view Trim(std::string_view text) {
  while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
  while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
  return text;
}

bool IsWord(char c) {
  return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

// Writes at most three decimals and drops what says nothing: 2.5 comes out as 2.500 and then 2.5,
// and 3 as 3.000, then "3." and at last 3.
std::string Number(double value) {
  char text[32];
  std::snprintf(text, sizeof text, "%.3f", value);
  std::string_view end(text);
  while (end.back() == '0') end.remove_suffix(1);
  if (end.back() == '.') end.remove_suffix(1);
  return std::string(end);
}

// Sums of numbers with + - * / and brackets.
class Sum {
 public:
  explicit Sum(std::string_view text) : rest_(text) {}
  // Reads the text once from left to right and uses it up. Add asks Times for its parts, Times
  // asks One, and One goes back to Add for brackets, so 1+2*3 gives 7. Anything left over, as in
  // "2 3", makes the whole no sum.
  std::optional<double> Value() {
    const double value = Add();
    return good_ && Trim(rest_).empty() ? std::optional(value) : std::nullopt;
  }

 private:
  // Spaces in front are dropped even if the sign is another one, as they mean nothing between the
  // parts.
  bool Take(char c) {
    rest_ = Trim(rest_);
    if (rest_.empty() || rest_.front() != c) return false;
    rest_.remove_prefix(1);
    return true;
  }
  double Add() {
    double value = Times();
    while (true) {
      if (Take('+')) {
        value += Times();
      } else if (Take('-')) {
        // Taking parts off in the loop works from the left: 10-4-3 is 3, not 9.
        value -= Times();
      } else {
        return value;
      }
    }
  }
  double Times() {
    double value = One();
    while (true) {
      if (Take('*')) {
        value *= One();
      } else if (Take('/')) {
        value /= One();
      } else {
        return value;
      }
    }
  }
  double One() {
    // A minus may follow another sign, which happens when a negative value is filled in: 5--3 is
    // 8.
    if (Take('-')) return -One();
    if (Take('(')) {
      const double value = Add();
      // A missing bracket only clears good_; parsing goes on and Value throws the result away at
      // the end.
      good_ &= Take(')');
      return value;
    }
    rest_ = Trim(rest_);
    // strtod needs a terminated string, which a view does not promise, hence the short copy.
    const std::string text(rest_.substr(0, 24));
    char* end = nullptr;
    const double value = std::strtod(text.c_str(), &end);
    good_ &= end != text.c_str();
    // Without a number, end is still at the start, so nothing is removed and good_ is already
    // false.
    rest_.remove_prefix(static_cast<std::size_t>(end - text.c_str()));
    return value;
  }

  std::string_view rest_;
  bool good_ = true;
};

// Towards warm white by a positive share of 100, towards dark violet by a negative one.
std::string Shade(std::string_view colour, int percent) {
  unsigned value = 0;
  if (colour.size() < 7 || colour[0] != '#' ||
      std::sscanf(std::string(colour.substr(1, 6)).c_str(), "%x", &value) != 1) {
    return std::string(colour);
  }
  const unsigned towards = percent > 0 ? 0xfffaf0 : 0x1d1233;
  const double share = std::abs(percent) / 100.0;
  unsigned mixed = 0;
  for (int shift = 16; shift >= 0; shift -= 8) {
    const double a = (value >> shift) & 255, b = (towards >> shift) & 255;
    mixed |= static_cast<unsigned>(std::lround(a + (b - a) * share)) << shift;
  }
  char text[8];
  std::snprintf(text, sizeof text, "#%06x", mixed);
  return text + std::string(colour.substr(7));
}

// Coloured pictures begin their inner shadows at an edge without half tones, which would show as steps.
std::string WithSoftEdges(std::string_view body) {
  // The closing quote is part of both texts, so only a 127 0 at the end of an attribute is
  // changed.
  constexpr std::string_view kHard = " 127 0\"", kSoft = " 1 0\"";
  std::string soft(body);
  for (std::size_t at = 0; (at = soft.find(kHard, at)) != std::string::npos;) soft.replace(at, kHard.size(), kSoft);
  return soft;
}

}  // namespace

// An unindented line opens a block or stands alone, and the indented lines after it belong to that
// block. At most one of shape and list is set, and that one is the open block. Blank lines and
// remarks are counted too, so that places name the right line.
void Recipes::Read(const std::string& path, std::string_view text) {
  Shape* shape = nullptr;
  std::string list;
  for (int number = 1; !text.empty(); ++number) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view whole = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    const std::string_view trimmed = Trim(whole);
    if (trimmed.empty() || trimmed.starts_with("# ") || trimmed == "#") continue;
    const Line line{path + ":" + std::to_string(number), std::string(trimmed)};
    // whole has a first character here, since an empty line was skipped above.
    const bool inside = std::isspace(static_cast<unsigned char>(whole.front()));
    if (inside && shape) {
      // Layers stay unexpanded, because their values differ from one use of the shape to the next.
      shape->layers.push_back(line);
      continue;
    }
    std::vector<std::string> words = engine::SplitWords(trimmed);
    if (inside && !list.empty()) {
      if (!lists_.AddRow(list, std::move(words))) Complain(line.place, "more cells than fields");
      // PlaceOfCell finds a place by the index of its row, so rowPlaces_ has to stay in step with
      // the rows of the list.
      rowPlaces_[list].push_back(line.place);
      continue;
    }
    shape = nullptr;
    list.clear();
    const std::string& word = words[0];
    if (word == "colour" && words.size() == 3) {
      // Colours are expanded while reading and without values, so a colour can build only on
      // colours read before it.
      colours_[words[1]] = Expand(line, words[2], {});
    } else if (word == "list" && words.size() >= 2) {
      list = words[1];
      lists_.Define(list, {words.begin() + 2, words.end()});
    } else if (word == "shape" && words.size() >= 4) {
      // The second shape is reported, yet it takes the place of the first with all its layers and
      // defaults.
      if (shapes_.contains(words[1])) Complain(line.place, "a second shape named '" + words[1] + "'");
      // The pointer stays good while more shapes are added, since a std::map does not move its
      // elements.
      shape = &shapes_[words[1]];
      *shape = {{}, words[2], words[3], line.place, {}};
      for (std::size_t i = 4; i < words.size(); ++i) {
        // "size=64" gives size the default 64, and a bare "badge" gives badge an empty one. The
        // empty default still matters: Lookup then knows the name and does not complain when a
        // layer asks for it.
        const std::size_t equals = std::min(words[i].find('='), words[i].size());
        shape->defaults[words[i].substr(0, equals)] = words[i].substr(std::min(equals + 1, words[i].size()));
      }
    } else if (word == "picture" && words.size() >= 3) {
      if (std::optional<engine::NamePattern> pattern = engine::NamePattern::Parse(words[1])) {
        // The order of reading is kept, because Draw stops at the first rule that fits.
        pictures_.push_back({line.place, words[2], std::move(*pattern), {words.begin() + 3, words.end()}});
      } else {
        Complain(line.place, "a { without its }");
      }
    } else if (word == "key" && words.size() >= 3) {
      keys_.push_back(line.text);
    } else if (word == "known" && words.size() == 2) {
      // Only the pattern is kept here. Known spells it out later, so it may name lists that are
      // read after it.
      spelt_.push_back({line.place, words[1]});
    } else {
      Complain(line.place, "'" + word + "' is no colour, list, shape, picture, key or known, or lacks words");
    }
  }
}

// Spells out the first group, then calls itself for the text behind it and joins each way with
// each rest: "{a|b}/{1..2}" gives a/1, b/1, a/2, b/2.
std::vector<std::string> Recipes::Spell(const Line& line, std::string_view pattern) {
  const std::size_t open = pattern.find('{'), close = std::min(pattern.find('}'), pattern.size());
  // This also ends the recursion: an empty rest gives one empty text, not none, or the loops below
  // would yield nothing.
  if (open == std::string_view::npos) return {std::string(pattern)};
  const std::string_view inner = pattern.substr(open + 1, close - open - 1);
  std::vector<std::string> ways;
  int first = 0, last = 0;
  const std::size_t dot = inner.find('.');
  const engine::NameLists::List* list = lists_.Find(inner.substr(0, dot));
  if (std::sscanf(std::string(inner).c_str(), "%d..%d", &first, &last) == 2) {
    // {01..15} keeps its two digits.
    const int width = inner[0] == '0' ? static_cast<int>(dot) : 1;
    // {08..10} gives 08, 09, 10 and {8..10} gives 8, 9, 10. When the last number is below the
    // first, there are no ways and so no texts.
    for (int i = first; i <= last; ++i) {
      char number[16];
      std::snprintf(number, sizeof number, "%0*d", width, i);
      ways.emplace_back(number);
    }
  } else if (list) {
    // {unit} stands for the field "name" of the list unit, {unit.faction} for its field faction.
    const auto field = std::find(list->fields.begin(), list->fields.end(),
                                 dot == std::string_view::npos ? "name" : inner.substr(dot + 1));
    if (field == list->fields.end()) {
      Complain(line.place, "no field '" + std::string(inner) + "'");
      return {};
    }
    for (const auto& row : list->rows) ways.push_back(row[static_cast<std::size_t>(field - list->fields.begin())]);
  } else {
    // The bound includes the size, so that an empty last choice counts: {a|} gives "a" and an
    // empty text.
    for (std::size_t at = 0; at <= inner.size();) {
      const std::size_t bar = std::min(inner.find('|', at), inner.size());
      ways.emplace_back(inner.substr(at, bar - at));
      at = bar + 1;
    }
  }
  std::vector<std::string> all;
  for (const std::string& rest : Spell(line, pattern.substr(std::min(close + 1, pattern.size())))) {
    for (const std::string& way : ways) all.push_back(std::string(pattern.substr(0, open)) + way + rest);
  }
  return all;
}

// Spells the patterns anew at each call, so a second call would also report unknown fields a
// second time.
std::vector<std::string> Recipes::Known() {
  std::vector<std::string> known;
  for (const Line& line : spelt_) {
    for (std::string& key : Spell(line, line.text)) known.push_back(std::move(key));
  }
  return known;
}

// Writes each list as a head line with its fields and one indented line for each row, then the key
// rules as they were read.
std::string Recipes::ForCatalogue() const {
  std::string out;
  for (const auto& [name, list] : lists_.All()) {
    out += "list " + name;
    // Starts at 1 because the first field is the row's own name, which opens the row line below
    // together with its other spellings.
    for (std::size_t i = 1; i < list.fields.size(); ++i) out += " " + list.fields[i];
    out += "\n";
    for (std::size_t row = 0; row < list.rows.size(); ++row) {
      // Its own name first, then the other ways to write it.
      std::string names = list.rows[row][0];
      for (const auto& [way, of] : list.names) {
        if (of == static_cast<int>(row) && way != list.rows[row][0]) names += "," + way;
      }
      out += "  " + names;
      for (std::size_t i = 1; i < list.fields.size(); ++i) out += " \"" + list.rows[row][i] + "\"";
      out += "\n";
    }
  }
  for (const std::string& key : keys_) out += key + "\n";
  return out;
}

std::string Recipes::Lookup(const Line& line, std::string_view name, std::string_view field, const Values& values) {
  const auto value = values.find(name);
  if (field.empty()) {
    if (value != values.end()) return value->second;
    if (const auto colour = colours_.find(name); colour != colours_.end()) return colour->second;
  } else {
    const std::string dotted = std::string(name) + "." + std::string(field);
    for (const Values* where : {&values, static_cast<const Values*>(&colours_)}) {
      if (const auto found = where->find(dotted); found != where->end()) return found->second;
    }
    if (value != values.end()) {
      if (const auto colour = colours_.find(value->second + "." + std::string(field)); colour != colours_.end()) {
        return colour->second;
      }
      if (const engine::NameLists::List* list = lists_.Find(name)) {
        const auto& [fields, rows, names] = *list;
        const auto column = std::find(fields.begin(), fields.end(), field);
        // Only the row's own name counts here, not its other spellings.
        const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& r) { return r[0] == value->second; });
        if (column != fields.end() && row != rows.end())
          return (*row)[static_cast<std::size_t>(column - fields.begin())];
      }
    }
  }
  const std::string what = std::string(name) + (field.empty() ? "" : ".") + std::string(field);
  // One line may be drawn for many pictures; told_ keeps the same gap in it from being reported
  // each time.
  if (told_.insert(line.place + what).second) Complain(line.place, "$" + what + " has no value here");
  return {};
}

// Copies the text in one pass and replaces what starts with $ or [. Sums are worked out after the
// names in them: with w=64, [$w/2-4] becomes 64/2-4 and then 28.
std::string Recipes::Expand(const Line& line, std::string_view text, const Values& values) {
  std::string out;
  for (std::size_t i = 0; i < text.size();) {
    if (text[i] == '$' && i + 1 < text.size()) {
      // $$unit.faction is the colour that the unit's faction names.
      const bool twice = text[i + 1] == '$';
      i += twice;
      // Braces set a name off from letters right behind it, as in ${size}px.
      const bool braced = text[i + 1] == '{';
      std::size_t start = i + 1 + braced, end = start;
      while (end < text.size() && IsWord(text[end])) ++end;
      const std::string_view name = text.substr(start, end - start);
      std::string_view field;
      // A dot belongs to the name only if a word character follows, so a dot that ends a text
      // stays text.
      if (end + 1 < text.size() && text[end] == '.' && IsWord(text[end + 1])) {
        start = ++end;
        while (end < text.size() && IsWord(text[end])) ++end;
        field = text.substr(start, end - start);
      }
      std::string value = Lookup(line, name, field, values);
      if (twice) {
        // The value just found is now itself the name to look up. No values are passed, so only
        // colours can answer.
        value = Lookup(line, value, {}, {});
      } else if (value.find('$') != std::string::npos) {
        // A value may hold names of its own; they too are sought only among the colours.
        value = Expand(line, value, {});
      }
      if (braced && end < text.size() && text[end] == '}') ++end;
      if (end + 2 < text.size() && text[end] == ':' && (text[end + 1] == '+' || text[end + 1] == '-')) {
        char* after = nullptr;
        // Four characters hold a sign and three digits. In $gold:-20 strtol reads three of them,
        // and with the colon end moves on by four.
        const std::string number(text.substr(end + 1, 4));
        const long percent = std::strtol(number.c_str(), &after, 10);
        end += 1 + static_cast<std::size_t>(after - number.c_str());
        value = Shade(value, static_cast<int>(percent));
      }
      out += value;
      i = end;
    } else if (text[i] == '[') {
      // The first ] closes the sum, so [ ] cannot be nested; round brackets serve inside. Without
      // a ] the rest of the text is taken, reported and left out.
      const std::size_t end = text.find(']', i);
      const std::string inner =
          Expand(line, text.substr(i + 1, end == std::string_view::npos ? end : end - i - 1), values);
      if (const auto value = Sum(inner).Value(); value && end != std::string_view::npos) {
        out += Number(*value);
      } else {
        Complain(line.place, "[" + inner + "] is no sum");
      }
      i = end == std::string_view::npos ? text.size() : end + 1;
    } else {
      out += text[i++];
    }
  }
  return out;
}

// Draw passes the values its pattern matched, as a rule's arguments are still raw. Layer has
// expanded its words already and passes none. If a name comes twice, the last one holds.
Values Recipes::Arguments(const Line& line, const std::vector<std::string>& words, std::size_t from,
                          const Values& values) {
  Values arguments;
  for (std::size_t i = from; i < words.size(); ++i) {
    // Splits at the first = only, so the value may contain more of them.
    const std::size_t equals = words[i].find('=');
    if (equals == std::string::npos) {
      Complain(line.place, "'" + words[i] + "' should be name=value");
    } else {
      arguments[words[i].substr(0, equals)] = Expand(line, std::string_view(words[i]).substr(equals + 1), values);
    }
  }
  return arguments;
}

// Asks the list "word" first, whose second field is the icon. Then it joins neighbouring parts,
// longest run first and from the left: sword, of, fire tries sword-of-fire, sword-of, of-fire,
// sword, fire. Joined names of one or two letters are passed over.
std::string Recipes::FindIcon(std::string_view text) const {
  if (const engine::NameLists::List* words = lists_.Find("word")) {
    if (const int row = engine::NameLists::Speaks(*words, text); row >= 0) return words->rows[row][1];
  }
  const std::vector<std::string> parts = engine::NameLists::Parts(text);
  for (std::size_t count = parts.size(); count > 0; --count) {
    for (std::size_t first = 0; first + count <= parts.size(); ++first) {
      std::string joined = parts[first];
      for (std::size_t i = first + 1; i < first + count; ++i) joined += "-" + parts[i];
      if (joined.size() > 2 && icons_.Find(joined)) return joined;
    }
  }
  return {};
}

std::optional<std::string> Recipes::PlaceOfCell(std::string_view icon) const {
  for (const auto& [name, list] : lists_.All()) {
    for (std::size_t row = 0; row < list.rows.size(); ++row) {
      const auto& cells = list.rows[row];
      // A cell may carry a turn, so "sword@90" counts as naming sword.
      const auto isIt = [&](std::string_view cell) { return cell.substr(0, cell.find('@')) == icon; };
      // Relies on Read having noted a place for each row; neither the list nor the index is
      // checked here.
      if (std::any_of(cells.begin() + 1, cells.end(), isIt)) return rowPlaces_.find(name)->second[row];
    }
  }
  return std::nullopt;
}

std::string Recipes::Icon(const Line& line, std::string_view name, const Values& values) {
  std::string icon(name);
  if (icon.starts_with('?')) {
    // "?words|otherwise"
    const std::size_t bar = std::min(icon.find('|'), icon.size());
    std::string found = FindIcon(std::string_view(icon).substr(1, bar - 1));
    // Without a bar there is no other choice, and the name becomes empty.
    icon = found.empty() ? icon.substr(std::min(bar + 1, icon.size())) : found;
  }
  // An empty name is not reported, and a missing icon is reported once in all, whichever lines ask
  // for it. The place is the list row that names it, if there is one, rather than the layer that
  // drew it.
  if (!icon.empty() && !icons_.Find(icon) && told_.insert("icon " + icon).second) {
    Complain(PlaceOfCell(icon).value_or(line.place), "no icon '" + icon + "' for '" + drawing_ + "'");
  }
  return icon;
}

void Recipes::Layers(const Shape& shape, const Values& values, int depth, std::string& svg) {
  // Draw starts at 0 and each "use" adds one. Without this bound a shape that uses itself would
  // recurse without end.
  if (depth > 8) {
    Complain(shape.place, "the shape uses itself");
    return;
  }
  for (const Line& layer : shape.layers) {
    std::string_view text = layer.text;
    // "?badge ..." is drawn only where badge is not empty, "!badge ..." only where it is.
    if (text.front() == '?' || text.front() == '!') {
      const std::size_t end = std::min(text.find(' '), text.size());
      // Puts a $ in front and expands, so a field works as well, as in "?unit.badge". A name
      // without any value counts as empty but is also reported by Lookup, which an empty default
      // in the shape avoids.
      const bool any = !Expand(layer, "$" + std::string(text.substr(1, end - 1)), values).empty();
      if (any != (text.front() == '?')) continue;
      text = Trim(text.substr(end));
    }
    Layer(layer, text, values, depth, svg);
  }
}

void Recipes::Layer(const Line& line, std::string_view text, const Values& values, int depth, std::string& svg) {
  if (text.front() == '<') {
    svg += Expand(line, text, values) + "\n";
    return;
  }
  std::vector<std::string> words = engine::SplitWords(text);
  // Words are split before they are expanded, so a value with spaces in it stays one word.
  for (std::string& word : words) word = Expand(line, word, values);
  const std::string kind = words[0];
  // Plain shapes: KIND numbers... fill, then any SVG attributes.
  static const std::map<std::string, std::vector<const char*>> kPlain{
      {"rect", {"x", "y", "width", "height", "rx", "fill"}},
      {"oval", {"cx", "cy", "rx", "ry", "fill"}},
      {"path", {"fill", "d"}},
      {"poly", {"fill", "points"}},
  };
  if (const auto plain = kPlain.find(kind); plain != kPlain.end()) {
    const auto& names = plain->second;
    // words also counts the kind itself, so a rect with its six values has seven words.
    if (words.size() <= names.size()) {
      Complain(line.place, kind + " wants " + std::to_string(names.size()) + " values");
      return;
    }
    svg += kind == "oval" ? "<ellipse" : kind == "poly" ? "<polygon" : "<" + kind;
    for (std::size_t i = 1; i < words.size(); ++i) {
      const std::size_t equals = words[i].find('=');
      if (i <= names.size()) {
        svg += std::string(" ") + names[i - 1] + "=\"" + words[i] + "\"";
      } else if (equals != std::string::npos) {
        svg += " " + words[i].substr(0, equals) + "=\"" + words[i].substr(equals + 1) + "\"";
      }
    }
    svg += "/>\n";
  } else if (kind == "icon" && words.size() >= 5) {
    // icon NAME x y size [top= mid= dark= edge= rim= drop= opacity=]: a dark shape a little larger, a coloured one, the
    // top one. Pictures with colours of their own are drawn as they are.
    // NAME@90 is the icon turned clockwise.
    const std::size_t at = std::min(words[1].find('@'), words[1].size());
    const std::string turn = at < words[1].size() ? words[1].substr(at + 1) : "0";
    const std::string name = Icon(line, std::string_view(words[1]).substr(0, at), values);
    const Icons::Icon* icon = icons_.Find(name);
    // Icon has dealt with reporting; a layer without an icon draws nothing.
    if (!icon) return;
    const Values more = Arguments(line, words, 5, {});
    const auto get = [&](const char* key, const char* otherwise) {
      const auto found = more.find(key);
      return found == more.end() ? std::string(otherwise) : found->second;
    };
    const double size = std::atof(words[4].c_str()), scale = size / icon->size;
    const double x = std::atof(words[2].c_str()), y = std::atof(words[3].c_str());
    // SVG applies these from right to left: the icon's middle goes to the origin, then it is
    // scaled, turned and moved. So x and y are the centre of the icon and a turn leaves it in
    // place.
    svg += "<g transform=\"translate(" + Number(x) + "," + Number(y) + ") rotate(" + turn + ") scale(" + Number(scale) +
           ") translate(" + Number(-icon->size / 2.0) + "," + Number(-icon->size / 2.0) + ")\" opacity=\"" +
           get("opacity", "1") + "\">\n";
    if (icon->plain) {
      const std::string body(icon->body), mid = get("mid", ""), dark = get("dark", ""),
                                          edge = get("edge", dark.c_str());
      // Both are given in the units of the shape but used inside the scaled group, so they are
      // divided by scale: a rim of 3 at scale 0.5 is written as 6.
      const double rim = std::atof(get("rim", "3").c_str()) / scale, drop = std::atof(get("drop", "4").c_str()) / scale;
      const auto layer = [&](const std::string& colour, double down, double wide) {
        svg += "<g color=\"" + colour + "\" stroke=\"" + colour + "\" stroke-linejoin=\"round\" stroke-width=\"" +
               Number(wide) + "\" transform=\"translate(0," + Number(down) + ")\">" + body + "</g>\n";
      };
      // Later groups cover earlier ones, so the order runs from back to front. Half of a stroke
      // lies outside the outline: a width of rim * 4 stands out by two rims, rim * 2 by one, and
      // so each layer leaves a border of the one below. Without dark, edge is not drawn either.
      if (!dark.empty()) {
        layer(dark, drop, rim * 4);
        layer(edge, 0, rim * 4);
      }
      if (!mid.empty()) layer(mid, 0, rim * 2);
      svg += "<g color=\"" + get("top", "#fff3da") + "\">" + body + "</g>\n";
    } else {
      svg += WithSoftEdges(icon->body);
    }
    svg += "</g>\n";
  } else if (kind == "use" && words.size() >= 2) {
    // use SHAPE [at=x,y] [scale=] name=value...
    const auto shape = shapes_.find(words[1]);
    if (shape == shapes_.end()) {
      Complain(line.place, "no shape '" + words[1] + "'");
      return;
    }
    // The inner shape sees only what this line hands it, not the values of the shape around it.
    Values inner = Arguments(line, words, 2, {});
    const std::string at = inner.contains("at") ? inner["at"] : "0,0";
    const std::string scale = inner.contains("scale") ? inner["scale"] : "1";
    for (const auto& [name, value] : shape->second.defaults) {
      // A default may refer to given arguments and to defaults filled in before it.
      if (!inner.contains(name)) inner[name] = Expand(line, value, inner);
    }
    svg += "<g transform=\"translate(" + at + ") scale(" + scale + ")\">\n";
    Layers(shape->second, inner, depth + 1, svg);
    svg += "</g>\n";
  } else {
    Complain(line.place, "'" + kind + "' is no layer, or lacks values");
  }
}

// The first rule that matches decides. If its shape is missing or has no size, the answer is none
// and later rules are not tried.
std::optional<Picture> Recipes::Draw(const std::string& name) {
  drawing_ = name;
  for (const Rule& rule : pictures_) {
    Values values;
    if (!rule.pattern.Match(name, lists_, values)) continue;
    const Line line{rule.place, name};
    const auto shape = shapes_.find(Expand(line, rule.shape, values));
    if (shape == shapes_.end()) {
      Complain(rule.place, "no shape '" + rule.shape + "'");
      return std::nullopt;
    }
    Values arguments = Arguments(line, rule.arguments, 0, values);
    for (const auto& [key, value] : shape->second.defaults) {
      // Defaults and layers see only the arguments, so what the pattern matched has to be handed
      // on by the rule.
      if (!arguments.contains(key)) arguments[key] = Expand({shape->second.place, {}}, value, arguments);
    }
    Picture picture;
    picture.name = name;
    const auto number = [&](const std::string& text) {
      // Sizes may hold names and sums. Text that is no number gives 0, which the check below turns
      // into a problem.
      return std::atoi(Expand({shape->second.place, {}}, text, arguments).c_str());
    };
    picture.width = number(shape->second.width);
    picture.height = number(shape->second.height);
    picture.atlas = arguments.contains("atlas") ? arguments["atlas"] : "ui";
    if (arguments.contains("border")) {
      // Numbers that are left out keep their defaults: border=8 gives 8,0,0,0, and pivot=0 below
      // gives 0 and 0.5.
      std::sscanf(arguments["border"].c_str(), "%d,%d,%d,%d", &picture.border[0], &picture.border[1],
                  &picture.border[2], &picture.border[3]);
    }
    if (arguments.contains("pivot")) {
      std::sscanf(arguments["pivot"].c_str(), "%lf,%lf", &picture.pivot[0], &picture.pivot[1]);
    }
    if (picture.width <= 0 || picture.height <= 0) {
      Complain(shape->second.place, "the picture has no size");
      return std::nullopt;
    }
    // Holds the quote that ends width and the one that opens height; the line below adds the outer
    // two.
    const std::string size = std::to_string(picture.width) + "\" height=\"" + std::to_string(picture.height);
    picture.svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + size + "\">\n";
    Layers(shape->second, arguments, 0, picture.svg);
    picture.svg += "</svg>\n";
    return picture;
  }
  return std::nullopt;
}

std::vector<std::string> Recipes::Named() const {
  std::vector<std::string> names;
  std::set<std::string> seen;
  for (const Rule& rule : pictures_) {
    for (std::string& way : rule.pattern.Ways(lists_)) {
      // A name that several rules spell is listed once, at its first place.
      if (seen.insert(way).second) names.push_back(std::move(way));
    }
  }
  return names;
}

}  // namespace art
