#pragma once

#include "game/ui/bindings/SubMetaEntryButtonsPanelComponents.h"

namespace UIModule {

// Entries beside the lobby's tabs, each in the element that its row names. Opened with a pointer to the list of rows,
// which counts the first time only.
class SubMetaEntryButtonsPanel : public SubMetaEntryButtonsPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

 private:
  bool made_ = false;
};

}  // namespace UIModule
