/*
 * Resolves named styles into finished looks. Read keeps colours and style definitions; Style
 * builds a look on demand, for which Add lays the bases, part lines and short words of each
 * definition over one another, and Set checks and stores what concerns a part. Whatever comes
 * later overwrites what came before. Finished looks stay in looks_ until the next Read, which also
 * ends the life of references that Style gave out.
 */
#include "tools/layouts/Theme.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <set>

namespace layouts {
namespace {

const std::set<std::string> kPlaceKeys{"w",    "h",    "x",    "y",     "at",   "inset",
                                       "minw", "minh", "maxw", "scale", "turn", "pivot"};
const std::set<std::string> kPlaceFlags{"fill", "free", "beside", "grow", "hidden"};

}  // namespace

bool IsPlaceWord(const std::string& word) {
  return kPlaceFlags.count(word) > 0;
}

// Adding a part may move the others, so the reference holds until the next call that adds one.
Look::PartLook& Look::At(const std::string& part) {
  for (PartLook& look : parts) {
    if (look.part == part) return look;
  }
  return parts.emplace_back(PartLook{part, {}});
}

const Look::PartLook* Look::Find(const std::string& part) const {
  for (const PartLook& look : parts) {
    if (look.part == part) return &look;
  }
  return nullptr;
}

void Theme::Read(const std::string& file) {
  // Looks built so far may rest on definitions and colours that this file changes.
  looks_.clear();
  for (const Line& line : ParseLines(ReadSource(file), file)) {
    const std::string& what = line.words[0].value;
    if (what == "colour" && line.words.size() == 3) {
      // Resolved at once, so a colour made from another needs that one read before it and doesn't
      // follow later changes to it. Colours in styles are looked up when the look is built.
      colours_[line.words[1].value] = Value(line.words[2].value, file, line.number);
    } else if (what == "style" && line.words.size() > 1) {
      Definition definition{file, line.number, {}, {}, line.below};
      for (std::size_t i = 2; i < line.words.size(); ++i) {
        const Word& word = line.words[i];
        if (word.Plain() && !IsPlaceWord(word.value)) {
          definition.bases.push_back(word.value);
        } else {
          definition.words.push_back(word);
        }
      }
      // The art's own theme adds to a style; twice in one file, two things bear one name.
      auto& definitions = styles_[line.words[1].value];
      if (!definitions.empty() && definitions.back().file == file)
        throw Fault(file, line.number, "there is a style " + line.words[1].value + " already");
      definitions.push_back(std::move(definition));
    } else {
      throw Fault(file, line.number, "a theme has lines 'colour NAME #rrggbb' and 'style NAME …'");
    }
  }
}

std::string Theme::Value(const std::string& value, const std::string& file, int line) const {
  if (value.empty() || (value[0] != '$' && value[0] != '#')) return value;
  const std::size_t at = value.find('@');
  std::string colour = value.substr(0, at);
  if (value[0] == '$') {
    const auto found = colours_.find(colour.substr(1));
    if (found == colours_.end()) throw Fault(file, line, "there is no colour " + colour);
    colour = found->second;
  }
  if (at == std::string::npos) return colour;
  char alpha[4];
  // For $ink@50 with ink #4a2f1c, 50 * 255 / 100 + 0.5 is 128, hex 80, which gives #4a2f1c80. The
  // clamp keeps the number to two digits, so that it fits into alpha with its closing zero.
  std::snprintf(alpha, sizeof alpha, "%02x",
                std::clamp(static_cast<int>(std::atof(value.c_str() + at + 1) * 255 / 100 + 0.5), 0, 255));
  return colour.substr(0, 7) + alpha;
}

void Theme::Set(Look& look, const std::string& part, const std::string& key, const std::string& value,
                const std::string& file, int line) const {
  const Part* known = parts_.Find(part);
  if (!known) throw Fault(file, line, "there is no part " + part);
  if (!known->Has(key)) throw Fault(file, line, part + " has no property '" + key + "'");
  // A text may begin like a colour: "$4.99".
  const std::string meant = key == "text" ? value : Value(value, file, line);
  auto& settings = look.At(part).settings;
  const auto present = std::find_if(settings.begin(), settings.end(), [&](const auto& s) { return s.first == key; });
  // Replaced where it stands, so that a key occurs once and settings keep the order in which they
  // first came.
  if (present != settings.end()) {
    present->second = meant;
  } else {
    settings.emplace_back(key, meant);
  }
}

// The order of the tests decides where a word goes: place words, then placement keys, then
// PART.KEY, and last a bare key, which goes to the first part in the look that has such a
// property. So size=64 reaches a Label with a size that a base has brought, and is a fault where
// no part takes it.
void Theme::Apply(Look& look, const Word& word, const std::string& file, int line) const {
  if (word.Plain() && IsPlaceWord(word.value)) {
    look.place[word.value] = "1";
    if (word.value == "fill") look.place["w"] = look.place["h"] = "fill";
    return;
  }
  const std::string key = word.text ? "text" : word.Plain() ? word.value : word.key;
  const std::string value = word.Plain() ? "1" : word.value;
  if (!word.Plain() && kPlaceKeys.count(key)) {
    look.place[key] = value;
    return;
  }
  if (const std::size_t dot = key.find('.'); dot != std::string::npos) {
    return Set(look, key.substr(0, dot), key.substr(dot + 1), value, file, line);
  }
  for (const Look::PartLook& part : look.parts) {
    const Part* known = parts_.Find(part.part);
    if (known && known->Has(key)) return Set(look, part.part, key, value, file, line);
  }
  throw Fault(file, line, "nothing here has a property '" + key + "'");
}

void Theme::ApplyPart(Look& look, const Line& line, const std::string& file) const {
  const std::string& part = line.words[0].value;
  if (!parts_.Find(part)) throw Fault(file, line.number, "there is no part " + part);
  // A part without settings still has to appear in the look.
  look.At(part);
  for (std::size_t i = 1; i < line.words.size(); ++i) {
    const Word& word = line.words[i];
    Set(look, part,
        word.text      ? "text"
        : word.Plain() ? word.value
                       : word.key,
        word.Plain() ? "1" : word.value, file, line.number);
  }
}

// Looks at the style itself, then through its bases, then for a modifier that stands alone: for
// title based on text, .small is sought as title.small, text.small and .small. An empty string
// means there is none. Style must add the plain style before it calls this, as a loop of bases
// faults there.
std::string Theme::Modifier(const std::string& style, const std::string& modifier) const {
  if (styles_.count(style + modifier)) return style + modifier;
  if (const auto found = styles_.find(style); found != styles_.end()) {
    for (const Definition& definition : found->second) {
      for (const std::string& base : definition.bases) {
        const std::string there = Modifier(base.substr(0, base.find('.')), modifier);
        if (!there.empty()) return there;
      }
    }
  }
  return styles_.count(modifier) ? modifier : "";
}

void Theme::Add(Look& look, const std::string& name, int depth) const {
  const auto found = styles_.find(name);
  if (found == styles_.end()) return;
  for (const Definition& definition : found->second) {
    // depth counts the Style calls under way. In a loop no look is ever finished and cached, so
    // the calls would nest without end; a chain more than 16 deep is taken for one.
    if (depth > 16) throw Fault(definition.file, definition.line, name + " is based on itself");
    for (const std::string& base : definition.bases) {
      const Look& below = Style(base, definition.file, definition.line);
      for (const auto& [key, value] : below.place) look.place[key] = value;
      for (const Look::PartLook& part : below.parts) {
        look.At(part.part);
        for (const auto& [key, value] : part.settings)
          Set(look, part.part, key, value, definition.file, definition.line);
      }
    }
    // Parts go before words, because Apply looks for a bare key among the parts that are there
    // already.
    for (const Line& part : definition.parts) ApplyPart(look, part, definition.file);
    for (const Word& word : definition.words) Apply(look, word, definition.file, definition.line);
  }
}

const Look& Theme::Style(const std::string& name, const std::string& file, int line) const {
  if (const auto found = looks_.find(name); found != looks_.end()) return found->second;
  const std::string plain = name.substr(0, name.find('.'));
  if (!styles_.count(plain)) throw Fault(file, line, "there is no style " + plain);
  static int depth = 0;
  struct Count {
    Count() { ++depth; }
    ~Count() { --depth; }
  } count;
  Look look;
  Add(look, plain, depth);
  // button.confirm.small comes apart into .confirm and .small, each sought from button and laid on
  // in this order, so .small wins where both set the same thing.
  for (std::size_t dot = plain.size(); dot < name.size();) {
    const std::size_t next = std::min(name.find('.', dot + 1), name.size());
    const std::string modifier = name.substr(dot, next - dot), definition = Modifier(plain, modifier);
    if (definition.empty()) throw Fault(file, line, "there is no style " + plain + modifier);
    Add(look, definition, depth);
    dot = next;
  }
  return looks_[name] = std::move(look);
}

std::map<std::string, Look> Theme::All() const {
  std::map<std::string, Look> all;
  for (const auto& [name, definitions] : styles_) {
    // Names with a dot in front are modifiers for other styles and make no look by themselves.
    if (name[0] != '.') all[name] = Style(name, definitions[0].file, definitions[0].line);
  }
  return all;
}

}  // namespace layouts
