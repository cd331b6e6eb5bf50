/*
 * Turns the text of one table into a Source. ReadLines first drops comments and joins continued
 * lines; ReadSource then goes through them once, and the section it is in decides what an indented
 * line means. Faults are gathered with path and line number while reading goes on, so that one run
 * can tell many of them. The order in a file matters: "load" lines stand before what names their
 * editions, and columns before the rules, defaults and rows that use them. Rows end up as Blocks,
 * with defaults copied in but loops and laws not yet unfolded.
 */
#include "tools/tables/Source.h"

#include <algorithm>
#include <filesystem>

#include "tools/tables/Strings.h"

namespace tables {

std::vector<Line> ReadLines(const std::string& path, Problems& problems) {
  std::string content;
  if (!ReadFile(path, content)) problems.Add(path, 0, "can't be read");
  std::vector<Line> lines;
  int number = 0;
  bool goesOn = false;
  for (const auto& raw : Split(content, '\n')) {
    ++number;
    std::string text(Trim(raw));
    // This skips the update of goesOn, so a comment line may stand between a line that ends in a
    // backslash and the rest of it.
    if (text.starts_with('#')) continue;
    // A "#" within a line starts a comment only with a blank on both sides, so a cell like
    // "#ff0000" stays whole.
    if (const auto comment = text.find(" # "); comment != text.npos)
      text = Trim(std::string_view(text).substr(0, comment));
    const bool more = text.ends_with('\\');
    if (more) text.pop_back();
    // The joined line keeps the number and the indentation of its first part. Only a blank before
    // the backslash parts the pieces: "a \" and "  b" give "a b", but "a\" and "b" give "ab".
    if (goesOn)
      lines.back().text += text;
    else if (!text.empty())
      lines.push_back({number, raw.starts_with(' ') || raw.starts_with('\t'), text});
    goesOn = more;
  }
  return lines;
}

namespace {

// Reads "name(parameters) = body", where the brackets may be missing. The first "=" parts head and
// body, so the body may hold more of them: "twice(x) = x * 2" gives the name "twice", the
// parameters "x" and the body "x * 2".
bool ReadLaw(const std::string& text, std::map<std::string, Law, std::less<>>& laws) {
  const auto equals = text.find('=');
  if (equals == text.npos) return false;
  std::string head(Trim(std::string_view(text).substr(0, equals)));
  Law law;
  law.body = Trim(std::string_view(text).substr(equals + 1));
  if (const auto bracket = head.find('('); bracket != head.npos) {
    if (!head.ends_with(')')) return false;
    law.parameters = head.substr(bracket + 1, head.size() - bracket - 2);
    head = Trim(std::string_view(head).substr(0, bracket));
  }
  // A name that is taken keeps its first law and gives false, which the callers tell as a line
  // that can't be read.
  return laws.emplace(head, law).second;
}

// "column  condition  note", parted by two blanks at least.
bool ReadRule(const Line& line, Rule& rule) {
  // The outermost gaps count, so the condition may hold double blanks itself, but the column and
  // the note can't.
  const auto first = line.text.find("  "), last = line.text.rfind("  ");
  if (first == last) return false;
  rule.column = line.text.substr(0, first);
  rule.condition = Trim(std::string_view(line.text).substr(first, last - first));
  rule.note = Trim(std::string_view(line.text).substr(last));
  rule.line = line.number;
  // A single gap of three blanks passes the test above, as its first and last pair differ by one
  // place. Nothing but a blank lies between them, so the empty condition gives it away.
  return !rule.condition.empty();
}

}  // namespace

// Cuts the line from left to right. "-cost=price int=5 as long what it costs" gives the name
// "cost", only written, with the member "price", the kind text "int", the blank "5", the storage
// "long" and the note "what it costs".
Column ReadColumn(const Line& line, const KindNames& kinds) {
  Column column;
  column.line = line.number;
  const std::string& text = line.text;
  size_t at = text.find(' ');
  column.name = text.substr(0, at);
  if (column.name.starts_with('-')) {
    column.onlyWritten = true;
    column.name.erase(0, 1);
  }
  if (const auto equals = column.name.find('='); equals != column.name.npos) {
    column.member = column.name.substr(equals + 1);
    column.name.resize(equals);
  }
  // With nothing behind the name the search gives npos; held to the size it leaves an empty kind,
  // where substr would throw for a start past the end.
  at = std::min(text.find_first_not_of(' ', at), text.size());
  const size_t from = at;
  // Blanks within brackets belong to the kind: "pick(a, b) note" is cut behind the closing
  // bracket.
  for (int depth = 0; at < text.size() && (depth > 0 || text[at] != ' '); ++at)
    depth += text[at] == '(' ? 1 : text[at] == ')' ? -1 : 0;
  std::string kind = text.substr(from, at - from);
  // An "=" counts only if no bracket closes behind it: "pick(a=1)" has no blank value,
  // "pick(a=1)=2" has "2".
  if (const auto equals = kind.rfind('='); equals != kind.npos && kind.find(')', equals) == kind.npos) {
    column.blank = kind.substr(equals + 1);
    kind.resize(equals);
  }
  column.kind = ReadKind(kind, kinds);
  // The storage that follows from the kind; an "as" below replaces it, and "as text" empties it
  // again, since empty storage means text.
  if (column.kind.name == "int") column.storage = "int";
  if (column.kind.name == "num") column.storage = "float";
  std::string rest(Trim(std::string_view(text).substr(at)));
  if (rest.starts_with("as ")) {
    const auto end = std::min(rest.find(' ', 3), rest.size());
    column.storage = rest.substr(3, end - 3);
    if (column.storage == "text") column.storage.clear();
    rest = Trim(std::string_view(rest).substr(end));
  }
  column.note = rest;
  if (double number; !column.blank.empty() && (column.kind.name == "int" || column.kind.name == "num") &&
                     !ReadNumber(column.blank, number))
    throw Fault("'" + column.blank + "' is no number");
  return column;
}

// The pointer leads into the vector of columns, so it holds only until a column is added.
const Column* Source::Find(std::string_view column) const {
  const auto found =
      std::find_if(columns.begin(), columns.end(), [&](const Column& each) { return each.name == column; });
  return found == columns.end() ? nullptr : &*found;
}

Common ReadCommon(const std::string& path, Problems& problems) {
  Common common;
  for (const Line& line : ReadLines(path, problems)) {
    const auto equals = line.text.find('=');
    // A law that is refused, as malformed or as a repeated name, falls through to the problem
    // below.
    if (line.text.starts_with("let ") && ReadLaw(line.text.substr(4), common.laws)) continue;
    if (line.text.starts_with("kind ") && equals != line.text.npos)
      common.kinds[std::string(Trim(std::string_view(line.text).substr(5, equals - 5)))] =
          Trim(std::string_view(line.text).substr(equals + 1));
    else
      problems.Add(path, line.number, "'" + line.text + "' can't be read");
  }
  return common;
}

Source ReadSource(const std::string& path, const Common& common, Problems& problems) {
  Source source;
  source.path = path;
  // In kHead an indented line has no meaning of its own and is read like any other heading line.
  enum { kHead, kColumns, kRules, kDefault, kRow } section = kHead;
  std::map<std::string, Cell> defaults;
  // Holds for the rows that follow until the next "edition" line; empty means all editions.
  std::string edition;
  std::vector<std::string> header;
  std::string loops;  // of the tables that follow

  const auto editionKnown = [&](const std::string& name) {
    return std::any_of(source.loads.begin(), source.loads.end(),
                       [&](const Load& load) { return load.edition == name; });
  };
  // Takes "cost" or "cost@hard", where "hard" must be the edition of a load already read. Tells
  // the problem itself, so callers only need to skip the cell.
  const auto columnKnown = [&](const Line& line, const std::string& key) {
    const auto parts = Split(key, '@');
    if (!source.Find(parts[0]))
      problems.Add(path, line.number, "there is no column '" + parts[0] + "'");
    else if (parts.size() > 1 && !editionKnown(parts[1]))
      problems.Add(path, line.number, "there is no edition '" + parts[1] + "'");
    else
      return true;
    return false;
  };

  for (const Line& line : ReadLines(path, problems)) {
    // ReadLines hands on no blank lines, so there is at least one word.
    const auto words = Words(line.text);
    const auto wrong = [&] { problems.Add(path, line.number, "'" + line.text + "' can't be read"); };
    if (line.indented && section == kColumns) {
      try {
        source.columns.push_back(ReadColumn(line, common.kinds));
      } catch (const Fault& fault) {
        problems.Add(path, line.number, "column " + words[0] + ": " + fault.what());
      }
    } else if (line.indented && section == kRules) {
      Rule rule;
      if (ReadRule(line, rule) && source.Find(rule.column))
        source.rules.push_back(rule);
      else
        wrong();
    } else if (line.indented && (section == kDefault || section == kRow)) {
      const auto equals = line.text.find('=');
      if (equals == line.text.npos) {
        wrong();
        continue;
      }
      const std::string key(Trim(std::string_view(line.text).substr(0, equals)));
      if (!columnKnown(line, key)) continue;
      auto& cells = section == kDefault ? defaults : source.blocks.back().cells;
      if (section == kRow && !Split(key, '@').empty() && cells[key].line >= source.blocks.back().line)
        problems.Add(path, line.number, "column " + key + " is given twice");
      cells[key] = {std::string(Trim(std::string_view(line.text).substr(equals + 1))), line.number};
    } else if (line.text.starts_with('[')) {
      section = kRow;
      Block block;
      const auto end = line.text.find(']');
      const std::string rest(end == line.text.npos ? "?"
                                                   : std::string(Trim(std::string_view(line.text).substr(end + 1))));
      if (!rest.empty() && !rest.starts_with("for ")) wrong();
      block.line = line.number;
      block.key = Trim(std::string_view(line.text).substr(1, end - 1));
      block.loops = rest.empty() ? "" : rest.substr(4);
      block.edition = edition;
      // A copy of the defaults as they stand now: a later "default" section leaves this row alone.
      block.cells = defaults;
      source.blocks.push_back(block);
      header.clear();
      loops.clear();
      continue;
    } else if (line.text.starts_with('|')) {
      // Ends the section of a row before, so that indented lines behind the table don't change its
      // cells.
      section = kHead;
      auto cells = Split(line.text, '|');
      // The outer bars leave empty pieces: "| a | b |" splits into four, of which "a" and "b"
      // remain. The last bar may be missing, but then an empty last cell is lost.
      cells.erase(cells.begin());
      if (!cells.empty() && Trim(cells.back()).empty()) cells.pop_back();
      for (auto& cell : cells) cell = std::string(Trim(cell));
      // Another heading may follow, for rows that give other columns.
      const bool heads = std::all_of(cells.begin(), cells.end(), [&](const std::string& cell) {
        return source.Find(Split(cell, '@')[0]) != nullptr;
      });
      // The first line of a table is its heading in any case, even if it names unknown columns;
      // these are told, and the rows below are still measured against it.
      if (header.empty() || heads) {
        header = cells;
        for (const auto& key : header) columnKnown(line, key);
        continue;
      }
      if (cells.size() != header.size()) {
        problems.Add(path, line.number,
                     "has " + std::to_string(cells.size()) + " cells, the heading " + std::to_string(header.size()));
        continue;
      }
      Block block;
      block.line = line.number;
      block.loops = loops;
      block.edition = edition;
      block.cells = defaults;
      // An empty cell replaces a default too; only columns that the heading leaves out keep
      // theirs. The id goes into the key and not among the cells.
      for (size_t i = 0; i < cells.size(); ++i) {
        if (header[i] == "id")
          block.key = cells[i];
        else
          block.cells[header[i]] = {cells[i], line.number};
      }
      source.blocks.push_back(block);
      continue;
    } else if (words[0] == "table" && words.size() > 1) {
      source.name = words[1];
      for (size_t i = 2; i < words.size(); ++i) {
        if (words[i] == "partner")
          source.partner = true;
        else if (words[i] == "plain")
          source.hasId = false;
        else
          wrong();
      }
    } else if (words[0] == "load" && (words.size() == 4 || words.size() == 5 || words.size() == 7)) {
      // "load 3 Items Items.json hard unless Test" is loaded in third order for the edition
      // "hard", with the flag "Test" and unless set. Six words would be a condition without its
      // flag and are refused.
      Load load;
      double order = 0;
      if (!ReadNumber(words[1], order)) wrong();
      load.order = int(order);
      load.list = words[2];
      load.file = words[3];
      if (words.size() > 4) load.edition = words[4];
      if (words.size() > 6) load.flag = words[6], load.unless = words[5] == "unless";
      source.loads.push_back(load);
    } else if (words[0] == "index" && words.size() == 4) {
      const auto columns = Split(words[2], '/');
      source.indexes.push_back({words[1], columns[0], columns.size() > 1 ? columns[1] : "", words[3]});
    } else if (words[0] == "named" && (words.size() == 2 || (words.size() > 3 && words[2] == "without"))) {
      // What is left out starts at the fourth word, behind "without"; the limit makes the list
      // empty if there are just two words.
      source.named.push_back({words[1], {words.begin() + std::min(words.size(), size_t(3)), words.end()}, line.number});
    } else if (words[0] == "columns" && words.size() == 1) {
      section = kColumns;
      // The id becomes the first column without being written, so "plain" in the "table" line must
      // come before this to prevent it.
      if (source.hasId && source.columns.empty()) source.columns.push_back({.name = "id", .line = line.number});
    } else if (words[0] == "rules" && words.size() == 1) {
      section = kRules;
    } else if (words[0] == "for" && words.size() > 1) {
      loops = Trim(std::string_view(line.text).substr(4));
      header.clear();
      continue;
    } else if (words[0] == "default" && words.size() == 1) {
      section = kDefault;
      defaults.clear();
    } else if (words[0] == "edition" && words.size() == 2 && (words[1] == "all" || editionKnown(words[1]))) {
      edition = words[1] == "all" ? "" : words[1];
    } else if (words[0] == "let" && ReadLaw(line.text.substr(4), source.laws)) {
    } else {
      // A "let" whose law was refused in the condition above ends here as well.
      wrong();
    }
    // Rows, headings and "for" avoid this by continue. A heading and its loops thus last over
    // several headings, but end at the first line of another sort.
    header.clear();
    loops.clear();
  }
  // A file without a "table" line is caught here too, as its name is still empty.
  if (source.name != std::filesystem::path(path).stem().string())
    problems.Add(path, 1, "the table is not named like its file");
  return source;
}

}  // namespace tables
