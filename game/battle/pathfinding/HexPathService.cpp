/*
 * Answers path requests from the cheapest source that can serve them. A move path is looked up
 * among the stored paths first, then read from a flow field shared by requests for the same goal,
 * and only then searched for; summaries go straight to the search, and whole results use stored
 * paths and the search alone. Stored paths outlive graph changes and are removed when a change
 * affects them, whereas the flow fields all go as soon as the graph version moves.
 */
#include "game/battle/pathfinding/HexPathService.h"

#include "engine/base/Clock.h"
#include "game/battle/pathfinding/HexPathCache.h"
#include "game/battle/pathfinding/HexPathFlowField.h"
#include "game/battle/pathfinding/HexPathSmoother.h"

namespace GameModule {
namespace {

constexpr int kMovePathSearchLimit = 1024;
constexpr int kStoresPerFrame = 8;
// A goal gets a flow field when it is asked for this often within this time.
constexpr int kFlowFieldRequests = 4;
constexpr double kFlowFieldWindow = 0.3;
constexpr int kFlowFieldCapacity = 100;

}  // namespace

struct HexPathService::Caches {
  struct Window {
    int count = 0;
    double firstRequest = 0, lastRequest = 0;
  };

  explicit Caches(int capacity) : paths(capacity) {}

  HexPathCache paths;
  std::vector<int> prefixCosts;
  std::int64_t storeFrame = -1;
  int storesThisFrame = 0;

  HexPathMap<std::unique_ptr<HexPathFlowField>> flowFields;
  // Fields out of use, kept for the next Build.
  std::vector<std::unique_ptr<HexPathFlowField>> flowFieldPool;
  HexPriorityQueue openSet;
  HexPathMap<Window> windows;
  double nextWindowTrim = 0;
};

HexPathService::HexPathService(const HexMoveCostProfile& profile, int cacheCapacity)
    : costs_(profile), caches_(std::make_unique<Caches>(cacheCapacity)) {}
HexPathService::~HexPathService() = default;

int HexPathService::ExactCacheCount() const {
  return caches_->paths.ExactCount();
}
int HexPathService::SuffixCacheCount() const {
  return caches_->paths.SuffixCount();
}
int HexPathService::FlowFieldCacheCount() const {
  return static_cast<int>(caches_->flowFields.size());
}
int HexPathService::FlowFieldNodeCount() const {
  int nodes = 0;
  for (const auto& [key, field] : caches_->flowFields) nodes += field->NodeCount();
  return nodes;
}

HexPathSummary HexPathService::FindMovePath(const HexPathRequest& request, std::vector<HexCoord>& path) {
  // The key does not tell requests without path output apart, so these must bypass the stored
  // paths.
  if (request.SearchOptions.suppressPathOutput) return pathfinder_.FindPath(request, graph_, costs_, &path);

  HexPathSummary summary;
  // Graph version 0 lets entries survive changes; NotifyChanges removes the ones affected.
  const HexPathKey key(request, 0, CostProfile().Version);
  if (caches_->paths.TryCopy(key, summary, &path) || TryFlowField(request, path, summary)) return summary;

  // Only requests with a limit of their own are stored here, as flow fields do not serve them.
  if (request.SearchOptions.maxSearchNodeCount > 0) {
    const bool store = MayStoreThisFrame();
    summary = pathfinder_.FindPath(request, graph_, costs_, &path, store ? &caches_->prefixCosts : nullptr);
    if (store) {
      caches_->paths.Store(key, summary, path, caches_->prefixCosts);
      ++caches_->storesThisFrame;
    }
    return summary;
  }
  // Most ways are short: the full search is made only when the smaller one was cut off.
  HexPathRequest limited = request;
  limited.SearchOptions.maxSearchNodeCount = kMovePathSearchLimit;
  summary = pathfinder_.FindPath(limited, graph_, costs_, &path);
  // Any other status of the smaller search is final; Cancelled starts over with the default limit.
  if (summary.Status == HexPathStatus::Cancelled) summary = pathfinder_.FindPath(request, graph_, costs_, &path);
  return summary;
}

HexPathSummary HexPathService::FindSummary(HexPathRequest request) {
  request.SearchOptions.suppressPathOutput = true;
  return pathfinder_.FindPath(request, graph_, costs_);
}

void HexPathService::FindPath(const HexPathRequest& request, HexPathResult& result, Caching caching) {
  FindPathWithCosts(request, result, caching);
  HexPathSmoother::FillWaypoints(result.PassedHexes, graph_, request.OutputOptions, result.Waypoints);
}

void HexPathService::FindPathWithCosts(const HexPathRequest& request, HexPathResult& result, Caching caching) {
  // An empty path stored under this key would later be given to a request that wants the tiles.
  if (request.SearchOptions.suppressPathOutput) caching = Caching::None;
  const HexPathKey key(request, 0, CostProfile().Version);
  if (caching != Caching::None && caches_->paths.TryCopy(key, result, &result.PassedHexes, &result.PrefixCosts)) return;
  static_cast<HexPathSummary&>(result) =
      pathfinder_.FindPath(request, graph_, costs_, &result.PassedHexes, &result.PrefixCosts);
  if (caching == Caching::ReadAndStore) caches_->paths.Store(key, result, result.PassedHexes, result.PrefixCosts);
}

bool HexPathService::TryFlowField(const HexPathRequest& request, std::vector<HexCoord>& path, HexPathSummary& summary) {
  // A field is built without a search limit and so cannot honour one.
  if (request.SearchOptions.maxSearchNodeCount > 0) return false;
  const double now = engine::Clock::GameTime();
  auto& windows = caches_->windows;
  if (!windows.empty() && now >= caches_->nextWindowTrim) {
    caches_->nextWindowTrim = now + kFlowFieldWindow;
    for (auto window = windows.begin(); window != windows.end();) {
      window = now - window->second.lastRequest > kFlowFieldWindow ? windows.erase(window) : std::next(window);
    }
  }

  auto& fields = caches_->flowFields;
  // With the start left at its default, requests from anywhere to one goal share a field.
  const HexPathKey key = HexPathKey(request, graph_.GraphVersion(), CostProfile().Version).From({});
  auto field = fields.find(key);
  if (field == fields.end()) {
    Caches::Window& window = windows[key];
    // Requests at 0.00, 0.05, 0.10 and 0.15 seconds reach a count of 4 and build the field; were
    // the fourth at 0.35, a new window would start with it at count 1.
    if (window.count == 0 || now - window.firstRequest > kFlowFieldWindow) window = {0, now, now};
    window.lastRequest = now;
    if (++window.count < kFlowFieldRequests) return false;
    // The reference to the window must not be used from here on. If Build fails, the goal has to
    // gather four requests again before the next try.
    windows.erase(key);

    auto& pool = caches_->flowFieldPool;
    if (pool.empty()) pool.push_back(std::make_unique<HexPathFlowField>());
    const bool reportWalls = request.SearchOptions.WantsWallBlocks();
    // Built while still in the pool, so that a failed build leaves the field there for reuse.
    if (!pool.back()->Build(request.End, request.MoveCamp, reportWalls, graph_, costs_, caches_->openSet)) return false;
    auto built = std::move(pool.back());
    pool.pop_back();
    if (fields.size() >= kFlowFieldCapacity) {
      const auto age = [](const auto& entry) {
        return std::pair(entry.second->LastAccessFrame(), entry.second->LastAccessTime());
      };
      const auto oldest =
          std::min_element(fields.begin(), fields.end(), [&](const auto& a, const auto& b) { return age(a) < age(b); });
      // value() gives the mutable access that moving needs; the iterator's second is const.
      pool.push_back(std::move(oldest.value()));
      fields.erase(oldest);
    }
    field = fields.emplace(key, std::move(built)).first;
  }
  return field->second->TryBuildPath(request, graph_, path, summary);
}

bool HexPathService::MayStoreThisFrame() {
  if (caches_->storeFrame != engine::Clock::Frame()) {
    caches_->storeFrame = engine::Clock::Frame();
    caches_->storesThisFrame = 0;
  }
  return caches_->storesThisFrame < kStoresPerFrame;
}

void HexPathService::RebuildGraph(const HexPathBoard& board) {
  graph_.Rebuild(board);
  // Their keys hold no graph version, so paths of the former board would still match.
  caches_->paths.Clear();
  ReturnFlowFields();
}

void HexPathService::NotifyChanges(const HexPathBoard& board, std::span<const HexCoord> hexes,
                                   std::span<const HexCoord> wallHexes, const HexChangeSet& changes) {
  const int version = graph_.GraphVersion();
  // Tiles come first: a wall change is ignored while its tile has no node.
  for (const HexCoord hex : hexes) graph_.NotifyHexChanged(board, hex);
  for (const HexCoord hex : wallHexes) graph_.NotifyWallChanged(board, hex);
  // A change anywhere may alter the way from any tile to a goal, so no field outlives it.
  if (graph_.GraphVersion() != version) ReturnFlowFields();
  caches_->paths.RemoveAffectedPaths(changes);
}

void HexPathService::ClearPathCache() {
  caches_->paths.Clear();
}

void HexPathService::Clear() {
  graph_.Clear();
  caches_->paths.Clear();
  ReturnFlowFields();
  caches_->flowFieldPool.clear();
}

void HexPathService::ReturnFlowFields() {
  for (auto field = caches_->flowFields.begin(); field != caches_->flowFields.end(); ++field) {
    caches_->flowFieldPool.push_back(std::move(field.value()));
  }
  caches_->flowFields.clear();
  // Windows are keyed by graph version too, so counts made before a change go with the fields.
  caches_->windows.clear();
  caches_->nextWindowTrim = 0;
}

}  // namespace GameModule
