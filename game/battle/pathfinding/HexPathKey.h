#pragma once

#include <tsl/robin_map.h>

#include "game/battle/pathfinding/HexPathRequest.h"

namespace GameModule {

// What an answer depends on. Each cache fills in what matters to it and leaves the rest at 0.
struct HexPathKey {
  HexCoord Start, End;
  std::int32_t GraphVersion = 0, CostProfileVersion = 0;
  std::int32_t MaxSearchNodeCount = 0;
  // The camp and the search options that shape the answer, a bit each.
  std::uint32_t Flags = 0;

  HexPathKey() = default;
  HexPathKey(const HexPathRequest& request, int graphVersion, int costProfileVersion)
      : Start(request.Start),
        End(request.End),
        GraphVersion(graphVersion),
        CostProfileVersion(costProfileVersion),
        MaxSearchNodeCount(request.SearchOptions.maxSearchNodeCount),
        Flags((request.MoveCamp == HexMoveCamp::Enemy) | request.SearchOptions.allowPartialPath << 1 |
              request.SearchOptions.returnBlockedByWall << 2 | request.SearchOptions.requireWallBlockInfo << 3) {}

  HexPathKey From(HexCoord start) const {
    HexPathKey key = *this;
    key.Start = start;
    return key;
  }
  bool operator==(const HexPathKey&) const = default;

  struct Hash {
    std::size_t operator()(const HexPathKey& key) const noexcept {
      const auto pair = [](std::int32_t a, std::int32_t b) {
        return static_cast<std::uint64_t>(static_cast<std::uint32_t>(a)) << 32 | static_cast<std::uint32_t>(b);
      };
      constexpr std::uint64_t mix = 0x9E3779B97F4A7C15ull;
      std::uint64_t hash = pair(key.Start.q, key.Start.r) * mix;
      hash = (hash ^ hash >> 32 ^ pair(key.End.q, key.End.r)) * mix;
      hash = (hash ^ hash >> 32 ^ pair(key.GraphVersion, key.MaxSearchNodeCount)) * mix;
      hash = (hash ^ hash >> 32 ^ pair(key.CostProfileVersion, static_cast<std::int32_t>(key.Flags))) * mix;
      return hash ^ hash >> 32;
    }
  };
};

// Keeps its storage when entries go, so that a steady battle allocates nothing.
template <class Value>
using HexPathMap = tsl::robin_map<HexPathKey, Value, HexPathKey::Hash>;

}  // namespace GameModule
