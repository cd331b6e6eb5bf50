// Charges straight through whoever stands in front.
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Dashes in a straight line toward the nearest foe within atkRange and on past it, up to 10 away.
// Without a foe the skill stays ready. Otherwise the unit turns, is held, and dashes to a point
// kept on the board.
class CavalryRoleBehaviour final : public SkillAlone<TerranBehaviour> {
  void EmitSkill() override { CavalrySkill().Forget(); }

  engine::Task<> CavalrySkill() {
    constexpr float kFar = 10, kSeconds = 0.8f;
    const EntityBase* target = BattleSearch::GetNearObj(isEnemy, Place(), true, false, PropertyTemp->atkRange);
    if (!target) {
      KeepSkillReady();
      co_return;
    }
    // Must come before the end point is worked out, which follows Forward().
    Skills::Face(*this, target->Place());
    SkillHold hold(*this, true);
    Skills::ShowOn(*this, "CleaveFire", kSeconds);
    Skills::ShowOn(*this, "SoftPunchExtreme", kSeconds);
    const Vec3 end = HexManager::ClampToBoard(Place(), Place() + Object().Forward() * kFar);
    // SkillNumber loses its fraction before it multiplies: attack 20 with 2.7 deals 40.
    co_await Skills::Dash(*this, end, kSeconds, 1, {PropertyTemp->attack * static_cast<int>(SkillNumber)});
    // The dash has carried it elsewhere, so the old targets are dropped.
    architectureTarget = roleTarget = nullptr;
  }
};

const RoleTypes::Entry cavalry("1005", AddRole<CavalryRoleBehaviour>);

}  // namespace
}  // namespace GameModule
