#pragma once

#include <functional>

#include "engine/base/Callbacks.h"
#include "game/ui/bindings/SubMetaSwitchBtnComponents.h"

namespace UIModule {

// A tab or switch of a feature that opens in the course of the game: with its name, its red dot, and a lock until then.
// A tap on a locked one tells what it waits for. Layouts name the feature: use SubMetaSwitchBtn feature=Feature_Sales.
class SubMetaSwitchBtn : public SubMetaSwitchBtnComponents {
 public:
  // Called by a tap while it is open.
  template <class... C>
  void RegisterOnMouseDown(C... action) {
    onButtonDown.Add(action...);
  }
  template <class... C>
  void UnRegisterOnMouseDown(C... action) {
    onButtonDown.Remove(action...);
  }
  // Takes the place of the feature's own rule; a blank tip leaves it the feature's.
  void SetCustomUnlock(std::function<bool()> unlockCheck, std::function<std::string()> unlockTip);
  void RefreshLockState();
  void UpdateName();

  void OnCreated() override;
  void OnButtonExtendSubMetaSwitchBtnClicked() override;

 private:
  bool IsUnlock() const;
  void ShowLock(bool isUnlock);

  engine::Callbacks<> onButtonDown;
  std::function<bool()> customUnlockCheck;
  std::function<std::string()> customUnlockTip;
};

}  // namespace UIModule
