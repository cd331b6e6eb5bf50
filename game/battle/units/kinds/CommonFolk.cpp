// Skeletons, villagers, wolf riders and swordsmen: what happens to them, or whom they hit, sets off their skills.
#include "engine/base/Dice.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/ui/framework/PanelArgs.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Bursts into poison.
class SkeletonBehaviour final : public UndeadBehaviour {
  // Damage is dealt around the place of death, to foes within 0.8. Without a positive SkillNumber
  // there is neither burst nor damage.
  void OnDeadSkill() override {
    constexpr float kReach = 0.8f;
    if (SkillNumber <= 0) return;
    Skills::Show("PoisonSkullExplosion", Place() + Vec3{0, 0.5f, 0});
    BattleSearch::DamageEnemyEntitiesInRadius(Place(), kReach, isEnemy, BlowOf(Skills::Power(*this, SkillNumber)));
  }
};

// Binds up its wounds, once.
class VillagerRoleBehaviour final : public TerranBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    // Each new setup gives the one healing back.
    triggerSkill = false;
    TerranBehaviour::Init(order);
    // Read after the base Init has run. The division is between whole numbers, so 101 health gives
    // a threshold of 50.
    skillThreshold = PropertyTemp->maxHp / 2;
  }
  void Wound(const Hit& hit) override {
    TerranBehaviour::Wound(hit);
    // The base class has taken the hit by now, so Hp() and isDead show its result: a deadly blow
    // brings no healing, and exactly half health does.
    if (SkillNumber <= 0 || triggerSkill || isDead || Hp() > skillThreshold) return;
    // SkillNumber is a share of full health: 0.3 of 200 gives 60.
    const int health = static_cast<int>(SkillNumber * static_cast<float>(MaxHp()));
    // Returns before the flag is set, so a share too small to heal does not use up the one chance.
    if (health < 1) return;
    triggerSkill = true;
    AddHp(health);
    Skills::Show("HealOnce", Place() + Vec3{0, 1, -1});
  }

 private:
  bool triggerSkill = false;
  int skillThreshold = 0;
};

// Robs whom it hits.
class WolfCavalryBehaviour final : public OrcsBehaviour {
  void OnAttackSkill(int) override {
    // The fraction goes before doubling: 1.9 yields 2 coins, and 0.9 yields none.
    const int coins = 2 * static_cast<int>(SkillNumber);
    if (coins < 1) return;
    // What one side gains the other loses. For a rider of the enemy both signs turn round, so the
    // two purses change by opposite amounts.
    BattleGameManager::Instance().ChangeCoin(isEnemy ? -coins : coins);
    AIBehaviourManager::Instance().ChangeCoin(isEnemy ? coins : -coins);
    // The coins are shown flying only when the player's side has won them.
    if (isEnemy) return;
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::SpawnBattleCoins,
                                                       UIFramework::PanelArgs{static_cast<EntityBase*>(this), coins});
  }
};

// Turns arrows back.
class SwordsManBehaviour final : public TerranBehaviour {
  bool TurnsMissilesBack() override {
    // SkillNumber is a chance from 0 to 1. At 0.3 the rolls 0 to 29 succeed, which is 30 in 100. A
    // clone gives up before the dice are thrown.
    return !isClone && SkillNumber * 100 > static_cast<float>(engine::Dice::Shared().Range(0, 100));
  }
};

const RoleTypes::Entry skeleton("1002", AddRole<SkeletonBehaviour>), villager("1027", AddRole<VillagerRoleBehaviour>),
    wolfRider("1022", AddRole<WolfCavalryBehaviour>), swordsman("1004", AddRole<SwordsManBehaviour>);

}  // namespace
}  // namespace GameModule
