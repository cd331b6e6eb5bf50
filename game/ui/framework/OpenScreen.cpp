/*
 * Opens a panel if its path has a layout, and shows a tip otherwise.
 */
#include "game/ui/framework/OpenScreen.h"

#include "game/core/constants/LocTermKeys.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule {

void OpenScreen(std::string_view path, UIFramework::PanelArgs args) {
  if (!engine::Layouts::Has(path)) {
    return TipManager::ShowTip(GetLocalization(StrConstants::LocTermKeys::ShopPanel_CommingSoon));
  }
  // Nobody awaits the task, so callers can't count on the panel being up.
  UIManager::Instance().ShowPanel(std::string(path), std::move(args)).Forget();
}

}  // namespace UIModule
