#pragma once

#include <string>
#include <string_view>

namespace UIModule {

// What a row of the shop brings, "Resources:20005,1000" or "Card:1013,10": the first thing of it.
struct ShopGoods {
  std::string id, count;

  explicit ShopGoods(std::string_view reward) {
    const std::size_t colon = reward.find(':'), comma = reward.find(',', colon + 1);
    if (colon == reward.npos || comma == reward.npos) return;
    id = reward.substr(colon + 1, comma - colon - 1);
    count = reward.substr(comma + 1, reward.find_first_of(",;", comma + 1) - comma - 1);
  }
};

}  // namespace UIModule
