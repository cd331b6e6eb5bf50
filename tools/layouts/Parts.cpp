/*
 * Takes in lists of components and writes C++ code from them. Read turns each unindented line into
 * a Part and the lines below it into its properties, then keeps the result by file; Find searches
 * what has been kept so far. WriteParts works from the list it is handed and returns text, which
 * the caller has to store.
 */
#include "tools/layouts/Parts.h"

#include <algorithm>
#include <set>

namespace layouts {

bool Part::Has(const std::string& property) const {
  return std::any_of(properties.begin(), properties.end(), [&](const Property& p) { return p.name == property; });
}

const std::vector<Part>& Parts::Read(const std::string& file) {
  // Gathered apart from files_, so that a Fault halfway leaves what was read before as it was.
  std::vector<Part> parts;
  for (const Line& line : ParseLines(ReadSource(file), file)) {
    if (line.words.size() < 3) throw Fault(file, line.number, "a part has a name, a class and a header");
    Part part{line.words[0].value, line.words[1].value, line.words[2].value};
    part.line = line.number;
    if (Find(part.name)) throw Fault(file, line.number, part.name + " is there already");
    for (std::size_t i = 3; i < line.words.size(); ++i) {
      const std::string& word = line.words[i].value;
      if (word == "group") {
        // A group counts as sized too, so whoever asks for sized need not ask for group.
        part.group = part.sized = true;
      } else if (word == "sized") {
        part.sized = true;
      } else if (word == "click" || word == "bool" || word == "number" || word == "place" || word == "text") {
        part.wired = word;
      } else {
        throw Fault(file, line.number, "what is '" + word + "'? (sized, group, click, bool, number, place, text)");
      }
    }
    for (const Line& property : line.below) {
      if (property.words.size() != 2) throw Fault(file, property.number, "a property has a name and a member");
      part.properties.push_back({property.words[0].value, property.words[1].value, property.number});
    }
    parts.push_back(std::move(part));
  }
  return files_[file] = std::move(parts);
}

// The pointer stays good while other files are read, as a map doesn't move its entries; reading
// the same file anew replaces its parts.
const Part* Parts::Find(const std::string& name) const {
  for (const auto& [file, parts] : files_) {
    for (const Part& part : parts) {
      if (part.name == name) return &part;
    }
  }
  return nullptr;
}

std::string WriteParts(const std::string& file, const std::vector<Part>& parts) {
  std::set<std::string> headers{"engine/ui/PartType.h"};
  for (const Part& part : parts) headers.insert(part.header);
  std::string out = "// Generated from " + file + ".\n";
  for (const std::string& header : headers) out += "#include \"" + header + "\"\n";
  // A #line makes the compiler report an error in the generated code at the part's or property's
  // line in the list.
  const auto at = [&](int line) { return "#line " + std::to_string(line) + " \"" + file + "\"\n"; };
  out += "\n";
  // Classes written so far. A second name for one class gets its PartOf behind //, since two
  // definitions in one file wouldn't compile, weak or not.
  std::set<std::string> seen;
  for (const Part& part : parts) {
    // Weak, because one class may stand in several lists under several names.
    out += "namespace engine {\n" + at(part.line) + (seen.insert(part.type).second ? "[[gnu::weak]] " : "// ") +
           part.type + "* PartOf(const SceneObject& object, int nth, " + part.type + "*) { return FindPart<" +
           part.type + ">(object, nth); }\n}\n";
  }
  out += "\nnamespace {\n";
  for (const Part& part : parts) {
    out += at(part.line) + "const engine::PartTypes::Entry k" + part.name + "(\"" + part.name +
           "\", engine::PanelType<" + part.type + ">({\n";
    for (const Part::Property& property : part.properties) {
      out += at(property.line) + "  {\"" + property.name + "\", engine::PropertyOf<&" + part.type +
             "::" + property.member + ">()},\n";
    }
    out += "}));\n";
  }
  return out + "}  // namespace\n";
}

}  // namespace layouts
