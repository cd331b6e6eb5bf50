#pragma once

#include <string>

#include "engine/tween/Tween.h"
#include "game/ui/bindings/BuyArtifactGiftTwoSurePanelComponents.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/shop/PackOffer.h"

namespace UIModule {

// The pack of artifacts before it is bought, in either art. Opened with its row and where it was offered.
class BuyArtifactGiftTwoSurePanel : public BuyArtifactGiftTwoSurePanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;
  void OnButtonExtendBtnBuyClicked() override;

 private:
  void ShowContents();
  void ShowArtifact(const GameModule::RewardConfigSingle* artifact);
  void ShowTimeLeft();
  void ArtifactAnime();
  void BuyGiftPackSuccess() { OfferParts::Close(*this); }

  PackOffer offer_;
  std::string _placement;
  OfferParts::EverySecond second_;
  engine::Tween floating_;
  engine::Vec2 originalPos;
};

}  // namespace UIModule
