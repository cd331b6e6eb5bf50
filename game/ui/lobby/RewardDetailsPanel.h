#pragma once

#include "game/ui/bindings/RewardDetailsPanelComponents.h"

namespace UIModule {

// What is in a pack, before it is bought. Opened with a title, which may be left out, and the rewards: one, a
// RewardConfig, or lists of either. With `true` behind them they are shown as a grid, else as a list with names.
class RewardDetailsPanel : public RewardDetailsPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

  void OnCreated() override;
};

}  // namespace UIModule
