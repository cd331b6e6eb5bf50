/*
 * Runs one hexagonal tile from its first appearance to open land. InitInfo binds the scene parts
 * and starts loading either the building or the price sign, depending on the record. Follow takes
 * a newer record and calls Open when the record is open and the tile is not; Open changes the
 * material and starts TurnOver, which shows the gain, brings the building and reports to
 * HomelLandCtrl. The sign and the building load in the background, so both loaders look at isOpen,
 * obj or index again after their wait and drop a result that is no longer wanted.
 */
#include "game/meta/maincity/OutsiderHexBehaviour.h"

#include "engine/base/Format.h"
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
#include "game/data/tables/GlobalBuildInfo.h"
#include "game/meta/maincity/CityLand.h"
#include "game/meta/maincity/HomelLandCtrl.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/WorldPicture.h"
#include "game/presentation/WorldText.h"
#include "game/ui/battle/UITextEffectManager.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using AssetsModule::EffectManager;
using DataModule::DataManager;
using engine::SceneObject;
using StrConstants::Events;
using StrConstants::Other;
using UIModule::TextEffImgType;

namespace {

// Turned over, the tile lies one unit lower.
constexpr float kThickness = 1;

// Ties a talent to the template of its price sign and to the picture shown beside its gain.
struct Kind {
  std::string_view talentId;
  const char* sign;
  TextEffImgType image;
};
constexpr Kind kKinds[] = {{"1001", "ShowIconUIAtk", TextEffImgType::Atk},
                           {"1002", "ShowIconUIHp", TextEffImgType::Hp},
                           {"1003", "ShowIconUICoin", TextEffImgType::Coin}};

// Null for a talent outside the table: such a tile gets no sign while closed, and opens with the
// light effect but without a number.
const Kind* KindOf(std::string_view talentId) {
  for (const Kind& kind : kKinds) {
    if (kind.talentId == talentId) return &kind;
  }
  return nullptr;
}

}  // namespace

bool OutsiderHexBehaviour::IsCastle() const {
  return data->key == CityLand::kCastle;
}

void OutsiderHexBehaviour::InitInfo(Record record) {
  data = std::move(record);
  isOpen = scanEnd = data->isOpen;
  tweenTransform = Object().Find(Other::TweenTran);
  buildPlace_ = Object().FindDeep(Other::RootBuildTf);
  if (const SceneObject* base = Object().FindDeep(Other::Hex_Blue)) meshRenderer = base->Get<WorldPicture>();
  // Starts at size 0 and springs up to full size; OutBack overshoots a little before it settles.
  Object().SetLocalScale(0);
  engine::ScaleTo(&Object(), 1, 0.2f).SetEase(engine::Ease::OutBack);
  EventModule::EventManager& events = EventModule::EventManager::Instance();
  // Open leaves scanEnd alone, so a tile opened during play gets it only with this event. The
  // lambda reads data at that moment and therefore sees a record that Follow has put in since.
  events.StartListening(Events::UpdateUpgradeMainTowerHexScanState, this, [this] { scanEnd = data->isOpen; });
  // A talent upgrade can go with a new castle look; CreatBuild leaves at once when the look is the
  // same.
  if (IsCastle()) events.StartListening(Events::UpgradeTalent, this, [this] { CreatBuild().Forget(); });
  SetMat().Forget();
  if (isOpen) {
    CreatBuild().Forget();
  } else {
    CreatUI().Forget();
  }
}

void OutsiderHexBehaviour::Follow(Record record) {
  data = std::move(record);
  // The tile's own isOpen is compared, not the former record, because others may have changed that
  // same record already.
  if (data->isOpen && !isOpen) Open();
}

void OutsiderHexBehaviour::OnTutorialClick() {
  HomelLandCtrl::Instance().OpenHex(*this);
}

// --- Closed

engine::Task<> OutsiderHexBehaviour::CreatUI() {
  const Kind* kind = KindOf(data->talentId);
  if (!kind) co_return;
  const auto sign = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(kind->sign);
  // Opened meanwhile.
  if (!sign || isOpen || _uiObj) co_return;
  _uiObj = sign->Instantiate(&Object());
  UpdateTmUiText();
}

void OutsiderHexBehaviour::UpdateTmUiText() {
  // An update before the sign has loaded is not lost, since CreatUI calls this again once the sign
  // stands.
  if (!_uiObj || isOpen) return;
  constexpr engine::Colour kRed{1, 0, 0, 1}, kWhite{1, 1, 1, 1};
  auto* text = _uiObj->GetBelow<WorldText>(true);
  const bool isHighest = HomelLandCtrl::Level(data->talentId) >= HomelLandCtrl::LevelLimit();
  text->SetText(isHighest ? "MAX" : std::to_string(data->price));
  // With a price of 50, 49 wood gives red and 50 gives white. "MAX" is red however much wood there
  // is.
  text->colour = isHighest || UserResourcesManager::Instance().Wood() < data->price ? kRed : kWhite;
}

// --- Opening

void OutsiderHexBehaviour::Open() {
  // Must come first: SetMat chooses the material by it, and a CreatUI still waiting for its
  // template sees it and makes no sign.
  isOpen = true;
  SetMat().Forget();
  TurnOver().Forget();
}

engine::Task<> OutsiderHexBehaviour::TurnOver() {
  if (_uiObj) engine::Destroy(_uiObj.Get());
  if (tweenTransform) {
    // The content is first hung upside down below the root, so that the root's half turn sets it
    // upright. The root ends at height -1, the content's offset of -1 has turned into +1, and
    // together they give 0.
    tweenTransform->SetLocalPosition({0, -kThickness, 0});
    tweenTransform->SetLocalEuler({0, 0, 180});
  }
  // Not awaited, so the tile rises during the first 0.2 of the 0.3 seconds that it turns; only
  // then does it sink.
  engine::MoveLocalYTo(&Object(), 1, 0.2f);
  co_await engine::TurnLocalTo(&Object(), {0, 0, 180}, 0.3f);
  co_await engine::MoveLocalYTo(&Object(), -kThickness, 0.1f);
  ShowGain();
  CreatBuild().Forget();
  HomelLandCtrl::Instance().HexIsOpen(*this);
}

void OutsiderHexBehaviour::ShowGain() {
  const engine::Vec3 place = data->GetPosition();
  EffectManager::Instance().ShowEffect(StrConstants::AssetsPaths::MagicBuffYellow, {place.x, place.y + 2, place.z});
  const Kind* kind = KindOf(data->talentId);
  if (!kind) return;
  const int level = HomelLandCtrl::Level(data->talentId);
  // The step from the level before to this one, so the level must already include this tile.
  // Values of 20 and 30 show " +10".
  const int gain = HomelLandCtrl::Value(data->talentId, level) - HomelLandCtrl::Value(data->talentId, level - 1);
  // Coins rise at every fourth level only.
  if (gain == 0) return;
  UIModule::UITextEffectManager::Instance().ShowTextEffect(engine::Format(" +{0}", gain), place, kind->image, 1.5f,
                                                           UIModule::PositionType::WorldPosition);
}

// --- Open

engine::Task<> OutsiderHexBehaviour::CreatBuild() {
  std::string path;
  const int look = DataManager::newUserData->playerMainCityData->castleLook;
  if (IsCastle()) {
    if (obj && index == look) co_return;
    // Noted before the load, so that the latest request wins. If look 2 is loading and look 3 is
    // asked for, index is 3 when the first load returns, and that building is dropped.
    index = look;
    path = engine::Format(StrConstants::Common::BuildMainTowerNewCityPlayerPath, look);
  } else if (const auto* row = DataManager::GlobalInfo->buildInfos.Find(data->buildID)) {
    path = row->prefabPath;
  }
  // Empty for a tile whose buildID has no row; it stays bare.
  if (path.empty()) co_return;
  const auto building = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(path);
  // Another one may have been faster, or is on its way.
  if (!building || !buildPlace_ || (IsCastle() ? index != look : obj != nullptr)) co_return;
  // Only the castle can still have a building here, its former look; any other tile that has one
  // has left above.
  if (obj) engine::Destroy(obj.Get());
  obj = building->Instantiate(buildPlace_.Get());
  if (!IsCastle()) co_return;
  // It is larger than all others, and must not cover the land behind.
  obj->SetLocalScale(0.84f);
  obj->SetLocalPosition({0, 0, -0.27f});
}

engine::Task<> OutsiderHexBehaviour::SetMat() {
  const char* name = isOpen ? "UpgradeMainTowerHex_02" : "GrayHexMat";
  const auto material = co_await AssetsManager::Instance().LoadAssetOrNone<engine::Material>(name);
  if (material && meshRenderer) meshRenderer->material = material;
}

}  // namespace GameModule
