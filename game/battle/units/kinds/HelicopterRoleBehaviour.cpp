// Fires missiles at everybody below.
#include "game/battle/effects/HelicopterBulletBehaviour.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Fires volleys of missiles at a regular interval for SkillNumber seconds, one missile for each
// foe in a range widened by 2. The missile is loaded once, before the first volley.
class HelicopterRoleBehaviour final : public MachineBehaviour {
  void EmitSkill() override { HelicopterSkill().Forget(); }

  // It flies and shoots on meanwhile.
  engine::Task<> HelicopterSkill() {
    constexpr float kFarther = 2, kFrame = 0.01f;
    // The small addition keeps rounding from losing the last volley: 3 seconds at 0.5 make six.
    // The lower bound of 0.1 keeps an atkOffset of 0 from making the loop endless.
    const float seconds = SkillNumber + kFrame, interval = std::max(PropertyTemp->atkOffset, 0.1f);
    const auto missile =
        co_await Skills::LoadMissile(isEnemy ? "Helicopter_Bullet_Red_Skill" : "Helicopter_Bullet_Blue_Skill");
    for (float passed = interval; passed <= seconds; passed += interval) {
      co_await engine::Seconds(interval, Living());
      // Looked up for each volley, from where it has flown to.
      for (EntityBase* target : Skills::Foes(*this, Place(), PropertyTemp->atkRange + kFarther)) {
        Bb = Skills::Shoot<HelicopterBulletBehaviour>(*this, missile, target, PropertyTemp->attack);
      }
    }
  }
};

const RoleTypes::Entry helicopter("1026", AddRole<HelicopterRoleBehaviour>);

}  // namespace
}  // namespace GameModule
