#pragma once

#include <span>
#include <vector>

#include "game/ui/bindings/OfferColumnComponents.h"

namespace UIModule {

class GiftBtn;

// A strip of offers beside the lobby's arena, one button for each that can be had just now, with the time that is left.
// Five and more of them scroll. There are four such strips, two for each art; each has some of the buttons.
class OfferColumn : public OfferColumnComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

  void OnCreated() override;

 private:
  struct Offer;
  struct Button {
    GiftBtn* button;
    const Offer* offer;
  };
  static std::span<const Offer> Offers();

  void Refresh();
  void ShowTimes();
  void StartNewcomerWindow();

  std::vector<Button> buttons_;
  engine::Vec2 passPlace_;
};

}  // namespace UIModule
