/*
 * Turns the schema's description of a cell into a Kind, and checks a cell's text against it. Read
 * walks the description by recursion, moving one shared position through it and expanding
 * shorthands on the way; ReadKind wraps it and insists that nothing is left over. Complaint takes
 * lists, tuples and alternatives apart and hands the single pieces to Single, which asks the
 * Outside callbacks about rows, texts and assets. A bad description throws Fault, while a bad cell
 * comes back as a sentence, with an empty string meaning that it fits.
 */
#include "tools/tables/Kind.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "engine/json/JsonValue.h"
#include "tools/tables/Expression.h"
#include "tools/tables/Problems.h"
#include "tools/tables/Strings.h"

namespace tables {

namespace {

const std::vector<std::string> kSimple = {"any",    "text",     "bool",   "json",     "colour", "sprite",
                                          "spine",  "template", "base",   "material", "sound",  "asset",
                                          "effect", "event",    "member", "point"};

// Reads one kind from the position on and leaves the position behind it, so that the caller can go
// on with the next part. In "list;(tuple,(int num?))" the outer call takes ';' as separator and
// calls itself for the tuple, which takes ',' and reads "int" and "num?" as its two parts.
Kind Read(std::string_view text, size_t& at, const KindNames& shorthands) {
  const size_t from = at;
  while (at < text.size() && std::isalnum(static_cast<unsigned char>(text[at]))) ++at;
  Kind kind;
  kind.name = text.substr(from, at - from);
  // Shorthands are looked up first, so one named like a built-in kind replaces it. Its text goes
  // through ReadKind and must be a whole kind by itself; a '?' after the shorthand is still read
  // below.
  if (const auto shorthand = shorthands.find(kind.name); shorthand != shorthands.end()) {
    kind = ReadKind(shorthand->second, shorthands);
  } else if (kind.name == "list" || kind.name == "tuple" || kind.name == "either") {
    if (kind.name != "either") kind.separator = at < text.size() ? text[at++] : 0;
    if (at >= text.size() || text[at] != '(') throw Fault("'" + kind.name + "' needs '('");
    for (++at; at < text.size() && text[at] != ')';) {
      if (text[at] == ' ')
        ++at;
      else
        kind.parts.push_back(Read(text, at, shorthands));
    }
    // The loop stops at ')' or at the end of the text; in the first case the increment steps over
    // the bracket.
    if (at++ >= text.size()) throw Fault("')' is missing");
    if (kind.parts.empty() || (kind.name == "list" && kind.parts.size() != 1))
      throw Fault("'" + kind.name + "' holds the wrong number of kinds");
  } else if (kind.name == "int" || kind.name == "num" || kind.name == "one" || kind.name == "row" ||
             kind.name == "formula") {
    if (at < text.size() && text[at] == '(') {
      const auto end = text.find(')', at);
      if (end == text.npos) throw Fault("')' is missing");
      const auto inner = text.substr(at + 1, end - at - 1);
      at = end + 1;
      // Either end of a range may be left out: "(..5)" keeps the default low and "(1..)" the
      // default high.
      if (const auto dots = inner.find(".."); dots != inner.npos && (kind.name == "int" || kind.name == "num")) {
        if (dots > 0 && !ReadNumber(inner.substr(0, dots), kind.low))
          throw Fault("'" + std::string(inner) + "' is no range");
        if (dots + 2 < inner.size() && !ReadNumber(inner.substr(dots + 2), kind.high))
          throw Fault("'" + std::string(inner) + "' is no range");
      } else {
        kind.words = Words(inner);
      }
    }
    if ((kind.name == "one" || kind.name == "row") && kind.words.empty()) throw Fault("'" + kind.name + "' needs '('");
  } else if (std::find(kSimple.begin(), kSimple.end(), kind.name) == kSimple.end()) {
    throw Fault("there is no kind '" + kind.name + "'");
  }
  if (at < text.size() && text[at] == '?') {
    kind.optional = true;
    ++at;
  }
  return kind;
}

// Names for the trial run of a formula: an argument is worth 2, and one above the count throws.
// With a count of 2, x2 passes and x3 is no argument.
struct Arguments : Names {
  size_t count = 0;
  Value Get(std::string_view name) const override {
    double index;
    if (name.size() < 2 || name[0] != 'x' || !ReadNumber(name.substr(1), index) || index > double(count))
      throw Fault("'" + std::string(name) + "' is no argument");
    return 2.0;
  }
  Value Call(std::string_view name, const std::vector<std::string>&, const Names&) const override {
    throw Fault("'" + std::string(name) + "' is no function");
  }
};

std::string Quoted(std::string_view text) {
  return "'" + std::string(text) + "'";
}

std::string Single(const Kind& kind, std::string_view text, const Outside& outside) {
  const std::string value(text);
  if (kind.name == "any") return {};
  if (kind.name == "int" || kind.name == "num") {
    double number;
    if (!ReadNumber(text, number) || text.find_first_of("eE") != text.npos) return Quoted(text) + " is no number";
    // The point is looked for in the text itself, so "5.0" is refused although its value is whole.
    if (kind.name == "int" && (number != std::floor(number) || text.find('.') != text.npos))
      return Quoted(text) + " is not whole";
    // Both limits belong to the range. One that was left out still stands near 1e300 and is
    // written as nothing, so the message for num(..5) begins its range with the dots.
    if (number < kind.low || number > kind.high)
      return Quoted(text) + " is outside " + (kind.low < -1e299 ? "" : NumberText(kind.low)) + ".." +
             (kind.high > 1e299 ? "" : NumberText(kind.high));
    return {};
  }
  if (kind.name == "bool") return text == "true" || text == "false" ? "" : Quoted(text) + " is neither true nor false";
  if (kind.name == "one") {
    std::string all;
    for (const auto& word : kind.words) {
      // A word may carry a stored value after '=': of "red=3" the cell holds "red", and
      // Library::Json writes the 3.
      if (word.substr(0, word.find('=')) == text) return {};
      all += " " + word.substr(0, word.find('='));
    }
    return Quoted(text) + " is none of:" + all;
  }
  if (kind.name == "row") {
    std::string all;
    for (const auto& word : kind.words) {
      // "Roles.Name" asks for a value in the column Name, plain "Roles" passes an empty column.
      // One word that matches is enough.
      const auto parts = Split(word, '.');
      if (outside.hasRow(parts[0], parts.size() > 1 ? parts[1] : "", value)) return {};
      all += (all.empty() ? "" : " or ") + word;
    }
    return "no row of " + all + " is " + Quoted(text);
  }
  // The formula is run once with its arguments at 2, so that what Evaluate can't work out comes
  // back as the reason in its Fault. The first word gives the number of arguments, 1 if there is
  // none.
  if (kind.name == "formula") {
    Arguments arguments;
    arguments.count = kind.words.empty() ? 1 : size_t(std::stoi(kind.words[0]));
    if (text.find_first_of("?<>=&|%") != text.npos) return Quoted(text) + " uses more than + - * / and brackets";
    try {
      Evaluate(text, arguments).Number();
    } catch (const Fault& fault) {
      return fault.what();
    }
    return {};
  }
  if (kind.name == "json") {
    const auto json = engine::JsonValue::Parse(text);
    return json && json->AsObject() ? "" : Quoted(text) + " is no JSON object";
  }
  if (kind.name == "effect") return outside.hasEffect(value) ? "" : "there is no effect " + Quoted(text);
  if (kind.name == "event" || kind.name == "member" || kind.name == "point")
    return outside.aboutName ? outside.aboutName(kind.name, value) : "";
  if (kind.name == "colour") {
    const bool fits =
        text.size() == 7 && text[0] == '#' && text.substr(1).find_first_not_of("0123456789abcdefABCDEF") == text.npos;
    return fits ? "" : Quoted(text) + " is no colour like #57E823";
  }
  if (kind.name == "text") return outside.hasText(value) ? "" : "no text has the key " + Quoted(text);
  // A base is the start of several paths: code adds a side and a suffix.
  if (kind.name == "base") {
    // The text must stop before the side: for "units/Tank" both "units/Tank_Blue.prefab" and
    // "units/Tank_Red.prefab" have to exist.
    if (text.find('/') == text.npos || text.ends_with(".prefab"))
      return Quoted(text) + " is no path without its ending";
    for (const char* side : {"_Blue.prefab", "_Red.prefab"})
      if (!outside.hasAsset(std::string(text) + side)) return "no asset has the path " + Quoted(text) + side;
    return {};
  }
  static const std::map<std::string, std::string, std::less<>> endings = {
      {"sprite", ".png"}, {"spine", ".asset"}, {"template", ".prefab"}, {"material", ".mat"}};
  // Kinds "sound" and "asset" have no fixed ending; they skip this test and meet the ones below.
  if (const auto ending = endings.find(kind.name); ending != endings.end() && !text.ends_with(ending->second))
    return Quoted(text) + " does not end in " + ending->second;
  if (text.find(' ') != text.npos || text.starts_with('/')) return Quoted(text) + " is no asset path";
  return outside.hasAsset(value) ? "" : "no asset has the path " + Quoted(text);
}

}  // namespace

Kind ReadKind(std::string_view text, const KindNames& shorthands) {
  size_t at = 0;
  Kind kind = Read(text, at, shorthands);
  // Read stops where its kind ends, so for "int)" the bracket is left over and reported here.
  if (at != text.size()) throw Fault(Quoted(text.substr(at)) + " can't be read");
  return kind;
}

std::string Complaint(const Kind& kind, std::string_view text, const Outside& outside) {
  // Blank text is settled before the kinds part ways: a list or an alternative passes blank only
  // if it is marked '?' itself, and the marks on its parts are not asked.
  if (text.empty()) return kind.optional || kind.name == "any" ? "" : "is missing";
  if (kind.name == "either") {
    std::string all;
    // The first part that fits settles it; if none does, the complaints of the parts are joined.
    for (const Kind& part : kind.parts) {
      const std::string complaint = Complaint(part, text, outside);
      if (complaint.empty()) return {};
      all += (all.empty() ? "" : "; ") + complaint;
    }
    return all;
  }
  if (kind.name == "list") {
    for (const auto& piece : Split(text, kind.separator))
      if (const std::string complaint = Complaint(kind.parts[0], piece, outside); !complaint.empty()) return complaint;
    return {};
  }
  if (kind.name == "tuple") {
    const auto pieces = Split(text, kind.separator);
    if (pieces.size() > kind.parts.size())
      return Quoted(text) + " has more than " + std::to_string(kind.parts.size()) + " parts";
    // Runs over the parts rather than the pieces, so a missing piece is checked as blank text.
    // With "tuple,(int num?)" the cell "5" fits because the second part is optional, while "5,2,1"
    // was refused above.
    for (size_t i = 0; i < kind.parts.size(); ++i)
      if (const std::string complaint =
              Complaint(kind.parts[i], i < pieces.size() ? std::string_view(pieces[i]) : "", outside);
          !complaint.empty())
        return "part " + std::to_string(i + 1) + " of " + Quoted(text) + ": " + complaint;
    return {};
  }
  return Single(kind, text, outside);
}

}  // namespace tables
