#include "engine/base/OrderedMap.h"

#include "engine/base/Dice.h"

namespace engine {

// Against a plain list that is searched from the front, through all sizes and with many removals.
TEST(OrderedMap, BehavesLikeAList) {
  OrderedMap<std::string, int> map;
  std::vector<std::pair<std::string, int>> list;
  Dice dice(3);
  for (int step = 0; step < 20000; ++step) {
    const std::string key = "key" + std::to_string(dice.Range(0, step < 10000 ? 20 : 200));
    const auto at = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.first == key; });
    // Grows for a while, then shrinks.
    if (dice.Range(0, 10) < (step / 2000 % 2 ? 3 : 7)) {
      map[key] = step;
      at == list.end() ? (void)list.emplace_back(key, step) : (void)(at->second = step);
    } else {
      EXPECT_EQ(map.Remove(key), at != list.end());
      if (at != list.end()) list.erase(at);
    }
    const int* found = map.Find("key7");
    const auto expected = std::find_if(list.begin(), list.end(), [&](const auto& e) { return e.first == "key7"; });
    ASSERT_EQ(found != nullptr, expected != list.end()) << step;
    if (found) ASSERT_EQ(*found, expected->second);
    if (step % 100 == 0) ASSERT_TRUE(std::equal(map.begin(), map.end(), list.begin(), list.end())) << step;
  }
}

}  // namespace engine
