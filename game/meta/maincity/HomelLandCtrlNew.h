#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Vec.h"
#include "game/battle/flow/BattleContext.h"
#include "game/core/startup/ManagerBase.h"
#include "game/meta/loop/ThrottleTrigger.h"
#include "game/meta/maincity/CityPage.h"
#include "game/presentation/SceneTemplates.h"

namespace DataModule {
class BFServerBaseData;
struct GlobalMainCityBuildTalentInfo;
struct UserFamilyData;
struct UserTileData;
}  // namespace DataModule
namespace MainTowerModule {
class MainCityTileBehaviour;
}
namespace TimeModule {
class Timer;
}

namespace GameModule {

// The player's city: land that wood opens, opponents who hold some of it, what the buildings on it give to the main
// tower in every battle, and what it earns by the minute. The land itself is PlayerMainCityData; it always holds all
// tiles that are open or can be opened next.
class HomelLandCtrlNew : public ToolModule::ManagerBase<HomelLandCtrlNew> {
 public:
  using Tile = MainTowerModule::MainCityTileBehaviour;

  // The main tower's worth and the land are ready before it first waits.
  engine::Task<> Init() override;
  // Makes the land that is seen, once the feature is open; the next call tries again what has failed.
  engine::Task<> Generate();
  bool IsCreateHex() const { return _isCreateHex; }

  // --- Land
  // None where nothing is seen yet.
  Tile* FindHex(std::string_view key) const;
  // Pays for a tile, unless a developer opens it, and opens it. Nothing happens to one that is open already.
  void TileUnLock(Tile& tile, bool isCheat = false);
  // The tile has shown itself: now come its neighbours, and the rest of its mountains or its lake.
  void CreatNearHex(std::string_view key);
  // The picture of a building or an opponent; empty for an id without one.
  static std::string GetModelPath(std::string_view modelId, bool isHigh);

  // --- Events on tiles
  // Asks what the tile asks.
  void OpenEvent(Tile& tile);
  // The tile that asks the player something: that of an opponent from the tap until he is beaten or left alone.
  Tile* CurrentClickTile() const;
  void UpdateCurClickTile(Tile* tile);
  // The player may tap the land again.
  void TileEventEnd();
  // Around a close view of one tile.
  void SaveMainCityCameraParams();
  void RestoreMainCityCameraParams();
  // Over this place, as far as the map reaches; the height stays.
  void UpdateMainCityCameraPosition(engine::Vec3 position);
  // The sign over a tile: the strength of its camp, or the marker that offers to clear the tile, of which there is one.
  // Nothing in play asks for that yet.
  engine::Task<> CreateBattleEventGo(Tile& tile, bool isRecycle);
  // Opens or closes that marker.
  void BattleEventAnim(bool isClose);
  // Who lives on a tile; none where nobody has settled.
  static std::shared_ptr<DataModule::UserFamilyData> FamilyOf(std::string_view tileKey);

  // --- What the city gives to the main tower: playerTalentNew, by MainCityPropertyIds
  void UpdateMainCityTalent();
  // Adds what a tile's building brings.
  void UpdateSoloTileTalent(std::string_view tileKey, bool triggerEvent);

  // What the building on a tile brings; none without one.
  static const DataModule::GlobalMainCityBuildTalentInfo* TalentOf(std::string_view tileKey);
  static const DataModule::GlobalMainCityBuildTalentInfo* TalentOfBuilding(std::string_view buildModelId);
  // For beating the opponent of this number.
  static RewardConfig TileReward(std::string_view enemyNumber);

  // --- Idle rewards
  // What waits, by the resource's id; brought up to date by CheckIdleReward.
  const engine::OrderedMap<std::string, int>& IdleRewards() const { return idleRewardDic; }
  void CheckIdleReward();
  // Gives it to the player, twice for an ad, and begins anew.
  void GetIdleReward(bool isAd);

  void OnTick() override;

 private:
  void Listen();
  // --- Land
  void PrepareLand();
  void TakeOver(const DataModule::BFServerBaseData& refilled);
  void CompleteLand();
  void Lay(const std::shared_ptr<DataModule::UserTileData>& tile);
  void UpdatePrices();
  void UpdateCostUI();
  void CheckRedDot();
  void OnGameStarted();
  void CheckReturnWood();
  // --- The page
  void OnUpgradeMainTowerPanelChangeActive(bool shown);
  void CloseEvent();
  void Tap(Tile& tile, bool onSign);
  void MainCityLevelUp();
  // --- Life on the land, HomelLandLife.cpp
  static void BeginLife(DataModule::UserTileData& opened);
  engine::Task<> BuildAnim(std::vector<std::string> choice);
  // --- Battles, HomelLandBattles.cpp
  void TileChooseBattle();
  void TileChooseRun();
  void OnBattleEndDataUpdate(bool isVictory);
  engine::Task<> OnBattleEnd(bool isVictory);
  // --- Idle rewards, HomelLandIdle.cpp
  void ChechIdleTimerEndTime();
  void CheckIdleRedDot();
  double IdleMinutes() const;

  CityPage page_;
  AssetsModule::Template hexPrefab;
  std::map<std::string, engine::Ref<Tile>, std::less<>> HexBehaviours;
  std::optional<engine::Vec3> _savedCameraPosition;
  float _savedCameraSize = 0;

  bool _isInit = false, _isCreateHex = false, _isCreating = false;
  // A tile is busy.
  bool _isTileEvent = false;
  bool showReturnWoodPanel = false;
  engine::Ref<Tile> _curClickTile;
  engine::Ref<engine::SceneObject> _recycleGo;
  bool _recycleIsClosing = false;

  engine::OrderedMap<std::string, int> idleRewardDic;
  std::shared_ptr<TimeModule::Timer> _rewardTimer;
  std::unique_ptr<Pipwork::ThrottleTrigger> redDotThrottleTrigger;
};

}  // namespace GameModule
