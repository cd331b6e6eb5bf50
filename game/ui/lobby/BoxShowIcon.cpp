/*
 * Draws one chest small and keeps it current. InItInfo stores the record, picks its spine and runs
 * OnTick at once; OnTick then follows the record's two flags and its timer.
 */
#include "game/ui/lobby/BoxShowIcon.h"

#include "game/data/records/UserBoxData.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/BoxItem.h"

PANEL_CLASS(UIModule, BoxShowIcon);

namespace UIModule {

void BoxShowIcon::InItInfo(std::shared_ptr<DataModule::UserBoxData> chest) {
  _data = std::move(chest);
  const auto* row = _data ? _data->GetInfo() : nullptr;
  if (row) SkeletalBox()->SetKey(row->CloseSpinePath());
  OnTick();
}

void BoxShowIcon::OnTick() {
  if (!_data) return;
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(_data->UnlockKey);
  // A missing timer counts as run out. This comes before the flags are read below, so that a
  // change shows in the same tick.
  if (_data->isUnlockIng && (!timer || timer->IsCompleted())) BoxItem::Unlocked(_data);
  SkeletalBox()->SetClip(_data->isUnlockEd ? "klq" : "dj");
  ObjectCutDowmBG()->SetActive(_data->isUnlockIng);
  constexpr int kStyle = 5;
  if (_data->isUnlockIng) LabelCutDowmText()->SetText(timer->GetFormattedRemainingTime(kStyle));
}

}  // namespace UIModule
