/*
 * Sends called units off as leaping sparks and puts each unit on the board where its spark comes
 * down. Call goes through the list and starts one Land per unit without waiting for it; Land waits
 * out the leap, loads the unit and spawns it through UnitSpawner. Since both give up control on
 * the way, they check again afterwards that the battle is still the same and the summoner has not
 * fallen.
 */
#include "game/battle/units/Summons.h"

#include "engine/scene/SceneTemplate.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

namespace {

constexpr float kLeap = 0.5f, kSparkLife = 0.9f;
constexpr std::size_t kInOneFrame = 5;

engine::Task<> Land(SpawnOrder order, std::string circle, Summons summons) {
  const SameBattle battle;
  co_await engine::Seconds(kLeap);
  if (!battle || !order.row || !co_await UnitSpawner::Load(order.row->id, order.isEnemy)) co_return;
  if (!battle || summons.IsCalledOff()) co_return;
  // Spawn may refuse, for instance when the side has no room; then no circle shows either.
  if (!UnitSpawner::Spawn(order, summons.prepare)) co_return;
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/MagicCircle" + circle, order.place);
}

}  // namespace

const char* Summons::ColourOf(DataModule::RareLevel rareLevel) {
  using DataModule::RareLevel;
  switch (rareLevel) {
    case RareLevel::SR:
      return "Blue";
    case RareLevel::SSR:
      return "Purple";
    case RareLevel::SSSR:
      return "Gold";
    default:
      return "Green";
  }
}

bool Summons::IsCalledOff() const {
  // An unset summoner means that nobody's fall matters; one that is set but empty means that the
  // summoner is gone.
  return summoner && (!*summoner || (*summoner)->isDead);
}

void Summons::PlaceAround(int count) {
  places = BattleSearch::GetHexTargetPosNoThisFoot(from, count);
}

engine::Task<> Summons::Call(Summons summons) {
  // The remainder that picks a place below would divide by zero.
  if (summons.places.empty()) co_return;
  const SameBattle battle;
  const auto spark = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      std::string("EffectsBundle/Effects/MagicMissileSoft") + summons.spark);
  // Taken out first, so that the copy of summons that goes to each Land does not carry the whole
  // list.
  const std::vector<SpawnOrder> units = std::move(summons.units);
  for (std::size_t i = 0; i < units.size(); ++i) {
    // With 12 units it waits before numbers 0, 5 and 10.
    if (i % kInOneFrame == 0) co_await engine::NextFrame();
    if (!battle || summons.IsCalledOff()) co_return;
    SpawnOrder order = units[i];
    // With 7 units and 3 places, units 0, 3 and 6 share the first place.
    order.place = summons.places[i % summons.places.size()];
    engine::SceneObject* flying =
        spark ? AssetsModule::EffectManager::Instance().GetBattleEffectFromPool(spark, kSparkLife) : nullptr;
    if (!flying && !summons.summoner) continue;
    if (flying) {
      flying->SetPosition(summons.from + Vec3{0, 1, 0});
      engine::JumpTo(flying, order.place + Vec3{0, 0.1f, 0}, 1, 1, kLeap);
    }
    const char* circle = summons.circle ? summons.circle : ColourOf(order.rareLevel);
    Land(order, std::string_view(circle) == "Gold" ? "Yellow" : circle, summons).Forget();
  }
}

}  // namespace GameModule
