/*
 * Answers two kinds of questions for a side of the battle: whom to aim at, and which tiles or
 * points to use. The caller names its own side, and the opposing lists come from BattleRegistry
 * under the negated flag, while tiles come from BattleGameSceneManager. Most answers filter such a
 * list into a fresh vector and then take the nearest, a random one or a group from it. Only the
 * search for the nearest unit keeps anything between calls. Random choices share one Dice, so the
 * number and order of draws belong to the behaviour.
 */
#include "game/battle/flow/BattleSearch.h"

#include <algorithm>
#include <array>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/HexSides.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/records/PositionKey.h"

namespace GameModule {

using engine::Dice;
using engine::Vec3;

namespace {

// --- The nearest unit, remembered by half a unit of the board and a quarter of the range.
constexpr double kRemembered = 0.05;
// A power of two, so the remainder in AnswerTo keeps just the lowest nine bits of the hash.
constexpr std::size_t kMostRemembered = 512;

// Place and range are rounded to whole numbers so that askers close together ask the same
// question: x = 2.9 and x = 3.1 both become 6. The version belongs to the list of opposing units;
// once it differs, older answers no longer match.
struct Question {
  int x, z, range, version;
  bool isEnemy;
  bool operator==(const Question&) const = default;
};
// The handle is asked again before the unit is used, as the unit may be gone by then. `found`
// tells "nobody was there" from "somebody was there and has gone since", which an empty handle
// alone could not. A time of 0 marks a place that was not yet used.
struct Answer {
  Question question{};
  double time = 0;
  engine::Life<RoleBehaviour> unit;
  bool found = false;
};
// Each question has its place, which it may share: then the later one stays.
PerBattle<std::array<Answer, kMostRemembered>> answers;

// Gives the place and not yet an answer: it may hold another question, so the caller has to
// compare before reading and may overwrite it.
Answer& AnswerTo(const Question& q) {
  std::size_t hash = q.isEnemy;
  for (const int part : {q.x, q.z, q.range, q.version}) hash = hash * 397 ^ static_cast<std::size_t>(part);
  // The shift mixes higher bits into the nine that the remainder keeps; without it they would have
  // no say in the choice of the place.
  return (*answers)[(hash ^ hash >> 9) % kMostRemembered];
}

// Used by the search and again when a remembered unit is handed out, so both hold to the same
// conditions.
bool CanBeAimedAt(const RoleBehaviour& unit) {
  return unit.Alive() && !unit.isDead && !unit.StealthIng;
}

// Of units that are equally near, the one with the lower number.
RoleBehaviour* SearchNearest(Vec3 position, bool isEnemy, float range) {
  RoleBehaviour* nearest = nullptr;
  float best = range * range;
  for (EntityBase* entity : BattleRegistry::Instance().Roles(!isEnemy).Near(position, range)) {
    auto* unit = static_cast<RoleBehaviour*>(entity);
    if (!CanBeAimedAt(*unit)) continue;
    const float distance = (unit->Place() - position).SquaredLength();
    // Measured once more here, so the result does not depend on how exactly Near keeps to the
    // range. A unit exactly at the range still counts.
    if (distance > range * range) continue;
    // Squared distances within 0.0001 count as equal. Of 4.00000 and 4.00005 the unit with the
    // lower number wins, whichever of the two comes first.
    const bool equal = nearest && std::abs(distance - best) <= 1e-4f;
    if (nearest && (equal ? unit->_instanceID > nearest->_instanceID : distance > best)) continue;
    nearest = unit;
    best = distance;
  }
  return nearest;
}

// Keeps the order of the list, on which GetRandomNumberRole relies when it cuts off the end. The
// caller passes the list of the other side already. Empty places are skipped, so Count is only the
// upper limit for the result.
template <class Test>
std::vector<EntityBase*> Opposing(BattleEntities& entities, Test test) {
  std::vector<EntityBase*> found;
  found.reserve(static_cast<std::size_t>(entities.Count()));
  for (int i = 0; i < entities.Count(); ++i) {
    EntityBase* entity = entities.Get(i);
    if (entity && test(*entity)) found.push_back(entity);
  }
  return found;
}

// Asks for stealth alone, not for life as CanBeAimedAt does.
std::vector<EntityBase*> UnitsInSight(bool isEnemy) {
  return Opposing(BattleRegistry::Instance().Roles(!isEnemy),
                  [](EntityBase& entity) { return !entity.AsRole()->StealthIng; });
}

// Takes whatever the registry lists, fallen buildings included. Where only standing ones will do,
// Stands has to be asked, as GetArchitectureTarget does.
std::vector<EntityBase*> Buildings(bool isEnemy) {
  return Opposing(BattleRegistry::Instance().Architectures(!isEnemy), [](EntityBase&) { return true; });
}

// None in an empty list; of equally near ones the first.
template <class T, class PlaceOf>
auto NearestOf(const std::vector<T*>& candidates, Vec3 position, PlaceOf placeOf) {
  // Squared distances give the same order as real ones and spare the root. The result is an
  // iterator so that TakeNearest can erase by it; callers compare it with the end before they read
  // it.
  const auto distance = [&](const T* candidate) { return (placeOf(*candidate) - position).SquaredLength(); };
  return std::min_element(candidates.begin(), candidates.end(),
                          [&](const T* a, const T* b) { return distance(a) < distance(b); });
}

EntityBase* Nearest(const std::vector<EntityBase*>& candidates, Vec3 position) {
  const auto found = NearestOf(candidates, position, [](const EntityBase& entity) { return entity.Place(); });
  return found == candidates.end() ? nullptr : *found;
}

std::vector<HexBehaviour*> Hexes(const BattleGameSceneManager::Hexes& hexes, auto test) {
  std::vector<HexBehaviour*> found;
  found.reserve(hexes.size());
  for (const auto& hex : hexes) {
    if (hex && test(*hex)) found.push_back(hex.Get());
  }
  return found;
}

// Takes the nearest out of the list; none when it is empty.
HexBehaviour* TakeNearest(std::vector<HexBehaviour*>& hexes, Vec3 position) {
  // Called again and again on one list, this yields the tiles by growing distance, and each of
  // them once.
  const auto nearest = NearestOf(hexes, position, [](const HexBehaviour& hex) { return hex.Center(); });
  if (nearest == hexes.end()) return nullptr;
  HexBehaviour* hex = *nearest;
  hexes.erase(nearest);
  return hex;
}

// Something of its own side stands on one of the next two tiles ahead.
bool CheckForBuilding(const HexBehaviour& hex, bool isEnemy) {
  const HexBehaviour* ahead = &hex;
  for (int depth = 0; depth < 2; ++depth) {
    // Ahead means down the board for the enemy and up for the player.
    ahead = ahead->Neighbour(isEnemy ? WallType::Down : WallType::Up);
    // Beyond the edge nothing stands, and there is no tile from which to look further.
    if (!ahead) return false;
    if (ahead->isEnemyHex == isEnemy && (ahead->hasArchitecture || (ahead->isOpened && ahead->shouldHasWall))) {
      return true;
    }
  }
  return false;
}

// A side without a neighbour is not counted as closed. Taken from the number of sides, the result
// therefore leaves the opened neighbours and the board's edge together.
int CountClosedSides(const HexBehaviour& hex) {
  return static_cast<int>(std::ranges::count_if(HexSides::Links, [&](WallType side) {
    const HexBehaviour* neighbour = hex.Neighbour(side);
    return neighbour && !neighbour->isOpened;
  }));
}

// Takes the side that owns the tower, not the side that asks, and returns the scene's own string
// by reference.
const std::string& MainTowerKey(bool isEnemy) {
  auto& scene = BattleGameSceneManager::Instance();
  return isEnemy ? scene.enemyMainTowerKey : scene.playerMainTowerKey;
}

}  // namespace

// --- Whom

RoleBehaviour* BattleSearch::GetNearestRoleTarget(Vec3 position, bool isEnemy, float range) {
  if (!SDKModule::ABTestManager::Instance().PerformanceImproveV1IsBTest()) {
    return SearchNearest(position, isEnemy, range);
  }
  const double now = engine::Clock::GameTime();
  const Question question{engine::RoundToInt(position.x * 2), engine::RoundToInt(position.z * 2),
                          engine::RoundToInt(range * 4), BattleRegistry::Instance().Version(!isEnemy), isEnemy};
  Answer& answer = AnswerTo(question);
  // Another question in the same place, an unused place or an answer older than kRemembered leads
  // to a new search below.
  if (answer.time > 0 && answer.question == question && now - answer.time <= kRemembered) {
    // That nobody was there is remembered too, and is not checked again: a unit that has just come
    // into range may be missed until the answer is too old or the version changes.
    if (!answer.found) return nullptr;
    RoleBehaviour* unit = answer.unit.Get();
    // The unit may have died, hidden, changed sides or moved since. The distance is taken from the
    // exact position, because the one that asked first was only roughly at the same place. If a
    // check fails, the search starts anew.
    if (unit && CanBeAimedAt(*unit) && unit->isEnemy != isEnemy &&
        (unit->Place() - position).SquaredLength() <= range * range) {
      return unit;
    }
  }
  RoleBehaviour* nearest = SearchNearest(position, isEnemy, range);
  answer = {question, now, nearest, nearest != nullptr};
  return nearest;
}

EntityBase* BattleSearch::GetArchitectureTarget(Vec3 position, bool isEnemy) {
  EntityBase* nearest = nullptr;
  float best = 0;
  auto& buildings = BattleRegistry::Instance().Architectures(!isEnemy);
  for (int i = 0; i < buildings.Count(); ++i) {
    EntityBase* building = buildings.Get(i);
    if (!building || !building->Stands()) continue;
    const float distance = (building->Place() - position).SquaredLength();
    // The first standing building is taken whatever `best` holds. Of equally near ones the earlier
    // in the list stays.
    if (nearest && distance >= best) continue;
    nearest = building;
    best = distance;
  }
  return nearest;
}

EntityBase* BattleSearch::GetMainTowerNearArchitecture(bool isEnemy) {
  // MainTowerKey wants the owner and Buildings the asker, so the flag is negated in one call and
  // not in the other; both mean the opposing side.
  const std::string& key = MainTowerKey(!isEnemy);
  return key.empty() ? nullptr : Nearest(Buildings(isEnemy), DataModule::FromPositionKey(key));
}

EntityBase* BattleSearch::GetNearObj(bool isEnemy, Vec3 position, bool isRole, bool isRandom, float range,
                                     const EntityBase* excludeObj) {
  // Drawn in any case, so that all that is drawn later stays as it is.
  const bool units = Dice::Shared().Range(0, 100) > 49 || isRole;
  // One draw in two gives units, and isRole gives them whatever was drawn.
  std::vector<EntityBase*> candidates = units ? UnitsInSight(isEnemy) : Buildings(isEnemy);
  std::erase(candidates, excludeObj);
  // When no candidate is left, the buildings step in. Even a caller who sets isRole must therefore
  // be ready for a building.
  if (candidates.empty()) candidates = Buildings(isEnemy);
  if (candidates.empty()) return nullptr;
  // Drawn from the whole list: the range is applied further down and counts only for the nearest
  // one.
  if (isRandom) {
    return candidates[static_cast<std::size_t>(Dice::Shared().Range(0, static_cast<int>(candidates.size())))];
  }
  if (range > 0) {
    std::erase_if(candidates, [&](const EntityBase* entity) { return Distance(entity->Place(), position) > range; });
  }
  return Nearest(candidates, position);
}

std::vector<EntityBase*> BattleSearch::GetRandomNumberRole(bool isEnemy, int num, bool onlyRole) {
  std::vector<EntityBase*> units = UnitsInSight(isEnemy);
  // A negative number would otherwise turn into a huge unsigned one.
  const std::size_t most = static_cast<std::size_t>(std::max(num, 0));
  if (!onlyRole) {
    for (EntityBase* building : Buildings(isEnemy)) units.push_back(building);
    // The smaller of both sizes, so the list is only ever cut and not filled up with nulls. With 3
    // units, 4 buildings and num = 5, the 3 units and the first 2 buildings remain.
    units.resize(std::min(units.size(), most));
    return units;
  }
  // With too few units all are returned in list order. This also keeps the loop below from drawing
  // out of an empty list.
  if (units.size() < most) return units;
  std::vector<EntityBase*> drawn;
  while (drawn.size() < most) {
    const auto pick = units.begin() + Dice::Shared().Range(0, static_cast<int>(units.size()));
    drawn.push_back(*pick);
    units.erase(pick);
  }
  return drawn;
}

std::optional<Vec3> BattleSearch::GetMostDenseEnemyRolePosition(bool isEnemy, Vec3 source, float clusterRadius,
                                                                float searchRange) {
  std::vector<Vec3> places;
  for (const EntityBase* unit : Targets::Around(source, searchRange, isEnemy, BattleSpatialTargetMask::Roles).Seen()) {
    places.push_back(unit->Place());
  }
  std::optional<Vec3> best;
  int most = 0;
  // Each unit seen is tried as the middle of a group; the answer is the average place of the best
  // group, not the unit itself. With units at x = 0, 1 and 2 and a radius of 1, the groups have 2,
  // 3 and 2 members, and the result is x = 1.
  for (const Vec3 seed : places) {
    Vec3 sum;
    int count = 0;
    for (const Vec3 place : places) {
      if ((place - seed).SquaredLength() > clusterRadius * clusterRadius) continue;
      sum += place;
      ++count;
    }
    // A seed lies within its own radius, so the count is at least 1 and the division holds.
    const Vec3 centre = sum / static_cast<float>(count);
    // Of equally large groups the one nearer to the source wins. `best` is read only on a tie, and
    // as the first group exceeds the initial 0, it is set by then.
    if (count < most || (count == most && Distance(centre, source) >= Distance(*best, source))) continue;
    most = count;
    best = centre;
  }
  return best;
}

int BattleSearch::DamageEnemyEntitiesInRadius(Vec3 centre, float radius, bool attackerIsEnemy, const Hit& hit) {
  // With less than one point of damage Strike is not called at all, so nothing else that the hit
  // carries takes place either.
  if (hit.damage < 1) return 0;
  return Targets::Around(centre, radius, attackerIsEnemy).Strike(hit);
}

bool BattleSearch::IsLoneUnit(const EntityBase& entity) {
  constexpr float kNear = 2;
  BattleRegistry& registry = BattleRegistry::Instance();
  // Here the flag is not negated: the lists are those of the entity's own side.
  for (BattleEntities* entities : {static_cast<BattleEntities*>(&registry.Roles(entity.isEnemy)),
                                   static_cast<BattleEntities*>(&registry.Architectures(entity.isEnemy))}) {
    for (const EntityBase* other : entities->Near(entity.Place(), kNear)) {
      // The entity itself may be among those found. One at a distance of exactly 2 is no longer
      // near.
      if (other != &entity && other->Alive() && Distance(other->Place(), entity.Place()) < kNear) return false;
    }
  }
  return true;
}

// --- Where

std::vector<Vec3> BattleSearch::GetRoleBornPos(Vec3 position, bool isEnemy, int count) {
  auto hexes = Hexes(BattleGameSceneManager::Instance().allHexObjBehaviour,
                     [](const HexBehaviour& hex) { return !hex.isOpened; });
  // On the side from which the next enemy comes.
  if (const RoleBehaviour* near = SearchNearest(position, isEnemy, 6)) {
    // Positive when the opponent stands at a smaller x; then tiles at a larger x go. With position
    // 4 and an opponent at 1, a tile at 6 gives 3 * 2 > 0 and is dropped, one at 3 stays. Tiles
    // straight ahead stay in any case.
    const float side = position.x - near->Place().x;
    std::erase_if(hexes, [&](const HexBehaviour* hex) { return side * (hex->Center().x - position.x) > 0; });
  }
  // Not into a dead end.
  std::vector<HexBehaviour*> open;
  open.reserve(hexes.size());
  const std::array forward =
      isEnemy ? std::array{WallType::LeftDown, WallType::RightDown} : std::array{WallType::LeftUp, WallType::RightUp};
  for (HexBehaviour* hex : hexes) {
    // One closed tile diagonally ahead is enough to go on from here.
    if (std::any_of(forward.begin(), forward.end(), [&](WallType side) {
          const HexBehaviour* next = hex->Neighbour(side);
          return next && !next->isOpened;
        })) {
      open.push_back(hex);
    }
  }
  // If each tile is a dead end, the unfiltered list stays in use.
  if (!open.empty()) hexes = std::move(open);

  std::vector<Vec3> places;
  // Each turn either adds a place or takes a tile from the list, so the loop ends. Once the tiles
  // run out, the position itself fills the rest, and the caller gets exactly as many places as
  // asked for.
  while (static_cast<int>(places.size()) < count) {
    const HexBehaviour* hex = TakeNearest(hexes, position);
    if (!hex) {
      places.push_back(position);
      continue;
    }
    // The enemy moves towards smaller z, so the sign is turned: from z = 10 a tile at z = 8 lies 2
    // ahead. Tiles behind, or with a building of the own side before them, are used up without
    // giving a place.
    const float ahead = (hex->Center().z - position.z) * (isEnemy ? -1.f : 1.f);
    if (ahead >= 0 && !CheckForBuilding(*hex, isEnemy)) places.push_back(GetRandomPositionOnHexEdge(hex->Center()));
  }
  return places;
}

std::vector<Vec3> BattleSearch::GetHexTargetPosNoThisFoot(Vec3 position, int num) {
  auto hexes = Hexes(BattleGameSceneManager::Instance().allHexObjBehaviour,
                     [&](const HexBehaviour& hex) { return !hex.isOpened && Distance(hex.Center(), position) > 1; });
  std::vector<Vec3> places;
  while (static_cast<int>(places.size()) < num) {
    const HexBehaviour* hex = TakeNearest(hexes, position);
    if (!hex) break;
    places.push_back({hex->Center().x, 0, hex->Center().z});
  }
  return places;
}

// Anywhere within the tile with the same chance: a triangle of it, and a point of that.
Vec3 BattleSearch::GetRandomPositionOnHexEdge(Vec3 centre) {
  // 0.8660254 is half the root of 3: the corners lie at the distance a from the centre, two of
  // them straight ahead and behind.
  constexpr float a = HexManager::hexSize, w = a * 0.8660254f;
  constexpr std::array<engine::Vec2, 6> corners{{{0, a}, {w, a / 2}, {w, -a / 2}, {0, -a}, {-w, -a / 2}, {-w, a / 2}}};
  const auto corner = static_cast<std::size_t>(Dice::Shared().Range(0, 6));
  float first = Dice::Shared().Value(), second = Dice::Shared().Value();
  // Both values together span a parallelogram, of which the triangle is one half. Points of the
  // other half are mirrored back, 0.8 and 0.7 becoming 0.2 and 0.3, which keeps the chances even.
  if (first + second > 1) {
    first = 1 - first;
    second = 1 - second;
  }
  const engine::Vec2 offset = corners[corner] * first + corners[(corner + 1) % 6] * second;
  return centre + Vec3{offset.x, 0, offset.y};
}

HexBehaviour* BattleSearch::GetMainTowerForwardHex(bool isEnemy) {
  HexBehaviour* hex = GetDesignatedKeyHex(MainTowerKey(isEnemy));
  // Goes on until no neighbour is left in that direction. Without a tile for the key the result is
  // null.
  while (hex) {
    HexBehaviour* next = hex->Neighbour(isEnemy ? WallType::Down : WallType::Up);
    if (!next) break;
    hex = next;
  }
  return hex;
}

HexBehaviour* BattleSearch::GetDesignatedKeyHex(std::string_view key) {
  const auto found = Hexes(BattleGameSceneManager::Instance().allHexObjBehaviour,
                           [&](const HexBehaviour& hex) { return hex.key == key; });
  return found.empty() ? nullptr : found.front();
}

bool BattleSearch::IsInnerHex(const HexBehaviour& hex) {
  // With six sides, a tile at the edge that has three neighbours, two of them closed, gives 6 - 2
  // = 4 and counts as inner.
  return kHexSides - CountClosedSides(hex) > 3;
}

bool BattleSearch::IsHexSurrounded(const HexBehaviour& hex) {
  return kHexSides - CountClosedSides(hex) > 2;
}

std::vector<HexBehaviour*> BattleSearch::GetSpecialNearHex(bool isEnemy) {
  auto& scene = BattleGameSceneManager::Instance();
  const auto hexes = Hexes(scene.StayHexes(isEnemy), [](const HexBehaviour& hex) { return hex.canOpen; });
  std::vector<HexBehaviour*> near;
  for (const Vec3 special : scene.specialHexPos) {
    const auto nearest = NearestOf(hexes, special, [](const HexBehaviour& hex) { return hex.Center(); });
    // Two special places may share their nearest tile, which is then listed once, so the result
    // can be shorter than specialHexPos. If no tile can be opened, it is empty.
    if (nearest != hexes.end() && std::find(near.begin(), near.end(), *nearest) == near.end()) near.push_back(*nearest);
  }
  return near;
}

}  // namespace GameModule
