#include "game/battle/flow/CoreGameManager.h"

#include "engine/input/Input.h"
#include "engine/task/Waits.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/KDMKit.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/presentation/AudioManager.h"
#include "game/presentation/BFGPUInstancerManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/RoleShadowManager.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;

namespace {

// Pixels between pressing and releasing; beyond them the player has moved the board.
constexpr float kLongestTap = 50;
constexpr float kRayLength = 100;
// For the board to come and its towers to rise.
constexpr double kSecondsToBegin = 1.5;

}  // namespace

engine::Task<> CoreGameManager::Init() {
  co_await BattleGameSceneManager::Instance().Init();
  co_await BattleGameManager::Instance().Init();
  co_await AIBehaviourManager::Instance().Init();
  co_await EquipCardInfoManager::Instance().Init();
  EventManager::Instance().StartListening(Events::OnGameOver, this, &CoreGameManager::OnGameOver);
}

// The player may start the game again out of a battle.
void CoreGameManager::OnDestroyed() {
  Gaming = ShowHexDesPanel = false;
  BattleMemory::ForgetAll();
}

engine::Task<> CoreGameManager::StartGame(BattleContext battleContext) {
  const GameType gameType = battleContext.GameType;
  if (battleContext.enemyDataCofig) {
    EventManager::Instance().TriggerEvent(Events::CallRecordEnemyInfo, battleContext);
  } else {
    EventManager::Instance().TriggerEvent(Events::EnemyRandomBattleCardData);
  }
  BattleMemory::ForgetAll();
  co_await BattleGameSceneManager::Instance().LoadMapGround(gameType);
  AIBehaviourManager::Instance().StartGame();
  BattleGameManager::Instance().StartGame(battleContext);
  BattleGameSceneManager::Instance().StartGame(gameType);
  EventManager::Instance().TriggerEvent(Events::CoinChangeUpdateGamePanel);
  AudioManager::Instance().PlayBGM(StrConstants::AudioClipPath::Battle1);
  co_await BFGPUInstancerManager::Instance().GameInit();
  co_await engine::Seconds(kSecondsToBegin);
  Gaming = true;
}

void CoreGameManager::OnGameOver() {
  // A battle that has not begun yet doesn't.
  BeginNextLife();
  Gaming = false;
  BattleGameSceneManager::Instance().EndGame();
  BFGPUInstancerManager::Instance().DestroyCrowdManager();
  RoleShadowManager::Instance().RecycleAll();
  BattleGameManager::Instance().EndGame();
  AIBehaviourManager::Instance().EndGame();
  AudioManager::Instance().PlayBGM(StrConstants::AudioClipPath::Bgm1);
}

void CoreGameManager::OnTick() {
  using engine::Input;
  if (!Gaming || !(Input::PointerPressed() || Input::PointerReleased())) return;
  const engine::Vec2 pointer = Input::PointerPosition();
  const bool overUi = ShowHexDesPanel || KDMTool::KDMKit::IsPointerOverUIObject(pointer);
  if (Input::PointerPressed()) {
    _mouseDownPos = pointer;
    _pointerDownStartedOverUi = overUi;
    return;
  }
  const bool startedOverUi = std::exchange(_pointerDownStartedOverUi, false);
  const bool moved = Distance(pointer, _mouseDownPos) > kLongestTap &&
                     Wayfinch::TutorialManager::Instance().IsStepComplete(StrConstants::TutorialIds::YinDaoStep8);
  if (!overUi && !startedOverUi && !moved) TapBoard(pointer);
}

void CoreGameManager::TapBoard(engine::Vec2 pixel) {
  const SceneCamera* camera = CameraManager::Instance().MainCamera();
  if (!camera) return;
  const RayHit hit = CastRay(camera->View().ScreenRay(pixel), kRayLength, "Hex");
  auto* hex = hit ? hit.object->Get<HexBehaviour>() : nullptr;
  if (!hex || hex->isEnemyHex || !hex->canOpen || hex->isOpened) return;
  auto& battle = BattleGameManager::Instance();
  const int price = hex->price;
  if (battle.hasCoin < price) return hex->TextDoAni();
  hex->OpenHex(false);
  battle.RecordCoinCount(price);
  battle.ChangeCoin(-price);
}

}  // namespace GameModule
