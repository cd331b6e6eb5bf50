/*
 * Takes a guide battle through three slots. The lobby offer fills prepared_, the entrance tutorial
 * moves it to queued_, and StartGuideGame moves it to current_ and builds the board for it. Which
 * kind is offered follows from the saved coverage flags and the completed tutorial steps, so
 * either record is enough to keep a feature from being offered again. Once the battle runs,
 * TriggerBeginGuideTutor pauses it and registers the matching step, and OnGuideGameComplete writes
 * both records before it clears the runtime state.
 */
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/FreshStart.h"
#include "engine/task/Waits.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/meta/loop/TutorialManager.h"

namespace GameModule {

using DataModule::PlayerGuideData;
using StrConstants::TutorialIds;
using Wayfinch::TutorialManager;

namespace {

// The reference leads into the user's own record, so a change made through it lasts beyond the
// session only once Save() is called.
PlayerGuideData& Guide() {
  return *DataModule::DataManager::newUserData->playerGuideData;
}
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerGuideData>();
}

bool IsAnyStepComplete(std::initializer_list<std::string_view> ids) {
  return std::ranges::any_of(ids, [](std::string_view id) { return TutorialManager::Instance().IsStepComplete(id); });
}

// The combined step counts here and for legendary tiles, because a battle that showed both covers
// each of them.
bool IsGoldMineFeatureCovered() {
  return Guide().oldPlayerFeatureGuideCoveredGoldMineRevamp ||
         IsAnyStepComplete({TutorialIds::GoldMineRevampV1, TutorialIds::OldPlayerGuideGoldMineRevamp,
                            TutorialIds::OldPlayerGuideGoldMineRevampAndLegendaryTile});
}
bool IsLegendaryTileFeatureCovered() {
  return Guide().oldPlayerFeatureGuideCoveredLegendaryTile ||
         IsAnyStepComplete({TutorialIds::YinDaoStep15A, TutorialIds::OldPlayerGuideLegendaryTile,
                            TutorialIds::OldPlayerGuideGoldMineRevampAndLegendaryTile});
}

using Kind = OldPlayerFeatureGuideKind;

// Relies on the order of the enumerators: mines give 1, tiles 2, and both 1 + 2 = 3, the combined
// kind. Reordering or inserting a kind breaks this cast.
Kind KindOf(bool goldMines, bool legendaryTiles) {
  return static_cast<Kind>((goldMines ? 1 : 0) + (legendaryTiles ? 2 : 0));
}

std::string StepOf(Kind kind) {
  return std::string(kind == Kind::GoldMineRevamp  ? TutorialIds::OldPlayerGuideGoldMineRevamp
                     : kind == Kind::LegendaryTile ? TutorialIds::OldPlayerGuideLegendaryTile
                                                   : TutorialIds::OldPlayerGuideGoldMineRevampAndLegendaryTile);
}

// Builds the board as entries separated by semicolons. Mines alone use only the last list, tiles
// alone only the first entry, and the combined kind gets both plus one more uncharted hex, ten
// entries in all.
std::string HexesOf(Kind kind) {
  std::string hexes;
  if (kind != Kind::GoldMineRevamp) hexes = "-3.46,0,-12:LegendaryTile:OneStar:1002;";
  if (kind == Kind::LegendaryTile) return hexes;
  if (kind != Kind::GoldMineRevamp) hexes += "1.73,0,9:UnCharted:UnCharted;";
  return hexes +
         "1.73,0,7:UnCharted:UnCharted;1.73,0,5:UnCharted:UnCharted;1.73,0,-11:GoldMine:OneStar:1001;"
         "1.73,0,1:GoldMine:OneStar:1001;5.19,0,-1:GoldMine:OneStar:1001;-5.19,0,-13:GoldMine:OneStar:1001;"
         "-3.46,0,8:GoldMine:OneStar:1001;-5.19,0,-1:GoldMine:OneStar:1001";
}

const engine::FreshStart first(OldPlayerFeatureGuideManager::IsCurrentGuideGame,
                               OldPlayerFeatureGuideManager::CurrentLayout);

}  // namespace

// With ignoreCompletion the tiles are always included, while the mines still depend on the battle
// mode. A forced guide is therefore about tiles or about both, never about mines alone.
Kind OldPlayerFeatureGuideManager::DetermineGuideKind(bool ignoreCompletion) {
  if (Guide().isFirstThroghGame || TrainingGroundManager::IsInGuidedGame()) return Kind::None;
  return KindOf(BattleModes::GoldMineRevamp && (ignoreCompletion || !IsGoldMineFeatureCovered()),
                ignoreCompletion || !IsLegendaryTileFeatureCovered());
}

bool OldPlayerFeatureGuideManager::PrepareEntranceGuideRuntime(bool force) {
  // A forced guide has to lower the first-game flag, since DetermineGuideKind answers None while
  // it is set, and it drops whatever was pending. An unforced call leaves a pending guide as it is
  // and returns false.
  if (force) {
    if (std::exchange(Guide().isFirstThroghGame, false)) Save();
    ClearAllGuideRuntime();
  } else if (HasGuideRuntimePending()) {
    return false;
  }
  prepared_ = DetermineGuideKind(force);
  if (prepared_ == Kind::None) return false;
  // A player who left between this step and its battle meets both again.
  TutorialManager::Instance().SetUnComplete(TutorialIds::OldPlayerGuidEentrance);
  // An unforced kind is chosen only while its own step is incomplete. A forced one skips that
  // test, so its step may be complete already and is reset here.
  if (force) TutorialManager::Instance().SetUnComplete(StepOf(prepared_));
  return true;
}

void OldPlayerFeatureGuideManager::CommitPreparedEntranceGuide() {
  // With nothing prepared, a guide that is already queued stays queued.
  if (prepared_ != Kind::None) queued_ = std::exchange(prepared_, Kind::None);
}

bool OldPlayerFeatureGuideManager::PrepareNextGuideBattle() {
  // This also makes sure that nothing is pending, so the assignment below overwrites no earlier
  // guide.
  if (!ShouldTriggerEntranceGuide()) return false;
  queued_ = DetermineGuideKind();
  return true;
}

void OldPlayerFeatureGuideManager::StartGuideGame() {
  // Without this reset a replayed guide would leave TriggerBeginGuideTutor at its first check and
  // show no tutorial.
  hasTriggeredGuideThisBattle_ = false;
  // One that did not come to its end is played again.
  if (queued_ != Kind::None) current_ = std::exchange(queued_, Kind::None);
  IsCurrentGuideGame = true;
  // It only looks on.
  GuidedOpponent::Current() = GuidedOpponent{};
  // The hexes depend on current_, so the queue has to be taken over before this.
  CurrentLayout = {.mapShape = DataModule::MapType::RectangleMap,
                   .mainTowerPos = "0,0,-8;0,0,10",
                   .hexes = DataModule::TrainingHexConfig::Parse(HexesOf(current_))};
}

// Leaves queued_ alone: a guide that waits for its battle survives a battle of another kind.
// ClearAllGuideRuntime drops that one too.
void OldPlayerFeatureGuideManager::ClearCurrentGuideRuntime() {
  IsCurrentGuideGame = hasTriggeredGuideThisBattle_ = false;
  // An entrance that nobody went through is gone with the lobby; the next one offers it again.
  prepared_ = current_ = Kind::None;
  CurrentLayout.reset();
}

void OldPlayerFeatureGuideManager::ClearAllGuideRuntime() {
  queued_ = Kind::None;
  ClearCurrentGuideRuntime();
}

engine::Task<> OldPlayerFeatureGuideManager::TriggerBeginGuideTutor() {
  // The flag is raised before the wait, so a second call within the 0.35 seconds ends at once.
  // Outside of a guide battle the first test fails and the flag stays untouched.
  if (!IsCurrentGuideGame || std::exchange(hasTriggeredGuideThisBattle_, true)) co_return;
  co_await engine::Seconds(0.35);
  // The battle may have been cleared during the wait; then the pause must not hit whatever came
  // after it.
  if (!IsCurrentGuideGame) co_return;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::TutorPauseGameAndEnemyAI);
  TutorialManager::Instance().RegisterTutorialCheck(StepOf(current_), [] { return true; });
}

void OldPlayerFeatureGuideManager::OnGuideGameComplete() {
  if (IsCurrentGuideGame) {
    // Coverage and steps are written before the clearing below, which runs after a battle of any
    // kind.
    MarkFeatureCoverage();
    auto& tutorials = TutorialManager::Instance();
    // Completed for every kind of guide. One about mines alone is offered only when the tiles are
    // covered already, so nothing is lost by it. The mine steps depend on the board that was
    // played, not on current_.
    tutorials.SetComplete(TutorialIds::OldPlayerGuideLegendaryTile);
    if (BattleGameSceneManager::Instance().GoldMineRevamp()) {
      tutorials.SetComplete(TutorialIds::OldPlayerGuideGoldMineRevamp);
      tutorials.SetComplete(TutorialIds::OldPlayerGuideGoldMineRevampAndLegendaryTile);
    }
  }
  ClearCurrentGuideRuntime();
}

void OldPlayerFeatureGuideManager::MarkFeatureCoverage() {
  // exchange hands back the old flag, so changed becomes true only if a flag was really raised,
  // and a repeated call saves nothing.
  bool changed = !std::exchange(Guide().oldPlayerFeatureGuideCoveredLegendaryTile, true);
  if (BattleGameSceneManager::Instance().GoldMineRevamp()) {
    changed |= !std::exchange(Guide().oldPlayerFeatureGuideCoveredGoldMineRevamp, true);
  }
  if (changed) Save();
}

OldPlayerFeatureGuideUserType OldPlayerFeatureGuideManager::GetOrInitFeatureGuideUserType() {
  using Type = OldPlayerFeatureGuideUserType;
  PlayerGuideData& guide = Guide();
  // Zero is Unknown, which means not decided yet. Any other value is final, however many games are
  // played afterwards.
  if (guide.oldPlayerFeatureGuideUserType) return static_cast<Type>(guide.oldPlayerFeatureGuideUserType);
  const auto& core = *DataModule::DataManager::newUserData->playerCoreData;
  // Training that is complete while its index and variant are both still 0 marks an old player
  // even without a counted game.
  const bool skippedOldTraining =
      guide.isTrainingComplete && guide.trainingGameIndex == 0 && guide.trainingGroupVariant == 0;
  // The first-game flag outweighs the rest: while it is set the player counts as new, even with a
  // PlayerGameCount of 3.
  const bool isOld = !guide.isFirstThroghGame && (core.PlayerGameCount > 0 || skippedOldTraining);
  guide.oldPlayerFeatureGuideUserType = static_cast<int>(isOld ? Type::OldPlayer : Type::NewPlayer);
  Save();
  return isOld ? Type::OldPlayer : Type::NewPlayer;
}

}  // namespace GameModule
