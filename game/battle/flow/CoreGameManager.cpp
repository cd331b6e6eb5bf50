/*
 * Leads a battle from the lobby to the board and back. StartGame runs Begin, which chooses the
 * variant, announces the opponent, loads the board and starts the managers; only at its end does
 * Gaming become true, and from then on OnTick turns taps into orders. The event OnGameOver leads
 * to TakeDown, and a start that fails takes the same way, followed by the return to the lobby.
 * Gaming and the arena's ID are static and read elsewhere, so they have to be set and reset at the
 * right step. Init must have run before, as it prepares the managers and connects the events.
 */
#include "game/battle/flow/CoreGameManager.h"

#include "engine/base/Dice.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/input/Input.h"
#include "engine/task/Waits.h"
#include "engine/ui/Panels.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/board/BoardMap.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/GamePanelManager.h"
#include "game/battle/flow/GoldCardAnimationPanelManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/flow/SpawnLimits.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/units/BFGPUInstancerManager.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/DataManager.h"
#include "game/data/records/RankItemData.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/KDMKit.h"
#include "game/presentation/SceneCamera.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/battle/UIHUDManager.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using UIFramework::UIManager;

namespace {

// Units of the screen between pressing and releasing; beyond them the player has moved the board.
constexpr float kLongestTap = 50;
// A tile farther from the camera than this is not hit by a tap.
constexpr float kRayLength = 100;
// For the board to come and its towers to rise.
constexpr double kSecondsToBegin = 1.5;
// The clash arena is set only while a clash is being prepared; Begin returns to the first one.
constexpr const char *kFirstArena = "1001", *kClashArena = "1008";

const engine::FreshStart first(CoreGameManager::Gaming, CoreGameManager::ShowHexDesPanel, CoreGameManager::canCheat,
                               CoreGameManager::goldCardTest, CoreGameManager::NowPlayEdArenaID);

}  // namespace

// Handed to ReportEventsManager in Init and called from there. It reads the managers at the moment
// of the call, so it gives the figures as they stand then.
static SDKModule::BattleFigures BattleFigures() {
  const BattleGameManager& battle = BattleGameManager::Instance();
  const BattleGameSceneManager& scene = BattleGameSceneManager::Instance();
  const auto& enemy = AIBehaviourManager::Instance().enemy;
  SDKModule::BattleFigures figures{.arena = CoreGameManager::NowPlayEdArenaID,
                                   .isTraining = TrainingGroundManager::IsCurrentTrainingGame,
                                   .isFeatureGuide = OldPlayerFeatureGuideManager::IsCurrentGuideGame,
                                   .rivalTrophies = enemy.info ? enemy.info->trophyNum : 0,
                                   .coinsSpent = battle.gameUseCoinNums,
                                   .tilesOpened = scene.playerOpenHexCount,
                                   .unitsTrained = scene.playerRoleDebutCount,
                                   .goldMinesUsed = scene.scenePLayerUseGoldMineCount,
                                   .tilesByQuality = scene.playerOpenQualityCount,
                                   .cardOpenCount = battle.cardOpenCount};
  // The sum over the opponent's cards: levels 3, 4 and 4 add 11.
  for (const auto& [card, level] : enemy.cardLevelDic) figures.rivalLevels += level;
  // With the revamped mines this replaces the count set above, and wildMines is filled only here.
  if (scene.GoldMineRevamp()) {
    const auto mines = scene.GetGoldMineRevampMetrics();
    figures.goldMinesUsed = mines.DistinctPlayerConnectedMines;
    figures.wildMines = {mines.FirstConnectTime, mines.AvgOwnedMines, mines.OwnershipSwitchCount,
                         mines.PeakConnectedMines};
  }
  return figures;
}

engine::Task<> CoreGameManager::Init() {
  using ToolModule::TimeLine;
  co_await BattleGameSceneManager::Instance().Init();
  TimeLine("战斗场景管理器初始化完成_");
  co_await BattleGameManager::Instance().Init();
  TimeLine("战斗管理器初始化完成_");
  co_await AIBehaviourManager::Instance().Init();
  TimeLine("AI管理器初始化完成_");
  co_await GoldCardAnimationPanelManager::Instance().Init();
  TimeLine("局内金卡面板动画管理器初始化完成_");
  co_await EquipCardInfoManager::Instance().Init();
  TimeLine("玩家装备卡牌信息管理器初始化完成_");
  co_await GamePanelManager::Instance().Init();
  TimeLine("Game面板管理器初始化完成_");
  // Not awaited, unlike the others: Init goes on while this is still running.
  PropManager::Instance().Init().Forget();
  SDKModule::ReportEventsManager::Instance().getBattleFigures = BattleFigures;
  SDKModule::BFSDKManager::Instance().isTrainingBattle = [] { return TrainingGroundManager::IsCurrentTrainingGame; };

  EventManager& events = EventManager::Instance();
  // GameEnd only closes the tile panel, while the board stays until OnGameOver, so that the result
  // can be shown in between.
  events.StartListening(Events::GameEnd, this, &CoreGameManager::HideCurrentHexDescribesPanel);
  events.StartListening(Events::OnGameOver, this, &CoreGameManager::TakeDown);
  // The old and the new panel each have their own event; both lead to the same handler.
  for (const char* shown : {"OnHexDescribesPanelChangeActive", "OnNewHexDescribesPanelChangeActive"}) {
    events.StartListening(shown, this, &CoreGameManager::OnHexDescribesPanelChangeActive);
  }
  events.StartListening(Events::TutorShowHexDescribesAndQueueEnemyOpenHexSeq, this,
                        &CoreGameManager::OnTutorShowHexDescribesAndQueueEnemyOpenHexSeq);
}

// The player may start the game again out of a battle.
void CoreGameManager::OnDestroyed() {
  // Static values outlive this manager. Left true, they would have the next start treat the board
  // as being in play or taps as blocked.
  Gaming = ShowHexDesPanel = false;
  BattleMemory::ForgetAll();
}

// --- The start

engine::Task<> CoreGameManager::StartGame(BattleContext battleContext) {
  // Only noted in the catch block; the way back follows after it.
  bool failed = false;
  // Copied first, because the context is moved into Begin and can't be asked afterwards.
  const auto giveBack = battleContext.didNotBeginCallBack;
  GiftPackageManager::Instance().Rest();
  try {
    co_await Begin(std::move(battleContext));
  } catch (const engine::Cancelled&) {
    // A cancelled start is not a failed one: it is passed on, with nothing given back, no way back
    // to the lobby and no notice.
    throw;
  } catch (...) {
    engine::Log::Exception(engine::Log::CurrentException(), "the start of a battle");
    failed = true;
  }
  if (!failed) co_return;
  if (giveBack) giveBack();
  // No victory of an earlier battle may remain when this one is cleared away.
  BattleGameManager::Instance().isVictory = false;
  TakeDown();
  StartGameDefeat();
  engine::Notices::Tell(ToolModule::StringTool::GetLocalization("Notice_BattleDidNotBegin"));
}

// Returns how many seconds the search for an opponent is to be shown, 0 for none. It also changes
// the context, so it has to run before the context is handed on.
double CoreGameManager::ChooseVariant(BattleContext& battleContext) {
  auto& training = TrainingGroundManager::Instance();
  auto& guide = OldPlayerFeatureGuideManager::Instance();
  // What the last battle left here goes first; the branches below set it again only for their own
  // variant.
  TrainingGroundManager::IsCurrentTrainingGame = false;
  TrainingGroundManager::CurrentLayout.reset();
  GuidedOpponent::Current().reset();
  // It would settle what a clash or a fight for land is about.
  if (battleContext.GameType == GameType::PVP && guide.HasCurrentGuideConfig()) {
    // The feature guide comes before training: if both are prepared, the guide is played.
    NowPlayEdArenaID = kFirstArena;
    battleContext.isOldPlayerFeatureGuideBattle = true;
    guide.StartGuideGame();
    return 0;
  }
  guide.ClearCurrentGuideRuntime();
  if (training.GetCurrentTrainingConfig()) {
    NowPlayEdArenaID = kFirstArena;
    training.StartTrainingGame();
    return 0;
  }
  if (battleContext.GameType == GameType::SeasonPVP) NowPlayEdArenaID = kClashArena;
  if (battleContext.GameType != GameType::PVP || PlayerProgress::IsInFirstBattle()) return 0;
  // Gives 1.6, 2.6 or 3.6 seconds. The draw does not come from the Shared dice that BattleSearch
  // uses.
  return engine::Dice::Seen().RangeInclusive(1, 3) + 0.6;
}

engine::Task<> CoreGameManager::Begin(BattleContext battleContext) {
  const GameType gameType = battleContext.GameType;
  EventManager& events = EventManager::Instance();
  auto& battle = BattleGameManager::Instance();
  auto& scene = BattleGameSceneManager::Instance();
  // Before anything of the new battle can be remembered, or it would be forgotten along with the
  // old.
  BattleMemory::ForgetAll();
  SpawnLimits::ignored = CheatManager::ShouldIgnoreSpawnLimits();
  const double seeking = ChooseVariant(battleContext);
  // Only after ChooseVariant, which may have marked the context as a guide battle.
  battle.Expect(battleContext);
  if (!PlayerProgress::IsInFirstBattle()) {
    // There need not be a lobby; Existing is asked so that its absence is no error.
    if (auto* lobby = MetaGameManager::Existing()) {
      lobby->HideMetaSwitchPanel();
      lobby->HideCurrentMetaPanel();
    }
    UserResourcesManager::Instance().HideUserResourcesPanel();
  }

  // An opponent who came with the context is used; otherwise one is put together at random. Either
  // way this happens before the found-enemy panel is shown.
  if (battleContext.enemyDataCofig) {
    events.TriggerEvent(Events::CallRecordEnemyInfo, battleContext);
  } else {
    events.TriggerEvent(Events::EnemyRandomBattleCardData);
  }
  events.TriggerEvent(Events::RandomEnemyMoraleNum);
  if (gameType == GameType::SeasonPVP) {
    events.TriggerEvent(Events::EnemyTopUIUpdate);
  } else {
    battle.ShowFoundEnemyPanel(gameType);
    // Waits only when there is a panel to look at.
    if (seeking > 0 && UIManager::CanShow(battle.GetFoundEnemyPanelPath())) co_await engine::Seconds(seeking);
  }
  events.TriggerEvent(Events::WeeklyCardActivityTaskTrigger, WeeklyCardTask{DataModule::WeekLyTaskType::PlayGames});
  events.TriggerEvent(Events::UpgradeMainTowerHexSetActive, false);
  BattleOrders::Begin();
  // Awaited, because the events and StartGame calls below belong to a board that is loaded.
  co_await scene.LoadMapGround(gameType);
  events.TriggerEvent(Events::MatchSuccess);
  events.TriggerEvent(Events::StartGame, battleContext);
  SDKModule::ReportEventsManager::Instance().CardCollection();
  SDKModule::ReportEventsManager::Instance().OnGameStart(gameType);

  PropManager::Instance().StartGame();
  AIBehaviourManager::Instance().StartGame();
  scene.StartGame(gameType);
  battle.StartGame();
  events.TriggerEvent(Events::CoinChangeUpdateGamePanel);
  // Instancing and missiles are loaded while Gaming is still false, so the player can give no
  // order before they are there.
  co_await BFGPUInstancerManager::Instance().GameInit();
  co_await UnitSpawner::LoadAllMissiles();
  co_await engine::Seconds(kSecondsToBegin);
  // From here on OnTick reads the pointer and lets the orders run. If anything above fails, this
  // is not reached.
  Gaming = true;
  AudioManager::Instance().PlayBGM(StrConstants::AudioClipPath::Battle1);
  // The clash arena holds only for the preparation. Whoever reads NowPlayEdArenaID later, such as
  // BattleFigures, gets the first arena.
  if (gameType == GameType::SeasonPVP) NowPlayEdArenaID = kFirstArena;
  // The match intro ends by itself; but where there are screens, and none of them is it, nobody else would do this.
  const UIManager* screens = UIManager::Existing();
  if (screens && screens->initcomplete && !UIManager::CanShow(battle.GetFoundEnemyPanelPath())) EndMatchIntro();
}

// The orders learn of the end first, then the game panel comes with the opponent's data. Both
// tutorials run on by themselves, and CloseMatchPanel is sent without waiting for them.
void CoreGameManager::EndMatchIntro() {
  BattleOrders::IntroHasClosed();
  const auto& enemy = AIBehaviourManager::Instance().enemy;
  GamePanelManager::Instance().ShowGamePanel(enemy.info, enemy.enemyPropId);
  TrainingGroundManager::Instance().TriggerBeginTrainingGroundTutor().Forget();
  OldPlayerFeatureGuideManager::Instance().TriggerBeginGuideTutor().Forget();
  EventManager::Instance().TriggerEvent(Events::CloseMatchPanel);
}

// Also used after a start that failed, when the found-enemy panel may still be open.
void CoreGameManager::StartGameDefeat() {
  BattleGameManager::Instance().HideFoundEnemyPanel();
  EventManager::Instance().TriggerEvent(Events::UpgradeMainTowerHexSetActive, true);
  constexpr int kBattleTab = 2;
  if (auto* lobby = MetaGameManager::Existing()) lobby->ShowMetaSwitchPanel(kBattleTab);
  // Ends the rest that StartGame imposed on the gift packages; only then may they play.
  GiftPackageManager::Instance().LobbyIsBack();
  GiftPackageManager::Instance().Play();
}

void CoreGameManager::TakeDown() {
  // A battle that has not begun yet doesn't.
  BeginNextLife();
  // Before the managers end their part, so that neither a tap nor a guided opening still reaches
  // the board.
  Gaming = false;
  BattleGameSceneManager::Instance().EndGame();
  BattleGameManager::Instance().EndGame();
  AIBehaviourManager::Instance().EndGame();
  // The next Begin sets it up again through GameInit.
  BFGPUInstancerManager::Instance().DestroyCrowdManager();
  UIModule::UIHUDManager::Instance().Clear();
  AudioManager::Instance().PlayBGM(StrConstants::AudioClipPath::Bgm1);
}

engine::Task<AssetsModule::Template> CoreGameManager::LoadRoleAssets(const DataModule::GlobalRoleInfo* info,
                                                                     int enemy) {
  const AssetsModule::Template figure =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
          info->GetPrefabPath(enemy));
  // Only a figure that was found is registered for instancing. The caller may get an empty
  // template and has to check.
  if (figure) BFGPUInstancerManager::Instance().AddInstance(figure);
  co_return figure;
}

// --- What tiles may hold

std::string CoreGameManager::GetHexDescribesPanelPath() {
  return PathInArt(PanelPaths::HexDescribesPanel, PanelPaths::NewHexDescribesPanel);
}

// Ends only when the panel has been closed again, so a caller can wait until the player has read
// it.
engine::Task<> CoreGameManager::ShowHexDescribesPanel() {
  const std::string path = GetHexDescribesPanelPath();
  // Without this the first wait below would not end where the panel can't be shown.
  if (!UIManager::CanShow(path)) co_return;
  if (!UIManager::IsShowing(path)) UIManager::Instance().ShowPanel(path).Forget();
  // ShowPanel was not awaited, so the panel may not be there yet. Without this wait the next one
  // would be over at once.
  co_await engine::Until([path] { return UIManager::IsShowing(path); });
  co_await engine::Until([path] { return !UIManager::IsShowing(path); });
}

void CoreGameManager::HideCurrentHexDescribesPanel() {
  UIManager::HideIfShowing(GetHexDescribesPanelPath());
  // ReadPointer takes this flag as a pointer over the UI; left set, it would block each tap on the
  // board.
  ShowHexDesPanel = false;
}

// A tutorial lets the player read, and then the opponent open some tiles.
engine::Task<> CoreGameManager::OnTutorShowHexDescribesAndQueueEnemyOpenHexSeq(std::string sequence) {
  const auto places = BoardMap::ReadPositions(sequence);
  // Outside a battle, or with no place to be read from the text, the tutorial does nothing, not
  // even pause.
  if (!Gaming || places.empty()) co_return;
  TrainingGroundManager::Instance().PauseGameAndEnemyAI();
  co_await engine::NextFrame();
  co_await ShowHexDescribesPanel();
  // Whatever was still queued for the opponent is dropped, so that only the places of this
  // sequence are opened.
  AIBehaviourManager::Instance().ClearGuideEnemyOpenHexSequence();
  for (std::size_t i = 0; i < places.size(); ++i) {
    // Half a second between two tiles but none before the first: three tiles take one second.
    if (i > 0) co_await engine::Seconds(0.5);
    // The battle may have ended while the player was reading or during the pause.
    if (!Gaming) break;
    AIBehaviourManager::Instance().ForceGuideEnemyOpenHex(places[i]);
  }
  EventManager::Instance().TriggerEvent(Events::TutorPauseGameAndEnemyAI);
  using StrConstants::TutorialIds;
  // The guide that shows mines and the legendary tile together has its own tutorial; otherwise the
  // one for mines is registered.
  const bool both = OldPlayerFeatureGuideManager::Instance().GetPreparedOrCurrentGuideKind() ==
                    OldPlayerFeatureGuideKind::GoldMineRevampAndLegendaryTile;
  Wayfinch::TutorialManager::Instance().RegisterTutorialCheck(
      both ? TutorialIds::old21000 : TutorialIds::GoldMineRevampV1, [] { return true; });
}

// --- Taps on the board

void CoreGameManager::OnTick() {
  if (!Gaming) return;
  // Before the orders' tick, so that a tap of this frame is already among them.
  ReadPointer();
  BattleOrders::Tick();
}

void CoreGameManager::ReadPointer() {
  using engine::Input;
  const bool pressed = Input::PointerPressed();
  if (!pressed && !Input::PointerReleased()) return;
  const engine::Vec2 pointer = Input::PointerPosition();
  const bool overUi = ShowHexDesPanel || KDMTool::KDMKit::IsPointerOverUIObject(pointer);
  if (pressed) {
    _mouseDownPos = pointer;
    _pointerDownStartedOverUi = overUi;
    // If pressing and releasing fall into the same frame, both are handled now; otherwise the
    // release is awaited.
    if (!Input::PointerReleased()) return;
  }
  // The exchange stands first so that it clears the flag in any case. A tap counts only if it
  // neither began nor ended over the UI.
  if (std::exchange(_pointerDownStartedOverUi, false) || overUi) return;
  // The limit grows with the screen: at 2 pixels per unit it is 100 pixels. For players who don't
  // know battles yet, even a long drag counts as a tap.
  if (Distance(pointer, _mouseDownPos) > kLongestTap * engine::Panels::PixelsPerUnit() &&
      PlayerProgress::KnowsBattles()) {
    return;
  }
  const SceneCamera* camera = CameraManager::Instance().MainCamera();
  if (!camera) return;
  const RayHit hit = CastRay(camera->View().ScreenRay(pointer), kRayLength, "Hex");
  const auto* hex = hit ? hit.object->Get<HexBehaviour>() : nullptr;
  // Only a closed tile that is not the enemy's and may be opened. Anything else is passed over in
  // silence.
  if (hex && !hex->isEnemyHex && hex->canOpen && !hex->isOpened) {
    // The tile is not opened here. The order names it by its centre, and BattleOrders carries it
    // out.
    BattleOrders::Give({.what = "OpenHex", .place = hex->Center()});
  }
}

}  // namespace GameModule
