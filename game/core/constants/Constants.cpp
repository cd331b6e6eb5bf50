/*
 * Parses the text of a constant list into rows in one pass from left to right, then finds values
 * by linear search.
 */
#include "game/core/constants/Constants.h"

#include "engine/base/Text.h"

namespace StrConstants {

// The declaration reads: Name = "value", Other = "other value".
ConstantTable::ConstantTable(std::string_view declaration) {
  std::size_t at = 0;
  while (at < declaration.size()) {
    const std::size_t equals = declaration.find('=', at);
    Row row{std::string(engine::Trim(declaration.substr(at, equals - at))), {}};
    at = declaration.find('"', equals) + 1;
    for (; declaration[at] != '"'; ++at) {
      char letter = declaration[at];
      // A backslash takes the next character with it, so an escaped quote doesn't end the value.
      if (letter == '\\') letter = declaration[++at] == 'n' ? '\n' : declaration[at];
      row.value += letter;
    }
    rows_.push_back(std::move(row));
    // Starting at the closing quote skips commas inside the value; npos ends the loop.
    at = declaration.find(',', at);
    if (at != std::string_view::npos) ++at;
  }
}

const std::string* ConstantTable::Find(std::string_view name) const {
  for (const Row& row : rows_) {
    if (row.name == name) return &row.value;
  }
  return nullptr;
}

}  // namespace StrConstants
