/*
 * Decides on which sides of a tile walls stand, keeps them in step with the neighbours, and lets
 * them take blows meant for the tile. Judge compares the tile with each neighbour and calls Build
 * or Hide, which report to BoardPaths only when a wall really appears or goes. Each side holds a
 * reference to its wall and a mark of its own that it has fallen. RecordFallen copies that mark
 * from the wall, and from then on Build leaves the side empty.
 */
#include "game/battle/board/HexWalls.h"

#include <limits>

#include "engine/base/Log.h"
#include "engine/scene/Layers.h"
#include "game/battle/board/BoardPaths.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexSides.h"
#include "game/battle/board/HexTemplates.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {
namespace {

constexpr int kHitPoints = 100;

bool HasBuilding(const HexBehaviour& hex) {
  return hex.hasArchitecture || hex.HasGoldMineRevampWallPresence();
}

// A missing neighbour, as at the board's edge, counts as no building.
bool HasBuildingOf(const HexBehaviour* hex, bool isEnemy) {
  return hex && hex->isEnemyHex == isEnemy && HasBuilding(*hex);
}

bool IsLivingEmptyOf(const HexBehaviour* hex, bool isEnemy) {
  return hex && hex->IsNullHex() && !hex->isDestroy && hex->isEnemyHex == isEnemy;
}

// Towards this neighbour a building needs a wall.
bool EndsLandOf(const HexBehaviour* hex, bool isEnemy) {
  // The board's edge and land of the other side both end the land.
  if (!hex || hex->isEnemyHex != isEnemy) return true;
  // True for a tile that is closed and intact (false, false) and for one opened and destroyed
  // (true, true). An opened, intact tile without a building needs no wall towards it.
  return !HasBuilding(*hex) && hex->isOpened == hex->isDestroy;
}

bool IsClosedSpecial(const HexBehaviour* hex) {
  return hex && hex->isSpecialHex && !hex->isOpened;
}

int LayerOf(bool isEnemy) {
  return isEnemy ? engine::kEnemyWallLayer : engine::kPlayerWallLayer;
}

}  // namespace

// Hidden and broken walls are counted too. With four walls and room for two it logs once, stops
// and returns 2, so the result never exceeds the size of the list.
int HexWalls::GetNonAlloc(std::span<StoneWallBehaviour*> results) const {
  int count = 0;
  for (const WallType side : HexSides::Walls) {
    StoneWallBehaviour* wall = At(side);
    if (!wall) continue;
    if (count == static_cast<int>(results.size())) {
      engine::Log::Error("[HexBehaviour] B 组城墙缓冲容量不足，已跳过后续城墙。hex=" + hex_.key +
                         ", bufferLength=" + std::to_string(results.size()) + ", wallObject=" + wall->Object().Name());
      break;
    }
    results[count++] = wall;
  }
  return count;
}

// There are three outcomes. An opened tile without a building gets walls only while it is joined
// to a building of its side. A tile with no own land beside it loses its walls. A tile with a
// building is judged side by side once something near it is open; otherwise its walls stay as they
// are.
void HexWalls::Judge() {
  const bool isEnemy = hex_.isEnemyHex;
  const auto decide = [&](auto needsWall) {
    for (const WallType side : HexSides::Links) {
      const HexBehaviour* neighbour = hex_.Neighbour(side);
      // A special tile that is still closed gets no wall towards it, even where the rule asks for
      // one.
      if (needsWall(neighbour) && !IsClosedSpecial(neighbour)) {
        Build(side);
      } else {
        Hide(side);
      }
    }
  };
  if (hex_.IsNullHex() && !hex_.hasArchitecture) {
    if (!IsJoinedToBuilding()) return HideAll();
    return decide([&](const HexBehaviour* neighbour) {
      // A null neighbour fails both tests, so the board's edge gets a wall.
      return !(HasBuildingOf(neighbour, isEnemy) && !neighbour->isDestroy) && !IsLivingEmptyOf(neighbour, isEnemy);
    });
  }
  bool nearLand = false;
  for (const WallType side : HexSides::Links) {
    const HexBehaviour* neighbour = hex_.Neighbour(side);
    nearLand |= HasBuildingOf(neighbour, isEnemy) || IsLivingEmptyOf(neighbour, isEnemy);
  }
  if (!nearLand) return HideAll();
  if (HasBuilding(hex_) && hex_.NearHasOpen()) {
    decide([&](const HexBehaviour* neighbour) { return EndsLandOf(neighbour, isEnemy); });
  }
}

// Searches outwards over opened tiles of the same side until one of them touches a building. If A
// and B are empty and B lies beside a building, A puts B on the stack, B finds the building, and
// the answer is true.
bool HexWalls::IsJoinedToBuilding() const {
  // Every search has a number of its own, so that nothing needs to be cleared.
  static int search = 0;
  // Kept between calls to reuse its memory. It is shared by all tiles, so one search must end
  // before another begins.
  static std::vector<const HexBehaviour*> waiting;
  ++search;
  waiting.assign(1, &hex_);
  hex_.lastSearch = search;
  while (!waiting.empty()) {
    const HexBehaviour* hex = waiting.back();
    waiting.pop_back();
    for (const WallType side : HexSides::Columns) {
      const HexBehaviour* next = hex->Neighbour(side);
      if (HasBuildingOf(next, hex->isEnemyHex)) return true;
      if (!next || next->lastSearch == search || !next->IsNullHex() || next->isEnemyHex != hex_.isEnemyHex) continue;
      // Marked when pushed, not when popped, so that a tile reached from two sides is not put on
      // the stack twice.
      next->lastSearch = search;
      waiting.push_back(next);
    }
  }
  return false;
}

void HexWalls::Build(WallType side) {
  Side& place = sides_[static_cast<int>(side)];
  // Asked before the wall itself, so a fallen side is neither shown again nor rebuilt.
  if (place.isDead) return;
  if (StoneWallBehaviour* wall = place.wall.Get()) {
    // Already standing: leave without telling BoardPaths, since nothing changed. Judge can
    // therefore be called again at no such cost.
    if (wall->Object().ActiveSelf()) return;
    // The same wall comes back as it was; InitInfo is not run again.
    wall->Object().SetActive(true);
  } else {
    // It rises once the tile lies still.
    if (hex_.IsTurningOver()) return;
    engine::SceneObject* object = HexTemplates::MakeWall(hex_.isEnemyHex, side, WallPosition(hex_.Center(), side));
    if (!object) return engine::Log::Error("想要实例化的墙资源是空的");
    wall = object->Add<StoneWallBehaviour>();
    wall->InitInfo(kHitPoints, side, hex_.isEnemyHex, hex_);
    place.wall = wall;
    object->SetName(object->Name() + "_" + std::string(engine::EnumName(side)));
    object->SetLayer(LayerOf(hex_.isEnemyHex), true);
    object->SetParent(&hex_.Object());
  }
  BoardPaths::WallChanged(hex_, side);
}

void HexWalls::Hide(WallType side) {
  StoneWallBehaviour* wall = At(side);
  if (!wall || !wall->Object().ActiveSelf()) return;
  // Only switched off, so that Build can bring it back.
  wall->Object().SetActive(false);
  BoardPaths::WallChanged(hex_, side);
}

void HexWalls::HideAll() {
  for (const WallType side : HexSides::Links) Hide(side);
}

void HexWalls::DestroyAll() {
  for (const WallType side : HexSides::Links) {
    if (StoneWallBehaviour* wall = At(side)) {
      // Marked before Destroy and WallChanged, so that both already deal with a broken wall.
      wall->isDead = true;
      engine::Destroy(&wall->Object());
      BoardPaths::WallChanged(hex_, side);
    }
  }
}

// Reaches hidden walls as well, so that they belong to the right side when they are shown again.
void HexWalls::ChangeIsEnemy(bool isEnemy) {
  for (const WallType side : HexSides::Columns) {
    StoneWallBehaviour* wall = At(side);
    if (!wall) continue;
    wall->Object().SetLayer(LayerOf(isEnemy), true);
    wall->ChangeIsEnemy(isEnemy);
  }
}

void HexWalls::RecordFallen() {
  for (const WallType side : HexSides::Columns) {
    if (const StoneWallBehaviour* wall = At(side); wall && wall->isDead) sides_[static_cast<int>(side)].isDead = true;
  }
}

void HexWalls::Tick() {
  for (const WallType side : HexSides::Columns) {
    if (StoneWallBehaviour* wall = At(side)) wall->MyUpdate();
  }
}

void HexWalls::HideUI() {
  for (const WallType side : HexSides::Columns) {
    if (StoneWallBehaviour* wall = At(side)) wall->UIHide();
  }
}

// False means the blow ends here: the game is not running, or a wall took it. True lets it go on
// to what stands behind.
bool HexWalls::Wound(const Hit& hit) {
  if (!CoreGameManager::Gaming) return false;
  // Nobody stands before a wall whose place nobody knows.
  if (!hit.attacker) return true;
  StoneWallBehaviour* wall = Nearest(hit.attacker->Object().Position());
  if (!wall || !wall->IsStanding()) {
    RecordFallen();
    return true;
  }
  // Passed on as a melee blow, whatever kind the hit itself names.
  wall->Wound({.damage = hit.damage,
               .id = hit.id,
               .isBuild = hit.isBuild,
               .attacker = hit.attacker,
               .atkWayType = DataModule::AtkWayType::Melee});
  // The fall is recorded at once, so the next Judge cannot restore the wall. The blow that breaks
  // it still returns false and does not go on to the tile.
  if (wall->isDead) {
    RecordFallen();
    AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::BuildDead, &hex_.Object());
  }
  return false;
}

StoneWallBehaviour* HexWalls::Nearest(engine::Vec3 target) const {
  StoneWallBehaviour* nearest = nullptr;
  float distance = std::numeric_limits<float>::infinity();
  for (const WallType side : HexSides::Columns) {
    StoneWallBehaviour* wall = At(side);
    if (!wall) continue;
    const float way = Distance(wall->Object().Position(), target);
    // On equal distances the side that comes first in Columns stays the nearest.
    if (way >= distance) continue;
    nearest = wall;
    distance = way;
  }
  if (!nearest) return nullptr;
  // Who stands farther from the wall than the next gap does comes through the gap.
  const engine::Vec3 place = nearest->Object().Position();
  // The attacker's distance to the wall is compared with the wall's distance to each gap. Standing
  // 3 from the wall, with a gap 2 from it, gives null and the blow goes through. A hidden wall is
  // no gap, as At still returns it.
  engine::Vec3 centre = hex_.Center();
  for (const WallType side : HexSides::Columns) {
    if (At(side)) continue;
    engine::Vec3 gap = WallPosition(centre, side);
    // Measured at the tile's own height, whatever height WallPosition gives.
    gap.y = centre.y;
    if (distance > Distance(place, gap)) return nullptr;
  }
  return nearest;
}

}  // namespace GameModule
