/*
 * Turns the packed text of a table into rows without knowing their class. UnpackRows undoes Base64
 * and gzip, then ReadRows lets the RowClass build the vector and writes each value at its column's
 * byte offset through the column's read function. Columns that a row leaves out keep their
 * defaults, and names without a column are passed over. The first value of a wrong kind ends the
 * reading with an exception, when earlier rows are already filled.
 */
#include "game/data/tables/TableReader.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"

namespace DataModule {

using engine::JsonNode;

// Null counts as read and leaves the cell at its default. Numbers and truth values are refused,
// not converted.
bool ReadCell(std::string& cell, const JsonNode& value) {
  if (value.kind != JsonNode::Text) return value.kind == JsonNode::Null;
  cell.assign(value.text, value.size);
  return true;
}

// Elements are appended as they are read, so a refused one leaves the list partly filled. A null
// element becomes an empty text.
bool ReadCell(std::vector<std::string>& cell, const JsonNode& value) {
  if (value.kind != JsonNode::List) return value.kind == JsonNode::Null;
  const JsonNode* node = value.First();
  for (std::uint32_t i = 0; i < value.size; ++i, node = node->Next())
    if (!ReadCell(cell.emplace_back(), *node)) return false;
  return true;
}

// Unlike for texts and lists, null is refused here. A number that can't be parsed as an int leaves
// the cell unchanged.
bool ReadCell(int& cell, const JsonNode& value) {
  if (value.kind != JsonNode::Number) return false;
  const auto number = engine::ParseInt(value.AsText());
  if (number) cell = *number;
  return number.has_value();
}

bool ReadCell(double& cell, const JsonNode& value) {
  if (value.kind != JsonNode::Number) return false;
  const auto number = engine::ParseDouble(value.AsText());
  if (number) cell = *number;
  return number.has_value();
}

bool ReadCell(float& cell, const JsonNode& value) {
  double number = 0;
  if (!ReadCell(number, value)) return false;
  cell = static_cast<float>(number);
  return true;
}

bool ReadCell(bool& cell, const JsonNode& value) {
  cell = value.kind == JsonNode::True;
  return cell || value.kind == JsonNode::False;
}

void ReadRows(const RowClass& type, std::string_view json, void* rows) {
  engine::JsonTape tape;
  if (const auto parsed = tape.Parse(json); !parsed) throw std::runtime_error(parsed.Error());
  const JsonNode& list = tape.Root();
  if (list.kind != JsonNode::List) throw std::runtime_error("The table is no list of rows.");
  auto* row = static_cast<char*>(type.make(rows, list.size));
  const JsonNode* node = list.First();
  // Rows are stepped through by their size in bytes, as their class is unknown here. type.size
  // must therefore be the exact size of the class that make has built.
  for (std::uint32_t i = 0; i < list.size; ++i, node = node->Next(), row += type.size) {
    const auto fail = [&](const std::string& what) {
      throw std::runtime_error("Row " + std::to_string(i + 1) + " of the table " + what + ".");
    };
    if (node->kind != JsonNode::Object) fail("is no object");
    // Rows name their columns in the table's order, so the next one is nearly always right behind the last.
    std::size_t at = 0;
    // Names and values alternate as siblings: the node after a name is its value, and the one
    // after the value is the next name.
    const JsonNode* name = node->First();
    for (std::uint32_t member = 0; member < node->size; ++member) {
      const JsonNode* value = name->Next();
      // Tries each column at most once, starting behind the last match and wrapping round. With
      // columns a, b, c and a row that names a and c, c is found on the second try, after b. A
      // name without a column takes a full round and leaves at where it was.
      for (std::size_t tried = 0; tried < type.columns.size(); ++tried, ++at) {
        if (at >= type.columns.size()) at = 0;
        const TableColumn& column = type.columns[at];
        if (column.name != name->AsText()) continue;
        if (!column.read(row + column.offset, *value)) {
          fail("has a value of the wrong kind in " + std::string(column.name));
        }
        // The break skips the loop's own increment, so the step to the next column is made here.
        ++at;
        break;
      }
      name = value->Next();
    }
  }
}

void UnpackRows(const RowClass& type, std::string_view packed, void* rows) {
  // Stands outside the try because the log entry quotes the JSON text, which exists only once
  // unpacking has succeeded.
  const std::string json = UnpackTable(packed);
  try {
    ReadRows(type, json, rows);
  } catch (...) {
    engine::Log::Error(engine::Format("GlobalStringToConfig Fail => T = {0} jsonStr = {1}",
                                      std::string("DataModule.") + type.name, json));
    throw;
  }
}

std::string UnpackTable(std::string_view packed) {
  if (packed.empty()) throw std::runtime_error("The table is empty.");
  const auto bytes = engine::FromBase64(packed);
  if (!bytes) throw std::runtime_error("The table is not in Base64.");
  auto json = engine::Gunzip(*bytes);
  if (!json) throw std::runtime_error("The table can't be unpacked.");
  return *std::move(json);
}

}  // namespace DataModule
