#pragma once

#include <cassert>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

namespace detail {

// Finds the position of a key in a list by its hash. Kept apart from OrderedMap so that it is compiled once.
class PositionIndex {
 public:
  static constexpr std::uint32_t kNone = ~0u;

  bool Active() const { return !slots_.empty(); }
  void Clear() { slots_.clear(); }
  // Room for so many positions; all have to be inserted anew.
  void Reset(std::size_t positions);
  bool Full(std::size_t positions) const { return positions * 2 > slots_.size(); }
  void Insert(std::size_t hash, std::uint32_t position);
  // The position is gone, and all behind it have moved one to the front.
  void Remove(std::size_t hash, std::uint32_t position);

  template <class Same>
  std::uint32_t Find(std::size_t hash, const Same& same) const {
    const std::uint32_t mixed = Mix(hash);
    for (std::size_t i = mixed & Mask(); slots_[i].position != kNone; i = (i + 1) & Mask()) {
      if (slots_[i].mixed == mixed && same(slots_[i].position)) return slots_[i].position;
    }
    return kNone;
  }

 private:
  struct Slot {
    std::uint32_t position = kNone, mixed = 0;
  };
  static std::uint32_t Mix(std::size_t hash) {
    return static_cast<std::uint32_t>((hash * 0x9E3779B97F4A7C15ull) >> 32);
  }
  std::size_t Mask() const { return slots_.size() - 1; }

  std::vector<Slot> slots_;
};

}  // namespace detail

// A map that is walked in the order in which its keys were added. Text keys are looked up by any text without a copy.
// Adding and removing move the entries: keep no pointer to a value across them. Removing costs a walk over the map.
template <class K, class V>
class OrderedMap {
 public:
  // A text is looked up as a string_view, everything else as it is.
  using Lookup = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;
  // The key must not be changed in place.
  using Entry = std::pair<K, V>;
  using key_type = K;
  using mapped_type = V;
  using value_type = Entry;
  using iterator = typename std::vector<Entry>::iterator;
  using const_iterator = typename std::vector<Entry>::const_iterator;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) Set(entry.first, entry.second);
  }

  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }
  std::size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  void clear() {
    entries_.clear();
    index_.Clear();
  }
  void reserve(std::size_t size) { entries_.reserve(size); }

  // Null when the key is missing.
  V* Find(const Lookup& key) {
    const std::uint32_t at = Position(key);
    return at == detail::PositionIndex::kNone ? nullptr : &entries_[at].second;
  }
  const V* Find(const Lookup& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Contains(const Lookup& key) const { return Position(key) != detail::PositionIndex::kNone; }
  V Get(const Lookup& key, V otherwise = V()) const {
    const V* value = Find(key);
    return value ? *value : std::move(otherwise);
  }
  // Adds an empty value for a missing key.
  V& operator[](const Lookup& key) {
    V* present = Find(key);
    return present ? *present : *TryAdd(K(key)).first;
  }
  // The value of the key, and whether it was added; a present value stays as it is.
  template <class... Args>
  std::pair<V*, bool> TryAdd(K key, Args&&... args) {
    if (V* present = Find(key)) return {present, false};
    entries_.emplace_back(std::piecewise_construct, std::forward_as_tuple(std::move(key)),
                          std::forward_as_tuple(std::forward<Args>(args)...));
    Added();
    return {&entries_.back().second, true};
  }
  V& Set(K key, V value) {
    const auto [at, added] = TryAdd(std::move(key));
    return *at = std::move(value);
  }
  bool Remove(const Lookup& key) {
    const std::uint32_t at = Position(key);
    if (at == detail::PositionIndex::kNone) return false;
    if (index_.Active()) index_.Remove(Hash(entries_[at].first), at);
    entries_.erase(entries_.begin() + at);
    return true;
  }

  friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.entries_ == b.entries_; }

 private:
  // Below this size a plain search is faster than any index.
  static constexpr std::size_t kPlain = 8;

  static std::size_t Hash(const Lookup& key) { return std::hash<Lookup>()(key); }

  std::uint32_t Position(const Lookup& key) const {
    if (index_.Active()) {
      return index_.Find(Hash(key), [&](std::uint32_t at) { return entries_[at].first == key; });
    }
    for (std::size_t i = 0; i < entries_.size(); ++i) {
      if (entries_[i].first == key) return static_cast<std::uint32_t>(i);
    }
    return detail::PositionIndex::kNone;
  }
  void Added() {
    if (entries_.size() <= kPlain && !index_.Active()) return;
    if (index_.Active() && !index_.Full(entries_.size())) {
      index_.Insert(Hash(entries_.back().first), static_cast<std::uint32_t>(entries_.size() - 1));
      return;
    }
    index_.Reset(entries_.size());
    for (std::size_t i = 0; i < entries_.size(); ++i) {
      index_.Insert(Hash(entries_[i].first), static_cast<std::uint32_t>(i));
    }
  }

  std::vector<Entry> entries_;
  detail::PositionIndex index_;
};

}  // namespace engine
