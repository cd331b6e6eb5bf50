/*
 * Shows the reward of one level on one track and claims it on a click. Show derives from the
 * FundData whether the level is reached, the track owned and the reward claimable, and sets the
 * marks, the box state and the rocking from that. It also stores the level and track key, because
 * the click handler claims for whatever the cell last showed.
 */
#include "game/ui/events/SeasonPassRewardItem.h"

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/records/FundData.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, SeasonPassRewardItem);

namespace UIModule {

using DataModule::FundData;
using GameModule::RewardConfig;

engine::Task<> SeasonPassRewardItem::Show(PanelArgs args) {
  co_await SeasonPassRewardItemComponents::Show(args);
  const auto rewards = args.Get<RewardConfig>(0);
  const auto fund = args.Get<std::shared_ptr<FundData>>(1);
  itemLevel = args.Get<int>(2);
  iapId = args.Text(3);
  const auto track = fund ? fund->GetFundItem(iapId) : nullptr;
  const bool reached = fund && fund->currentLevel >= itemLevel, owned = track && track->hadBuy;
  // Claimed is derived: a reached level on an owned track with nothing left to claim. Without a
  // fund or track both flags are false, so the box falls to Locked.
  const bool canClaim = reached && track && track->CanClaim(itemLevel), claimed = reached && owned && !canClaim;
  ObjectAhead()->SetActive(!reached);
  ObjectHadClaim()->SetActive(claimed);
  ObjectLockImage()->SetActive(!owned);
  ObjectClaimBtn1()->SetActive(canClaim);
  ObjectRedDot_UI()->SetActive(canClaim);

  RewardItemUI* cell = RewardItemUINewRewardItemUI1();
  const auto first = rewards.RewardAssetList.empty() ? nullptr : rewards.RewardAssetList.front();
  // A level may have no reward on this track; its cell is then hidden, since it could still hold
  // an earlier one.
  cell->Object().SetActive(!!first);
  if (first) {
    cell->UpdateInfo(first);
    cell->SetIsShowCount(ToInt(first->Num) > 1);
    cell->SetBoxAnimState(canClaim  ? RewardItemUI::BoxAnimState::Unlocked
                          : claimed ? RewardItemUI::BoxAnimState::Claimed
                                    : RewardItemUI::BoxAnimState::Locked);
  }
  const std::string id = first && first->Info ? std::string(first->Info->Id()) : std::string();
  // The new art's ticket has a ground of its own.
  ObjectBack()->SetActive(!IsNewArt() || id != StrConstants::ResourcesId::WeeklyClashTicket);
  // Rewards whose id begins with 4 stay still even when they can be claimed.
  Rock(canClaim && !id.starts_with('4'));
}

void SeasonPassRewardItem::Rock(bool rocks) {
  constexpr float kDegrees = 5, kSeconds = 0.5f;
  engine::SceneObject* cell = ObjectNewRewardItemUI1();
  // Show runs again at each refresh; a cell that already rocks keeps its swing instead of jumping
  // back.
  if (rocks && rocking_.IsActive()) return;
  // The old tween has to end before the angle is set, or it would go on turning the cell. A cell
  // that must not rock ends upright.
  rocking_.Kill();
  cell->SetLocalEuler({0, 0, rocks ? -kDegrees : 0});
  if (!rocks) return;
  rocking_ = engine::TurnLocalTo(cell, {0, 0, kDegrees}, kSeconds);
  rocking_.SetEase(engine::Ease::InOutSine).SetLoops(-1, engine::TweenLoop::Yoyo);
}

void SeasonPassRewardItem::OnButtonExtendClaimBtn1Clicked() {
  SeasonPassRewardItemComponents::OnButtonExtendClaimBtn1Clicked();
  // The cell may stand for another level before the claim is over.
  const std::string track = iapId;
  const int level = itemLevel;
  Once([&] {
    GameModule::FundManager::Instance().ClaimFundRewards(DataModule::FundType::SeasonPass, track, level,
                                                         ObjectClaimBtn1());
  });
}

}  // namespace UIModule
