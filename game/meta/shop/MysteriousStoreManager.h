#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobalMysteriousStore;
struct MysteriousStoreData;
}  // namespace DataModule

namespace GameModule {

// The hidden store: nine offers of cards, artifacts and ability stones for fewer gems than usual, drawn anew each week.
// Each can be bought once.
class MysteriousStoreManager : public ToolModule::ManagerBase<MysteriousStoreManager> {
 public:
  using Offer = std::shared_ptr<DataModule::MysteriousStoreData>;

  engine::Task<> Init() override;

  // The third arena opens it.
  bool WhetherUnlockedShop() const;
  // In their order; empty before the first draw.
  std::vector<Offer> GetDisplayStoreData() const;
  // Draws all offers anew.
  void CraterShopCommodity();
  // Draws offers if there are none.
  void EnsureStoreFresh(bool forceRefresh);
  // Time until the next ones, as players read it.
  std::string GetMysteriousStoreRefreshTime();
  // What an offer costs: its Count, GetSinglePrice() and Discount.
  static int CalculateTheTotalValue(int num, int price, double discount);
  // It was paid and given. Nothing happens to an offer that is no longer listed.
  void BuyMysteriousStoreItem(const Offer& offer);
  void BuyMysteriousStoreItem(int index);
  // "Card_Green" and the like.
  static bool IsCardMerchandiseType(std::string_view type) { return type.starts_with("Card_"); }
  static bool IsArtifactMerchandiseType(std::string_view type) { return type.starts_with("Artifact_"); }

 private:
  using Row = DataModule::GlobalMysteriousStore;

  void OnWeekPassedRefreshCheck();
  static std::vector<const Row*> RandomConfigData(int count);
  // An offer of the old asset's kind, if it can be had, is another one.
  static Offer CreateStoreDataFromConfig(const Row& row, int index, std::string_view excludeAssetInfoId);
  bool ValidateAndRepairCurrentStoreItems();
  static bool TryRepairStoreData(DataModule::MysteriousStoreData& offer);
  static bool TryReplaceStoreDataWithFallback(DataModule::MysteriousStoreData& offer);
  static const Row* GetFallbackConfig(std::string_view configId, std::string_view assetInfoId);
};

}  // namespace GameModule
