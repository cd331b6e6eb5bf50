#pragma once

#include "game/ui/bindings/BtnBuyUniversalCardItemComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace DataModule {
struct GlobalIAPInfo;
struct GlobalShopInfo;
}  // namespace DataModule

namespace UIModule {

// Wild cards of one rarity for money, some of them only so often a day.
class BtnBuyUniversalCardItem : public BtnBuyUniversalCardItemComponents {
 public:
  void Init(const DataModule::GlobalShopInfo& globalShopInfo);
  void UpdatePurchaseLimitation();
  bool IsPurchaseLimitation() const;
  bool IsCanBePurchased() const { return Left() > 0; }

  void OnCreated() override;
  void OnButtonExtendBtnBuyUniversalCardItemClicked() override;

 private:
  int Left() const;
  engine::Task<> ShowCard(std::string path);

  UIFramework::AssetLoads loads_;
  const DataModule::GlobalShopInfo* globalShopInfo = nullptr;
  const DataModule::GlobalIAPInfo* productIapInfo = nullptr;
};

}  // namespace UIModule
