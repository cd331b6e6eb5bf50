/*
 * Keeps one tile's data and rebuilds from it what is seen: the ground, two labels, a figure and a
 * model. Init has to run first, since it makes the labels that the other methods write to. Each
 * change writes the data before anything is built, because the paths and labels are worked out
 * from it. Figures and models arrive later from loading tasks, and the numbers humans_ and models_
 * tell a task whether a newer one has overtaken it. Changes of type and of building also keep the
 * counts of GenerateMap up to date.
 */
#include "game/devtools/mapeditor/MapTileBehaviour.h"

#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneTemplate.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalMainCityAssetsInfo.h"
#include "game/devtools/mapeditor/GenerateMap.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/WorldPicture.h"
#include "game/presentation/WorldText.h"

namespace GenerateMapEditer {

using AssetsModule::AssetsManager;
using engine::Colour;
using engine::SceneObject;
using StrConstants::Other;

namespace {

struct Kind {
  const char *type, *name;
  Colour colour;
};
constexpr Kind kKinds[] = {{"10001", "Grass", {0, 1, 0, 1}},
                           {"10002", "Desert", {0, 1, 0, 1}},
                           {"10003", "Mountains", {0, 0, 0, 1}},
                           {"10004", "Lake", {0, 0, 0, 1}},
                           {"20001", "Enemy", {1, 0, 0, 1}},
                           {"30002", "Forest", {0, 0, 1, 1}},
                           {"30001", "Cicizen", {1, 235 / 255.f, 4 / 255.f, 1}}};
// Stands in for a type that the table lacks, so that ShowLabels has a name and a colour in any
// case.
constexpr Kind kUnknown{"", "No", {1, 1, 1, 1}};

const Kind& KindOf(const std::string& type) {
  const auto* kind = std::ranges::find(kKinds, type, [](const Kind& each) { return std::string_view(each.type); });
  return kind == std::end(kKinds) ? kUnknown : *kind;
}

// Empty both for an unset asset and for one without a row; the callers then fall back on the path
// for the tile's type.
std::string PathOf(const std::optional<std::string>& asset) {
  const auto* row = asset ? DataModule::DataManager::GlobalInfo->metaModelAssets.Find(*asset) : nullptr;
  return row ? row->path : std::string();
}

// Key and parent are taken by value because they must outlive the wait for the asset. The parent
// is tested after that wait, and null comes back if either is missing.
engine::Task<SceneObject*> Make(std::string key, engine::Ref<SceneObject> parent) {
  const auto made = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(key);
  co_return made&& parent ? made->Instantiate(parent.Get()) : nullptr;
}

void Remove(engine::Ref<SceneObject>& object) {
  if (object) engine::Destroy(object.Get());
  object = nullptr;
}

SceneObject* Label(SceneObject& tile, const char* name, engine::Vec3 place) {
  SceneObject* label = SceneObject::Create(name, &tile);
  label->SetLocalPosition(place);
  label->Add<GameModule::WorldText>(0.4f);
  return label;
}

}  // namespace

// The data is in place before the ground is awaited, as ShowGround picks its material by type. An
// enemy's type is set to "1" before the label and the figure are made from it. The figure and the
// model are not waited for.
engine::Task<> MapTileBehaviour::Init(MapTile tile) {
  tweenTransform_ = Object().Find(Other::TweenTran);
  humanNumberText_ = Label(Object(), "humanNumberText", {0, 0.9f, -1});
  typeText_ = Label(Object(), "typeText", {0, 0.9f, -0.4f});
  data = std::move(tile);
  co_await ShowGround();
  if (data.IsEnemy()) data.humanType = "1";
  ShowLabels();
  // Citizens come once something is said about them.
  if (data.IsEnemy()) CreatEnemy().Forget();
  CreatModel().Forget();
}

engine::Task<> MapTileBehaviour::ShowGround() {
  SceneObject* base = Object().FindDeep(Other::Hex_Blue);
  if (!base) co_return;
  const auto material = co_await AssetsManager::Instance().LoadAssetOrNone<engine::Material>(
      data.IsEnemy() ? "UpgradeMainTowerHex_zhucheng" : "04MetaGameBundle/Materials/UpgradeMainTowerHex_01.mat");
  auto* picture = base->Get<GameModule::WorldPicture>();
  // If the material could not be loaded, the old one stays, but the line below still applies.
  if (material && picture) picture->material = material;
  // The hexagon is hidden under a lake and shown again once the tile is something else.
  base->SetActive(data.tileTypeID != "10004");
}

// An empty or unchanged type does nothing. Enemies start again as "1_3" and citizens as "2_3"; on
// other tiles the number becomes "0". The old figure goes and none is made here; ChangeHumanData
// does that. A chosen building stays in the data, so CreatModel puts it up again.
engine::Task<> MapTileBehaviour::ChangeTileType(std::string tileType) {
  if (tileType.empty() || tileType == data.tileTypeID) co_return;
  GenerateMap& map = GenerateMap::Instance();
  const std::string before = data.tileTypeID;
  const bool wasBlocking = data.IsBlocking();
  data.tileTypeID = tileType;
  const bool inhabited = data.IsEnemy() || data.IsCitizen();
  if (inhabited) data.humanType = data.IsEnemy() ? "1" : "2";
  data.humanNumber = inhabited ? "3" : "0";
  Remove(human_);
  Remove(building_);
  co_await ShowGround();
  ShowLabels();
  CreatModel().Forget();
  // When a tile begins or ceases to block, the two counters below are left alone and
  // CheckChinUnLock is called instead. From "10001" to "30002" gives "Forest" one more and "Grass"
  // one less; from "10001" to "10003" takes this way out.
  if (wasBlocking != data.IsBlocking()) co_return map.CheckChinUnLock();
  ++map.counts[MapSheet::CounterOfType(tileType)];
  --map.counts[MapSheet::CounterOfType(before)];
}

engine::Task<> MapTileBehaviour::ChangeTileBuild(std::string buildId) {
  const std::string before = data.buildModelId.value_or("");
  if (buildId == before) co_return;
  MapSheet::Counts& counts = GenerateMap::Instance().counts;
  // Both calls are needed even for a tile without a building, as the empty id has a count too. The
  // data changes before CreatModel, which reads the new id from it.
  MapSheet::Change(counts, before, -1);
  MapSheet::Change(counts, buildId, 1);
  data.buildModelId = buildId;
  Remove(building_);
  co_await CreatModel();
}

void MapTileBehaviour::ChangeHumanData(std::string type, std::string number, std::string buildModelId,
                                       std::string enemyModelId, std::string eventType) {
  // Empty texts become unset members, which MapSheet::Write leaves out.
  const auto own = [](std::string text) { return text.empty() ? std::nullopt : std::optional(std::move(text)); };
  data.humanType = std::move(type);
  data.humanNumber = std::move(number);
  data.buildModelId = own(std::move(buildModelId));
  data.enemyModelId = own(std::move(enemyModelId));
  data.eventType = own(std::move(eventType));
  Remove(human_);
  Remove(building_);
  ShowLabels();
  CreatEnemy().Forget();
  CreatModel().Forget();
}

// --- What stands on it

std::string MapTileBehaviour::GetHumanPath() const {
  if (!data.IsEnemy() && !data.IsCitizen()) return {};
  // An enemy's own model goes first if it has a path; for a citizen enemyModelId is ignored.
  // Otherwise the type decides, where "2" means a different figure for an enemy than for a
  // citizen, and an unlisted type gives no figure.
  const std::string own = data.IsEnemy() ? PathOf(data.enemyModelId) : "";
  if (!own.empty()) return own;
  const std::string& type = data.humanType;
  return type == "0"      ? "02CoreGameBundle/Prefabs/CoreGame/Character/Role_Langqibing_Blue"
         : type == "1"    ? "02CoreGameBundle/Prefabs/CoreGame/Character/Role_Silingnvwang_Blue"
         : type == "3"    ? "02CoreGameBundle/Prefabs/CoreGame/Character/Catapult_Blue"
         : type != "2"    ? ""
         : data.IsEnemy() ? "02CoreGameBundle/Prefabs/CoreGame/Character/Role_Longqishi_Blue"
                          : "04MetaGameBundle/Prefabs/UpgradeMainTower/Citizen_C";
}

engine::Task<> MapTileBehaviour::CreatEnemy() {
  // Raised even if no figure follows, so that one still loading for the earlier data is dropped.
  // If a second call comes while the first loads, the first finds 1 against 2 and destroys its
  // figure.
  const int wanted = ++humans_;
  const std::string path = GetHumanPath();
  if (path.empty()) co_return;
  SceneObject* figure = co_await Make(path, Object().FindDeep(Other::RootEnemyTf));
  if (!figure) co_return;
  if (wanted != humans_) co_return engine::Destroy(figure);
  // Calls that overlap could each bring a figure; the one in place goes before the new one is
  // kept.
  Remove(human_);
  human_ = figure;
  figure->SetName("Enemy");
}

std::string MapTileBehaviour::GetModelPath() const {
  const std::string own = PathOf(data.buildModelId);
  // The path may have a place for a number, which is filled with 1.
  if (!own.empty()) return engine::Format(own, 1);
  const std::string& type = data.tileTypeID;
  return type == "10003"   ? "04MetaGameBundle/Prefabs/Tile/Nature/Mountain_StoneAge"
         : type == "10004" ? "04MetaGameBundle/Prefabs/Tile/Nature/NatureLake"
         : type == "20001" ? "02CoreGameBundle/Prefabs/CoreGame/Build/Build_Skeleton_Blue_New"
         : type == "30002"
             ? (engine::Dice::Seen().RangeInclusive(1, 100) < 51 ? "04MetaGameBundle/Prefabs/Tile/Nature/Tree_A"
                                                                 : "04MetaGameBundle/Prefabs/Tile/Nature/Tree_B")
             : "";
}

// Works like CreatEnemy, with a number of its own, so that a new figure does not cancel a model
// that is still loading.
engine::Task<> MapTileBehaviour::CreatModel() {
  const int wanted = ++models_;
  const std::string path = GetModelPath();
  if (path.empty()) co_return;
  SceneObject* model = co_await Make(path, Object().FindDeep(Other::RootBuildTf));
  if (!model) co_return;
  if (wanted != models_) co_return engine::Destroy(model);
  Remove(building_);
  building_ = model;
  // The new scale comes from x alone: a model with 2 there gets 1.96.
  model->SetLocalScale(0.98f * model->LocalScale().x);
}

// --- Its names

void MapTileBehaviour::ShowLabels() {
  const Kind& kind = KindOf(data.tileTypeID);
  auto* type = typeText_->Get<GameModule::WorldText>();
  auto* number = humanNumberText_->Get<GameModule::WorldText>();
  type->SetText(kind.name);
  type->colour = number->colour = kind.colour;
  const bool inhabited = data.IsEnemy() || data.IsCitizen();
  number->SetText(inhabited ? data.humanType + "_" + data.humanNumber : "");
}

// The number shows only from 1 upwards. This is decided at the time of the call; ShowLabels
// changes the texts but not what is visible.
void MapTileBehaviour::SetShowName(bool active) {
  typeText_->SetActive(active);
  humanNumberText_->SetActive(active && ToolModule::StringTool::ToInt(data.humanNumber) >= 1);
}
bool MapTileBehaviour::ShowsName() const {
  // False before Init has made the label.
  return typeText_ && typeText_->ActiveSelf();
}

void MapTileBehaviour::SetMarked(bool marked) {
  constexpr float kSmaller = 0.9f;
  // The tile itself may be smaller for the lines between all of them.
  for (SceneObject* part : {tweenTransform_.Get(), Object().FindDeep(Other::Hex_Blue)}) {
    // Unmarking sets the scale to 1, not to what it was before.
    if (part) part->SetLocalScale(marked ? kSmaller : 1);
  }
}

}  // namespace GenerateMapEditer
