#include "tools/tables/Check.h"

#include <cmath>

#include "tools/tables/Strings.h"

namespace tables {

namespace {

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

void CheckRows(Library& library, const Texts* texts, const AskAsset& hasAsset, Problems& problems) {
  Outside outside;
  outside.hasRow = [&](const std::string& table, const std::string& column, const std::string& value) {
    return library.HasRow(table, column, value);
  };
  outside.hasText = [&](const std::string& key) { return !texts || texts->Has(key); };
  for (const Source& source : library.Sources()) {
    outside.hasAsset = [&](const std::string& path) { return hasAsset(source, path); };
    std::set<std::string> told;
    for (const auto& edition : Library::Editions(source)) {
      const auto& rows = library.Rows(source, edition);
      CheckKeys(source, rows, problems);
      for (const Row& row : rows) {
        for (size_t c = 0; c < source.columns.size(); ++c) {
          const Column& column = source.columns[c];
          std::string complaint = Complaint(column.kind, row.cells[c], outside);
          if (complaint.empty()) continue;
          // Editions share most rows: what is wrong in both is told once.
          if (told.insert(std::to_string(row.lines[c]) + row.cells[0] + column.name + complaint).second)
            problems.Add(source.path, row.lines[c], row.cells[0], column.name, complaint);
        }
      }
    }
  }
}

}  // namespace tables
