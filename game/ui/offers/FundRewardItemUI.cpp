/*
 * Draws a single fund reward and translates its state into overlays, a red dot, the chest's
 * animation and a rocking motion. The inner cell depends on the art, while the overlays belong to
 * this item.
 */
#include "game/ui/offers/FundRewardItemUI.h"

#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/progress/RoadRewards.h"

PANEL_CLASS(UIModule, FundRewardItemUI);

namespace UIModule {

void FundRewardItemUI::UpdateInfo(std::shared_ptr<const GameModule::RewardConfigSingle> reward,
                                  RewardItemState rewardItemState) {
  using State = RewardItemState;
  // The kind has to be read here, since reward is moved away two lines below and is needed again
  // for the rocking.
  const bool isBox = reward->Info && reward->Info->Id().starts_with('4');
  RewardItemUI* cell = OfferParts::Either(RewardItemUIRewardItemUI(), RewardItemUINewRewardItemUI());
  cell->UpdateInfo(std::move(reward));
  // A chest looks locked in both Lock and CantClaim.
  cell->SetBoxAnimState(rewardItemState == State::CanClaim   ? RewardItemUI::BoxAnimState::Unlocked
                        : rewardItemState == State::HadClaim ? RewardItemUI::BoxAnimState::Claimed
                                                             : RewardItemUI::BoxAnimState::Locked);
  // The lock overlay is for Lock alone, so CantClaim shows none of the four markers set here.
  ObjectLockRect()->SetActive(rewardItemState == State::Lock);
  ObjectCanClaim()->SetActive(rewardItemState == State::CanClaim);
  ObjectRedDot_UI()->SetActive(rewardItemState == State::CanClaim);
  ObjectHadClaimRect()->SetActive(rewardItemState == State::HadClaim);
  // What can be taken rocks a little; a chest moves by itself.
  RoadRewards::Rock(&Object(), rewardItemState == State::CanClaim && !isBox);
}

}  // namespace UIModule
