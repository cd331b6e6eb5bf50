#pragma once

#include "game/data/records/UserHeroCardData.h"
#include "game/meta/cards/TalentV3ConfigEntries.h"
#include "game/ui/bindings/UnLockV3TalentPanelComponents.h"

namespace UIModule {

// Something that a card learns, with all that is told about it. Opened with the entry, the player's record of the card,
// whether it has learnt this, and whether it can now.
class UnLockV3TalentPanel : public UnLockV3TalentPanelComponents {
 public:
  using Entry = GameModule::TalentV3CardUnlockEntryConfig;

  void OnCreated() override { SetTweenRoot(ObjectImgBg()); }
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnUnLockClicked() override;

 private:
  void RefreshUI();
  void RefreshContextFlags();
  void RefreshUnlockButtonState();
  void Unlock();
  void HandleUnlockError(std::string_view errorCode);
  void TellLevel();

  // Rows stay for the whole run.
  const Entry* _unlockEntryConfig = nullptr;
  std::shared_ptr<DataModule::UserHeroCardData> _cardData;
  bool _isUnlocked = false, _canUnlock = false, _isLevelReached = false;
  bool _usesAbilityStone = false, _hasEnoughAbilityStone = false;
};

}  // namespace UIModule
