#pragma once

#include <span>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vec.h"

namespace GameModule {

class EntityBase;

// Entities in the order in which they came, with their positions beside them in flat arrays, so that looking round a
// point does not touch each of them. Entries whose object has been destroyed read as none until they are removed.
class BattleEntities {
 public:
  int Count() const { return static_cast<int>(entities_.size()); }
  EntityBase* Get(int index) const { return entities_[index].Get(); }

  void Add(EntityBase& entity);
  // Keeps the order of the others; false when it is not in the list.
  bool Remove(const EntityBase& entity);
  void Clear();

  // All that can lie within the radius, in order, until the next call. A few more may be among them, and some that were
  // destroyed in this frame: test each.
  std::span<EntityBase* const> Near(engine::Vec3 centre, float radius);

  // Positions are read once a frame. Call this after an entity of any list was put elsewhere at once.
  static void PositionsChanged() { ++version_; }

 private:
  void ReadPositions();

  std::vector<engine::Ref<EntityBase>> entities_;
  // What was read in this frame; a multiple of four long.
  std::vector<float> x_, y_, z_;
  std::vector<EntityBase*> present_, near_;
  std::int64_t frame_ = -1;
  unsigned readVersion_ = 0;
  inline static unsigned version_ = 1;
};

template <class T>
class BattleEntityList : public BattleEntities {
 public:
  T* operator[](int index) const { return static_cast<T*>(Get(index)); }
};

}  // namespace GameModule
