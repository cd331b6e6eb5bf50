/*
 * Holds the rows of each source against its columns, keys and rules, and collects what is wrong
 * instead of stopping. CheckRows first binds the library, effects, texts and program into one set
 * of questions, then goes through the sources and their editions. In each edition the unique keys
 * come first, then row by row the cells and the source's conditions. Complaints about cells and
 * conditions pass through one function, which drops repeats between editions and picks the line to
 * name.
 */
#include "tools/tables/Check.h"

#include <algorithm>
#include <cmath>

#include "tools/tables/Strings.h"

namespace tables {

namespace {

// A repeated key is told at the later row with the line of the first, because emplace leaves an
// entry that is already there. Empty keys are told as missing, never as repeats of each other.
void CheckKeys(const Source& source, const std::vector<Row>& rows, Problems& problems) {
  for (const Index& index : source.indexes) {
    const Column* column = source.Find(index.column);
    if (!column || (index.rule != "strict" && index.rule != "int")) continue;
    std::map<std::string, int> seen;
    for (const Row& row : rows) {
      const std::string& key = row.cells[size_t(column - source.columns.data())];
      const auto [place, isNew] = seen.emplace(key, row.line);
      if (key.empty())
        problems.Add(source.path, row.line, row.cells[0], column->name, "is missing");
      else if (!isNew)
        problems.Add(source.path, row.line, row.cells[0], column->name,
                     "'" + key + "' stands already in line " + std::to_string(place->second));
    }
  }
}

}  // namespace

void CheckRows(Library& library, const Effects& effects, const Texts* texts, const Program* program,
               const AskAsset& hasAsset, Problems& problems) {
  Outside outside;
  outside.hasEffect = [&](const std::string& name) { return effects.Has(name); };
  outside.hasRow = [&](const std::string& table, const std::string& column, const std::string& value) {
    return library.HasRow(table, column, value);
  };
  outside.hasText = [&](const std::string& key) { return !texts || texts->Has(key); };
  if (program)
    outside.aboutName = [program](const std::string& kind, const std::string& name) {
      return kind == "event"    ? program->AboutEvent(name)
             : kind == "member" ? program->AboutMember(name)
                                : program->AboutPoint(name);
    };
  for (const Source& source : library.Sources()) {
    outside.hasAsset = [&](const std::string& path) { return hasAsset(source, path); };
    for (const Named& named : source.named)
      for (const auto& id : program ? program->Constants(named.list) : std::vector<std::string>())
        if (!library.HasRow(source.name, "", id) &&
            std::find(named.without.begin(), named.without.end(), id) == named.without.end())
          problems.Add(source.path, named.line, "there is no row '" + id + "', which the code names in " + named.list);
    std::set<std::string> told;
    for (const auto& edition : Library::Editions(source)) {
      const auto& rows = library.Rows(source, edition);
      CheckKeys(source, rows, problems);
      for (size_t r = 0; r < rows.size(); ++r) {
        const Row& row = rows[r];
        // Editions share most rows: what is wrong in both is told once.
        const auto complain = [&](const Column& column, const std::string& what) {
          const int line = row.lines[size_t(&column - source.columns.data())];
          if (!told.insert(std::to_string(line) + row.cells[0] + column.name + what).second) return;
          // What a default makes of a row is told where the row stands.
          problems.Add(source.path, std::max(line, row.line), row.cells[0], column.name,
                       line < row.line ? what + " (by line " + std::to_string(line) + ")" : what);
        };
        for (size_t c = 0; c < source.columns.size(); ++c) {
          const Column& column = source.columns[c];
          // Only a cell that passes its own kind goes on to the effect's check, so a name that is
          // no effect gets one complaint.
          if (const std::string what = Complaint(column.kind, row.cells[c], outside); !what.empty())
            complain(column, what);
          else if (column.kind.name == "effect")
            effects.Check(row.cells[c], source, row, outside, complain);
        }
        for (const Rule& rule : source.rules) {
          const Column* column = source.Find(rule.column);
          try {
            // A condition that can't be computed throws. It is told as a problem of this row, and
            // the rules and rows after it are still checked.
            if (!library.Holds(source, edition, r, rule.condition))
              complain(*column, "'" + row.cells[size_t(column - source.columns.data())] + "' " + rule.note);
          } catch (const Fault& fault) {
            complain(*column, fault.what());
          }
        }
      }
    }
  }
}

}  // namespace tables
