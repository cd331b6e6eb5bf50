#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "game/battle/board/HexCoord.h"

namespace GameModule {

// The tiles of one batch of changes. A path is touched when it enters one of them; the sides around a changed tile need
// no list of their own, because nobody crosses them without entering it.
class HexChangeSet {
 public:
  void Clear() {
    hexes_.clear();
    filter_ = 0;
  }
  void Add(HexCoord hex) {
    if (Contains(hex)) return;
    hexes_.push_back(hex);
    filter_ |= Bit(hex);
  }
  bool Empty() const { return hexes_.empty(); }
  std::span<const HexCoord> Hexes() const { return hexes_; }

  bool Contains(HexCoord hex) const {
    return (filter_ & Bit(hex)) && std::find(hexes_.begin(), hexes_.end(), hex) != hexes_.end();
  }
  bool Touches(std::span<const HexCoord> path) const {
    return std::any_of(path.begin(), path.end(), [this](HexCoord hex) { return Contains(hex); });
  }

 private:
  static std::uint64_t Bit(HexCoord hex) { return 1ull << ((hex.q * 11 + hex.r) & 63); }

  std::vector<HexCoord> hexes_;
  // Most tiles of a path are told apart from the few changed ones by one bit.
  std::uint64_t filter_ = 0;
};

}  // namespace GameModule
