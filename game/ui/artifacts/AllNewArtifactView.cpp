/*
 * Shows the equipped artifact above a scrolling list of all artifacts and opens the panels for
 * details, stars and summoning. Show fills both halves at once; later changes only set isOld_, and
 * the next tick redraws. The upper half is refreshed before the list, because the list marks the
 * selected item by _equipUserPropData and takes its switch animation from _playEquipSwitchAnim.
 */
#include "game/ui/artifacts/AllNewArtifactView.h"

#include "engine/base/Format.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/records/UserPropData.h"
#include "game/ui/artifacts/ArtifactLoopItem.h"
#include "game/ui/artifacts/ArtifactStarLevelUI.h"
#include "game/ui/artifacts/ForgelItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, AllNewArtifactView);

namespace UIModule {

using GameModule::PropManager;

void AllNewArtifactView::OnCreated() {
  EventManager& events = EventManager::Instance();
  // Only marks the view as old, so several events before one tick cost a single redraw.
  events.StartListening(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI, this, [this] { isOld_ = true; });
  events.StartListening(Events::ArtifactResourceReturn, this, [this] {
    if (IsShowing()) ArtifactLook::ShowRefund();
  });
}

engine::Task<> AllNewArtifactView::Show(PanelArgs args) {
  // Both halves are filled before the base class shows the panel; the news waits until that is
  // done.
  RefreshEquipArtifact();
  RefreshArtifactList(true);
  co_await AllNewArtifactViewComponents::Show(args);
  ArtifactLook::TellNews();
}

void AllNewArtifactView::Hide() {
  EventManager::Instance().TriggerEvent(Events::SwitchCrystalUIActive, false);
  AllNewArtifactViewComponents::Hide();
}

void AllNewArtifactView::OnTick() {
  if (!isOld_) return;
  RefreshEquipArtifact();
  RefreshArtifactList(false);
}

void AllNewArtifactView::RefreshEquipArtifact() {
  _equipUserPropData = ArtifactLook::Equipped();
  if (!_equipUserPropData) return;
  const auto& artifact = *_equipUserPropData;
  // No animation at the first fill, when the last id is still empty. After "A", a refresh with "A"
  // gives none either, and one with "B" does.
  _playEquipSwitchAnim = !_lastEquipPropId.empty() && _lastEquipPropId != artifact.infoId;
  _lastEquipPropId = artifact.infoId;
  const bool next = artifact.IsUpgradeStar();
  ArtifactLook::ShowPicture(ImageArtifactICon(), SkeletalArtifactIQualitySkeletonGraphic(), artifact);
  ArtifactLook::ShowName(LabelArtifactName(), artifact);
  LabelArtifactLevel()->SetText(engine::Format("Lv.{0}", artifact.level));
  LabelArtifactSkillDes()->SetText(
      PropManager::Instance().GetPropDes(artifact.GetInfo(), artifact.level, artifact.startLevel));
  ObjectArtifactStarLevelUI()->Get<ArtifactStarLevelUI>()->SetStarLevel(artifact.startLevel, next);
  ObjectEquipRedDot()->SetActive(next);
  ForgelItem::FillList(ObjectForgeList(), _equipUserPropData);
}

void AllNewArtifactView::RefreshArtifactList(bool resetScrollPosition) {
  isOld_ = false;
  _artifactDataList = ArtifactLook::InOrder(false);
  // The callback reads _artifactDataList by index whenever an item is made, so the vector must
  // keep the size that is passed here until the next fill.
  ArtifactLook::FillList(LoopListScrollView(), _artifactDataList.size(), [this](int index) {
    const ArtifactLook::Artifact& artifact = _artifactDataList[static_cast<std::size_t>(index)];
    const bool isSelected = artifact == _equipUserPropData;
    engine::SceneObject* item = LoopListScrollView()->New("NewArtifactItem");
    item->Get<ArtifactLoopItem>()->InitItem(artifact, isSelected, isSelected && _playEquipSwitchAnim);
    item->SetName(engine::Format("NewArtifactItem{0}", index));
    return item;
  });
  // Used up by this fill: items made later, until another switch, appear without the animation.
  _playEquipSwitchAnim = false;
  // Show goes back to the top; a redraw from OnTick leaves the player's place in the list.
  if (resetScrollPosition) LoopListScrollView()->JumpTo(0, ArtifactLook::kListTop);
}

void AllNewArtifactView::OnButtonExtendArtifactIConClicked() {
  AllNewArtifactViewComponents::OnButtonExtendArtifactIConClicked();
  if (_equipUserPropData)
    UIManager::Instance().ShowPanel(PanelPaths::ArtifactDetailsPanel, {_equipUserPropData}).Forget();
}

void AllNewArtifactView::OnButtonExtendStarupgradeButtonClicked() {
  AllNewArtifactViewComponents::OnButtonExtendStarupgradeButtonClicked();
  UIManager::Instance().ShowPanel(PanelPaths::ArtifactStarUpPanel, {_equipUserPropData}).Forget();
}

void AllNewArtifactView::OnButtonExtendSummonBtnClicked() {
  AllNewArtifactViewComponents::OnButtonExtendSummonBtnClicked();
  PropManager::Instance().ShowSummonPanel().Forget();
}

}  // namespace UIModule
