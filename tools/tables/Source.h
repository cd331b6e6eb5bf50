#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/tables/Kind.h"
#include "tools/tables/Problems.h"

namespace tables {

struct Column {
  std::string name;
  std::string member;   // what an effect calls the cell, if not by its name
  std::string storage;  // the C++ type if it isn't text
  std::string blank;    // what a blank cell means, if it isn't 0, false or nothing
  std::string note;
  Kind kind;
  int line = 0;
  bool onlyWritten = false;  // for people and laws; not packed
};

// One packed file of a table. Tables of several editions are loaded as one of them, which a test flag picks, or each
// into a list of its own.
struct Load {
  int order = 0;
  std::string list, file, edition, flag;
  bool unless = false;
};

struct Index {
  std::string name, column, fallback, rule;
};

// What must hold for each unfolded row, as an expression; else the cell of its column is wrong in the way that the
// note tells.
struct Rule {
  std::string column, condition, note;
  int line = 0;
};

// A list of ids in the program's code, each of which needs a row, but for some.
struct Named {
  std::string list;
  std::vector<std::string> without;
  int line = 0;
};

struct Cell {
  std::string text;
  int line = 0;
};

struct Law {
  std::string parameters, body;
};

// A row as it is written: a law may unfold it into many.
struct Block {
  int line = 0;
  std::string key, loops, edition;
  std::map<std::string, Cell> cells;  // by column, or column@edition
};

// One file under content/tables: a row class with its columns, and its rows.
struct Source {
  std::string path, name;
  bool hasId = true;
  bool partner = false;  // a hand-written class adds to the columns
  std::vector<Column> columns;
  std::vector<Load> loads;
  std::vector<Index> indexes;
  std::vector<Named> named;
  std::vector<Rule> rules;
  std::map<std::string, Law, std::less<>> laws;
  std::vector<Block> blocks;

  const Column* Find(std::string_view column) const;
};

// Laws and kinds that all tables share: "Common.txt".
struct Common {
  std::map<std::string, Law, std::less<>> laws;
  KindNames kinds;
};

// A line without its comment; one that ends in "\\" goes on in the next one.
struct Line {
  int number;
  bool indented;
  std::string text;
};

std::vector<Line> ReadLines(const std::string& path, Problems& problems);
// "name[=member] KIND[=blank] [as TYPE] note". Throws Fault.
Column ReadColumn(const Line& line, const KindNames& kinds);
Common ReadCommon(const std::string& path, Problems& problems);
Source ReadSource(const std::string& path, const Common& common, Problems& problems);

}  // namespace tables
