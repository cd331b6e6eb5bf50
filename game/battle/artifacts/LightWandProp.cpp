// Lightning that leaps from unit to unit.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/WorldLine.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Strikes a chain of units one after another with a single line that is redrawn for each leap. Act
// first plans the whole chain, each time taking the unit nearest to the last one, then walks it
// with a wait of kLeap after each blow. The plan fixes only the order: where the bolt goes is read
// when it strikes.
constexpr double kLeap = 0.2;
constexpr float kWidth = 0.35f;
constexpr engine::Colour kColour = engine::Colour::Rgb(0xffe98a);

class LightWandProp final : public PropBase {
  engine::Task<> Act() override {
    std::vector<RoleBehaviour*> near = Targets();
    if (near.empty()) co_return;
    const AssetsModule::Template bolt = co_await Load("LightWand"), flash = co_await Load("LightWandHitEffect");
    // Asked again, because units may have died or gone during the loading.
    near = Targets();
    const int count = std::max(1, engine::RoundToInt(num2));
    std::vector<engine::Life<RoleBehaviour>> chain;
    Vec3 from = isEnemy && aim_ ? *aim_ : Born();
    for (Vec3 at = from; static_cast<int>(chain.size()) < count && !near.empty();) {
      const auto next =
          std::ranges::min_element(near, {}, [&](const RoleBehaviour* unit) { return Distance(unit->Place(), at); });
      at = (*next)->Place();
      // By the newer rules it falls from the sky.
      if (chain.empty() && HasNewRules()) from = at;
      chain.emplace_back(*next);
      near.erase(next);
    }
    engine::SceneObject* object = Put(bolt, from);
    auto* line = object ? object->Get<WorldLine>() : nullptr;
    if (line) {
      line->startWidth = line->endWidth = kWidth;
      line->startColour = line->endColour = kColour;
    }
    engine::Ref<engine::SceneObject> hit;
    for (const auto& unit : chain) {
      // A unit lost meanwhile is skipped and costs no time. As from stays put, the bolt leaps on
      // from the last one struck.
      if (!unit || unit->isDead) continue;
      if (hit) engine::Destroy(hit.Get());
      const Vec3 place = unit->Place();
      if (line) line->points = {from + Vec3{0, from == place ? 8 : 0.5f, 0}, place + Vec3{0, 0.5f, 0}};
      from = place;
      PlaySound("Shandianfazhang");
      hit = Put(flash, place);
      unit->Wound({.damage = static_cast<int>(num1)});
      co_await engine::Seconds(kLeap);
    }
    // The last one glows for a moment longer.
    if (line) line->points.clear();
    co_await engine::Seconds(kLeap);
  }
};

const PropTypes::Entry lightWand("3010", MakeProp<LightWandProp>);

}  // namespace
}  // namespace GameModule
