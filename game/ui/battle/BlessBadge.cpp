/*
 * Fills the badge from the table row of a side's blessing, or hides it where there is no row to
 * show.
 */
#include "game/ui/battle/BlessBadge.h"

#include <cmath>

#include "game/battle/flow/BattleModes.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalBlessInfo.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, BlessBadge);

namespace UIModule {

void BlessBadge::ShowBlessing(const std::vector<std::string>& ids) {
  // The size is checked before front() is reached, which an empty list must not do.
  const bool any = GameModule::BattleModes::Blessings && !IsNewArt() && ids.size() == 1;
  const auto* row = any ? DataModule::DataManager::GlobalInfo->globalBlessInfoDic.Find(ids.front()) : nullptr;
  Object().SetActive(row);
  if (!row) return;
  const bool isShare = row->valueType == "Percent";
  // A share is kept as a fraction, so 0.15 becomes "15%"; other values are rounded to a whole
  // number as they stand.
  const std::string value = std::to_string(std::lround(isShare ? row->value * 100 : row->value)) + (isShare ? "%" : "");
  LabelTxtDes()->SetText(GetLocalization(row->I2Loc_des, value));
  ObjectTxtDes()->SetActive(false);
  ShowPicture(ImageImgIcon(), row->IconPath).Forget();
}

void BlessBadge::OnButtonExtendBlessBadgeClicked() {
  BlessBadgeComponents::OnButtonExtendBlessBadgeClicked();
  ObjectTxtDes()->SetActive(!ObjectTxtDes()->ActiveSelf());
}

}  // namespace UIModule
