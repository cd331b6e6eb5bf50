/*
 * Implements the untyped key map behind the row indexes, for text and integer keys. Begin comes
 * first: it drops earlier rows and sets the table name that the exceptions quote. Text keys are
 * held as views and rows as bare pointers, so the rows must outlive every look-up.
 */
#include "game/data/tables/RowList.h"

#include <stdexcept>

namespace DataModule::detail {

namespace {

bool IsBlank(std::string_view key) {
  return key.find_first_not_of(" \t") == key.npos;
}
bool IsBlank(int) {
  return false;
}
std::string Quoted(std::string_view key) {
  return "'" + std::string(key) + "'";
}
std::string Quoted(int key) {
  return std::to_string(key);
}

}  // namespace

template <class Key>
const void* RowMap<Key>::Get(Key key) const {
  if (const void* row = Find(key)) return row;
  throw std::out_of_range(std::string(table_) + " has no row " + Quoted(key));
}

template <class Key>
void RowMap<Key>::Begin(const char* table, std::size_t size) {
  table_ = table;
  rows_.clear();
  made_.clear();
  rows_.reserve(size);
}

template <class Key>
void RowMap<Key>::AddNew(Key key, const void* row) {
  if (IsBlank(key)) throw std::invalid_argument(std::string(table_) + " has a row without a key");
  if (!rows_.emplace(key, row).second) {
    // emplace has kept the first row under the key. It goes too, so after the exception the key
    // finds neither of the two rows.
    rows_.erase(key);
    throw std::invalid_argument(std::string(table_) + " has a key twice");
  }
}

template <class Key>
void RowMap<Key>::AddFirst(Key key, const void* row) {
  if (!IsBlank(key)) rows_.emplace(key, row);
}

template <class Key>
void RowMap<Key>::AddLast(Key key, const void* row) {
  // For a repeated key only the pointer changes. The stored view still points into the first row's
  // text.
  if (!IsBlank(key)) rows_[key] = row;
}

template class RowMap<std::string_view>;
template class RowMap<int>;

void FailForRow(std::size_t index, std::size_t size) {
  throw std::out_of_range("row " + std::to_string(index) + " of " + std::to_string(size));
}

}  // namespace DataModule::detail
