/*
 * Queues what a finished battle has to show and lets it open later, in the lobby.
 * GameEndPanelPopHandle reads the battle's result and adds panels and end markers under rising
 * numbers, without opening anything itself. PanelPopPlay then triggers the pending tutorials,
 * closes the climb display if it is still running, and reports to GiftPackageManager that the
 * display is complete. The trophy road panel does not open directly but through a coroutine that
 * first waits for the lobby's animation.
 */
#include "game/battle/flow/PanelPopHandleManager.h"

#include "engine/task/Waits.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/PanelPops.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using StrConstants::PanelPaths;
using StrConstants::PathInArt;

// The numbers interleave: 1, 20 for the trophy road, 21, 40 for the level-up, 41, 62. Both panels
// sit one below their end marker, and the markers are queued even when the panel before them is
// not.
void PanelPopHandleManager::GameEndPanelPopHandle() {
  PanelPops::BattleEnd pops{BattleGameManager::Instance().isVictory};
  pops.Queue(GameEndPanelPopType::ClimbPanelEnd, 1);
  QueueTrophyRoad();
  pops.Queue(GameEndPanelPopType::ArenaUnLockEnd, 21);
  QueueLevelUp();
  pops.Queue(GameEndPanelPopType::LevelUpEnd, 41);
  pops.Queue(GameEndPanelPopType::AllPanelEnd, 62);
}

// The path is taken by value because the coroutine needs it after its waits, when the caller's
// string may be gone.
static engine::Task<> ShowTrophyRoad(std::string path) {
  constexpr float kCelebration = 0.5f;
  ArenaProgressManager& arenas = ArenaProgressManager::Instance();
  // The lobby shows first that the arena is done, if it shows anything.
  co_await engine::Until([&arenas] {
    // Looked up again at each check, since the lobby can disappear during the wait; a missing
    // lobby ends it.
    const GameReadyManager* lobby = GameReadyManager::Existing();
    return arenas.arenaProgressAnimationIng || !lobby || !lobby->isAnimation;
  });
  // If the arena animation is already running it gets half a second before the panel covers it.
  // Otherwise it is begun here.
  if (arenas.arenaProgressAnimationIng) {
    co_await engine::Seconds(kCelebration);
  } else {
    arenas.BeginAnimation();
    // Or it would celebrate this arena after some later battle.
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::HasArenaStayUnLock, "");
  }
  if (ArenaProgressManager::arenaRoad) {
    // Panel only makes the opener; the trailing parentheses call it and yield the task to wait
    // for.
    co_await GiftPackageManager::Panel(path,
                                       {DataModule::DataManager::newUserData->playerArenaData->userArenaDataList})();
  } else {
    co_await GiftPackageManager::Panel(path)();
  }
}

void PanelPopHandleManager::QueueTrophyRoad() {
  const std::string arena = CoreGameManager::ArenaId();
  const BattleResult& result = BattleGameManager::Instance().battleResult;
  // Arena ids count up from 1000, so with 12 arenas "1012" is the last one, and no further arena
  // can be unlocked from there.
  if (!result.isVictory || arena == std::to_string(1000 + ArenaManager::ArenaCount)) return;
  const int all = DataModule::DataManager::GlobalInfo->arenaInfos.Get(arena).completeTrophyRequire;
  // Reaching the requirement exactly is enough: of 100 trophies needed, 99 return here and 100 go
  // on.
  if (result.settlement.after.arenaTrophies < all) return;
  const std::string path(ArenaProgressManager::arenaRoad
                             ? std::string_view(PanelPaths::ArenaProgressPanel)
                             : PathInArt(PanelPaths::TrophyProgressPanel, PanelPaths::NewTrophyProgressPanel));
  if (!UIFramework::UIManager::CanShow(path)) return;
  GiftPackageManager::Instance().AddGiftPackageNotPlay(path, 20, [path] { return ShowTrophyRoad(path); });
}

void PanelPopHandleManager::QueueLevelUp() {
  // Victory is not asked for, so a lost battle that raises the level queues the panel as well.
  if (!BattleGameManager::Instance().battleResult.settlement.IsLevelUp()) return;
  const std::string path(PathInArt(PanelPaths::UpgradeRewardsPreviewPanel, PanelPaths::NewUpgradeRewardsPreviewPanel));
  GiftPackageManager::Instance().AddGiftPackageNotPlay(path, 40, GiftPackageManager::Panel(path, {true}));
}

engine::Task<> PanelPopHandleManager::PanelPopPlay() {
  auto& training = TrainingGroundManager::Instance();
  training.TriggerOldCardUpgradeTutor();
  training.TriggerOldFetterTutor();
  training.TriggerUniversalCardTutor();
  const GameReadyManager* lobby = GameReadyManager::Existing();
  // The close event is sent only while a lobby exists, is animating and holds a reward.
  if (lobby && lobby->isAnimation && lobby->rewardCofig) {
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::UIEvents::OnClimbRankPanelBtnCloseClicked);
  }
  // Leaves the handlers of the event and the tutorials a moment before the queue is told to go on.
  co_await engine::RealSeconds(0.05);
  GiftPackageManager::Instance().GiftDisplayComplete();
}

}  // namespace GameModule
