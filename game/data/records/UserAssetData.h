#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/json/Record.h"

namespace DataModule {

struct GlobalAssetInfo;

// Records inside records that have an identity (cards, chests, tiles, funds ...) are shared: whoever works with one may
// hold on to it.
template <class T>
using SharedList = std::vector<std::shared_ptr<T>>;
template <class T, class K = std::string>
using SharedMap = engine::OrderedMap<K, std::shared_ptr<T>>;

struct UserDataBase {
  RECORD(UserDataBase);
  STORED(id, std::string);
};

// An owned amount of one asset.
struct UserAssetData : UserDataBase {
  RECORD(UserAssetData, UserDataBase);
  // The asset's row, and the amount in decimal digits, of any size.
  STORED_TEXTS(infoId, count);

  UserAssetData() = default;
  // A new player's amount.
  explicit UserAssetData(const GlobalAssetInfo& info);

  const GlobalAssetInfo* GetInfo() const;
};

// Adds to an amount that is counted by an int; it may become negative.
void ChangeCount(std::string& count, int delta);

}  // namespace DataModule
