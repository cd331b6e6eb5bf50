// Lets meteors fall on buildings.
#include "engine/scene/SceneTemplate.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/effects/MeteoriteBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/Skills.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Drops a row of meteors on a target that BattleSearch finds anew before each drop. StrikeSkill
// starts MageSkill, which keeps the mage in his skill while MeteorShower runs as a task of its own
// with a kept copy of his blow. The two share their timing through these constants.
constexpr double kRise = 0.6, kBetween = 0.5;

// What has begun to fall falls, whatever becomes of the mage.
engine::Task<> MeteorShower(KeptHit hit, bool isEnemy, int count) {
  // The shower does not wait on the mage's life, so this is what ends it when the battle is no
  // longer the same.
  const SameBattle battle;
  co_await engine::Seconds(kRise);
  for (int i = 0; i < count && battle; ++i) {
    // Sought again after the wait, so no pointer is carried across it. Without a target the
    // remaining meteors are dropped from the plan.
    const EntityBase* target = BattleSearch::GetMainTowerNearArchitecture(isEnemy);
    if (!target) co_return;
    Skills::Show(isEnemy ? "MagicCircleRed" : "MagicCircleYellow", target->Place(), 5);
    MeteoriteBehaviour::Drop(hit, isEnemy, target->Place()).Forget();
    co_await engine::Seconds(kBetween);
  }
}

class MageRoleBehaviour final : public SkillInHit<TerranBehaviour> {
  void EmitSkill() override {
    SwingForSkill(0.3f).Forget();
    SetAnimation(Clip::Attack, Clip::Idle);
  }
  void StrikeSkill() override { MageSkill().Forget(); }

  engine::Task<> MageSkill() {
    constexpr float kHigh = 30;
    SkillHold hold(*this);
    // Rounded up, so 2.5 gives three meteors.
    const int count = static_cast<int>(std::ceil(SkillNumber));
    MeteorShower(BlowOf(PropertyTemp->attack), isEnemy, count).Forget();
    const auto fire = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
        "EffectsBundle/Effects/FireballMissileFire");
    engine::SceneObject* ball =
        fire ? AssetsModule::EffectManager::Instance().GetBattleEffectFromPool(fire, static_cast<float>(kRise))
             : nullptr;
    if (ball) {
      ball->SetPosition(Place());
      engine::MoveTo(ball, Place() + Vec3{0, kHigh, 0}, 0.5f);
    }
    // Three meteors make 0.6 + 3 * 0.5 = 2.1 seconds, counted from the moment the fireball has
    // loaded.
    co_await engine::Seconds(kRise + kBetween * count, Living());
  }
};

const RoleTypes::Entry mage("1006", AddRole<MageRoleBehaviour>);

}  // namespace
}  // namespace GameModule
