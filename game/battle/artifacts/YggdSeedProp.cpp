// A tree that makes those stronger who fight under it.
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {
namespace {

constexpr float kReach = 10;
// Seconds between two looks at who stands under the tree.
constexpr double kLook = 0.15;

class YggdSeedProp final : public PropBase {
  engine::Task<> Act() override {
    const AssetsModule::Template effect = co_await Load("YggdSeedPropEffect");
    const AssetsModule::Template tree = co_await Load("YggdSeedPropCollider");
    const engine::Vec3 place = PlantingPoint();
    PlaySound("Shijieshu");
    Put(tree, place);
    Put(effect, place);
    MarkArea(place, kReach);
    const auto blessing = std::make_shared<UnitSpell>([this](RoleBehaviour& unit) { Bless(unit, num1); },
                                                      [](RoleBehaviour& unit) { Bless(unit, -1); });
    // For those who are still under the tree when it ends.
    AtEnd([blessing] { blessing->LiftAll(); });
    for (double left = num2; left > 0; left -= kLook) {
      // The last wait is cut to what is left: 0.4 seconds run as 0.15, 0.15 and 0.1. The first
      // blessing comes after the first wait.
      co_await engine::Seconds(std::min(kLook, left));
      std::vector<RoleBehaviour*> inside;
      for (EntityBase* entity : Targets::Allies(place, kReach, isEnemy)) inside.push_back(entity->AsRole());
      // Who walked out loses the blessing and who came in gets it. Who stayed is not blessed
      // again, so the share does not pile up.
      blessing->HoldOnly(inside);
    }
  }

  // Used both ways: a share of -1 ends all three bonuses, so a bonus added here is also taken back
  // here.
  static void Bless(RoleBehaviour& unit, float share) {
    unit.AddTempHp(share);
    unit.AddTempAttack(share, false);
    unit.AddTempAtkOffset(share);
  }
};

const PropTypes::Entry yggdSeed("3012", MakeProp<YggdSeedProp>);

}  // namespace
}  // namespace GameModule
