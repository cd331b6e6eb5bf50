// How the lobby's panels look in play.
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/lobby/ArenaUIBGItem.h"

namespace GameModule {

using UIFramework::PanelArgs;

static const Examples::Entry kReward("RewardPanel", [] { return PanelArgs{"20005:1000;20006:50;1013:4"}; });
static const Examples::Entry kContents("RewardDetailsPanel", [] {
  return PanelArgs{"What is inside", "20005:1000;20006:50;1004:10;1013:2"};
});
static const Examples::Entry kArena("ArenaUIBGItem", [](UIModule::ArenaUIBGItem& cell) {
  cell.InitInfo(DataModule::DataManager::newUserData->playerArenaData->userArenaDataList[1]);
});

}  // namespace GameModule
