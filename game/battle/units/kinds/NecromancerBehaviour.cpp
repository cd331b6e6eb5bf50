// Raises the fallen of his side, once.
#include "game/battle/units/DeadPool.h"
#include "game/battle/units/Skills.h"
#include "game/battle/units/Summons.h"

namespace GameModule {
namespace {

// Brings fallen units of his side back as clones around him, and does so at most once after an
// Init. EmitSkill starts the work if the skill is unused and the pool holds somebody.
// NecromancerSkill first fixes the places, then fills them from the pool and hands the finished
// orders to Summons.
class NecromancerBehaviour final : public UndeadBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    UsedSkill = false;
    UndeadBehaviour::Init(order);
  }
  void EmitSkill() override {
    if (!UsedSkill && DeadPool::Of(isEnemy).Count() > 0) NecromancerSkill().Forget();
  }

 private:
  engine::Task<> NecromancerSkill() {
    SkillHold hold(*this);
    SetAnimation(Clip::Attack, Clip::Idle);
    co_await engine::Seconds(0.1, Living());
    Summons risen{.from = Place(), .spark = "Green"};
    risen.prepare = [](RoleBehaviour& unit) { unit.isRevived = true; };
    risen.PlaceAround(static_cast<int>(SkillNumber));
    if (risen.places.empty()) co_return;
    // Set after the check for places, so a cast that finds no room does not use up his one chance.
    UsedSkill = true;
    DeadPool& pool = DeadPool::Of(isEnemy);
    const auto fallen = pool.Entries();
    for (const auto& entry : fallen) {
      // With three places and five fallen, two stay in the pool.
      if (risen.units.size() >= risen.places.size()) break;
      if (!entry || entry->unit.hasBeenRevived || entry->unit.isEnemy != isEnemy) continue;
      // Taken out so that a later raising cannot pick the same one again.
      pool.Remove(entry->instanceId);
      risen.units.push_back(Again(entry->unit));
    }
    Summons::Call(std::move(risen)).Forget();
  }

  SpawnOrder Again(const DeadUnitInfo& fallen) const {
    return {.row = fallen.row,
            .isEnemy = isEnemy,
            .cardLevel = fallen.cardLevel,
            .rareLevel = fallen.rareLevel,
            .cardId = fallen.cardId,
            .fetterType = fallen.fetterType,
            .atkWayType = fallen.atkWayType,
            .isClone = true};
  }

  bool UsedSkill = false;
};

const RoleTypes::Entry necromancer("1015", AddRole<NecromancerBehaviour>);

}  // namespace
}  // namespace GameModule
