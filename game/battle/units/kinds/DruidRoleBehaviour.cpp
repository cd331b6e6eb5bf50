// Calls bears.
#include "game/battle/units/Skills.h"
#include "game/battle/units/Summons.h"

namespace GameModule {
namespace {

// Summons bears around the druid, as many as the whole part of SkillNumber. EmitSkill starts the
// swing, and StrikeSkill fills in one order, repeats it for each bear and hands the lot to
// Summons.
class DruidRoleBehaviour final : public SkillInHit<OrcsBehaviour> {
  void EmitSkill() override { SwingForSkill(0.1f).Forget(); }

  void StrikeSkill() override {
    SpawnOrder bear = SpawnOrder::OfRole(StrConstants::Units::Bear, isEnemy);
    bear.cardLevel = cardLevel;
    bear.rareLevel = DataModule::RareLevel::SSR;
    bear.fetterType = DataModule::CardFettersType::Orcs;
    bear.atkWayType = DataModule::AtkWayType::Melee;
    bear.isClone = true;
    // Negative values become 0, since as a size they would turn into a huge count.
    const int count = std::max(static_cast<int>(SkillNumber), 0);
    Summons bears{.from = Place(), .units = {static_cast<std::size_t>(count), bear}, .spark = "Purple"};
    // The strength is copied into the callback, which therefore does not need the druid to be
    // there still.
    bears.prepare = [strength = SkillNumber](RoleBehaviour& unit) { unit.SetSummonsNumber(strength); };
    bears.PlaceAround(count);
    Summons::Call(std::move(bears)).Forget();
  }
};

const RoleTypes::Entry druid("1018", AddRole<DruidRoleBehaviour>);

}  // namespace
}  // namespace GameModule
