#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "tools/tables/Source.h"

namespace tables {

struct Row {
  int line = 0;
  // One for each column.
  std::vector<std::string> cells;
  std::vector<int> lines;
};

// All sources, with their laws unfolded.
class Library {
 public:
  // Reads every "*.table" below the folder. What is wrong goes into the problems.
  Library(const std::string& folder, Problems& problems);

  const std::vector<Source>& Sources() const { return sources_; }
  const Source* Find(std::string_view name) const;
  // The editions of a table; one without a name if it has none.
  static std::vector<std::string> Editions(const Source& source);
  // Unfolded on the first call; an unknown edition gives the last one.
  const std::vector<Row>& Rows(const Source& source, const std::string& edition);
  // Whether any edition has a row with this value; the column "" is the id.
  bool HasRow(const std::string& table, const std::string& column, const std::string& value);

  // Whether the condition holds for an unfolded row. It may ask for before(column), the cell of the row above or
  // nothing. Throws Fault.
  bool Holds(const Source& source, const std::string& edition, size_t row, const std::string& condition);

  std::string Json(const Source& source, const std::vector<Row>& rows, size_t from, size_t to) const;
  const Common& Shared() const { return common_; }

 private:
  void Unfold(const Source& source, const Block& block, const std::string& edition, std::vector<Row>& rows);

  Common common_;
  Problems& problems_;
  std::vector<Source> sources_;
  std::map<std::pair<std::string, std::string>, std::vector<Row>> rows_;
  std::set<std::pair<std::string, std::string>> unfolding_;
  std::map<std::string, std::set<std::string>> values_;
};

}  // namespace tables
