/*
 * Decides which step of the trophy road carries the bubble at the player's place and which bars
 * are drawn full. Neighbouring steps with the same need form a run, worked out anew from the
 * player's list at each call, and one step stands for it. Bubble and full bars both follow from
 * that step, so they agree with each other.
 */
#include "game/ui/progress/TrophyRoadRules.h"

#include <algorithm>

#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/meta/loop/PlayerProgress.h"

namespace UIModule::TrophyRoadRules {
namespace {

using DataModule::DataManager;

const auto& Steps() {
  return DataManager::newUserData->playerArenaData->trophyProgressRewardDataList;
}

int RequireAt(int index) {
  return index >= 0 && index < static_cast<int>(Steps().size())
             ? GetTrophyRequire(Steps()[static_cast<std::size_t>(index)].get())
             : -1;
}

// Of neighbours that take the same trophies, the one that shows the player's place; all from the first on.
struct Run {
  int first, last, stands;
};
// With needs of 100, 200, 200, 200 and 300, index 2 gives first 1, last 3 and stands 3. If index 2
// is the training step and the player is in training, stands is 2.
Run RunAround(int index) {
  const int require = RequireAt(index);
  Run run{index, index, index};
  while (run.first > 0 && RequireAt(run.first - 1) == require) --run.first;
  while (RequireAt(run.last + 1) == require) ++run.last;
  const int training = GetTrainingRewardIndex();
  const bool trains = GameModule::PlayerProgress::IsInTraining();
  run.stands = trains && run.first <= training && training <= run.last ? training : run.last;
  return run;
}

bool IsStep(int index) {
  return index >= 0 && index < static_cast<int>(Steps().size());
}

}  // namespace

int GetTrophyRequire(const DataModule::TrophyProgressRewardData* rewardData) {
  const auto* row = rewardData ? rewardData->GetConfig() : nullptr;
  return row ? row->TrophyRequire : -1;
}

int GetTrainingRewardIndex() {
  const auto step = std::ranges::find_if(Steps(), [](const auto& each) {
    const auto* row = each->GetConfig();
    return row && row->NodeAwardType == "Training";
  });
  return step == Steps().end() ? -1 : static_cast<int>(step - Steps().begin());
}

bool ShouldShowProgressBubble(int index, int prevTrophyRequire, int targetTrophy, int historyTrophy) {
  // Off the exact target, the count must lie strictly inside the bar: between 100 and 200, a count
  // of 150 shows the bubble and 100 does not.
  if (historyTrophy != targetTrophy) return prevTrophyRequire < historyTrophy && historyTrophy < targetTrophy;
  return !IsStep(index) || RunAround(index).stands == index;
}

bool ShouldFillProgressBarToEnd(int index, int targetTrophy, int historyTrophy) {
  // In a run from 1 to 3 that stands at 3, an exact count fills steps 1 and 2, while step 3 gets
  // the bubble.
  return historyTrophy == targetTrophy && IsStep(index) && index < RunAround(index).stands;
}

}  // namespace UIModule::TrophyRoadRules
