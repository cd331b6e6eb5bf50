#pragma once

#include "game/ui/bindings/MaskPanelComponents.h"

namespace UIModule {

// Lies over everything and takes all taps; see MaskManager.
class MaskPanel : public MaskPanelComponents {
 public:
  // "SetLoadingIconActive", with whether it shows that something is loading.
  void InvokeMethod(std::string_view methodName, const PanelArgs& args) override;
};

}  // namespace UIModule
