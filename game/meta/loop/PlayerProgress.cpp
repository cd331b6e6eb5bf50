/*
 * Answers how far the player is from two sources: the stored guide record for the battles, and the
 * completed tutorial steps for what the player knows.
 */
#include "game/meta/loop/PlayerProgress.h"

#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/meta/loop/TutorialManager.h"

namespace GameModule {

using StrConstants::TutorialIds;

// Null before the records are loaded.
static const DataModule::PlayerGuideData* Guide() {
  const auto& records = DataModule::DataManager::newUserData;
  return records ? records->playerGuideData.get() : nullptr;
}

bool PlayerProgress::IsInFirstBattle() {
  // Without records both this and IsInTraining answer false, so a player not yet loaded counts as
  // past the training.
  return Guide() && Guide()->isFirstThroghGame;
}

bool PlayerProgress::IsInTraining() {
  return Guide() && !Guide()->isTrainingComplete;
}

bool PlayerProgress::KnowsBattles() {
  return Wayfinch::TutorialManager::Instance().IsStepComplete(TutorialIds::YinDaoStep8);
}

bool PlayerProgress::KnowsLobby() {
  return KnowsBattles() && Wayfinch::TutorialManager::Instance().IsStepComplete(TutorialIds::YinDaoStep9);
}

}  // namespace GameModule
