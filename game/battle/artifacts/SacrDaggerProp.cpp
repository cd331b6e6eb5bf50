// The side's least units die for coins, and by the newer rules in a blast.
#include <algorithm>
#include <tuple>

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/ai/ArtifactAIFormulaContext.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {
namespace {

// SelectRadius counts only under the newer rules, where ChooseLeast uses it.
constexpr float BlastRadius = 3, SelectRadius = 8;

class SacrDaggerProp final : public PropBase {
 public:
  // Rounded and at least 1, so 0.3 still takes one unit. The newer rules read the count from num2,
  // because num1 is then the share of health that the blast takes.
  int Count() const override { return std::max(1, engine::RoundToInt(HasNewRules() ? num2 : num1)); }

 private:
  engine::Task<> Act() override {
    std::vector<RoleBehaviour*> victims = Targets();
    // Targets can hold units of both sides, and only the caster's own may be given up.
    std::erase_if(victims, [this](const RoleBehaviour* unit) { return unit->isEnemy != isEnemy; });
    if (HasNewRules()) {
      ChooseLeast(victims);
      // Only the enemy side weighs the cost. It leaves before the sound, so nothing has happened
      // yet.
      if (isEnemy && HoldsBack(static_cast<int>(victims.size()))) co_return;
    }
    PlaySound("Xianjibishou");
    for (int left = Count(); left > 0 && !victims.empty(); --left) {
      // After ChooseLeast the front is the least unit left. The older rules draw one at random.
      // Either way it leaves the list, so nobody is taken twice.
      const auto next = HasNewRules()
                            ? victims.begin()
                            : victims.begin() + engine::Dice::Shared().Range(0, static_cast<int>(victims.size()));
      RoleBehaviour& victim = **next;
      victims.erase(next);
      if (!victim.isDead) Sacrifice(victim);
    }
  }

  void Sacrifice(RoleBehaviour& victim) {
    // Read before the death, since the circle and the blast are centred on it.
    const engine::Vec3 place = victim.Place();
    victim.ImmediateDead();
    // In the older rules num2 is the coins for each victim, while in the newer it is the count, so
    // the coins are fixed there.
    const int coins = !HasNewRules() ? static_cast<int>(num2) : HasSecondNewRules() ? 5 : 1;
    if (isEnemy) {
      AIBehaviourManager::Instance().ChangeCoin(coins);
    } else {
      victim.ShowCoins(coins);
      BattleGameManager::Instance().ChangeCoin(coins);
    }
    if (!HasNewRules()) return;
    ShowCircle("Yellow", place, 2);
    for (EntityBase* enemy : Targets::Around(place, BlastRadius, isEnemy, BattleSpatialTargetMask::Roles)) {
      // A share of the target's full health, cut to a whole number: 0.15 of 333 gives 49.
      enemy->Wound({.damage = static_cast<int>(num1 * static_cast<float>(enemy->MaxHp()))});
    }
  }

  // Near the aim: the cheapest, then the most wounded, then the nearest.
  void ChooseLeast(std::vector<RoleBehaviour*>& units) const {
    const engine::Vec3 centre = aim_.value_or(Born());
    std::erase_if(units, [&](const RoleBehaviour* unit) { return Distance(unit->Place(), centre) > SelectRadius; });
    std::ranges::stable_sort(units, {}, [&](const RoleBehaviour* unit) {
      // A unit without any full health counts as unhurt, which also avoids a division by zero.
      const float health = unit->MaxHp() < 1 ? 1 : static_cast<float>(unit->Hp()) / static_cast<float>(unit->MaxHp());
      return std::tuple(ArtifactAIFormulaContext::GetValueWeight(unit->rareLevel), health,
                        Distance(unit->Place(), centre));
    });
  }

  bool HoldsBack(int victims) const {
    // At least 70 percent of the count must be at hand: for a count of 4, 2.8 goes up to 3, so two
    // victims are too few. It also holds back while it has fewer units or fewer coins than the
    // player.
    return victims < std::max(1, engine::CeilToInt(0.7f * static_cast<float>(Count()))) ||
           Units(true).size() < Units(false).size() ||
           AIBehaviourManager::Instance().hasCoin < BattleGameManager::Instance().hasCoin;
  }
};

const PropTypes::Entry sacrDagger("3009", MakeProp<SacrDaggerProp>);

}  // namespace
}  // namespace GameModule
