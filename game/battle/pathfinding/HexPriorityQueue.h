#pragma once

#include <vector>

namespace GameModule {

// Hands out the lowest priority first and equal ones in the order in which they came.
//
// Path costs are few round numbers, so that only a handful of different priorities wait at any time: they stand in a
// short sorted list, each with a queue of its own.
class HexPriorityQueue {
 public:
  HexPriorityQueue() { entries_.reserve(1024); }

  bool Empty() const { return levels_.empty(); }

  void Clear() {
    levels_.clear();
    entries_.clear();
  }

  void Enqueue(int node, int priority) {
    const int entry = static_cast<int>(entries_.size());
    entries_.push_back({node, -1});
    // The lowest priority stands last.
    std::size_t place = levels_.size();
    while (place > 0 && levels_[place - 1].priority < priority) --place;
    if (place > 0 && levels_[place - 1].priority == priority) {
      Level& level = levels_[place - 1];
      entries_[level.last].next = entry;
      level.last = entry;
    } else {
      levels_.insert(levels_.begin() + place, {priority, entry, entry});
    }
  }

  // Only when not empty.
  int Dequeue() {
    Level& level = levels_.back();
    const Entry entry = entries_[level.first];
    if (entry.next < 0) {
      levels_.pop_back();
    } else {
      level.first = entry.next;
    }
    return entry.node;
  }

 private:
  struct Entry {
    int node, next;
  };
  struct Level {
    int priority, first, last;
  };
  std::vector<Level> levels_;
  std::vector<Entry> entries_;
};

}  // namespace GameModule
