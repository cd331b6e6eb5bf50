#pragma once

#include "game/data/records/Enums.h"
#include "game/data/records/ExtraData.h"
#include "game/data/records/UserAssetData.h"

namespace DataModule {

// One track of a fund.
struct FundItem {
  RECORD(FundItem);
  // Open to claims: a paid track once it was bought.
  STORED(hadBuy, bool) = false;
  // Its store product, or kFree.
  STORED(key, std::string);
  STORED(hadClaimLevel, std::vector<int>);

  static constexpr std::string_view kFree = "Free";

  FundItem() = default;
  explicit FundItem(std::string key) : hadBuy(key == kFree), key(std::move(key)) {}
  bool CanClaim(int level) const { return hadBuy && std::ranges::find(hadClaimLevel, level) == hadClaimLevel.end(); }
};

// The player's way through one fund: rewards by level, on a free track and on paid ones.
struct FundData {
  RECORD(FundData);
  STORED(fundType, FundType) = FundType::AbilityFund;
  STORED(fundItem, SharedList<FundItem>);
  STORED(currentActivity, int) = 0;
  // The highest level that the activity has reached.
  STORED(currentLevel, int) = 0;
  STORED(extraData, ExtraData);

  FundData() = default;
  explicit FundData(FundType fundType) : fundType(fundType) { Init(); }

  // Gives each track the product that the table names for it now, and adds the tracks that are missing. What was bought
  // and claimed stays.
  void Init();
  // The tracks stay the same objects.
  void TakeOver(FundData&& other);
  // None when no track has this key.
  std::shared_ptr<FundItem> GetFundItem(std::string_view key) const;

  template <class T>
  void SetExtraData(std::string_view key, const T& value) {
    extraData.Set(key, value);
  }
  // The type's empty value when there is none.
  template <class T>
  T GetExtraData(std::string_view key) const {
    return extraData.Get<T>(key).value_or(T());
  }
};

}  // namespace DataModule
