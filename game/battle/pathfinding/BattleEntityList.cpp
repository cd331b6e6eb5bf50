/*
 * Finds the entities near a point by comparing four positions at a time. Add, Remove and Clear
 * only mark the flat arrays as outdated; Near has them read again when the list has changed or a
 * watched object has moved.
 */
#include "game/battle/pathfinding/BattleEntityList.h"

#include <algorithm>

#include "game/battle/effects/EntityBase.h"

namespace GameModule {
namespace {

// For rounding errors.
constexpr float kSlack = 0.01f;
// Fills lanes without an entity. Its square, 1e36, still fits a float, so such lanes compare as
// out of reach.
constexpr float kFarAway = 1e18f;

using Four = float __attribute__((vector_size(16)));

Four Load(const float* values) {
  return Four{values[0], values[1], values[2], values[3]};
}

}  // namespace

void BattleEntities::Add(EntityBase& entity) {
  entities_.push_back(&entity);
  // Near notices movement only through the count of watched moves, so each entity has to be
  // watched.
  entity.Object().WatchPlace();
  read_ = false;
}

bool BattleEntities::Remove(const EntityBase& entity) {
  const auto place = std::find_if(entities_.begin(), entities_.end(), [&](const engine::Ref<EntityBase>& known) {
    // Compares addresses, because Get reads as none once the object is destroyed and would miss
    // that entry.
    return known.Identity() == static_cast<const void*>(&entity);
  });
  if (place == entities_.end()) return false;
  entities_.erase(place);
  read_ = false;
  return true;
}

void BattleEntities::Clear() {
  entities_.clear();
  read_ = false;
}

void BattleEntities::ReadPositions() {
  read_ = true;
  readAfterMoves_ = engine::SceneObject::WatchedMoves();
  // Rounds up to whole groups of four: 5 entities give 8 lanes, none give 0.
  const std::size_t length = (entities_.size() + 3) / 4 * 4;
  for (auto* axis : {&x_, &y_, &z_}) axis->assign(length, kFarAway);
  present_.assign(length, nullptr);
  near_.reserve(length);
  for (std::size_t i = 0; i < entities_.size(); ++i) {
    EntityBase* entity = entities_[i].Get();
    if (!entity) continue;
    present_[i] = entity;
    const engine::Vec3 position = entity->Object().Position();
    x_[i] = position.x;
    y_[i] = position.y;
    z_[i] = position.z;
  }
}

std::span<EntityBase* const> BattleEntities::Near(engine::Vec3 centre, float radius) {
  if (!read_ || readAfterMoves_ != engine::SceneObject::WatchedMoves()) ReadPositions();
  // A radius of 5 becomes 5.01 squared, about 25.1; callers needing the exact limit measure again.
  const float reach = (radius + kSlack) * (radius + kSlack);
  near_.clear();
  for (std::size_t i = 0; i < x_.size(); i += 4) {
    const Four x = Load(&x_[i]) - centre.x, y = Load(&y_[i]) - centre.y, z = Load(&z_[i]) - centre.z;
    const auto within = x * x + y * y + z * z <= reach;
    if (!(within[0] | within[1] | within[2] | within[3])) continue;
    for (int lane = 0; lane < 4; ++lane) {
      if (within[lane]) near_.push_back(present_[i + lane]);
    }
  }
  return near_;
}

}  // namespace GameModule
