#include "game/battle/flow/BattleGameSceneManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Errors.h"
#include "engine/base/Number.h"
#include "game/battle/board/GenerateHexBehaviour.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GuidedBattle.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalArenaInfo.h"

namespace GameModule {

using DataModule::DataManager;
using engine::SceneObject;
using Quality = DataModule::Quality;

namespace {

// Whether it was in the list.
template <class T>
bool Remove(std::vector<engine::Ref<T>>& list, const T& object) {
  const auto found = std::find(list.begin(), list.end(), &object);
  if (found == list.end()) return false;
  list.erase(found);
  return true;
}

// Both tiles of a pair have the same; none for a tile on the middle line.
std::optional<std::pair<int, int>> MirrorKey(const std::string& key) {
  if (std::count(key.begin(), key.end(), '_') != 2) throw engine::ArgumentError("Key 必须是此格式 x_y_z");
  const engine::Vec3 place = DataModule::FromPositionKey(key);
  if (place.z == 0) return std::nullopt;
  return std::pair(engine::RoundToInt(place.x * 1000), engine::RoundToInt(std::abs(place.z) * 1000));
}

}  // namespace

engine::Task<> BattleGameSceneManager::Init() {
  Generator();
  co_return;
}

GenerateHexBehaviour& BattleGameSceneManager::Generator() {
  if (!generateHexObjRoot_) generateHexObjRoot_ = SceneObject::Create("GenerateHex")->Add<GenerateHexBehaviour>();
  return *generateHexObjRoot_;
}

SceneObject& BattleGameSceneManager::Root(engine::Ref<SceneObject>& root, const char* name) {
  if (!root) root = SceneObject::Create(name);
  return *root;
}

engine::Task<> BattleGameSceneManager::LoadMapGround(GameType gameType) {
  co_await Generator().LoadGround(gameType);
}

void BattleGameSceneManager::StartGame(GameType gameType) {
  playerMainTowerIsDestroy = enemyMainTowerIsDestroy = false;
  playerCanGetWoodNum = enemyCanGetWoodNum = playerRoleDebutCount = 0;
  const auto& arena = DataManager::GlobalInfo->arenaInfos.Get(CoreGameManager::ArenaId());
  sceneGoldMineCanCreatCount = arena.minesCountLimit;
  Generator().Generate(gameType).Forget();
}

void BattleGameSceneManager::EndGame() {
  for (const auto& hex : allHexObjBehaviour) {
    if (hex) engine::Destroy(&hex->Object());
  }
  for (const Objects& buildings : architectures_) {
    for (const auto& building : buildings) {
      if (building) engine::Destroy(building.Get());
    }
  }
  allHexObjBehaviour.clear();
  for (const bool isEnemy : {false, true}) {
    stay_[isEnemy].clear();
    has_[isEnemy].clear();
    architectures_[isEnemy].clear();
  }
  for (const bool isEnemy : {false, true}) {
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    while (units.Count() > 0) {
      RoleBehaviour* unit = units[units.Count() - 1];
      if (!unit) break;
      UnitSpawner::Recycle(*unit);
    }
  }
  BattleMemory::ForgetAll();
  specialHexPos.clear();
  mirrorMap_.clear();
  sceneGoldMineCanCreatCount = scenePLayerUseGoldMineCount = sceneEnemyUseGoldMineCount = playerOpenHexCount = 0;
  playerOpenQualityCount = {};
}

void BattleGameSceneManager::OnTick() {
  if (CoreGameManager::Gaming) {
    schedule_.Tick(engine::Clock::DeltaTime());
  } else {
    schedule_.Reset();
  }
}

// --- Registries

void BattleGameSceneManager::AddHex(HexBehaviour& hex) {
  allHexObjBehaviour.emplace_back(&hex);
  stay_[hex.isEnemyHex].emplace_back(&hex);
}

void BattleGameSceneManager::AddHasHex(HexBehaviour& hex) {
  Remove(stay_[hex.isEnemyHex], hex);
  has_[hex.isEnemyHex].emplace_back(&hex);
}

void BattleGameSceneManager::ChangeSide(HexBehaviour& hex, bool isEnemy) {
  const bool before = std::exchange(hex.isEnemyHex, isEnemy);
  for (Hexes* lists : {stay_, has_}) {
    if (Remove(lists[before], hex)) lists[isEnemy].emplace_back(&hex);
  }
}

void BattleGameSceneManager::AddArchitecture(SceneObject& building, bool isEnemy) {
  architectures_[isEnemy].emplace_back(&building);
  building.SetParent(&Root(architectureRoots_[isEnemy], isEnemy ? "EnemyArchitectureRoot" : "PlayerArchitectureRoot"),
                     false);
}

void BattleGameSceneManager::RemoveArchitecture(const SceneObject& building) {
  for (Objects& buildings : architectures_) Remove(buildings, building);
}

void BattleGameSceneManager::RemoveSpecialHex(engine::Vec3 position) {
  const auto found = std::find(specialHexPos.begin(), specialHexPos.end(), position);
  if (found != specialHexPos.end()) specialHexPos.erase(found);
}

void BattleGameSceneManager::AddSpecialHexObject(SceneObject& object) {
  object.SetParent(&Root(specialHexRoot_, "SpecialHexRoot"));
}

void BattleGameSceneManager::GoldMineCountLimitRecordHexCreat() {
  sceneGoldMineCanCreatCount = std::clamp(sceneGoldMineCanCreatCount - 1, 0, 100);
}

// --- Mirror records

const HexMirrorInfo* BattleGameSceneManager::GetMirror(const std::string& key) const {
  const auto place = MirrorKey(key);
  const auto found = place ? mirrorMap_.find(*place) : mirrorMap_.end();
  return found == mirrorMap_.end() ? nullptr : &found->second;
}

void BattleGameSceneManager::AddToRecord(HexMirrorInfo info) {
  if (const auto place = MirrorKey(info.Key)) mirrorMap_.emplace(*place, std::move(info));
}

void BattleGameSceneManager::SetMirrorRecordForKey(HexMirrorInfo info) {
  if (const auto place = MirrorKey(info.Key)) mirrorMap_[*place] = std::move(info);
}

// --- Legendary tiles

void BattleGameSceneManager::FinalizeLegendaryTiles() {
  if (GuidedBattle::IsPlayed() || !DataManager::newUserData->playerGuideData->isTrainingComplete) return;
  const auto at = [&](const std::string& key) -> HexBehaviour* {
    for (const auto& hex : allHexObjBehaviour) {
      if (hex && hex->key == key) return hex.Get();
    }
    return nullptr;
  };
  const HexBehaviour *player = at(playerMainTowerKey), *enemy = at(enemyMainTowerKey);
  if (!player || !enemy) return;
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
      if (hex && !hex->isSpecialHex && !hex->isBridge && !hex->LegendaryTileGuaranteed &&
          hex->hexBuildType == DataModule::HexType::barracks && hex->isEnemyHex == enemyHalf &&
          hex->key != playerMainTowerKey && hex->key != enemyMainTowerKey && hex->quality >= least &&
          hex->quality != Quality::UnCharted && HexDistance(hex->HexCoord, mainTower.HexCoord) >= minSteps) {
        pool.push_back(hex.Get());
      }
    }
    return pool.empty() ? nullptr : pool[engine::Dice::Shared().Range(0, static_cast<int>(pool.size()))];
  };
  for (const Quality least : {Quality::ThreeStar, Quality::TwoStar, Quality::OneStar}) {
    for (const int minSteps : {4, 3, 2, 1}) {
      if (HexBehaviour* found = pick(minSteps, least)) return found;
    }
  }
  return nullptr;
}

}  // namespace GameModule
