/*
 * Runs the city when CityModes::FirstCity is off: land from a fixed map that is opened tile by
 * tile with wood, and the events on it. Init completes the player's record before its first wait,
 * then loads the sea and the tile template; Generate waits for that and lays one scene object for
 * each recorded tile. OnTick turns taps into TileUnLock for closed land or OpenEvent for open
 * land. The record leads and the objects in HexBehaviours follow it. _isTileEvent and
 * _curClickTile hold the one event that may run at a time, and taps are ignored until
 * TileEventEnd.
 */
#include "game/meta/maincity/HomelLandCtrlNew.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/Layers.h"
#include "engine/task/Waits.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalMainCityAssetsInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/SteerManager.h"
#include "game/meta/loop/ThrottleTrigger.h"
#include "game/meta/maincity/CameraControllerMoveBehaviour.h"
#include "game/meta/maincity/CityEnemies.h"
#include "game/meta/maincity/CityLand.h"
#include "game/meta/maincity/CityModes.h"
#include "game/meta/maincity/MainCityTileBehaviour.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::E_MainCityTileState;
using DataModule::PlayerMainCityData;
using DataModule::UserTileData;
using engine::SceneObject;
using EventModule::EventManager;
using Pipwork::BadgeManager;
using Pipwork::BadgeName;
using SDKModule::CloudSaveManager;
using StrConstants::Events;
using StrConstants::FeatureId;
using StrConstants::LocTermKeys;
using StrConstants::PanelPaths;
using StrConstants::ResourcesId;
using ToolModule::StringTool::GetLocalization;
using TileData = std::shared_ptr<UserTileData>;

namespace {

PlayerMainCityData& City() {
  return *DataManager::newUserData->playerMainCityData;
}

void Save() {
  CloudSaveManager::Instance().SaveData<PlayerMainCityData>();
}

// Null for a key that is not on the map. Callers use this to tell where the land ends.
const DataModule::GlobalMapInfo* RowOf(std::string_view key) {
  return DataManager::GlobalInfo->tileInfoDic.Find(key);
}

// Null when the tile is not recorded yet, which is not the same as closed: a closed tile has a
// record with the state Lock.
TileData Find(std::string_view key) {
  const auto& tiles = City().tileDatas;
  const auto found =
      std::ranges::find(tiles, key, [](const TileData& tile) { return std::string_view(tile->tileKey); });
  return found == tiles.end() ? nullptr : *found;
}

// Callers look with Find first, as nothing here stops a second tile with the same key. The list
// may move in memory, so they hold the shared pointer and not a reference into it.
TileData Add(const DataModule::GlobalMapInfo& row) {
  return City().tileDatas.emplace_back(std::make_shared<UserTileData>(row));
}

bool HasCity() {
  return FeatureUnlockManager::Instance().IsUnlock(FeatureId::Fief, false);
}

}  // namespace

// --- The start

engine::Task<> HomelLandCtrlNew::Init() {
  if (CityModes::FirstCity) co_return;
  page_.Open([this](bool shown) { OnUpgradeMainTowerPanelChangeActive(shown); });
  Listen();
  // All work on the record is done before the first wait below, so whoever runs meanwhile finds it
  // complete.
  PrepareLand();
  UpdateMainCityTalent();
  DataManager::Instance().onRecordRefilled.Add(this, &HomelLandCtrlNew::TakeOver);
  GameManager::Instance().RegisterOnGameManagerInitComplete(this, &HomelLandCtrlNew::OnGameStarted);
  if (HasCity()) {
    CheckIdleReward();
  } else {
    // The id of the feature is also the name of the event that is listened for here, so the reward
    // is looked at once the city is unlocked.
    EventManager::Instance().StartListening(FeatureId::Fief, this, &HomelLandCtrlNew::CheckIdleReward);
  }
  CityEnemies::RepairDecks();
  CityEnemies::PruneTalents();
  Save();

  co_await page_.CreateSea();
  // The template may be missing after this and _isInit is set all the same. Generate then tries to
  // load it once more.
  hexPrefab = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>("TileBase");
  _isInit = true;
}

void HomelLandCtrlNew::Listen() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::ChooseBattle, this, &HomelLandCtrlNew::TileChooseBattle);
  events.StartListening(Events::ChooseRun, this, &HomelLandCtrlNew::TileChooseRun);
  events.StartListening(Events::ChooseBuilding, this, &HomelLandCtrlNew::BuildAnim);
  events.StartListening(Events::TileEventEnd, this, &HomelLandCtrlNew::TileEventEnd);
  events.StartListening(Events::MainCityLevelUp, this, &HomelLandCtrlNew::MainCityLevelUp);
  // Whenever there is more or less wood.
  events.StartListening(Events::UpdateUpgradeMainTowerTextUI, this, &HomelLandCtrlNew::UpdateCostUI);
}

// --- Land

void HomelLandCtrlNew::PrepareLand() {
  PlayerMainCityData& city = City();
  // Done once for each player: type, opponent and model come anew from the map, while state and
  // progress stay. The castle is passed over because its type and model are set by hand below.
  if (!city.isOldUserUpdateMapData) {
    for (const TileData& tile : city.tileDatas) {
      const auto* row = tile->tileKey == CityLand::kCastle ? nullptr : RowOf(tile->tileKey);
      if (!row) continue;
      tile->tileTypeID = row->tileTypeID;
      tile->enemyModelId = row->enemyModelId;
      tile->buildModelId = row->buildModelId;
    }
    city.isOldUserUpdateMapData = true;
  }
  if (city.tileDatas.empty()) {
    const auto* row = RowOf(CityLand::kCastle);
    // Without the castle there is no open tile for the land to grow from.
    if (!row) return engine::Log::Error("The map of the city has no castle.");
    const TileData castle = Add(*row);
    // The castle starts as built, so CompleteLand takes it for open land and surrounds it. It also
    // counts as the first unlocked tile, which the price in CheckRedDot is worked out from.
    castle->tileState = E_MainCityTileState::HadBuilt;
    castle->tileTypeID = StrConstants::TileType::TileResourcesCitizen;
    castle->buildModelId = StrConstants::Other::MainCityModelId;
    ++city.unLockTileNum;
  }
  CompleteLand();
  UpdatePrices();
}

// Around open land lies land that can be opened, and mountains and lakes open as a whole. What a player left in the
// middle of that is brought to its end.
void HomelLandCtrlNew::CompleteLand() {
  auto& tiles = City().tileDatas;
  // Grows meanwhile; a region may also reach back to tiles that were passed.
  for (std::size_t i = 0; i < tiles.size(); ++i) {
    const TileData tile = tiles[i];
    // Closed land does not spread, and tiles that are no longer on the map are passed over.
    if (tile->tileState == E_MainCityTileState::Lock || !RowOf(tile->tileKey)) continue;
    std::size_t next = i;
    for (const std::string& key : CityLand::Around(tile->tileKey)) {
      const auto* row = RowOf(key);
      if (!row) continue;
      TileData near = Find(key);
      if (!near) near = Add(*row);
      // Only a closed neighbour of the same type, and only in a region, opens along with the tile.
      // Any other neighbour just has to exist.
      if (near->tileState != E_MainCityTileState::Lock || near->tileTypeID != tile->tileTypeID ||
          !CityLand::IsRegion(tile->tileTypeID)) {
        continue;
      }
      near->TileUnLock();
      // A tile opened further ahead is reached anyway, so only one that was already passed moves
      // the loop back.
      const auto place = static_cast<std::size_t>(std::ranges::find(tiles, near) - tiles.begin());
      next = std::min(next, place);
    }
    // One before it, since the loop counts on.
    if (next < i) i = next - 1;
  }
}

void HomelLandCtrlNew::TakeOver(const DataModule::BFServerBaseData& refilled) {
  if (&refilled != &City()) return;
  PrepareLand();
  UpdateMainCityTalent();
  // Before that there is nothing complete on the screen to bring up to date.
  if (!_isCreateHex) return;
  for (const TileData& tile : City().tileDatas) {
    if (Tile* seen = FindHex(tile->tileKey)) {
      // Tiles that already stand get the new record object, or they would go on showing the old
      // one.
      seen->Follow(tile);
    } else {
      Lay(tile);
    }
  }
}

// Null both for a tile that was never laid and for one whose object is gone.
HomelLandCtrlNew::Tile* HomelLandCtrlNew::FindHex(std::string_view key) const {
  const auto found = HexBehaviours.find(key);
  return found == HexBehaviours.end() ? nullptr : found->second.Get();
}

void HomelLandCtrlNew::Lay(const TileData& tile) {
  const auto* row = RowOf(tile->tileKey);
  // A tile that stands is left as it is, so callers may ask again. It also keeps the neighbours
  // below from being counted twice.
  if (!row || !hexPrefab || FindHex(tile->tileKey)) return;
  CityEnemies::Meet(*tile);
  SceneObject* made = hexPrefab->Instantiate(tile->GetPosition(), {}, page_.Root());
  auto* behaviour = made->Add<Tile>();
  HexBehaviours[tile->tileKey] = behaviour;
  behaviour->Init(*row, tile);
  // Counted from both sides, so the order of laying does not matter: a tile laid between two
  // others gets 2, and each of those gets one more.
  for (const std::string& key : CityLand::Around(tile->tileKey)) {
    Tile* near = FindHex(key);
    if (!near) continue;
    near->AddNeighbour();
    behaviour->AddNeighbour();
  }
  SteerManager& steer = SteerManager::Instance();
  if (tile->tileKey == CityLand::kCastle) {
    steer.Record("mainCitySystem_MainCity", *made);
  } else if (tile->tileState == E_MainCityTileState::Lock && !steer.Target("mainCitySystem_CanBuyHex")) {
    steer.Record("mainCitySystem_CanBuyHex", *made);
  }
}

// Opens a closed tile for wood, or for nothing with isCheat. When the payment fails, nothing in
// the record has changed yet.
void HomelLandCtrlNew::TileUnLock(Tile& tile, bool isCheat) {
  const TileData data = tile.data;
  if (data->tileState != E_MainCityTileState::Lock) return;
  if (!isCheat && !UserResourcesManager::Instance().Pay(ResourcesId::Wood, data->price,
                                                        CurrencyTransactionSceneType::maincity_upgrade)) {
    return engine::Desktop::Shared().playHaptic(engine::Haptic::MediumImpact);
  }
  PlayerMainCityData& city = City();
  // A copy, since opening the tile may change the title, and the two are compared further down.
  const std::string title = city.mainCityTitleId;
  // Marks the tile that the player opened himself. Those of the region that CreatNearHex opens
  // after it do not get the mark there.
  if (CityLand::IsRegion(data->tileTypeID)) data->firstLakeOrMountain = 1;
  data->TileUnLock();
  CityEnemies::Meet(*data);
  city.TileUnLock(tile.tileKey, false);
  BeginLife(*data);
  Save();
  // A new title has counted all buildings anew.
  if (city.mainCityTitleId == title) UpdateSoloTileTalent(tile.tileKey, true);
  // The other closed tiles get their new prices before the signs are drawn again.
  UpdatePrices();
  UpdateCostUI();
  // Comes last, so that the tile shows a record that is finished and saved.
  tile.Follow(data);
}

// Puts the land around an opened tile on the screen, adding what the record lacks. In a region it
// also opens neighbours of the same type without payment.
void HomelLandCtrlNew::CreatNearHex(std::string_view key) {
  const TileData opened = Find(key);
  if (!opened) return;
  const bool region = CityLand::IsRegion(opened->tileTypeID);
  for (const std::string& near : CityLand::Around(key)) {
    const auto* row = RowOf(near);
    if (!row) continue;
    TileData data = Find(near);
    if (!data) data = Add(*row);
    // Laid while it is still closed; if it opens below, Follow shows the change.
    if (!FindHex(near)) Lay(data);
    // Around a lake tile, another closed lake tile opens too, while a mountain beside it is only
    // laid. Ordinary land stops here for every neighbour.
    if (!region || data->tileTypeID != opened->tileTypeID || data->tileState != E_MainCityTileState::Lock) continue;
    City().TileUnLock(near, true);
    if (Tile* tile = FindHex(near)) tile->Follow(data);
  }
  Save();
  if (redDotThrottleTrigger) redDotThrottleTrigger->RegisterOneTrigger();
}

void HomelLandCtrlNew::UpdatePrices() {
  for (const TileData& tile : City().tileDatas) {
    if (tile->tileState == E_MainCityTileState::Lock) tile->UpdatePrice();
  }
}

// Also called when wood changes, which can be before OnGameStarted has made the trigger, hence the
// test.
void HomelLandCtrlNew::UpdateCostUI() {
  if (redDotThrottleTrigger) redDotThrottleTrigger->RegisterOneTrigger();
  for (const auto& [key, tile] : HexBehaviours) {
    if (tile) tile->UpdateCostUI();
  }
}

// Gives an empty path both for an empty id and for one without a row, so callers need only one
// test.
std::string HomelLandCtrlNew::GetModelPath(std::string_view modelId, bool isHigh) {
  const auto* row = modelId.empty() ? nullptr : DataManager::GlobalInfo->metaModelAssets.Find(modelId);
  return !row ? std::string() : isHigh ? row->highPath : row->path;
}

void HomelLandCtrlNew::CheckRedDot() {
  if (!HasCity()) return;
  const PlayerMainCityData& city = City();
  const auto open = std::ranges::count_if(
      city.tileDatas, [](const TileData& tile) { return tile->tileState != E_MainCityTileState::Lock; });
  // Worked out from the number of unlocked tiles and not read from a tile, so no particular closed
  // tile has to be found.
  const bool affordable = UserResourcesManager::Instance().Wood() >= UserTileData::CalcUnlockPrice(city.unLockTileNum);
  // The map has one row for each tile. With 40 rows and 40 open tiles nothing is left to buy, and
  // the badge goes out however much wood there is.
  const bool anyLeft = open < static_cast<std::ptrdiff_t>(DataManager::GlobalInfo->tileInfoDic.size());
  BadgeManager::Instance().SetBadgeCount(BadgeName::Fief_TileUnLock, affordable && anyLeft ? 1 : 0);
}

void HomelLandCtrlNew::OnGameStarted() {
  redDotThrottleTrigger = std::make_unique<Pipwork::ThrottleTrigger>(0.2f, [this] { CheckRedDot(); });
  redDotThrottleTrigger->RegisterOneTrigger();
  CheckReturnWood();
  FundManager& funds = FundManager::Instance();
  constexpr auto kPass = DataModule::FundType::MainCityPass;
  // Only the difference is added, so repeating this at each start changes nothing. Title level 5
  // with an activity of 3 adds 2, and the next time 0.
  funds.AddActivity(kPass, City().TitleLevel() - funds.GetActivity(kPass));
}

// Once, for players of the city's first form.
void HomelLandCtrlNew::CheckReturnWood() {
  PlayerMainCityData& city = City();
  // Sets the mark and reads the old one in a single step. Players without land from the first form
  // are marked too and are not looked at again.
  if (std::exchange(city.isReturnWood, true)) return;
  Save();
  if (city.HexDatas.empty()) return;
  int spent = 0;
  // Open tiles still hold what was paid, and those laid out for free hold 0. Open tiles at 0, 40
  // and 60 beside a closed one at 80 return 100.
  for (const auto& hex : city.HexDatas) spent += hex->isOpen ? hex->price : 0;
  city.ClearTalentLv();
  // The mark and the cleared talents are saved before the wood is handed out, so that an old
  // record does not lead to a second payment.
  CloudSaveManager::Instance().SaveAtOnce();
  UserResourcesManager::Instance().AddResourceCount(
      ResourcesId::Wood, spent, true, CurrencyTransactionSceneType::shop_related, false, CurrencyType::gems);
  // Only remembered here, since the page may not be built yet. Generate shows the notice and
  // clears this.
  showReturnWoodPanel = true;
}

void HomelLandCtrlNew::MainCityLevelUp() {
  // Comes before the panel, and happens even when the panel cannot be shown.
  UpdateMainCityTalent();
  const std::string panel =
      StrConstants::PathInArt(PanelPaths::MainCityLevelUpPanel, PanelPaths::NewMainCityLevelUpPanel);
  if (UIFramework::UIManager::CanShow(panel)) UIFramework::UIManager::Instance().ShowPanel(panel).Forget();
}

// --- The page

engine::Task<> HomelLandCtrlNew::Generate() {
  // Does nothing when the land stands, while another call is building it, or before the city is
  // unlocked.
  if (_isCreateHex || _isCreating || !HasCity()) co_return;
  _isCreating = true;
  MaskManager::Hold mask(StrConstants::MaskPanelKeys::HomelLand, true);
  try {
    // Nobody can tap the mask away, so it must not wait for a start that has failed.
    constexpr double kPatience = 10;
    co_await engine::Until(
        [this, end = engine::Clock::RealTime() + kPatience] { return _isInit || engine::Clock::RealTime() > end; });
    // Still missing when its loading failed or the wait above ran out.
    if (!hexPrefab) {
      hexPrefab = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>("TileBase");
    }
    constexpr std::size_t kAtOnce = 31;
    UpdatePrices();
    // A copy, because the loop waits between frames and the record may grow meanwhile.
    const auto tiles = City().tileDatas;
    for (std::size_t i = 0; i < tiles.size(); ++i) {
      Lay(tiles[i]);
      // Lets a frame pass after each 31 tiles, the first time at i = 30 and then at 61, so that a
      // large city does not hold up a single frame.
      if (i % kAtOnce == kAtOnce - 1) co_await engine::NextFrame();
    }
    co_await page_.CreateCamera();
    // Set only when everything stands. After a failure it stays false and the next call tries
    // again, while Lay passes over the tiles that were already made.
    _isCreateHex = true;
  } catch (const engine::Cancelled&) {
    throw;
  } catch (...) {
    engine::Log::Exception(engine::Log::CurrentException(), "the land of the city");
  }
  _isCreating = false;
  // Goes before the notice below, which the player has to be able to tap.
  mask.HideImmediately();
  // The flag is cleared only once the land stands; otherwise the notice waits for a later call.
  if (_isCreateHex && std::exchange(showReturnWoodPanel, false)) {
    GameManager::Instance().ShowConfirmPanel(GetLocalization("FoundPanel_Hint"),
                                             GetLocalization(LocTermKeys::MainCityPanel_SeniorPlayerNotice),
                                             GetLocalization(LocTermKeys::MainCityPanel_Sure), false, [](bool) {});
  }
}

void HomelLandCtrlNew::OnUpgradeMainTowerPanelChangeActive(bool shown) {
  if (shown) {
    UpdateCostUI();
  } else {
    BattleEventAnim(true);
    // An event left running would keep _isTileEvent set, and the page would ignore taps when it is
    // shown again.
    CloseEvent();
  }
}

// The player is taken elsewhere, as after a battle that could not begin.
void HomelLandCtrlNew::CloseEvent() {
  if (!_curClickTile || !_curClickTile->IsEventOpen()) return;
  UIFramework::UIManager::HideIfShowing(
      StrConstants::PathInArt(PanelPaths::MainCityEventPanel, PanelPaths::NewMainCityEventPanel));
  // The tile ends its own part first, since the next call may let go of _curClickTile.
  _curClickTile->TileEventEnd();
  TileEventEnd();
}

void HomelLandCtrlNew::SaveMainCityCameraParams() {
  const CameraControllerMoveBehaviour* camera = page_.Camera();
  if (!camera) return;
  _savedCameraPosition = camera->GetCameraPosition();
  _savedCameraSize = camera->GetCameraSize();
}

void HomelLandCtrlNew::RestoreMainCityCameraParams() {
  CameraControllerMoveBehaviour* camera = page_.Camera();
  // While the camera is not active the saved place is kept for a later call.
  if (!_savedCameraPosition || !camera || !camera->Object().ActiveInTree()) return;
  // Taking the position out makes it serve once. The size needs no such mark, as it is read only
  // together with a position.
  camera->SetCameraPosition(*std::exchange(_savedCameraPosition, {}));
  camera->SetCameraSize(_savedCameraSize);
}

void HomelLandCtrlNew::UpdateMainCityCameraPosition(engine::Vec3 position) {
  CameraControllerMoveBehaviour* camera = page_.Camera();
  if (!camera) return;
  // Only x and z move; the height stays. A camera at height 12 sent to x 3 and z -4 stays at 12,
  // and the next line then holds it within its bounds.
  camera->SetCameraPosition({position.x, camera->GetCameraPosition().y, position.z});
  camera->ConstrainCameraPosition();
}

// --- Taps

void HomelLandCtrlNew::OnTick() {
  if (!_isInit || CoreGameManager::Gaming) return;
  CheckIdleRedDot();
  // Drops the press as well, so that one made during an event does not count as a tap once it is
  // over.
  if (_isTileEvent) return page_.ForgetPointer();
  SceneObject* tapped = page_.Tapped();
  if (!tapped) return;
  BattleEventAnim(true);
  // A tap on this object is not meant for the tile it may belong to.
  if (tapped == _recycleGo.Get()) return;
  // The layer tells whether the sign above the tile was hit or the land itself.
  if (Tile* tile = tapped->GetAbove<Tile>()) Tap(*tile, tapped->Layer() == engine::kUiLayer);
}

void HomelLandCtrlNew::Tap(Tile& tile, bool onSign) {
  // Comes first, so on closed land a tap on the sign buys the tile just as one on the ground does.
  if (tile.data->tileState == E_MainCityTileState::Lock) return TileUnLock(tile);
  // A family speaks for itself, not for its land.
  if (onSign || tile.data->tileState == E_MainCityTileState::HasEvent) OpenEvent(tile);
}

void HomelLandCtrlNew::OpenEvent(Tile& tile) {
  if (_isTileEvent || tile.IsTurning()) return;
  // Both are set before the tile is asked. If its event ended within CheckEvent, setting them
  // afterwards would leave taps blocked.
  _isTileEvent = true;
  _curClickTile = &tile;
  tile.CheckEvent(false, false);
}

// Lets taps through again. A tile with an opponent stays the current one, so that CurrentClickTile
// can still give it after the event.
void HomelLandCtrlNew::TileEventEnd() {
  _isTileEvent = false;
  // Only an opponent is still there.
  if (_curClickTile && !_curClickTile->data->enemyConfig) _curClickTile = nullptr;
}

HomelLandCtrlNew::Tile* HomelLandCtrlNew::CurrentClickTile() const {
  return _curClickTile.Get();
}

// Null lets go of the tile. Whether an event is running is not changed by this.
void HomelLandCtrlNew::UpdateCurClickTile(Tile* tile) {
  _curClickTile = tile;
}

}  // namespace GameModule
