#pragma once

#include <memory>
#include <vector>

#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"

namespace GameModule {

// Those whom something strikes, looked for once. Blows kill, spawn and strike again while the list is gone through:
// each search has a list of its own, and who has fallen by its turn is passed over.
//
//   for (EntityBase* target : Targets::Around(place, 2, isEnemy)) target->Wound(BlowOf(damage));
class Targets {
 public:
  // Whoever opposes the owner: units, then buildings, then walls, in the order in which they came.
  static Targets Around(engine::Vec3 centre, float radius, bool ownerIsEnemy,
                        BattleSpatialTargetMask mask = BattleSpatialTargetMask::AllEnemyEntities);
  // Units of this side.
  static Targets Allies(engine::Vec3 centre, float radius, bool isEnemy);
  // Those whom a way over the ground touches.
  static Targets Along(engine::Vec3 from, engine::Vec3 to, float radius, bool ownerIsEnemy,
                       BattleSpatialTargetMask mask = BattleSpatialTargetMask::AllEnemyEntities);

  // Keeps the nearest; of equal ones those that came first.
  Targets Nearest(engine::Vec3 centre, int most) &&;
  Targets Without(const EntityBase* entity) &&;
  // Who can be aimed at: hidden units cannot.
  Targets Seen() &&;

  // How many there were.
  int Count() const { return static_cast<int>(list_->size()); }
  // Returns the number of those struck.
  int Strike(const Hit& hit) const;

  class Iterator {
   public:
    Iterator(const std::vector<EntityBase*>& list, std::size_t at) : list_(list), at_(at) { PassTheFallen(); }
    EntityBase* operator*() const { return list_[at_]; }
    Iterator& operator++() {
      ++at_;
      PassTheFallen();
      return *this;
    }
    bool operator!=(const Iterator& other) const { return at_ != other.at_; }

   private:
    void PassTheFallen() {
      while (at_ < list_.size() && !list_[at_]->Stands()) ++at_;
    }
    const std::vector<EntityBase*>& list_;
    std::size_t at_;
  };
  Iterator begin() const { return {*list_, 0}; }
  Iterator end() const { return {*list_, list_->size()}; }

 private:
  using List = std::vector<EntityBase*>;
  // Back to the lists that are free.
  struct Return {
    void operator()(List* list) const;
  };
  Targets();

  std::unique_ptr<List, Return> list_;
};

}  // namespace GameModule
