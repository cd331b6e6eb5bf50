// Takes a part of what is meant for the friends around.
#include "engine/base/Number.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/units/Skills.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Links nearby friends to itself for a time, taking a share of 0.3, and heals them and itself
// about once a second. EmitSkill starts two tasks side by side: Plant holds the unit for the
// length of the clip, while Guard runs for SkillNumber seconds. guarding_ keeps a second guard
// from starting meanwhile.
class HeavyDefenderMergeBehaviour final : public TerranBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    // A unit set up again must not begin as if it were still guarding, or EmitSkill would refuse.
    guarding_ = false;
    TerranBehaviour::Init(order);
  }

 private:
  float SkillInterval() const override { return 15; }
  void EmitSkill() override {
    if (guarding_ || SkillNumber <= 0) return;
    if (Around().empty()) return SetSkillRetryDelayWhenNoTarget();
    Plant().Forget();
    Guard().Forget();
  }

  std::vector<RoleBehaviour*> Around() const {
    constexpr float kReach = 5;
    std::vector<RoleBehaviour*> friends;
    for (EntityBase* unit : Skills::Friends(*this, kReach)) friends.push_back(unit->AsRole());
    return friends;
  }

  // It walks on while it guards.
  engine::Task<> Plant() {
    SkillHold hold(*this);
    co_await Skills::Until(*this, Skills::PlayClip(*this));
  }

  engine::Task<> Guard() {
    constexpr float kShare = 0.3f, kHeal = 0.02f, kLookAgain = 0.2f;
    guarding_ = true;
    Skills::Show("HeavyDefender_Skills_Harm", Place());
    // The first function ties the link when a friend comes under the spell, the second undoes it.
    UnitSpell guarded([this](RoleBehaviour& unit) { unit.LinkPact(*this, kShare); },
                      [this](RoleBehaviour& unit) { unit.RemoveLinkPact(*this); });
    const float duration = SkillNumber;
    float sinceHeal = 0;
    for (float passed = 0; passed < duration;) {
      // Brings the linked units in line with those in reach now, so friends may come and go during
      // the guard.
      guarded.HoldOnly(Around());
      // The last step is cut to fit: half a second runs as 0.2, 0.2 and 0.1.
      const float step = std::min(duration - passed, kLookAgain);
      co_await engine::Seconds(step, Living());
      passed += step;
      sinceHeal += step;
      if (sinceHeal < 1) continue;
      // Takes off one second instead of setting zero, so the remainder counts toward the next
      // healing.
      sinceHeal -= 1;
      // Measured by the guard's own health, also for friends: 500 gives 10, and 20 still gives 1.
      const int health = std::max(1, engine::RoundToInt(kHeal * static_cast<float>(PropertyTemp->maxHp)));
      Heal(*this, health);
      for (RoleBehaviour* unit : guarded.Units()) Heal(*unit, health);
    }
    guarding_ = false;
  }

  static void Heal(RoleBehaviour& unit, int health) {
    // Those at full health get neither healing nor its effect.
    if (unit.Hp() >= unit.MaxHp()) return;
    unit.AddImmediateHp(health);
    Skills::Show("HealOnce", unit.Place() + Vec3{0, 1, -1});
  }

  bool guarding_ = false;
};

const RoleTypes::Entry heavyDefender("1040", AddRole<HeavyDefenderMergeBehaviour>);

}  // namespace
}  // namespace GameModule
