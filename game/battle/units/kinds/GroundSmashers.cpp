// Dwarf miners and armoured orcs, who strike the ground in front of them.
#include "engine/base/Dice.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/units/Skills.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/ui/framework/PanelArgs.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Two kinds that strike a circle a little in front of them, each at an interval of 15. Both first
// look for foes within kNear and put the skill off if there are none. Only then do they take the
// hold, play the clip, wait and strike. The miner may dig up a coin afterwards, while the orc
// repeats its blow in random directions.
constexpr float kNear = 1.5f, kAhead = 0.5f, kPower = 0.6f, kInterval = 15;

// Follows the present facing, so the unit has to be turned before this is called.
Vec3 Ahead(const RoleBehaviour& unit) {
  return unit.Place() + unit.Object().Forward() * kAhead;
}

class DwarfMinerRoleBehaviour final : public TerranBehaviour {
  float SkillInterval() const override { return kInterval; }
  void EmitSkill() override { DwarfMinerSkill().Forget(); }

  engine::Task<> DwarfMinerSkill() {
    if (SkillNumber <= 0) co_return;
    // Counted around the miner himself, and later used as the upper limit for the strike, so foes
    // who arrive during the wait do not raise the number of victims.
    const int count = Skills::Foes(*this, Place(), kNear).Count();
    if (count == 0) {
      SetSkillRetryDelayWhenNoTarget();
      co_return;
    }
    SkillHold hold(*this);
    // The limit of 1 makes this loop run for the nearest foe alone.
    for (const EntityBase* nearest : Skills::Foes(*this, Place(), kNear, 1)) Skills::Face(*this, nearest->Place());
    Skills::PlayClip(*this);
    co_await engine::Seconds(1, Living());
    const Vec3 centre = Ahead(*this);
    Skills::Show("DwarfMiner_Skills", centre + Vec3{0, 0.5f, 0});
    BattleGameSceneManager::Instance().PlayNearestHexShock(centre);
    // The circle lies 0.5 ahead: a foe 1.2 straight behind him is 1.7 from its centre and goes
    // unharmed.
    Skills::Foes(*this, centre, kNear, count).Strike(BlowOf(Skills::PowerRounded(*this, kPower)));
    // Takes a percentage as well as a share: 30 and 0.3 both mean 0.3, and exactly 1 is certain.
    const float chance = SkillNumber > 1 ? SkillNumber / 100 : SkillNumber;
    if (engine::Dice::Shared().Value() < chance) DigUpCoin();
  }

  void DigUpCoin() {
    // The other side's coin goes straight to its purse, with nothing shown.
    if (isEnemy) return AIBehaviourManager::Instance().ChangeCoin(1);
    ShowCoins(1);
    BattleGameManager::Instance().ChangeCoin(1);
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::SpawnBattleCoins,
                                                       UIFramework::PanelArgs{static_cast<EntityBase*>(this), 1});
  }
};

class RoleArmoredOrcBehaviour final : public OrcsBehaviour {
  float SkillInterval() const override { return kInterval; }
  void EmitSkill() override { ArmoredOrcSkill().Forget(); }

  engine::Task<> ArmoredOrcSkill() {
    constexpr float kReach = 1;
    if (SkillNumber <= 0) co_return;
    if (Skills::Foes(*this, Place(), kNear).Count() == 0) {
      SetSkillRetryDelayWhenNoTarget();
      co_return;
    }
    SkillHold hold(*this);
    // At least one smash, even for a SkillNumber of 0.5; 3.8 gives three.
    const int smashes = std::max(1, static_cast<int>(SkillNumber)), damage = Skills::PowerRounded(*this, kPower);
    for (int smash = 0; smash < smashes; ++smash) {
      // Turned before the centre is taken, so each smash lands on another side.
      Object().SetEuler({0, engine::Dice::Shared().Range(0.f, 360.f), 0});
      const Vec3 centre = Ahead(*this);
      Skills::PlayClip(*this);
      Skills::Show("ArmoredOrc_Skills", centre + Vec3{0, 0.5f, 0});
      co_await engine::Seconds(0.25, Living());
      // Foes are looked up anew after each wait, so one who stays in reach can be hit by several
      // smashes.
      Skills::Foes(*this, centre, kReach).Strike(BlowOf(damage));
    }
  }
};

const RoleTypes::Entry dwarfMiner("1043", AddRole<DwarfMinerRoleBehaviour>),
    armouredOrc("1045", AddRole<RoleArmoredOrcBehaviour>);

}  // namespace
}  // namespace GameModule
