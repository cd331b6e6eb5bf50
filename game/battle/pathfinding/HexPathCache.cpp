/*
 * Keeps search results in reusable slots, found through two maps: exact_ by the full key,
 * suffixes_ by the same key started from a later tile of a stored path. Store fills a slot and
 * both maps, TryCopy reads them, and Remove takes a slot out of both maps before it goes to free_.
 * Slots are marked unused instead of erased, so the indices held by the maps stay valid.
 */
#include "game/battle/pathfinding/HexPathCache.h"

#include "engine/base/Clock.h"

namespace GameModule {
namespace {

// A failure may pass by itself, for instance when its tile appears.
bool Expires(HexPathStatus status) {
  return status == HexPathStatus::Unreachable || status == HexPathStatus::InvalidStart ||
         status == HexPathStatus::InvalidEnd;
}

}  // namespace

HexPathCache::HexPathCache(int capacity, float unreachableTtlSeconds)
    : capacity_(capacity), unreachableTtlSeconds_(unreachableTtlSeconds) {}

bool HexPathCache::TryCopy(const HexPathKey& key, HexPathSummary& summary, std::vector<HexCoord>* path,
                           std::vector<int>* prefixCosts) {
  if (path) path->clear();
  if (prefixCosts) prefixCosts->clear();

  Slice slice{-1, 0};
  if (const auto exact = exact_.find(key); exact != exact_.end()) {
    slice.entry = exact->second;
    const Entry& entry = entries_[slice.entry];
    if (Expires(entry.summary.Status) &&
        engine::Clock::GameTime() - entry.lastAccessTime > static_cast<double>(unreachableTtlSeconds_)) {
      Remove(slice.entry);
      slice.entry = -1;
    }
  }
  // Also reached when a failure has just expired: another path may pass through this start.
  if (slice.entry < 0) {
    const auto suffix = suffixes_.find(key);
    if (suffix == suffixes_.end()) return false;
    slice = suffix->second;
  }

  Entry& entry = entries_[slice.entry];
  Touch(entry);
  summary = entry.summary;
  // A result without a path has no prefix costs to index, so the summary is all there is.
  if (entry.hexes.empty()) return true;
  // The cost up to the new start is taken off everywhere. With prefix costs 0, 10, 20, 50 and
  // start 1, the copy gets 0, 10, 40 and a total of 40 instead of 50; a wall at place 3 moves to
  // place 2.
  const int before = entry.prefixCosts[slice.start];
  summary.TotalCost -= before;
  summary.WallBlock.SegmentIndex -= slice.start;
  if (path) path->assign(entry.hexes.begin() + slice.start, entry.hexes.end());
  if (prefixCosts) {
    prefixCosts->assign(entry.prefixCosts.begin() + slice.start, entry.prefixCosts.end());
    for (int& cost : *prefixCosts) cost -= before;
  }
  return true;
}

void HexPathCache::Store(const HexPathKey& key, const HexPathSummary& summary, std::span<const HexCoord> path,
                         std::span<const int> prefixCosts) {
  // Frees the old slot first, so that its suffixes go with it and the key never owns two slots.
  if (const auto known = exact_.find(key); known != exact_.end()) Remove(known->second);
  if (free_.empty()) {
    free_.push_back(static_cast<int>(entries_.size()));
    entries_.emplace_back();
  }
  const int index = free_.back();
  free_.pop_back();
  Entry& entry = entries_[index];
  entry.key = key;
  entry.summary = summary;
  entry.hexes.assign(path.begin(), path.end());
  entry.prefixCosts.assign(prefixCosts.begin(), prefixCosts.end());
  entry.used = true;
  Touch(entry);
  exact_[key] = index;
  if (summary.Status == HexPathStatus::Success || summary.Status == HexPathStatus::BlockedByWall) {
    // The newest path takes over suffixes that older ones had registered for the same tile. Other
    // statuses give no answer for the tiles between.
    for (int start = 0; start < static_cast<int>(path.size()); ++start)
      suffixes_[key.From(path[start])] = {index, start};
  }
  while (ExactCount() > capacity_) RemoveOldest();
}

void HexPathCache::RemoveAffectedPaths(const HexChangeSet& changes) {
  if (changes.Empty()) return;
  for (int index = 0; index < static_cast<int>(entries_.size()); ++index) {
    const Entry& entry = entries_[index];
    if (!entry.used) continue;
    // A path that ends at a wall also depends on the tile beyond, which may be the one that carries the wall.
    const bool beyondWall = entry.summary.HasWallBlock && changes.Contains(entry.summary.WallBlock.To);
    // Results with an empty path are not touched by changes; unreachable ones leave by age in
    // TryCopy.
    if (beyondWall || changes.Touches(entry.hexes)) Remove(index);
  }
}

void HexPathCache::Clear() {
  exact_.clear();
  suffixes_.clear();
  free_.clear();
  // Counts down so that slot 0 lies on top of the free list and is reused first.
  for (int index = static_cast<int>(entries_.size()) - 1; index >= 0; --index) {
    entries_[index].used = false;
    free_.push_back(index);
  }
}

void HexPathCache::Touch(Entry& entry) {
  entry.lastAccessFrame = engine::Clock::Frame();
  entry.lastAccessTime = engine::Clock::GameTime();
}

void HexPathCache::Remove(int index) {
  Entry& entry = entries_[index];
  exact_.erase(entry.key);
  for (const HexCoord hex : entry.hexes) {
    const auto suffix = suffixes_.find(entry.key.From(hex));
    // A later path may have taken this suffix over; erasing it then would lose a valid answer.
    if (suffix != suffixes_.end() && suffix->second.entry == index) suffixes_.erase(suffix);
  }
  entry.used = false;
  free_.push_back(index);
}

void HexPathCache::RemoveOldest() {
  int oldest = -1;
  for (int index = 0; index < static_cast<int>(entries_.size()); ++index) {
    const Entry& entry = entries_[index];
    // Among entries of the same frame the lowest index goes. Store calls this only above capacity,
    // so with a capacity of 0 or more some entry is in use.
    if (entry.used && (oldest < 0 || entry.lastAccessFrame < entries_[oldest].lastAccessFrame)) oldest = index;
  }
  Remove(oldest);
}

}  // namespace GameModule
