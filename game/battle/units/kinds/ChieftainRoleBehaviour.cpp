// Slams the ground, and whoever stands near is stunned.
#include "game/battle/units/Skills.h"
#include "game/meta/cards/ResolvedGoldSkillVariant.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Stuns and wounds the foes around the unit, with a second, wider slam in one skill form.
// EmitSkill lets the skill go only against a role within kReach. ChieftainSkill works out radius
// and stun, and both slams go through Slam. These two constants stand in where the card gives no
// positive value.
constexpr float kReach = 3, kStun = 3;

class ChieftainRoleBehaviour final : public SkillAlone<OrcsBehaviour> {
  void EmitSkill() override {
    const EntityBase* target = TargetBehaviour.Get();
    // The check uses kReach even where SkillNumbers widens the slam itself.
    if (TargetType == GameModule::TargetType::Role && target && Distance(target->Place(), Place()) <= kReach) {
      ChieftainSkill().Forget();
    } else {
      KeepSkillReady();
    }
  }

  engine::Task<> ChieftainSkill() {
    const float radius = SkillNumbers.size() > 1 && SkillNumbers[1] > 0 ? SkillNumbers[1] : kReach;
    const float stun =
        CurrentGoldSkillVariant && CurrentGoldSkillVariant->Duration > 0 ? CurrentGoldSkillVariant->Duration : kStun;
    {
      // The hold ends with this block, so the unit is free again while the follow-up is still
      // waiting.
      SkillHold hold(*this);
      SetAnimation(Clip::Attack, Clip::Idle, true);
      // Waits for the moment the attack clip lands its first hit, so that slam and swing meet.
      co_await engine::Seconds(Skills::FirstHit(*this), Living());
      Slam(radius, stun, Skills::Power(*this, SkillNumber), 2, 1.5f);
    }
    if (!HasSkillForm("Chieftain_FollowUpStunOnly")) co_return;
    co_await engine::Seconds(Skills::FormNumber(*this, "followUpDelay", 1), Living());
    // A radius of 3 grows to 4.5 with the default scale. The max keeps a scale below 1 from making
    // the second slam smaller than the first. Its damage is 0, so it only stuns.
    Slam(std::max(radius, radius * Skills::FormNumber(*this, "followUpRadiusScale", 1.5f)),
         Skills::FormNumber(*this, "followUpStunDuration", stun), 0, 4, 1.8f);
  }

  void Slam(float radius, float stun, int damage, float wave, float stones) {
    Skills::Show("ToonBodySlam", Place(), wave);
    Skills::Show("GibletExplodeStone", Place() + Vec3{0, 0.5f, 0}, stones);
    for (EntityBase* target : Skills::Foes(*this, Place(), radius)) {
      target->Wound(BlowOf(damage));
      target->AsRole()->Dizzy(stun);
    }
  }
};

const RoleTypes::Entry chieftain("1033", AddRole<ChieftainRoleBehaviour>);

}  // namespace
}  // namespace GameModule
