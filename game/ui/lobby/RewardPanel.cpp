#include "game/ui/lobby/RewardPanel.h"

#include "engine/tween/SceneTweens.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, RewardPanel);

namespace UIModule {

using DataModule::GlobalAssetsType;

engine::Task<> RewardPanel::Show(PanelArgs args) {
  co_await RewardPanelComponents::Show(args);
  constexpr float kFirst = 0.01f, kStep = 0.1f, kPop = 0.3f, kAlone = 2.2f;
  const int show = ++show_;
  canClose = false;
  Clear();
  const auto rewards =
      (args.Has<std::string>(0) ? GameModule::RewardConfig(args.Text(0), {}) : args.Get<GameModule::RewardConfig>(0))
          .RewardAssetList;
  const bool alone = rewards.size() == 1;
  float delay = kFirst;
  for (const auto& reward : rewards) {
    if (!reward->Info) continue;
    engine::SceneObject* made = engine::Layouts::Make(Here("RewardItemUI", "NewRewardItemUI"), ObjectItemsGroup());
    auto* cell = made ? made->Get<RewardItemUI>() : nullptr;
    if (!cell) continue;
    cell->useResourceDisplayStyle = true;
    cell->cardShowType = cell->cardShowProgress = false;
    cell->UpdateInfo(reward);
    made->SetLocalScale(0);
    engine::ScaleTo(made, alone ? kAlone : 1, kPop).SetEase(engine::Ease::OutBack).SetDelay(delay);
    if (!alone) delay += kStep;
  }
  const auto* only = alone ? rewards[0]->Info : nullptr;
  ObjectLight()->SetActive(alone);
  ObjectCardNameText()->SetActive(only);
  if (only) LabelCardNameText()->SetTerm(only->Name());
  const bool rare = only && (only->Type() == GlobalAssetsType::Card || only->Type() == GlobalAssetsType::Chest ||
                             only->Type() == GlobalAssetsType::Artifact);
  ObjectCardRareLevelText()->SetActive(rare);
  if (rare) {
    const auto level = static_cast<DataModule::RareLevel>(only->RareLevel());
    LabelCardRareLevelText()->SetText(GameModule::RareLevelManager::Instance().GetRareName(level));
    LabelCardRareLevelText()->SetColour(GameModule::RareLevelManager::Instance().GetRareColor(level));
  }
  co_await engine::Seconds(delay);
  if (show == show_) canClose = true;
}

void RewardPanel::Hide() {
  RewardPanelComponents::Hide();
  canClose = false;
  ++show_;
  Clear();
}

void RewardPanel::Clear() {
  for (engine::SceneObject* cell :
       std::vector(ObjectItemsGroup()->Children().begin(), ObjectItemsGroup()->Children().end())) {
    engine::Destroy(cell);
  }
}

void RewardPanel::OnButtonExtendBGBtnClicked() {
  if (!canClose) return;
  RewardPanelComponents::OnButtonExtendBGBtnClicked();
  EventManager::Instance().TriggerEvent(Events::OnRewardPanelCloseBtnClick);
}

void RewardPanel::OnButtonExtendConfirmBtnClicked() {
  if (!canClose) return;
  RewardPanelComponents::OnButtonExtendConfirmBtnClicked();
  EventManager::Instance().TriggerEvent(Events::OnRewardPanelCloseBtnClick);
}

}  // namespace UIModule
