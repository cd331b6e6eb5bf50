// Its fire bursts where it hits.
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Adds a callback to the ball in flight, so that the damage is dealt around the ball and not
// around the dragon.
class FlyDragonBehaviour final : public OrcsBehaviour {
  void OnAttackSkill(int) override {
    constexpr float kReach = 0.8f;
    if (SkillNumber <= 0 || !Bb) return;
    // Side and hit are fixed at the time of the shot. The callback uses nothing of the dragon
    // itself, which may be dead by then.
    Bb->AddCallBack([ball = Bb, isEnemy = isEnemy, hit = KeptHit(BlowOf(Skills::Power(*this, SkillNumber)))] {
      if (!ball) return;
      const engine::Vec3 place = ball->Object().Position();
      Skills::Show("ExplosionFireballSharpFire", place, 1);
      BattleSearch::DamageEnemyEntitiesInRadius(place, kReach, isEnemy, hit.Now());
    });
  }
};

const RoleTypes::Entry flyDragon("1010", AddRole<FlyDragonBehaviour>);

}  // namespace
}  // namespace GameModule
