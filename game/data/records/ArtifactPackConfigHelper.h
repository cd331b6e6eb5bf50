#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/data/tables/RowList.h"

namespace DataModule {

struct GlobalPropInfo;

// What a pack holds: asset ids with their counts, in the order in which they are shown.
using PackConfig = engine::OrderedMap<std::string, int>;

// The artifact pack: up to three artifacts, one of each of these rarities in this order, then other goods. The template
// is the reward text of the pack's row in the shop table: "Kind:id,count;...".
struct ArtifactPackConfigHelper {
  static constexpr std::string_view DesiredArtifactRareLevels[] = {"SSSR", "SSR", "SR"};

  struct RewardEntry {
    std::string Id;
    int Count = 0;
  };
  // Apart: artifacts ("Prop"), and everything else.
  static void ParseRewardTemplate(std::string_view reward, std::vector<RewardEntry>& artifactEntries,
                                  std::vector<RewardEntry>& extraEntries);

  // The template as it stands.
  static PackConfig BuildConfigFromRewardTemplate(std::string_view reward);
  // The first content under the newer rules, and a newly drawn one that keeps the counts.
  static PackConfig BuildInitialBGroupConfig(std::string_view reward, const RowList<GlobalPropInfo>& propInfoList);
  static PackConfig BuildRefreshedArtifactConfig(const PackConfig& currentConfig, std::string_view reward,
                                                 const RowList<GlobalPropInfo>& propInfoList);
  // Replaces only artifacts of the wrong rarity. False when there was nothing to do.
  static bool NormalizeBGroupConfigInPlace(PackConfig& currentConfig, std::string_view reward,
                                           const RowList<GlobalPropInfo>& propInfoList);
};

}  // namespace DataModule
