/*
 * Shows one entry that a card can learn and reacts to a tap on it. Init compares the new state
 * with that of the previous call to decide whether the lock springs open, then stores it and draws
 * the cell. A tap first tries to learn a free entry and otherwise opens the detail popup, both
 * working from the fields that Init stored.
 */
#include "game/ui/cardupgrade/CardPanel_NewUI_TalentItem.h"

#include "engine/base/Text.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/ui/cardupgrade/TalentV3View.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, CardPanel_NewUI_TalentItem);

namespace UIModule {

void CardPanel_NewUI_TalentItem::Init(const Entry* unlockEntryConfig, bool isUnlocked, bool canUnlock,
                                      bool isEnemyView) {
  Object().SetActive(unlockEntryConfig != nullptr);
  if (!unlockEntryConfig) return;
  const Entry& entry = *unlockEntryConfig;
  // Must be worked out before the fields below are overwritten, since it compares with the
  // previous call: the same entry, the player's own both times, locked then and unlocked now.
  const bool learntSince =
      isUnlocked && !isEnemyView && !_isEnemyView && _unlockEntryConfig == unlockEntryConfig && !_isUnlocked;
  // After a free unlock by tap _isUnlocked is already true, so the comparison above finds no
  // change; the remembered id makes the lock open all the same. It is cleared so that the next
  // Init doesn't replay it.
  const bool opens = learntSince || (!entry.entryId.empty() && entry.entryId == _pendingUnlockAnimEntryId);
  if (opens) _pendingUnlockAnimEntryId.clear();

  _unlockEntryConfig = unlockEntryConfig;
  _isUnlocked = isUnlocked;
  _canUnlock = canUnlock;
  _isEnemyView = isEnemyView;
  // For an opponent the card stays null, so _isLevelReached is false and the ground depends on
  // isUnlocked alone.
  const auto card = isEnemyView ? nullptr : GameModule::HeroCardManager::Instance().GetCardInfo(entry.cardId);
  _isLevelReached = card && entry.unlockCardLevel >= 1 && card->level >= entry.unlockCardLevel;

  const TalentV3View view(entry);
  LabelTxtDes()->SetText(view.ShortDescription());
  LabelTxtLevel()->SetText("Lv." + std::to_string(std::max(0, entry.unlockCardLevel)));
  ObjectImgLevel()->SetActive(!view.LevelPath().empty());
  ShowPicture(ImageImgLevel(), view.LevelPath()).Forget();
  ShowPicture(ImageImgIcon(), view.IconPath()).Forget();
  ShowLock(opens);
  // While the lock opens, the ground keeps its old picture; ShowLock's callback changes it at the
  // end.
  if (!opens) ShowGround();
}

void CardPanel_NewUI_TalentItem::ShowLock(bool opens) {
  ObjectImgLock()->SetActive(!opens && !_isUnlocked);
  ObjectLockAnim()->SetActive(opens || !_isUnlocked);
  engine::Skeletal& lock = *SkeletalLockAnim();
  if (!opens) return lock.Play(0, "daiji", false);
  // The callback reads _isUnlocked when the animation ends, not when it starts, so an Init in
  // between is taken into account.
  lock.Play(0, "JS", false, [this] {
    ObjectLockAnim()->SetActive(!_isUnlocked);
    ShowGround();
  });
}

void CardPanel_NewUI_TalentItem::ShowGround() {
  // A reached level is enough for the open ground, so an entry that is ready but not yet learnt
  // has it while its lock still shows.
  ImageCardPanel_NewUI_TalentItem()->SetPicture(_isUnlocked || _isLevelReached ? "sheet/talent"
                                                                               : "sheet/talent/locked");
}

void CardPanel_NewUI_TalentItem::SetRedDotVisible(bool visible) {
  ObjectRedDot_UI()->SetActive(visible);
}

void CardPanel_NewUI_TalentItem::SetInteractable(bool interactable) {
  // Kept in a field as well because the tap handlers check it themselves.
  _isClickable = interactable;
  ButtonExtendCardPanel_NewUI_TalentItem()->SetInteractable(interactable);
}

void CardPanel_NewUI_TalentItem::OnNewUI_TalentItemClicked() {
  CardPanel_NewUI_TalentItemComponents::OnNewUI_TalentItemClicked();
  if (!TryAutoUnlockFreeTalent()) OpenTalentDetailPanel();
}

bool CardPanel_NewUI_TalentItem::TryAutoUnlockFreeTalent() {
  if (!_isClickable || _isEnemyView || _isUnlocked || !_unlockEntryConfig || _unlockEntryConfig->costValue > 0)
    return false;
  const Entry& entry = *_unlockEntryConfig;
  auto* progress = GameModule::CardTalentV3Manager::Instance().ProgressService();
  const auto context = progress ? progress->TryGetCardContext(entry.cardId) : std::nullopt;
  // Entries are learnt in order: this must be the very row that the service names as next,
  // compared by address. TryUnlockNext stands last so that it runs only when the other checks have
  // passed.
  if (!context || context->nextUnlockEntry != &entry || context->cardLevel < entry.unlockCardLevel ||
      !progress->TryUnlockNext(*context))
    return false;
  // The card's page has shown it as learnt by now.
  _isUnlocked = true;
  _canUnlock = false;
  _pendingUnlockAnimEntryId = entry.entryId;
  SetRedDotVisible(false);
  EventManager::Instance().TriggerEvent(Events::RuneStoneNoUpdateUI, true);
  return true;
}

void CardPanel_NewUI_TalentItem::OpenTalentDetailPanel() {
  if (!_isClickable || !_unlockEntryConfig || !_unlockEntryConfig->talentInfo) return;
  const char* const popup =
      Here(StrConstants::NewPanelPaths::UnLockV3TalentPanel.c_str(), PanelPaths::UnLockV3TalentPanelOldUI.c_str());
  UIManager::Instance()
      .ShowPanel(popup,
                 {_unlockEntryConfig, GameModule::HeroCardManager::Instance().GetCardInfo(_unlockEntryConfig->cardId),
                  _isUnlocked, _canUnlock})
      .Forget();
}

}  // namespace UIModule
