/*
 * Draws a fund's tab from its table row and remembers the fund's type, which a click hands to
 * FundManager. The click leaves the tab's own look alone; that follows from the isShown of the
 * next UpdateInfo.
 */
#include "game/ui/offers/SwitchFundBtn.h"

#include "game/data/tables/FundIAPInfo.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SwitchFundBtn);

namespace UIModule {

using GameModule::FundManager;

void SwitchFundBtn::UpdateInfo(DataModule::FundType type, bool isShown) {
  fundType = type;
  const auto* info = FundManager::Instance().GetFundIAPInfo(type);
  LabelText()->SetTerm(info->name);
  BadgeButtonSwitchFundBtn()->UpdateBadgeName(std::string(engine::EnumName(type)));
  // The tab of the fund on view cannot be tapped again.
  ButtonExtendSwitchFundBtn()->SetInteractable(!isShown);
  ObjectImageBGSelected()->SetActive(isShown);
  ShowPicture(ImageIcon(), info->FundBtnIconPath()).Forget();
}

void SwitchFundBtn::OnButtonExtendSwitchFundBtnClicked() {
  SwitchFundBtnComponents::OnButtonExtendSwitchFundBtnClicked();
  FundManager::Instance().UpdatePanelType(fundType);
}

}  // namespace UIModule
