/*
 * Helpers shared by the offer panels: they read a placement, fill cells with rewards, close a
 * panel after its tween and tell when a second has gone by.
 */
#include "game/ui/offers/OfferParts.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/task/Waits.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

namespace UIModule::OfferParts {

std::string PlacementOf(const UIFramework::PanelArgs& args, int place, std::string_view otherwise) {
  const std::string placement = args.Has<std::string>(place) ? args.Text(place) : std::string();
  // Missing, not a string or blank: each gives the fallback.
  return engine::IsBlank(placement) ? std::string(otherwise) : placement;
}

Rewards Read(const std::string& reward) {
  return GameModule::RewardConfig(reward, GameModule::CurrencyTransactionSceneType::shop_related).RewardAssetList;
}

void Show(engine::SceneObject* below, const Rewards& rewards) {
  std::size_t next = 0;
  for (RewardItemUI* cell : below->AllBelow<RewardItemUI>(true)) {
    // With five cells and three rewards the last two are hidden; rewards beyond the cells are
    // dropped.
    const bool any = next < rewards.size();
    cell->Object().SetActive(any);
    if (!any) continue;
    cell->showPropDetails = false;
    cell->cardShowType = cell->cardRewardUseCardArt = false;
    cell->UpdateInfo(rewards[next++]);
  }
}

static engine::Task<> CloseOnceGrown(UIFramework::UIPanel& panel) {
  co_await engine::Until([&panel] { return !panel.IsPlayTween(); });
  // It may have been hidden during the wait, so it is asked again.
  if (panel.IsShowing()) panel.Hide();
}

void Close(UIFramework::UIPanel& panel) {
  if (panel.IsShowing() && !panel.IsShrinking()) CloseOnceGrown(panel).Forget();
}

bool EverySecond::Passed() {
  // Adds one frame's time per call, so it has to be asked once every frame. What goes beyond a
  // second is dropped: 1.02 starts again from 0.
  seconds_ += engine::Clock::DeltaTime();
  if (seconds_ < 1) return false;
  seconds_ = 0;
  return true;
}

}  // namespace UIModule::OfferParts
