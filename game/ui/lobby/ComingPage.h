#pragma once

#include "game/ui/framework/UIPanel.h"

namespace UIModule {

// A page of the lobby that is still to be built. Its layout says what will be there.
class ComingPage : public UIFramework::UIPanel {
 public:
  engine::Task<> Show(PanelArgs args) override { co_return; }
  void Hide() override {}
};

}  // namespace UIModule
