#pragma once

#include <functional>
#include <string>

#include "engine/base/Ref.h"
#include "engine/task/Task.h"
#include "game/battle/units/SpawnOrder.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

class BulletBehaviour;
class EntityBase;
class RoleBehaviour;
struct Shot;

// The one way onto the board and off it, for whoever calls units: barracks, piles of soldiers, summoners, artifacts.
namespace UnitSpawner {

// What a unit needs before it can come, by the id of its row. Inline once it is known in this battle; false, with a
// line in the log, when it cannot be loaded.
engine::Task<bool> Load(std::string roleId, bool isEnemy);
// Loads it and has so many ready in its pool.
engine::Task<> Prewarm(std::string roleId, bool isEnemy, int count);
// All missiles there are, before a battle begins: who shoots first must not depend on how fast a file is read.
engine::Task<> LoadAllMissiles();
// None for units that shoot nothing.
engine::Task<AssetsModule::Template> LoadMissile(std::string roleId, bool isEnemy);

// None without a running battle, without room for it, or before it was loaded; then nothing of it is left behind.
// `prepare` gives it what sets it apart, before others hear of it: what a horn adds comes on top.
RoleBehaviour* Spawn(const SpawnOrder& order, const std::function<void(RoleBehaviour&)>& prepare = {});
// Loads first. Outlives whoever asks; none once the battle is over.
engine::Task<engine::Life<RoleBehaviour>> SpawnLater(SpawnOrder order);
// Back to its pool, from wherever its life was.
void Recycle(RoleBehaviour& unit);

// With what the unit launches a missile, and one of its own kind.
Shot ShotOf(RoleBehaviour& unit, EntityBase* target, int damage);
BulletBehaviour* Shoot(RoleBehaviour& unit, const AssetsModule::Template& missile, EntityBase* target, int damage);

}  // namespace UnitSpawner
}  // namespace GameModule
