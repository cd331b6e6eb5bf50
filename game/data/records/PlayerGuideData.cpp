/*
 * Holds the starting state of a new player's guidance and the small helpers of a tutorial step.
 */
#include "game/data/records/PlayerGuideData.h"

#include "engine/base/Format.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/records/PlayerTimeData.h"
#include "game/data/tables/GlobalTutorialInfo.h"

namespace DataModule {

// The tables for the time record are made here too, hence the include of its header.
RECORD_TABLES(UserFeatureUnlockData, UserTutorialData, PlayerGuideData, TimeInfo, PlayerTimeData);

UserTutorialData::UserTutorialData(const GlobalTutorialInfo& info) : Id(info.id) {}

std::string UserTutorialData::ToString() const {
  return engine::Format("UserTutorialData {{ Id = {0}, IsComplete = {1} }}", Id, IsComplete);
}

void PlayerGuideData::ReadOver(const Read& read) {
  const KeepKnown features(UserUnlockFeatureList);
  read();
}

void PlayerGuideData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  isFirstThroghGame = true;
  // Marks the player as new at once, since 0 would leave the question undecided.
  oldPlayerFeatureGuideUserType = 1;
}

}  // namespace DataModule
