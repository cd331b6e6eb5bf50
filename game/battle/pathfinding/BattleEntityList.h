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

  // All within the radius, in order, until the next call. Some that were destroyed in this frame may be among them:
  // test each.
  std::span<EntityBase* const> Near(engine::Vec3 centre, float radius);

 private:
  void ReadPositions();

  std::vector<engine::Ref<EntityBase>> entities_;
  // As they were read last; a multiple of four long.
  std::vector<float> x_, y_, z_;
  std::vector<EntityBase*> present_, near_;
  bool read_ = false;
  std::uint32_t readAfterMoves_ = 0;
};

template <class T>
class BattleEntityList : public BattleEntities {
 public:
  T* operator[](int index) const { return static_cast<T*>(Get(index)); }
};

}  // namespace GameModule
