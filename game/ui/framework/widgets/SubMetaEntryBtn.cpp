#include "game/ui/framework/widgets/SubMetaEntryBtn.h"

#include "game/data/tables/GlobalSubMetaModuleInfo.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SubMetaEntryBtn);

namespace UIModule {

engine::Task<> SubMetaEntryBtn::UpdateInfo(const DataModule::GlobalSubMetaModuleInfo* info) {
  loads_.Begin();
  TextText()->SetTerm(info->name);
  SubMetaEntryBtnImg()->SetSprite(co_await loads_.Picture(info->iconPath));
  _clickEvent = info->clickEvent;
}

void SubMetaEntryBtn::BindButtonEvent() {
  SubMetaEntryBtnBtn()->OnClick().Add(this, &SubMetaEntryBtn::Click);
}

void SubMetaEntryBtn::Click() {
  if (!_clickEvent.empty()) Raise(_clickEvent);
}

}  // namespace UIModule
