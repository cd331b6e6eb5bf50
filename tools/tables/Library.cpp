/*
 * Reads the table files of a folder and unfolds their blocks into rows of filled cells. Rows does
 * this on demand per table and edition: Unfold runs the loop clauses of a block, and for each turn
 * a fresh RowNames fills the cells, whose expressions may look into other tables and so call Rows
 * again. Finished rows are kept, and a table still being unfolded is marked so that a circle of
 * tables throws. Conditions on finished rows go through CellNames instead. Faults in cells and
 * clauses land in the problems, while Holds lets them through.
 */
#include "tools/tables/Library.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>

#include "tools/tables/Expression.h"
#include "tools/tables/Strings.h"

namespace tables {

namespace {

// Splits at separators outside round brackets and trims the pieces: "a = max(1,2), b != 3" gives
// "a = max(1,2)" and "b != 3". An empty text still gives one empty piece, so callers test for
// emptiness themselves.
std::vector<std::string> SplitOutside(std::string_view text, char separator) {
  std::vector<std::string> pieces(1);
  int depth = 0;
  for (const char c : text) {
    depth += c == '(' ? 1 : c == ')' ? -1 : 0;
    if (c == separator && depth == 0)
      pieces.emplace_back();
    else
      pieces.back() += c;
  }
  for (auto& piece : pieces) piece = std::string(Trim(piece));
  return pieces;
}

// What every expression in a table may call: laws, and what looks into other tables.
class TableNames : public Names {
 public:
  TableNames(Library& library, const Source& source, const std::string& edition)
      : library_(library), source_(source), edition_(edition) {}

  // Laws come first, so a law named like a built-in function hides it. The built-in functions take
  // their first argument as the literal name of a table and do not evaluate it.
  Value Call(std::string_view name, const std::vector<std::string>& arguments, const Names& caller) const override {
    if (const Law* law = FindLaw(name)) {
      const auto parameters = SplitOutside(law->parameters, ',');
      if ((law->parameters.empty() ? 0 : parameters.size()) != arguments.size())
        throw Fault("'" + std::string(name) + "' has another number of arguments");
      // Parameters hide names of the caller; the body sees nothing else of it.
      std::vector<std::unique_ptr<WithName>> scopes;
      const Names* scope = this;
      for (size_t i = 0; i < arguments.size(); ++i) {
        // The argument is evaluated among the caller's names, the body later among the parameters
        // and then the names of this object. A WithName keeps a reference to the scope below it,
        // so each has its own allocation, which stays put when the vector grows.
        scopes.push_back(std::make_unique<WithName>(*scope, parameters[i], Evaluate(arguments[i], caller)));
        scope = scopes.back().get();
      }
      return Evaluate(law->body, *scope);
    }
    const Source* table = arguments.empty() ? nullptr : library_.Find(arguments[0]);
    if (name != "at" && name != "ids" && name != "rows" && name != "json")
      throw Fault("nothing is called '" + std::string(name) + "'");
    if (!table) throw Fault("'" + std::string(name) + "' needs the name of a table first");
    // This may unfold the other table right now. The reference outlives later unfoldings, because
    // a std::map does not move its entries.
    const auto& rows = library_.Rows(*table, edition_);
    if (name == "rows") return double(rows.size());
    if (name == "ids") {
      std::string ids;
      // Joined with ';', where Run splits the text of a loop, so that "a = ids(Roles)" can run
      // over the ids of a table.
      for (const Row& row : rows) ids += (ids.empty() ? "" : ";") + row.cells[0];
      return ids;
    }
    if (arguments.size() != 3) throw Fault("'" + std::string(name) + "' needs three arguments");
    // Rows are counted from 1 here and the last one is included: json(Roles, 2, 4) passes 1 and 4,
    // and Json writes the rows at indexes 1, 2 and 3.
    if (name == "json")
      return library_.Json(*table, rows, size_t(Evaluate(arguments[1], caller).Number()) - 1,
                           size_t(Evaluate(arguments[2], caller).Number()));
    const std::string id = Evaluate(arguments[1], caller).Text();
    const Column* column = table->Find(arguments[2]);
    if (!column) throw Fault(arguments[0] + " has no column '" + arguments[2] + "'");
    // The first row with the id answers. The column points into the table's own columns, so its
    // distance from their start is the index of the cell.
    for (const Row& row : rows)
      if (row.cells[0] == id) return row.cells[size_t(column - table->columns.data())];
    throw Fault(arguments[0] + " has no row '" + id + "'");
  }

 protected:
  Library& library_;
  const Source& source_;
  const std::string edition_;

 private:
  const Law* FindLaw(std::string_view name) const {
    // A table's own law hides a shared one of the same name.
    if (const auto own = source_.laws.find(name); own != source_.laws.end()) return &own->second;
    const auto& shared = library_.Shared().laws;
    const auto found = shared.find(name);
    return found == shared.end() ? nullptr : &found->second;
  }
};

// Names in an unfolded row.
class CellNames : public TableNames {
 public:
  CellNames(Library& library, const Source& source, const std::string& edition, const std::vector<Row>& rows,
            size_t row)
      : TableNames(library, source, edition), rows_(rows), row_(row) {}

  // A column hides "edition" and a law of the same name. What is neither column nor "edition" is
  // tried as a call without arguments.
  Value Get(std::string_view name) const override {
    if (const Column* column = source_.Find(name)) return Cell(row_, column);
    return name == "edition" ? Value(edition_) : Call(name, {}, *this);
  }

  Value Call(std::string_view name, const std::vector<std::string>& arguments, const Names& caller) const override {
    // ends(column, column): whether all ways that follow the ids in these columns end. reaches(condition, column,
    // column): whether on each of them the condition holds for some row, this one counted in. A blank first column ends
    // a way.
    if (name == "ends" && !arguments.empty()) return double(Leads("", arguments, row_, {}));
    if (name == "reaches" && arguments.size() > 1)
      return double(Leads(arguments[0], {arguments.begin() + 1, arguments.end()}, row_, {}));
    if (name != "before") return TableNames::Call(name, arguments, caller);
    const Column* column = arguments.size() == 1 ? source_.Find(arguments[0]) : nullptr;
    if (!column) throw Fault("'before' needs a column");
    return row_ == 0 ? Value(std::string()) : Cell(row_ - 1, column);
  }

 private:
  // Follows the ids in the columns from row to row, depth first, and gives false as soon as one
  // way fails. The set is passed by value and so holds the rows of the present way alone: two ways
  // may meet in a row, but a way that comes back to one of its own rows fails. With A leading to B
  // and B to A, "ends" visits A, then B, then finds A in the set and gives false.
  bool Leads(const std::string& condition, const std::vector<std::string>& columns, size_t row,
             std::set<size_t> passed) const {
    // Tested before the check for a circle and among the names of the row reached, so a way is
    // done at the first row where the condition holds.
    if (!condition.empty() && Evaluate(condition, CellNames(library_, source_, edition_, rows_, row)).IsTrue())
      return true;
    if (!passed.insert(row).second) return false;
    for (const auto& name : columns) {
      const Column* column = source_.Find(name);
      if (!column) throw Fault("there is no column '" + name + "'");
      const std::string next = Cell(row, column).Text();
      // The way stops here without the condition having held, which fails "reaches"; for "ends"
      // the condition is empty and the test does not apply.
      if (next.empty() && name == columns[0] && !condition.empty()) return false;
      const auto found =
          std::find_if(rows_.begin(), rows_.end(), [&](const Row& each) { return each.cells[0] == next; });
      if (found != rows_.end() && !Leads(condition, columns, size_t(found - rows_.begin()), passed)) return false;
    }
    return true;
  }

  Value Cell(size_t row, const Column* column) const {
    return rows_[row].cells[size_t(column - source_.columns.data())];
  }

  const std::vector<Row>& rows_;
  const size_t row_;
};

// Names in a row's cells as they are written: what loops run over, then the row's own columns, then laws without
// parameters.
class RowNames : public TableNames {
 public:
  RowNames(Library& library, const Source& source, const Block& block, const std::string& edition)
      : TableNames(library, source, edition), block_(block) {}

  // The cell as it stands in the source for this edition, or none.
  const Cell* Written(const std::string& column) const {
    // A cell written for the edition wins: for the column Cost in the edition Hard, "Cost@Hard" is
    // looked up before "Cost".
    auto cell = edition_.empty() ? block_.cells.end() : block_.cells.find(column + "@" + edition_);
    if (cell == block_.cells.end()) cell = block_.cells.find(column);
    return cell == block_.cells.end() ? nullptr : &cell->second;
  }

  std::string Text(const std::string& column) const {
    // A cell may name other columns of its row, so a text is filled when first asked for and then
    // kept. The second list holds the columns under way: if a is "$(b)" and b is "$(a)", asking
    // for a comes back to a and throws instead of recursing without end.
    if (const auto known = filled_.find(column); known != filled_.end()) return known->second;
    if (std::find(filling_.begin(), filling_.end(), column) != filling_.end())
      throw Fault("'" + column + "' rests on itself");
    filling_.push_back(column);
    std::string text;
    // A column without a cell stays blank, except that "id" falls back to the key of the block,
    // which may hold expressions too.
    if (const Cell* cell = Written(column))
      text = Fill(cell->text, *this);
    else if (column == "id")
      text = Fill(block_.key, *this);
    filling_.pop_back();
    return filled_[column] = text;
  }

  Value Get(std::string_view name) const override {
    // From the innermost loop outwards and ahead of the columns, so a loop variable hides a column
    // of the same name.
    for (auto loop = loops.rbegin(); loop != loops.rend(); ++loop)
      if (loop->first == name) return loop->second;
    if (source_.Find(name)) return Text(std::string(name));
    if (name == "edition") return edition_;
    return Call(name, {}, *this);
  }

  // One entry for each loop clause now running, the innermost last. Run pushes and pops them.
  std::vector<std::pair<std::string, Value>> loops;

 private:
  const Block& block_;
  mutable std::map<std::string, std::string> filled_;
  mutable std::vector<std::string> filling_;
};

// Calls visit for every turn of "a = 2..15, b = 2..a, b != 11".
template <class Visit>
void Run(const std::vector<std::string>& clauses, size_t at, RowNames& names, const Visit& visit) {
  // One clause is handled per level of recursion, and past the last one the turn is complete. "a =
  // 2..3, b = 2..a, b != 3" visits with (2, 2) and (3, 2); the third clause stops (3, 3).
  if (at == clauses.size()) return visit();
  const std::string& clause = clauses[at];
  const auto equals = clause.find('=');
  const auto name = Trim(std::string_view(clause).substr(0, equals));
  // What stands before the first '=' tells a loop from a condition. In "b != 11" that is "b !" and
  // in "a <= 3" it is "a <", while "a == 3" is known by the doubled sign, so these three are
  // conditions.
  const bool loops =
      equals != clause.npos && clause.substr(equals, 2) != "==" && name.find_first_of("!<>( ") == name.npos;
  if (!loops) {
    if (Evaluate(clause, names).IsTrue()) Run(clauses, at + 1, names, visit);
    return;
  }
  const auto turn = [&](const Value& value) {
    names.loops.emplace_back(name, value);
    Run(clauses, at + 1, names, visit);
    names.loops.pop_back();
  };
  const auto over = Trim(std::string_view(clause).substr(equals + 1));
  if (const auto dots = over.find(".."); dots != over.npos) {
    // Both ends are included and may use the variables of earlier clauses. A start above the end
    // gives no turn.
    const double end = Evaluate(Trim(over.substr(dots + 2)), names).Number();
    for (double i = Evaluate(Trim(over.substr(0, dots)), names).Number(); i <= end; ++i) turn(i);
  } else {
    for (const auto& piece : Split(Evaluate(over, names).Text(), ';')) turn(Value(piece));
  }
}

// As JSON has it: "+5", "05" and ".5" are numbers only here.
std::string Number(const std::string& text) {
  double number;
  // Text that is no number, such as true, goes out as it stands.
  if (!ReadNumber(text, number)) return text;
  // Fixed notation has no exponent, so the largest double takes 309 digits, and the buffer has
  // room for them. "05" comes out as 5 and ".5" as 0.5.
  char plain[400];
  return {plain, std::to_chars(plain, plain + sizeof plain, number, std::chars_format::fixed).ptr};
}

std::string Escaped(std::string_view text) {
  std::string result = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\') result += '\\';
    result += c;
  }
  return result + "\"";
}

}  // namespace

Library::Library(const std::string& folder, Problems& problems)
    : common_(ReadCommon(folder + "/Common.txt", problems)), problems_(problems) {
  std::vector<std::string> paths;
  std::error_code error;
  // Files in subfolders are not looked at. Because of the error code, a folder that can't be
  // opened gives no entries instead of an exception.
  for (const auto& entry : std::filesystem::directory_iterator(folder, error))
    if (entry.path().extension() == ".table") paths.push_back(entry.path().string());
  // The order of directory entries is unspecified; sorting keeps tables and problems in the same
  // order from run to run.
  std::sort(paths.begin(), paths.end());
  for (const auto& path : paths) sources_.push_back(ReadSource(path, common_, problems));
}

const Source* Library::Find(std::string_view name) const {
  // The pointer handed out goes into the list of sources, which grows in the constructor alone, so
  // it stays good as long as the library lives.
  const auto found =
      std::find_if(sources_.begin(), sources_.end(), [&](const Source& source) { return source.name == name; });
  return found == sources_.end() ? nullptr : &*found;
}

std::vector<std::string> Library::Editions(const Source& source) {
  std::vector<std::string> editions;
  for (const Load& load : source.loads) editions.push_back(load.edition);
  if (editions.empty()) editions.emplace_back();
  return editions;
}

const std::vector<Row>& Library::Rows(const Source& source, const std::string& edition) {
  const auto editions = Editions(source);
  const std::string wanted =
      std::find(editions.begin(), editions.end(), edition) == editions.end() ? editions.back() : edition;
  const auto key = std::make_pair(source.name, wanted);
  if (const auto known = rows_.find(key); known != rows_.end()) return known->second;
  // Reached when this table, directly or through another, asks for its own rows before they are
  // done. Unfold catches the Fault at the cell or clause that asked, so the outer calls still
  // finish and take their marks away.
  if (!unfolding_.insert(key).second) throw Fault("the tables " + source.name + " and this one rest on each other");
  std::vector<Row> rows;
  for (const Block& block : source.blocks)
    if (block.edition.empty() || block.edition == wanted) Unfold(source, block, wanted, rows);
  unfolding_.erase(key);
  return rows_[key] = std::move(rows);
}

void Library::Unfold(const Source& source, const Block& block, const std::string& edition, std::vector<Row>& rows) {
  // Without loops the list has to be empty, so that Run visits once; SplitOutside would give a
  // blank clause, to be evaluated as a condition.
  const auto clauses = block.loops.empty() ? std::vector<std::string>() : SplitOutside(block.loops, ',');
  RowNames loops(*this, source, block, edition);
  const auto visit = [&] {
    // Each row gets its own RowNames, because the texts it keeps depend on loop values that change
    // with the next turn.
    RowNames names(*this, source, block, edition);
    names.loops = loops.loops;
    Row row;
    row.line = block.line;
    for (const Column& column : source.columns) {
      const Cell* written = names.Written(column.name);
      row.lines.push_back(written ? written->line : block.line);
      try {
        row.cells.push_back(names.Text(column.name));
      } catch (const Fault& fault) {
        problems_.Add(source.path, row.lines.back(), block.key, column.name, fault.what());
        // The blank keeps the cells in step with the columns, on which lookups by column index
        // rest.
        row.cells.emplace_back();
      }
    }
    rows.push_back(std::move(row));
  };
  try {
    Run(clauses, 0, loops, visit);
  } catch (const Fault& fault) {
    // A fault in a clause ends the block: rows from earlier turns stay, and the remaining turns
    // are dropped.
    problems_.Add(source.path, block.line, fault.what());
  }
}

bool Library::Holds(const Source& source, const std::string& edition, size_t row, const std::string& condition) {
  return Evaluate(condition, CellNames(*this, source, edition, Rows(source, edition), row)).IsTrue();
}

bool Library::HasRow(const std::string& table, const std::string& column, const std::string& value) {
  const std::string key = table + "." + column;
  // The values of a column are gathered once over the editions and later answered from the set. An
  // unknown table or column leaves the set empty, so the answer is no.
  if (const auto known = values_.find(key); known != values_.end()) return known->second.count(value) > 0;
  std::set<std::string>& values = values_[key];
  if (const Source* source = Find(table)) {
    const Column* found = column.empty() ? &source->columns[0] : source->Find(column);
    if (found)
      for (const auto& edition : Editions(*source))
        for (const Row& row : Rows(*source, edition)) values.insert(row.cells[size_t(found - source->columns.data())]);
  }
  return values.count(value) > 0;
}

// Indexes start at 0 and "to" is not included; it is cut to the number of rows. A blank cell
// leaves its name out of the object.
std::string Library::Json(const Source& source, const std::vector<Row>& rows, size_t from, size_t to) const {
  std::string json = "[";
  for (size_t i = from; i < std::min(to, rows.size()); ++i) {
    json += i == from ? "{" : ",{";
    bool first = true;
    for (size_t c = 0; c < source.columns.size(); ++c) {
      const Column& column = source.columns[c];
      const std::string& text = rows[i].cells[c];
      if (text.empty() || column.onlyWritten) continue;
      json += (first ? "" : ",") + Escaped(column.name) + ":";
      first = false;
      // No storage gives a JSON string, "strings" a list cut at commas: "a,b" becomes ["a","b"].
      if (column.storage.empty()) {
        json += Escaped(text);
      } else if (column.storage == "strings") {
        std::string list;
        for (const auto& piece : Split(text, ',')) list += (list.empty() ? "" : ",") + Escaped(piece);
        json += "[" + list + "]";
      } else if (column.kind.name == "one") {
        // Writes the stored value in place of the word: with "red=3" a cell "red" gives 3, while a
        // word without '=' is written itself.
        for (const auto& word : column.kind.words)
          if (word == text || word.starts_with(text + "=")) json += word.substr(word == text ? 0 : text.size() + 1);
      } else {
        json += Number(text);
      }
    }
    json += "}";
  }
  return json + "]";
}

}  // namespace tables
