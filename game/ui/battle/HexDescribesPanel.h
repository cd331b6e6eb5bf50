#pragma once

#include "game/ui/bindings/HexDescribesPanelComponents.h"

namespace UIModule {

// What the kinds of tiles hold, and how often.
class HexDescribesPanel : public HexDescribesPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectRoot()); }
  engine::Task<> Show(PanelArgs args) override;
  void OnHideAnimationComplete() override;

 private:
  // Odds of common to legendary, and of nothing.
  void AddRow(const char* picture, const char* term, const std::string& profile = {}, bool nothingFirst = false);
};

}  // namespace UIModule
