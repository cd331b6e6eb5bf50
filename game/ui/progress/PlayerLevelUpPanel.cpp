/*
 * Reads the player's level once when it opens, shows it beside the one before and looks up the
 * gift for it in the upgrade table. ShowReward uses a reward cell where the layout has one and a
 * plain icon otherwise. The claim button passes on the stored level, not the current one, so the
 * claim is for the level that was shown.
 */
#include "game/ui/progress/PlayerLevelUpPanel.h"

#include "game/data/DataManager.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, PlayerLevelUpPanel);

namespace UIModule {

void PlayerLevelUpPanel::OnCreated() {
  // In the new art the dark behind it stays.
  SetTweenRoot(IsNewArt() ? ObjectPage() : ObjectBalckBG());
}

engine::Task<> PlayerLevelUpPanel::Show(PanelArgs args) {
  if (IsPlayTween()) co_return;
  co_await PlayerLevelUpPanelComponents::Show(args);
  level_ = GameModule::UserResourcesManager::Instance().ExpLevel();
  const auto name = [](int level) {
    const std::string number = std::to_string(level);
    return IsNewArt() ? GetLocalization("ArtifactsModule_Lv", number) : number;
  };
  LabelLevelText()->SetText(std::to_string(level_));
  LabelLastLevel()->SetText(name(level_ - 1));
  LabelCurrentLevel()->SetText(name(level_));
  ShowReward();
}

void PlayerLevelUpPanel::ShowReward() {
  const auto* row = DataModule::DataManager::GlobalInfo->globaUpgradeRewards.Find(std::to_string(level_));
  // A level without a row hides the rewards; the level texts and the button stay, so the panel can
  // still be closed.
  ObjectRewards()->SetActive(row);
  if (!row) return;
  LabelrewardName()->SetTerm(GameModule::UpgradeRewardManager::GiftName(*row));
  if (RewardItemUI* cell = RewardItemUINewRewardItemUI()) {
    cell->SetIsShowCount(false);
    // The count of 1 only completes the entry; the cell is told not to show it.
    cell->UpdateInfo(std::make_shared<GameModule::RewardConfigSingle>(row->rewardId, std::vector<std::string>{"1"}));
  } else {
    const auto* gift = GameModule::UpgradeRewardManager::GiftOf(*row);
    ShowPicture(ImageRewardIcon(), gift ? gift->IconSpritePath(-1) : std::string()).Forget();
  }
}

void PlayerLevelUpPanel::OnButtonExtendClaimBtnClicked() {
  if (IsPlayTween()) return;
  PlayerLevelUpPanelComponents::OnButtonExtendClaimBtnClicked();
  GameModule::UpgradeRewardManager::Instance().PlayerLevelUpPanelGetReward(level_);
  Hide();
}

}  // namespace UIModule
