#pragma once

#include "engine/base/BigInt.h"
#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/UserAssetData.h"

namespace DataModule {

// The balance of every resource. Once made ready, there is one for each row of the asset table.
struct PlayerResourceData : BFServerBaseData {
  RECORD(PlayerResourceData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerResourceData";
  STORED_AS(userResourcesDataList, "urdl", SharedList<UserAssetData>);

  void Init() override;

  // 0 for an id without a balance, which is an error for the log.
  engine::BigInt GetResourceCount(std::string_view id) const;
  // Sets a balance and saves the record. False for an id that no asset has.
  bool ChangeResourceCount(std::string_view id, const engine::BigInt& count);
  // The same, adding to it.
  bool AddResourceCount(std::string_view id, const engine::BigInt& count) {
    return ChangeResourceCount(id, GetResourceCount(id) + count);
  }

 private:
  void ReadOver(const Read& read) override;
  void Add(const GlobalAssetInfo& info);

  SharedMap<UserAssetData> userResourcesDataDic_;
};

}  // namespace DataModule
