#pragma once

#include <memory>

#include "game/meta/progression/RewardConfig.h"
#include "game/ui/bindings/BtnBuyCardItemComponents.h"
#include "game/ui/shop/IShopCell.h"

namespace DataModule {
struct GlobalShopInfo;
struct UserDailyShopCardData;
}  // namespace DataModule

namespace UIModule {

// One of today's offers: gems for a video, copies of a card for coins or gems, or copies of a rare card for a video.
class BtnBuyCardItem : public BtnBuyCardItemComponents, public IShopCell {
 public:
  using Offer = std::shared_ptr<DataModule::UserDailyShopCardData>;

  void Init(const DataModule::GlobalShopInfo& shopInfo, Offer data);
  // Whether it was bought.
  void UpdateUI();
  // Whether the player can pay it.
  void ShowTimeLeft() override;
  void OnButtonExtendBtnBuyCardItemClicked() override;

  // What an offer brings.
  static GameModule::RewardConfig RewardOf(const DataModule::UserDailyShopCardData& offer);
  // Tells all cells that this offer was bought, unless today's offers have changed meanwhile.
  static void Bought(const Offer& offer);

 private:
  bool IsGems() const;
  bool IsFree() const;
  void ShowCard();
  void ShopBuyCardSuccess(const std::string& cardId);
  void DailyAdCallBack(const Offer& offer);
  void EpicCardCallBack(const Offer& offer);
  void VideoEnded();

  const DataModule::GlobalShopInfo* shopInfo = nullptr;
  Offer data;
  bool listens_ = false;
};

}  // namespace UIModule
