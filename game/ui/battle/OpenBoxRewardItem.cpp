/*
 * Shows one reward in the cell that fits the art in use. Init fills that cell and shrinks it to
 * nothing, and then either ShowRewardAnime or ShowReward brings it to the same full size.
 */
#include "game/ui/battle/OpenBoxRewardItem.h"

#include "engine/tween/SceneTweens.h"
#include "game/data/tables/Enums.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, OpenBoxRewardItem);

namespace UIModule {

namespace {

constexpr float kFull = 1.4f;

}  // namespace

void OpenBoxRewardItem::Init(std::shared_ptr<const GameModule::RewardConfigSingle> reward) {
  // Read before the reward is moved away below. One without info counts as rarity 0.
  rare_ = reward->Info ? reward->Info->RareLevel() : 0;
  cell_ = IsNewArt() ? ObjectNewRewardItemUI() : ObjectRewardItemUI();
  cell_->SetActive(true);
  auto* cell = cell_->Get<RewardItemUI>();
  cell->showPropName = true;
  cell->UpdateInfo(std::move(reward));
  // Only the inner cell shrinks here. The panel scales the whole item, so both scales must be up
  // before the reward is seen.
  cell_->SetLocalScale(0);
}

void OpenBoxRewardItem::ShowRewardAnime() {
  constexpr float kGrow = 0.4f, kFlash = 5, kFade = 0.5f;
  // OutBack swings a little beyond 1.4 before it settles there.
  engine::ScaleTo(cell_, kFull, kGrow).SetEase(engine::Ease::OutBack);
  engine::Image* flash = ImageGlowTrailUI();
  flash->SetColour(GameModule::RareLevelManager::Instance().GetRareColor(static_cast<DataModule::RareLevel>(rare_)));
  engine::ScaleTo(&flash->Object(), kFlash, kFade);
  engine::Tween::Value(
      1, 0, kFade, [flash](float alpha) { flash->SetAlpha(alpha); }, flash);
}

void OpenBoxRewardItem::ShowReward() {
  // Nothing fades the glow on this path, so it is switched off.
  ObjectGlowTrailUI()->SetActive(false);
  cell_->SetLocalScale(kFull);
}

}  // namespace UIModule
