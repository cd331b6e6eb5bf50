/*
 * Writes the C++ header and source that give each effect a struct of its arguments and a Read
 * function to fill it. WriteArguments finds the table row of each effect and builds both texts
 * side by side, so that members and the statements that set them come from the same list of reads.
 * A read whose name starts with a point comes from the parameters, any other from a column of the
 * row. A second point puts it into a list, which becomes a vector of a nested struct.
 */
#include <algorithm>

#include "tools/tables/Effects.h"
#include "tools/tables/Strings.h"

namespace tables {

namespace {

std::string TypeOf(const Column& read) {
  if (!read.storage.empty()) return read.storage;
  return read.kind.name == "bool" ? "bool" : "std::string";
}

// Of "buffs.percent", "percent"; the list itself is "buffs".
std::string MemberOf(const Column& read) {
  // Without a point rfind gives npos, and npos + 1 is 0, so the whole name is taken.
  return read.member.empty() ? read.name.substr(read.name.rfind('.') + 1) : read.member;
}
std::string ListOf(const Column& read) {
  // The search starts behind the leading point: ".buffs.percent" gives "buffs", while ".percent"
  // and "percent" belong to no list.
  const auto point = read.name.find('.', 1);
  return read.name.starts_with('.') && point != read.name.npos ? read.name.substr(1, point - 1) : "";
}

// The members of the reads in this list. Several may fill one.
std::string Members(const std::vector<Column>& reads, const std::string& list, const std::string& indent) {
  std::string text;
  std::set<std::string> known;
  for (const Column& read : reads) {
    const std::string member = MemberOf(read), type = TypeOf(read);
    // When several reads fill one member, the first decides its type, default and note.
    if (read.onlyWritten || ListOf(read) != list || !known.insert(member).second) continue;
    // The default becomes C++: a string gets quotes, and a float of 0.5 is written 0.5f. A number
    // without a default gets empty braces and so starts at 0.
    std::string blank = type == "std::string" && !read.blank.empty() ? "\"" + read.blank + "\"" : read.blank;
    if (type == "float" && blank.find('.') != blank.npos) blank += "f";
    text += indent + type + " " + member + (type == "std::string" && blank.empty() ? ";" : "{" + blank + "};");
    text += read.note.empty() ? "\n" : "  // " + read.note + "\n";
  }
  return text;
}

// One statement for each parameter of the list, such as ReadParameter(each, "percent",
// one.percent).
std::string Readings(const std::vector<Column>& reads, const std::string& list, const std::string& from,
                     const std::string& into, const std::string& indent) {
  std::string text;
  for (const Column& read : reads)
    if (read.name.starts_with('.') && ListOf(read) == list)
      text += indent + "ReadParameter(" + from + ", \"" + read.name.substr(read.name.rfind('.') + 1) + "\", " + into +
              MemberOf(read) + ");\n";
  return text;
}

}  // namespace

bool Effects::WriteArguments(const Library& library, const std::string& folder) const {
  std::string header =
      "// Generated from content/tables/Effects.txt.\n#pragma once\n\n#include "
      "\"game/battle/talents/EffectParameters.h\"\n\n";
  std::string classes, code;
  std::set<std::string> rows;
  for (const auto& [name, effect] : effects_) {
    const auto row = rows_.find(effect.family);
    const Source* source = row == rows_.end() ? nullptr : library.Find(row->second);
    // An effect whose family has no row, or whose row is not in the library, gets no struct.
    if (!source) continue;
    rows.insert(source->name);
    std::set<std::string> lists;
    for (const Column& read : effect.reads)
      if (const std::string list = ListOf(read); !list.empty()) lists.insert(list);
    classes += "struct " + name + " {\n" + Members(effect.reads, "", "  ");
    for (const std::string& list : lists) {
      // The list "buffs" holds structs of type "Buff": one closing s is dropped and the first
      // letter made large.
      std::string type = list.substr(0, list.size() - list.ends_with('s'));
      type[0] = char(std::toupper(type[0]));
      classes += "  struct " + type + " {\n" + Members(effect.reads, list, "    ") + "  };\n  std::vector<" + type +
                 "> " + list + ";\n";
    }
    classes += "  void Read(const DataModule::" + source->name + "& row, const EffectParameters& parameters);\n};\n\n";
    code +=
        "void " + name + "::Read(const DataModule::" + source->name + "& row, const EffectParameters& parameters) {\n";
    for (const Column& read : effect.reads) {
      if (read.onlyWritten || read.name.starts_with('.')) {
        // Parameters inside a list are left to the loop over `lists` below.
        if (ListOf(read).empty() && !read.onlyWritten)
          code += "  ReadParameter(parameters, \"" + read.name.substr(1) + "\", " + MemberOf(read) + ");\n";
        continue;
      }
      const std::string cell = "row." + read.name, type = TypeOf(read);
      // Numbers are set only under a condition, so an empty cell keeps the default of the struct.
      // Where the kind allows values below 0, the test is for not 0 instead of above 0.
      if (type == "int" || type == "float")
        code += "  if (" + cell + (read.kind.low < 0 ? " != 0) " : " > 0) ") + MemberOf(read) + " = " +
                (source->Find(read.name)->storage == type ? cell : "static_cast<" + type + ">(" + cell + ")") + ";\n";
      else
        code += "  " + MemberOf(read) + " = " + (type == "std::string" ? cell : type + "Of(" + cell + ")") + ";\n";
    }
    for (const std::string& list : lists)
      code += "  for (const EffectParameters& each : ReadList(parameters, \"" + list +
              "\")) {\n    auto& one = " + list + ".emplace_back();\n" +
              Readings(effect.reads, list, "each", "one.", "    ") + "  }\n";
    code += "}\n\n";
  }
  header += "namespace DataModule {\n";
  // The header gets by with declarations, as Read takes its row by reference; the source includes
  // the full tables. The set names each row once, in a steady order.
  for (const std::string& row : rows) header += "struct " + row + ";\n";
  header +=
      "}  // namespace DataModule\n\n// What effects read of their row, by the names of Effects.txt. A cell that is "
      "not above 0 "
      "leaves a number as it is.\nnamespace GameModule::Arguments {\n\n" +
      classes + "}  // namespace GameModule::Arguments\n";
  std::string source =
      "// Generated from content/tables/Effects.txt.\n#include \"game/battle/talents/EffectArguments.h\"\n\n";
  for (const std::string& row : rows) source += "#include \"game/data/tables/" + row + ".h\"\n";
  source += "\nnamespace GameModule::Arguments {\n\n" + code + "}  // namespace GameModule::Arguments\n";
  // The result is kept first, so that the source is written even when the header fails.
  const bool written = WriteIfChanged(folder + "/EffectArguments.h", header);
  return WriteIfChanged(folder + "/EffectArguments.cpp", source) && written;
}

}  // namespace tables
