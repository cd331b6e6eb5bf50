/*
 * Turns the table descriptions into C++ source text: a struct for the rows of each source, a
 * container with all lists and their dictionaries, and the code that fills them. WriteClasses
 * drives it and works out the slots once, so that the container and the readers agree on the lists
 * and their order. The texts are built whole in memory and then handed to WriteIfChanged. Last,
 * whatever was not written in this run is removed from the folder, so the folder must hold nothing
 * but generated files.
 */
#include "tools/tables/Classes.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <set>

#include "tools/tables/Strings.h"

namespace tables {

namespace {

std::string From(const Source& source) {
  return "// Generated from content/tables/" + source.name + ".table.\n";
}

// Storage goes into the generated code as it stands, but for two cases: none at all means text,
// and "strings" means a list of texts.
std::string Type(const Column& column) {
  if (column.storage.empty()) return "std::string";
  return column.storage == "strings" ? "std::vector<std::string>" : column.storage;
}

// The program's own enumerations live with whoever goes by them; the row only has to know that there are such.
std::string Enumerations(const Source& source) {
  std::set<std::string> names;
  for (const Column& column : source.columns) {
    // A capital first letter marks an enumeration of the program, while built-in types such as int
    // begin small. Empty storage is fine here, since index 0 of an empty std::string reads as a
    // null character. The set keeps each declaration single and the output in a stable order.
    if (!column.onlyWritten && std::isupper(static_cast<unsigned char>(column.storage[0])))
      names.insert(column.storage);
  }
  std::string text;
  for (const std::string& name : names) text += "enum class " + name + " : int;\n";
  return text.empty() ? text : text + "\n";
}

// With a partner the struct is called after the source plus "Columns", which leaves the plain name
// to the partner. The id is left out when the struct has the base class, yet Readers still lists
// it as a column, so it has to come from there.
std::string RowClass(const Source& source) {
  std::string text = From(source) +
                     "#pragma once\n\n#include \"game/data/tables/GlobalInfoBase.h\"\n\nnamespace DataModule {\n\n" +
                     Enumerations(source);
  text +=
      "struct " + source.name + (source.partner ? "Columns" : "") + (source.hasId ? " : GlobalInfoBase" : "") + " {\n";
  for (const Column& column : source.columns) {
    if (column.onlyWritten || (source.hasId && column.name == "id")) continue;
    // Numbers and enumerations start with the column's blank value, as in "int count{0};". Texts
    // and lists get no initializer, as they start empty by themselves.
    text += "  " + Type(column) + " " + column.name +
            (column.storage.empty() || column.storage == "strings" ? "" : "{" + column.blank + "}") + ";";
    text += column.note.empty() ? "\n" : "  // " + column.note + "\n";
  }
  return text + "};\n\n}  // namespace DataModule\n";
}

// Points into the library's sources, so a slot is good only while these stay where they are.
struct Slot {
  const Source* source;
  const Load* load;
};

// One slot for each list; the alternatives of a list share it.
std::vector<Slot> Slots(const Library& library) {
  std::vector<Slot> slots;
  std::set<std::string> lists;
  for (const Source& source : library.Sources())
    for (const Load& load : source.loads)
      if (lists.insert(load.list).second) slots.push_back({&source, &load});
  // Loads run in this order, not in that of the sources. The sort is not stable: loads with equal
  // order may come out either way round.
  std::sort(slots.begin(), slots.end(), [](const Slot& a, const Slot& b) { return a.load->order < b.load->order; });
  return slots;
}

// An index may go by a method of the row, such as "Name()", instead of a column. Such an index
// finds no column and counts as not holding numbers.
bool HoldsNumbers(const Source& source, const Index& index) {
  const Column* column = source.Find(index.column);
  return column && column->storage == "int";
}

std::string IndexType(const Source& source, const Index& index) {
  if (index.rule == "group") return "RowGroups<" + source.name + ">";
  return "RowIndex<" + source.name + (index.rule == "int" || HoldsNumbers(source, index) ? ", int>" : ">");
}

// The rows are only declared ahead, each once even if several lists hold them. That is why the
// constructor and destructor are merely declared here: Readers defines them in the .cpp, where the
// row headers are included.
std::string Container(const std::vector<Slot>& slots) {
  std::string text =
      "// Generated from content/tables/.\n#pragma once\n\n#include \"game/data/tables/RowList.h\"\n\nnamespace "
      "DataModule {\n\n";
  std::set<std::string> classes;
  for (const Slot& slot : slots)
    if (classes.insert(slot.source->name).second) text += "struct " + slot.source->name + ";\n";
  text +=
      "\n// Every table of the run, each a list in file order, with its dictionaries.\nstruct GlobalTables {\n  "
      "GlobalTables();\n  ~GlobalTables();\n\n";
  for (const Slot& slot : slots) {
    text += "  RowList<" + slot.source->name + "> " + slot.load->list + ";\n";
    for (const Index& index : slot.source->indexes)
      text += "  " + IndexType(*slot.source, index) + " " + index.name + ";\n";
  }
  return text + "};\n\n}  // namespace DataModule\n";
}

std::string KeyOf(const std::string& column) {
  return column.empty() ? "std::string_view()" : "row." + column;
}

std::string Readers(const Library& library, const std::vector<Slot>& slots) {
  std::string text =
      "// Generated from content/tables/.\n#include \"game/data/tables/GlobalTables.h\"\n#include "
      "\"game/data/tables/TableLoad.h\"\n#include \"game/data/tables/TableReader.h\"\n";
  for (const Source& source : library.Sources()) text += "#include \"game/data/tables/" + source.name + ".h\"\n";
  text += "\nnamespace DataModule {\n\n";
  for (const Source& source : library.Sources()) {
    text += "template <>\nconst RowClass& RowClassOf<" + source.name +
            ">() {\n  static constexpr TableColumn columns[] = {\n";
    for (const Column& column : source.columns)
      if (!column.onlyWritten) text += "      TABLE_COLUMN(" + source.name + ", " + column.name + "),\n";
    text += "  };\n  static constexpr RowClass type = {\"" + source.name + "\", columns, sizeof(" + source.name +
            "), &MakeRows<" + source.name + ">};\n  return type;\n}\n\n";
  }
  text += "GlobalTables::GlobalTables() = default;\nGlobalTables::~GlobalTables() = default;\n\n";
  text += "std::span<const TableLoad> TableLoads() {\n  static constexpr TableLoad loads[] = {\n";
  for (const Slot& slot : slots) {
    const Source& source = *slot.source;
    const Load* first = slot.load;
    // A list can have two files, chosen by a flag. The load marked unless goes first and the other
    // one gives the flag: with A under flag F and B unless F, the line reads B, A, TableFlag::F,
    // whichever of them was described first.
    const Load* second = nullptr;
    for (const Load& load : source.loads)
      if (load.list == first->list && &load != first) second = &load;
    if (second && !first->unless) std::swap(first, second);
    text += "      {\"" + first->file + "\", \"" + (second ? second->file : "") + "\", " +
            (second ? "TableFlag::" + second->flag : "TableFlag::None");
    text += ", [](GlobalTables& tables, std::string_view packed) {\n";
    text += "         auto& list = tables." + first->list + ";\n         list.Fill(\"" + source.name +
            "\", GlobalStringToConfig<" + source.name + ">(packed));\n";
    // The dictionaries are filled after the list, from the rows where they finally lie. The rule
    // picks the method that adds a row, and what is no known rule falls through to AddFirst.
    for (const Index& index : source.indexes) {
      const std::string dictionary = "tables." + index.name;
      text += "         " + dictionary + ".Begin(\"" + source.name +
              "\", list.size());\n         for (const auto& row : list) ";
      // An int index over a column that isn't stored as int turns its key into a number first, to
      // match the int key that IndexType gives the dictionary.
      if (index.rule == "int" && !HoldsNumbers(source, index))
        text += dictionary + ".AddNew(KeyNumber(row." + index.column + "), row);\n";
      else if (index.rule == "strict" || index.rule == "int")
        text += dictionary + ".AddNew(row." + index.column + ", row);\n";
      else if (index.rule == "last")
        text += dictionary + ".AddLast(row." + index.column + ", row);\n";
      else if (index.rule == "group")
        text += dictionary + ".Add(row." + index.column + ", row);\n";
      else if (index.column.ends_with("()"))
        text += dictionary + ".AddFirst(row." + index.column + ", row);\n";
      else
        text += dictionary + ".AddFirst(KeyOr(row." + index.column + ", " + KeyOf(index.fallback) + "), row);\n";
    }
    text += "       }},\n";
  }
  return text + "  };\n  return loads;\n}\n\n}  // namespace DataModule\n";
}

}  // namespace

bool WriteClasses(const Library& library, const std::string& folder) {
  bool written = true;
  std::set<std::string> files;
  const auto write = [&](const std::string& name, const std::string& text) {
    files.insert(name);
    // The write stands left of the && so that it still happens after an earlier one has failed.
    written = WriteIfChanged(folder + "/" + name, text) && written;
  };
  for (const Source& source : library.Sources())
    write(source.name + (source.partner ? "Columns.h" : ".h"), RowClass(source));
  const auto slots = Slots(library);
  write("GlobalTables.h", Container(slots));
  write("GlobalTables.cpp", Readers(library, slots));
  // A class that is gone, or that got a partner, must not be found any more.
  std::error_code error;
  // With the error code, a folder that can't be opened has no entries here instead of throwing. A
  // file that can't be removed does not change the result.
  for (const auto& entry : std::filesystem::directory_iterator(folder, error))
    if (!files.count(entry.path().filename().string())) std::filesystem::remove(entry.path(), error);
  return written;
}

}  // namespace tables
