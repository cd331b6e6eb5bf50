#include "game/meta/loop/MaskManager.h"

#include <algorithm>

#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Keys.h"
#include "game/core/time/TimeManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

void MaskManager::ShowMask(std::string_view key, bool showLoadingIcon) {
  allMaskKey.push_back({std::string(key), showLoadingIcon});
  if (maskPanel && maskPanel->IsShowing()) return SetLoadingIconActive();
  Open().Forget();
}

engine::Task<> MaskManager::Open() {
  if (!maskPanel) {
    maskPanel = co_await UIFramework::UIManager::Instance().GetPanel(StrConstants::PanelPaths::MaskPanel);
  }
  if (allMaskKey.empty()) co_return;
  maskPanel->Show({}).Forget();
  SetLoadingIconActive();
}

void MaskManager::Release(std::string_view key) {
  std::erase_if(allMaskKey, [&](const MaskData& mask) { return mask.key == key; });
  SetLoadingIconActive();
}

void MaskManager::HideMask(std::string_view key) {
  Release(key);
  if (allMaskKey.empty()) CloseWhenConnected().Forget();
}

engine::Task<> MaskManager::CloseWhenConnected() {
  if (!maskPanel || !maskPanel->IsShowing()) co_return;
  co_await engine::Until([] { return TimeModule::TimeManager::Instance().IsNetworkConnected; });
  if (allMaskKey.empty()) maskPanel->Hide();
}

void MaskManager::HideMaskImmediately(std::string_view key) {
  Release(key);
  if (allMaskKey.empty() && maskPanel) maskPanel->Hide();
}

void MaskManager::SetLoadingIconActive() {
  const bool asked = std::ranges::any_of(allMaskKey, &MaskData::showLoadingIcon);
  if (maskPanel) maskPanel->InvokeMethod(StrConstants::PanelsMethods::SetLoadingIconActive, {asked});
}

}  // namespace GameModule
