/*
 * Shows one tile of the city from its record and plays the event on it. Init builds the view, and
 * Follow later compares the record's state with the tile's own copy: a change turns the tile over
 * through Reveal, which then asks the city for the neighbours. CheckEvent opens the close view and
 * its screen, and TileEventEnd takes both the camera and the surroundings back. Models load
 * asynchronously, so the steps after a load test again whether their result is still wanted. The
 * flag eventOpen_ decides this for figures and neighbours, and must change before those tasks
 * start.
 */
#include "game/meta/maincity/MainCityTileBehaviour.h"

#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalMainCityBuildTalentInfo.h"
#include "game/meta/maincity/CityEnemies.h"
#include "game/meta/maincity/CityLand.h"
#include "game/meta/maincity/FamilyNameBehaviour.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/WorldPicture.h"
#include "game/presentation/WorldText.h"
#include "game/ui/battle/UITextEffectManager.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/UIManager.h"

namespace MainTowerModule {

using AssetsModule::AssetsManager;
using AssetsModule::EffectManager;
using DataModule::DataManager;
using DataModule::E_MainCityTileState;
using engine::Ease;
using engine::Ref;
using engine::SceneObject;
using EventModule::EventManager;
using GameModule::AudioManager;
using GameModule::CityLand;
using GameModule::HomelLandCtrlNew;
using StrConstants::AssetsPaths;
using StrConstants::AudioClipPath;
using StrConstants::Events;
using StrConstants::Other;
using StrConstants::PanelPaths;
using StrConstants::TileType;

namespace {

// Turned over, the tile lies one unit lower; what stands on it is turned back onto its new upper face.
constexpr float kThickness = 1;

// The key is a copy and the parent a reference that can be tested, as both are used after the
// load. Gives null if the asset is missing or the parent has gone meanwhile.
engine::Task<SceneObject*> Make(std::string key, Ref<SceneObject> parent) {
  const AssetsModule::Template made = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(key);
  co_return made&& parent ? made->Instantiate(parent.Get()) : nullptr;
}

// Clearing the reference matters as much as destroying: CreateModel and CreateSign take a filled
// one to mean that the object is there. An empty one is fine.
void Remove(Ref<SceneObject>& object) {
  if (object) engine::Destroy(object.Get());
  object = nullptr;
}

}  // namespace

bool MainCityTileBehaviour::Is(std::string_view tileType) const {
  return data->tileTypeID == tileType;
}

bool MainCityTileBehaviour::IsCastle() const {
  return data->buildModelId == Other::MainCityModelId;
}

// Asks the record, not the tile's own tileState, so the answer changes as soon as BuildAnim has
// written the building.
bool MainCityTileBehaviour::WaitsForBuilding() const {
  return data->tileState == E_MainCityTileState::HasEvent && EventType() == Other::MainCity_EventType_Grass;
}

// Depends on the kind of land alone, not on its state. Empty means that the tile has nothing to
// ask, and CheckEvent then ends at once. The castle is left out because it can stand on a citizen
// tile.
std::string_view MainCityTileBehaviour::EventType() const {
  return Is(TileType::TileCreatureEnemy)                                   ? Other::MainCity_EventType_Enemy
         : Is(TileType::TileNatureGrass) || Is(TileType::TileNatureDesert) ? Other::MainCity_EventType_Grass
         : Is(TileType::TileResourcesCitizen) && !IsCastle()               ? Other::MainCity_EventType_Family
                                                                           : "";
}

void MainCityTileBehaviour::Init(const DataModule::GlobalMapInfo& tileInfo, Record record) {
  tileKey = tileInfo.tileKey;
  data = std::move(record);
  tileState = data->tileState;
  // These places are looked up before the Show tasks start, since those hang their models and
  // materials on them.
  tweenTransform = Object().Find(Other::TweenTran);
  displayCamera = Object().FindDeep(Other::Camera);
  buildPosParent = Object().FindDeep(Other::RootBuildTf);
  enemyHumanPosParent = Object().FindDeep(Other::RootEnemyTf);
  familyPosParent = Object().FindDeep(Other::RootFamilyTf);
  if (const SceneObject* base = Object().FindDeep(Other::Hex_Blue)) base_ = base->Get<GameModule::WorldPicture>();
  Object().SetLocalScale(0);
  engine::ScaleTo(&Object(), 1, 0.2f).SetEase(Ease::OutBack);

  EventManager& events = EventManager::Instance();
  events.StartListening(Events::UpgradeMainTowerPanelBeginDoAni, this, &MainCityTileBehaviour::HideSign);
  events.StartListening(Events::UpgradeMainTowerPanelDoAniEnd, this, &MainCityTileBehaviour::ShowSign);
  if (IsCastle()) events.StartListening(Events::MainCityLevelUp, this, &MainCityTileBehaviour::UpgradeLordTitle);
  ShowGround().Forget();
  // A locked tile shows only its price; whatever lives there appears once it is opened.
  if (tileState == E_MainCityTileState::Lock) {
    ShowPrice().Forget();
  } else {
    ShowInhabitants().Forget();
  }
}

void MainCityTileBehaviour::Follow(Record record) {
  data = std::move(record);
  // The exchange gives the old state and stores the new one. From Lock to HasEvent the tile turns
  // over; with an equal state only the price is refreshed. UpdateBuild and CheckEvent take the new
  // state over themselves, so a later Follow does not turn the tile a second time.
  if (std::exchange(tileState, data->tileState) == data->tileState) return UpdateCostUI();
  Reveal().Forget();
}

void MainCityTileBehaviour::AddNeighbour() {
  // A hexagon with all six neighbours has no edge left to the water. The count goes up first, so
  // the sixth call hides the shore and later ones find nothing to do.
  SceneObject* shore = ++neighbours_ == 6 ? Object().Find("Shore") : nullptr;
  if (shore) shore->SetActive(false);
}

// --- Opening

engine::Task<> MainCityTileBehaviour::Reveal() {
  Remove(_uiObj);
  ShowGround().Forget();
  if (tweenTransform) {
    // Prepares the upper side for the turn. The tile ends at height -1, turned by 180 degrees;
    // this part at -1 inside it then points up by 1, which puts it at height 0 and upright again.
    tweenTransform->SetLocalPosition({0, -kThickness, 0});
    tweenTransform->SetLocalEuler({0, 0, 180});
  }
  AudioManager& audio = AudioManager::Instance();
  // Tiles of a region do not wait for their own turn. The neighbours are called after 0.13 to 0.19
  // seconds, while the turn takes 0.4, so the next tile starts before this one lies still.
  if (CityLand::IsRegion(data->tileTypeID)) {
    ShowInhabitants().Forget();
    TurnOver().Forget();
    audio.PlaySFX(AudioClipPath::BuildComplete);
    // One after the other, a wave runs through the region.
    co_await engine::Seconds(0.1 + 0.01 * engine::Dice::Seen().RangeInclusive(3, 9));
    co_return HomelLandCtrlNew::Instance().CreatNearHex(tileKey);
  }
  // Camps and citizens are put on the tile at once and turn up with it; other land gets its model
  // only after the turn.
  const bool inhabited = Is(TileType::TileCreatureEnemy) || Is(TileType::TileResourcesCitizen);
  if (inhabited) ShowInhabitants().Forget();
  co_await TurnOver();
  HomelLandCtrlNew::Instance().CreatNearHex(tileKey);
  if (inhabited) co_return audio.PlaySFX(AudioClipPath::KuLouBing);
  // Empty land other than forest just shows what belongs there. A forest or a tile with a building
  // goes on to UpdateBuild, with its effect and its gain.
  if (data->buildModelId.empty() && !Is(TileType::TileResourcesForest)) {
    ShowInhabitants().Forget();
    co_return audio.PlaySFX(AudioClipPath::BuildComplete);
  }
  UpdateBuild();
}

void MainCityTileBehaviour::UpdateBuild() {
  // Taken over first, so that Follow sees no change afterwards.
  tileState = data->tileState;
  // CreateModel leaves an existing model alone, so the old one has to go before the new one can
  // come.
  Remove(buildModel);
  ShowInhabitants().Forget();
  // Who has left the page meanwhile finds it there.
  if (!Object().ActiveInTree()) return;
  EffectManager::Instance().ShowEffect(AssetsPaths::MagicBuffBlue, data->GetPosition(), {2, 2, 2});
  AudioManager::Instance().PlaySFX(AudioClipPath::Upgrade);
  PlayUISfx();
}

// The lift is not awaited and runs along with the turn: 0.3 seconds for turning and 0.1 for
// settling, 0.4 in all. turning_ is set for just that time.
engine::Task<> MainCityTileBehaviour::TurnOver() {
  turning_ = true;
  engine::MoveLocalYTo(&Object(), 1, 0.2f);
  co_await engine::TurnLocalTo(&Object(), {0, 0, 180}, 0.3f);
  co_await engine::MoveLocalYTo(&Object(), -kThickness, 0.1f);
  turning_ = false;
}

// What the new building gives to the main tower.
void MainCityTileBehaviour::PlayUISfx() {
  // No talent, no text. A kind of building other than the three below still shows its number, with
  // the Null image.
  const auto* talent = HomelLandCtrlNew::TalentOf(tileKey);
  if (!talent) return;
  using UIModule::TextEffImgType;
  const TextEffImgType image = talent->buildType == Other::BuildingType_Gold  ? TextEffImgType::Coin
                               : talent->buildType == Other::BuildingType_Hp  ? TextEffImgType::Hp
                               : talent->buildType == Other::BuildingType_Atk ? TextEffImgType::Atk
                                                                              : TextEffImgType::Null;
  UIModule::UITextEffectManager::Instance().ShowTextEffect(" +" + std::to_string(talent->talentNum),
                                                           data->GetPosition(), image, 1.5f,
                                                           UIModule::PositionType::WorldPosition);
}

// --- What is seen

engine::Task<> MainCityTileBehaviour::ShowGround() {
  // A camp has its own ground only while its event is open to play; in any later state it looks
  // like other opened land. If the material fails to load, the old one stays.
  const bool camp = tileState == E_MainCityTileState::HasEvent && Is(TileType::TileCreatureEnemy);
  const char* name = tileState == E_MainCityTileState::Lock ? "04MetaGameBundle/Materials/MainCity/GrayHexMat.mat"
                     : camp ? "04MetaGameBundle/Materials/MainCity/UpgradeMainTowerHex_zhucheng.mat"
                            : "04MetaGameBundle/Materials/MainCity/UpgradeMainTowerHex_02.mat";
  const auto material = co_await AssetsManager::Instance().LoadAssetOrNone<engine::Material>(name);
  if (material && base_) base_->material = material;
}

engine::Task<> MainCityTileBehaviour::ShowPrice() {
  SceneObject* price = co_await Make("WoodUINew", &Object());
  if (!price) co_return;
  // Reveal removes the price before the tile turns, but cannot remove one that is still loading.
  // That is why the state is tested again after the load.
  _uiObj = price;
  // Opened meanwhile.
  if (tileState != E_MainCityTileState::Lock) co_return Remove(_uiObj);
  UpdateCostUI();
}

void MainCityTileBehaviour::UpdateCostUI() {
  if (!_uiObj || tileState != E_MainCityTileState::Lock) return;
  auto* text = _uiObj->GetBelow<GameModule::WorldText>(true);
  // Having exactly the price is enough: for a price of 30, 30 wood shows white and 29 red.
  const bool affordable = GameModule::UserResourcesManager::Instance().Wood() >= data->price;
  text->SetText(std::to_string(data->price));
  text->colour = affordable ? engine::Colour{1, 1, 1, 1} : engine::Colour{1, 0, 0, 1};
}

void MainCityTileBehaviour::ChangeUIObjActive(bool isActive) {
  if (_uiObj) _uiObj->SetActive(isActive);
}

engine::Task<> MainCityTileBehaviour::ShowInhabitants() {
  // A beaten camp stays empty. For other land the model, the figures and the sign follow one after
  // the other, each waiting for the one before.
  if (Is(TileType::TileCreatureEnemy) && tileState == E_MainCityTileState::HadBuilt) co_return;
  co_await CreateModel();
  if (Is(TileType::TileCreatureEnemy)) {
    co_await CreateEnemy(false);
  } else if (Is(TileType::TileResourcesCitizen) && !IsCastle()) {
    co_await CreateFamily();
  }
  co_await CreateSign();
}

std::string MainCityTileBehaviour::ModelPath() const {
  const std::string path = HomelLandCtrlNew::GetModelPath(data->buildModelId, false);
  // The castle's path has a place for the title's level, so it is filled in before use. A new
  // level therefore means another model, which UpgradeLordTitle fetches.
  if (IsCastle()) return engine::Format(path, DataManager::newUserData->playerMainCityData->TitleLevel());
  // A building comes before the land it stands on; the kinds of land below count only without one.
  // Grass or desert that does not wait for a building gives an empty path and shows nothing.
  if (!path.empty()) return path;
  const bool orcs = data->enemyType == Other::OrcId;
  return Is(TileType::TileNatureLake)        ? "NatureLake"
         : Is(TileType::TileNatureMountains) ? "Mountain_StoneAge"
         : Is(TileType::TileCreatureEnemy)   ? "Build_Skeleton_Blue_New"
         : Is(TileType::TileResourcesForest) ? (engine::Dice::Seen().RangeInclusive(1, 99) <= 50 ? "Tree_A" : "Tree_B")
         : WaitsForBuilding()                ? "BuildingSite"
         : Is(TileType::TileResourcesCitizen)
             ? (orcs ? "NewMainCity_Building_Orc_Territory" : "NewMainCity_Building_TerranDomain")
             : "";
}

engine::Task<> MainCityTileBehaviour::CreateModel() {
  const std::string path = ModelPath();
  // A model that is there is kept. Whoever wants another one must call Remove first.
  if (buildModel || path.empty()) co_return;
  SceneObject* model = co_await Make(path, buildPosParent);
  if (!model) co_return;
  // Two may have been on their way; the later one is right.
  Remove(buildModel);
  buildModel = model;
  if (Is(TileType::TileNatureLake)) {
    // The lake's model takes the place of the base. ChangeModelActive therefore leaves a lake
    // visible, as hiding it would leave a hole in the land.
    if (base_) base_->Object().SetActive(false);
    co_return;
  }
  if (IsCastle()) {
    // It is larger than all others, and must not cover the land behind.
    model->SetLocalScale(0.84f);
    model->SetLocalPosition({0, 0, -0.27f});
  }
  // Read after the castle has been scaled, so the pop returns to the right size: the castle goes
  // from 0.84 to 0.94 and back.
  const float size = model->LocalScale().x;
  auto pop = engine::Sequence::Make(this);
  pop.Append(engine::ScaleTo(model, size + 0.1f, 0.2f)).Append(engine::ScaleTo(model, size, 0.1f));
}

// isHigh asks for the detailed figure of the close view. The wish may be out of date when the load
// is done: if the view was closed meanwhile and a simple figure stands there, the detailed one is
// thrown away. Where no figure stands yet, either kind is accepted, unless the camp is beaten.
engine::Task<> MainCityTileBehaviour::CreateEnemy(bool isHigh) {
  const std::string path = HomelLandCtrlNew::GetModelPath(data->enemyModelId, isHigh);
  if (path.empty() || (!enemys.empty() && isHigh == isHigh_)) co_return;
  SceneObject* figure = co_await Make(path, enemyHumanPosParent);
  if (!figure) co_return;
  // The player may have won, come or left meanwhile.
  if (isBeaten_ || (isHigh != eventOpen_ && !enemys.empty())) co_return engine::Destroy(figure);
  // The old figure goes only now that the new one is there, so the place is not empty during the
  // load.
  for (const auto& other : std::exchange(enemys, {})) {
    if (other) engine::Destroy(other.Get());
  }
  enemys.emplace_back(figure);
  isHigh_ = isHigh;
}

engine::Task<> MainCityTileBehaviour::CreateFamily() {
  const bool orcs = data->enemyType == Other::OrcId;
  // Two citizens at most, one for each of the first two places. The parent is tested in every
  // round because each load is a wait. They are kept in enemys, so ChangeModelActive hides them
  // like any other figure.
  for (int i = 0; familyPosParent && i < 2; ++i) {
    SceneObject* citizen = co_await Make(orcs ? "Role_SpearThrower_Blue" : "Citizen_B_Low", familyPosParent->Child(i));
    if (citizen) enemys.emplace_back(citizen);
  }
}

engine::Task<> MainCityTileBehaviour::CreateSign() {
  const bool camp = Is(TileType::TileCreatureEnemy);
  const auto family = HomelLandCtrlNew::FamilyOf(tileKey);
  // Only camps, the castle and settled families have a sign, and one that exists is kept.
  if (sign_ || (!camp && !IsCastle() && !family)) co_return;
  SceneObject* sign = co_await Make(camp ? "BattleEvent" : "FamilyName", tweenTransform);
  if (!sign) co_return;
  sign_ = sign;
  if (camp) {
    sign->GetBelow<GameModule::WorldText>(true)->SetText(std::to_string(GameModule::CityEnemies::Power(*data)));
  } else {
    // Past the test above, a tile that is neither a camp nor has a family can only be the castle;
    // it gets an empty name and true.
    sign->Get<GameModule::FamilyNameBehaviour>()->Init(family ? family->name : "", !family);
  }
}

void MainCityTileBehaviour::HideSign() {
  // Set even if the tile has no sign, because ShowSign looks at it after its wait of half a
  // second.
  signHidden_ = true;
  ChangeUIObjActive(false);
  if (sign_) engine::ScaleTo(sign_.Get(), 0, 0.2f).SetEase(Ease::OutBack);
}

engine::Task<> MainCityTileBehaviour::ShowSign() {
  signHidden_ = false;
  ChangeUIObjActive(true);
  if (!sign_) co_return;
  co_await engine::Seconds(0.5);
  // The player may look at the next camp already.
  if (sign_ && !signHidden_) engine::ScaleTo(sign_.Get(), 1, 0.2f).SetEase(Ease::OutBack);
}

void MainCityTileBehaviour::UpgradeLordTitle() {
  EffectManager::Instance().ShowEffect(AssetsPaths::MagicBuffBlue, data->GetPosition());
  // Without this CreateModel would keep the model of the former title.
  Remove(buildModel);
  CreateModel().Forget();
}

void MainCityTileBehaviour::OnTutorialClick() {
  // isCheat keeps its default, so this opening is paid for like any other.
  HomelLandCtrlNew::Instance().TileUnLock(*this);
}

// --- What the tile asks

void MainCityTileBehaviour::CheckEvent(bool isBattleWin, bool isFromBattle) {
  HomelLandCtrlNew& city = HomelLandCtrlNew::Instance();
  if (EventType().empty() || eventOpen_) return city.TileEventEnd();
  // Set before the tasks below start, since CreateEnemy and ShowAround compare their wish with it.
  eventOpen_ = true;
  tileState = data->tileState;
  // Coming back from a battle, the camera is not saved again, so the values from before it are not
  // overwritten.
  if (!isFromBattle) city.SaveMainCityCameraParams();
  EventManager& events = EventManager::Instance();
  // Reaches all tiles that listen, this one included: signs and prices disappear while one tile is
  // looked at.
  events.TriggerEvent(Events::UpgradeMainTowerPanelBeginDoAni);
  events.TriggerEvent(Events::UpgradeUIGroupShowOrHide, false);
  ShowAround(false, isFromBattle ? 0 : 0.5).Forget();
  if (displayCamera) displayCamera->SetActive(true);
  CreateEnemy(true).Forget();
  if (isBattleWin) {
    // Clears sign_ too, so ShowSign has nothing to bring back for a beaten camp.
    Remove(sign_);
  } else {
    // Listens once, so one opening is ended by one event and the next opening registers anew.
    events.StartListeningOnce(Events::TileEventEnd, this, &MainCityTileBehaviour::TileEventEnd);
  }
  OpenScreen(isBattleWin).Forget();
}

engine::Task<> MainCityTileBehaviour::OpenScreen(bool isBattleWin) {
  const std::string event(EventType());
  // An opponent's screen needs his configuration, the outcome and his number. The others get the
  // family, which is null on land where nobody has settled.
  const UIFramework::PanelArgs arguments =
      event == Other::MainCity_EventType_Enemy
          ? UIFramework::PanelArgs{event, data->enemyConfig, isBattleWin, data->enemyNumber}
          : UIFramework::PanelArgs{event, HomelLandCtrlNew::FamilyOf(tileKey)};
  try {
    co_await UIFramework::UIManager::Instance().ShowPanel(
        StrConstants::PathInArt(PanelPaths::MainCityEventPanel, PanelPaths::NewMainCityEventPanel), arguments);
  } catch (const engine::Cancelled&) {
    // Being cancelled is no failure of the screen, so it is passed on and not logged.
    throw;
  } catch (...) {
    // Nobody could close what has not opened.
    engine::Log::Exception(engine::Log::CurrentException(), "the screen of a tile");
    EventManager::Instance().TriggerEvent(Events::TileEventEnd);
  }
}

void MainCityTileBehaviour::TileEventEnd() {
  // Both the event and a direct call, as from BuildAnim, can end the view. The exchange lets only
  // the first one through, so the camera is restored once. It also clears the flag before
  // CreateEnemy and ShowAround read it.
  if (!std::exchange(eventOpen_, false)) return;
  HomelLandCtrlNew::Instance().RestoreMainCityCameraParams();
  if (displayCamera) displayCamera->SetActive(false);
  // Back to the simple figure, if any figure is left; after ScaleAndRemoveEnemy the list is empty
  // and nobody returns.
  if (!enemys.empty()) CreateEnemy(false).Forget();
  ShowAround(true, 0.1).Forget();
  EventManager::Instance().TriggerEvent(Events::UpgradeMainTowerPanelDoAniEnd);
}

// Nothing stands before the one tile that is looked at.
engine::Task<> MainCityTileBehaviour::ShowAround(bool shown, double delay) {
  if (delay > 0) co_await engine::Seconds(delay);
  // Checked after the delay, since the view may have changed: if it is closed within the half
  // second, the hiding wakes with both values false and leaves the neighbours alone. Showing is
  // dropped in the same way if the tile was opened again.
  if (shown == eventOpen_) co_return;
  if (shown) EventManager::Instance().TriggerEvent(Events::UpgradeUIGroupShowOrHide, true);
  for (const std::string& key : CityLand::Around(tileKey)) {
    // A neighbour that has not been made yet is simply passed over.
    if (auto* near = HomelLandCtrlNew::Instance().FindHex(key)) near->ChangeModelActive(shown);
  }
}

void MainCityTileBehaviour::ChangeModelActive(bool isActive) {
  if (buildModel && !Is(TileType::TileNatureLake)) buildModel->SetActive(isActive);
  for (const auto& figure : enemys) {
    if (figure) figure->SetActive(isActive);
  }
}

void MainCityTileBehaviour::ScaleAndRemoveEnemy() {
  // Tells a CreateEnemy that is still loading to destroy its figure when it arrives.
  isBeaten_ = true;
  // The list is emptied before the shrinking starts, so nothing else hides or replaces these
  // figures during the 0.3 seconds. Each callback holds its own copy of the reference.
  for (const auto& figure : std::exchange(enemys, {})) {
    if (figure) engine::ScaleTo(figure.Get(), 0, 0.3f).OnComplete([figure] { engine::Destroy(figure.Get()); });
  }
}

void MainCityTileBehaviour::ScaleAndRemoveBuild() {
  const engine::Vec3 place = data->GetPosition();
  EffectManager& effects = EffectManager::Instance();
  effects.ShowEffect("ArchitectureExplosion", place);
  effects.ShowEffect("GibletExplodeStone", {place.x, place.y + 0.5f, place.z});
  // ShowGround goes by tileState, so the camp's ground changes only if the tile has already taken
  // over its new state.
  ShowGround().Forget();
  Remove(buildModel);
}

// An empty list for land without a camp and for a camp without a configuration, so callers need
// not test for either.
DataModule::SharedList<DataModule::UserHeroCardData> MainCityTileBehaviour::GetNowTileEnemyCardData() const {
  if (!Is(TileType::TileCreatureEnemy) || !data->enemyConfig) return {};
  return data->enemyConfig->GetCardList();
}

}  // namespace MainTowerModule
