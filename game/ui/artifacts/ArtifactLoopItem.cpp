/*
 * Paints one cell of the artifact list from the player's record and lets an arrow hop on it while
 * an upgrade is within reach. InitItem stores the record and sets each part for both outcomes,
 * owned or locked, selected or not, so a cell that is used again keeps no look of its former
 * artifact. PropBase::HasNewRules decides whether stars or the older price make up the progress.
 * The tap handler passes on the stored record, so InitItem has to come first.
 */
#include "game/ui/artifacts/ArtifactLoopItem.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/artifacts/ArtifactStarLevelUI.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/UIEffectTools.h"

PANEL_CLASS(UIModule, ArtifactLoopItem);

namespace UIModule {

using GameModule::PropBase;
using GameModule::PropManager;
using ToolModule::UIEffectTools;

// The record must not be null: it is read at once, and by the helpers called from here as well.
void ArtifactLoopItem::InitItem(Artifact data, bool isSelected, bool playSwitchAnim) {
  userData = std::move(data);
  const bool owned = userData->IsUnlock(), newRules = PropBase::HasNewRules();
  RefreshPitchOnState(isSelected, playSwitchAnim);
  ShowPicture(ImageArtifactIcon(), userData->GetInfo().iconPath).Forget();
  RefreshQualitySprites();
  // The old art tells nothing of what is still missing.
  ObjectUnLock()->SetActive(owned || IsNewArt());
  ObjectNumberLevel()->SetActive(owned);
  ObjectLock()->SetActive(!owned);
  RefreshLockedGrayEffect(!owned);
  RefreshUpgradeProgress();
  ObjectArtifactStarLevelUI()->SetActive(newRules);
  // The cell shows the stars without a pulsing next slot; the arrow is what points to an upgrade
  // here.
  if (newRules) ObjectArtifactStarLevelUI()->Get<ArtifactStarLevelUI>()->SetStarLevel(userData->startLevel, false);
  // By the older rules higher ones count as the highest.
  LabelLevelText()->SetText(engine::Format("Lv.{0}", std::min(userData->level, userData->MaxLevel())));
}

void ArtifactLoopItem::RefreshPitchOnState(bool isSelected, bool playSwitchAnim) {
  constexpr float kLarger = 1.2f, kSmall = 0.5f, kPop = 0.8f, kBesideMark = 64;
  // A pop that is still running would go on writing the scale set below, so it is ended first.
  _pitchOnTween.Kill();
  ObjectQualityBg()->SetLocalScale(isSelected ? kLarger : 1);
  // Comes after the new scale, since the button's click effect works from a base size that would
  // otherwise be the former one.
  ButtonExtendQualityBg()->RefreshClickScaleBase();
  ObjectQualityIcon()->SetRectPosition({isSelected ? kBesideMark : 0, ObjectQualityIcon()->RectPosition().y});
  ObjectPitchOn()->SetActive(isSelected);
  // A pop killed halfway leaves the mark at some size between, so it is put back to 1 even when no
  // new pop follows.
  ObjectPitchOn()->SetLocalScale(1);
  if (!isSelected || !playSwitchAnim) return;
  ObjectPitchOn()->SetLocalScale(kSmall);
  _pitchOnTween = engine::ScaleTo(ObjectPitchOn(), 1, kPop).SetEase(engine::Ease::OutBack);
}

void ArtifactLoopItem::RefreshLockedGrayEffect(bool isLocked) {
  // The frame keeps a little colour while the picture loses all of it. Unlocked cells are set to 0
  // explicitly, which clears the grey from a cell used before for a locked artifact.
  constexpr float kFrame = 0.8f, kPicture = 1;
  UIEffectTools::SetGrayState(ObjectQualityBg(), isLocked ? kFrame : 0);
  UIEffectTools::SetGrayState(ObjectQualityIcon(), isLocked ? kFrame : 0);
  UIEffectTools::SetGrayState(ObjectArtifactIcon(), isLocked ? kPicture : 0);
}

void ArtifactLoopItem::RefreshQualitySprites() {
  const auto rareLevel = userData->GetRareLevel();
  // Rarities count from 0 and the pictures from 1, so rarity 2 takes quality 3. Anything above
  // SSSR falls back to quality 1.
  const int quality = rareLevel > DataModule::RareLevel::SSSR ? 1 : static_cast<int>(rareLevel) + 1;
  ShowPicture(ImageQualityBg(), PathInArt(DataModule::IGlobalAssetsInfo::CardFrame(quality - 1),
                                          ArtifactLook::QualityPath("ArtifactBg_Quality_", quality)))
      .Forget();
  ShowPicture(ImageQualityIcon(), ArtifactLook::QualityPath("Common_Quality_", quality)).Forget();
  // The quality appears twice in this name: for 3 it ends in "ArtifactBg3_Quality_3.png".
  ShowPicture(ImageQualityBottom(),
              ArtifactLook::QualityPath(engine::Format("ArtifactBg{0}_Quality_", quality), quality))
      .Forget();
}

void ArtifactLoopItem::RefreshUpgradeProgress() {
  const bool newRules = PropBase::HasNewRules();
  // Price and verdict must come from the same rules, or the bar's numbers and its colour would
  // contradict each other.
  const int need = newRules ? userData->GetStarUpgradeCost() : PropManager::LegacyPrice(*userData).copies;
  const bool enough = newRules ? userData->IsUpgradeStar() : PropManager::CanLegacyUpgrade(*userData);
  ArtifactLook::ShowShare(ImageImgProcess(), LabelTxtCardCount(), userData->Count(), need, enough);
  // Has to follow ShowShare, which sets the fill itself and leaves it at 0 when nothing is needed.
  // By the older rules an artifact with no further price shows a full bar instead.
  if (!newRules && (userData->IsMaxLevel() || need < 1)) ImageImgProcess()->SetFill(1);
  // A locked artifact never gets the arrow, however many copies there are. By the new rules a
  // possible level is reason enough, even without copies for a star.
  if (userData->IsUnlock() && (enough || (newRules && userData->IsUpgrade()))) {
    StartUpgradePrompt();
  } else {
    StopUpgradePrompt();
  }
}

void ArtifactLoopItem::StartUpgradePrompt() {
  constexpr float kHop = 0.2f, kHeight = 10, kPause = 1;
  // Ending a running hop first puts the arrow back at its resting height through OnKill. Were the
  // height read below in the middle of a hop, the arrow would climb a little with each refresh.
  StopUpgradePrompt();
  engine::SceneObject* arrow = ObjectUpgradePrompt();
  arrow->SetActive(true);
  const float rest = arrow->RectPosition().y;
  // One round takes 0.2 up, 0.2 down and a pause of 1, so 1.4 in all, and repeats until it is
  // killed.
  _upgradePromptTween = engine::Sequence::Make(this)
                            .Append(engine::MoveRectYTo(arrow, rest + kHeight, kHop))
                            .Append(engine::MoveRectYTo(arrow, rest, kHop))
                            .AppendInterval(kPause);
  // The arrow is held by a Ref and checked, because the kill may come when the object is already
  // gone.
  _upgradePromptTween.SetLoops(-1).OnKill([arrow = engine::Ref<engine::SceneObject>(arrow), rest] {
    if (arrow) arrow->SetRectPosition({arrow->RectPosition().x, rest});
  });
}

void ArtifactLoopItem::StopUpgradePrompt() {
  _upgradePromptTween.Kill();
  ObjectUpgradePrompt()->SetActive(false);
}

// Only the second of the two paths depends on the rules in force; the first is the same under
// both.
void ArtifactLoopItem::OnButtonExtendQualityBgClicked() {
  ArtifactLoopItemComponents::OnButtonExtendQualityBgClicked();
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ArtifactDetailsPanel, PropBase::HasNewRules()
                                                                 ? PanelPaths::NewArtifactDetailsPanel
                                                                 : PanelPaths::NewLegacyArtifactDetailsPanel),
                 {userData})
      .Forget();
}

}  // namespace UIModule
