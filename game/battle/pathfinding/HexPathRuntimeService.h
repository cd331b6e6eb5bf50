#pragma once

#include <memory>

#include "game/battle/pathfinding/HexChangeSet.h"
#include "game/battle/pathfinding/HexPathRebuildScheduler.h"
#include "game/battle/pathfinding/HexPathService.h"

namespace GameModule {

// The one front through which a battle uses the paths. It follows the board: changes are collected for a moment and
// applied together by the next reader. Queries answer false while the own movement is switched off by
// the test flag PerformanceImproveV1, which is asked at every call, or no board is known.
class HexPathRuntimeService {
 public:
  static HexPathRuntimeService& Instance();

  HexPathRuntimeService();
  ~HexPathRuntimeService();

  static bool IsEnabled();
  bool HasGraph() const { return board_ != nullptr; }

  // --- For the board
  // Reads all tiles. The board must stay until the next one comes or Clear is called.
  bool TryRebuildGraph(const HexPathBoard& board);
  void NotifyHexChanged(HexCoord hex);
  void NotifyWallChanged(HexWall wall);

  // --- For units
  // Status, cost and first wall. False also when the frame's searches are used up: ask again later.
  bool TryFindPathSummary(const HexPathRequest& request, HexPathSummary& summary);
  // A path as tiles and waypoints in the caller's lists. Equal requests of one frame share one search, whatever their
  // output options.
  bool TryFindPathAndFillWaypointsNoAlloc(const HexPathRequest& request, const HexPathOutputOptions& outputOptions,
                                          std::vector<engine::Vec3>& waypoints, HexPathSummary& summary,
                                          std::vector<HexCoord>* pathHexes = nullptr);
  // Whole answers, with the costs along the path and the waypoints that the request wants. The second one searches
  // afresh and keeps nothing; the third fills the caller's list by other output options, and keeps its search if asked.
  bool TryFindPath(const HexPathRequest& request, HexPathResult& result);
  bool TryFindPathUncached(const HexPathRequest& request, HexPathResult& result);
  bool TryFindPathAndFillWaypoints(HexPathRequest request, const HexPathOutputOptions& outputOptions,
                                   std::vector<engine::Vec3>& waypoints, HexPathResult& result,
                                   bool storeCache = false);
  // The coordinate of the tile at a position, or of the nearest one; false without tiles.
  bool TryResolveHex(engine::Vec3 position, HexCoord& hex);
  // As the wall stands now, not as the graph last saw it.
  bool IsWallStillEnemy(HexWall wall, HexMoveCamp attackerCamp) const;

  // --- For the unit passes: before and after each of them.
  void BeginPathRebuildSchedulingFrame();
  void ProcessQueuedPathRebuilds();

  // --- For movers
  const HexPathService& Service();
  int GraphVersion() { return Service().Graph().GraphVersion(); }
  // Rises with every batch of changes. A path made at that version or later is good for it.
  int ChangeSetVersion();
  bool IsPathAffectedByLatestChanges(std::span<const HexCoord> path, int knownChangeSetVersion);
  // For a wall that was found fallen before its change was applied.
  void NotifyWallChangedImmediate(HexWall wall);
  HexPathRebuildScheduler& RebuildScheduler() { return scheduler_; }
  void ClearPathCache();

  // Forgets the board, too.
  void Clear();

 private:
  struct FrameAnswers;

  bool IsReady() const { return HasGraph() && IsEnabled(); }
  bool TryFindPath(const HexPathRequest& request, HexPathResult& result, HexPathService::Caching caching);
  void ScheduleFlush();
  void FlushPendingChanges();
  void DropPendingChanges();

  const HexPathBoard* board_ = nullptr;
  HexMoveCostProfile costProfile_;
  HexPathService service_{costProfile_};
  HexPathRebuildScheduler scheduler_;

  HexChangeSet dirtyHexes_, dirtyWallHexes_;
  double firstPendingTime_ = 0, flushTime_ = 0;
  HexChangeSet latestChanges_;
  int changeSetVersion_ = 0;

  std::unique_ptr<FrameAnswers> answers_;
};

}  // namespace GameModule
