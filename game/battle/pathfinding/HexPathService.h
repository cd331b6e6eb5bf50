#pragma once

#include <memory>

#include "game/battle/pathfinding/HexPathfinder.h"

namespace GameModule {

class HexChangeSet;

// Answers path requests from what is known already, from a field that many share, or from a fresh search; tells graph
// and caches of changes on the board. Used on the main thread only, one query at a time.
class HexPathService {
 public:
  explicit HexPathService(const HexMoveCostProfile& profile, int cacheCapacity = 1024);
  ~HexPathService();

  const HexPathGraph& Graph() const { return graph_; }
  const HexMoveCostProfile& CostProfile() const { return costs_.Profile(); }
  int ExactCacheCount() const;
  int SuffixCacheCount() const;
  int FlowFieldCacheCount() const;
  int FlowFieldNodeCount() const;

  // For units on their way: from the cache; without a search limit also from the flow field of a goal that is asked for
  // often; else searched. The list is empty after a failure.
  HexPathSummary FindMovePath(const HexPathRequest& request, std::vector<HexCoord>& path);
  // Searches afresh and answers without the path.
  HexPathSummary FindSummary(HexPathRequest request);
  enum class Caching { None, Read, ReadAndStore };
  // With the costs along the path and the waypoints that the request wants; never from a flow field.
  void FindPath(const HexPathRequest& request, HexPathResult& result, Caching caching = Caching::ReadAndStore);

  // Reads all tiles anew and forgets every path.
  void RebuildGraph(const HexPathBoard& board);
  // Reads the reported tiles anew, then the tiles whose walls were reported; forgets the paths that touch the changes.
  void NotifyChanges(const HexPathBoard& board, std::span<const HexCoord> hexes, std::span<const HexCoord> wallHexes,
                     const HexChangeSet& changes);
  void ClearPathCache();
  void Clear();

 private:
  struct Caches;

  void FindPathWithCosts(const HexPathRequest& request, HexPathResult& result, Caching caching);
  bool TryFlowField(const HexPathRequest& request, std::vector<HexCoord>& path, HexPathSummary& summary);
  bool MayStoreThisFrame();
  void ReturnFlowFields();

  HexPathGraph graph_;
  HexMoveCostEvaluator costs_;
  HexPathfinder pathfinder_;
  std::unique_ptr<Caches> caches_;
};

}  // namespace GameModule
