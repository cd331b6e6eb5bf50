// Rises into the air, out of everybody's reach, and spits fire at somebody.
#include "engine/tween/SceneTweens.h"
#include "game/battle/effects/DragonKnightBulletBahaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Flies up, spits one fireball and lands where it started. DragonKnightSkill runs the flight on
// fixed waits and reaches Spit through AtkCallBack, the same road an ordinary attack takes. The
// two tasks share skillTarget_, which tells Spit whom to hit, and spat_, which tells the flight
// whether a ball really left.
constexpr float kHeight = 6;

class DragonKnightRoleBehaviour final : public TerranBehaviour {
 public:
  void EmitSkill() override { DragonKnightSkill().Forget(); }
  void AtkCallBack(int attackNum) override {
    if (isDead) return;
    // Only an attack made during the skill becomes a fireball; the others go to the base class.
    if (!Skilling || !HasSkill()) return TerranBehaviour::AtkCallBack(attackNum);
    Spit().Forget();
  }

 private:
  engine::Task<> DragonKnightSkill() {
    SkillHold hold(*this, true);
    spat_ = false;
    // Place and stance are kept from before the climb, because the tweens change both.
    const Vec3 beginPos = Place();
    const engine::Quat stance = Object().Rotation();
    engine::MoveTo(&Object(), beginPos + Vec3{0, kHeight, 0}, 1);
    Roll().Forget();
    co_await engine::Seconds(1, Living());
    // The search is given a default position instead of its own place.
    if (EntityBase* target = BattleSearch::GetNearObj(isEnemy, {}, false, true, -1)) {
      skillTarget_ = target;
      engine::LookAtTo(&Object(), target->Place(), 0.2f);
      co_await engine::Seconds(0.2, Living());
      SetAnimation(Clip::Attack, Clip::Idle);
      AtkCallBack(PropertyTemp->attack);
      // Besides letting the clip play, this gives Spit time to load its missile and set spat_
      // before it is read below.
      co_await engine::Seconds(0.5, Living());
    }
    engine::MoveTo(&Object(), beginPos, 0.5f);
    co_await engine::Seconds(0.5, Living());
    // Set outright after the tween, so that the unit ends exactly where it began.
    Object().SetPosition(beginPos);
    Object().SetRotation(stance);
    if (!spat_) SetSkillRetryDelayWhenNoTarget();
  }

  // On its way up, once it is clear of the ground.
  engine::Task<> Roll() {
    // The turn runs from 0.2 to 0.8 seconds, so it is over before the flight turns toward its
    // target at 1 second.
    co_await engine::Seconds(0.2, Living());
    engine::TurnAboutOwnAxes(&Object(), {0, 0, 360}, 0.6f);
  }

  engine::Task<> Spit() {
    const auto ball = co_await Skills::LoadMissile("DragonKnightFireBall");
    // Loading may have taken a while, and the chosen target may be gone, so another is looked for.
    EntityBase* target = skillTarget_.Get();
    if (!target) target = BattleSearch::GetNearObj(isEnemy, {}, false, true, -1);
    if (!ball || !target) co_return;
    auto* fire = Skills::Shoot<DragonKnightBulletBahaviour>(*this, ball, target,
                                                            PropertyTemp->attack * static_cast<int>(SkillNumber));
    if (fire) fire->critObb = PropertyTemp->critObb;
    spat_ = fire != nullptr;
  }

  engine::Life<EntityBase> skillTarget_;
  // Fire, on its present flight.
  bool spat_ = false;
};

const RoleTypes::Entry dragonKnight("1012", AddRole<DragonKnightRoleBehaviour>);

}  // namespace
}  // namespace GameModule
