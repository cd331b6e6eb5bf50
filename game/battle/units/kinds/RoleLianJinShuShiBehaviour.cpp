// The alchemist. Throws a potion for friends or one of two for enemies.
#include "engine/base/Dice.h"
#include "game/battle/effects/AlchemistPotion.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"
#include "game/data/tables/GlobalRoleInfo.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Throws a potion whose type is drawn by dice. The type is settled first because it decides
// whether a friend or a foe is the target. ThrowPotionSkill then plays the swing, launches the
// bottle and leaves the area to a callback, which spawns it where the bottle was aimed.
constexpr float kAnywhere = 10000;

class RoleLianJinShuShiBehaviour final : public TerranBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    TerranBehaviour::Init(order);
    // Reckoned from the figure's skillSpeed and not from the current speed, so a second Init does
    // not multiply it twice.
    if (Figure()) Figure()->ChangeAnimatorSpeed(Clip::Skill, Figure()->skillSpeed * SwingSpeed());
  }

 private:
  float SkillInterval() const override { return 15; }
  void EmitSkill() override { ThrowPotionSkill().Forget(); }

  engine::Task<> ThrowPotionSkill() {
    constexpr float kThrow = 0.35f, kRadius = 2.5f, kSeconds = 3;
    // Healing, debuff and damage each need their number, whichever potion is drawn.
    if (SkillNumbers.size() < 3) co_return;
    const AlchemistPotionAreaBehaviour::Brew brew{.type = static_cast<PotionType>(engine::Dice::Shared().Range(0, 3)),
                                                  .radius = kRadius,
                                                  .duration = kSeconds,
                                                  .healPerSecond = SkillNumbers[0],
                                                  .debuffPercent = SkillNumbers[1],
                                                  .damagePerSecond = SkillNumbers[2]};
    // The target is held as a Life because it must be asked again after the swing.
    const engine::Life<EntityBase> target = brew.type == PotionType::HealAllies ? NeediestFriend() : NearestFoe();
    if (!target) {
      SetSkillRetryDelayWhenNoTarget();
      co_return;
    }
    // Remembered now, so there is still a place to throw at if the target falls during the swing.
    Vec3 place = target->Place();
    SkillHold hold(*this);
    Skills::Face(*this, place);
    const double over = Skills::PlayClip(*this);
    // The unit's own hit delay goes first, and 0.35 seconds serve if it has none.
    co_await engine::Seconds(attackDamageDelay.count > 0 ? Skills::FirstHit(*this) : kThrow, Living());
    if (target && !target->isDead) place = target->Place();
    const auto bottle = co_await AlchemistPotionProjectileBehaviour::LoadBottle(isEnemy);
    auto* thrown = BulletBehaviour::LaunchAs<AlchemistPotionProjectileBehaviour>(
        bottle, Place() + Vec3{0, 0.5f, 0}, {.point = place, .isEnemy = isEnemy, .fireObj = this});
    // Everything is captured by value, the side too, because the bottle may land after this task
    // has ended. Capturing the alchemist himself would tie the potion to his life.
    const auto burst = [blow = KeptHit(BlowOf(PropertyTemp->attack)), isEnemy = isEnemy, place, brew] {
      AlchemistPotionAreaBehaviour::Spawn(blow, isEnemy, place, brew);
    };
    if (thrown) {
      thrown->AddCallBack(burst);
    } else {
      // Without a bottle in flight the potion takes effect at once, at the same place.
      burst();
    }
    // The end was reckoned when the clip began, so this waits for what is left of it.
    co_await Skills::Until(*this, over);
  }

  EntityBase* NearestFoe() const { return BattleSearch::GetNearestRoleTarget(Place(), isEnemy, kAnywhere); }

  // The nearest one who is hurt, or else the nearest.
  EntityBase* NeediestFriend() const {
    EntityBase* nearest = nullptr;
    for (EntityBase* unit : Skills::Friends(*this, kAnywhere)) {
      // Returning the first hurt one gives the nearest because the friends come in order of
      // distance.
      if (unit->Hp() < unit->MaxHp()) return unit;
      if (!nearest) nearest = unit;
    }
    return nearest;
  }
};

const RoleTypes::Entry alchemist("1041", AddRole<RoleLianJinShuShiBehaviour>);

}  // namespace
}  // namespace GameModule
