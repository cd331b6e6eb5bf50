#pragma once

#include <cstddef>
#include <deque>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

namespace DataModule {

// Rows by a key, in the order in which the keys came. A look-up allocates nothing.
template <class Row, class Key = std::string>
class RowIndex {
 public:
  using Asked = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

  // The row, or none.
  const Row* Find(Asked key) const {
    const auto found = rows_.find(key);
    return found == rows_.end() ? nullptr : found->second;
  }
  // Fails when there is no such row.
  const Row& Get(Asked key) const {
    if (const Row* row = Find(key)) return *row;
    if constexpr (std::is_same_v<Key, std::string>)
      throw std::out_of_range(std::string(table_) + " has no row '" + std::string(key) + "'");
    else
      throw std::out_of_range(std::string(table_) + " has no row " + std::to_string(key));
  }
  bool Contains(Asked key) const { return rows_.count(key) > 0; }
  std::size_t size() const { return rows_.size(); }

  void Begin(const char* table, std::size_t size) {
    table_ = table;
    rows_.clear();
    made_.clear();
    rows_.reserve(size);
  }
  // Keys point into their rows. The three differ in what a key that is there already, or a blank one, does: it fails,
  // it changes nothing, or the later row takes the place.
  void AddNew(Asked key, const Row& row) {
    if (IsBlank(key)) throw std::invalid_argument(std::string(table_) + " has a row without a key");
    if (!rows_.emplace(key, &row).second) {
      rows_.erase(key);
      throw std::invalid_argument(std::string(table_) + " has a key twice");
    }
  }
  void AddFirst(Asked key, const Row& row) {
    if (!IsBlank(key)) rows_.emplace(key, &row);
  }
  // For a key that is made of several columns and stands in no row.
  void AddFirst(std::string&& key, const Row& row) requires std::is_same_v<Key, std::string> {
    AddFirst(std::string_view(made_.emplace_back(std::move(key))), row);
  }
  void AddLast(Asked key, const Row& row) {
    if (!IsBlank(key)) rows_[key] = &row;
  }

 private:
  static bool IsBlank(Asked key) {
    if constexpr (std::is_same_v<Key, std::string>) return key.find_first_not_of(" \t") == key.npos;
    return false;
  }

  const char* table_ = "";
  std::unordered_map<Asked, const Row*> rows_;
  std::deque<std::string> made_;
};

// All rows that share a key, in file order.
template <class Row>
class RowGroups {
 public:
  // Empty when there is none.
  const std::vector<const Row*>& Find(std::string_view key) const {
    static const std::vector<const Row*> none;
    const auto found = groups_.find(key);
    return found == groups_.end() ? none : found->second;
  }
  const std::vector<const Row*>& Get(std::string_view key) const {
    const auto& group = Find(key);
    if (group.empty()) throw std::out_of_range(std::string(table_) + " has no group '" + std::string(key) + "'");
    return group;
  }
  std::size_t size() const { return groups_.size(); }

  void Begin(const char* table, std::size_t) {
    table_ = table;
    groups_.clear();
  }
  void Add(std::string_view key, const Row& row) {
    if (key.find_first_not_of(" \t") != key.npos) groups_[key].push_back(&row);
  }

 private:
  const char* table_ = "";
  std::unordered_map<std::string_view, std::vector<const Row*>> groups_;
};

// The rows of one table in file order. They stay where they are for the whole run, so pointers to them may be kept.
template <class Row>
class RowList {
 public:
  RowList() = default;
  RowList(const RowList&) = delete;
  RowList& operator=(const RowList&) = delete;

  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }
  std::size_t size() const { return rows_.size(); }
  bool empty() const { return rows_.empty(); }
  const Row& operator[](std::size_t index) const { return rows_[index]; }
  const Row& at(std::size_t index) const { return rows_.at(index); }
  const Row& back() const { return rows_.back(); }
  // False until the table has been read; an empty table counts as read.
  bool IsLoaded() const { return loaded_; }

  // The first row with this id: none when it is missing, or a failure.
  const Row* Find(std::string_view id) const { return ids_.Find(id); }
  const Row& Get(std::string_view id) const { return ids_.Get(id); }

  void Fill(const char* table, std::vector<Row> rows) {
    rows_ = std::move(rows);
    loaded_ = true;
    ids_.Begin(table, rows_.size());
    if constexpr (requires(const Row& row) { row.id; })
      for (const Row& row : rows_) ids_.AddFirst(row.id, row);
  }

 private:
  std::vector<Row> rows_;
  RowIndex<Row> ids_;
  bool loaded_ = false;
};

}  // namespace DataModule
