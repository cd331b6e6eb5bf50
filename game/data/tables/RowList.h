// The containers of the tables' rows. Everything includes them for dozens of row classes, so a class costs no more than
// pointers of its own: what is done with keys is compiled once, and rows need not be known before they are used.
#pragma once

#include <cstddef>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

namespace DataModule {

namespace detail {

// Rows of any class by their keys, which point into the rows.
template <class Key>
class RowMap {
 public:
  const void* Find(Key key) const {
    const auto found = rows_.find(key);
    return found == rows_.end() ? nullptr : found->second;
  }
  const void* Get(Key key) const;
  std::size_t size() const { return rows_.size(); }

  void Begin(const char* table, std::size_t size);
  void AddNew(Key key, const void* row);
  void AddFirst(Key key, const void* row);
  void AddLast(Key key, const void* row);
  // For a key that stands in no row.
  std::string_view Keep(std::string&& made) { return made_.emplace_back(std::move(made)); }

 private:
  const char* table_ = "";
  std::unordered_map<Key, const void*> rows_;
  std::deque<std::string> made_;
};
extern template class RowMap<std::string_view>;
extern template class RowMap<int>;

[[noreturn]] void FailForRow(std::size_t index, std::size_t size);

}  // namespace detail

// Rows by a key, in the order in which the keys came. A look-up allocates nothing.
template <class Row, class Key = std::string>
class RowIndex {
 public:
  using Asked = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

  // The row, or none.
  const Row* Find(Asked key) const { return static_cast<const Row*>(rows_.Find(key)); }
  // Fails when there is no such row.
  const Row& Get(Asked key) const { return *static_cast<const Row*>(rows_.Get(key)); }
  bool Contains(Asked key) const { return rows_.Find(key) != nullptr; }
  std::size_t size() const { return rows_.size(); }

  void Begin(const char* table, std::size_t size) { rows_.Begin(table, size); }
  // Keys point into their rows. The three differ in what a key that is there already, or a blank one, does: it fails,
  // it changes nothing, or the later row takes the place.
  void AddNew(Asked key, const Row& row) { rows_.AddNew(key, &row); }
  void AddFirst(Asked key, const Row& row) { rows_.AddFirst(key, &row); }
  // For a key that is made of several columns and stands in no row.
  void AddFirst(std::string&& key, const Row& row) requires std::is_same_v<Key, std::string> {
    rows_.AddFirst(rows_.Keep(std::move(key)), &row);
  }
  void AddLast(Asked key, const Row& row) { rows_.AddLast(key, &row); }

 private:
  detail::RowMap<Asked> rows_;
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
  std::size_t size() const { return groups_.size(); }

  void Begin(const char*, std::size_t) { groups_.clear(); }
  void Add(std::string_view key, const Row& row) {
    if (key.find_first_not_of(" \t") != key.npos) groups_[key].push_back(&row);
  }

 private:
  std::unordered_map<std::string_view, std::vector<const Row*>> groups_;
};

// The rows of one table in file order. They stay where they are for the whole run, so pointers to them may be kept.
template <class Row>
class RowList {
 public:
  RowList() = default;
  RowList(const RowList&) = delete;
  RowList& operator=(const RowList&) = delete;

  const Row* begin() const { return rows_; }
  const Row* end() const { return rows_ + size_; }
  std::size_t size() const { return size_; }
  bool empty() const { return size_ == 0; }
  const Row& operator[](std::size_t index) const { return rows_[index]; }
  const Row& at(std::size_t index) const {
    if (index >= size_) detail::FailForRow(index, size_);
    return rows_[index];
  }
  const Row& back() const { return rows_[size_ - 1]; }
  // False until the table has been read; an empty table counts as read.
  bool IsLoaded() const { return held_ != nullptr; }

  // The first row with this id: none when it is missing, or a failure.
  const Row* Find(std::string_view id) const { return ids_.Find(id); }
  const Row& Get(std::string_view id) const { return ids_.Get(id); }

  void Fill(const char* table, std::vector<Row> rows) {
    const auto* held = new std::vector<Row>(std::move(rows));
    held_ = {held, [](const void* list) { delete static_cast<const std::vector<Row>*>(list); }};
    rows_ = held->data();
    size_ = held->size();
    ids_.Begin(table, size_);
    if constexpr (requires(const Row& row) { row.id; })
      for (const Row& row : *held) ids_.AddFirst(row.id, row);
  }

 private:
  const Row* rows_ = nullptr;
  std::size_t size_ = 0;
  RowIndex<Row> ids_;
  std::unique_ptr<const void, void (*)(const void*)> held_{nullptr, nullptr};
};

}  // namespace DataModule
