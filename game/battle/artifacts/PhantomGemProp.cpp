// A weaker copy beside each of the side's units.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {
namespace {

// Makes weaker copies of the side's living units, leaving out those that are copies themselves.
// Act walks the registry's own list, loads what each unit needs and hands it to Copy, which fills
// in a SpawnOrder and scales attack and health by num1 and num2 percent. Nothing is registered
// with AtEnd, so the copies outlast the artifact.
constexpr engine::Colour kGhostly{0.85f, 0.8f, 1, 0.6f};

class PhantomGemProp final : public PropBase {
  engine::Task<> Act() override {
    ShowCircle("Purple");
    // The list grows while the copies come; they are passed over.
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    // By index and with Count read anew each time, since the list changes under the loop.
    for (int i = 0; i < units.Count(); ++i) {
      const engine::Life<RoleBehaviour> unit = units[i];
      if (!unit || unit->isDead || unit->isClone || !unit->RoleInfo) continue;
      // Asked again after the loading, during which the unit may die or vanish.
      if (co_await UnitSpawner::Load(unit->RoleInfo->id, isEnemy) && unit && !unit->isDead) Copy(*unit);
    }
  }

  void Copy(const RoleBehaviour& unit) const {
    SpawnOrder order = SpawnOrder::OfRole(unit.RoleInfo->id, isEnemy);
    // On the ground, whether the other flies, leaps or burrows.
    const engine::Vec3 below{unit.Place().x, 0, unit.Place().z};
    order.place = HexManager::ClampToBoard(below, below + engine::Vec3{0.25f, 0, 0.25f});
    order.rareLevel = unit.rareLevel;
    order.fetterType = unit.fetterType;
    order.atkWayType = unit.atkWayType;
    order.isClone = true;
    const auto share = [](float percent, int value) {
      // share(30, 200) gives 60. share(10, 3) comes to 0.3, rounds to 0 and is raised to 1, so no
      // copy gets zero attack or health.
      return std::max(1, engine::RoundToInt(std::max(percent / 100, 0.f) * static_cast<float>(value)));
    };
    const auto& source = *unit.PropertyTemp;
    const RoleBehaviour* copy = UnitSpawner::Spawn(order, [&](RoleBehaviour& made) {
      made.ApplyInheritedSnapshot(share(num1, source.attack), share(num2, source.maxHp), unit.bornSpeed,
                                  source.atkRange, -1, -1, -1);
      made.PropertyTemp->atkOffset = made.bornAtkOffset = unit.bornAtkOffset;
    });
    if (!copy) return;
    if (auto* figure = copy->Object().Get<WorldFigure>()) figure->SetTint(kGhostly);
    ShowCircle("Purple", copy->Place(), 1.5f);
  }
};

const PropTypes::Entry phantomGem("3015", MakeProp<PhantomGemProp>);

}  // namespace
}  // namespace GameModule
