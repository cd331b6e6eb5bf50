/*
 * Shows a feature's name, badge and lock on a button and decides what a tap does. IsUnlock asks
 * the custom check if there is one, else the feature entity. Nothing here watches a custom check,
 * so its owner must call RefreshLockState when the answer changes.
 */
#include "game/ui/framework/widgets/SubMetaSwitchBtn.h"

#include "engine/base/Text.h"
#include "game/meta/loop/FeatureUnlockEntity.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SubMetaSwitchBtn);

namespace UIModule {

using GameModule::FeatureUnlockEntity;

void SubMetaSwitchBtn::OnCreated() {
  FeatureUnlockEntity* feature = FeatureUnlockEntitySubMetaSwitchBtn();
  feature->RegisterFeatureStateChange(this, &SubMetaSwitchBtn::ShowLock);
  BadgeButtonSubMetaSwitchBtn()->UpdateBadgeName(feature->featureId);
  UpdateName();
}

void SubMetaSwitchBtn::UpdateName() {
  const std::string& feature = FeatureUnlockEntitySubMetaSwitchBtn()->featureId;
  // The feature's id is also the term for its name; a blank one leaves the label alone.
  if (!feature.empty()) LabelSubMetaName()->SetTerm(feature);
}

void SubMetaSwitchBtn::SetCustomUnlock(std::function<bool()> unlockCheck, std::function<std::string()> unlockTip) {
  customUnlockCheck = std::move(unlockCheck);
  customUnlockTip = std::move(unlockTip);
  // The lock follows the new rule at once. An empty check gives the decision back to the feature.
  RefreshLockState();
}

void SubMetaSwitchBtn::RefreshLockState() {
  ShowLock(IsUnlock());
}

bool SubMetaSwitchBtn::IsUnlock() const {
  return customUnlockCheck ? customUnlockCheck() : FeatureUnlockEntitySubMetaSwitchBtn()->IsUnlock();
}

void SubMetaSwitchBtn::ShowLock(bool isUnlock) {
  ObjectSubMetaLock()->SetActive(!isUnlock);
}

void SubMetaSwitchBtn::OnButtonExtendSubMetaSwitchBtnClicked() {
  SubMetaSwitchBtnComponents::OnButtonExtendSubMetaSwitchBtnClicked();
  // Asked anew on each tap, so the answer does not depend on when the lock was last drawn.
  if (IsUnlock()) return onButtonDown();
  const std::string tip = customUnlockTip ? customUnlockTip() : "";
  if (!engine::IsBlank(tip)) return TipManager::ShowTip(tip);
  GameModule::FeatureUnlockManager::Instance().ShowUnlockTip(FeatureUnlockEntitySubMetaSwitchBtn()->featureId);
}

}  // namespace UIModule
