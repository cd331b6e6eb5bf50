#pragma once

#include <compare>
#include <functional>
#include <string>
#include <utility>

namespace engine {

// An identifier that mixes with no other kind: using CardId = Id<struct CardTag>; using TileId = Id<struct TileTag,
// int>; Stored in records like the plain value.
template <class Tag, class V = std::string>
class Id {
 public:
  using StoredAs = V;

  Id() = default;
  explicit Id(V value) : value_(std::move(value)) {}

  const V& Value() const { return value_; }
  // Whether it names anything.
  explicit operator bool() const { return value_ != V(); }
  friend bool operator==(const Id&, const Id&) = default;
  friend auto operator<=>(const Id&, const Id&) = default;

 private:
  V value_{};
};

}  // namespace engine

template <class Tag, class V>
struct std::hash<engine::Id<Tag, V>> {
  std::size_t operator()(const engine::Id<Tag, V>& id) const { return std::hash<V>()(id.Value()); }
};
