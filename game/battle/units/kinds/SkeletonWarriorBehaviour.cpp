// Dashes from one enemy to the next, faster than anybody can strike.
#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Dashes through a list of foes fixed at the start and strikes each one reached. The warrior is
// invincible for as long as the hold lasts. Targets are kept as Life handles, because several
// waits lie between choosing and striking them.
class SkeletonWarriorBehaviour final : public UndeadBehaviour {
  void EmitSkill() override { SkeletonWarriorSkill().Forget(); }

  engine::Task<> SkeletonWarriorSkill() {
    constexpr float kSight = 10, kLongest = 0.6f, kRest = 0.2f;
    std::vector<engine::Life<EntityBase>> targets;
    for (EntityBase* target : Skills::Foes(*this, Place(), kSight, static_cast<int>(SkillNumber))) {
      targets.emplace_back(target);
    }
    if (targets.empty()) {
      // Nothing has been spent yet, so the skill stays ready for the first foe in sight.
      KeepSkillReady();
      co_return;
    }
    SkillHold hold(*this, true);
    hold.MakeInvincible();
    SetAnimation(Clip::Attack, Clip::Idle);
    co_await engine::Seconds(0.1, Living());
    for (const auto& target : targets) {
      // Passes over targets that are gone, and over the rest of the list once the game is not
      // running.
      if (!target || !CoreGameManager::Gaming) continue;
      TurnTo(target->Place());
      // The farther the target, the faster the dash.
      const float far = Distance(target->Place(), Place()),
                  seconds = std::min(kLongest, kLongest / std::max(far, 0.1f));
      // At a distance of 3 the dash takes 0.6 / 3 = 0.2 seconds, at 1 or less the full 0.6. The
      // floor of 0.1 avoids dividing by zero.
      Skills::ShowOn(*this, "SwordTrailShadow", seconds + kRest);
      engine::MoveTo(&Object(), Skills::PlaceAt(*this, target->Place()), seconds);
      co_await engine::Seconds(seconds, Living());
      // Asked again, since the target may have fallen during the dash.
      if (target && !target->isDead) target->Wound(BlowOf(PropertyTemp->attack));
      co_await engine::Seconds(kRest, Living());
    }
  }
};

const RoleTypes::Entry skeletonWarrior("1014", AddRole<SkeletonWarriorBehaviour>);

}  // namespace
}  // namespace GameModule
