#pragma once

#include "game/meta/cards/TalentV3ConfigEntries.h"
#include "game/ui/bindings/CardPanel_NewUI_TalentItemComponents.h"

namespace UIModule {

// Something that a card learns, on its page. What costs nothing is learnt by a tap; for all else a popup opens.
class CardPanel_NewUI_TalentItem : public CardPanel_NewUI_TalentItemComponents {
 public:
  using Entry = GameModule::TalentV3CardUnlockEntryConfig;

  // An opponent's only shows itself. A lock that is gone since the last call springs open.
  void Init(const Entry* unlockEntryConfig, bool isUnlocked, bool canUnlock, bool isEnemyView);
  void SetRedDotVisible(bool visible);
  void SetInteractable(bool interactable);

  void OnNewUI_TalentItemClicked() override;

 private:
  bool TryAutoUnlockFreeTalent();
  void OpenTalentDetailPanel();
  void ShowLock(bool opens);
  void ShowGround();

  // Rows stay for the whole run.
  const Entry* _unlockEntryConfig = nullptr;
  bool _isUnlocked = false, _canUnlock = false, _isEnemyView = false, _isClickable = true, _isLevelReached = false;
  // Learnt by a tap on this cell: its lock opens when the entry is shown next.
  std::string _pendingUnlockAnimEntryId;
};

}  // namespace UIModule
