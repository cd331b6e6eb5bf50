// How the roads, the levels and the climb look in play.
#include <algorithm>

#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/progress/ArenaProgressItem_Line.h"
#include "game/ui/progress/RankItem.h"
#include "game/ui/progress/TrophyProgressItem.h"
#include "game/ui/progress/UpgradeRewardsItem.h"

namespace GameModule {

using DataModule::DataManager;
using UIFramework::PanelArgs;

// The first step of a kind, with what only some of them have.
static void ShowStep(UIModule::TrophyProgressItem& cell, std::string_view kind) {
  // Searches the player's steps for the first whose config row has this kind. A step without a row
  // is passed over, and one of the kind Arena counts only if it also has a card.
  const auto& steps = DataManager::newUserData->playerArenaData->trophyProgressRewardDataList;
  const auto step = std::ranges::find_if(steps, [kind](const auto& each) {
    const auto* row = each->GetConfig();
    return row && row->NodeAwardType == kind && (kind != "Arena" || !row->Card.empty());
  });
  // The distance from the start is the step's index, so the third step gives 2. If nothing
  // matches, the cell stays as it was built.
  if (step != steps.end()) cell.Show(*step, static_cast<int>(step - steps.begin()));
}

// All is claimed but what the last victories brought.
static const Examples::Entry kRoad("TrophyProgressPanel", [] {
  constexpr int kLately = 100;
  // Read once before the loop, so that all steps are measured against the same number of trophies.
  const int trophies = UserResourcesManager::Instance().Trophy().ToInt();
  for (const auto& step : DataManager::newUserData->playerArenaData->trophyProgressRewardDataList) {
    const auto* row = step->GetConfig();
    // Skips steps above the limit as well as those within the last 100 trophies. With 850
    // trophies, a step at 750 is claimed, while one at 800 is left to collect.
    if (!row || row->TrophyRequire + kLately > trophies) continue;
    step->IsNormalRewardClaimed = step->IsExpressionRewardClaimed = true;
    // Keeps the part before the colon, so 1007:5 is stored as 1007. Without a colon find gives
    // npos, and substr then returns the whole text.
    if (!row->Card.empty()) step->ClaimedCardId = row->Card.substr(0, row->Card.find(':'));
  }
  return PanelArgs();
});
// The four entries share one class and differ in the kind they search for. The text must match
// NodeAwardType exactly, or the cell is shown without a step.
static const Examples::Entry kArenaStep("TrophyProgressItem_Arena",
                                        [](UIModule::TrophyProgressItem& cell) { ShowStep(cell, "Arena"); });
static const Examples::Entry kStep("TrophyProgressItem_Default",
                                   [](UIModule::TrophyProgressItem& cell) { ShowStep(cell, "Default"); });
static const Examples::Entry kEmotes("TrophyProgressItem_Expression",
                                     [](UIModule::TrophyProgressItem& cell) { ShowStep(cell, "Expression"); });
static const Examples::Entry kTraining("TrophyProgressItem_Training",
                                       [](UIModule::TrophyProgressItem& cell) { ShowStep(cell, "Training"); });
static const Examples::Entry kLevel("UpgradeRewardsItem", [](UIModule::UpgradeRewardsItem& cell) {
  // Index 2 is the third row of the table, so at least three have to be loaded.
  cell.Refresh(DataManager::GlobalInfo->globaUpgradeRewards[2], false);
});
static const Examples::Entry kArena("UnLockArenaTipPanel", [] {
  // Kept in a variable of its own to give the argument the type pointer to const. It leads into
  // the loaded table, which has to outlast the panel.
  const DataModule::GlobalArenaInfo* arena = &DataManager::GlobalInfo->arenaInfos[2];
  return PanelArgs{arena};
});
static const Examples::Entry kChoice("ChooseArenaProgressRewardPanel", [] {
  const auto& rows = DataManager::GlobalInfo->trophyProgressInfos;
  // Takes the first row that offers a card. The result is dereferenced without a check, so the
  // table must contain such a row.
  const auto row = std::ranges::find_if(rows, [](const auto& each) { return !each.Card.empty(); });
  return PanelArgs{row->id, row->Card, 1, true};
});
static const Examples::Entry kOldRoad("ArenaProgressPanel", [] {
  return PanelArgs{DataManager::newUserData->playerArenaData->userArenaDataList};
});
static const Examples::Entry kOldArena("ArenaProgressItem_Line", [](UIModule::ArenaProgressItem_Line& cell) {
  // The old road's line gets the player's second arena, a live record from the same list that the
  // panel above receives whole.
  cell.Show(DataManager::newUserData->playerArenaData->userArenaDataList[1]);
});
static const Examples::Entry kClimb("ClimbRankPanel", [] { return PanelArgs{40, 20, false}; });
// Same numbers as the entry before it, with only the last flag turned on, so any difference
// between the two comes from that flag.
static const Examples::Entry kNewRank("ClimbRankPanel/Rank", [] { return PanelArgs{40, 20, true}; });
static const Examples::Entry kRank("RankItem", [](UIModule::RankItem& cell) {
  const auto& ranks = DataManager::newUserData->playerRankData->rankInfo;
  // Hands over the address of the first rank, so the list must not be rebuilt while the cell is in
  // use. With no ranks loaded the cell is left unfilled.
  if (!ranks.empty()) cell.InitInfo(&ranks.front(), 1);
});

}  // namespace GameModule
