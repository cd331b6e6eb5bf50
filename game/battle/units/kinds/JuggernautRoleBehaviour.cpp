// Stands there three times, twice of them weaker.
#include "game/battle/units/Skills.h"
#include "game/battle/units/Summons.h"

namespace GameModule {
namespace {

// Summons two copies of itself around the place where it stands. EmitSkill starts the swing and
// idles, and StrikeSkill builds one order from its own unit id and uses it twice.
class JuggernautRoleBehaviour final : public SkillInHit<OrcsBehaviour> {
  void EmitSkill() override {
    SwingForSkill(0.1f).Forget();
    SetAnimation(Clip::Idle);
  }

  void StrikeSkill() override {
    SpawnOrder copy = SpawnOrder::OfRole(UnitId(), isEnemy);
    copy.cardLevel = cardLevel;
    copy.rareLevel = DataModule::RareLevel::SSSR;
    copy.fetterType = DataModule::CardFettersType::Orcs;
    copy.atkWayType = DataModule::AtkWayType::Melee;
    copy.isClone = true;
    Summons copies{.from = Place(), .units = {copy, copy}, .spark = "Gold", .circle = "Green"};
    // Each copy gets SkillNumber as its summons number, taken by value so the callback does not
    // rely on the caster.
    copies.prepare = [strength = SkillNumber](RoleBehaviour& unit) { unit.SetSummonsNumber(strength); };
    // Has to match the number of orders in units above.
    copies.PlaceAround(2);
    Summons::Call(std::move(copies)).Forget();
  }
};

const RoleTypes::Entry juggernaut("1023", AddRole<JuggernautRoleBehaviour>);

}  // namespace
}  // namespace GameModule
