/*
 * Fills a panel with the rewards just received, lets them pop up one after another and keeps it
 * from being closed too early. Show clears the old cells, has ShowRewards build the new ones and
 * waits for the seconds it returns before setting canClose, which both buttons test. The counter
 * show_ ties each wait to its own opening, as Hide and a further Show raise it.
 */
#include "game/ui/lobby/RewardPanel.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/tween/SceneTweens.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, RewardPanel);

namespace UIModule {

using DataModule::GlobalAssetsType;

namespace {

constexpr float kFirst = 0.01f, kMiddle = 60;

}  // namespace

engine::Task<> RewardPanel::Show(PanelArgs args) {
  co_await RewardPanelComponents::Show(args);
  // Opened as 1, hidden, which makes 2, and opened again as 3: the first wait then finds 1 and not
  // 3, and leaves canClose to the newer one.
  const int show = ++show_;
  canClose = false;
  Clear();
  // This short wait stands when building the cells throws, so closing is unlocked almost at once.
  float seconds = kFirst;
  // Whatever goes wrong, the player gets out again.
  try {
    seconds = ShowRewards(args.Has<std::string>(0) ? GameModule::RewardConfig(args.Text(0), {})
                                                   : args.Get<GameModule::RewardConfig>(0));
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("The rewards cannot be shown: ") + error.what());
  }
  co_await engine::Seconds(seconds);
  if (show == show_) canClose = true;
}

float RewardPanel::ShowRewards(const GameModule::RewardConfig& config) {
  constexpr float kStep = 0.1f, kAlone = 2.2f;
  const auto& rewards = config.RewardAssetList;
  const bool alone = rewards.size() == 1;
  const auto pop = [alone](engine::SceneObject* element, float scale, float delay) {
    element->SetLocalScale(0);
    engine::ScaleTo(element, scale, alone ? 0.2f : 0.3f).SetEase(engine::Ease::OutBack).SetDelay(alone ? 0 : delay);
  };
  // Three cells start at 0.01, 0.11 and 0.21 seconds, and 0.31 is returned. A single reward adds
  // no step, so its wait stays at 0.01.
  float delay = kFirst;
  int cells = 0;
  for (const auto& reward : rewards) {
    if (!reward->Info) continue;
    // Among other things a banner is what one sees first.
    if (!alone && reward->Info->Type() == GlobalAssetsType::Banner) {
      ShowPicture(ImageBanner(), reward->Info->IconSpritePath(-1)).Forget();
      ObjectBanner()->SetActive(true);
      pop(ObjectBanner(), 1, delay);
      // The banner takes neither a cell nor a step of the delay, so it pops up together with the
      // cell that follows it.
      continue;
    }
    engine::SceneObject* made = engine::Layouts::Make(Here("RewardItemUI", "NewRewardItemUI"), ObjectItemsGroup());
    auto* cell = made ? made->Get<RewardItemUI>() : nullptr;
    if (!cell) continue;
    cell->useResourceDisplayStyle = true;
    cell->cardShowType = cell->cardShowProgress = false;
    cell->UpdateInfo(reward);
    pop(made, alone ? kAlone : 1, delay);
    if (!alone) delay += kStep;
    ++cells;
  }
  // Has to follow the loop, as it needs the number of cells made and whether the banner was
  // switched on.
  PlaceItems(cells);
  ShowName(alone ? rewards[0]->Info : nullptr);
  return delay;
}

// As large as there is room for.
void RewardPanel::PlaceItems(int count) {
  constexpr int kColumns = 4;
  constexpr float kRow = 230, kHeight = 920, kLargest = 1.3f, kBelowBanner = 190;
  const bool banner = ObjectBanner()->ActiveSelf();
  const auto rows = static_cast<float>(std::max(1, (count + kColumns - 1) / kColumns));
  const float height = kHeight - (banner ? 2 * kBelowBanner : 0);
  // Eight cells make 2 rows of 230, and 920 / 460 = 2 is cut to 1.3; twenty make 5 rows and shrink
  // to 0.8. A banner leaves 540, so twelve cells get about 0.78. One cell keeps 1, as a lone
  // reward is already enlarged by its own scale.
  ObjectItemsGroup()->SetLocalScale(count == 1 ? 1 : std::min(kLargest, height / (rows * kRow)));
  ObjectItemsGroup()->SetRectPosition({0, kMiddle - (banner ? kBelowBanner : 0)});
}

void RewardPanel::ShowName(const DataModule::IGlobalAssetsInfo* only) {
  // With several rewards the pointer is null, and the light, the name and the rarity are all
  // hidden.
  ObjectLight()->SetActive(only);
  ObjectCardNameText()->SetActive(only);
  if (only) LabelCardNameText()->SetTerm(only->Name());
  const bool rare = only && (only->Type() == GlobalAssetsType::Card || only->Type() == GlobalAssetsType::Chest ||
                             only->Type() == GlobalAssetsType::Artifact);
  ObjectCardRareLevelText()->SetActive(rare);
  if (!rare) return;
  const auto level = static_cast<DataModule::RareLevel>(only->RareLevel());
  LabelCardRareLevelText()->SetText(GameModule::RareLevelManager::Instance().GetRareName(level));
  LabelCardRareLevelText()->SetColour(GameModule::RareLevelManager::Instance().GetRareColor(level));
}

void RewardPanel::Hide() {
  RewardPanelComponents::Hide();
  canClose = false;
  // Makes a Show that is still waiting out of date, so it cannot unlock a closed panel.
  ++show_;
  Clear();
}

void RewardPanel::Clear() {
  ObjectBanner()->SetActive(false);
  RemoveChildren(ObjectItemsGroup());
}

void RewardPanel::OnButtonExtendBGBtnClicked() {
  // A tap that comes too early is dropped whole: neither the base class nor the listeners of the
  // close event hear of it.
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
