/*
 * Fills the four chest places from the player's chest list and answers taps on them. RefreshUI
 * sets up every place anew from the record, whether one of three events calls it or OnTick after a
 * refill. Group B of the test ChestImprove01 turns on the choice of a chest and the lock of the
 * second place; outside it ChooseChest does nothing.
 */
#include "game/ui/lobby/ChestSlotsView.h"

#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerChestData.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/BoxItem.h"

PANEL_CLASS(UIModule, ChestSlotsView);

namespace UIModule {

using DataModule::DataManager;

void ChestSlotsView::OnCreated() {
  slots_ = {ObjectImgBoxBg1(), ObjectImgBoxBg2(), ObjectImgBoxBg3(), ObjectImgBoxBg4()};
  for (std::string_view changed : {std::string_view(Events::GetBox), std::string_view(Events::HasBoxIsUnLockOpen),
                                   std::string_view(StrConstants::FeatureId::Feature_CheatSlot2)}) {
    EventManager::Instance().StartListening(changed, this, &ChestSlotsView::RefreshUI);
  }
  // Several refills before the next tick end in one refresh, since they set the same flag.
  DataManager::Instance().onRecordRefilled.Add(this, [this] { isOld_ = true; });
}

// Chests of another device come before the times of those that open, and one without a time would open at once.
void ChestSlotsView::OnTick() {
  // The flag is cleared before the refresh, so a refill that comes during it is kept for the next
  // tick.
  if (std::exchange(isOld_, false)) RefreshUI();
}

void ChestSlotsView::RefreshUI() {
  const auto& chests = DataManager::newUserData->playerChestData->userBoxData;
  const bool chooses = SDKModule::ABTestManager::Instance().ChestImprove01IsBTest();
  for (std::size_t i = 0; i < slots_.size(); ++i) {
    engine::SceneObject* slot = slots_[i];
    // The list may be shorter than the places: with two chests, places 2 and 3 get null and show
    // as free.
    const auto chest = i < chests.size() ? chests[i] : nullptr;
    auto* cell = slot->GetBelow<BoxItem>(true);
    // A cell is made for a place's first chest and then kept, hidden while the place is free.
    if (chest && !cell) {
      engine::SceneObject* made = engine::Layouts::Make(Here("BoxItem", "NewBoxItem"), slot);
      cell = made ? made->Get<BoxItem>() : nullptr;
      if (cell) cell->Object().Get<Pipwork::BadgeButton>()->UpdateBadgeName("Cheast_" + std::to_string(i + 1));
    }
    if (cell) {
      cell->Object().SetActive(chest != nullptr);
      cell->InItInfo(chest);
    }
    const bool locked = IsLocked(static_cast<int>(i));
    if (auto* light = slot->Find("Backdrop")->Get<engine::Skeletal>()) {
      light->Object().SetActive(chooses && !chest && !IsNewArt());
      light->SetClip(locked ? "wjs" : "daiji");
    }
    slot->Get<UIAnim::ButtonExtend>()->SetEnabled(!chest && chooses);
    // Below the light, where there is one.
    constexpr float kLow = -110;
    slot->Find("TxtEmpty")->SetActive(!chest);
    slot->Find("TxtEmpty")->SetRectPosition({0, !IsNewArt() && chooses ? kLow : 0});
  }
  ObjectImgLock2()->SetActive(!IsNewArt() && IsLocked(1));
}

bool ChestSlotsView::IsLocked(int slot) {
  // The record counts places from 1, so slot 1 looks up key 2. Only that slot can be locked, and
  // only by a stored 0: a missing entry leaves it open.
  const int* status = DataManager::newUserData->playerChestData->chestSlotUnlockData.unlockStatus.Find(slot + 1);
  return slot == 1 && status && *status == 0 && SDKModule::ABTestManager::Instance().ChestImprove01IsBTest();
}

void ChestSlotsView::ChooseChest(int slot) {
  if (!SDKModule::ABTestManager::Instance().ChestImprove01IsBTest()) return;
  // Asked here again, since RefreshUI enables the button for a free place without regard to the
  // lock.
  if (IsLocked(slot)) {
    // The new art keeps silent.
    constexpr int kArena = 4;
    if (!IsNewArt()) TipManager::ShowTip(GetLocalization("TipPanel_UnlockByArena", kArena));
    return;
  }
  OpenScreen(PanelPaths::ChooseBoxToUnlockPanel, {slot});
}

void ChestSlotsView::OnButtonExtendImgBoxBg1Clicked() {
  ChestSlotsViewComponents::OnButtonExtendImgBoxBg1Clicked();
  ChooseChest(0);
}
void ChestSlotsView::OnButtonExtendImgBoxBg2Clicked() {
  ChestSlotsViewComponents::OnButtonExtendImgBoxBg2Clicked();
  ChooseChest(1);
}
void ChestSlotsView::OnButtonExtendImgBoxBg3Clicked() {
  ChestSlotsViewComponents::OnButtonExtendImgBoxBg3Clicked();
  ChooseChest(2);
}
void ChestSlotsView::OnButtonExtendImgBoxBg4Clicked() {
  ChestSlotsViewComponents::OnButtonExtendImgBoxBg4Clicked();
  ChooseChest(3);
}

}  // namespace UIModule
