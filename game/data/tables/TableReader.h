// How the text of a packed table becomes rows. Used by the generated readers.
#pragma once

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
  // False if the value is of another type than the column.
  bool (*set)(void* row, const engine::JsonNode& value);
};

// Specialised for every row class by the generated code.
template <class Row>
std::span<const TableColumn> ColumnsOf();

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

template <class Row, auto Member>
bool SetCell(void* row, const engine::JsonNode& value) {
  return ReadCell(static_cast<Row*>(row)->*Member, value);
}

// A JSON array of rows. Throws std::runtime_error with the row and column at fault.
void ReadRows(const engine::JsonNode& list, std::span<const TableColumn> columns, void* (*add)(void* rows), void* rows);

template <class Row>
std::vector<Row> ReadRows(const engine::JsonNode& list) {
  std::vector<Row> rows;
  rows.reserve(list.size);
  ReadRows(
      list, ColumnsOf<Row>(), [](void* into) -> void* { return &static_cast<std::vector<Row>*>(into)->emplace_back(); },
      &rows);
  return rows;
}

// The rows of plain JSON text. Throws std::runtime_error.
template <class Row>
std::vector<Row> ReadRowsFromText(std::string_view json) {
  engine::JsonTape tape;
  if (const auto parsed = tape.Parse(json); !parsed) throw std::runtime_error(parsed.Error());
  return ReadRows<Row>(tape.Root());
}

// The text of a table as it is shipped: Base64 of gzip of UTF-8. Throws std::runtime_error.
std::string UnpackTable(std::string_view packed);

void LogUnreadable(const char* row, const std::string& json);

// Decodes the text of one table's asset. A failure is logged and raised.
template <class Row>
std::vector<Row> GlobalStringToConfig(const char* row, std::string_view packed) {
  const std::string json = UnpackTable(packed);
  try {
    return ReadRowsFromText<Row>(json);
  } catch (...) {
    LogUnreadable(row, json);
    throw;
  }
}

// The key of an integer dictionary: 0 for what is no whole number.
inline int KeyNumber(std::string_view text) {
  return engine::ParseInt(text).value_or(0);
}
// The first of the two that is not blank.
inline std::string_view KeyOr(std::string_view key, std::string_view fallback) {
  return key.find_first_not_of(" \t") == key.npos ? fallback : key;
}

}  // namespace DataModule
