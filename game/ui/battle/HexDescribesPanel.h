#pragma once

#include <array>

#include "game/ui/bindings/HexDescribesPanelComponents.h"

namespace UIModule {

// What the kinds of tiles hold, and how often.
class HexDescribesPanel : public HexDescribesPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectRoot()); }
  engine::Task<> Show(PanelArgs args) override;
  void OnHideAnimationComplete() override;
  void OnButtonExtendBtnCheatClicked() override;

  // In percent: common to legendary, and nothing.
  using Odds = std::array<int, 5>;

 private:
  // Barracks are told apart by their rarity, from 1; of other tiles "nothing" is told first.
  void AddRow(const char* picture, const char* term, const Odds& odds = {}, int stars = 0);
};

}  // namespace UIModule
