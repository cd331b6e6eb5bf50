/*
 * Shows one chest with its contents and price, and offers the ways to open it that fit its state.
 * The buttons that start, pay or play a video go through Act, which lets one press through for
 * each showing and checks that the chest is still the one that was shown. OnTick keeps requireKey
 * up to date, and that is the amount the pay button charges.
 */
#include "game/ui/battle/OpenBoxPanel.h"

#include <algorithm>

#include "game/core/constants/ConfigIds.h"
#include "game/data/records/UserBoxData.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/battle/ChestContents.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/RewardedVideo.h"

PANEL_CLASS(UIModule, OpenBoxPanel);

namespace UIModule {

using GameModule::BoxManager;
using GameModule::UserResourcesManager;
using StrConstants::ResourcesId;

engine::Task<> OpenBoxPanel::Show(PanelArgs args) {
  _data = args.Get<std::shared_ptr<DataModule::UserBoxData>>(0);
  const auto* row = _data ? _data->GetInfo() : nullptr;
  // Without a chest or its row it ends here, before the base class shows anything.
  if (!row) co_return;
  constexpr int kArenas = 1000;
  acted_ = false;
  contents_ = _data->boxRewardCofig;
  const bool runs = _data->isUnlockIng, free = !BoxManager::Instance().HasBoxUnLockIng();
  LabelTxtBoxName()->SetTerm(row->boxName);
  // Arena ids count from 1000, so 1003 is written as 3.
  LabelTxtArena()->SetText(GetLocalization("MainReadyPanel_Arena") + std::to_string(ToInt(_data->arenaID) - kArenas));
  LabelTxtUnLockTime()->SetText(TimeUtili::GetTimeLocalizationStringByMinutes(BoxManager::UnlockMinutes(*_data)));
  // If no chest is unlocking, only the start button shows. If this one is, paying shows, and the
  // video too unless it was watched. If another one is, only paying is left.
  ObjectBtnUnLock()->SetActive(!runs && free);
  ObjectBtnFeeDiamondToUnLock()->SetActive(runs || !free);
  ObjectBtnAd()->SetActive(runs && !_data->watchAD);
  ShowChestContents({ObjectCell1(), ObjectCell2(), ObjectCell3(), ObjectCell4(), ObjectCell5(), ObjectCell6()}, *_data);
  LabelTxtLess()->SetText("-30" + GetLocalization("BoxPanel_Minutes"));
  ShowPrice();
  SkeletalBox()->SetKey(row->CloseSpinePath());
  SkeletalBox()->SetClip("dj");
  co_await OpenBoxPanelComponents::Show(args);
}

void OpenBoxPanel::OnTick() {
  if (_data && IsShowing()) ShowPrice();
}

// It falls with the time that is left.
void OpenBoxPanel::ShowPrice() {
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(_data->UnlockKey);
  // With a timer the price follows the seconds left. Without one it is two for each minute of the
  // full time, so 30 minutes cost 60.
  requireKey =
      timer ? BoxManager::PriceFor(timer->GetRemainingTime().TotalSeconds()) : 2 * BoxManager::UnlockMinutes(*_data);
  LabelTxtDiamondNum()->SetText(std::to_string(requireKey));
}

bool OpenBoxPanel::Act() {
  // The tween is asked first: a press during it returns before acted_ is set and so doesn't use up
  // the one press.
  if (IsPlayTween() || std::exchange(acted_, true)) return false;
  // Both are compared, since the same record may hold other contents by now. If either differs,
  // the panel closes and nothing is done.
  if (BoxManager::Instance().IsInPlace(_data) && _data->boxRewardCofig == contents_) return true;
  Hide();
  return false;
}

void OpenBoxPanel::OnButtonExtendBtnUnLockClicked() {
  if (!Act()) return;
  OpenBoxPanelComponents::OnButtonExtendBtnUnLockClicked();
  BoxManager::Instance().StartOpenBox(_data);
  Hide();
}

void OpenBoxPanel::OnButtonExtendBtnFeeDiamondToUnLockClicked() {
  if (!Act()) return;
  OpenBoxPanelComponents::OnButtonExtendBtnFeeDiamondToUnLockClicked();
  Hide();
  if (!UserResourcesManager::Instance().Pay(ResourcesId::Diamond, requireKey,
                                            GameModule::CurrencyTransactionSceneType::open_cheast_battle)) {
    // The panel is already hidden, and without the event the chest stays as it is.
    return;
  }
  // Its place in the lobby opens it.
  EventManager::Instance().TriggerEvent(Events::PayKeyToUnLockBox, _data);
}

void OpenBoxPanel::OnButtonExtendBtnAdClicked() {
  if (!Act()) return;
  OpenBoxPanelComponents::OnButtonExtendBtnAdClicked();
  Hide();
  // The callback holds the chest itself and not the panel, which is hidden by then and may be
  // showing another one.
  UIFramework::WatchVideo("reduce_chest_unlocktime", [chest = _data] { BoxManager::Instance().ShortenByVideo(chest); });
}

void OpenBoxPanel::OnButtonExtendBtnCloseClicked() {
  OpenBoxPanelComponents::OnButtonExtendBtnCloseClicked();
  Hide();
}

void OpenBoxPanel::OnButtonExtendBgClicked() {
  OpenBoxPanelComponents::OnButtonExtendBgClicked();
  Hide();
}

}  // namespace UIModule
