/*
 * Shows how far one artifact is from its next star and spends copies to get it. RefreshView
 * fetches the record anew and paints the view from it; it runs when the panel opens, on the
 * refresh event and after the flash. While starAnim_ is busy, taps and refresh events are passed
 * over, and RefreshAfterFlash makes up for what was missed.
 */
#include "game/ui/artifacts/ArtifactStarUpPanel.h"

#include <algorithm>

#include "game/battle/artifacts/PropManager.h"
#include "game/data/records/UserPropData.h"
#include "game/ui/artifacts/ArtifactStarLevelUI.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArtifactStarUpPanel);

namespace UIModule {

using GameModule::PropDesHint;
using GameModule::PropManager;

void ArtifactStarUpPanel::OnCreated() {
  SetTweenRoot(ObjectBG());
  EventManager::Instance().StartListening(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI, this,
                                          &ArtifactStarUpPanel::EventUpdateUI);
}

engine::Task<> ArtifactStarUpPanel::Show(PanelArgs args) {
  co_await ArtifactStarUpPanelComponents::Show(args);
  _propData = ArtifactLook::FromArgs(args);
  RefreshView();
}

void ArtifactStarUpPanel::EventUpdateUI() {
  if (IsShowing() && !starAnim_.IsBusy()) RefreshView();
}

bool ArtifactStarUpPanel::TryRebindPropData() {
  // The record may have been replaced since the last look, so it is fetched before each use. This
  // ends in null only if the panel held none to begin with.
  _propData = ArtifactLook::Live(_propData);
  return _propData != nullptr;
}

std::string ArtifactStarUpPanel::BuildStarLevelText(int starLevel) {
  constexpr int kSlots = ArtifactStarLevelUI::SlotsPerStar;
  starLevel = std::max(starLevel, 0);
  // Level 13 gives 2 whole stars and 1 slot. The lower bound above keeps a negative level from
  // giving a negative remainder.
  return GetLocalization("ArtifactsModule_StarLevel", starLevel / kSlots, starLevel % kSlots);
}

void ArtifactStarUpPanel::RefreshView() {
  if (!TryRebindPropData()) return;
  const int stars = std::max(_propData->startLevel, 0);
  // The one answer from IsUpgradeStar drives the pulse, the bar's colour and the arrow, so these
  // three agree.
  const bool isMost = _propData->IsMaxStar(), showNextTier = _propData->IsUpgradeStar();
  ArtifactLook::ShowPicture(ImageIcon(), SkeletalQualityGlowAnim(), *_propData);
  ArtifactLook::ShowName(LabelArtifactName(), *_propData);
  LabelOldSkillText()->SetText(PropManager::Instance().GetPropDes(_propData->GetInfo(), _propData->level, stars,
                                                                  isMost ? PropDesHint::None : PropDesHint::Star));
  LabelLevel()->SetText(GetLocalization("ArtifactsModule_Lv", _propData->level));
  LabelStartLevel()->SetText(BuildStarLevelText(stars));
  ObjectArtifactStarLevelUI()->Get<ArtifactStarLevelUI>()->SetStarLevel(stars, showNextTier);
  ArtifactLook::ShowShare(ImageImgPropProgress(), LabelTxtPropProgress(), _propData->Count(),
                          _propData->GetStarUpgradeCost(), showNextTier);
  ObjectStarUp()->SetActive(!isMost);
  ObjectUpIcon()->SetActive(showNextTier);
}

void ArtifactStarUpPanel::OnButtonExtendStarUpClicked() {
  ArtifactStarUpPanelComponents::OnButtonExtendStarUpClicked();
  if (starAnim_.IsBusy() || !TryRebindPropData()) return;
  // Kept before the upgrade, which raises the level in the record; the flash needs the old one to
  // find its slot.
  const int oldLevel = _propData->startLevel;
  // The view shows the new star before the flash keeps it as it is.
  if (!PropManager::Instance().ArtifactUpgradeStar(*_propData)) return;
  ArtifactLook::ShowUpgradeEffect(ImageIcon(), _propData->GetRareLevel());
  // From here on EventUpdateUI holds back. A refresh in the middle of the flash could start the
  // pulse that the flash has just ended.
  starAnim_.Run([this, oldLevel] {
    return ObjectArtifactStarLevelUI()->Get<ArtifactStarLevelUI>()->PlayStarUpgradeAnim(oldLevel);
  });
  RefreshAfterFlash().Forget();
}

engine::Task<> ArtifactStarUpPanel::RefreshAfterFlash() {
  co_await engine::Until([this] { return !starAnim_.IsBusy(); });
  // The panel may have been closed during the wait. If it is still open, this repaint also brings
  // back the pulse for the next slot.
  if (IsShowing()) RefreshView();
}

}  // namespace UIModule
