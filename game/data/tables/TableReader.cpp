#include "game/data/tables/TableReader.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"

namespace DataModule {

using engine::JsonNode;

bool ReadCell(std::string& cell, const JsonNode& value) {
  if (value.kind != JsonNode::Text) return value.kind == JsonNode::Null;
  cell.assign(value.text, value.size);
  return true;
}

bool ReadCell(std::vector<std::string>& cell, const JsonNode& value) {
  if (value.kind != JsonNode::List) return value.kind == JsonNode::Null;
  const JsonNode* node = value.First();
  for (std::uint32_t i = 0; i < value.size; ++i, node = node->Next())
    if (!ReadCell(cell.emplace_back(), *node)) return false;
  return true;
}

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

void ReadRows(const JsonNode& list, std::span<const TableColumn> columns, void* (*add)(void* rows), void* rows) {
  if (list.kind != JsonNode::List) throw std::runtime_error("The table is no list of rows.");
  const JsonNode* node = list.First();
  for (std::uint32_t i = 0; i < list.size; ++i, node = node->Next()) {
    const auto fail = [&](const std::string& what) {
      throw std::runtime_error("Row " + std::to_string(i + 1) + " of the table " + what + ".");
    };
    if (node->kind != JsonNode::Object) fail("is no object");
    void* row = add(rows);
    // Rows name their columns in the table's order, so the next one is nearly always right behind the last.
    std::size_t column = 0;
    const JsonNode* name = node->First();
    for (std::uint32_t member = 0; member < node->size; ++member) {
      const JsonNode* value = name->Next();
      for (std::size_t tried = 0; tried < columns.size(); ++tried, ++column) {
        if (column >= columns.size()) column = 0;
        if (columns[column].name != name->AsText()) continue;
        if (!columns[column].set(row, *value)) fail("has a value of the wrong kind in " + std::string(name->AsText()));
        ++column;
        break;
      }
      name = value->Next();
    }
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

void LogUnreadable(const char* row, const std::string& json) {
  engine::Log::Error(
      engine::Format("GlobalStringToConfig Fail => T = {0} jsonStr = {1}", std::string("DataModule.") + row, json));
}

}  // namespace DataModule
