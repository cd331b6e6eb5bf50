#include "tools/art/Recipes.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace art {

namespace {

// Splits at blanks; a piece in double quotes stays whole and loses them.
std::vector<std::string> Words(std::string_view text) {
  std::vector<std::string> words;
  std::string word;
  bool quoted = false, any = false;
  for (const char c : text) {
    if (c == '"') {
      quoted = !quoted;
      any = true;
    } else if (!quoted && std::isspace(static_cast<unsigned char>(c))) {
      if (any) {
        words.push_back(std::move(word));
      }
      word.clear();
      any = false;
    } else {
      word += c;
      any = true;
    }
  }
  if (any) {
    words.push_back(std::move(word));
  }
  return words;
}

std::string_view Trim(std::string_view text) {
  while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) {
    text.remove_prefix(1);
  }
  while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) {
    text.remove_suffix(1);
  }
  return text;
}

bool IsWord(char c) {
  return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

std::string Number(double value) {
  char text[32];
  std::snprintf(text, sizeof text, "%.3f", value);
  std::string_view end(text);
  while (end.back() == '0') {
    end.remove_suffix(1);
  }
  if (end.back() == '.') {
    end.remove_suffix(1);
  }
  return std::string(end);
}

// Sums of numbers with + - * / and brackets.
class Sum {
 public:
  explicit Sum(std::string_view text) : rest_(text) {}
  std::optional<double> Value() {
    const double value = Add();
    return good_ && Trim(rest_).empty() ? std::optional(value) : std::nullopt;
  }

 private:
  bool Take(char c) {
    rest_ = Trim(rest_);
    if (rest_.empty() || rest_.front() != c) {
      return false;
    }
    rest_.remove_prefix(1);
    return true;
  }
  double Add() {
    double value = Times();
    while (true) {
      if (Take('+')) {
        value += Times();
      } else if (Take('-')) {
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
    if (Take('-')) {
      return -One();
    }
    if (Take('(')) {
      const double value = Add();
      good_ &= Take(')');
      return value;
    }
    rest_ = Trim(rest_);
    const std::string text(rest_.substr(0, 24));
    char* end = nullptr;
    const double value = std::strtod(text.c_str(), &end);
    good_ &= end != text.c_str();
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

// "ImgShopBtn_02" -> img, shop, btn, 02.
std::vector<std::string> NameParts(std::string_view text) {
  std::vector<std::string> parts;
  char before = '\0';
  for (const char c : text) {
    const auto u = static_cast<unsigned char>(c);
    if (!std::isalnum(u)) {
      before = '\0';
      continue;
    }
    const bool starts = before == '\0' || (std::isupper(u) && !std::isupper(static_cast<unsigned char>(before))) ||
                        (std::isdigit(u) != 0) != (std::isdigit(static_cast<unsigned char>(before)) != 0);
    if (starts) {
      parts.emplace_back();
    }
    parts.back() += static_cast<char>(std::tolower(u));
    before = c;
  }
  return parts;
}

bool SameLetter(char a, char b) {
  return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
}

}  // namespace

void Recipes::Read(const std::string& path, std::string_view text) {
  Shape* shape = nullptr;
  List* list = nullptr;
  for (int number = 1; !text.empty(); ++number) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view whole = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    const std::string_view trimmed = Trim(whole);
    if (trimmed.empty() || trimmed.starts_with("# ") || trimmed == "#") {
      continue;
    }
    const Line line{path + ":" + std::to_string(number), std::string(trimmed)};
    const bool inside = std::isspace(static_cast<unsigned char>(whole.front()));
    if (inside && shape) {
      shape->layers.push_back(line);
      continue;
    }
    const std::vector<std::string> words = Words(trimmed);
    if (inside && list) {
      const int row = static_cast<int>(list->rows.size());
      // The last field takes what is left, so it may hold blanks.
      std::vector<std::string> cells = words;
      cells.resize(list->fields.size());
      if (words.size() > cells.size()) {
        Complain(line.place, "more cells than fields");
      }
      std::string_view names = cells[0];
      while (!names.empty()) {
        const std::size_t comma = std::min(names.find(','), names.size());
        list->names.emplace_back(names.substr(0, comma), row);
        names.remove_prefix(std::min(comma + 1, names.size()));
      }
      cells[0] = cells[0].substr(0, cells[0].find(','));
      list->rows.push_back(std::move(cells));
      continue;
    }
    shape = nullptr;
    list = nullptr;
    const std::string& word = words[0];
    if (word == "colour" && words.size() == 3) {
      colours_[words[1]] = Expand(line, words[2], {});
    } else if (word == "list" && words.size() >= 2) {
      list = &lists_[words[1]];
      if (list->fields.empty()) {
        list->fields.assign(words.begin() + 2, words.end());
        list->fields.insert(list->fields.begin(), "name");
      }
    } else if (word == "shape" && words.size() >= 4) {
      if (shapes_.contains(words[1])) {
        Complain(line.place, "a second shape named '" + words[1] + "'");
      }
      shape = &shapes_[words[1]];
      *shape = {{}, words[2], words[3], line.place, {}};
      for (std::size_t i = 4; i < words.size(); ++i) {
        const std::size_t equals = std::min(words[i].find('='), words[i].size());
        shape->defaults[words[i].substr(0, equals)] = words[i].substr(std::min(equals + 1, words[i].size()));
      }
    } else if (word == "picture" && words.size() >= 3) {
      pictures_.push_back({line.place, words[2], {}, Pattern(line.place, words[1]), {words.begin() + 3, words.end()}});
    } else if (word == "key" && words.size() >= 3) {
      const bool target = words.size() > 3 && words[3].find('=') == std::string::npos;
      keys_.push_back({line.place,
                       target ? words[3] : "",
                       words[2],
                       Pattern(line.place, words[1]),
                       {words.begin() + (target ? 4 : 3), words.end()}});
    } else {
      Complain(line.place, "'" + word + "' is no colour, list, shape, picture or key, or lacks words");
    }
  }
  for (auto& [name, each] : lists_) {
    std::stable_sort(each.names.begin(), each.names.end(),
                     [](const auto& a, const auto& b) { return a.first.size() > b.first.size(); });
  }
}

std::vector<Recipes::Piece> Recipes::Pattern(const std::string& place, std::string_view text) {
  std::vector<Piece> pieces;
  while (!text.empty()) {
    const bool capture = text.front() == '{';
    const std::size_t end = capture ? text.find('}') : std::min(text.find('{'), text.size());
    if (end == std::string_view::npos) {
      Complain(place, "a { without its }");
      break;
    }
    pieces.push_back({capture, std::string(capture ? text.substr(1, end - 1) : text.substr(0, end))});
    text.remove_prefix(capture ? end + 1 : end);
  }
  return pieces;
}

bool Recipes::Match(const std::vector<Piece>& pattern, std::size_t piece, std::string_view text, Values& values) const {
  if (piece == pattern.size()) {
    return text.empty();
  }
  const Piece& now = pattern[piece];
  if (!now.capture) {
    return text.starts_with(now.text) && Match(pattern, piece + 1, text.substr(now.text.size()), values);
  }
  // {list} or {name:list} stands for a row's name, {name} for anything within a folder, {name*} for anything.
  const std::size_t colon = now.text.find(':');
  const std::string name = now.text.substr(0, std::min(colon, now.text.size()));
  const auto list = lists_.find(colon == std::string::npos ? name : now.text.substr(colon + 1));
  if (list != lists_.end()) {
    for (const auto& [way, row] : list->second.names) {
      if (way.size() <= text.size() && std::equal(way.begin(), way.end(), text.begin(), SameLetter) &&
          Match(pattern, piece + 1, text.substr(way.size()), values)) {
        const List& from = list->second;
        values[name] = from.rows[row][0];
        for (std::size_t i = 1; i < from.fields.size(); ++i) {
          values[name + "." + from.fields[i]] = from.rows[row][i];
        }
        return true;
      }
    }
    return false;
  }
  const bool deep = name.ends_with('*');
  for (std::size_t length = 0; length <= text.size(); ++length) {
    if (Match(pattern, piece + 1, text.substr(length), values)) {
      values[deep ? name.substr(0, name.size() - 1) : name] = text.substr(0, length);
      return true;
    }
    if (length < text.size() && text[length] == '/' && !deep) {
      return false;
    }
  }
  return false;
}

std::string Recipes::Lookup(const Line& line, std::string_view name, std::string_view field, const Values& values) {
  const auto value = values.find(name);
  if (field.empty()) {
    if (value != values.end()) {
      return value->second;
    }
    if (const auto colour = colours_.find(name); colour != colours_.end()) {
      return colour->second;
    }
  } else {
    const std::string dotted = std::string(name) + "." + std::string(field);
    for (const Values* where : {&values, static_cast<const Values*>(&colours_)}) {
      if (const auto found = where->find(dotted); found != where->end()) {
        return found->second;
      }
    }
    if (value != values.end()) {
      if (const auto colour = colours_.find(value->second + "." + std::string(field)); colour != colours_.end()) {
        return colour->second;
      }
      if (const auto list = lists_.find(name); list != lists_.end()) {
        const auto& [fields, rows, names] = list->second;
        const auto column = std::find(fields.begin(), fields.end(), field);
        const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& r) { return r[0] == value->second; });
        if (column != fields.end() && row != rows.end()) {
          return (*row)[static_cast<std::size_t>(column - fields.begin())];
        }
      }
    }
  }
  const std::string what = std::string(name) + (field.empty() ? "" : ".") + std::string(field);
  if (told_.insert(line.place + what).second) {
    Complain(line.place, "$" + what + " has no value here");
  }
  return {};
}

std::string Recipes::Expand(const Line& line, std::string_view text, const Values& values) {
  std::string out;
  for (std::size_t i = 0; i < text.size();) {
    if (text[i] == '$' && i + 1 < text.size()) {
      // $$unit.faction is the colour that the unit's faction names.
      const bool twice = text[i + 1] == '$';
      i += twice;
      const bool braced = text[i + 1] == '{';
      std::size_t start = i + 1 + braced, end = start;
      while (end < text.size() && IsWord(text[end])) {
        ++end;
      }
      const std::string_view name = text.substr(start, end - start);
      std::string_view field;
      if (end + 1 < text.size() && text[end] == '.' && IsWord(text[end + 1])) {
        start = ++end;
        while (end < text.size() && IsWord(text[end])) {
          ++end;
        }
        field = text.substr(start, end - start);
      }
      std::string value = Lookup(line, name, field, values);
      if (twice) {
        value = Lookup(line, value, {}, {});
      } else if (value.find('$') != std::string::npos) {
        value = Expand(line, value, {});
      }
      if (braced && end < text.size() && text[end] == '}') {
        ++end;
      }
      if (end + 2 < text.size() && text[end] == ':' && (text[end + 1] == '+' || text[end + 1] == '-')) {
        char* after = nullptr;
        const std::string number(text.substr(end + 1, 4));
        const long percent = std::strtol(number.c_str(), &after, 10);
        end += 1 + static_cast<std::size_t>(after - number.c_str());
        value = Shade(value, static_cast<int>(percent));
      }
      out += value;
      i = end;
    } else if (text[i] == '[') {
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

Values Recipes::Arguments(const Line& line, const std::vector<std::string>& words, std::size_t from,
                          const Values& values) {
  Values arguments;
  for (std::size_t i = from; i < words.size(); ++i) {
    const std::size_t equals = words[i].find('=');
    if (equals == std::string::npos) {
      Complain(line.place, "'" + words[i] + "' should be name=value");
    } else {
      arguments[words[i].substr(0, equals)] = Expand(line, std::string_view(words[i]).substr(equals + 1), values);
    }
  }
  return arguments;
}

// Finds the icon that words in a name speak of: by the list "word" first, then by the sets' own names; the more parts
// of the name fit, the better.
std::string Recipes::FindIcon(std::string_view text) const {
  const std::vector<std::string> parts = NameParts(text);
  const auto words = lists_.find("word");
  for (std::size_t count = parts.size(); count > 0; --count) {
    for (std::size_t first = 0; first + count <= parts.size(); ++first) {
      std::string joined = parts[first];
      for (std::size_t i = first + 1; i < first + count; ++i) {
        joined += "-" + parts[i];
      }
      if (words != lists_.end()) {
        for (const auto& [name, row] : words->second.names) {
          if (name == joined) {
            return words->second.rows[row][1];
          }
        }
      }
      if (joined.size() > 2 && icons_.Find(joined)) {
        return joined;
      }
    }
  }
  return {};
}

std::string Recipes::Icon(const Line& line, std::string_view name, const Values& values) {
  std::string icon(name);
  if (icon.starts_with('?')) {
    // "?words|otherwise"
    const std::size_t bar = std::min(icon.find('|'), icon.size());
    std::string found = FindIcon(std::string_view(icon).substr(1, bar - 1));
    icon = found.empty() ? icon.substr(std::min(bar + 1, icon.size())) : found;
  }
  if (!icon.empty() && !icons_.Find(icon) && told_.insert("icon " + icon).second) {
    Complain(line.place, "no icon '" + icon + "' for '" + drawing_ + "'");
  }
  return icon;
}

void Recipes::Layers(const Shape& shape, const Values& values, int depth, std::string& svg) {
  if (depth > 8) {
    Complain(shape.place, "the shape uses itself");
    return;
  }
  for (const Line& layer : shape.layers) {
    std::string_view text = layer.text;
    // "?badge ..." is drawn only where badge is not empty, "!badge ..." only where it is.
    if (text.front() == '?' || text.front() == '!') {
      const std::size_t end = std::min(text.find(' '), text.size());
      const bool any = !Expand(layer, "$" + std::string(text.substr(1, end - 1)), values).empty();
      if (any != (text.front() == '?')) {
        continue;
      }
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
  std::vector<std::string> words = Words(text);
  for (std::string& word : words) {
    word = Expand(line, word, values);
  }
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
    if (!icon) {
      return;
    }
    const Values more = Arguments(line, words, 5, {});
    const auto get = [&](const char* key, const char* otherwise) {
      const auto found = more.find(key);
      return found == more.end() ? std::string(otherwise) : found->second;
    };
    const double size = std::atof(words[4].c_str()), scale = size / icon->size;
    const double x = std::atof(words[2].c_str()), y = std::atof(words[3].c_str());
    svg += "<g transform=\"translate(" + Number(x) + "," + Number(y) + ") rotate(" + turn + ") scale(" + Number(scale) +
           ") translate(" + Number(-icon->size / 2.0) + "," + Number(-icon->size / 2.0) + ")\" opacity=\"" +
           get("opacity", "1") + "\">\n";
    if (icon->plain) {
      const std::string body(icon->body), mid = get("mid", ""), dark = get("dark", ""),
                                          edge = get("edge", dark.c_str());
      const double rim = std::atof(get("rim", "3").c_str()) / scale, drop = std::atof(get("drop", "4").c_str()) / scale;
      const auto layer = [&](const std::string& colour, double down, double wide) {
        svg += "<g color=\"" + colour + "\" stroke=\"" + colour + "\" stroke-linejoin=\"round\" stroke-width=\"" +
               Number(wide) + "\" transform=\"translate(0," + Number(down) + ")\">" + body + "</g>\n";
      };
      if (!dark.empty()) {
        layer(dark, drop, rim * 4);
        layer(edge, 0, rim * 4);
      }
      if (!mid.empty()) {
        layer(mid, 0, rim * 2);
      }
      svg += "<g color=\"" + get("top", "#fff3da") + "\">" + body + "</g>\n";
    } else {
      svg += icon->body;
    }
    svg += "</g>\n";
  } else if (kind == "use" && words.size() >= 2) {
    // use SHAPE [at=x,y] [scale=] name=value...
    const auto shape = shapes_.find(words[1]);
    if (shape == shapes_.end()) {
      Complain(line.place, "no shape '" + words[1] + "'");
      return;
    }
    Values inner = Arguments(line, words, 2, {});
    const std::string at = inner.contains("at") ? inner["at"] : "0,0";
    const std::string scale = inner.contains("scale") ? inner["scale"] : "1";
    for (const auto& [name, value] : shape->second.defaults) {
      if (!inner.contains(name)) {
        inner[name] = Expand(line, value, inner);
      }
    }
    svg += "<g transform=\"translate(" + at + ") scale(" + scale + ")\">\n";
    Layers(shape->second, inner, depth + 1, svg);
    svg += "</g>\n";
  } else {
    Complain(line.place, "'" + kind + "' is no layer, or lacks values");
  }
}

std::optional<Picture> Recipes::Draw(const std::string& name) {
  drawing_ = name;
  for (const Rule& rule : pictures_) {
    Values values;
    if (!Match(rule.pattern, 0, name, values)) {
      continue;
    }
    const Line line{rule.place, name};
    const auto shape = shapes_.find(Expand(line, rule.target, values));
    if (shape == shapes_.end()) {
      Complain(rule.place, "no shape '" + rule.target + "'");
      return std::nullopt;
    }
    Values arguments = Arguments(line, rule.arguments, 0, values);
    for (const auto& [key, value] : shape->second.defaults) {
      if (!arguments.contains(key)) {
        arguments[key] = Expand({shape->second.place, {}}, value, arguments);
      }
    }
    Picture picture;
    picture.name = name;
    const auto number = [&](const std::string& text) {
      return std::atoi(Expand({shape->second.place, {}}, text, arguments).c_str());
    };
    picture.width = number(shape->second.width);
    picture.height = number(shape->second.height);
    picture.atlas = arguments.contains("atlas") ? arguments["atlas"] : "ui";
    if (arguments.contains("border")) {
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
    const std::string size = std::to_string(picture.width) + "\" height=\"" + std::to_string(picture.height);
    picture.svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + size + "\">\n";
    Layers(shape->second, arguments, 0, picture.svg);
    picture.svg += "</svg>\n";
    return picture;
  }
  return std::nullopt;
}

std::optional<Key> Recipes::Resolve(std::string_view key) {
  for (const Rule& rule : keys_) {
    Values values;
    if (Match(rule.pattern, 0, key, values)) {
      const Line line{rule.place, {}};
      return Key{rule.kind, Expand(line, rule.target, values), Arguments(line, rule.arguments, 0, values)};
    }
  }
  return std::nullopt;
}

std::vector<std::string> Recipes::Named() const {
  std::vector<std::string> names;
  std::set<std::string> seen;
  for (const Rule& rule : pictures_) {
    std::vector<std::string> ways{""};
    for (const Piece& piece : rule.pattern) {
      std::vector<std::string> longer;
      if (!piece.capture) {
        for (std::string& way : ways) {
          longer.push_back(way + piece.text);
        }
      } else {
        const std::size_t colon = piece.text.find(':');
        const auto list = lists_.find(colon == std::string::npos ? piece.text : piece.text.substr(colon + 1));
        if (list != lists_.end()) {
          for (const std::string& way : ways) {
            for (const auto& row : list->second.rows) {
              longer.push_back(way + row[0]);
            }
          }
        }
      }
      ways = std::move(longer);
    }
    for (std::string& way : ways) {
      if (seen.insert(way).second) {
        names.push_back(std::move(way));
      }
    }
  }
  return names;
}

}  // namespace art
