#pragma once

#include <algorithm>
#include <string>

#include "game/data/records/UserAssetData.h"

namespace DataModule {

// Gives every row of a table its record, known by a member that holds the row's id, in the table's order. Records whose
// row has gone stay behind the others: whoever walks over the list passes over them. False when nothing had to change.
//
//   FollowRows(shop.arenaPackageDatas, &ArenaPackageData::Id, DataManager::GlobalInfo->shopArenaPackInfos);
template <class T, class Rows>
bool FollowRows(SharedList<T>& records, std::string T::*id, const Rows& rows) {
  SharedList<T> old = std::move(records), all;
  const SharedList<T> before = old;
  for (const auto& row : rows) {
    const std::string& key = [&]() -> const std::string& {
      if constexpr (requires { row.id; }) {
        return row.id;
      } else {
        return row;
      }
    }();
    const auto own = std::ranges::find_if(old, [&](const auto& record) { return record && (*record).*id == key; });
    if (own != old.end()) {
      all.push_back(std::move(*own));
    } else {
      all.push_back(std::make_shared<T>());
      (*all.back()).*id = key;
    }
  }
  const std::size_t known = all.size();
  for (auto& record : old) {
    // A second record of one row has no use.
    const bool isDouble = !record || std::any_of(all.begin(), all.begin() + static_cast<std::ptrdiff_t>(known),
                                                 [&](const auto& each) { return (*each).*id == (*record).*id; });
    if (!isDouble) all.push_back(std::move(record));
  }
  records = std::move(all);
  return records != before;
}

}  // namespace DataModule
