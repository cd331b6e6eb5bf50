// How the lobby's panels look in play.
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalMetaModuleInfo.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/lobby/ArenaUIBGItem.h"
#include "game/ui/lobby/BoxItem.h"
#include "game/ui/lobby/BoxShowIcon.h"
#include "game/ui/lobby/ChestSlotsView.h"
#include "game/ui/lobby/GiftBtn.h"
#include "game/ui/lobby/MetaSwitchBtn.h"
#include "game/ui/lobby/MetaSwitchPanel.h"
#include "game/ui/lobby/TutorialPanel.h"

namespace GameModule {

using UIFramework::PanelArgs;

// The whole reward is one string of id and count pairs: 1000 of 20005, 50 of 20006 and 4 of 1013.
static const Examples::Entry kReward("RewardPanel", [] { return PanelArgs{"20005:1000;20006:50;1013:4"}; });
// Here a heading comes first and the reward string second, unlike RewardPanel, which takes the
// string alone.
static const Examples::Entry kContents("RewardDetailsPanel", [] {
  return PanelArgs{"What is inside", "20005:1000;20006:50;1004:10;1013:2"};
});
static const Examples::Entry kArena("ArenaUIBGItem", [](UIModule::ArenaUIBGItem& cell) {
  // Uses the second arena of the player's list, so at least two have to be loaded. The cell is
  // given the live record, not a copy.
  cell.InitInfo(DataModule::DataManager::newUserData->playerArenaData->userArenaDataList[1]);
});

// A closed arena looks like this in the old art alone.
static const Examples::Entry kLockedArena(
    "ArenaUIBGItem/Locked", {[](UIModule::ArenaUIBGItem& cell) {
                               const auto& arenas =
                                   DataModule::DataManager::newUserData->playerArenaData->userArenaDataList;
                               // Works on a copy, because the lock set below would otherwise close
                               // the arena in the player's own data.
                               const auto arena = std::make_shared<DataModule::UserArenaData>(*arenas[1]);
                               cell.InitInfo(arena);
                               // The lock is set after InitInfo and followed by UpdateUI, which
                               // takes no arguments and so draws from the record the cell was
                               // given before. Without that second call the change would not be
                               // drawn from here.
                               arena->isUnLock = false;
                               cell.UpdateUI();
                             },
                             [] { return !SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest(); }});

static const Examples::Entry kLobby("MetaSwitchPanel", [](UIModule::MetaSwitchPanel& lobby) {
  // The lobby is brought to one state in three steps: the page, then its child panel, then the
  // info. The first and the last name the same Battle id and have to agree.
  lobby.JumpToPage(StrConstants::MetaIds::Battle, false);
  lobby.ShowChildPanel(StrConstants::Events::ShowMainPanel, {});
  lobby.UpdateInfo({StrConstants::MetaIds::Battle});
});
static const Examples::Entry kLesson("TutorialPanel", [](UIModule::TutorialPanel& panel) {
  // Sets the text alone. The other fields of the argument keep their defaults, so the lesson shows
  // without any steps or targets being given here.
  panel.Base_Open({.text = ToolModule::StringTool::GetLocalization("SteerTutorialContent_16002")});
});
static const Examples::Entry kTab("MetaSwitchBtn", [](UIModule::MetaSwitchBtn& cell) {
  // Find is dereferenced at once, so the table must hold a row for the Shop id.
  cell.InitInfo(*DataModule::DataManager::GlobalInfo->metaModuleInfos.Find(StrConstants::MetaIds::Shop));
});
// Makes a new chest on every call, so the two cells that use it cannot change each other's record.
// Both show arena 1001 and box 3, which lets their looks be compared.
static std::shared_ptr<DataModule::UserBoxData> Chest() {
  auto chest = std::make_shared<DataModule::UserBoxData>();
  chest->arenaID = "1001";
  chest->boxID = 3;
  return chest;
}
static const Examples::Entry kChest("BoxItem", [](UIModule::BoxItem& cell) {
  // In its place it fills that.
  cell.Object().SetRect({.size = {236, 284}});
  cell.InItInfo(Chest());
});
// No chest is passed in, unlike for BoxItem. The view works from the state it finds by itself.
static const Examples::Entry kPlaces("ChestSlotsView", [](UIModule::ChestSlotsView& places) { places.RefreshUI(); });
// The remaining time is ready-made text, so nothing counts down in this example.
static const Examples::Entry kOffer("GiftBtn", [](UIModule::GiftBtn& cell) { cell.UpdateCutDown("6d23h59m"); });
static const Examples::Entry kSmallChest("BoxShowIcon", [](UIModule::BoxShowIcon& cell) { cell.InItInfo(Chest()); });

}  // namespace GameModule
