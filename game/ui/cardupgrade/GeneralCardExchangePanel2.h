#pragma once

#include "game/data/records/UserHeroCardData.h"
#include "game/ui/bindings/GeneralCardExchangePanel2Components.h"

namespace UIModule {

// Copies that a card lacks for its next level, for wild cards of its rarity or for gems; in the layout
// GeneralCardExchangePanel for wild cards only. Opened from the card's own page with the collection's record.
class GeneralCardExchangePanel2 : public GeneralCardExchangePanel2Components {
 public:
  void OnCreated() override { SetTweenRoot(ObjectContents()); }
  engine::Task<> Show(PanelArgs args) override;

  void OnUniversalCardClicked() override;
  void OnDiamondClicked() override;
  void OnButtonExtendAffirmBtnClicked() override;

 private:
  bool HasGems() const { return ObjectAffirmBtn_Diamond() != nullptr; }
  void ShowCard();
  void RefreshUniversalCardButtonState();
  bool HasUniversalCardPurchaseRemaining() const;
  void ExchangeWithUniversalCard();
  // The page below shows the new number.
  void BackToCard();

  std::shared_ptr<DataModule::UserHeroCardData> data;
  // Copies that are missing; wild cards that the player can give for them; gems for all.
  int needCardCount = 0, consumeNumber = 0, diamondConsumeNumber = 0;
};

}  // namespace UIModule
