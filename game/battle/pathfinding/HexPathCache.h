#pragma once

#include "game/battle/pathfinding/HexChangeSet.h"
#include "game/battle/pathfinding/HexPathKey.h"

namespace GameModule {

// Remembers finished searches. A path that reaches its goal or a wall also answers for every tile it passes. Entries
// outlive changes of the graph, except those whose path a change touches; keys therefore carry graph version 0.
class HexPathCache {
 public:
  // Failed searches are forgotten this many seconds after they were last asked for.
  explicit HexPathCache(int capacity = 1024, float unreachableTtlSeconds = 0.5f);

  int ExactCount() const { return static_cast<int>(exact_.size()); }
  int SuffixCount() const { return static_cast<int>(suffixes_.size()); }

  // Fills the lists that are given; they are empty after a miss.
  bool TryCopy(const HexPathKey& key, HexPathSummary& summary, std::vector<HexCoord>* path,
               std::vector<int>* prefixCosts = nullptr);
  // One prefix cost for each tile of the path.
  void Store(const HexPathKey& key, const HexPathSummary& summary, std::span<const HexCoord> path,
             std::span<const int> prefixCosts);
  void RemoveAffectedPaths(const HexChangeSet& changes);
  void Clear();

 private:
  struct Entry {
    HexPathKey key;
    HexPathSummary summary;
    std::vector<HexCoord> hexes;
    std::vector<int> prefixCosts;
    std::int64_t lastAccessFrame = 0;
    double lastAccessTime = 0;
    bool used = false;
  };
  struct Slice {
    int entry, start;
  };

  void Touch(Entry& entry);
  void Remove(int entry);
  void RemoveOldest();

  // Freed entries keep their lists for the next path.
  std::vector<Entry> entries_;
  std::vector<int> free_;
  HexPathMap<int> exact_;
  HexPathMap<Slice> suffixes_;
  int capacity_;
  float unreachableTtlSeconds_;
};

}  // namespace GameModule
