#pragma once

#include "game/ui/bindings/ArenaGiftPackPanelComponents.h"
#include "game/ui/offers/ArenaPackView.h"

namespace UIModule {

// The pack of an arena whose trophies are all collected. Opened with its record, its row, the product's row and the
// placement.
class ArenaGiftPackPanel : public ArenaGiftPackPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectContents()); }
  engine::Task<> Show(PanelArgs args) override;
  void OnTick() override;

 private:
  ArenaPackView pack_;
  OfferParts::EverySecond second_;
};

}  // namespace UIModule
