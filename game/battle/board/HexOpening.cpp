// How a tile opens, what then stands on it, and how it falls: the part of HexBehaviour that takes time.
#include "engine/base/Dice.h"
#include "engine/platform/Desktop.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/BoardPaths.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GoldCardAnimationPanelManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/units/Summons.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/loop/SteerManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/ui/battle/UITextEffectManager.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using AssetsModule::Template;
using engine::SceneObject;
using EventModule::EventManager;
using StrConstants::Events;
using ToolModule::DebugExtend;

namespace {

// Tiles up to this price count as early ones: their events are counted, and the first of them hold nothing rare.
constexpr int kCheapUpTo = 249;
// Compared with the side's own openHexCount: at 0 to 3 a tile may still be rolled again, from 4 on
// it keeps what it has.
constexpr int kEarlyTiles = 4;

engine::Task<Template> LoadTemplate(std::string path) {
  return AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(std::move(path));
}

// The player's tower follows the title level, the opponent's its talent tier, held between 1 and
// the number of title rows. With 5 rows a tier of 7 becomes 5 and a tier of 0 becomes 1. The inner
// max keeps the upper bound at 1 for an empty table, since clamp needs a range that isn't
// reversed.
std::string MainTowerPath(bool isEnemy) {
  constexpr const char* kTowers = "04MetaGameBundle/Prefabs/NewMainCity_Building/NewMainCity_Building_MainCity_Lv";
  if (!isEnemy) {
    const int level = DataModule::DataManager::newUserData->playerMainCityData->TitleLevel();
    return kTowers + std::to_string(level) + "_Player.prefab";
  }
  const int tiers = static_cast<int>(DataModule::DataManager::GlobalInfo->mainCityTitleInfos.size());
  const int tier = std::clamp(AIBehaviourManager::Instance().GetMainTowerTalentInfo(), 1, std::max(tiers, 1));
  const bool wild = BattleGameManager::Instance().GameType == GameType::PVE;
  return kTowers + std::to_string(tier) + (wild ? "_KuLou.prefab" : "_Enemy.prefab");
}

}  // namespace

// --- What a card builds

int HexBehaviour::CardLevel(bool isEnemy, const std::string& cardId) {
  // The opponent's levels come from its AI. For the player, a card without an entry counts as
  // level 0, so callers that need a real level must raise it themselves, as PlaceBuilding does.
  if (isEnemy) return AIBehaviourManager::Instance().CardLevel(cardId);
  const auto& cards = DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic;
  const auto* card = cards.Find(cardId);
  return card && *card ? (*card)->level : 0;
}

// Only the gold mine changes its look with its level. At level 3 it tries look 2, then 1, and
// takes the first that has a path; look 0 is the last resort and is returned even if empty. Level
// 7 is held to 3, and other cards go straight to look 0.
std::string HexBehaviour::BuildingPath(const DataModule::GlobalArchitectureInfo& info, bool isEnemy,
                                       const std::string& cardId) {
  const int looks = cardId == BattleDeck::GoldMineId ? std::clamp(CardLevel(isEnemy, cardId), 1, 3) : 1;
  for (int look = looks - 1; look > 0; --look) {
    if (std::string path = info.GetPath(!isEnemy, look); !path.empty()) return path;
  }
  return info.GetPath(!isEnemy, 0);
}

// --- Opening

void HexBehaviour::HexOpen() {
  // Sets the state alone, with no waiting, so that the tile already counts as opened while it
  // still turns. Priority 2 is what HexSearch treats as opened land, which it crosses only when
  // closed land gives no way.
  canOpen = trainingLocked = false;
  isOpened = true;
  Priority = 2;
  labels_.Show(HexLabels::Shown::Nothing, *this);
}

void HexBehaviour::OnTutorialClick() {
  if (isGoldMineRevampNode) return;
  // Bought like any other, and else opened all the same.
  for (const char* what : {"OpenHex", "OpenTaughtHex"}) {
    BattleOrders::Give({.what = what, .place = Center(), .isEnemy = isEnemyHex});
  }
}

// The checks come before anything is recorded, and HexOpen sets isOpened before the slow part
// begins, so a second call during the turn does nothing. The building itself follows in a task
// that nobody waits for.
void HexBehaviour::OpenHex(bool isEnemy) {
  if (isBridge || isOpened || isGoldMineRevampNode || !CoreGameManager::Gaming) return;
  if (IsGoldMine()) BattleGameSceneManager::Instance().RecordUseGoldMine(isEnemyHex);
  HexOpen();
  if (!isEnemy) engine::Desktop::Shared().playHaptic(engine::Haptic::MediumImpact);
  if (price <= kCheapUpTo) {
    EventManager::Instance().TriggerEvent(isEnemy ? Events::EnemyBeginOpenHex : Events::PlayerBeginOpenHex);
  }
  OpenAndBuild().Forget();
  BattleGameSceneManager::Instance().AddHasHex(*this);
}

// What the tile holds is settled and built only after the turn has ended.
engine::Task<> HexBehaviour::OpenAndBuild() {
  co_await TurnOver();
  co_await HandleOnComplete();
}

// Up, round, and down again: its other face then lies as high as the first one did.
engine::Task<> HexBehaviour::TurnOver() {
  // The lift isn't awaited, so it runs during the turn: up in 0.2 s while turning for 0.3 s, then
  // down in 0.1 s, about 0.4 s in all. The flag stays set for just that time.
  _isDoOpenHexAni = true;
  engine::MoveLocalYTo(&Object(), 1, 0.2f);
  co_await engine::TurnLocalTo(&Object(), {0, 0, 180}, 0.3f);
  co_await engine::MoveLocalYTo(&Object(), -1, 0.1f);
  _isDoOpenHexAni = false;
}

// Tweens still running on the tile are stopped first, or they would pull against the new ones. The
// last move down isn't awaited, so the winner's material is put on as the tile starts to sink.
engine::Task<> HexBehaviour::TurnToWinner(bool isEnemy) {
  UIHide();
  engine::Tween::KillTarget(&Object());
  engine::MoveLocalYTo(&Object(), 1, 0.1f).SetEase(engine::Ease::OutSine);
  co_await engine::TurnLocalTo(&Object(), {0, 0, 180}, 0.2f);
  engine::MoveLocalYTo(&Object(), -1, 0.1f);
  ApplyHexSharedMaterial(AssetsModule::MaterialsManager::Instance().GetHexMaterialByKey(
      isEnemy, key, BattleGameSceneManager::Instance().isSeasonPVP_BTest));
}

// Replaces an SSR or SSSR card on a cheap tile while its side has opened fewer than four. At a
// price of 249 and a count of 3 it rolls again; at 250 or a count of 4 it doesn't. Resources and
// defense stay as they are, and so does a fixed tile, but only the opponent's.
void HexBehaviour::RollEarlyTileAgain() {
  const int opened =
      isEnemyHex ? AIBehaviourManager::Instance().openHexCount : BattleGameManager::Instance().openHexCount;
  if (opened >= kEarlyTiles || (isEnemyHex && _isInitFixed) || !_info || _info->type == "resources" ||
      _info->type == "defense" || price > kCheapUpTo || (rareLevel != RareLevel::SSR && rareLevel != RareLevel::SSSR)) {
    return;
  }
  DebugExtend::Log(std::string(isEnemyHex ? "True" : "False") + "前三次重新随机卡牌了");
  const bool improved = SDKModule::ABTestManager::Instance().SummonChanceImproveV1IsBTest();
  // Without the test group the new card is an R one. The rarity is stored along with the card,
  // since the soldier pile, the building order and the effects read it later.
  const RareLevel target = improved ? GetSummonChanceImproveV1RerollRareLevel() : RareLevel::R;
  Hold(RandomArchitectureInfoByRareLevel(target));
  rareLevel = target;
}

// The tutorial shows what a lucky tile feels like.
void HexBehaviour::BringDragonKnight() {
  // Runs after the early roll, which could otherwise replace the taught card. It applies only to
  // the player's tile that the training layout names, and only until the skill tutorial is
  // complete.
  const auto& layout = TrainingGroundManager::CurrentLayout;
  if (isEnemyHex || !layout || !layout->BringsDragonKnight(Center()) ||
      StrConstants::TutorialIds::IsSkillTutorialComplete()) {
    return;
  }
  Hold(BattleDeck::BuildingOf(StrConstants::Cards::DragonKnight.id));
  SteerManager::Instance().Record("playerDrgonKnightHex", Object());
  Wayfinch::TutorialManager::Instance().RegisterTutorialCheck(StrConstants::TutorialIds::YinDaoStep15,
                                                              [] { return true; });
}

// They leap out to the free tiles around, and stay here where there are none.
void HexBehaviour::CreatSoldierPile() const {
  SpawnOrder soldier = SpawnOrder::OfCard(_id, isEnemyHex);
  if (!_info || !soldier.row) return DebugExtend::LogError("此格子的角色信息为空");
  // Indexed by the number of the rarity: value 0 brings 8 soldiers, value 3 brings 2. A rarity
  // beyond SSSR brings none and never reaches the table.
  constexpr std::size_t kSoldiers[] = {8, 5, 3, 2};
  soldier.cardLevel = CardLevel(isEnemyHex, _id);
  soldier.rareLevel = rareLevel;
  const std::size_t count = rareLevel <= RareLevel::SSSR ? kSoldiers[static_cast<std::size_t>(rareLevel)] : 0;
  Summons pile{
      .from = {Center().x, 0, Center().z}, .units = std::vector(count, soldier), .spark = Summons::ColourOf(rareLevel)};
  pile.PlaceAround(static_cast<int>(count));
  // With no free tile around, the tile itself becomes the only place, so the soldiers still have
  // somewhere to land.
  if (pile.places.empty()) pile.places = {pile.from};
  Summons::Call(std::move(pile)).Forget();
}

// Settles the card first, then builds or spawns, and only then tells the others. Both steps that
// may replace the card must come before the pile and the building, which read _info, _id and
// rareLevel. Leaving early at the end of a battle also skips the events, the path update and the
// effects below.
engine::Task<> HexBehaviour::HandleOnComplete() {
  RollEarlyTileAgain();
  BringDragonKnight();
  auto& battle = BattleGameManager::Instance();
  auto& scene = BattleGameSceneManager::Instance();
  if (!isEnemyHex) ++scene.playerOpenHexCount;
  if (hexBuildType == HexType::soldierpile) {
    CreatSoldierPile();
    // They leave empty land behind.
    _info = nullptr;
  }
  if (_info) {
    // Set before the loading, so the tile counts as built while the model is on its way; it is
    // taken back below if no model comes.
    hasArchitecture = true;
    if (!CoreGameManager::Gaming) co_return;
    if (!isEnemyHex) battle.RecordCardCount(_id);
    const std::string path = BuildingPath(*_info, isEnemyHex, _id);
    auto& assets = AssetsModule::AssetsManager::Instance();
    // A failed load is tried once more. The battle may end while this waits, which is why Gaming
    // is asked again before anything is placed.
    Template building = co_await assets.LoadAssetOrNone<engine::SceneTemplate>(path);
    if (!building) building = co_await assets.LoadAssetOrNone<engine::SceneTemplate>(path);
    if (!CoreGameManager::Gaming) co_return;
    if (building) {
      PlaceBuilding(building->Instantiate(), _info);
      if (!isEnemyHex) {
        UIModule::UITextEffectManager::Instance().ShowCardUIEffect(rareLevel, _id, {Center().x, 0, Center().z});
      }
      EventManager::Instance().TriggerEvent(Events::HasBuildCreat);
    } else {
      // The land counts all the same, and its neighbours open.
      hasArchitecture = false;
      _info = nullptr;
    }
  }
  // Stands after the loading, so a building that never came isn't counted, and neither is a gold
  // mine.
  if (!isEnemyHex && hasArchitecture && !IsGoldMine()) scene.RecordPlayerOpenHexTypeCount(quality);
  // By now hasArchitecture has its final value, so listeners and the paths see the tile as it will
  // stay.
  EventManager::Instance().TriggerEvent(Events::HasHexOpen, this);
  BoardPaths::HexChanged(*this);
  if (rareLevel == RareLevel::SSSR) {
    EventManager& events = EventManager::Instance();
    events.TriggerEvent(isEnemyHex ? Events::LableSystemEnemyRefreshHex : Events::LableSystemPlayerRefreshHex, this);
    // Picked by quality, not by rareLevel: values 0 and 1 give 1 and 2, values 2 and 3 both give
    // 5.
    constexpr int kOdds[] = {1, 2, 5, 5};
    GoldCardAnimationPanelManager::Instance().AddQuene({isEnemyHex, kOdds[static_cast<int>(quality)], _id});
    if (isEnemyHex) {
      AIBehaviourManager::Instance().enemyNowGameOpenGoldCardEd = true;
    } else {
      // Both ends can be rolled, so 50 of 101 numbers pass, a little under one half.
      if (engine::Dice::Shared().RangeInclusive(0, 100) <= 49) events.TriggerEvent(Events::PlayerOpenGoldCard, 2);
      battle.playerNowGameOpenGoldCardEd = true;
    }
  }
  if (!isEnemyHex && (rareLevel == RareLevel::SSSR || rareLevel == RareLevel::SSR)) {
    AssetsModule::EffectManager::Instance().ShowEffect(
        rareLevel == RareLevel::SSSR ? "EffectsBundle/Effects/LegendaryHexFlip" : "EffectsBundle/Effects/EpicHexFlip",
        Center() + engine::Vec3{0, 1, 0}, {2, 2, 2});
  }
  AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::BuildComplete, &Object());
}

// Also serves the main tower, which has no row: its order then carries only the tile and the side,
// and the card fields keep their defaults. The tile keeps the object in _obj, which is how
// ArchitectureDeadCallBack finds it again.
void HexBehaviour::PlaceBuilding(SceneObject* building, const DataModule::GlobalArchitectureInfo* row, float behind) {
  _obj = building;
  BattleGameSceneManager::Instance().AddArchitecture(*building, isEnemyHex);
  const engine::Vec3 centre = Center();
  // Stands at height 0, whatever the height of the tile's centre. With a centre at z 3 and 0.5
  // behind, it stands at z 2.5.
  building->SetPosition({centre.x, 0, centre.z - behind});
  BuildOrder order{.hex = this, .info = row, .isEnemy = isEnemyHex};
  if (row) {
    const auto* card = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(_id);
    order.cardId = _id;
    // A card without a level is built at level 1.
    order.cardLevel = std::max(CardLevel(isEnemyHex, _id), 1);
    order.rareLevel = rareLevel;
    // Without a card row the building still starts, just without a fetter and attack type of its
    // own.
    if (card) {
      order.fetterType = ToolModule::StringTool::ToEnum<DataModule::CardFettersType>(card->cardFetters);
      order.atkWayType = ToolModule::StringTool::ToEnum<DataModule::AtkWayType>(card->atkType);
    }
  }
  ArchitectureBehaviour::Start(*building, order);
}

// May be called on any tile, as those whose key isn't their side's tower key leave at once. The
// tile is marked opened before the first wait, so nobody can buy it while the model loads. The
// loading comes before the turn, so the tower can be placed as soon as the tile lies still.
engine::Task<> HexBehaviour::CreatMainTower() {
  auto& scene = BattleGameSceneManager::Instance();
  if (key != (isEnemyHex ? scene.enemyMainTowerKey : scene.playerMainTowerKey)) co_return;
  HexOpen();
  const Template tower = co_await LoadTemplate(MainTowerPath(isEnemyHex));
  co_await TurnOver();
  hasArchitecture = true;
  // The player's stands a little nearer to its player.
  PlaceBuilding(tower->Instantiate(), nullptr, isEnemyHex ? 0 : 0.5f);
  scene.AddHasHex(*this);
  // The position and the tutorial's record are set before the events, so listeners can already use
  // them.
  if (!isEnemyHex) {
    scene.playerMainTowerPos = Center();
    SteerManager::Instance().Record("playerMainTower", *_obj);
  }
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(Events::HasHexOpen, this);
  BoardPaths::HexChanged(*this);
  events.TriggerEvent(Events::PlayerCoinChange, BattleGameManager::Instance().hasCoin);
  if (!isEnemyHex) events.TriggerEvent(Events::CreatMainTowerEnd);
}

// --- Falling

engine::Task<> HexBehaviour::ArchitectureDeadCallBack() {
  // One counter for all tiles, never set back, so a later ruin has a higher number than any
  // earlier one.
  static std::int64_t ruinSequenceCounter = 0;
  auto& scene = BattleGameSceneManager::Instance();
  // All that the rules read changes before the wait below: flags, number, side, material and
  // walls. While the ruin's model loads, the tile already belongs to the other side and has no
  // building.
  hasArchitecture = false;
  isDestroy = true;
  RuinSequenceId = ++ruinSequenceCounter;
  scene.ChangeSide(*this, !isEnemyHex);
  UpdateMaterial();
  walls_.DestroyAll();
  if (_obj) {
    // The scene lets go of the building before it is destroyed, so it keeps no entry for an object
    // that is gone.
    scene.RemoveArchitecture(*_obj);
    engine::Destroy(_obj.Get());
  }
  const engine::Vec3 ground{Center().x, 0, Center().z};
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ArchitectureExplosion", ground);
  const Template ruin = co_await LoadTemplate("02CoreGameBundle/Prefabs/CoreGame/Build/Build_Destory");
  // The ruin takes the building's place in _obj. The events and the path update wait until it
  // stands.
  _obj = ruin->Instantiate(ground);
  BecomeRuin();
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(Events::HasHexDestroy, this);
  BoardPaths::HexChanged(*this);
  events.TriggerEvent(Events::BothHexCountChange);
  events.TriggerEvent(Events::UpdateHexItemUI);
}

}  // namespace GameModule
