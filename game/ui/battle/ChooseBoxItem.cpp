/*
 * Fills a cell with the picture, number, arena and unlock time of a kind of chest, and passes a
 * tap on to the callback.
 */
#include "game/ui/battle/ChooseBoxItem.h"

#include "game/data/records/UserBoxData.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ChooseBoxItem);

namespace UIModule {

void ChooseBoxItem::InitItem(const GameModule::ChooseBoxData& chests, std::function<void()> onChosen) {
  constexpr int kArenas = 1000;
  onChosen_ = std::move(onChosen);
  const auto* row = chests.BoxData->GetInfo();
  // A chest without a row loses only its picture; the texts are still filled.
  ObjectChest()->SetActive(row);
  if (row) ShowPicture(ImageChest(), row->iconPath).Forget();
  LabelTxtCount()->SetText("x" + std::to_string(chests.BoxCount));
  // The arena's number is its id less 1000, so "1003" is shown as 3.
  LabelTxtShowName()->SetText(GetLocalization("MainReadyPanel_Arena") +
                              std::to_string(ToInt(chests.BoxData->arenaID) - kArenas));
  LabelTxtTime()->SetText(
      TimeUtili::GetTimeLocalizationStringByMinutes(GameModule::BoxManager::UnlockMinutes(*chests.BoxData)));
}

void ChooseBoxItem::OnButtonExtendChooseBoxItemClicked() {
  ChooseBoxItemComponents::OnButtonExtendChooseBoxItemClicked();
  // Calling an empty std::function would throw.
  if (onChosen_) onChosen_();
}

}  // namespace UIModule
