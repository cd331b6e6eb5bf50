// Two armies on a real board.
#pragma once

#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "tests/game/board/BoardWorld.h"

namespace kit {

// A building that only stands there to be marched on.
class Post final : public ArchitectureBehaviour {
 public:
  int hits = 0, damage = 0;
  void Wound(const Hit& hit) override {
    ++hits;
    damage += hit.damage;
  }
};

class UnitWorld : public BoardWorld {
 public:
  // A battle with a post of each side, as far apart as their distance says.
  explicit UnitWorld(float distance = 16) {
    if (!StartBattle()) throw std::runtime_error("The battle does not begin.");
    SampleScenes::StopBuildings();
    for (const bool isEnemy : {false, true}) {
      posts_[isEnemy] = engine::SceneObject::Create("Post")->Add<Post>();
      posts_[isEnemy]->Object().SetPosition({0, 0, (isEnemy ? 0.5f : -0.5f) * distance});
      posts_[isEnemy]->isEnemy = isEnemy;
      BattleRegistry::Instance().Architectures(isEnemy).Add(*posts_[isEnemy]);
    }
  }
  Post& PostOf(bool isEnemy) { return *posts_[isEnemy]; }

  static RoleBehaviour* Spawn(std::string_view cardId, bool isEnemy, engine::Vec3 place, int level = 1) {
    SpawnOrder order = SpawnOrder::OfCard(cardId, isEnemy);
    order.place = place;
    order.cardLevel = level;
    engine::Task<engine::Life<RoleBehaviour>> spawned = UnitSpawner::SpawnLater(order);
    for (int frame = 0; frame < 120 && !spawned.Done(); ++frame) Step();
    return spawned.Take().Get();
  }

 private:
  Post* posts_[2] = {};
};

}  // namespace kit
