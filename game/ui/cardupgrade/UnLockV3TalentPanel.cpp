/*
 * Shows one entry that a card can learn and lets the player pay for it. Show stores the arguments
 * and closes the panel if there is no entry; otherwise RefreshUI reads the card's progress again,
 * sets up the button and fills in texts and pictures. A tap goes through Unlock, which checks
 * level, stones and order before it asks the progress service. Success hides the panel, while a
 * refusal gives a tip and refreshes the flags and the button. The flags are shared by these steps,
 * so they must be refreshed before the button is drawn.
 */
#include "game/ui/cardupgrade/UnLockV3TalentPanel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/core/constants/ConfigIds.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/cardupgrade/RestingButton.h"
#include "game/ui/cardupgrade/TalentV3View.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, UnLockV3TalentPanel);

namespace UIModule {

using Codes = GameModule::TalentV3ProgressErrorCodes;

namespace {

constexpr engine::Colour kWhite{1, 1, 1, 1}, kRed{1, 0, 0, 1};

auto ContextOf(const std::shared_ptr<DataModule::UserHeroCardData>& card) {
  auto* progress = GameModule::CardTalentV3Manager::Instance().ProgressService();
  // None without a card or a progress service, so callers have to test the result before they use
  // it.
  return card && progress ? progress->TryGetCardContext(card->id) : std::nullopt;
}

}  // namespace

engine::Task<> UnLockV3TalentPanel::Show(PanelArgs args) {
  co_await UnLockV3TalentPanelComponents::Show(args);
  _unlockEntryConfig = args.Has<const Entry*>(0) ? args.Get<const Entry*>(0) : nullptr;
  _cardData = args.Get<std::shared_ptr<DataModule::UserHeroCardData>>(1);
  _isUnlocked = args.Get<bool>(2);
  _canUnlock = args.Get<bool>(3);
  // The other methods use the entry without a test, so the panel must not go on without one.
  if (!_unlockEntryConfig) {
    UIFramework::CloseAtOnce(*this);
    co_return;
  }
  RefreshUI();
}

void UnLockV3TalentPanel::RefreshUI() {
  // This must come first, because the button's state depends on _isUnlocked.
  RefreshContextFlags();
  RefreshUnlockButtonState();
  const TalentV3View view(*_unlockEntryConfig);
  LabelTxtTalentName()->SetText(view.Name());
  LabelTxtTalentDes()->SetText(view.Description());
  ObjectImgLevel()->SetActive(!view.LevelPath().empty());
  ShowPicture(ImageImgLevel(), view.LevelPath()).Forget();
  ShowPicture(ImageImgTalentIcon(), view.IconPath()).Forget();
}

void UnLockV3TalentPanel::RefreshContextFlags() {
  const auto context = ContextOf(_cardData);
  // Without a context the flags handed to Show stay in force.
  if (!context) return;
  const auto& unlocked = context->progressData->unlockedEntryIds;
  _isUnlocked = std::ranges::find(unlocked, _unlockEntryConfig->entryId) != unlocked.end();
  _canUnlock =
      context->nextUnlockEntry == _unlockEntryConfig && context->cardLevel >= _unlockEntryConfig->unlockCardLevel;
}

void UnLockV3TalentPanel::RefreshUnlockButtonState() {
  ObjectBtnUnLock()->SetActive(!_isUnlocked);
  const Entry& entry = *_unlockEntryConfig;
  _usesAbilityStone = engine::EqualIgnoringCase(entry.costType, GameModule::TalentV3CostTypes::AbilityStone);
  _isLevelReached = _cardData && _cardData->level >= entry.unlockCardLevel;
  // An entry with another kind of cost always passes this test, so a lack of stones can't turn its
  // price red.
  _hasEnoughAbilityStone =
      !_usesAbilityStone || !(GameModule::UserResourcesManager::Instance().AbilityStone() < entry.costValue);
  ObjectImgAbilitiStone()->SetActive(_usesAbilityStone);
  // Only the level decides whether the button reacts. With too few stones it can still be tapped,
  // and Unlock then leads to where they are bought.
  ButtonExtendBtnUnLock()->SetInteractable(_isLevelReached);
  SetRest(*ButtonExtendBtnUnLock(), *LabelTxtUnLockNum(), !_isLevelReached);
  LabelTxtUnLockNum()->SetText(std::to_string(entry.costValue));
  // Red means that the level or the stones fall short, white that neither does.
  LabelTxtUnLockNum()->SetColour(_isLevelReached && _hasEnoughAbilityStone ? kWhite : kRed);
}

void UnLockV3TalentPanel::OnButtonExtendBtnUnLockClicked() {
  UnLockV3TalentPanelComponents::OnButtonExtendBtnUnLockClicked();
  if (!_unlockEntryConfig) return;
  if (_isUnlocked) return Hide();
  if (GameModule::TalentSystemRouter::Decided().IsBattleOverhaulV1() && _cardData) Unlock();
}

void UnLockV3TalentPanel::Unlock() {
  const auto context = ContextOf(_cardData);
  // The order of the checks decides what the player is told: a card of too low a level gets the
  // tip about the level, even if stones are lacking too.
  if (!_isLevelReached || !context) return TellLevel();
  if (!_hasEnoughAbilityStone) {
    // The panel closes before the jump, so that it isn't left lying over the screen where stones
    // are bought.
    UIFramework::CloseAtOnce(*this);
    return EventManager::Instance().TriggerEvent(Events::JumpToPrimaryResBuy,
                                                 std::string(StrConstants::ResourcesId::AbilityStone));
  }
  // Entries are learnt in sequence, so one further along has to wait for those before it.
  if (context->nextUnlockEntry != _unlockEntryConfig) return HandleUnlockError(Codes::NextUnlockEntryNotFound);
  const auto answer = GameModule::CardTalentV3Manager::Instance().ProgressService()->TryUnlockNext(*context);
  if (answer) {
    // Lets the counter of stones follow the stock again.
    EventManager::Instance().TriggerEvent(Events::RuneStoneNoUpdateUI, true);
    RefreshContextFlags();
    return Hide();
  }
  HandleUnlockError(answer.errorCode);
  // The refusal may mean that the flags were out of date, so they are read again before the button
  // is redrawn.
  RefreshContextFlags();
  RefreshUnlockButtonState();
}

void UnLockV3TalentPanel::HandleUnlockError(std::string_view errorCode) {
  // Codes other than these three give the player no message.
  if (errorCode == Codes::AbilityStoneNotEnough) {
    TipManager::ShowTip(GetLocalization("AbilitySystem2_NotEnoughStone"));
  } else if (errorCode == Codes::CardLevelNotEnough) {
    TellLevel();
  } else if (errorCode == Codes::NextUnlockEntryNotFound) {
    TipManager::ShowTip(GetLocalization("UpgradeCardPanel_NewTalent_UnLockFront"));
  }
}

void UnLockV3TalentPanel::TellLevel() {
  TipManager::ShowTip(GetLocalization("AbilitySystem2_UpgradeLevelToUpgrade", _unlockEntryConfig->unlockCardLevel));
}

}  // namespace UIModule
