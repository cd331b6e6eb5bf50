// Carries a storm that slows and strikes.
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Surrounds the shaman with a storm for SkillNumber seconds. SeerShamanSkill looks again five
// times a second for the foes within 5 of where he now stands, keeps those slowed and strikes them
// about every three seconds. The flag thunderZoneActive keeps a second storm from starting over
// the first.
class RoleSeerShamanBehaviour final : public OrcsBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    // Cleared here as well, because a storm that is cut short does not reach the line that clears
    // it.
    thunderZoneActive = false;
    OrcsBehaviour::Init(order);
  }

 private:
  float SkillInterval() const override { return 15; }
  void EmitSkill() override {
    if (thunderZoneActive || SkillNumber <= 0) return;
    if (Inside().empty()) return SetSkillRetryDelayWhenNoTarget();
    SeerShamanSkill().Forget();
  }

  Targets Around() const { return Skills::Foes(*this, Place(), 5); }
  std::vector<RoleBehaviour*> Inside() const {
    std::vector<RoleBehaviour*> units;
    for (EntityBase* unit : Around()) units.push_back(unit->AsRole());
    return units;
  }

  engine::Task<> SeerShamanSkill() {
    constexpr float kSlow = 0.7f, kPower = 0.5f, kBetween = 3, kLookAgain = 0.2f;
    thunderZoneActive = true;
    const float duration = SkillNumber;
    Skills::ShowOn(*this, "SeerShaman_Skills", duration);
    Skills::PlayClip(*this);
    // The first function slows a unit, the second takes the slowing back. They must stay a pair.
    UnitSpell slowed([](RoleBehaviour& unit) { unit.ReduceTempSpeed(kSlow); },
                     [](RoleBehaviour& unit) { unit.ReduceTempSpeed(-1); });
    float sinceStrike = 0;
    for (float passed = 0; passed < duration;) {
      slowed.HoldOnly(Inside());
      // The last step is cut to fit: a duration of 1.1 takes five steps of 0.2 and one of about
      // 0.1.
      const float step = std::min(duration - passed, kLookAgain);
      co_await engine::Seconds(step, Living());
      passed += step;
      sinceStrike += step;
      // Sums of fifths fall a little short.
      if (sinceStrike < kBetween - 0.001f) continue;
      // Subtracts instead of starting from zero, so a surplus counts towards the next strike. A
      // storm of 10 seconds strikes at about 3, 6 and 9.
      sinceStrike -= kBetween;
      Around().Strike(BlowOf(Skills::PowerRounded(*this, kPower)));
    }
    thunderZoneActive = false;
  }

  bool thunderZoneActive = false;
};

const RoleTypes::Entry seerShaman("1044", AddRole<RoleSeerShamanBehaviour>);

}  // namespace
}  // namespace GameModule
