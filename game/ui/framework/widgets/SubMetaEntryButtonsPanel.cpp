/*
 * Makes an entry button for each row it is opened with, below the element the row names as its
 * parent.
 */
#include "game/ui/framework/widgets/SubMetaEntryButtonsPanel.h"

#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalSubMetaModuleInfo.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/SubMetaEntryBtn.h"

PANEL_CLASS(UIModule, SubMetaEntryButtonsPanel);

namespace UIModule {

engine::Task<> SubMetaEntryButtonsPanel::Show(PanelArgs args) {
  co_await SubMetaEntryButtonsPanelComponents::Show(args);
  using Rows = DataModule::RowList<DataModule::GlobalSubMetaModuleInfo>;
  const auto* rows = args.Get<Rows*>(0);
  // A call without rows leaves made_ false, so a later one can still make the buttons.
  if (made_ || !rows) co_return;
  made_ = true;
  for (const DataModule::GlobalSubMetaModuleInfo& row : *rows) {
    engine::SceneObject* button = engine::Layouts::Make("SubMetaEntryBtn", Object().Find(row.parent));
    // Nobody waits for this task, which holds the row's address, so the list must outlive the icon
    // loads.
    button->Get<SubMetaEntryBtn>()->UpdateInfo(&row).Forget();
  }
}

}  // namespace UIModule
