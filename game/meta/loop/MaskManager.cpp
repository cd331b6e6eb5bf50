/*
 * Keeps one shared mask panel up while anyone asks for it. Each request is an entry in allMaskKey;
 * releasing removes entries, and the panel closes once the list is empty, either at once or when
 * the network is connected. Because opening and closing can both suspend, each looks at the list
 * again afterwards.
 */
#include "game/meta/loop/MaskManager.h"

#include <algorithm>

#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Keys.h"
#include "game/data/time/TimeManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

void MaskManager::ShowMask(std::string_view key, bool showLoadingIcon) {
  Add({std::string(key), showLoadingIcon});
}

void MaskManager::Add(MaskData mask) {
  allMaskKey.push_back(std::move(mask));
  if (!maskPanel || !maskPanel->IsShowing()) Open().Forget();
}

engine::Task<> MaskManager::Open() {
  if (!maskPanel) {
    maskPanel = co_await UIFramework::UIManager::Instance().GetPanel(StrConstants::PanelPaths::MaskPanel);
  }
  // The last request may have been released while the panel was being fetched.
  if (allMaskKey.empty()) co_return;
  maskPanel->Show({}).Forget();
  SetLoadingIconActive();
}

template <class Test>
void MaskManager::Release(const Test& test, bool immediately) {
  std::erase_if(allMaskKey, test);
  // The entry that left may have been the only one that wanted the loading icon.
  if (!allMaskKey.empty()) return SetLoadingIconActive();
  if (!immediately) return CloseWhenConnected().Forget();
  if (maskPanel) maskPanel->Hide();
}

void MaskManager::HideMask(std::string_view key) {
  Release([key](const MaskData& mask) { return mask.key == key; }, false);
}

void MaskManager::HideMaskImmediately(std::string_view key) {
  Release([key](const MaskData& mask) { return mask.key == key; }, true);
}

MaskManager::Hold::Hold(std::string_view key, bool showLoadingIcon) : masks_(&Instance()) {
  // The entry carries this object's address, so releasing it leaves other entries with the same
  // key in place.
  masks_->Add({std::string(key), showLoadingIcon, this});
}

void MaskManager::Hold::Release(bool immediately) {
  if (masks_) masks_->Release([this](const MaskData& mask) { return mask.holder == this; }, immediately);
  masks_ = nullptr;
}

engine::Task<> MaskManager::CloseWhenConnected() {
  if (!maskPanel || !maskPanel->IsShowing()) co_return;
  co_await engine::Until([] { return TimeModule::TimeManager::Instance().IsNetworkConnected; });
  // A new request may have come during the wait, and then the mask stays.
  if (allMaskKey.empty()) maskPanel->Hide();
}

void MaskManager::SetLoadingIconActive() {
  const bool asked = std::ranges::any_of(allMaskKey, &MaskData::showLoadingIcon);
  if (maskPanel) maskPanel->InvokeMethod(StrConstants::PanelsMethods::SetLoadingIconActive, {asked});
}

}  // namespace GameModule
