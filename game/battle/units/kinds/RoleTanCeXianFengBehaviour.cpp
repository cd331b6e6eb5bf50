// The scout vanguard. Badly hurt, it digs itself in and comes up beside the enemy's building.
#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {

using engine::Vec3;

namespace {

class RoleTanCeXianFengBehaviour final : public MachineBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    triggerSkill = false;
    MachineBehaviour::Init(order);
  }
  void Wound(const Hit& hit) override {
    MachineBehaviour::Wound(hit);
    if (SkillNumber <= 0 || triggerSkill || isDead || !PropertyTemp) return;
    const float share = engine::Clamp01(SkillNumber > 1 ? SkillNumber / 100 : SkillNumber);
    if (Hp() > std::max(1, engine::CeilToInt(share * static_cast<float>(MaxHp())))) return;
    triggerSkill = true;
    TriggerScoutSkill().Forget();
  }

 private:
  engine::Task<> TriggerScoutSkill() {
    constexpr double kDig = 0.5;
    SkillHold hold(*this, true);
    hold.Hide();
    {
      const Skills::Vanished below(*this);
      Skills::Show("GibletExplodeStoneSmall", Place() + Vec3{0, 1, 0});
      co_await engine::Seconds(kDig, Living());
      if (const EntityBase* building = BattleSearch::GetArchitectureTarget(Place(), isEnemy)) {
        Object().SetPosition(Beside(building->Place()));
      }
    }
    Skills::Show("GibletExplodeStoneSmall", Place() + Vec3{0, 1, 0});
    co_await engine::Seconds(kDig, Living());
  }

  static Vec3 Beside(Vec3 building) {
    engine::Dice& dice = engine::Dice::Shared();
    const engine::Vec2 drawn = dice.InsideUnitDisc().Normalised();
    const engine::Vec2 way = (drawn.SquaredLength() > 0 ? drawn : engine::Vec2{1, 0}) * dice.Range(0.5f, 1.f);
    return {building.x + way.x, 0, building.z + way.y};
  }

  bool triggerSkill = false;
};

const RoleTypes::Entry scoutVanguard("1036", AddRole<RoleTanCeXianFengBehaviour>);

}  // namespace
}  // namespace GameModule
