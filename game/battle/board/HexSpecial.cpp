/*
 * Runs the special tiles, which hold a chest, soldiers or a legendary building until a side takes
 * them. Lay sets the prize out on the tile, and keeps it in object_ or figures_; Take passes the
 * tile to a side, settles what stands there and hands the prize over. The kind of the tile decides
 * the branch at each stage. Models load in tasks, so the pointers are checked before use.
 */
#include "game/battle/board/HexSpecial.h"

#include "engine/base/Dice.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/BoardPaths.h"
#include "game/battle/board/CouncilCheastBehaviour.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GoldCardAnimationPanelManager.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/WorldPicture.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using AssetsModule::ObjPoolManager;
using engine::SceneObject;
using engine::SceneTemplate;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::Units;

namespace {

constexpr const char* kTaken = "EffectsBundle/Effects/RoleDead";

// The lowest arena in which a kind appears; KindsIn compares against it.
int FirstArena(SpecialHexType type) {
  switch (type) {
    case SpecialHexType::ResourcesBox:
      return 4;
    case SpecialHexType::Soldier:
      return 5;
    case SpecialHexType::GoldCardBuild:
      return 6;
  }
}

}  // namespace

// Arena 5 gives chests and soldiers, arena 6 and above all three kinds, and anything below 4 an
// empty list.
std::vector<SpecialHexType> HexSpecial::KindsIn(int arena) {
  std::vector<SpecialHexType> kinds;
  for (const auto& [name, value] : engine::EnumNames::Of<SpecialHexType>().All()) {
    const auto kind = static_cast<SpecialHexType>(value);
    if (arena >= FirstArena(kind)) kinds.push_back(kind);
  }
  return kinds;
}

// --- While it is nobody's

engine::Task<> HexSpecial::Lay() {
  switch (hex_._specialHexType) {
    case SpecialHexType::ResourcesBox:
      return LayChest();
    case SpecialHexType::Soldier:
      return LaySoldiers();
    case SpecialHexType::GoldCardBuild:
      return LayBuilding();
  }
}

engine::Task<> HexSpecial::LayChest() {
  constexpr const char* kChests[] = {"wooden", "silver", "gold"};
  // One roll picks both the model and the number given to the chest's behaviour, so the two agree.
  const int box = engine::Dice::Shared().RangeInclusive(0, 2);
  const auto chest = co_await AssetsManager::Instance().LoadAssetAsync<SceneTemplate>(
      "02CoreGameBundle/Prefabs/CoreGame/Cheast/Chests_" + std::string(kChests[box]));
  object_ = chest->Instantiate(hex_.Center());
  object_->Get<CouncilCheastBehaviour>()->InitInfo(box);
  BattleGameSceneManager::Instance().AddSpecialHexObject(*object_);
}

engine::Task<> HexSpecial::LaySoldiers() {
  const auto& soldier = DataModule::DataManager::GlobalInfo->roleInfos.Get(Units::Swordsman.id);
  const auto figure = co_await CoreGameManager::LoadRoleAssets(&soldier, -1);
  if (!figure) co_return;
  // One figure 0.3 to one side of the centre along z, two 0.3 to the other and 0.5 apart from it
  // in x. GiveSoldiers later spawns the real units at these places.
  for (const engine::Vec3 offset : {engine::Vec3{0, 0, 0.3f}, {-0.5f, 0, -0.3f}, {0.5f, 0, -0.3f}}) {
    SceneObject* standing = ObjPoolManager::Instance().GetFromPool(figure, -1, true, 8);
    // An empty pool answer costs one figure, not the whole group.
    if (!standing) continue;
    BattleGameSceneManager::Instance().AddSpecialHexObject(*standing);
    standing->SetPosition(hex_.Center() + offset);
    figures_.emplace_back(standing);
  }
  ShowCover(true);
}

engine::Task<> HexSpecial::LayBuilding() {
  // Drawn from the player's deck, as nobody owns the tile yet. If the deck has no such card,
  // nothing is laid and the tile stays uncovered.
  hex_.Hold(EquipCardInfoManager::Instance().Deck().RandomOf(DataModule::RareLevel::SSSR));
  hex_.rareLevel = DataModule::RareLevel::SSSR;
  if (!hex_._info) co_return;
  const auto building = co_await AssetsManager::Instance().LoadAssetAsync<SceneTemplate>(hex_._info->GetPath(true, 0));
  object_ = building->Instantiate(hex_.Center());
  BattleGameSceneManager::Instance().AddSpecialHexObject(*object_);
  // Half grey as long as it is nobody's. GiveBuilding replaces this object with a fresh one, so
  // the colour needn't be set back.
  if (auto* body = object_->GetBelow<WorldPicture>()) body->colour = {0.5f, 0.5f, 0.5f, 1};
  ShowCover(true);
}

// The cover is looked up by name under the tile's first child, made when first shown and
// afterwards only switched on or off. Hiding one that was never made does nothing.
void HexSpecial::ShowCover(bool shown) {
  SceneObject* model = Object().Child(0);
  if (!model) return;
  SceneObject* cover = model->Find("zhezhao");
  if (!cover && shown) {
    cover = SceneObject::Create("zhezhao", model);
    cover->Add<WorldPicture>("tile/cover", WorldOrder::OnTile)->colour = {0, 0, 0, 0.4f};
  }
  if (cover) cover->SetActive(shown);
}

void HexSpecial::HideFigures() {
  for (const auto& figure : figures_) {
    if (figure) figure->SetActive(false);
  }
}

// Figures came from the pool and go back to it; the chest or building was instantiated here and is
// destroyed.
void HexSpecial::OnDestroyed() {
  if (object_) engine::Destroy(object_.Get());
  for (const auto& figure : figures_) {
    if (figure) ObjPoolManager::Instance().Recycle(figure.Get());
  }
}

// --- Once it is somebody's

void HexSpecial::Take(bool byEnemy) {
  // Makes a second taking do nothing. The side must be passed on before DecideBuilding and Give,
  // which both read isEnemyHex, and the building must be decided before Give loads its model.
  if (hex_.isOpened) return;
  hex_.PassTo(byEnemy);
  hex_.isOpened = true;
  DecideBuilding();
  BattleGameSceneManager::Instance().RemoveSpecialHex(hex_.Center());
  ShowCover(false);
  Give();
  // Sent without waiting for the new building: hasArchitecture is already right, though the model
  // may still be loading.
  EventManager::Instance().TriggerEvent(Events::HasHexOpen, &hex_);
  BoardPaths::HexChanged(hex_);
}

void HexSpecial::DecideBuilding() {
  switch (hex_._specialHexType) {
    case SpecialHexType::ResourcesBox:
    case SpecialHexType::Soldier:
      // Chest and soldiers leave empty land, so no building may remain recorded here.
      hex_._info = nullptr;
      return;
    case SpecialHexType::GoldCardBuild:
      // The building was the player's kind; the opponent builds a card of its own. A deck may have nothing legendary.
      if (hex_.isEnemyHex && !hex_.IsCardInDeck()) {
        hex_.Hold(AIBehaviourManager::Instance().Deck().RandomOf(DataModule::RareLevel::SSSR));
      }
      // Follows the card finally held, so a deck without a legendary one leaves the tile without a
      // building.
      hex_.hasArchitecture = hex_._info != nullptr;
  }
}

void HexSpecial::Give() {
  switch (hex_._specialHexType) {
    case SpecialHexType::ResourcesBox:
      if (object_) object_->Get<CouncilCheastBehaviour>()->TriggerEvent(hex_.isEnemyHex);
      return;
    case SpecialHexType::Soldier:
      return GiveSoldiers();
    case SpecialHexType::GoldCardBuild:
      GiveBuilding().Forget();
  }
}

// Swaps each standing figure for a real unit of the new owner at the same spot. Effect and place
// are read from the figure before it goes back to the pool, where its position may change.
void HexSpecial::GiveSoldiers() {
  const bool isEnemy = hex_.isEnemyHex;
  for (const auto& figure : figures_) {
    if (!figure) continue;
    AssetsModule::EffectManager::Instance().ShowEffect(kTaken, figure->Position());
    SpawnOrder soldier = SpawnOrder::OfRole(Units::Swordsman, isEnemy);
    soldier.place = figure->Position();
    // As high as the side's archers.
    soldier.cardLevel = HexBehaviour::CardLevel(isEnemy, std::string(StrConstants::Cards::Archer.id));
    // An opponent without archers uses the level of its gold mine instead; the player's level is
    // taken as it is.
    if (isEnemy && soldier.cardLevel < 1) {
      soldier.cardLevel = HexBehaviour::CardLevel(true, std::string(BattleDeck::GoldMineId));
    }
    soldier.rareLevel = DataModule::RareLevel::SR;
    soldier.fetterType = DataModule::CardFettersType::Terran;
    soldier.atkWayType = DataModule::AtkWayType::Melee;
    ObjPoolManager::Instance().Recycle(figure.Get());
    UnitSpawner::SpawnLater(std::move(soldier)).Forget();
  }
  // Emptied so that OnDestroyed doesn't give the same figures back a second time.
  figures_.clear();
}

// The model on show goes at once, even when no card is held. The new one is loaded in the look of
// the side that took the tile, and placed through PlaceBuilding, so that it starts working like
// any other building.
engine::Task<> HexSpecial::GiveBuilding() {
  AssetsModule::EffectManager::Instance().ShowEffect(kTaken, hex_.Center());
  if (object_) engine::Destroy(object_.Get());
  if (!hex_._info) co_return;
  const auto building =
      co_await AssetsManager::Instance().LoadAssetAsync<SceneTemplate>(hex_._info->GetPath(!hex_.isEnemyHex, 0));
  hex_.PlaceBuilding(building->Instantiate(), hex_._info);
  EventManager::Instance().TriggerEvent(Events::HasBuildCreat);
  GoldCardAnimationPanelManager::Instance().AddQuene({hex_.isEnemyHex, 1, hex_._id});
  AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::BuildComplete, &Object());
}

}  // namespace GameModule
