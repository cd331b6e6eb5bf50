/*
 * Measures path finding on hex boards and radius queries among units, each against a plain way of
 * getting an answer. Paths sends the same random pairs of nodes through a textbook A*, the
 * pathfinder, the flow field and the service's stored answers. Movers times whole frames of a
 * march while tiles change, and SpatialQueries compares the query service with a scan over all
 * units. Random seeds are fixed, so runs are given the same input.
 */
#include <limits>
#include <numeric>
#include <queue>

#include "benches/Bench.h"
#include "engine/base/Clock.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/battle/pathfinding/HexPathFlowField.h"
#include "game/battle/pathfinding/HexPathService.h"
#include "game/battle/pathfinding/HexPathfinder.h"
#include "tests/game/pathfinding/March.h"

namespace {

using namespace GameModule;

// A* as the books have it: a binary heap, fresh arrays, every step at the same price.
class TextbookSearch {
 public:
  // Copies the neighbours into plain lists, so that a search does not go through the graph's
  // steps. The graph itself is kept by reference for its coordinates and must outlive this object.
  explicit TextbookSearch(const HexPathGraph& graph) : graph_(graph), neighbours_(graph.NodeCount()) {
    for (int node = 0; node < graph.NodeCount(); ++node) {
      for (const auto& step : graph.Steps(node)) neighbours_[node].push_back(step.node);
    }
  }
  std::vector<int> Find(int start, int end) const {
    std::vector<int> cost(neighbours_.size(), std::numeric_limits<int>::max()), from(neighbours_.size(), -1);
    std::vector<bool> closed(neighbours_.size());
    // With std::greater the smallest estimate is on top; equal estimates go by the lower node
    // number.
    std::priority_queue<std::pair<int, int>, std::vector<std::pair<int, int>>, std::greater<>> open;
    cost[start] = 0;
    open.emplace(0, start);
    while (!open.empty()) {
      const int node = open.top().second;
      open.pop();
      // The heap cannot lower an entry's price, so a node is pushed again whenever a cheaper way
      // to it is found. The cheapest entry is popped first and the later ones are dropped here.
      if (closed[node]) continue;
      closed[node] = true;
      if (node == end) break;
      for (const int next : neighbours_[node]) {
        if (closed[next] || cost[node] + 10 >= cost[next]) continue;
        cost[next] = cost[node] + 10;
        from[next] = node;
        // Steps cost 10, so the distance is scaled by 10 too: a node reached in 3 steps with 4
        // still to go is queued at 30 + 40 = 70.
        open.emplace(cost[next] + 10 * HexDistance(graph_.Coord(next), graph_.Coord(end)), next);
      }
    }
    std::vector<int> path;
    // Walks back from the end until the start, whose `from` is -1. An end that was not reached
    // also has -1, so the path then holds the end alone.
    for (int node = end; node >= 0; node = from[node]) path.push_back(node);
    std::reverse(path.begin(), path.end());
    return path;
  }

 private:
  const HexPathGraph& graph_;
  std::vector<std::vector<int>> neighbours_;
};

BENCH(Paths) {
  kit::PathBoard board = kit::PathBoard::Rectangle();
  board.Settle(60, 1);
  HexMoveCostProfile profile;
  HexPathService service(profile);
  service.RebuildGraph(board);
  const HexPathGraph& graph = service.Graph();
  const HexMoveCostEvaluator costs(profile);

  // The same random ways for every candidate.
  std::mt19937 random(2);
  std::vector<std::pair<int, int>> ways(1000);
  for (auto& way : ways) way = {random() % graph.NodeCount(), random() % graph.NodeCount()};
  const auto each = [&](auto&& find) {
    std::size_t next = 0;
    // The counter starts at 0 for every candidate, and a round has as many calls as there are
    // ways, so each round covers each way once.
    return bench::MedianMicros([&] { find(ways[next++ % ways.size()]); }, static_cast<int>(ways.size()));
  };

  const TextbookSearch textbook(graph);
  const double plain = each([&](auto way) { bench::Keep(textbook.Find(way.first, way.second)); });

  HexPathfinder pathfinder;
  std::vector<HexCoord> path;
  HexPathRequest request;
  const auto fill = [&](std::pair<int, int> way) {
    request.Start = graph.Coord(way.first);
    request.End = graph.Coord(way.second);
  };
  const double search = each([&](auto way) {
    fill(way);
    bench::Keep(pathfinder.FindPath(request, graph, costs, &path).TotalCost);
  });

  HexPathFlowField field;
  HexPriorityQueue openSet;
  const double build = each([&](auto way) {
    // Only the end of the way is used: a field is built towards one goal, whatever the start.
    bench::Keep(field.Build(graph.Coord(way.second), HexMoveCamp::Player, true, graph, costs, openSet));
  });

  // Fifty ways whose answers are all stored; a frame stores eight.
  request.SearchOptions.maxSearchNodeCount = 768;
  for (int way = 0; way < 50; ++way) {
    // Moves the clock on by one frame for each way, so that the limit on stored answers per frame
    // is not reached.
    engine::Clock::Advance(1 / 60.);
    fill(ways[way]);
    service.FindMovePath(request, path);
  }
  const double cached = each([&, next = 0](auto) mutable {
    // Ignores the way it is handed and cycles through the fifty stored ones, 20 times in a round
    // of 1000 calls.
    fill(ways[next++ % 50]);
    bench::Keep(service.FindMovePath(request, path).TotalCost);
  });

  return {{"fresh search, 200 tiles, 60 walls", search, "us", 3, plain},
          {"flow field", build, "us", 8, plain},
          {"cached path", cached, "us", .1, plain}};
}

BENCH(Movers) {
  engine::Clock::Reset();
  kit::March march(400, 60, 1);
  std::vector<double> frames;
  for (int frame = 0; frame < 60 * 20; ++frame) {
    engine::Clock::Advance(1 / 60.);
    if (frame % 6 == 0) march.ChangeATile();
    // One call in one round, so the median is simply the time of this frame.
    const double time = bench::MedianMicros([&] { march.Frame(); }, 1, 1);
    // The first five seconds are left out: of 1200 frames, 900 are kept.
    if (frame >= 60 * 5) frames.push_back(time / 1000);
  }
  std::sort(frames.begin(), frames.end());
  return {{"400 movers, tiles opening, mean frame", std::accumulate(frames.begin(), frames.end(), 0.) / frames.size(),
           "ms", .3},
          {"400 movers, tiles opening, 99th of 100 frames", frames[frames.size() * 99 / 100], "ms", .3}};
}

BENCH(SpatialQueries) {
  engine::Clock::Reset();
  kit::UseHexMovement(true);
  BattleSpatialQueryService service;
  std::mt19937 random(1);
  // Positions in steps of a tenth: x from 0 to 19.9, z from 0 to 35.9.
  const auto anywhere = [&] { return engine::Vec3{(random() % 200) / 10.f, 0, (random() % 360) / 10.f}; };
  std::vector<EntityBase*> units;
  for (int unit = 0; unit < 400; ++unit) {
    units.push_back(engine::SceneObject::Create("unit")->Add<EntityBase>());
    units.back()->Object().SetPosition(anywhere());
    service.Registry().playerRoles.Add(*units.back());
  }
  std::vector<engine::Vec3> centres(1000);
  for (auto& centre : centres) centre = anywhere();
  std::size_t next = 0;
  BattleSpatialQueryService::Results found;
  const double query = bench::MedianMicros(
      [&] { bench::Keep(service.QueryEnemyRolesInRadiusNonAlloc(centres[next++ % 1000], 3, true, found)); }, 1000);
  // The query before made 21 rounds of 1000 calls, so `next` stands at 21,000 and the scan begins
  // at the first centre again. Both fill the same result list and thus reuse its capacity.
  const double plain = bench::MedianMicros(
      [&] {
        found.clear();
        const engine::Vec3 centre = centres[next++ % 1000];
        for (EntityBase* unit : units) {
          if (!unit->isDead && Distance(unit->Object().Position(), centre) <= 3) found.push_back(unit);
        }
        bench::Keep(found.size());
      },
      1000);
  engine::Scene::Clear();
  return {{"radius query among 400 units", query, "us", .5, plain}};
}

}  // namespace
