#pragma once

#include <array>

#include "game/ui/bindings/ChestSlotsViewComponents.h"

namespace UIModule {

class BoxItem;

// The lobby's four places for chests. A tap on a free one chooses which chest opens there.
class ChestSlotsView : public ChestSlotsViewComponents {
 public:
  void RefreshUI();

  void OnCreated() override;
  void OnTick() override;
  void OnButtonExtendImgBoxBg1Clicked() override;
  void OnButtonExtendImgBoxBg2Clicked() override;
  void OnButtonExtendImgBoxBg3Clicked() override;
  void OnButtonExtendImgBoxBg4Clicked() override;

 private:
  static bool IsLocked(int slot);
  void ChooseChest(int slot);

  std::array<engine::SceneObject*, 4> slots_{};
  bool isOld_ = false;
};

}  // namespace UIModule
