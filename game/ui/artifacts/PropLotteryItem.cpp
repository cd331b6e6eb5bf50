/*
 * Shows one reward of a summon and holds epic and legendary artifacts back until their light has
 * played. UpdateInfo sets the two flags and hides the cell for such a prize. PlayEffect then runs
 * action1, whose callback brings the cell out through ShowPrize and leaves action2 looping.
 * ForceShow goes straight to that last state.
 */
#include "game/ui/artifacts/PropLotteryItem.h"

#include "engine/tween/Tween.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, PropLotteryItem);

namespace UIModule {

void PropLotteryItem::UpdateInfo(const Entry& reward, int count) {
  using DataModule::RareLevel;
  RewardItemUI& cell = *RewardItemUINewRewardItemUI();
  cell.showPropDetails = false;
  cell.UpdateInfo(
      std::make_shared<GameModule::RewardConfigSingle>(reward->Info, std::to_string(count), reward->MoreArgs));
  cell.SetIsShowCount(count > 1);
  // Only artifacts are looked up. For other rewards this is null, both flags become false and the
  // cell is visible from the start.
  const auto artifact = reward->Info && reward->Info->Type() == DataModule::GlobalAssetsType::Artifact
                            ? GameModule::PropManager::Instance().GetPropData(reward->Info->Id())
                            : nullptr;
  epic = artifact && artifact->GetRareLevel() == RareLevel::SSR;
  legend = artifact && artifact->GetRareLevel() == RareLevel::SSSR;
  cell.Object().SetActive(!IsSpecial());
  ObjectEffectRoot()->SetActive(false);
  ObjectSparkleAreaYellow()->SetActive(false);
  if (!IsSpecial()) return;
  SkeletalEffectRoot()->SetKey(legend ? "Spine/Artifact/SummonEffect_gold_SkeletonData.asset"
                                      : "Spine/Artifact/SummonEffect_violet_SkeletonData.asset");
}

void PropLotteryItem::PlayEffect() {
  ObjectEffectRoot()->SetActive(true);
  // The sound belongs to this callback and not to ShowPrize, which ForceShow also uses and which
  // has to stay silent.
  SkeletalEffectRoot()->Play(0, "action1", false, [this] {
    using StrConstants::AudioClipPath;
    GameModule::AudioManager::Instance().PlaySFX(legend ? AudioClipPath::GetLegendaryCard : AudioClipPath::GetEpicCard);
    ShowPrize();
  });
}

void PropLotteryItem::ShowPrize() {
  ObjectNewRewardItemUI()->SetActive(true);
  if (!IsSpecial()) return;
  ObjectEffectRoot()->SetActive(true);
  SkeletalEffectRoot()->Play(0, "action2", true);
  ObjectSparkleAreaYellow()->SetActive(legend);
}

void PropLotteryItem::ForceShow() {
  // The panel's pop may still be waiting for its delay; left alive, it would scale the cell again
  // and start the light anew.
  engine::Tween::KillTarget(&Object());
  Object().SetLocalScale(1);
  ShowPrize();
}

}  // namespace UIModule
