#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/BigInt.h"
#include "game/meta/progression/CurrencyTransactionSceneType.h"

namespace DataModule {
class IGlobalAssetsInfo;
}

namespace GameModule {

// One thing that a player gets.
struct RewardConfigSingle {
  RewardConfigSingle(const DataModule::IGlobalAssetsInfo* info, std::string num, std::vector<std::string> moreArgs = {})
      : Info(info), Num(std::move(num)), MoreArgs(std::move(moreArgs)) {}
  // By asset id, with the count in front of the other arguments.
  RewardConfigSingle(std::string_view id, std::vector<std::string> args);

  // Adds to the count. False, and nothing changes, where either is no number or this one has other arguments.
  bool TryAddNum(std::string_view more);

  // The asset's row; none for an id that no table has.
  const DataModule::IGlobalAssetsInfo* Info;
  // The count. Texts of the configuration hold it, so it may be no number.
  std::string Num;
  std::vector<std::string> MoreArgs;
};

// What a player gets together, written "20005:100;1002:3,x": asset ids with their count and further arguments.
struct RewardConfig {
  // Entries are shared with the screens that show them.
  using Entry = std::shared_ptr<const RewardConfigSingle>;

  RewardConfig() = default;
  // Of nothing yet.
  explicit RewardConfig(CurrencyTransactionSceneType sceneType) : currencyTransactionSceneType(sceneType) {}
  // Raises an ArgumentError for an entry without a count.
  RewardConfig(std::string_view text, CurrencyTransactionSceneType sceneType);

  // Each adds to the entry that there is of the same thing, if that has a plain count; else it comes last.
  void AddReward(Entry entry);
  void AddResources(std::string_view id, std::string_view count);
  void AddResources(std::string_view id, const engine::BigInt& count) { AddResources(id, count.ToString()); }
  // As they are into an empty list: ten draws stay ten entries.
  void AddAssetDataList(const std::vector<Entry>& entries);
  // Of the first entry with this id; 0 without one.
  int GetRewardAssetNum(std::string_view id) const;

  std::vector<Entry> RewardAssetList;
  CurrencyTransactionSceneType currencyTransactionSceneType{};
};

}  // namespace GameModule
