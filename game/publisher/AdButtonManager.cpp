/*
 * Keeps one entry for each registered button and passes the shared pressable state on, at
 * registration and when coupons arrive.
 */
#include "game/publisher/AdButtonManager.h"

#include <algorithm>

#include "game/core/tools/StringTool.h"

namespace SDKModule {

void AdButtonManager::RegisterButtonToButtonEvents(Button& button) {
  if (std::ranges::find(adButtons_, &button) != adButtons_.end()) return;
  adButtons_.push_back(&button);
  button.SetVideoBtnInter(btnInteractable);
}

void AdButtonManager::UnRegisterButtonToButtonEvents(Button& button) {
  std::erase(adButtons_, &button);
}

void AdButtonManager::OnVideoCouponsNumberChanged(const std::string& count) {
  const bool none = ToolModule::StringTool::ToInt(count) < 1;
  // Goes on only when the balance rises from none to some: 0 to 2 passes, 2 to 3 does not.
  if (std::exchange(isNeedWatchAds_, none) == none || none) return;
  if (std::exchange(btnInteractable, true)) return;
  // Walks a copy, since a button may register or unregister during the call.
  for (Button* button : std::vector(adButtons_)) button->SetVideoBtnInter(true);
}

}  // namespace SDKModule
