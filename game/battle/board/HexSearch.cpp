/*
 * Finds shortest ways by flooding the board tile by tile, each step costing the same. FindPath
 * searches closed land first and lets in opened land only if that fails; the searches for the
 * nearest object build on it, comparing ways after a cheap check of the straight distance.
 * PrecomputeAllDistances floods from each real tile without asking for priorities, and spreads the
 * work over frames. All of them read the board that HexManager holds at that moment.
 */
#include "game/battle/board/HexSearch.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/HexSides.h"

namespace GameModule {
namespace {

// The limits on a tile's Priority that a search may use. A negative priority bars a tile at any
// limit.
constexpr int kClosed = 1, kOpened = 2;

// Every step costs the same, so the first way found is a shortest one.
HexSearch::Way Search(HexCoord start, HexCoord end, int maxAllowedPriority) {
  // Maps each reached tile to the one before it, and the start to itself. It also serves as the
  // list of visited tiles, so no tile is queued twice.
  std::unordered_map<HexCoord, HexCoord> from{{start, start}};
  std::vector<HexCoord> reached{start};
  for (std::size_t next = 0; next < reached.size() && !from.contains(end); ++next) {
    const HexBehaviour* hex = HexManager::GetHexBehaviour(reached[next]);
    if (!hex) continue;
    for (const WallType side : HexSides::Links) {
      const HexBehaviour* neighbour = hex->Neighbour(side);
      if (!neighbour || neighbour->Priority < 0 || neighbour->Priority > maxAllowedPriority) continue;
      if (from.try_emplace(neighbour->HexCoord, reached[next]).second) reached.push_back(neighbour->HexCoord);
    }
  }
  if (!from.contains(end)) return {};
  // Follows the steps back from the end and turns them round. Four tiles make a length of 3; a
  // start equal to the end gives 0.
  HexSearch::Way way{0, {end}};
  while (way.path.back() != start) way.path.push_back(from.at(way.path.back()));
  std::reverse(way.path.begin(), way.path.end());
  way.length = static_cast<int>(way.path.size()) - 1;
  return way;
}

bool IsOverHex(const engine::SceneObject* object) {
  return object && HexManager::TryGetHexAt(object->Position());
}

HexSearch::Target Nearest(const engine::SceneObject& source, HexSearch::Objects targets, float maxStraightDistance) {
  HexSearch::Target nearest;
  for (engine::SceneObject* target : targets) {
    if (!IsOverHex(target) || Distance(source.Position(), target->Position()) > maxStraightDistance) continue;
    HexSearch::Way way = HexSearch::FindPath(HexCoordAt(source.Position()), HexCoordAt(target->Position()));
    // Only a strictly shorter way replaces the find, so the first of equal targets stays.
    if (way.length >= 0 && (!nearest.object || way.length < nearest.way.length)) nearest = {target, std::move(way)};
  }
  return nearest;
}

}  // namespace

HexSearch::Way HexSearch::FindPath(HexCoord start, HexCoord end) {
  int least = 0;
  for (const HexCoord coord : {start, end}) {
    const HexBehaviour* hex = HexManager::GetHexBehaviour(coord);
    if (hex && hex->Priority < 0) return {};
    // Begins at the higher priority of the two ends, since a lower limit couldn't enter the end
    // tile. A coordinate without a tile counts as opened.
    least = std::max(least, hex ? hex->Priority : kOpened);
  }
  for (int priority = least; priority <= kOpened; ++priority) {
    // Between two tiles of priority 1 the limit is 1 first, then 2. A way over closed land
    // therefore wins even if one over opened land would be shorter.
    Way way = Search(start, end, std::max(priority, kClosed));
    if (way.length >= 0) return way;
  }
  return {};
}

HexSearch::Way HexSearch::FindPath(const engine::SceneObject* startObj, const engine::SceneObject* endObj) {
  if (!IsOverHex(startObj) || !IsOverHex(endObj)) {
    engine::Log::Error("起点或终点不在有效六边形格子上");
    return {};
  }
  return FindPath(HexCoordAt(startObj->Position()), HexCoordAt(endObj->Position()));
}

HexSearch::Target HexSearch::FindNearestWithinDistance(const engine::SceneObject* sourceObj, Objects targetObjs,
                                                       float maxStraightDistance) {
  if (!IsOverHex(sourceObj)) {
    engine::Log::Error(sourceObj ? "源物体不在有效六边形格子上" : "源物体或目标物体群为空");
    return {};
  }
  return Nearest(*sourceObj, targetObjs, maxStraightDistance);
}

std::pair<HexSearch::Pairs, HexSearch::Pairs> HexSearch::FindMutualNearest(Objects groupA, Objects groupB,
                                                                           float maxStraightDistance) {
  // Each direction is searched by itself, so A's nearest may be B while B's nearest is another.
  const auto pair = [&](Objects sources, Objects targets) {
    Pairs pairs;
    for (engine::SceneObject* source : sources) {
      if (!IsOverHex(source)) continue;
      Target nearest = Nearest(*source, targets, maxStraightDistance);
      if (nearest.object) pairs[source] = std::move(nearest);
    }
    return pairs;
  };
  return {pair(groupA, groupB), pair(groupB, groupA)};
}

engine::Task<HexSearch::AllWays> HexSearch::PrecomputeAllDistances(int maxDistance) {
  constexpr int kSourcesPerFrame = 10;
  AllWays all;
  int sources = 0;
  for (const HexCoord source : HexManager::Coords()) {
    // Waits before sources 0, 10, 20 and so on: 25 tiles take three waits.
    if (sources++ % kSourcesPerFrame == 0) co_await engine::NextFrame();
    auto& ways = all[source];
    ways[source] = {0, {source}};
    std::vector<HexCoord> reached{source};
    for (std::size_t next = 0; next < reached.size(); ++next) {
      const Way way = ways[reached[next]];
      // Tiles are reached in order of distance, so once one is at the limit, all behind it are
      // too.
      if (way.length >= maxDistance) break;
      for (const WallType side : HexSides::Axes) {
        const HexCoord neighbour = reached[next] + Across(side);
        if (!HexManager::GetHexBehaviour(neighbour)) continue;
        // A new tile starts with a copy of the way so far, which is then made one step longer; a
        // known one keeps its shorter or equal way.
        const auto [there, first] = ways.try_emplace(neighbour, way);
        if (!first) continue;
        ++there->second.length;
        there->second.path.push_back(neighbour);
        reached.push_back(neighbour);
      }
    }
  }
  co_return all;
}

int HexSearch::CalculateHexCost(HexCoord coord) {
  const HexBehaviour* hex = HexManager::GetHexBehaviour(coord);
  if (!hex) return 500;
  // A ruin costs as little as empty land.
  if (!hex->hasArchitecture || hex->isDestroy) return 10;
  return hex->isEnemyHex ? 150 : 15;
}

}  // namespace GameModule
