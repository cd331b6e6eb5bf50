// A totem that heals whoever stands round it.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {
namespace {

// Plants a totem, marks its reach and heals the side's units within it, once a second until num2
// seconds are over.
constexpr float kReach = 5, kAboveGround = 0.2f;

class HealToItemProp final : public PropBase {
  engine::Task<> Act() override {
    const AssetsModule::Template totem = co_await Load("HealToItemPropCollider");
    const engine::Vec3 place = PlantingPoint() + engine::Vec3{0, kAboveGround, 0};
    PlaySound("Tuteng");
    Put(totem, place);
    MarkArea(place, kReach);
    // The first second passes without healing: a num2 of 5 heals after 1, 2, 3 and 4 seconds, and
    // 1 or less not at all.
    co_await engine::Seconds(std::min(num2, 1.f));
    co_await EverySecond(num2 - 1, [this, place] {
      for (EntityBase* entity : Targets::Allies(place, kReach, isEnemy)) {
        // By the newer rules num1 is a share of the full health: 0.05 of 200 gives 10.
        const float healed = HasNewRules() ? std::max(num1, 0.f) * static_cast<float>(entity->MaxHp()) : num1;
        entity->AsRole()->AddImmediateHp(std::max(engine::RoundToInt(healed), HasNewRules() ? 1 : 0));
      }
    });
  }
};

const PropTypes::Entry healToItem("3006", MakeProp<HealToItemProp>);

}  // namespace
}  // namespace GameModule
