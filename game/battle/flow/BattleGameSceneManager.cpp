/*
 * Holds the state of a battle's board from its making to its teardown. StartGame sets the counters
 * and flags and starts the generator without waiting for it. A tile enters the lists through
 * AddHex, passes to the opened ones through AddHasHex and changes owner through ChangeSide. Arrays
 * of two are indexed by isEnemy, so 0 is the player and 1 the enemy. SettlementAnimation plays the
 * end and tells by an event when it is over, while EndGame clears what the battle left so that the
 * next one starts empty.
 */
#include "game/battle/flow/BattleGameSceneManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/GenerateHexBehaviour.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GamePanelManager.h"
#include "game/battle/flow/GuidedBattle.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/battle/units/BFGPUInstancerManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldPicture.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using DataModule::DataManager;
using engine::SceneObject;
using EventModule::EventManager;
using StrConstants::Events;
using Quality = DataModule::Quality;

namespace {

// Whether it was in the list.
template <class T>
bool Remove(std::vector<engine::Ref<T>>& list, const T& object) {
  // Compares by address, not by content, and takes out the first match only. The others keep their
  // order.
  const auto found = std::find(list.begin(), list.end(), &object);
  if (found == list.end()) return false;
  list.erase(found);
  return true;
}

// Both tiles of a pair have the same; none for a tile on the middle line.
std::optional<std::pair<int, int>> MirrorKey(const std::string& key) {
  // The key must hold exactly two underscores. Anything else throws before parsing, so a malformed
  // key cannot pass for a tile on the middle line.
  if (std::count(key.begin(), key.end(), '_') != 2) throw engine::ArgumentError("Key 必须是此格式 x_y_z");
  const engine::Vec3 place = DataModule::FromPositionKey(key);
  if (place.z == 0) return std::nullopt;
  // Thousandths rounded to integers make an exact map key out of floats, and dropping the sign of
  // z joins the two halves: x 1.5 with z 3 or z -3 both give (1500, 3000). The height y plays no
  // part.
  return std::pair(engine::RoundToInt(place.x * 1000), engine::RoundToInt(std::abs(place.z) * 1000));
}

using UnitList = std::vector<engine::Life<RoleBehaviour>>;

// Copies handles out of both sides' lists, so the caller can go on with the units after the
// registry has been emptied.
UnitList AllUnits() {
  UnitList all;
  for (const bool isEnemy : {false, true}) {
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    for (int i = 0; i < units.Count(); ++i) all.emplace_back(units[i]);
  }
  return all;
}

// A few at a time, while the registry may already be that of the next battle.
engine::Task<> RecycleUnits(UnitList units, std::vector<AssetsModule::Template> pools) {
  constexpr std::size_t kAtOnce = 50;
  // Of 120 units, 50 go back, then 50, then 20, with a pause of 0.05 seconds after each full
  // group. The handle is tested again each time, since a unit may have gone during a pause.
  for (std::size_t i = 0; i < units.size(); ++i) {
    if (units[i]) UnitSpawner::Recycle(*units[i]);
    if (i % kAtOnce == kAtOnce - 1) co_await engine::Seconds(0.05);
  }
  // Pools go last, when the loop has given back every unit that was still there.
  for (const AssetsModule::Template& pool : pools) AssetsModule::ObjPoolManager::Instance().DestroyPool(pool);
}

}  // namespace

engine::Task<> BattleGameSceneManager::Init() {
  // Makes the generator object now; the returned reference is not needed here.
  Generator();
  EventManager& events = EventManager::Instance();
  // Opening and destroying a tile can both change which buildings stand side by side, so both lead
  // to the same full recount.
  for (const auto& event : {Events::HasHexOpen, Events::HasHexDestroy}) {
    events.StartListening(event, this, &BattleGameSceneManager::CheckComboWallCount);
  }
  co_return;
}

GenerateHexBehaviour& BattleGameSceneManager::Generator() {
  // Made on first use, and made anew if the reference has become empty.
  if (!generateHexObjRoot_) generateHexObjRoot_ = SceneObject::Create("GenerateHex")->Add<GenerateHexBehaviour>();
  return *generateHexObjRoot_;
}

SceneObject& BattleGameSceneManager::ArchitectureRoot(bool isEnemy) {
  return Root(architectureRoots_[isEnemy], isEnemy ? "EnemyArchitectureRoot" : "PlayerArchitectureRoot");
}

SceneObject& BattleGameSceneManager::RoleRoot(bool isEnemy) {
  return Root(roleRoots_[isEnemy], isEnemy ? "EnemyRoleRoot" : "PlayerRoleRoot");
}

SceneObject& BattleGameSceneManager::Root(engine::Ref<SceneObject>& root, const char* name) {
  // The caller's own reference is filled in, so each root is created once and found again by later
  // calls.
  if (!root) root = SceneObject::Create(name);
  return *root;
}

engine::Task<> BattleGameSceneManager::LoadMapGround(GameType gameType) {
  co_await Generator().LoadGround(gameType);
}

void BattleGameSceneManager::StartGame(GameType gameType) {
  const auto& arena = DataManager::GlobalInfo->arenaInfos.Get(CoreGameManager::ArenaId());
  // A drawn mine in the wild could lie where a guided battle leads the player, and nobody opens one.
  const bool fixedMines = BattleModes::GoldMineRevamp && OldPlayerFeatureGuideManager::IsCurrentGuideGame;
  // This is a budget for both sides together. GoldMineCountLimitRecordHexCreat counts it down.
  sceneGoldMineCanCreatCount = fixedMines ? 0 : arena.minesCountLimit;
  playerCanGetWoodNum = enemyCanGetWoodNum = 0;
  playerMainTowerIsDestroy = enemyMainTowerIsDestroy = false;
  isSeasonPVP_BTest = gameType == GameType::SeasonPVP && BattleModes::SeasonLook;
  mirroredHalves = BattleModes::MirroredHalves;
  // Runs on by itself after StartGame returns, so everything that the battle's start decides is
  // set above it.
  Generator().Generate(gameType).Forget();
}

void BattleGameSceneManager::EndGame() {
  // Whatever the end still plays.
  BeginNextLife();
  RoleShadowManager::Instance().RecycleAll();
  HideSkillIndicator();
  for (Objects* objects : {&allHellfires_, &architectures_[0], &architectures_[1]}) {
    // The exchange empties the member before the first object is destroyed. A call back into
    // RemoveArchitecture during the loop would then find an empty list and not upset the
    // iteration.
    for (const auto& object : std::exchange(*objects, {})) {
      if (object) engine::Destroy(object.Get());
    }
  }
  for (const auto& hex : std::exchange(allHexObjBehaviour, {})) {
    if (hex) engine::Destroy(&hex->Object());
  }
  for (const bool isEnemy : {false, true}) {
    stay_[isEnemy].clear();
    has_[isEnemy].clear();
  }
  if (generateHexObjRoot_) generateHexObjRoot_->GameEnd();
  if (goldMineRevamp_) {
    goldMineRevamp_->RecycleAllNodeProgressHud();
    engine::Destroy(&goldMineRevamp_->Object());
  }
  // The units must be collected before ForgetAll, because afterwards the registry can no longer be
  // relied on to name them.
  UnitList units = AllUnits();
  BattleMemory::ForgetAll();
  // Both lists are handed over by value: the recycling outlasts this call, and the members must be
  // free for the next battle's entries.
  RecycleUnits(std::move(units), std::exchange(needDestroyPoolPrefabOnEndGame, {})).Forget();
  specialHexPos.clear();
  mirrorMap_.clear();
  sceneGoldMineCanCreatCount = scenePLayerUseGoldMineCount = sceneEnemyUseGoldMineCount = 0;
  playerOpenHexCount = playerRoleDebutCount = 0;
  playerOpenQualityCount = {};
  RefreshMainCity().Forget();
}

// The city's main tower, its ground and its screen follow what the battle has brought.
engine::Task<> BattleGameSceneManager::RefreshMainCity() {
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(Events::UpdateUpgradeMainTowerHexGroundActive);
  events.TriggerEvent(Events::UpgradeMainTowerHexSetActive, true);
  // The last two events follow a frame later, when listeners to the first two have already acted.
  co_await engine::NextFrame();
  events.TriggerEvent(Events::UpdateUpgradeMainTowerHexScanState);
  events.TriggerEvent(Events::UpdateMainTowerPanelSmallRoleState);
}

void BattleGameSceneManager::OnTick() {
  if (CoreGameManager::Gaming) {
    // The schedule moves only during a battle. Outside one it is reset on each tick, so no
    // leftover time reaches the next battle.
    schedule_.Tick(engine::Clock::DeltaTime());
  } else {
    schedule_.Reset();
  }
}

// --- The end of a battle

void BattleGameSceneManager::RecycleAllSpawnProgressHudOnGameEnd() {
  for (const bool isEnemy : {false, true}) {
    auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
    for (int i = 0; i < buildings.Count(); ++i) {
      if (ArchitectureBehaviour* building = buildings[i]) building->RecycleSpawnProgressHudForBattleEnd();
    }
  }
  if (goldMineRevamp_) goldMineRevamp_->RecycleAllNodeProgressHud();
}

void BattleGameSceneManager::SettlementAnimation(bool isVictory) {
  PlaySettlement(isVictory).Forget();
}

engine::Task<> BattleGameSceneManager::PlaySettlement(bool isVictory) {
  // Not awaited: units vanish in portions while the camera already moves. Without a camera or
  // mover only the movement is left out, and the waits stay the same.
  HideAllRole().Forget();
  SceneCamera* camera = CameraManager::Instance().MainCamera();
  auto* mover = camera ? camera->Object().Get<CameraMoveBehaviour>() : nullptr;
  if (mover) mover->DoAnimation(sizeNum, rotateNum);
  co_await engine::Seconds(0.4);

  GamePanelManager::Instance().Hide();
  const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
  if (config && config->useNewFloatingText) FloatingTextManager::Instance().CleanAllDamageText();
  // Health bars of units and buildings are taken away here through their common base. HideAllRole
  // also does it for units, but spread over several pauses.
  for (const bool isEnemy : {false, true}) {
    BattleRegistry& registry = BattleRegistry::Instance();
    for (BattleEntities* entities : {static_cast<BattleEntities*>(&registry.Roles(isEnemy)),
                                     static_cast<BattleEntities*>(&registry.Architectures(isEnemy))}) {
      for (int i = 0; i < entities->Count(); ++i) {
        if (EntityBase* entity = entities->Get(i)) entity->RemoveHpUI();
      }
    }
  }
  using StrConstants::AudioClipPath;
  AudioManager::Instance().PlaySFX(isVictory ? AudioClipPath::Win : AudioClipPath::Lose);
  AudioManager::Instance().PlayBGM();

  const int step = isVictory ? 1 : -1;
  // A victory sweeps from the lowest row to the highest, a defeat the other way. With nowMapMaxZ 5
  // that is -5 to 5 or 5 to -5: eleven rows, 0.02 seconds apart. The sign of step sets both the
  // start and the direction, and the loop ends once the row lies beyond the edge.
  for (int row = -step * nowMapMaxZ; std::abs(row) <= nowMapMaxZ; row += step) {
    for (const auto& hex : allHexObjBehaviour) {
      // The comparison is exact, so a tile turns only if its centre lies on a whole-numbered z.
      // Each turn runs by itself, and rows overlap when a turn takes longer than the gap between
      // them.
      if (hex && hex->Center().z == static_cast<float>(row)) hex->TurnToWinner(!isVictory).Forget();
    }
    co_await engine::Seconds(0.02);
  }
  // Gives the last rows a second before the event announces the end.
  co_await engine::Seconds(1);
  EventManager::Instance().TriggerEvent(Events::SettlementAnimationEnd, isVictory);
}

engine::Task<> BattleGameSceneManager::HideAllRole() {
  constexpr int kAtOnce = 100;
  BFGPUInstancerManager::Instance().DestroyCrowdManager();
  RoleShadowManager::Instance().RecycleAll();
  for (const auto& hex : allHexObjBehaviour) {
    // Hides what the tiles themselves show; the units of the registry follow below.
    if (hex) hex->HideRole();
  }
  for (const bool isEnemy : {true, false}) {
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    // Count is read again on every round because the list may change during a pause.
    for (int i = 0; i < units.Count(); ++i) {
      if (RoleBehaviour* unit = units[i]) {
        unit->SetAiCanMove(false);
        unit->Object().SetActive(false);
        unit->RemoveHpUI();
      }
      // Pauses after indices 0, 100, 200 and so on, so even a side with a single unit waits once.
      if (i % kAtOnce == 0) co_await engine::Seconds(0.05);
    }
  }
}

// --- Registries

void BattleGameSceneManager::AddHex(HexBehaviour& hex) {
  allHexObjBehaviour.emplace_back(&hex);
  // The tile's isEnemyHex picks the list, so the side must be set before the call.
  stay_[hex.isEnemyHex].emplace_back(&hex);
}

void BattleGameSceneManager::AddHasHex(HexBehaviour& hex) {
  // Expects a closed tile whose isEnemyHex matches its list. Call it once per tile: a second call
  // would enter it twice in the opened list and raise HexCount.
  Remove(stay_[hex.isEnemyHex], hex);
  has_[hex.isEnemyHex].emplace_back(&hex);
}

void BattleGameSceneManager::ChangeSide(HexBehaviour& hex, bool isEnemy) {
  // Flag and list must change together, since AddHasHex looks a tile up by its flag. Use this
  // instead of writing isEnemyHex once a tile is listed.
  const bool before = std::exchange(hex.isEnemyHex, isEnemy);
  for (Hexes* lists : {stay_, has_}) {
    // A tile stays in the same kind of list: a closed enemy tile moves from stay_[1] to stay_[0]
    // and is still closed. One that is in neither list only gets the new flag.
    if (Remove(lists[before], hex)) lists[isEnemy].emplace_back(&hex);
  }
}

void BattleGameSceneManager::AddArchitecture(SceneObject& building, bool isEnemy) {
  architectures_[isEnemy].emplace_back(&building);
  building.SetParent(&ArchitectureRoot(isEnemy), false);
}

void BattleGameSceneManager::RemoveArchitecture(const SceneObject& building) {
  // The caller does not say whose building it was, so both sides are searched. An unknown building
  // changes nothing.
  for (Objects& buildings : architectures_) Remove(buildings, building);
}

void BattleGameSceneManager::RemoveSpecialHex(engine::Vec3 position) {
  // The position must equal the recorded one exactly. Only one entry goes, and without a match
  // nothing happens.
  const auto found = std::find(specialHexPos.begin(), specialHexPos.end(), position);
  if (found != specialHexPos.end()) specialHexPos.erase(found);
}

void BattleGameSceneManager::AddSpecialHexObject(SceneObject& object) {
  object.SetParent(&Root(specialHexRoot_, "SpecialHexRoot"));
}

void BattleGameSceneManager::AddOneNeedDestroyPoolPrefabOnEndGame(AssetsModule::Template prefab) {
  auto& known = needDestroyPoolPrefabOnEndGame;
  // Keeps each template once, so that RecycleUnits does not destroy the same pool twice.
  if (std::find(known.begin(), known.end(), prefab) == known.end()) known.push_back(std::move(prefab));
}

void BattleGameSceneManager::PlayNearestHexShock(engine::Vec3 position) {
  const HexBehaviour* nearest = nullptr;
  for (const auto& hex : allHexObjBehaviour) {
    // On equal distances the tile that was listed first wins, because only a strictly smaller
    // distance replaces it.
    if (hex && (!nearest || Distance(hex->Center(), position) < Distance(nearest->Center(), position))) {
      nearest = hex.Get();
    }
  }
  SceneObject* model = nearest ? nearest->Object().Child(0) : nullptr;
  if (!model) return;
  // One that runs already goes back to where it began.
  engine::Tween::KillTarget(model);
  // Must be read after the kill, whose OnKill handler puts the model back at its resting height.
  // Read earlier, it could catch a model in mid-dip, say 0.1 too low, and repeated blows would
  // sink the tile step by step.
  const float y = model->LocalPosition().y;
  engine::Sequence shock = engine::Sequence::Make(model);
  shock.Append(engine::MoveLocalYTo(model, y - 0.2f, 0.08f).SetEase(engine::Ease::OutQuad))
      .Append(engine::MoveLocalYTo(model, y, 0.12f).SetEase(engine::Ease::InQuad))
      .OnKill([model, y] {
        model->SetLocalPosition({model->LocalPosition().x, y, model->LocalPosition().z});
      });
}

// Tiles with a building beside another one; buildings grow stronger by them.
void BattleGameSceneManager::CheckComboWallCount() {
  EventManager& events = EventManager::Instance();
  for (const bool isEnemy : {false, true}) {
    // Only opened tiles count. Both sides are told every time, even if a number has not changed.
    const auto count = std::count_if(has_[isEnemy].begin(), has_[isEnemy].end(),
                                     [](const auto& hex) { return hex && hex->IsCombo(); });
    events.TriggerEvent(isEnemy ? Events::EnemyComboWallCountChange : Events::PlayerComboWallCountChange,
                        static_cast<int>(count));
  }
}

void BattleGameSceneManager::GoldMineCountLimitRecordHexCreat() {
  // Goes down by one and stops at 0: 3 becomes 2, and 0 stays 0.
  sceneGoldMineCanCreatCount = std::clamp(sceneGoldMineCanCreatCount - 1, 0, 100);
}

// --- Mirror records

const HexMirrorInfo* BattleGameSceneManager::GetMirror(const std::string& key) const {
  // Either tile of a pair finds the same record. The result is null on the middle line or before a
  // record exists. The pointer leads into the map and must not be kept beyond EndGame, which
  // clears it.
  const auto place = MirrorKey(key);
  const auto found = place ? mirrorMap_.find(*place) : mirrorMap_.end();
  return found == mirrorMap_.end() ? nullptr : &found->second;
}

void BattleGameSceneManager::AddToRecord(HexMirrorInfo info) {
  // The first record of a pair stays: emplace does nothing if the place is taken.
  // SetMirrorRecordForKey replaces it instead. Both ignore tiles on the middle line.
  if (const auto place = MirrorKey(info.Key)) mirrorMap_.emplace(*place, std::move(info));
}

void BattleGameSceneManager::SetMirrorRecordForKey(HexMirrorInfo info) {
  if (const auto place = MirrorKey(info.Key)) mirrorMap_[*place] = std::move(info);
}

// --- Mines in the wild

void BattleGameSceneManager::InitializeGoldMineRevamp() {
  if (!BattleModes::GoldMineRevamp) return;
  goldMineRevamp_ = SceneObject::Create("GoldMineRevamp")->Add<GoldMineRevampManager>();
  // The manager's reference is set before its own setup has finished, so GoldMineRevamp can return
  // one that is still preparing.
  goldMineRevamp_->InitializeForCurrentBattle().Forget();
}

GoldMineRevampManager::Metrics BattleGameSceneManager::GetGoldMineRevampMetrics() const {
  if (goldMineRevamp_) return goldMineRevamp_->GetMetrics();
  // Without a manager the caller gets default metrics. That is normal in a battle without these
  // mines and logged as an error in one that should have them.
  if (BattleModes::GoldMineRevamp) {
    engine::Log::Error("[GoldMineRevamp] Metrics requested while revamp is required but manager is inactive.");
  }
  return {};
}

// --- Legendary tiles

bool BattleGameSceneManager::IsLegendaryTileV1EnabledThisBattle() {
  return !GuidedBattle::IsPlayed() && DataManager::newUserData && !PlayerProgress::IsInTraining();
}

const HexBehaviour* BattleGameSceneManager::MainTowerHex(bool isEnemy) const {
  return BattleSearch::GetDesignatedKeyHex(isEnemy ? enemyMainTowerKey : playerMainTowerKey);
}

void BattleGameSceneManager::FinalizeLegendaryTiles() {
  if (!IsLegendaryTileV1EnabledThisBattle()) return;
  const HexBehaviour *player = MainTowerHex(false), *enemy = MainTowerHex(true);
  // Distances are measured from the main towers, so without both of them neither half gets a
  // legendary tile.
  if (!player || !enemy) return;
  // Each half is measured from its own tower. A half without a suitable tile gives null and is
  // passed over, while the other still gets its tile.
  HexBehaviour* picks[] = {PickLegendary(false, *player), PickLegendary(true, *enemy)};
  for (HexBehaviour* pick : picks) {
    if (pick) pick->ApplyLegendaryTileV1();
  }
}

HexBehaviour* BattleGameSceneManager::PickLegendary(bool enemyHalf, const HexBehaviour& mainTower) {
  std::vector<HexBehaviour*> pool;
  const auto pick = [&](int minSteps, Quality least) -> HexBehaviour* {
    pool.clear();
    for (const auto& hex : allHexObjBehaviour) {
      // Only ordinary barracks tiles of this half qualify, and neither main tower. UnCharted is
      // ruled out by name, so its place in the order of qualities does not matter.
      if (hex && !hex->isSpecialHex && !hex->isBridge && !hex->LegendaryTileGuaranteed &&
          hex->hexBuildType == DataModule::HexType::barracks && hex->isEnemyHex == enemyHalf &&
          hex->key != playerMainTowerKey && hex->key != enemyMainTowerKey && hex->quality >= least &&
          hex->quality != Quality::UnCharted && HexDistance(hex->HexCoord, mainTower.HexCoord) >= minSteps) {
        pool.push_back(hex.Get());
      }
    }
    return pool.empty() ? nullptr : pool[engine::Dice::Shared().Range(0, static_cast<int>(pool.size()))];
  };
  // Quality goes before distance: a three-star tile one step from the tower beats a two-star tile
  // four steps away. Within a quality the required distance falls from 4 to 1, and the first pass
  // with a candidate decides, after at most twelve passes.
  for (const Quality least : {Quality::ThreeStar, Quality::TwoStar, Quality::OneStar}) {
    for (const int minSteps : {4, 3, 2, 1}) {
      if (HexBehaviour* found = pick(minSteps, least)) return found;
    }
  }
  return nullptr;
}

// --- Aiming

void BattleGameSceneManager::ShowSkillIndicator(engine::Vec3 worldPos, float radius, bool isValid) {
  // Outside the test group the indicator is never made, so the update and hide calls have nothing
  // to act on.
  if (!SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest()) return;
  if (!skillIndicator_) {
    skillIndicator_ = SceneObject::Create("SkillIndicator");
    skillIndicator_->Add<WorldPicture>("speck/area", WorldOrder::Shadow);
  }
  skillIndicator_->SetLocalScale(radius);
  // Has to come before the update, which ignores an inactive indicator.
  skillIndicator_->SetActive(true);
  UpdateSkillIndicator(worldPos, isValid);
}

void BattleGameSceneManager::UpdateSkillIndicator(engine::Vec3 worldPos, bool isValid) {
  if (!skillIndicator_ || !skillIndicator_->ActiveSelf()) return;
  // The height is fixed at 1 whatever worldPos.y says; only x and z follow the aim.
  skillIndicator_->SetPosition({worldPos.x, 1, worldPos.z});
  skillIndicator_->Get<WorldPicture>()->colour =
      isValid ? engine::Colour{0.0990566f, 0.6304252f, 1, 1} : engine::Colour{1, 0, 0, 1};
}

void BattleGameSceneManager::HideSkillIndicator() {
  // Hidden rather than destroyed, so the next ShowSkillIndicator uses the same object again.
  if (skillIndicator_) skillIndicator_->SetActive(false);
}

}  // namespace GameModule
