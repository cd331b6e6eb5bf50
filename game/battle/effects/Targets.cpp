/*
 * Finds whom a blow can reach and hands them out as a list that can be narrowed down and struck.
 * Around does the search itself; Allies and Along call it with other arguments, and Along then
 * drops whoever is too far from the way. Nearest, Without and Seen change the list in place and
 * pass it on, so they can be chained on a fresh result. The lists are borrowed from FreeLists and
 * go back there when their Targets is gone.
 */
#include "game/battle/effects/Targets.h"

#include <algorithm>

#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Lists that nobody uses now; never freed, since whoever searches last may do so while the program ends.
std::vector<std::vector<EntityBase*>*>& FreeLists() {
  static auto& lists = *new std::vector<std::vector<EntityBase*>*>;
  return lists;
}

bool Wants(BattleSpatialTargetMask mask, BattleSpatialTargetMask kind) {
  return (static_cast<int>(mask) & static_cast<int>(kind)) != 0;
}

// The point of the way nearest to a place, seen from above.
float DistanceToWay(Vec3 from, Vec3 to, Vec3 place) {
  const engine::Vec2 way = (to - from).Ground();
  const float length = way.SquaredLength();
  // The length is a squared one, so a way shorter than 0.01 counts as a point, which also avoids
  // dividing by zero. On a way from x 0 to 10, a place at x 12 gives 1.2, clamped to 1, and so a
  // distance of 2 from the end.
  const float t = length > 1e-4f ? engine::Clamp01((place - from).Ground().Dot(way) / length) : 0;
  return ((place - from).Ground() - way * t).Length();
}

}  // namespace

Targets::Targets() {
  auto& free = FreeLists();
  if (free.empty()) {
    list_.reset(new List);
    list_->reserve(BattleSpatialQueryConfig::DefaultEntityResultCapacity);
  } else {
    list_.reset(free.back());
    free.pop_back();
  }
}

void Targets::Return::operator()(List* list) const {
  // Emptied before it goes back, as the constructor hands it out unchanged. Clearing a vector
  // keeps its capacity, so the next search seldom has to allocate.
  list->clear();
  FreeLists().push_back(list);
}

Targets Targets::Around(Vec3 centre, float radius, bool ownerIsEnemy, BattleSpatialTargetMask mask) {
  Targets found;
  const auto collect = [&](BattleEntities& entities, float reach) {
    for (EntityBase* entity : entities.Near(centre, reach)) {
      // Near only preselects: standing, side and true distance are checked here for each one.
      if (entity->Stands() && entity->isEnemy != ownerIsEnemy &&
          (entity->Place() - centre).SquaredLength() <= reach * reach) {
        found.list_->push_back(entity);
      }
    }
  };
  auto& registry = BattleSpatialQueryService::Instance().Registry();
  if (Wants(mask, BattleSpatialTargetMask::Roles)) collect(registry.Roles(!ownerIsEnemy), radius);
  if (Wants(mask, BattleSpatialTargetMask::Architectures)) collect(registry.Architectures(!ownerIsEnemy), radius);
  if (Wants(mask, BattleSpatialTargetMask::Walls)) {
    // Walls get a longer reach, and collect measures them against that longer one too.
    collect(registry.walls, radius + BattleSpatialQueryConfig::DefaultWallRangeQueryPadding);
  }
  return found;
}

Targets Targets::Allies(Vec3 centre, float radius, bool isEnemy) {
  // Around looks for opponents of the owner, so the side is turned round to get the units of
  // isEnemy itself.
  return Around(centre, radius, !isEnemy, BattleSpatialTargetMask::Roles);
}

Targets Targets::Along(Vec3 from, Vec3 to, float radius, bool ownerIsEnemy, BattleSpatialTargetMask mask) {
  // One circle around the middle that holds the whole way with its margin: from x 0 to 10 with
  // radius 0.6 it reaches 6.6 from x 5. The corners it takes in besides are dropped below.
  Targets found = Around((from + to) * 0.5f, (to - from).Length() * 0.5f + radius + 1, ownerIsEnemy, mask);
  std::erase_if(*found.list_,
                [&](const EntityBase* entity) { return DistanceToWay(from, to, entity->Place()) > radius; });
  return found;
}

Targets Targets::Nearest(Vec3 centre, int most) && {
  const auto distance = [&](const EntityBase* entity) { return (entity->Place() - centre).SquaredLength(); };
  std::stable_sort(list_->begin(), list_->end(),
                   [&](const EntityBase* a, const EntityBase* b) { return distance(a) < distance(b); });
  // A negative limit keeps everyone, 0 keeps nobody.
  if (most >= 0 && static_cast<int>(list_->size()) > most) list_->resize(static_cast<std::size_t>(most));
  return std::move(*this);
}

Targets Targets::Without(const EntityBase* entity) && {
  std::erase(*list_, entity);
  return std::move(*this);
}

Targets Targets::Seen() && {
  std::erase_if(*list_, [](EntityBase* entity) {
    const RoleBehaviour* unit = entity->AsRole();
    return unit && unit->StealthIng;
  });
  return std::move(*this);
}

int Targets::Strike(const Hit& hit) const {
  int struck = 0;
  // The iterator checks again at each step who still stands, so the count can be lower than
  // Count() when a blow fells others on the list.
  for (EntityBase* target : *this) {
    target->Wound(hit);
    ++struck;
  }
  return struck;
}

}  // namespace GameModule
