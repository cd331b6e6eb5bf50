#pragma once

#include "game/ui/bindings/AlliancePanelComponents.h"

namespace UIModule {

// The page of ranks. It always looks as its layout says, and is only scrolled in and out of view.
class AlliancePanel : public AlliancePanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override { co_return; }
  void Hide() override {}
};

}  // namespace UIModule
