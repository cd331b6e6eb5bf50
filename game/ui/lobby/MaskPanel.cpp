/*
 * Shows or hides the black background when called by the loading icon's method name; other names
 * have no effect.
 */
#include "game/ui/lobby/MaskPanel.h"

#include "game/core/constants/Keys.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, MaskPanel);

namespace UIModule {

void MaskPanel::InvokeMethod(std::string_view methodName, const PanelArgs& args) {
  if (methodName == StrConstants::PanelsMethods::SetLoadingIconActive) ObjectBlackBG()->SetActive(args.Get<bool>(0));
}

}  // namespace UIModule
