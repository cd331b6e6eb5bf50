/*
 * Shows one chest, locked, unlocking or ready, and takes the taps on it. InItInfo gives it a
 * chest, and RefreshUI draws the state, once a second and after events, from the flags of the
 * record and the timer under its UnlockKey. When that timer has run out, Unlocked turns the flags
 * over, saves and raises HasBoxUnLock. A tap opens a ready chest and leads to the chest's panel
 * otherwise.
 */
#include "game/ui/lobby/BoxItem.h"

#include "game/data/CloudSaveManager.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/RewardedVideo.h"

PANEL_CLASS(UIModule, BoxItem);

namespace UIModule {

namespace {

constexpr const char* kVideo = "reduce_chest_unlocktime";
constexpr engine::Colour kRunning = engine::Colour::Rgb(0x4f9be0), kWaiting = engine::Colour::Rgb(0x9c8a78),
                         kFree = engine::Colour::Rgb(0x6fcf4a), kTimeRuns = engine::Colour::Rgb(0xf2ca00);

}  // namespace

void BoxItem::OnCreated() {
  constexpr float kSecond = 1;
  GameModule::GameManager::Instance().updateController.RegisterOneAction(kSecond, this, &BoxItem::RefreshUI);
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::HasBoxBeginUnLock, this, &BoxItem::RefreshUI);
  events.StartListening(Events::BoxPanelWatchAdEnd, this, &BoxItem::RefreshUI);
  events.StartListening(Events::PayKeyToUnLockBox, this, [this](const std::shared_ptr<DataModule::UserBoxData>& paid) {
    // Each item hears of each payment; comparing the pointers lets only an item that holds the
    // paid chest open it.
    if (paid == _data) GameModule::BoxManager::Instance().OpenBoxComplete(paid);
  });
  events.StartListening(Events::BeginBanClick, this, [this] { banClick = true; });
  events.StartListening(Events::EndBanClick, this, [this] { banClick = false; });
}

void BoxItem::InItInfo(std::shared_ptr<DataModule::UserBoxData> chest) {
  _data = std::move(chest);
  // Forgets the clip, so that RefreshUI sets it anew for the new chest even when the state is the
  // same.
  clip_ = nullptr;
  if (const auto* row = _data ? _data->GetInfo() : nullptr) {
    constexpr int kArenas = 1000;
    SkeletalBox()->SetKey(row->CloseSpinePath());
    LabelTxtArenaDes()->SetText(GetLocalization("MainReadyPanel_Arena") +
                                std::to_string(ToInt(_data->arenaID) - kArenas));
    const auto timer = TimeModule::TimeManager::Instance().GetTimer(_data->UnlockKey);
    // Unlocked clears isUnlockIng, so RefreshUI below doesn't report the chest a second time.
    if (timer && timer->IsCompleted()) Unlocked(_data);
  }
  RefreshUI();
}

void BoxItem::Unlocked(const std::shared_ptr<DataModule::UserBoxData>& chest) {
  // Both flags change before the save and the event, so that neither meets a chest that is half
  // turned over.
  chest->isUnlockIng = false;
  chest->isUnlockEd = true;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerChestData>();
  EventManager::Instance().TriggerEvent(Events::HasBoxUnLock, chest);
}

void BoxItem::RefreshUI() {
  if (!_data) return;
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(_data->UnlockKey);
  // One whose timer is lost has waited long enough.
  if (_data->isUnlockIng && (!timer || timer->IsCompleted())) Unlocked(_data);
  // Read after the check above: if it is still true, there is a timer with time left, which the
  // uses further down rely on.
  const bool runs = _data->isUnlockIng;
  ObjectImgTapToUnOpenBG()->SetActive(_data->isUnlockEd);
  ObjectTimerBg()->SetActive(!_data->isUnlockEd);
  ObjectImgTapToUnLockBG()->SetActive(!_data->isUnlockEd && !runs);
  // One opens at a time.
  const bool waits = GameModule::BoxManager::Instance().HasBoxUnLockIng();
  ImageImgTapToUnLockBG()->SetColour(waits ? kWaiting : kFree);
  const bool offers = runs && !_data->watchAD;
  // Reported when the button appears, not at each refresh, hence the look at its state before
  // SetActive.
  if (offers && !ObjectBtnAd()->ActiveSelf()) SDKModule::BFSDKManager::Instance().OnRewardedVideoButtonShown(kVideo);
  ObjectBtnAd()->SetActive(offers);
  LabelTxtAd()->SetText("-30" + GetLocalization("BoxPanel_Minutes"));
  // One video a chest: afterwards the diamonds take its place.
  ObjectBtnDiamond()->SetActive(runs && _data->watchAD);
  const char* clip = _data->isUnlockEd ? "klq" : "dj";
  // Only a change of state sets the clips, as setting them each second could start them over.
  if (std::exchange(clip_, clip) != clip) {
    SkeletalBox()->SetClip(clip);
    SkeletalLight()->SetClip(_data->isUnlockEd ? "dlq" : "jsz");
  }
  if (runs) {
    LabelTxtDiamondUnLock()->SetText(
        std::to_string(GameModule::BoxManager::PriceFor(timer->GetRemainingTime().TotalSeconds())));
  }
  constexpr int kStyle = 5;
  if (_data->isUnlockEd) return;
  LabelTxtUnlockTime()->SetText(_data->isUnlockIng ? timer->GetFormattedRemainingTime(kStyle)
                                                   : TimeUtili::GetTimeLocalizationStringByMinutes(
                                                         GameModule::BoxManager::UnlockMinutes(*_data)));
  LabelTxtUnlockTime()->SetColour(runs && !IsNewArt() ? kTimeRuns : engine::Colour{1, 1, 1, 1});
  ImageTimerBg()->SetColour(runs ? kRunning : kWaiting);
}

void BoxItem::OnButtonExtendBtnAdClicked() {
  if (!_data || banClick || GameModule::GameReadyManager::Instance().isAnimation) return;
  BoxItemComponents::OnButtonExtendBtnAdClicked();
  // The chest is copied, since the item may hold another one by the time the video ends.
  UIFramework::WatchVideo(kVideo, [chest = _data] { GameModule::BoxManager::Instance().ShortenByVideo(chest); });
}

void BoxItem::OnButtonExtendBoxItemClicked() {
  if (!_data || banClick || GameModule::GameReadyManager::Instance().isAnimation) return;
  BoxItemComponents::OnButtonExtendBoxItemClicked();
  if (_data->isUnlockEd) return GameModule::BoxManager::Instance().OpenBoxComplete(_data);
  OpenScreen(PathInArt(PanelPaths::OpenBoxPanel, PanelPaths::NewOpenBoxPanel), {_data});
}

}  // namespace UIModule
