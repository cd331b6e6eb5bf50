#pragma once

#include <array>

#include "game/data/records/Enums.h"
#include "game/ui/bindings/TimingPushGiftPackPanelComponents.h"
#include "game/ui/offers/OfferParts.h"

namespace UIModule {

// The pack that changes every other day: a choice of cards, one of artifacts, or resources. Opened with its kind and
// the placement. One card of each rarity is chosen in a popup of its own; the old art keeps the choice while it is
// closed.
class TimingPushGiftPackPanel : public TimingPushGiftPackPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnHideAnimationComplete() override;
  void OnTick() override;

  void OnButtonExtendBtnChoose1Clicked() override;
  void OnButtonExtendBtnChoose2Clicked() override;
  void OnButtonExtendBtnChoose3Clicked() override;
  void OnButtonExtendBtnChooseCard1Clicked() override;
  void OnButtonExtendBtnChooseCard2Clicked() override;
  void OnButtonExtendBtnChooseCard3Clicked() override;
  void OnButtonExtendBtnBuyClicked() override;

 private:
  using Type = DataModule::TimingPushGiftPackType;
  static constexpr std::size_t kSlots = 3;

  bool IsChoice() const { return nowPushGiftPackType != Type::Resources; }
  bool IsCards() const { return nowPushGiftPackType == Type::CardCustom; }
  void Clear();
  void Record(std::size_t slot, const std::string& id);
  void Choose(std::size_t slot);
  void ShowChoices();
  void ShowResources();
  // The old art's resources to their counters.
  engine::Task<> RewardFlyCollectAnimation();
  std::string GetRewardCofig() const;

  Type nowPushGiftPackType = Type::CardCustom;
  std::string nowPushGiftPackIAPID, _placement;
  // The legendary, the epic and the rare one; empty until they are chosen.
  std::array<std::string, kSlots> chosen_;
  OfferParts::EverySecond second_;
};

}  // namespace UIModule
