// Rides for a while through one enemy after the other, or dashes again and again.
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"
#include "game/battle/units/SpeedLoan.h"
#include "game/core/tools/DebugExtend.h"
#include "game/meta/cards/ResolvedGoldSkillVariant.h"

namespace GameModule {

using engine::Clock;
using engine::Vec3;

namespace {

// How far it dashes, and looks for somebody to dash at.
constexpr int kFar = 10;

class CavalryProRoleBehaviour final : public SkillAlone<TerranBehaviour> {
  void EmitSkill() override {
    if (HasSkillForm("CavalryPro_RepeatedDash")) {
      RepeatedDash().Forget();
    } else {
      CavalrySkill().Forget();
    }
  }

  int DashDamage() const {
    const float second = SkillNumbers.size() > 1 ? SkillNumbers[1] : 0;
    return Skills::PowerRounded(*this, second > 0 ? second : SkillNumber > 0 && SkillNumber <= 5 ? SkillNumber : 1);
  }

  // --- Through one enemy after the other, at twice its speed

  engine::Task<> CavalrySkill() {
    constexpr double kSeconds = 5, kRest = 0.3;
    SkillHold hold(*this);
    const double end = Clock::GameTime() + kSeconds;
    std::optional<SpeedLoan> faster(std::in_place, *this, Stat::MoveSpeed, 2);
    Skills::ShowOn(*this, "SmokeWhiteTrail", static_cast<float>(kSeconds), 2);
    while (Clock::GameTime() < end) {
      SetAnimation(Clip::Idle);
      co_await engine::Seconds(kRest, Living());
      const EntityBase* target = BattleSearch::GetNearObj(isEnemy, Place(), true, false, -1);
      if (target) co_await Skills::RunPast(*this, target->Place(), {DashDamage()}, end);
    }
    faster.reset();
    // One last blow, at whoever is in reach.
    hold.Release();
    TargetBehaviour = nullptr;
    AtkCallBack(PropertyTemp->attack);
  }

  // --- Straight dashes, with a breath between them

  engine::Task<> RepeatedDash() {
    constexpr float kDash = 0.8f;
    std::optional<Vec3> goal = NextDash();
    if (!goal) {
      SetSkillRetryDelayWhenNoTarget();
      ToolModule::DebugExtend::Log(
          engine::Format("[{0}] {1} no target in {2}m when cooldown ready. Delay next check by {3}s. time={4:F2}",
                         "CavalryProRepeatedDashRetryTrace", Object().Name(), kFar, 1, Clock::GameTime()));
      co_return;
    }
    SkillHold hold(*this, true);
    const float seconds = CurrentGoldSkillVariant->Duration, pause = CurrentGoldSkillVariant->Value3;
    const double end = Clock::GameTime() + (seconds > 0 ? seconds : 3);
    for (; goal && Clock::GameTime() < end; goal = NextDash()) {
      Skills::ShowOn(*this, "SmokeWhiteTrail", kDash + 0.1f, 2);
      co_await Skills::Dash(*this, *goal, kDash, 1, {DashDamage()});
      co_await Skills::Until(*this, std::min(end, Clock::GameTime() + (pause > 0 ? pause : 0.5)));
    }
  }

  // Through the nearest one in sight; none where there is no way.
  std::optional<Vec3> NextDash() const {
    constexpr float kLeast = 0.1f;
    const EntityBase* target = BattleSearch::GetNearObj(isEnemy, Place(), true, false, kFar);
    if (!target) return std::nullopt;
    Vec3 way = GetXZDirection(target->Place());
    if (way.SquaredLength() == 0) way = Object().Forward();
    const Vec3 end = HexManager::ClampToBoard(Place(), Place() + way * kFar);
    return Distance(end, Place()) > kLeast ? std::optional(end) : std::nullopt;
  }
};

const RoleTypes::Entry eliteCavalry("1011", AddRole<CavalryProRoleBehaviour>);

}  // namespace
}  // namespace GameModule
