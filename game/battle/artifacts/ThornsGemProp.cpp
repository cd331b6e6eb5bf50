// The side's buildings and walls hit back.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/data/tables/GlobalPropInfo.h"

namespace GameModule {
namespace {

constexpr float kStun = 2;

class ThornsGemProp final : public PropBase {
  engine::Task<> Act() override {
    ShowCircle("Yellow");
    const AssetsModule::Template thorns = co_await Load("ThornsGemEffect");
    // Kept in a member because Arm reads it for every building and wall, and it must be set before
    // the first of them.
    fixed_ = HasSecondNewRules();
    if (fixed_) {
      DamageReflection::OpenStunWindow();
      // Each window opened is matched by one closing at the end.
      AtEnd([] { DamageReflection::CloseStunWindow(); });
    }
    auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
    for (int i = 0; i < buildings.Count(); ++i) {
      // Slots can be empty, and the dead are not armed.
      if (!buildings[i] || buildings[i]->isDead) continue;
      Arm(*buildings[i]);
      // It falls with the building.
      if (engine::SceneObject* shown = Put(thorns, buildings[i]->Place())) shown->SetParent(&buildings[i]->Object());
    }
    for (const auto& hex : BattleGameSceneManager::Instance().allHexObjBehaviour) {
      if (!hex || hex->isEnemyHex != isEnemy) continue;
      std::array<StoneWallBehaviour*, kHexSides> walls{};
      // Only the first count entries are filled, so the loop must not go on to the end of the
      // array.
      const int count = hex->GetWallBehavioursNonAlloc(walls);
      for (int i = 0; i < count; ++i) {
        if (walls[static_cast<std::size_t>(i)]->IsStanding()) Arm(*walls[static_cast<std::size_t>(i)]);
      }
    }
    // What was armed stays so for num1 seconds. The steps given to AtEnd take it back.
    co_await engine::Seconds(num1);
  }

  // A template, since buildings and walls have no type in common here but both carry a reflection.
  template <class T>
  void Arm(T& entity) {
    if (fixed_) {
      entity.reflection.AddTempDamageReflectFixed(FixedDamage(), kStun);
    } else {
      entity.reflection.AddTempDamageReflect(num2);
    }
    // Holds a handle instead of the reference, as the building or wall may be gone by the end. The
    // mode is copied, so that the same kind of reflection is ended as was begun.
    AtEnd([armed = engine::Ref<T>(&entity), fixed = fixed_] {
      if (!armed || armed->isDead) return;
      if (fixed) {
        armed->reflection.AddTempDamageReflectFixed(-1, 0);
      } else {
        armed->reflection.AddTempDamageReflect(-1);
      }
    });
  }

  // The value for the artifact's star, rounded: 12.6 gives 13. It never falls below 0, so it can't
  // be mistaken for the -1 that ends the reflection.
  int FixedDamage() const { return std::max(0, engine::RoundToInt(ValueAt(info->value3, star))); }

  bool fixed_ = false;
};

const PropTypes::Entry thornsGem("3017", MakeProp<ThornsGemProp>);

}  // namespace
}  // namespace GameModule
