// Leaps at somebody in flames, or splits into dragons of fire.
#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/PandaFireDragonSplitHelper.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Has two skills and chooses between them by the skill form. With the split form, Split gathers
// its figures into a PandaFireDragonSplitHelper and runs it. Otherwise PandaSkill leaps to a unit
// and strikes the foes around the landing place.
class PandaHeroRoleBehaviour final : public OrcsBehaviour {
  void EmitSkill() override {
    if (HasSkillForm("Panda_TripleFireDragonSplit")) {
      // Split reports whether the helper went to work; if not, the skill is tried again after the
      // delay.
      if (!Split()) SetSkillRetryDelayWhenNoTarget();
    } else if ((TargetBehaviour && TargetType == GameModule::TargetType::Architecture) ||
               BattleRegistry::Instance().Roles(!isEnemy).Count() == 0) {
      // The leap is meant for units, so it waits while he is busy with a building or the other
      // side has no units.
      KeepSkillReady();
    } else {
      PandaSkill().Forget();
    }
  }

  engine::Task<> PandaSkill() {
    constexpr float kReach = 2, kAnywhere = 10000, kLeap = 0.2f;
    SkillHold hold(*this, true);
    Skills::ShowOn(*this, "FireBigYellowV2", 0.1f + kLeap + Skills::FirstHit(*this));
    SetAnimation(Clip::Attack, Clip::Idle);
    co_await engine::Seconds(0.1, Living());
    const EntityBase* target = TargetBehaviour.Get();
    // The target may have died or gone during the short wait, so the nearest unit takes its place.
    if (!target || target->isDead) target = BattleSearch::GetNearestRoleTarget(Place(), isEnemy, kAnywhere);
    if (!target) co_return;
    engine::MoveTo(&Object(), Skills::PlaceAt(*this, target->Place()), kLeap);
    // The longer of the two times counts: a first hit at 0.35 waits 0.35, one at 0.1 waits the 0.2
    // of the leap. A shorter wait would strike before he has landed.
    co_await engine::Seconds(std::max(kLeap, Skills::FirstHit(*this)), Living());
    Skills::Show("ExplosionFireballSharpFire", Place(), 2);
    Skills::Foes(*this, Place(), kReach).Strike(BlowOf(Skills::Power(*this, SkillNumber)));
  }

  bool Split() {
    const auto figure = [this](const char* name, float otherwise) {
      return Skills::FormNumber(*this, name, otherwise);
    };
    const float path = SkillNumber > 0 ? SkillNumber : 1;
    // The second number is for the explosion. If it is missing or not positive, the path number
    // serves for both: with 2 and 0, both use 2.
    const float burst = SkillNumbers.size() > 1 && SkillNumbers[1] > 0 ? SkillNumbers[1] : path;
    return PandaFireDragonSplitHelper{.DragonCount = static_cast<int>(figure("dragonCount", 3)),
                                      .PathDamage = Skills::PowerRounded(*this, path),
                                      .ExplosionDamage = Skills::PowerRounded(*this, burst),
                                      .ExplosionRadius = figure("explosionRadius", 2),
                                      .SearchRange = figure("searchRange", 10000),
                                      .PathHitRadius = figure("pathHitRadius", 1),
                                      .DashDistance = figure("dashDistance", 10),
                                      .DashDuration = figure("dashDuration", 0.45f),
                                      .ReappearScatterRadius = figure("reappearScatterRadius", 0.8f)}
        .Execute(*this);
  }
};

const RoleTypes::Entry panda("1035", AddRole<PandaHeroRoleBehaviour>);

}  // namespace
}  // namespace GameModule
