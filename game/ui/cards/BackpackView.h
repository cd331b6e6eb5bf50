#pragma once

#include <vector>

#include "game/meta/progression/BackpackManager.h"
#include "game/ui/bindings/BackpackViewComponents.h"

namespace UIModule {

// The wild cards and the chests that wait, what there is most of first, with places that are still empty.
class BackpackView : public BackpackViewComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void RefreshBackpack();

 private:
  std::vector<GameModule::BackpackData> _backpackData;
};

}  // namespace UIModule
