// What each step of the trophy road shows of the player's place on it. Several steps may take the same trophies: then
// one of them shows where the player stands, and the bars before it are full, so that the road has no gap.
#pragma once

namespace DataModule {
struct TrophyProgressRewardData;
}

namespace UIModule::TrophyRoadRules {

// -1 for none, or one that left the table.
int GetTrophyRequire(const DataModule::TrophyProgressRewardData* rewardData);
// The step of the training ground; -1 without one.
int GetTrainingRewardIndex();
bool ShouldShowProgressBubble(int index, int prevTrophyRequire, int targetTrophy, int historyTrophy);
bool ShouldFillProgressBarToEnd(int index, int targetTrophy, int historyTrophy);

}  // namespace UIModule::TrophyRoadRules
