/*
 * Keeps each side's fallen units in slots that are reused, with the free slots on a stack.
 */
#include "game/battle/units/DeadPool.h"

#include "game/battle/flow/PerBattle.h"

namespace GameModule {
namespace {

struct Pools {
  DeadPool sides[2];
};
PerBattle<Pools> pools;

}  // namespace

DeadPool& DeadPool::Of(bool isEnemy) {
  return pools->sides[isEnemy];
}

// Points into the vector, so don't hold it across an Add, which may move the entries.
DeadUnitInfo* DeadPool::Find(int instanceId) {
  for (auto& entry : entries_) {
    if (entry && entry->instanceId == instanceId) return &entry->unit;
  }
  return nullptr;
}

void DeadPool::Add(int instanceId, DeadUnitInfo unit) {
  if (Find(instanceId)) return;
  ++count_;
  if (free_.empty()) {
    entries_.push_back(Entry{instanceId, std::move(unit)});
    return;
  }
  entries_[free_.back()] = Entry{instanceId, std::move(unit)};
  free_.pop_back();
}

void DeadPool::Remove(int instanceId) {
  for (std::size_t i = 0; i < entries_.size(); ++i) {
    if (!entries_[i] || entries_[i]->instanceId != instanceId) continue;
    // Emptied, not erased: erasing would shift later entries and spoil the indices in free_.
    entries_[i].reset();
    free_.push_back(i);
    --count_;
    return;
  }
}

}  // namespace GameModule
