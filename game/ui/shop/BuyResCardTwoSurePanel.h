#pragma once

#include "game/ui/bindings/BuyResCardTwoSurePanelComponents.h"
#include "game/ui/shop/BtnBuyCardItem.h"

namespace UIModule {

// Asks before coins, wood, talent stones or a card of the day are bought, in the old art, and sells them. Opened with
// whether it is a card, the row, and the card's offer or the text of the flight.
class BuyResCardTwoSurePanel : public BuyResCardTwoSurePanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectRoot()); }
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnBuyClicked() override;

 private:
  void ShowCard();
  void ShowResource();
  void BuyCard();
  void BuyResource();
  bool Pay(const engine::BigInt& price, GameModule::CurrencyTransactionSceneType scene) const;

  bool isCard = false;
  const DataModule::GlobalShopInfo* shopInfo = nullptr;
  BtnBuyCardItem::Offer data;
  std::string cofig;
  // Once for each showing.
  bool answered_ = false;
};

}  // namespace UIModule
