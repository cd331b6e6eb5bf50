#pragma once

#include <string>
#include <string_view>

#include "game/meta/progression/RewardConfig.h"

namespace DataModule {
struct GlobalIAPInfo;
struct GlobalShopInfo;
}  // namespace DataModule

namespace UIModule {

// A pack as the shop offers it: what it holds now, what it costs, and how many are left this week. Cells and popups
// show it; what is bought is granted and counted elsewhere.
class PackOffer {
 public:
  // False, with an error in the log, for a row without a product.
  bool Set(const DataModule::GlobalShopInfo* row);
  explicit operator bool() const { return product_ != nullptr; }
  const DataModule::GlobalShopInfo& Row() const { return *row_; }
  const std::string& ProductId() const;

  GameModule::RewardConfig Contents() const;
  bool IsArtifacts() const;
  bool IsRuneStones() const;
  // A pack without a limit is never sold out.
  int Left() const;
  // "2/3", and the price or that it is sold out.
  std::string LeftText() const;
  std::string PriceText() const;
  // Or tells that none is left.
  bool CanBuy() const;
  void Buy(std::string_view placement) const;

 private:
  const DataModule::GlobalShopInfo* row_ = nullptr;
  const DataModule::GlobalIAPInfo* product_ = nullptr;
};

}  // namespace UIModule
