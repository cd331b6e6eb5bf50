#pragma once

#include "game/ui/bindings/SpecialOfferGiftPackPanelComponents.h"
#include "game/ui/offers/OfferParts.h"

namespace DataModule {
struct GlobalIAPInfo;
}

namespace UIModule {

// An offer that comes once in a life, for a day: the special offer, or the elite pack, whose layouts bear its name.
// Opened with the product's row and the placement.
class SpecialOfferGiftPackPanel : public SpecialOfferGiftPackPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;
  void OnTick() override;

 private:
  struct Kind;
  static const Kind kSpecial, kElite;

  void HidePanel();

  const Kind* kind_ = nullptr;
  const DataModule::GlobalIAPInfo* iapInfo = nullptr;
  OfferParts::EverySecond second_;
};

}  // namespace UIModule
