// Hundreds of units of both sides on their way over a settled map, with what a battle does around them: logic steps by
// side on alternate frames, walls that are hit until they fall.
#pragma once

#include "engine/base/Clock.h"
#include "engine/scene/Scene.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/RoleHexMover.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace kit {

class March {
 public:
  struct Unit {
    RoleHexMover* mover;
    HexMoveCamp camp;
    engine::SceneObject* target;
  };

  March(int count, int walls, unsigned seed) : random_(seed) {
    UseHexMovement(true);
    board.Settle(walls, seed);
    runtime.Clear();
    runtime.TryRebuildGraph(board);
    // Under one parent, as a battle keeps them.
    engine::SceneObject* parent = engine::SceneObject::Create("Units");
    for (int i = 0; i < count; ++i) {
      engine::SceneObject* object = engine::SceneObject::Create("unit", parent);
      object->SetPosition(Somewhere());
      units.push_back({object->Add<RoleHexMover>(), static_cast<HexMoveCamp>(i % 2)});
    }
    for (int i = 0; i < 40; ++i) {
      places_.push_back(engine::SceneObject::Create("place"));
      places_.back()->SetPosition(Somewhere());
    }
    for (Unit& unit : units) {
      unit.target = NextTarget();
      // The engine keeps a record for everything that was ever referred to; here that is everybody from the start.
      engine::Ref<engine::SceneObject>{&unit.mover->Object()};
    }
  }
  ~March() {
    engine::Scene::Clear();
    runtime.Clear();
  }

  // All that the paths do in a frame. The clock is the caller's.
  void Frame() {
    runtime.BeginPathRebuildSchedulingFrame();
    for (Unit& unit : units) {
      if (static_cast<int>(unit.camp) == engine::Clock::Frame() % 2) Step(unit);
    }
    runtime.ProcessQueuedPathRebuilds();
    RoleHexMover::MoveAll(engine::Clock::DeltaTime());
  }

  // A tile opens, or loses its building.
  void ChangeATile() {
    HexNode& tile = board.At(random_() % board.Count());
    tile.HasArchitecture = !tile.HasArchitecture;
    tile.IsOpened = true;
    runtime.NotifyHexChanged(tile.Coord);
  }

  PathBoard board = PathBoard::Rectangle();
  HexPathRuntimeService& runtime = HexPathRuntimeService::Instance();
  std::vector<Unit> units;
  int arrivals = 0, fallenWalls = 0;

 private:
  engine::Vec3 Somewhere() {
    const auto scatter = [this] { return static_cast<float>(random_() % 100) / 100 - .5f; };
    return board.At(random_() % board.Count()).WorldCenter + engine::Vec3{scatter(), 0, scatter()};
  }
  // Half of the units are after others that walk themselves.
  engine::SceneObject* NextTarget() {
    if (random_() % 2) return places_[random_() % places_.size()];
    return &units[random_() % units.size()].mover->Object();
  }

  void Step(Unit& unit) {
    engine::SceneObject& object = unit.mover->Object();
    if (unit.target == &object || Distance(object.Position(), unit.target->Position()) <= 1) {
      ++arrivals;
      unit.target = NextTarget();
    }
    HexCoord end;
    runtime.TryResolveHex(unit.target->Position(), end);
    PathWallBlockInfo block;
    if (unit.mover->TryGetCurrentWallBlock(end, unit.camp, block) &&
        HexWallBlockResolver::IsWallInAttackRange(block.WallPosition, object.Position(), 1)) {
      // One hit in five hundred brings the wall down.
      if (random_() % 500 == 0) {
        board.SetWall(block.Wall.Hex, block.Wall.Side, HexWallState::None);
        runtime.NotifyWallChanged(block.Wall);
        ++fallenWalls;
      }
      return;
    }
    unit.mover->SetAttackTarget(unit.target, unit.camp, 1, 1.5f, .3f, .18f);
    unit.mover->Tick();
  }

  std::mt19937 random_;
  std::vector<engine::SceneObject*> places_;
};

}  // namespace kit
