/*
 * Collects the board's changes, applies them to the graph in batches and answers path queries from
 * it. No timer applies a batch: the path queries first flush what is due, and until then they work
 * on the graph as it was. Summaries and move paths share answers within a frame through
 * FrameAnswers, while whole results come straight from the path service. TryRebuildGraph must have
 * succeeded before a path can be found, and a rebuild, a batch or Clear raises the change set
 * version by which movers tell whether to look at their path again.
 */
#include "game/battle/pathfinding/HexPathRuntimeService.h"

#include "engine/base/Clock.h"
#include "game/battle/pathfinding/HexPathKey.h"
#include "game/battle/pathfinding/HexPathSmoother.h"
#include "game/core/abtest/ABTestManager.h"

namespace GameModule {
namespace {

// Changes wait until none has come for the first time, but no longer than the second.
constexpr double kQuietTime = 0.2, kLongestWait = 0.75;
constexpr int kSummarySearchesPerFrame = 12;
// Longer than the ways across a board.
constexpr int kPathCapacity = 128;

}  // namespace

// What was found out in this frame.
struct HexPathRuntimeService::FrameAnswers {
  struct MovePath {
    HexPathSummary summary;
    std::vector<HexCoord> hexes;
  };

  std::int64_t frame = -1;
  HexPathMap<HexPathSummary> summaries;
  // From a request's key to its index in movePaths; the size of this map is the number of lists in
  // use.
  HexPathMap<int> movePathPlaces;
  // The first ones are in use; the rest keep their lists for later.
  std::vector<MovePath> movePaths;

  // Only the maps are emptied: with movePathPlaces empty, the lists are filled again from index 0.
  void ForgetOldFrames() {
    if (frame == engine::Clock::Frame()) return;
    frame = engine::Clock::Frame();
    if (!summaries.empty()) summaries.clear();
    if (!movePathPlaces.empty()) movePathPlaces.clear();
  }
};

HexPathRuntimeService& HexPathRuntimeService::Instance() {
  static auto* const instance = new HexPathRuntimeService;
  return *instance;
}

HexPathRuntimeService::HexPathRuntimeService() : answers_(std::make_unique<FrameAnswers>()) {}
// Defined here, where FrameAnswers is complete, as the unique_ptr must be able to delete it.
HexPathRuntimeService::~HexPathRuntimeService() = default;

bool HexPathRuntimeService::IsEnabled() {
  return SDKModule::ABTestManager::Instance().PerformanceImproveV1IsBTest();
}

bool HexPathRuntimeService::TryRebuildGraph(const HexPathBoard& board) {
  if (!IsEnabled()) return false;
  DropPendingChanges();
  scheduler_.Clear();
  board_ = &board;
  service_.RebuildGraph(board);
  // An empty set along with a new version makes every path of an older version count as affected.
  latestChanges_.Clear();
  ++changeSetVersion_;
  return true;
}

void HexPathRuntimeService::NotifyHexChanged(HexCoord hex) {
  if (!IsReady()) return;
  // Comes before Add, because it tells the first change of a batch by both sets being empty.
  ScheduleFlush();
  dirtyHexes_.Add(hex);
}

void HexPathRuntimeService::NotifyWallChanged(HexWall wall) {
  if (!IsReady()) return;
  ScheduleFlush();
  dirtyWallHexes_.Add(wall.Hex);
}

// With changes every 0.1 seconds from 10.0 on, the flush time moves from 10.2 to 10.3 and so on,
// but stays at 10.75 once the change at 10.6 has come.
void HexPathRuntimeService::ScheduleFlush() {
  const double now = engine::Clock::GameTime();
  if (dirtyHexes_.Empty() && dirtyWallHexes_.Empty()) firstPendingTime_ = now;
  flushTime_ = std::min(now + kQuietTime, firstPendingTime_ + kLongestWait);
}

void HexPathRuntimeService::FlushPendingChanges() {
  if ((dirtyHexes_.Empty() && dirtyWallHexes_.Empty()) || !HasGraph()) return;
  if (engine::Clock::GameTime() < flushTime_) return;
  // The tiles of changed walls join the changed tiles, so that a path over either is found
  // affected. The batch replaces the one before it.
  latestChanges_ = dirtyHexes_;
  for (const HexCoord hex : dirtyWallHexes_.Hexes()) latestChanges_.Add(hex);
  ++changeSetVersion_;
  service_.NotifyChanges(*board_, dirtyHexes_.Hexes(), dirtyWallHexes_.Hexes(), latestChanges_);
  DropPendingChanges();
}

void HexPathRuntimeService::DropPendingChanges() {
  dirtyHexes_.Clear();
  dirtyWallHexes_.Clear();
}

// Applies one wall at once and leaves the collected changes waiting for their own flush time.
void HexPathRuntimeService::NotifyWallChangedImmediate(HexWall wall) {
  if (!IsReady()) return;
  latestChanges_.Clear();
  latestChanges_.Add(wall.Hex);
  ++changeSetVersion_;
  service_.NotifyChanges(*board_, {}, latestChanges_.Hexes(), latestChanges_);
}

const HexPathService& HexPathRuntimeService::Service() {
  FlushPendingChanges();
  return service_;
}

int HexPathRuntimeService::ChangeSetVersion() {
  FlushPendingChanges();
  return changeSetVersion_;
}

// For a caller with another version, a path is affected when it is empty, when the last change
// came without a list of tiles, as a rebuild does, or when it touches a tile of the last batch.
bool HexPathRuntimeService::IsPathAffectedByLatestChanges(std::span<const HexCoord> path, int knownChangeSetVersion) {
  FlushPendingChanges();
  if (knownChangeSetVersion == changeSetVersion_) return false;
  return path.empty() || latestChanges_.Empty() || latestChanges_.Touches(path);
}

bool HexPathRuntimeService::TryFindPathSummary(const HexPathRequest& request, HexPathSummary& summary) {
  summary = {};
  if (!IsReady()) return false;
  FlushPendingChanges();
  answers_->ForgetOldFrames();
  // The graph version is part of the key, since NotifyWallChangedImmediate can alter the graph in
  // the middle of a frame.
  const HexPathKey key(request, service_.Graph().GraphVersion(), 0);
  const auto known = answers_->summaries.find(key);
  if (known != answers_->summaries.end()) {
    summary = known->second;
    return true;
  }
  // Known answers cost nothing; a thirteenth different request in the frame is turned away with
  // the default summary.
  if (answers_->summaries.size() >= kSummarySearchesPerFrame) return false;
  summary = service_.FindSummary(request);
  answers_->summaries[key] = summary;
  return true;
}

bool HexPathRuntimeService::TryFindPathAndFillWaypointsNoAlloc(const HexPathRequest& request,
                                                               const HexPathOutputOptions& outputOptions,
                                                               std::vector<engine::Vec3>& waypoints,
                                                               HexPathSummary& summary,
                                                               std::vector<HexCoord>* pathHexes) {
  summary = {};
  if (!IsReady()) return false;
  FlushPendingChanges();
  answers_->ForgetOldFrames();
  auto& places = answers_->movePathPlaces;
  auto& paths = answers_->movePaths;
  const HexPathKey key(request, service_.Graph().GraphVersion(), costProfile_.Version);
  auto place = places.find(key);
  if (place == places.end()) {
    const int next = static_cast<int>(places.size());
    if (next == static_cast<int>(paths.size())) paths.emplace_back().hexes.reserve(kPathCapacity);
    paths[next].summary = service_.FindMovePath(request, paths[next].hexes);
    place = places.emplace(key, next).first;
  }
  const auto& answer = paths[place->second];
  summary = answer.summary;
  if (pathHexes) pathHexes->assign(answer.hexes.begin(), answer.hexes.end());
  // Made for each caller, as the shared answer holds tiles only and the output options may differ.
  HexPathSmoother::FillWaypoints(answer.hexes, service_.Graph(), outputOptions, waypoints);
  return true;
}

bool HexPathRuntimeService::TryFindPath(const HexPathRequest& request, HexPathResult& result,
                                        HexPathService::Caching caching) {
  result = {};
  if (!IsReady()) return false;
  FlushPendingChanges();
  service_.FindPath(request, result, caching);
  return true;
}

bool HexPathRuntimeService::TryFindPath(const HexPathRequest& request, HexPathResult& result) {
  return TryFindPath(request, result, HexPathService::Caching::ReadAndStore);
}

bool HexPathRuntimeService::TryFindPathUncached(const HexPathRequest& request, HexPathResult& result) {
  return TryFindPath(request, result, HexPathService::Caching::None);
}

bool HexPathRuntimeService::TryFindPathAndFillWaypoints(HexPathRequest request,
                                                        const HexPathOutputOptions& outputOptions,
                                                        std::vector<engine::Vec3>& waypoints, HexPathResult& result,
                                                        bool storeCache) {
  using Caching = HexPathService::Caching;
  request.OutputOptions = {};
  waypoints.clear();
  if (!TryFindPath(request, result, storeCache ? Caching::ReadAndStore : Caching::Read)) return false;
  HexPathSmoother::FillWaypoints(result.PassedHexes, service_.Graph(), outputOptions, waypoints);
  return true;
}

void HexPathRuntimeService::ClearPathCache() {
  if (IsReady()) service_.ClearPathCache();
}

// Without a tile at the position the nearest one is taken. In an empty graph hex still receives
// the computed coordinate, so only the return value tells success.
bool HexPathRuntimeService::TryResolveHex(engine::Vec3 position, HexCoord& hex) {
  const HexPathGraph& graph = Service().Graph();
  hex = HexCoordAt(position);
  if (graph.IndexOf(hex) >= 0) return true;
  const HexNode* nearest = graph.TryGetNearestNode(position);
  if (nearest) hex = nearest->Coord;
  return nearest != nullptr;
}

bool HexPathRuntimeService::IsWallStillEnemy(HexWall wall, HexMoveCamp attackerCamp) const {
  return board_ && HexWallBlockResolver::IsWallStillEnemy(*board_, wall, attackerCamp);
}

void HexPathRuntimeService::BeginPathRebuildSchedulingFrame() {
  if (IsReady()) scheduler_.ProcessPending();
}

// A second call in the same frame goes on with what the first left of the budget, which serves
// requests submitted during the unit pass.
void HexPathRuntimeService::ProcessQueuedPathRebuilds() {
  if (IsReady()) scheduler_.ProcessPending();
}

void HexPathRuntimeService::Clear() {
  DropPendingChanges();
  scheduler_.Clear();
  service_.Clear();
  latestChanges_.Clear();
  *answers_ = {};
  board_ = nullptr;
  // Raised rather than reset, so that a version kept from before does not match the new one.
  ++changeSetVersion_;
}

}  // namespace GameModule
