/*
 * Draws what one track brings at one level and carries out the claim. UpdateInfo keeps the track,
 * level, fund, rewards and claimable state, and the claim button works from these stored values. A
 * claim starts the collect animation first and then calls FundManager.
 */
#include "game/ui/offers/FundRewardItem.h"

#include "game/core/constants/ConfigIds.h"
#include "game/data/records/FundData.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/FundRewardItemUI.h"

PANEL_CLASS(UIModule, FundRewardItem);

namespace UIModule {

using GameModule::FundManager;
using StrConstants::ResourcesId;

void FundRewardItem::UpdateInfo(const std::string& track, const FundManager::FundLevelData& data,
                                const std::shared_ptr<DataModule::FundData>& fund) {
  using State = FundRewardItemUI::RewardItemState;
  key = track;
  level = data.Level;
  fundData = fund;
  rewards = data.GetReward(track).RewardAssetList;
  const auto item = fund->GetFundItem(track);
  // A track without a record counts as not bought, so its rewards appear locked.
  const bool isBought = item && item->hadBuy, isReached = fund->currentActivity >= data.Need;
  canClaim = isReached && item && item->CanClaim(level);
  ObjectClaimBtn()->SetActive(canClaim);
  // The order decides: a track that is not bought is locked even if the level is reached. With
  // Need 50 and an activity of 40, a bought track gives CantClaim. Bought and reached but no
  // longer claimable is taken to mean claimed.
  const State state = !isBought    ? State::Lock
                      : !isReached ? State::CantClaim
                      : canClaim   ? State::CanClaim
                                   : State::HadClaim;
  UIFramework::FillCells<FundRewardItemUI>(
      ObjectContent(), rewards,
      [state](FundRewardItemUI& cell, const auto& reward) { cell.UpdateInfo(reward, state); });
}

void FundRewardItem::OnButtonExtendClaimBtnClicked() {
  if (!canClaim) return;
  FundRewardItemComponents::OnButtonExtendClaimBtnClicked();
  // Cleared before anything else happens, so a second tap cannot claim again. The animation has to
  // start before the claim, while rewards and cells still match what was tapped.
  canClaim = false;
  ShowCollectTween();
  // This cell shows what it is after the claim from then on, or another level.
  FundManager::Instance().ClaimFundRewards(fundData->fundType, std::string(key), level);
}

struct Flight {
  std::string id;
  engine::Vec3 from;
  int count = 0;
};

// ShowCollectTween sends false when a flight is prepared, and Fly sends true once its tween has
// been started. Ids other than these two raise no event.
static void Count(const std::string& id, bool counts) {
  if (id == ResourcesId::OutSideCoin) EventManager::Instance().TriggerEvent(Events::CoinNoUpdateUI, counts);
  if (id == ResourcesId::Diamond) EventManager::Instance().TriggerEvent(Events::GemNoUpdateUI, counts);
}

// It flies from where it was seen. The claim draws the row anew before, so nothing here belongs to the cell.
static engine::Task<> Fly(std::vector<Flight> flights) {
  constexpr double kSeconds = 0.05;
  co_await engine::Seconds(kSeconds);
  // The flights are held by value in the coroutine, so they are still there after the wait.
  for (const Flight& flight : flights) {
    ToolModule::CollectTweenManager::Instance().ShowCollectTween(flight.id, flight.from, flight.count);
    Count(flight.id, true);
  }
}

void FundRewardItem::ShowCollectTween() const {
  std::vector<Flight> flights;
  std::size_t place = 0;
  for (const auto& reward : rewards) {
    // The position advances before a reward can be skipped; otherwise the rewards after a chest
    // would take off from the wrong cell.
    const engine::SceneObject* cell = ObjectContent()->Child(place++);
    const std::string id = reward->Info ? reward->Info->Id() : std::string();
    // Chests don't fly.
    if (id.empty() || id.starts_with('4') || !cell) continue;
    flights.push_back({id, cell->Position(), ToInt(reward->Num)});
    Count(id, false);
  }
  Fly(std::move(flights)).Forget();
}

}  // namespace UIModule
