// How the panels of a battle look in play.
#include "engine/task/Waits.h"
#include "game/battle/flow/BattleContext.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/GoldCardAnimationPanelManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/records/RankItemData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/BoxManager.h"
#include "game/ui/battle/BattleResultItem.h"
#include "game/ui/battle/BlessBadge.h"
#include "game/ui/battle/ChooseBoxItem.h"
#include "game/ui/battle/DownCardUI.h"
#include "game/ui/battle/FetterItem.h"
#include "game/ui/battle/OpenBoxRewardItem.h"
#include "game/ui/battle/SkillItem.h"

namespace GameModule {

static std::shared_ptr<DataModule::UserBoxData> Chest() {
  return BoxManager::Instance().GetOneBoxDataByArenaId("1001", 3);
}

using DataModule::DataManager;
using UIFramework::PanelArgs;

static const Examples::Entry kResult("BattleResultPanel", [] {
  BattleResult result;
  result.isVictory = true;
  result.decision = {BattleEnd::Land, 56, 54};
  // The argument is ignored, so the same reward comes back whichever way it is called. It is set
  // before SetReward, so that a reward asked for there is this one.
  result.BattleContext.rewardConfigCallBack = [](bool) { return RewardConfig("20004:12;20005:60;20007:20", {}); };
  result.BattleContext.SetReward(true);
  // There was no room for it.
  result.settlement.chest = &DataManager::GlobalInfo->boxInfos[2];
  return PanelArgs{result};
});
static const Examples::Entry kResultItem("BattleResultItem", [](UIModule::BattleResultItem& cell) {
  // The config is a temporary that lives to the end of this statement, long enough for the call
  // that reads its first reward.
  cell.UpdateInfo(RewardConfig("20007:20", {}).RewardAssetList[0], true);
});
static const Examples::Entry kBet("BetPanel", [] {
  // Written out and not auto, so that the panel gets a pointer to const data. Index 1 is the
  // second arena, so the player's list needs at least two.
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
  return PanelArgs{RewardConfig("20005:120;20008:30;1004:12;1014:4;1016:3;1015:2;1022:1", {}), 3};
});
static const Examples::Entry kBoard("GamePanel", [] {
  // The rival is made up on the spot, so no record of the player is touched.
  auto enemy = std::make_shared<DataModule::RankItemData>();
  enemy->name = "Rowan";
  enemy->iconPath = "1013";
  enemy->trophyNum = 1180;
  return PanelArgs{enemy, "3010"};
});
static const Examples::Entry kArtifact("SkillItem", [](UIModule::SkillItem& cell) {
  cell.Init(DataManager::GlobalInfo->propInfoList.Get("3010"));
  // Init comes first: the count is added to an artifact the cell already has.
  cell.CheatAddPropUseCount(2);
});
// It passes by in less than the second after which it is looked at.
static engine::Task<> ShowLate(engine::Ref<UIModule::DownCardUI> cell) {
  cell->Object().SetActive(false);
  co_await engine::Seconds(0.7);
  // The cell may be gone after the wait; the Ref is empty then.
  if (!cell) co_return;
  // Made active before Init, so that what Init starts runs on an active object.
  cell->Object().SetActive(true);
  cell->Init(DataModule::RareLevel::SSR, "1007", {});
}
static const Examples::Entry kCame("DownCardUI", [](UIModule::DownCardUI& cell) { ShowLate(&cell).Forget(); });
static const Examples::Entry kSynergy("FetterItem", [](UIModule::FetterItem& cell) { cell.Init("renzu", 2, 4); });
static void ShowBlessing(UIModule::BlessBadge& badge) {
  // The switch is shared with the game, so its old value is kept and put back: false becomes true
  // for the call and then false again. This covers what ShowBlessing reads before it returns, and
  // nothing it might read later.
  const bool plays = std::exchange(BattleModes::Blessings, true);
  badge.ShowBlessing({"1001"});
  BattleModes::Blessings = plays;
}
// The second function is a condition: the example is meant for a player who is not in group B of
// that test.
static const Examples::Entry kBlessing("BlessBadge",
                                       {ShowBlessing,
                                        [] { return !SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest(); }});
static const Examples::Entry kFromChest("OpenBoxRewardItem", [](UIModule::OpenBoxRewardItem& cell) {
  cell.Init(RewardConfig("1004:12", {}).RewardAssetList[0]);
  // The reward is given to the cell before it is shown.
  cell.ShowReward();
});

}  // namespace GameModule
