// Leaps into the thickest crowd.
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Leaps to the place that BattleSearch finds for the thickest crowd in sight and strikes around
// it. ValkyrieSkill picks the landing, jumps, waits for the blow within the clip and calls Slam.
// With the blessed form she cannot be hurt meanwhile, and units that fall raise her greatest
// health.
constexpr float kReach = 5, kSight = 10;

class RoleValkyrieBehaviour final : public TerranBehaviour {
  void EmitSkill() override { ValkyrieSkill().Forget(); }

  engine::Task<> ValkyrieSkill() {
    if (SkillNumber <= 0) co_return;
    std::optional<Vec3> landing = BattleSearch::GetMostDenseEnemyRolePosition(isEnemy, Place(), kReach, kSight);
    if (!landing) {
      SetSkillRetryDelayWhenNoTarget();
      co_return;
    }
    // Keeps her own height, so the leap ends on the level where it began.
    landing->y = Place().y;
    TurnTo(*landing);
    SkillHold hold(*this, true);
    // Needs both the form and its text set to "true"; the form alone gives neither protection nor
    // gain.
    const bool blessed = HasSkillForm("Valkyrie_InvincibleSlamHealOnKill") &&
                         Skills::FormText(*this, "invincibleDuringSkill", "") == "true";
    if (blessed) hold.MakeInvincible();
    co_await Skills::Leap(*this, *landing);
    const double over = Skills::PlayClip(*this);
    co_await engine::Seconds(0.5, Living());
    Skills::Show("Valkyrie_Skills", Place() + Vec3{0, 0.5f, 0});
    Slam(blessed ? Skills::FormNumber(*this, "healOnKillMaxHpPercent", 0) : 0);
    co_await Skills::Until(*this, over);
  }

  // Whoever falls makes her healthier for good.
  void Slam(float gain) {
    constexpr float kMostGain = 2;
    // Noted before the blow, since the fallen may not be found afterwards. One that has vanished
    // altogether counts as fallen.
    std::vector<engine::Life<EntityBase>> met;
    for (EntityBase* unit : Targets::Around(Place(), kReach, isEnemy, BattleSpatialTargetMask::Roles)) {
      met.emplace_back(unit);
    }
    BattleSearch::DamageEnemyEntitiesInRadius(Place(), kReach, isEnemy, BlowOf(Skills::Power(*this, SkillNumber)));
    float gained = 0;
    for (const auto& unit : met) {
      if ((unit && !unit->isDead) || gained >= kMostGain) continue;
      // One slam gives at most 2 in all: with a gain of 0.8, three fallen give 0.8, 0.8 and 0.4,
      // and a fourth nothing.
      const float more = std::min(gain, kMostGain - gained);
      gained += more;
      AddPermanentMaxHpPercent(more);
    }
  }
};

const RoleTypes::Entry valkyrie("1038", AddRole<RoleValkyrieBehaviour>);

}  // namespace
}  // namespace GameModule
