/*
 * Rewrites prefab paths to their variant form, and recognises or updates rune stone pack ids
 * through one shared table of pairs.
 */
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/core/constants/SharedTexts.h"

namespace StrConstants {

std::string Common::GetBattleOverhaulVariantPrefabPath(std::string_view prefabPath) {
  if (!prefabPath.ends_with(RedPrefab) && !prefabPath.ends_with(BluePrefab)) return std::string(prefabPath);
  // Takes off the common ending so that the variant suffix lands before it; this relies on both
  // colour endings closing with Prefab.
  prefabPath.remove_suffix(Prefab.size());
  return std::string(prefabPath) + BattleOverhaulPrefabSuffix + Prefab;
}

namespace {
// Old id first, new id second: the normalizing loop depends on this order.
constexpr std::pair<Constant, Constant> kRuneStonePacks[] = {{IApId::OldRuneStonePack1, IApId::RuneStonePack1},
                                                             {IApId::OldRuneStonePack2, IApId::RuneStonePack2},
                                                             {IApId::OldRuneStonePack3, IApId::RuneStonePack3}};
}

bool IApId::IsRuneStonePack(std::string_view productId) {
  return std::any_of(std::begin(kRuneStonePacks), std::end(kRuneStonePacks),
                     [&](const auto& pack) { return productId == pack.first || productId == pack.second; });
}

std::string IApId::NormalizeRuneStonePackId(std::string_view productId) {
  for (const auto& [oldId, newId] : kRuneStonePacks) {
    if (productId == oldId) return newId;
  }
  // Ids that match no old pack come back unchanged.
  return std::string(productId);
}

}  // namespace StrConstants
