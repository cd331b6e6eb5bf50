/*
 * Shows one artifact and lets the player level it, equip it or go on to its stars. Two sets of
 * rules share the panel: HasNewRules decides whether stars and traits appear and where prices and
 * limits come from. Drawing, levelling and equipping first swap the held record for the live one
 * through TryRebindUserData. A change elsewhere arrives as RefreshNewArtifactViewUI and redraws
 * the panel while it is showing.
 */
#include "game/ui/artifacts/ArtifactDetailsPanel.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/records/UserPropData.h"
#include "game/ui/artifacts/ArtifactStarLevelUI.h"
#include "game/ui/artifacts/ForgingDetailsItem.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArtifactDetailsPanel);

namespace UIModule {

using GameModule::PropBase;
using GameModule::PropDesHint;
using GameModule::PropManager;

void ArtifactDetailsPanel::OnCreated() {
  SetTweenRoot(ObjectContent());
  EventManager::Instance().StartListening(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI, this,
                                          &ArtifactDetailsPanel::EventUpdateUI);
}

engine::Task<> ArtifactDetailsPanel::Show(PanelArgs args) {
  co_await ArtifactDetailsPanelComponents::Show(args);
  userData = ArtifactLook::FromArgs(args);
  UpdateView();
}

void ArtifactDetailsPanel::EventUpdateUI() {
  if (IsShowing()) UpdateView();
}

// Overwrites userData even when nothing is found. After false it is null, so callers must return
// before they use it.
bool ArtifactDetailsPanel::TryRebindUserData() {
  userData = ArtifactLook::Live(userData);
  return userData != nullptr;
}

void ArtifactDetailsPanel::UpdateView() {
  if (!TryRebindUserData()) return;
  const bool newRules = PropBase::HasNewRules(), owned = userData->IsUnlock();
  // The old rules keep the shown level within 1 and the maximum: with a maximum of 10, level 0 is
  // shown as 1 and level 12 as 10. MaxLevel must be at least 1 for the clamp to be valid.
  const int level = newRules ? userData->level : std::clamp(userData->level, 1, userData->MaxLevel());
  ArtifactLook::ShowPicture(ImageArtifactIcon(), SkeletalArtifactGlowAnim(), *userData);
  ArtifactLook::ShowName(LabelArtifactName(), *userData);
  LabelArtifactLevel()->SetText(engine::Format("Lv.{0}", level));
  LabelArtifactIntroduce()->SetText(
      PropManager::Instance().GetPropDes(userData->GetInfo(), level, userData->startLevel,
                                         userData->IsMaxLevel() ? PropDesHint::None : PropDesHint::Level));
  // An artifact not yet owned shows the lock and neither button. An owned one can be equipped
  // unless it already is, and upgraded until its highest level.
  ObjectPanelLock()->SetActive(!owned);
  ObjectEquip()->SetActive(owned && !userData->isEquip);
  ObjectUpgrade()->SetActive(owned && !userData->IsMaxLevel());
  // Stars and traits.
  ObjectArtifactStarLevelUI()->SetActive(newRules);
  ObjectForgingList()->SetActive(newRules);
  ObjectStarUpgrade()->SetActive(newRules && owned);
  // The same bar counts towards the next star under the new rules and towards the next level under
  // the old ones, so limit and need must be taken from the same set.
  const bool isMost = newRules ? userData->IsMaxStar() : userData->IsMaxLevel();
  const int need = newRules ? userData->GetStarUpgradeCost() : PropManager::LegacyPrice(*userData).copies;
  if (isMost) {
    ArtifactLook::ShowMost(ImageProgress(), LabelProgressText());
  } else {
    ArtifactLook::ShowShare(ImageProgress(), LabelProgressText(), userData->Count(), need, false);
  }
  if (newRules) {
    const bool showNextTier = userData->IsUpgradeStar();
    ObjectArtifactStarLevelUI()->Get<ArtifactStarLevelUI>()->SetStarLevel(userData->startLevel, showNextTier);
    ObjectStarUpgradeRedDot_UI()->SetActive(showNextTier);
    RefreshForgingList();
  }
  RefreshUpgrade();
}

void ArtifactDetailsPanel::RefreshForgingList() {
  engine::SceneObject* const rows[] = {ObjectForgingDetailsItem1(), ObjectForgingDetailsItem2(),
                                       ObjectForgingDetailsItem3()};
  // TraitUnlockLevels must have an entry for each row. With one trait in traitList, the first row
  // gets it and the other two an empty id, along with the level that unlocks them.
  for (std::size_t i = 0; i < std::size(rows); ++i) {
    const int unlockLevel = PropManager::TraitUnlockLevels[i];
    rows[i]->Get<ForgingDetailsItem>()->Init(userData, i < userData->traitList.size() ? userData->traitList[i] : "",
                                             unlockLevel, unlockLevel == _pendingTraitUnlockLevel);
  }
}

void ArtifactDetailsPanel::RefreshUpgrade() {
  const bool newRules = PropBase::HasNewRules();
  const int price = newRules ? userData->GetUpgradeCrystalCost() : PropManager::LegacyPrice(*userData).crystals;
  // Settles the text's colour, its outline and the arrow together, so the three cannot disagree.
  const bool ready = newRules ? userData->IsUpgrade() : PropManager::CanLegacyUpgrade(*userData);
  LabelConsumeText()->SetText(
      ToolModule::StringTool::ToRichTextSprite(std::to_string(price), StrConstants::ResourcesId::Crystal));
  LabelConsumeText()->SetColour(ready ? engine::Colour{1, 1, 1} : engine::Colour{1, 0, 0});
  // Red would drown in a dark outline.
  LabelConsumeText()->SetOutlineColour(engine::Colour::Rgb(ready ? 0x2a1c40 : 0xfff3da));
  ObjectUpgradearrow()->SetActive(ready);
}

void ArtifactDetailsPanel::OnButtonExtendUpgradeClicked() {
  ArtifactDetailsPanelComponents::OnButtonExtendUpgradeClicked();
  if (!TryRebindUserData()) return;
  PropManager& props = PropManager::Instance();
  const bool newRules = PropBase::HasNewRules();
  // The view is drawn anew while the call still runs.
  if (std::ranges::count(PropManager::TraitUnlockLevels, userData->level + 1)) {
    // If 10 is among the unlock levels, going from 9 to 10 stores 10 here, and RefreshForgingList
    // singles out the row with that level.
    _pendingTraitUnlockLevel = userData->level + 1;
  }
  const bool done = newRules ? props.ArtifactUpgrade(*userData) : props.LegacyUpgrade(*userData);
  // Cleared whether or not the upgrade went through, so that later redraws do not single out the
  // row again.
  _pendingTraitUnlockLevel = -1;
  if (!done) return;
  ArtifactLook::ShowUpgradeEffect(ImageArtifactIcon(), userData->GetRareLevel());
  if (!newRules) GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::UpgradeCard);
}

void ArtifactDetailsPanel::OnButtonExtendEquipClicked() {
  ArtifactDetailsPanelComponents::OnButtonExtendEquipClicked();
  if (!TryRebindUserData()) return;
  // Hidden before the artifact changes, since EventUpdateUI redraws only a panel that is showing.
  Hide();
  PropManager::Instance().EquipArtifact(*userData);
}

void ArtifactDetailsPanel::OnButtonExtendStarUpgradeClicked() {
  ArtifactDetailsPanelComponents::OnButtonExtendStarUpgradeClicked();
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ArtifactStarUpPanel, PanelPaths::NewArtifactStarUpPanel), {userData})
      .Forget();
}

}  // namespace UIModule
