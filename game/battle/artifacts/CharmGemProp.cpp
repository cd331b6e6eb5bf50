// Turns units over for a while.
#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "game/battle/ai/ArtifactAIFormulaContext.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/tools/StringTool.h"
#include "game/ui/battle/UITextEffectManager.h"

namespace GameModule {

using engine::Dice;

namespace {

// Charms some of the units it is meant for and gives them back after num2 seconds. Act picks them
// with MostWorth or Random, depending on the rules, and casts a UnitSpell on whoever doesn't pass
// Resists. The same spell object is handed to AtEnd, so lifting it is left to PropBase, whether
// the time runs out or the battle ends first.
constexpr float CharmRange = 8, kImmune = 90;

class CharmGemProp final : public PropBase {
  engine::Task<> Act() override {
    std::vector<RoleBehaviour*> units = HasNewRules() ? MostWorth() : Random();
    const auto spell = std::make_shared<UnitSpell>([](RoleBehaviour& unit) { unit.Charm(true); },
                                                   [](RoleBehaviour& unit) { unit.Charm(false); });
    AtEnd([spell] { spell->LiftAll(); });
    PlaySound("Meihuo");
    if (HasNewRules()) MarkAreaFor(0.8, aim_.value_or(Born()), CharmRange).Forget();
    for (RoleBehaviour* unit : units) {
      // The units are picked before anyone may resist, so an immune hero uses up a place and
      // nobody moves up.
      if (!Resists(*unit)) spell->Cast(*unit);
    }
    co_await engine::Seconds(num2);
  }

  // Those near the aim, the rarest first, of equal ones whoever stands in the thick of them.
  std::vector<RoleBehaviour*> MostWorth() const {
    const std::vector<RoleBehaviour*> all = Targets();
    struct Candidate {
      RoleBehaviour* unit;
      float weight;
      std::ptrdiff_t neighbours;
    };
    std::vector<Candidate> candidates;
    const engine::Vec3 centre = aim_.value_or(Born());
    for (RoleBehaviour* unit : all) {
      if (Distance(unit->Place(), centre) > CharmRange) continue;
      // Counted among all targets, even those outside the circle, and by the unit's own attack
      // range.
      const auto neighbours = std::ranges::count_if(all, [&](const RoleBehaviour* other) {
        return other != unit && Distance(other->Place(), unit->Place()) <= unit->PropertyTemp->atkRange;
      });
      candidates.push_back({unit, ArtifactAIFormulaContext::GetValueWeight(unit->rareLevel), neighbours});
    }
    // Pairs compare weight first: (3, 1) goes before (2, 6), and (3, 4) before both. Full ties
    // keep the order of Targets.
    std::ranges::stable_sort(candidates, std::greater(),
                             [](const Candidate& each) { return std::pair(each.weight, each.neighbours); });
    std::vector<RoleBehaviour*> chosen;
    // Rounded, but at least one: 0.4 still charms a unit.
    const int most = std::max(1, engine::RoundToInt(num1));
    for (const Candidate& each : candidates) {
      if (static_cast<int>(chosen.size()) < most) chosen.push_back(each.unit);
    }
    return chosen;
  }

  std::vector<RoleBehaviour*> Random() const {
    std::vector<RoleBehaviour*> all = Targets(), chosen;
    for (int left = static_cast<int>(num1); left > 0 && !all.empty(); --left) {
      // Each pick is erased, so nobody is drawn twice. Range has to leave out its upper end, or
      // the iterator could be all.end().
      const auto at = all.begin() + Dice::Shared().Range(0, static_cast<int>(all.size()));
      chosen.push_back(*at);
      all.erase(at);
    }
    return chosen;
  }

  // Heroes hardly ever give in.
  static bool Resists(const RoleBehaviour& unit) {
    if (!HasSecondNewRules() || unit.rareLevel != DataModule::RareLevel::SSSR) return false;
    // A roll below 90 out of 100 resists, so about one hero in ten is charmed.
    if (Dice::Shared().Range(0.f, 100.f) >= kImmune) return false;
    UIModule::UITextEffectManager::Instance().ShowLocalizationTextEffect(
        ToolModule::StringTool::GetLocalization("CharmGem_Immune"), unit.Place() + engine::Vec3{0, 1.5f, 0}, 1,
        UIModule::PositionType::WorldPosition);
    return true;
  }
};

const PropTypes::Entry charmGem("3011", MakeProp<CharmGemProp>);

}  // namespace
}  // namespace GameModule
