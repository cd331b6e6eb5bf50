/*
 * Shows the name and icon of an entry and raises its row's event on a tap. A blank event makes the
 * tap do nothing.
 */
#include "game/ui/framework/widgets/SubMetaEntryBtn.h"

#include "game/data/tables/GlobalSubMetaModuleInfo.h"
#include "game/ui/framework/AssetLoads.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SubMetaEntryBtn);

namespace UIModule {

engine::Task<> SubMetaEntryBtn::UpdateInfo(const DataModule::GlobalSubMetaModuleInfo* info) {
  TextText()->SetTerm(info->name);
  co_await ShowPicture(SubMetaEntryBtnImg(), info->iconPath);
  // The row is read again after the wait, so it must outlive the load.
  _clickEvent = info->clickEvent;
}

void SubMetaEntryBtn::BindButtonEvent() {
  SubMetaEntryBtnBtn()->OnClick().Add(this, &SubMetaEntryBtn::Click);
}

void SubMetaEntryBtn::Click() {
  if (!_clickEvent.empty()) Raise(_clickEvent);
}

}  // namespace UIModule
