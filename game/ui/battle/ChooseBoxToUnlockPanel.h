#pragma once

#include "game/meta/progression/BoxManager.h"
#include "game/ui/bindings/ChooseBoxToUnlockPanelComponents.h"

namespace UIModule {

// The player chooses a chest for a free place of the lobby; it begins to open at once.
class ChooseBoxToUnlockPanel : public ChooseBoxToUnlockPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectImgBg()); }
  // The place, from 0.
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnUnlockClicked() override;

 private:
  void OnBoxItemClicked(int index);

  int _targetSlotIndex = -1, _selectedIndex = 0;
  std::vector<GameModule::ChooseBoxData> _chooseBoxDataList;
};

}  // namespace UIModule
