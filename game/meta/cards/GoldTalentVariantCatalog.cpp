/*
 * Holds the fixed table that ties each gold skill with several forms to its ids in both talent
 * systems, and finds a row by whichever column the caller names.
 */
#include "game/meta/cards/GoldTalentVariantCatalog.h"

#include <algorithm>

namespace GameModule {

std::span<const GoldTalentVariantTopicCatalogEntry> GoldTalentVariantCatalog::Topics() {
  // Static, because the returned span and the pointers from Find refer to this array after the
  // call.
  static constexpr Topic topics[] = {
      {RangerPowerShot, "1010", "40041", "4_LieKongZhiShi", "40411", "GoldTalentVariant_RangerPowerShot"},
      {EliteCavalryCharge, "1012", "40061", "4_ChaoJiChongFeng", "40301", "GoldTalentVariant_EliteCavalryCharge"},
      {QueenSummon, "1022", "40191", "4_WangLingZhaoHuan", "40391", "GoldTalentVariant_QueenSummon"},
      {DeathKnightDeathAura, "1034", "40321", "4_SiWangGuangHuan", "40331", "GoldTalentVariant_DeathKnightAura"},
      {ChieftainWarCrySlam, "1035", "40331", "4_SiLieDaDi", "40321", "GoldTalentVariant_ChieftainWarCrySlam"},
      {PandaFireForm, "1037", "40351", "4_HuoYanZhiQuan", "40311", "GoldTalentVariant_PandaFireForm"},
      {ValkyrieSlam, "1040", "40381", "4_ZhuShenCaiJue", "40431", "GoldTalentVariant_ValkyrieSlam"}};
  return topics;
}

const GoldTalentVariantTopicCatalogEntry* GoldTalentVariantCatalog::Find(std::string_view Topic::*column,
                                                                         std::string_view key) {
  const std::span<const Topic> topics = Topics();
  // The column matters as much as the key: 40321 is the legacy id of DeathKnightDeathAura, but in
  // V3TalentIdLevel1 it belongs to ChieftainWarCrySlam.
  const auto found = std::ranges::find(topics, key, column);
  return key.empty() || found == topics.end() ? nullptr : &*found;
}

}  // namespace GameModule
