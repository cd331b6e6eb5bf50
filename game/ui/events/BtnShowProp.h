#pragma once

#include "game/ui/bindings/BtnShowPropComponents.h"

namespace UIModule {

// The player's artifact beside the clash's START.
class BtnShowProp : public BtnShowPropComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnShowPropClicked() override;

 private:
  void UpdatePropUI(const std::string& id);
};

}  // namespace UIModule
