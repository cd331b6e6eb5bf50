// How the text of a packed table becomes rows. Used by the generated readers.
#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Number.h"
#include "engine/json/JsonTape.h"

namespace DataModule {

struct TableColumn {
  std::string_view name;
  // Of the cell in its row.
  std::size_t offset;
  // False if the value is of another type than the column.
  bool (*read)(void* cell, const engine::JsonNode& value);
};

// What reading has to know of a row class. Tables of constants, so that none of the many classes has a reader of its
// own to be compiled.
struct RowClass {
  const char* name;
  std::span<const TableColumn> columns;
  // Of one row, in bytes.
  std::size_t size;
  // Makes a std::vector of the class hold so many empty rows and gives the first.
  void* (*make)(void* rows, std::size_t count);
};

// Specialised for every row class by the generated code.
template <class Row>
const RowClass& RowClassOf();

template <class Row>
void* MakeRows(void* rows, std::size_t count) {
  auto& list = *static_cast<std::vector<Row>*>(rows);
  list = std::vector<Row>(count);
  return list.data();
}

bool ReadCell(std::string& cell, const engine::JsonNode& value);
bool ReadCell(std::vector<std::string>& cell, const engine::JsonNode& value);
bool ReadCell(int& cell, const engine::JsonNode& value);
bool ReadCell(float& cell, const engine::JsonNode& value);
bool ReadCell(double& cell, const engine::JsonNode& value);
bool ReadCell(bool& cell, const engine::JsonNode& value);
template <class Enum>
requires std::is_enum_v<Enum>
bool ReadCell(Enum& cell, const engine::JsonNode& value) {
  int number = 0;
  if (!ReadCell(number, value)) return false;
  cell = static_cast<Enum>(number);
  return true;
}

template <class Cell>
bool ReadAs(void* cell, const engine::JsonNode& value) {
  return ReadCell(*static_cast<Cell*>(cell), value);
}
#define TABLE_COLUMN(Row, column) \
  { #column, offsetof(Row, column), &ReadAs < decltype(Row::column)> }

// Fills a std::vector of the class with the rows of plain JSON text. Throws std::runtime_error with the row and column
// at fault.
void ReadRows(const RowClass& type, std::string_view json, void* rows);
// The same from the text of one table's asset. A failure is logged and raised.
void UnpackRows(const RowClass& type, std::string_view packed, void* rows);

template <class Row>
std::vector<Row> ReadRowsFromText(std::string_view json) {
  std::vector<Row> rows;
  ReadRows(RowClassOf<Row>(), json, &rows);
  return rows;
}
template <class Row>
std::vector<Row> GlobalStringToConfig(std::string_view packed) {
  std::vector<Row> rows;
  UnpackRows(RowClassOf<Row>(), packed, &rows);
  return rows;
}

// The text of a table as it is shipped: Base64 of gzip of UTF-8. Throws std::runtime_error.
std::string UnpackTable(std::string_view packed);

// The key of an integer dictionary: 0 for what is no whole number.
inline int KeyNumber(std::string_view text) {
  return engine::ParseInt(text).value_or(0);
}
// The first of the two that is not blank.
inline std::string_view KeyOr(std::string_view key, std::string_view fallback) {
  return key.find_first_not_of(" \t") == key.npos ? fallback : key;
}

}  // namespace DataModule
