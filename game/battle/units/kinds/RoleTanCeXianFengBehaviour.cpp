// The scout vanguard. Badly hurt, it digs itself in and comes up beside the enemy's building.
#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Sends the vehicle underground once its health is low, and brings it up beside a building. Wound
// watches the health after each blow and starts TriggerScoutSkill, which digs down, shifts the
// place while out of sight and digs up again. It happens at most once after an Init.
class RoleTanCeXianFengBehaviour final : public MachineBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    triggerSkill = false;
    MachineBehaviour::Init(order);
  }
  void Wound(const Hit& hit) override {
    // The blow must be counted first, since the checks below read the health and death it leaves
    // behind.
    MachineBehaviour::Wound(hit);
    if (SkillNumber <= 0 || triggerSkill || isDead || !PropertyTemp) return;
    const float share = engine::Clamp01(SkillNumber > 1 ? SkillNumber / 100 : SkillNumber);
    // A SkillNumber of 25 with 200 health triggers at 50 or less. The floor of 1 keeps the skill
    // within reach for tiny totals.
    if (Hp() > std::max(1, engine::CeilToInt(share * static_cast<float>(MaxHp())))) return;
    // Set before the task starts, so blows during the digging do not start another.
    triggerSkill = true;
    TriggerScoutSkill().Forget();
  }

 private:
  engine::Task<> TriggerScoutSkill() {
    SkillHold hold(*this, true);
    hold.Hide();
    // Kept because digging turns the whole object; it is needed to face the old way afterwards.
    const float yaw = Object().Rotation().ToEuler().y;
    SetSkillVisualHidden(true);
    co_await Dig(-1, {0, yaw, -90}, kSeconds);
    // Without a building it comes up where it went down.
    if (const EntityBase* building = BattleSearch::GetArchitectureTarget(Place(), isEnemy)) {
      Object().SetPosition(Beside(building->Place()));
    }
    // It comes up lying on its side.
    co_await Dig(0, {0, yaw, 90}, 0.12f);
    Object().SetLocalEuler({0, yaw, 0});
    SetSkillVisualHidden(false);
  }

  static constexpr float kSeconds = 0.5f;
  // To this height, through stones and dust.
  engine::Task<> Dig(float height, Vec3 angles, float turnSeconds) {
    const Vec3 place = Place();
    Skills::Show("GibletExplodeStoneSmall", {place.x, 1, place.z});
    engine::TurnTo(&Object(), angles, turnSeconds);
    engine::MoveTo(&Object(), {place.x, height, place.z}, kSeconds);
    co_await engine::Seconds(kSeconds, Living());
    // Puts it exactly at the end, should the tween be a little short when the wait is over.
    Object().SetPosition({place.x, height, place.z});
  }

  static Vec3 Beside(Vec3 building) {
    engine::Dice& dice = engine::Dice::Shared();
    const engine::Vec2 drawn = dice.InsideUnitDisc().Normalised();
    // A draw from the very centre has no direction, so the x axis stands in. The distance is
    // between 0.5 and 1.
    const engine::Vec2 way = (drawn.SquaredLength() > 0 ? drawn : engine::Vec2{1, 0}) * dice.Range(0.5f, 1.f);
    // Height -1 is the depth of the first dig, from which the second one rises.
    return {building.x + way.x, -1, building.z + way.y};
  }

  bool triggerSkill = false;
};

const RoleTypes::Entry scoutVanguard("1036", AddRole<RoleTanCeXianFengBehaviour>);

}  // namespace
}  // namespace GameModule
