/*
 * Adjusts the reward text of a store product, halving two kinds of goods for three weekly packs
 * and passing other products through untouched.
 */
#include "game/data/tables/GlobalIAPInfo.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace DataModule {

std::string GlobalIAPInfo::GetAdjustedRewardForWeeklyHeroImproveV2(const std::string& rewardValue) const {
  const std::string_view pack = "com.tovrin.brackenfall.weeklyheropack";
  // The length check admits exactly one character after the prefix, so a pack ending in "12" does
  // not count.
  const bool weekly = id.size() == pack.size() + 1 && id.starts_with(pack) && id.back() >= '1' && id.back() <= '3';
  if (!weekly || rewardValue.empty()) return rewardValue;
  std::vector<std::string> entries;
  for (const auto entry : engine::Split(rewardValue, ';')) {
    const auto parts = engine::Split(entry, ':');
    const auto count = parts.size() == 2 ? engine::ParsePlainInt(parts[1]) : std::nullopt;
    const bool halved = count && (parts[0] == "20005" || parts[0] == "20006");
    // Integer division drops the remainder: "20005:15" becomes "20005:7". Entries that don't parse
    // stay as they are.
    entries.push_back(halved ? std::string(parts[0]) + ":" + std::to_string(*count / 2) : std::string(entry));
  }
  return engine::Join(entries, ";");
}

}  // namespace DataModule
