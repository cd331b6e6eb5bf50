#pragma once

#include <optional>
#include <vector>

#include "engine/base/Vec.h"
#include "game/battle/effects/EntityBase.h"

namespace GameModule {

class HexBehaviour;

// Whom to go for and where to stand, as the battle's rules answer it. `isEnemy` is the side that asks. All that lies
// within some radius is found by Targets.
namespace BattleSearch {

// The nearest opposing unit within the range that lives and can be seen. Every unit and tower asks this all the time,
// so an answer may be up to 0.05 s old.
RoleBehaviour* GetNearestRoleTarget(engine::Vec3 position, bool isEnemy, float range);
// The nearest opposing building, wherever it is.
EntityBase* GetArchitectureTarget(engine::Vec3 position, bool isEnemy);
// The opposing building nearest to the opposing main tower, fallen or not.
EntityBase* GetMainTowerNearArchitecture(bool isEnemy);
// Somebody or something of the other side, by chance a unit or a building; a range of 0 has no limit.
EntityBase* GetNearObj(bool isEnemy, engine::Vec3 position, bool isRole, bool isRandom, float range,
                       const EntityBase* excludeObj = nullptr);
// Units first, then buildings up to the number; with onlyRole units alone, by chance.
std::vector<EntityBase*> GetRandomNumberRole(bool isEnemy, int num, bool onlyRole);
// Where the most opposing units stand together.
std::optional<engine::Vec3> GetMostDenseEnemyRolePosition(bool isEnemy, engine::Vec3 source, float clusterRadius,
                                                          float searchRange);
// Strikes all that oppose the attacker's side, also when whoever dealt the blow has fallen meanwhile. Returns the
// number of those hit.
int DamageEnemyEntitiesInRadius(engine::Vec3 centre, float radius, bool attackerIsEnemy, const Hit& hit);
// Nobody and nothing else of its side is near it.
bool IsLoneUnit(const EntityBase& entity);

// --- Places
// Where a barracks lets its units appear.
std::vector<engine::Vec3> GetRoleBornPos(engine::Vec3 position, bool isEnemy, int count);
// The nearest closed tiles, but for the one underfoot; fewer where there are not so many.
std::vector<engine::Vec3> GetHexTargetPosNoThisFoot(engine::Vec3 position, int num);
engine::Vec3 GetRandomPositionOnHexEdge(engine::Vec3 centre);
// The farthest tile straight ahead of the own main tower.
HexBehaviour* GetMainTowerForwardHex(bool isEnemy);
HexBehaviour* GetDesignatedKeyHex(std::string_view key);
// More than three of the sides round a tile are opened land or the board's edge; and more than two.
bool IsInnerHex(const HexBehaviour& hex);
bool IsHexSurrounded(const HexBehaviour& hex);
// Tiles that a side may open, the nearest one to each special tile.
std::vector<HexBehaviour*> GetSpecialNearHex(bool isEnemy = true);

}  // namespace BattleSearch
}  // namespace GameModule
