/*
 * Sets up a named scene of the game and runs it by stepping the main loop by hand. Show looks the
 * name up in the table of samples, then tries it as an artifact, a unit, a talent and last as a
 * panel with arguments, calls the matching begin function and lets the scene play. The battle,
 * city and menu scenes load tables and player first, then change the records, and only then start
 * the managers that show them. Tasks are mostly started with Forget and get on as frames are
 * stepped. The scenes share the global DataManager records and the flags in BattleModes and
 * CityModes.
 */
#include "game/devtools/SampleScenes.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/json/JsonValue.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/task/Waits.h"
#include "engine/ui/Layouts.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/battle/board/SeasonIntroAnimation.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalCardTalentV3CardUnlockInfo.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/devtools/ExamplePlayer.h"
#include "game/devtools/SkillScene.h"
#include "game/devtools/StandInPlayer.h"
#include "game/devtools/UnitMarch.h"
#include "game/devtools/WidgetSamples.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/maincity/CityModes.h"
#include "game/meta/maincity/HomelLandCtrl.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/UpgradeMainTowerManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using DataModule::DataManager;
using engine::Result;
using engine::SceneObject;
using StrConstants::PanelPaths;
using UIFramework::PanelArgs;
using UIFramework::UIManager;

namespace {

constexpr double kStep = 1 / 60.;

// Steps frames until the test holds, at most 1200 of them, which is twenty seconds of game time.
// The test is asked once more at the end, so it should have no side effects, and false means that
// the time ran out.
template <class Test>
bool StepUntil(Test test) {
  for (int frame = 0; frame < 1200 && !test(); ++frame) engine::MainLoop::SteppedFrame(kStep);
  return test();
}

Result<> March() {
  const auto march = UnitMarch::Begin(400);
  return march ? Result<>() : engine::Failure{march.Error()};
}

// Both sides have built a little, and go on by themselves.
Result<> Battle() {
  if (auto started = SampleScenes::StartBattle(); !started) return started;
  SampleScenes::BuildOnLand(8);
  SceneObject::Create("PlayingForThePlayer")->Add<StandInPlayer>();
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::CloseMatchPanel);
  return {};
}

// Two small armies meet.
void SpawnArmies(std::vector<SpawnOrder> more = {}) {
  // Eight units a side, one apart: x runs from -3.5 to 3.5, with the player's row at z -2.5 and
  // the enemy's at 2.5. Orders handed in by the caller stay at the front of the list and are
  // spawned along with these.
  constexpr std::string_view kArmy[] = {"1003", "1002", "1012", "1005", "1003", "1004", "1002", "1003"};
  for (const bool isEnemy : {false, true}) {
    float x = -3.5f;
    for (const std::string_view card : kArmy) {
      // The reference holds only until the next emplace_back, which may move the orders, so the
      // place is set at once.
      SpawnOrder& order = more.emplace_back(SpawnOrder::OfCard(card, isEnemy));
      order.place = {x++, 0, isEnemy ? 2.5f : -2.5f};
    }
  }
  std::vector<engine::Task<engine::Life<RoleBehaviour>>> coming;
  for (const SpawnOrder& order : more) coming.push_back(UnitSpawner::SpawnLater(order));
  // Spawning needs frames to get on, so all units are asked for first and then awaited together.
  // If some are not done after twenty seconds, the scene goes on without them.
  StepUntil([&] { return std::ranges::all_of(coming, [](const auto& unit) { return unit.Done(); }); });
}

// The player fires the artifact with this id.
Result<> Artifact(std::string_view id) {
  if (auto started = SampleScenes::StartBattle(); !started) return started;
  // Must come after StartBattle, which replaces the player's records, and before PropManager
  // starts its game, so that the artifact is already equipped then.
  DataManager::newUserData->playerArtifactData->userEquipPropID = id;
  PropManager::Instance().StartGame();
  SpawnArmies();
  // Half a second for the armies to get going before the artifact is fired.
  for (int frame = 0; frame < 30; ++frame) engine::MainLoop::SteppedFrame(kStep);
  PropManager::Instance().PlayerTriggerProp(id);
  return {};
}

// In the player's army is a unit that has learnt this talent, and nothing else.
Result<> Talent(std::string_view id) {
  if (auto started = SampleScenes::StartBattle(); !started) return started;
  for (const auto& entry : DataManager::GlobalInfo->globalCardTalentV3CardUnlockInfos) {
    // The first row with this talent decides which card gets it; later rows with the same id are
    // not looked at.
    if (entry.talentId != id) continue;
    auto& learnt = *DataManager::newUserData->playerCardData->UserHeroCardTalent3Data[entry.cardId];
    // Assigning the lists, not adding to them, is what leaves the card with this one talent.
    learnt.unlockedEntryIds = {entry.entryId};
    learnt.unlockedTalentIdsCache = {entry.talentId};
    SpawnOrder owner = SpawnOrder::OfCard(entry.cardId, false);
    // One unit ahead of the player's row at z -2.5, in the middle, so that it stands out from the
    // army.
    owner.place = {0, 0, -1.5f};
    SpawnArmies({owner});
    return {};
  }
  return engine::Failure{"No card learns this talent."};
}

Result<> SeasonIntro() {
  // Set before the battle starts, so that the board is already built under this flag.
  BattleModes::SeasonLook = true;
  if (auto started = SampleScenes::StartBattle(true); !started) return started;
  const auto set = AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>("SeasonIntro").Take();
  SceneObject* monuments = set->Instantiate();
  monuments->Add<SeasonIntroAnimation>()->PlayIntroAnimation(monuments).Forget();
  return {};
}

// The example's player, his screens and his red dots.
Result<> LoadOldHand() {
  if (auto loaded = ExamplePlayer::Load(); !loaded) return loaded;
  UIManager::Instance().Init().Forget();
  Pipwork::BadgeManager::Instance().Init().Forget();
  return {};
}

Result<> Lobby() {
  if (auto loaded = LoadOldHand(); !loaded) return loaded;
  MetaGameManager::Instance().Init().Forget();
  MetaGameManager::Instance().ShowMetaSwitchPanel(2);
  Pipwork::BadgeManager::Instance().SetBadgeCount("ArenaProgressReward", 1);
  return {};
}

// His cards: half of them found, some ready to rise.
Result<> Cards() {
  if (auto loaded = LoadOldHand(); !loaded) return loaded;
  const auto& cards = DataManager::newUserData->playerCardData->userHeroCardDataList;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    // Four cards share a level: the first four get 7, the next four 6, down to 2 for cards 20 to
    // 23. From card 24 on the level is 0, which stands for not found.
    cards[i]->level = i < 24 ? 7 - static_cast<int>(i) / 4 : 0;
    // Counts are kept as text. They go round through 8, 21, 34, 47 and 60, so cards of the same
    // level differ in how many copies they have.
    cards[i]->count = std::to_string(i < 24 ? 8 + 13 * (i % 5) : 0);
  }
  MetaGameManager::Instance().Init().Forget();
  EquipCardInfoManager::Instance().Init().Forget();
  MetaGameManager::Instance().ShowMetaSwitchPanel(2);
  MetaGameManager::Instance().ShowMetaPanel(StrConstants::MetaIds::Card, true);
  return {};
}

// Starts the managers of the city and asks for its page. Callers fill the records and set their
// CityModes flag before this call, because nothing here waits or reads them again later.
Result<> OpenCity() {
  BuildMainCamera(*engine::SceneObject::Create("CameraRoot"));
  AssetsModule::EffectManager::Instance().Init().Forget();
  HomelLandCtrl::Instance().Init().Forget();
  HomelLandCtrlNew::Instance().Init().Forget();
  UpgradeMainTowerManager::Instance().Init().Forget();
  MetaGameManager::Instance().Init().Forget();
  MetaGameManager::Instance().ShowMetaSwitchPanel(2);
  MetaGameManager::Instance().ShowMetaPanel(StrConstants::MetaIds::MainTower, true);
  return {};
}

// His city, with forty tiles open.
Result<> City() {
  if (auto loaded = LoadOldHand(); !loaded) return loaded;
  auto& city = *DataManager::newUserData->playerMainCityData;
  const auto& land = DataManager::GlobalInfo->tileInfos;
  // Counts on at least forty rows in tileInfos, and takes them in the order of the table.
  for (std::size_t i = 0; i < 40; ++i) {
    auto& tile = city.tileDatas.emplace_back(std::make_shared<DataModule::UserTileData>(land[i]));
    tile->TileUnLock();
    // Some camps are beaten.
    if (i > 4 && i < 12) tile->tileState = DataModule::E_MainCityTileState::HadBuilt;
  }
  city.isOldUserUpdateMapData = true;
  city.unLockTileNum = 36;
  city.CheckTitleUpdate(true);
  DataManager::newUserData->playerResourcesData->ChangeResourceCount(StrConstants::ResourcesId::Wood, 412);
  return OpenCity();
}

// The city's first form, with thirty tiles open.
Result<> FirstCity() {
  if (auto loaded = LoadOldHand(); !loaded) return loaded;
  CityModes::FirstCity = true;
  auto& player = *DataManager::newUserData;
  // The first pair spells out its type, so that the bare braces after it can be read as pairs too.
  for (const auto& [talent, level] : {std::pair("1001", 11), {"1002", 11}, {"1003", 10}}) {
    player.playerMainCityData->playerTalentLevel.Set(talent, level);
  }
  player.playerResourcesData->ChangeResourceCount(StrConstants::ResourcesId::Wood, 255);
  return OpenCity();
}

// The key is taken by value because the coroutine outlives the call that started it. It waits
// until the controller has made its tiles, and does nothing when none has this key.
engine::Task<> OpenTile(std::string key) {
  co_await engine::Until([&] { return HomelLandCtrlNew::Instance().IsCreateHex(); });
  if (auto* tile = HomelLandCtrlNew::Instance().FindHex(key)) HomelLandCtrlNew::Instance().OpenEvent(*tile);
}

// Land that waits for a building, seen close.
Result<> LandEvents() {
  CityModes::LandEvents = true;
  if (auto opened = City(); !opened) return opened;
  for (const auto& tile : DataManager::newUserData->playerMainCityData->tileDatas) {
    // Only unlocked grass without a building will do. The first such tile gets the event and ends
    // the search; when there is none, the plain city is shown.
    const bool open = tile->tileTypeID == StrConstants::TileType::TileNatureGrass && tile->buildModelId.empty();
    if (!open || tile->tileState == DataModule::E_MainCityTileState::Lock) continue;
    tile->tileState = DataModule::E_MainCityTileState::HasEvent;
    OpenTile(tile->tileKey).Forget();
    break;
  }
  return {};
}

// The tab beside them, with most artifacts found.
Result<> Artifacts() {
  if (auto loaded = LoadOldHand(); !loaded) return loaded;
  const auto& artifacts = DataManager::newUserData->playerArtifactData->userPropDataList;
  for (std::size_t i = 0; i < artifacts.size(); ++i) {
    // Leaves out every fifth artifact, so the page also has some that were not given a level here.
    if (i % 5 == 4) continue;
    // The remainders spread the values without dice, so they are the same at each start. Artifact
    // 3 gets level 1 + 21 % 10 = 2, 15 % 13 = 2 stars and a count of 9 % 8 = 1. Levels stay within
    // 1 to 10, stars within 0 to 12 and counts within 0 to 7.
    artifacts[i]->level = 1 + static_cast<int>(i * 7 % 10);
    // Stars of the charm gem would be paid back first.
    artifacts[i]->startLevel = artifacts[i]->infoId == "3011" ? 0 : static_cast<int>(i * 5 % 13);
    artifacts[i]->count = std::to_string(i * 3 % 8);
  }
  UserResourcesManager::Instance().SetResourceCount(StrConstants::ResourcesId::SummonExp, 27);
  UserResourcesManager::Instance().SetResourceCount(StrConstants::ResourcesId::Crystal, 12);
  MetaGameManager::Instance().Init().Forget();
  MetaGameManager::Instance().ShowMetaSwitchPanel(2);
  MetaGameManager::Instance().ShowMetaPanel(StrConstants::MetaIds::Card, true);
  // The artifacts are a tab of the card page, so the page is asked for first and then told by
  // event to switch.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::HeroCardPanelShowProp);
  return {};
}

// What ten summons bring.
Result<> Summons() {
  if (auto loaded = LoadOldHand(); !loaded) return loaded;
  UIManager::Instance().Init().Forget();
  PropManager::Instance().Lottery(10, "3010");
  return {};
}

// The seconds are how long Show lets the scene run when the caller names no time of his own. They
// begin after the begin function has returned, so loading does not count.
struct Sample {
  std::string_view name;
  Result<> (*begin)();
  double seconds;
};
constexpr Sample kSamples[] = {
    {"Battle", Battle, 25},        {"March", March, 6},           {"SeasonIntro", SeasonIntro, 5.5},
    {"Widgets", ShowWidgets, 1},   {"Lobby", Lobby, 1},           {"City", City, 2.5},
    {"FirstCity", FirstCity, 2.5}, {"LandEvents", LandEvents, 4}, {"Cards", Cards, 1},
    {"Artifacts", Artifacts, 1},   {"Summons", Summons, 9}};

// "ConfirmPanel" of ConfirmPanel["Really?"]; empty for anything else.
std::string_view PanelOf(std::string_view view) {
  // Without a bracket the name is the whole view, and the comparison of sizes below turns it down.
  // The result points into the caller's text and lives no longer than that.
  const std::string_view name = view.substr(0, view.find('['));
  return name.size() < view.size() && engine::Layouts::Has(name) ? name : std::string_view();
}

// Turns one JSON value into a panel argument. Whole numbers arrive as 64-bit integers and others
// as double, so 1 and 1.0 may reach a panel as different types.
PanelArgs::Value ArgumentOf(const engine::JsonValue& value) {
  switch (value.GetKind()) {
    case engine::JsonValue::Kind::Null:
      return nullptr;
    case engine::JsonValue::Kind::Bool:
      return value.ToBool();
    case engine::JsonValue::Kind::Integer:
      return value.ToInt64();
    case engine::JsonValue::Kind::Real:
      return value.ToDouble();
    // Panels get lists as texts only, so each element is turned into text, whatever its kind.
    case engine::JsonValue::Kind::List: {
      std::vector<std::string> texts;
      for (const engine::JsonValue& each : *value.AsList()) texts.push_back(each.ToText());
      return texts;
    }
    default:
      return value.ToText();
  }
}

Result<> OpenPanel(std::string_view view) {
  const std::string_view name = PanelOf(view);
  // What follows the name starts with the bracket, so ConfirmPanel["Really?"] leaves ["Really?"],
  // which parses to a list. This holds for names that Has accepts. Parsing comes before loading,
  // so a typing error is reported at once.
  const auto given = engine::JsonValue::Parse(view.substr(name.size()));
  if (!given) return engine::Failure{given.Error()};
  if (auto loaded = SampleScenes::LoadPlayer(); !loaded) return loaded;
  std::vector<PanelArgs::Value> arguments;
  for (const engine::JsonValue& value : *given->AsList()) arguments.push_back(ArgumentOf(value));
  UIManager::Instance().Init().Forget();
  UIManager::Instance().ShowPanel(std::string(name), PanelArgs(std::move(arguments))).Forget();
  return {};
}

// Units need no class of their own.
bool IsUnit(std::string_view view) {
  return view.size() == 4 && engine::ParsePlainInt(view);
}

// Their ids have five digits or six.
bool IsTalent(std::string_view view) {
  return view.size() >= 5 && view.size() <= 6 && engine::ParsePlainInt(view);
}

const Sample* Find(std::string_view name) {
  const auto found =
      std::find_if(std::begin(kSamples), std::end(kSamples), [&](const Sample& sample) { return sample.name == name; });
  return found == std::end(kSamples) ? nullptr : found;
}

}  // namespace

// Brings up tables, a fresh player and the managers that read them. The flags come first because
// the art variant depends on them. Records that were changed before this call are lost, since the
// player is made anew.
Result<> SampleScenes::LoadPlayer() {
  SDKModule::ABTestManager::Instance().Init().Forget();
  engine::Layouts::SetVariant(SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest() ? "new" : "old");
  DataManager::Instance().LoadConfig().Forget();
  // GlobalInfo may be there before its rows are, so the wait is for hexInfos to be filled as well.
  if (!StepUntil([] { return DataManager::GlobalInfo && !DataManager::GlobalInfo->hexInfos.empty(); })) {
    return engine::Failure{"The tables cannot be loaded."};
  }
  DataManager::newUserData = std::make_unique<DataModule::NewUserData>();
  DataManager::newUserData->InitData();
  // Marks the guide as done, so that the player counts as one who is past the training.
  DataManager::newUserData->playerGuideData->isFirstThroghGame = false;
  DataManager::newUserData->playerGuideData->isTrainingComplete = true;
  GameModule::CardTalentV3Manager::Instance().Init().Forget();
  GameModule::SkinManager::Instance().Init().Forget();
  AssetsManager::Instance().Init().Forget();
  return {};
}

// Loads the player itself, so callers change his records only afterwards. It returns once the
// battle is running and its intro has been ended, or fails when that takes more than twenty
// seconds.
Result<> SampleScenes::StartBattle(bool isWeeklyClash) {
  if (auto loaded = LoadPlayer(); !loaded) return loaded;
  AssetsModule::MaterialsManager::Instance().Init().Forget();
  BuildMainCamera(*engine::SceneObject::Create("CameraRoot"));
  RoleShadowManager::Instance().Init().Forget();
  CoreGameManager::Instance().Init().Forget();
  CoreGameManager::Instance().StartGame({isWeeklyClash ? GameType::SeasonPVP : GameType::PVP}).Forget();
  if (!StepUntil([] { return CoreGameManager::Gaming; })) return engine::Failure{"The battle does not begin."};
  CoreGameManager::Instance().EndMatchIntro();
  return {};
}

// Opens up to this many tiles for each side, in turns, without looking at coins or prices. A side
// that has no tile to open in a round just misses it.
void SampleScenes::BuildOnLand(int tiles) {
  const auto pass = [](int frames) {
    for (int frame = 0; frame < frames; ++frame) engine::MainLoop::SteppedFrame(kStep);
  };
  for (int opened = 0; opened < tiles; ++opened) {
    for (const bool isEnemy : {false, true}) {
      const auto& closed = BattleGameSceneManager::Instance().StayHexes(isEnemy);
      const int first = closed.empty() ? 0 : engine::Dice::Shared().Range(0, static_cast<int>(closed.size()));
      for (std::size_t i = 0; i < closed.size(); ++i) {
        // Starts at a random tile and goes once around the list: with five tiles and a start at 3,
        // it tries 3, 4, 0, 1, 2. So an openable tile is found whenever there is one.
        HexBehaviour& hex = *closed[(static_cast<std::size_t>(first) + i) % closed.size()];
        if (!hex.canOpen) continue;
        hex.OpenHex(isEnemy);
        break;
      }
    }
    // A fifth of a second between rounds, and a second and a half after the last one, for what was
    // opened to take its place.
    pass(12);
  }
  pass(90);
}

void SampleScenes::StopBuildings() {
  BattleRegistry& registry = BattleRegistry::Instance();
  for (const bool isEnemy : {false, true}) {
    auto& buildings = registry.Architectures(isEnemy);
    // Each building is taken off the list before it is destroyed, so that the count falls and the
    // loop ends.
    while (buildings.Count() > 0) {
      EntityBase* building = buildings.Get(0);
      buildings.Remove(*building);
      engine::Destroy(building);
    }
    // Units go after the buildings. This loop counts on Recycle to take the unit off the list, as
    // nothing else here does.
    auto& units = registry.Roles(isEnemy);
    while (units.Count() > 0) UnitSpawner::Recycle(*units[0]);
  }
}

// Goes by the form of ids for units and talents: any number of the right length passes, and a
// talent that no card learns is turned down only when Show begins it.
bool SampleScenes::Has(std::string_view name) {
  return Find(name) || PropTypes::Find(name) || IsUnit(name) || IsTalent(name) || !PanelOf(name).empty();
}

std::string SampleScenes::Names() {
  std::vector<std::string> names;
  for (const Sample& sample : kSamples) names.emplace_back(sample.name);
  return engine::Join(names, ", ");
}

Result<> SampleScenes::Show(std::string_view name, std::optional<double> seconds) {
  const Sample* sample = Find(name);
  // The order matters: artifact ids such as 3011 have four digits as well and would pass for units
  // if those were asked about first. OpenPanel takes whatever is left.
  const auto begin = PropTypes::Find(name) ? Artifact
                     : IsUnit(name)        ? SkillScene::Begin
                     : IsTalent(name)      ? Talent
                                           : OpenPanel;
  if (auto begun = sample ? sample->begin() : begin(name); !begun) return begun;
  // A time given by the caller goes before the sample's own, and scenes outside the table run for
  // one second, about sixty frames. With 0 no frame is added after the beginning.
  const double until = seconds.value_or(sample ? sample->seconds : 1);
  for (double passed = 0; passed < until; passed += kStep) engine::MainLoop::SteppedFrame(kStep);
  return {};
}

}  // namespace GameModule
