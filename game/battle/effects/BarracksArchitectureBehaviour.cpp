// Trains the units of its card, one batch after another, as long as its side has room for them.
#include "engine/base/FreshStart.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/SynergyEffectManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/loop/SteerManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::RareLevel;
using engine::Vec3;
using StrConstants::Units;

namespace {

// Both the flight of the sparks and the wait before the units appear, so that each spark lands as
// its unit comes.
constexpr double kSecondsToAppear = 0.5;
constexpr const char* kColours[] = {"Green", "Blue", "Purple", "Gold"};

bool hasRecordedThirdGameSkeletonGiant = false;
const engine::FreshStart first(hasRecordedThirdGameSkeletonGiant);

// A colour for each rarity.
std::string EffectOf(const char* name, RareLevel rareLevel) {
  // A rarity beyond the four colours yields an empty path, which ThrowSparks takes as nothing to
  // throw.
  const auto rarity = static_cast<std::size_t>(rareLevel);
  return rarity < std::size(kColours) ? std::string("EffectsBundle/Effects/") + name + kColours[rarity] : std::string();
}

// Each batch passes through three steps: ShouldPerformLogic reserves places, PerformLogic hands
// their number to CreatRole, and that turns them into units or gives them back. `reserved_` covers
// the time between, so that batches under way count against the limits before their units exist.
class BarracksArchitectureBehaviour final : public ArchitectureBehaviour {
 public:
  void Init(const BuildOrder& order) override {
    ArchitectureBehaviour::Init(order);
    // Also false without a row, since RoleId is empty then; everything below may rely on
    // PropertyTemp.
    if (!Trains()) return;
    const auto* row = DataManager::GlobalInfo->roleInfos.Find(RoleId());
    maxUnitCount_ = row ? row->unitsCountLimit : 0;
    SlowDownForBeginners();
    // After the beginners' times, so that the cheat's values win.
    if (CheatManager::ShouldOverrideBarracksSpawnRule()) {
      batch_ = CheatManager::HighPressureSceneSpawnCountPerWave;
      PropertyTemp->spawnTime = CheatManager::HighPressureSceneSpawnIntervalMilliseconds;
      BeginPeriod(2);
    }
    // A legendary barracks never gets the extra Undead unit, even if its card is of that kind.
    if (IsLegendary()) {
      SpawnLimits::Instance().AddLegendaryBarracks(PropertyTemp->roleID, isEnemy);
    } else if (fetterType == DataModule::CardFettersType::Undead &&
               SynergyEffectManager::UndeadFetter6_ExtraSpawn(isEnemy)) {
      ++batch_;
    }
    const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(cardId);
    if (card && !card->showUpSfx.empty()) AudioManager::Instance().PlaySFX(card->showUpSfx, &Object());
    PrewarmRolePool();
  }

  void OnCanSpawnRole() override {
    // Cleared first, or ShouldPerformLogic would go on refusing at each tick.
    waiting_ = false;
    // PerformLogic spawns what `next_` says, so the places must be taken before it. If none are
    // free, `next_` is 0 and CreatRole ends at once.
    Reserve();
    FrontTime = logicTime_;
    PerformLogic();
  }

  void OnDestroyed() override {
    SpawnLimits& limits = SpawnLimits::Instance();
    limits.UnregisterWaitingBarracks(*this);
    // Includes the places of batches that are still on their way.
    GiveBack(reserved_);
    // Undoes what Init added, under the same conditions.
    if (Trains() && IsLegendary()) limits.RemoveLegendaryBarracks(PropertyTemp->roleID, isEnemy);
    ArchitectureBehaviour::OnDestroyed();
  }

 protected:
  bool ShouldPerformLogic() override {
    if (!Trains() || waiting_) return false;
    SpawnLimits& limits = SpawnLimits::Instance();
    // All that it may keep alive are: the next period waits until one falls.
    if (Wanted() < 1) return false;
    const bool allowed = !IsLegendary() || limits.CanSpawnLegendaryUnit(RoleId(), isEnemy);
    if (allowed && limits.CanSpawnRole(isEnemy)) {
      // Taken in the same call as the check, so that no other barracks can claim the places in
      // between.
      Reserve();
      return true;
    }
    // From here on the ticks stop at the first test; OnCanSpawnRole alone ends the wait. A
    // barracks that is merely at its own limit doesn't register, but asks again at the next tick.
    waiting_ = true;
    limits.RegisterWaitingBarracks(*this);
    return false;
  }

  // The number is taken out as it is used, so that one reservation can't be spawned twice.
  void PerformLogic() override { CreatRole(std::exchange(next_, 0)).Forget(); }
  bool IsFull() override { return Trains() && Wanted() < 1; }

 private:
  bool Trains() const { return !RoleId().empty() && RoleId() != "0"; }
  bool IsLegendary() const { return rareLevel == RareLevel::SSSR; }

  // Units stand ready before the first batch, as many as may be out at a time.
  int GetRolePoolPrewarmSize() const { return maxUnitCount_ < 1 ? 32 : std::clamp(maxUnitCount_, 16, 48); }
  // A limit of 5 prewarms 16 units, one of 60 prewarms 48, and no limit 32.
  void PrewarmRolePool() const {
    UnitSpawner::Prewarm(PropertyTemp->roleID, isEnemy, GetRolePoolPrewarmSize()).Forget();
  }

  // New players meet few of the first, and one giant at a time.
  void SlowDownForBeginners() {
    if (!TrainingGroundManager::IsCurrentTrainingGame) return;
    const StrConstants::UnitName unit(RoleId());
    if (unit == Units::Skeleton) PropertyTemp->spawnTime = 14373;
    if (unit == Units::SkeletonGiant) PropertyTemp->spawnTime = 33995;
    // For every unit in a training game, not just the two above.
    BeginPeriod(2);
  }

  int Wanted() {
    if (SpawnLimits::ignored) return batch_;
    // Who lies there and will rise again keeps its place.
    std::erase_if(units_, [](const auto& unit) { return !unit || !unit->isCountedInRoleLimit; });
    if (!SDKModule::ABTestManager::Instance().UnitsCountIsBTest() || maxUnitCount_ < 1) return batch_;
    // With a batch of 2, a limit of 5, three units alive and one reserved, one more is wanted. The
    // result may be 0 or less, which callers treat as full.
    return std::min(batch_, maxUnitCount_ - static_cast<int>(units_.size()) - reserved_);
  }

  // Places for the next batch.
  void Reserve() {
    SpawnLimits& limits = SpawnLimits::Instance();
    // The side's free places cap the batch: three wanted and two free make two.
    next_ = std::clamp(Wanted(), 0, limits.GetAvailableSlots(isEnemy));
    limits.ReserveRoleSlot(isEnemy, next_);
    if (IsLegendary()) limits.ReserveLegendaryUnit(PropertyTemp->roleID, isEnemy, next_);
    // Added, not set, because an earlier batch may still be waiting to appear.
    reserved_ += next_;
  }
  // Lowers the same tallies that Reserve raised; the two must stay in step, or places leak from
  // the side's limit.
  void GiveBack(int count) {
    SpawnLimits& limits = SpawnLimits::Instance();
    limits.ReleaseReservedSlot(isEnemy, count);
    if (Trains() && IsLegendary()) limits.ReleaseLegendaryUnit(RoleId(), isEnemy, count);
    reserved_ -= count;
  }

  engine::Task<> CreatRole(int count) {
    if (count < 1) co_return;
    // Somebody may fall during a pause, and leave a place.
    if (BattleGameManager::IsGamePaused) co_return GiveBack(count);
    std::vector<Vec3> places = BattleSearch::GetRoleBornPos(Place(), isEnemy, count);
    for (Vec3& place : places) place.y = 0;
    // Not awaited, so missing or slow sparks never hold up the units.
    ThrowSparks(places).Forget();
    co_await engine::Seconds(kSecondsToAppear);
    // The building's death and the end of the game are tested after both waits, as either may
    // happen meanwhile.
    if (!co_await UnitSpawner::Load(PropertyTemp->roleID, isEnemy) || isDead || !CoreGameManager::Gaming) {
      co_return GiveBack(count);
    }
    for (const Vec3 place : places) CreateOne(place);
  }

  void CreateOne(Vec3 place) {
    SpawnOrder order = SpawnOrder::OfRole(RoleId(), isEnemy);
    order.place = place;
    order.cardLevel = cardLevel;
    order.rareLevel = rareLevel;
    order.cardId = cardId;
    order.fetterType = fetterType;
    order.atkWayType = atkWayType;
    order.limits.CountInMainPopulation = true;
    order.limits.CountForLegendaryLimit = IsLegendary();
    RoleBehaviour* unit = UnitSpawner::Spawn(order);
    // One failed unit returns its own place; the rest of the batch goes on.
    if (!unit) return GiveBack(1);
    // From now on the unit counts through `units_` instead, so Wanted stays the same.
    --reserved_;
    units_.emplace_back(unit);
    AssetsModule::EffectManager::Instance().ShowEffect(EffectOf("MagicCircle", rareLevel), place);
    // What follows serves the player's side alone.
    if (isEnemy) return;
    ++BattleGameSceneManager::Instance().playerRoleDebutCount;
    // The tutorial points at the first one alone.
    constexpr int kThirdBattle = 2;
    // The flag is exchanged last, so it is set only by a unit that passes all the other tests.
    if (TrainingGroundManager::IsCurrentTrainingGame && unit->Kind() == Units::SkeletonGiant &&
        DataManager::newUserData->playerGuideData->trainingGameIndex == kThirdBattle &&
        !std::exchange(hasRecordedThirdGameSkeletonGiant, true)) {
      SteerManager::Instance().Record("playerSkeletonGiant", unit->Object());
    }
  }

  // One for each place, from the roof.
  engine::Task<> ThrowSparks(std::vector<Vec3> places) {
    const std::string path = EffectOf("MagicMissileSoft", rareLevel);
    if (path.empty()) co_return;
    const auto spark = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(path);
    if (!spark) co_return;
    for (const Vec3 place : places) {
      engine::SceneObject* thrown =
          AssetsModule::EffectManager::Instance().GetBattleEffectFromPool(spark, static_cast<float>(kSecondsToAppear));
      if (!thrown) continue;
      thrown->SetPosition(Place() + Vec3{0, 1, 0});
      engine::JumpTo(thrown, place + Vec3{0, 0.1f, 0}, 1, 1, static_cast<float>(kSecondsToAppear));
    }
  }

  // Units of a batch, those of the next one, and places that are kept for all that are on their way.
  int batch_ = 1, next_ = 0, reserved_ = 0;
  // Those that it keeps alive; 0 for any number.
  int maxUnitCount_ = 0;
  // Set while it is registered with SpawnLimits.
  bool waiting_ = false;
  // Units may vanish without telling the barracks; Wanted drops those that are gone.
  std::vector<engine::Life<RoleBehaviour>> units_;
};

const ArchitectureTypes::Entry barracks("barracks", AddArchitecture<BarracksArchitectureBehaviour>);

// A gold mine.
class ResourcesArchitectureBehaviour final : public ArchitectureBehaviour {
 protected:
  // For a mine, the attack of its row is the number of coins it pays. The base class never
  // refuses, so it pays each period.
  void PerformLogic() override { Pay(PropertyTemp->attack); }
};

const ArchitectureTypes::Entry resources("resources", AddArchitecture<ResourcesArchitectureBehaviour>);

}  // namespace
}  // namespace GameModule
