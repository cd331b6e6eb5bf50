// How the panels of a battle look in play.
#include "game/battle/flow/BattleContext.h"
#include "game/battle/flow/GoldCardAnimationPanelManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/BoxManager.h"
#include "game/ui/battle/BattleResultItem.h"
#include "game/ui/battle/ChooseBoxItem.h"
#include "game/ui/battle/OpenBoxRewardItem.h"

namespace GameModule {

static std::shared_ptr<DataModule::UserBoxData> Chest() {
  auto chest = std::make_shared<DataModule::UserBoxData>();
  chest->arenaID = "1001";
  chest->boxID = 3;
  chest->boxRewardCofig = "24,8,0,2;120,40";
  return chest;
}

using DataModule::DataManager;
using UIFramework::PanelArgs;

static const Examples::Entry kResult("BattleResultPanel", [] {
  BattleResult result;
  result.isVictory = true;
  result.decision = {BattleEnd::Land, 56, 54};
  result.BattleContext.rewardConfigCallBack = [](bool) { return RewardConfig("20004:12;20005:60;20007:20", {}); };
  result.BattleContext.SetReward(true);
  return PanelArgs{result};
});
static const Examples::Entry kResultItem("BattleResultItem", [](UIModule::BattleResultItem& cell) {
  cell.UpdateInfo(RewardConfig("20007:20", {}).RewardAssetList[0]);
});
static const Examples::Entry kBet("BetPanel", [] {
  const std::shared_ptr<const DataModule::UserArenaData> arena =
      DataManager::newUserData->playerArenaData->userArenaDataList[1];
  return PanelArgs{arena, DataManager::GlobalInfo->arenaInfos.Find(arena->arenaID)};
});
static const Examples::Entry kFoundEnemy("FoundEnemyPanel", [] { return PanelArgs{static_cast<int>(GameType::PVP)}; });
static const Examples::Entry kGoldCard("GoldCardAnimationPanel",
                                       [] { return PanelArgs{GoldCardAniConfig{.odds = 12, .id = "1034"}}; });

static const Examples::Entry kChooseChest("ChooseBoxToUnlockPanel", [] { return PanelArgs{3}; });
static const Examples::Entry kChest("ChooseBoxItem", [](UIModule::ChooseBoxItem& cell) {
  cell.InitItem({Chest(), 2}, [] {});
});
static const Examples::Entry kOpenChest("OpenBoxPanel", [] { return PanelArgs{Chest()}; });
static const Examples::Entry kChestOpens("OpenBoxAnimationPanel", [] {
  return PanelArgs{RewardConfig("20005:120;1004:12;1013:2", {}), 3};
});
static const Examples::Entry kFromChest("OpenBoxRewardItem", [](UIModule::OpenBoxRewardItem& cell) {
  cell.Init(RewardConfig("1004:12", {}).RewardAssetList[0]);
  cell.ShowReward();
});

}  // namespace GameModule
