#include "game/battle/flow/OldPlayerFeatureGuideManager.h"

#include "engine/base/FreshStart.h"
#include "engine/task/Waits.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/meta/loop/TutorialManager.h"

namespace GameModule {

using DataModule::PlayerGuideData;
using StrConstants::TutorialIds;
using Wayfinch::TutorialManager;

namespace {

PlayerGuideData& Guide() {
  return *DataModule::DataManager::newUserData->playerGuideData;
}
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerGuideData>();
}

bool IsLegendaryTileFeatureCovered() {
  const auto& tutorials = TutorialManager::Instance();
  return Guide().oldPlayerFeatureGuideCoveredLegendaryTile || tutorials.IsStepComplete(TutorialIds::YinDaoStep15A) ||
         tutorials.IsStepComplete(TutorialIds::OldPlayerGuideLegendaryTile) ||
         tutorials.IsStepComplete(TutorialIds::OldPlayerGuideGoldMineRevampAndLegendaryTile);
}

const engine::FreshStart first(OldPlayerFeatureGuideManager::IsCurrentGuideGame,
                               OldPlayerFeatureGuideManager::CurrentLayout);

}  // namespace

bool OldPlayerFeatureGuideManager::PrepareEntranceGuideRuntime(bool force) {
  if (force) {
    if (std::exchange(Guide().isFirstThroghGame, false)) Save();
    queued_ = false;
    ClearCurrentGuideRuntime();
  } else if (prepared_ || HasCurrentGuideConfig()) {
    return false;
  }
  prepared_ = !Guide().isFirstThroghGame && !TrainingGroundManager::IsInGuidedGame() &&
              (force || !IsLegendaryTileFeatureCovered());
  if (force && prepared_) {
    for (const auto& id : {TutorialIds::OldPlayerGuidEentrance, TutorialIds::OldPlayerGuideLegendaryTile}) {
      TutorialManager::Instance().SetUnComplete(id);
    }
  }
  return prepared_;
}

void OldPlayerFeatureGuideManager::CommitPreparedEntranceGuide() {
  if (std::exchange(prepared_, false)) queued_ = true;
}

void OldPlayerFeatureGuideManager::StartGuideGame() {
  queued_ = hasTriggeredGuideThisBattle_ = false;
  IsCurrentGuideGame = true;
  // It only looks on.
  GuidedOpponent::Current() = GuidedOpponent{};
  CurrentLayout = {.mapShape = DataModule::MapType::RectangleMap,
                   .mainTowerPos = "0,0,-8;0,0,10",
                   .hexes = DataModule::TrainingHexConfig::Parse("-3.46,0,-12:LegendaryTile:OneStar:1002")};
}

void OldPlayerFeatureGuideManager::ClearCurrentGuideRuntime() {
  IsCurrentGuideGame = hasTriggeredGuideThisBattle_ = false;
  CurrentLayout.reset();
}

engine::Task<> OldPlayerFeatureGuideManager::TriggerBeginGuideTutor() {
  if (!IsCurrentGuideGame || std::exchange(hasTriggeredGuideThisBattle_, true)) co_return;
  co_await engine::Seconds(0.35);
  if (!IsCurrentGuideGame) co_return;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::TutorPauseGameAndEnemyAI);
  TutorialManager::Instance().RegisterTutorialCheck(TutorialIds::OldPlayerGuideLegendaryTile, [] { return true; });
}

void OldPlayerFeatureGuideManager::OnGuideGameComplete() {
  if (IsCurrentGuideGame) {
    MarkFeatureCoverage();
    TutorialManager::Instance().SetComplete(TutorialIds::OldPlayerGuideLegendaryTile);
  }
  ClearCurrentGuideRuntime();
}

void OldPlayerFeatureGuideManager::MarkFeatureCoverage() {
  if (!std::exchange(Guide().oldPlayerFeatureGuideCoveredLegendaryTile, true)) Save();
}

}  // namespace GameModule
