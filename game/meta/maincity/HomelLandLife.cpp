// Who and what comes to the player's land (CityModes::LandEvents): buildings of his choice, families, and the marker
// that offers to clear a tile.
#include <algorithm>

#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/SharedTexts.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalMainCityHouseInfo.h"
#include "game/meta/maincity/CityModes.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/MainCityTileBehaviour.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/WorldText.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::E_MainCityTileState;
using DataModule::PlayerMainCityData;
using DataModule::UserFamilyData;
using StrConstants::Other;
using StrConstants::TileType;

namespace {

PlayerMainCityData& City() {
  return *DataManager::newUserData->playerMainCityData;
}

// One of this people that has not settled yet, while there is any.
const DataModule::GlobalMainCityHouseInfo* NextFamily(std::string_view faction) {
  // Takes the house of this faction with the fewest settled families; on a tie the earlier one
  // stays. Counts of 1, 0, 0 give the second house, and 1, 1, 1 give the first again, so a family
  // can settle twice. Null only if no house has the faction.
  const DataModule::GlobalMainCityHouseInfo* next = nullptr;
  std::ptrdiff_t fewest = 0;
  for (const auto& house : DataManager::GlobalInfo->mainCityHouseInfos) {
    if (house.faction != faction) continue;
    const auto settled =
        std::ranges::count(City().familyDatas, house.id, [](const auto& family) { return family->configId; });
    if (next && settled >= fewest) continue;
    next = &house;
    fewest = settled;
  }
  return next;
}

}  // namespace

// Changes records only, nothing that is seen. Grass or desert without a building gets an event,
// which WaitsForBuilding later looks for; a citizen tile gets a family. The FamilyOf test keeps it
// to one family per tile, even if this runs twice for the same one.
void HomelLandCtrlNew::BeginLife(DataModule::UserTileData& opened) {
  if (!CityModes::LandEvents) return;
  const std::string& type = opened.tileTypeID;
  const bool open = type == TileType::TileNatureGrass || type == TileType::TileNatureDesert;
  if (open && opened.buildModelId.empty()) opened.tileState = E_MainCityTileState::HasEvent;
  if (type != TileType::TileResourcesCitizen || FamilyOf(opened.tileKey)) return;
  const auto* family = NextFamily(opened.enemyType);
  if (family) City().familyDatas.push_back(std::make_shared<UserFamilyData>(opened.tileKey, *family));
}

std::shared_ptr<UserFamilyData> HomelLandCtrlNew::FamilyOf(std::string_view tileKey) {
  const auto& families = City().familyDatas;
  const auto found =
      std::ranges::find(families, tileKey, [](const auto& family) -> std::string_view { return family->tileKey; });
  return found == families.end() ? nullptr : *found;
}

// The choice is written and saved before the first wait, so leaving the page during the animation
// does not undo it. As the state is then HadBuilt, a second call for the same tile ends at
// WaitsForBuilding. The tile is tested again after each wait because it may be gone by then.
engine::Task<> HomelLandCtrlNew::BuildAnim(std::vector<std::string> choice) {
  const engine::Ref<Tile> tile = _curClickTile;
  if (!tile || choice.empty() || !tile->WaitsForBuilding()) co_return;
  tile->data->buildModelId = choice.front();
  tile->data->tileState = E_MainCityTileState::HadBuilt;
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerMainCityData>();
  SDKModule::CloudSaveManager::Instance().SaveAtOnce();
  UpdateSoloTileTalent(tile->tileKey, true);
  constexpr double kBuilding = 0.8, kStanding = 0.2;
  const engine::Vec3 place = tile->data->GetPosition();
  AssetsModule::EffectManager::Instance().ShowEffect("BuildEffect", {place.x, 0.5f, place.z - 0.45f},
                                                     {0.4f, 0.4f, 0.4f});
  co_await engine::Seconds(kBuilding);
  if (!tile) co_return;
  // Until now the building site was still standing; this swaps it for the chosen building and
  // brings the tile's own state up to date.
  tile->UpdateBuild();
  co_await engine::Seconds(kStanding);
  // Who has left the page meanwhile has left the tile too.
  if (!tile || !tile->IsEventOpen()) co_return;
  // The tile closes its view and gives the camera back first; only then is the land free for the
  // next tap.
  tile->TileEventEnd();
  TileEventEnd();
}

// --- The marker

engine::Task<> HomelLandCtrlNew::CreateBattleEventGo(Tile& tile, bool isRecycle) {
  if (!isRecycle) co_return co_await tile.CreateSign();
  // Fetched before the load, because the tile itself may be gone when the load is done; the
  // reference can be tested then.
  const engine::Ref<engine::SceneObject> place = tile.Object().Find(Other::TweenTran);
  const auto marker =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>("BattleEvent");
  if (!marker || !place) co_return;
  // One marker serves the whole land: it moves to the new tile instead of being made again. If the
  // load fails, it stays where it was.
  if (_recycleGo) {
    _recycleGo->SetParent(place.Get(), false);
  } else {
    _recycleGo = marker->Instantiate(place.Get());
    // The scene is the same one that camps use as their sign, so its battle half is hidden and its
    // clearing half shown.
    _recycleGo->Find("battleGo")->SetActive(false);
    _recycleGo->Find("recycleGo")->SetActive(true);
  }
  BattleEventAnim(false);
}

void HomelLandCtrlNew::BattleEventAnim(bool isClose) {
  // Closing is ignored for a marker that is hidden or already closing. Opening always goes on,
  // even in the middle of a close.
  if (!_recycleGo || (isClose && (!_recycleGo->ActiveSelf() || _recycleIsClosing))) return;
  // Ends a running tween before the flag and the visibility are set; otherwise a close begun less
  // than 0.1 seconds ago could still hide the marker that is now opening.
  engine::Tween::KillTarget(_recycleGo.Get(), true);
  _recycleIsClosing = isClose;
  if (isClose) {
    engine::ScaleTo(_recycleGo.Get(), 0, 0.1f).OnComplete([this] {
      _recycleGo->SetActive(false);
      _recycleIsClosing = false;
    });
    return;
  }
  constexpr int kPrice = 50;
  // Read once at each opening: 50 coins show the price in white, 49 in red. Nothing is paid here.
  const bool affordable = UserResourcesManager::Instance().OutSideCoin() >= kPrice;
  auto* price = _recycleGo->Find("recycleGo")->GetBelow<WorldText>(true);
  price->SetText(std::to_string(kPrice));
  price->colour = affordable ? engine::Colour{1, 1, 1, 1} : engine::Colour{1, 0, 0, 1};
  _recycleGo->SetActive(true);
  _recycleGo->SetLocalScale(0);
  engine::ScaleTo(_recycleGo.Get(), 1, 0.3f).SetEase(engine::Ease::OutBack);
}

}  // namespace GameModule
