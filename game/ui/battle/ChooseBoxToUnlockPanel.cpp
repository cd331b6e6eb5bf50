/*
 * Lists the chests that BoxManager offers, shows what the chosen one holds and how long it takes,
 * and puts it into the slot given to Show. Show makes the cells and chooses the first entry. Each
 * cell's callback carries its index into _chooseBoxDataList, and OnBoxItemClicked keeps that index
 * for the unlock button, so the list and the cells must be replaced together.
 */
#include "game/ui/battle/ChooseBoxToUnlockPanel.h"

#include "game/data/records/UserBoxData.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/ui/battle/ChestContents.h"
#include "game/ui/battle/ChooseBoxItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ChooseBoxToUnlockPanel);

namespace UIModule {

using GameModule::BoxManager;

engine::Task<> ChooseBoxToUnlockPanel::Show(PanelArgs args) {
  _targetSlotIndex = args.Get<int>(0, -1);
  _chooseBoxDataList = BoxManager::Instance().GetChestBoxData();
  engine::SceneObject* cells = ObjectCells();
  RemoveChildren(cells);
  for (std::size_t i = 0; i < _chooseBoxDataList.size(); ++i) {
    engine::SceneObject* cell = engine::Layouts::Make("ChooseBoxItem", cells);
    if (!cell) continue;
    cell->Get<ChooseBoxItem>()->InitItem(_chooseBoxDataList[i], [this, i] { OnBoxItemClicked(static_cast<int>(i)); });
  }
  const bool any = !_chooseBoxDataList.empty();
  // Two rows at the most; the others come into view by a drag.
  constexpr float kRow = 354;
  // Three entries fit into one row of 354 units; from the fourth on the view is 708 tall.
  ObjectChooseBoxSR()->SetRectSize(
      {ObjectChooseBoxSR()->RectSize().x, _chooseBoxDataList.size() > 3 ? 2 * kRow : kRow});
  ObjectChooseBoxSR()->SetActive(any);
  ObjectBtnUnlock()->SetActive(any);
  ButtonExtendBtnUnlock()->SetInteractable(any);
  ButtonExtendBtnUnlock()->SetGrayState(!any);
  ObjectImgRewardDesBg()->SetActive(any);
  ObjectTxtNone()->SetActive(!any);
  if (any) OnBoxItemClicked(0);
  co_await ChooseBoxToUnlockPanelComponents::Show(args);
}

void ChooseBoxToUnlockPanel::OnBoxItemClicked(int index) {
  _selectedIndex = index;
  int at = 0;
  // Every cell is told, so that the one chosen before loses its light.
  for (engine::SceneObject* cell : ObjectCells()->Children()) cell->Get<ChooseBoxItem>()->Select(at++ == index);
  const auto& chest = *_chooseBoxDataList[static_cast<std::size_t>(index)].BoxData;
  ShowChestContents({ObjectCell1(), ObjectCell2(), ObjectCell3(), ObjectCell4(), ObjectCell5(), ObjectCell6()}, chest);
  LabelTxtTime()->SetText(TimeUtili::GetTimeLocalizationStringByMinutes(BoxManager::UnlockMinutes(chest)));
}

void ChooseBoxToUnlockPanel::OnButtonExtendBtnUnlockClicked() {
  // With an empty list Show leaves _selectedIndex as it was, so it must not be used then.
  if (_chooseBoxDataList.empty() || IsPlayTween()) return;
  ChooseBoxToUnlockPanelComponents::OnButtonExtendBtnUnlockClicked();
  const auto& kind = *_chooseBoxDataList[static_cast<std::size_t>(_selectedIndex)].BoxData;
  // If the chest isn't put in, the panel stays open for another choice.
  if (BoxManager::Instance().PutIntoSlot(kind, _targetSlotIndex)) Hide();
}

}  // namespace UIModule
