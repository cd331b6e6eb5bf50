#pragma once

#include <span>
#include <string_view>

namespace GameModule {

// A gold skill that exists in several forms, and how each talent system calls it.
struct GoldTalentVariantTopicCatalogEntry {
  std::string_view SkillVariantKey, CardId, LegacyGoldTalentId, V3TalentSeriesId, V3TalentIdLevel1, AbExperimentKey;
};

struct GoldTalentVariantCatalog {
  using Topic = GoldTalentVariantTopicCatalogEntry;
  static constexpr std::string_view RangerPowerShot = "Ranger_PowerShot", EliteCavalryCharge = "EliteCavalry_Charge",
                                    QueenSummon = "Queen_Summon", DeathKnightDeathAura = "DeathKnight_DeathAura",
                                    ChieftainWarCrySlam = "Chieftain_WarCrySlam", PandaFireForm = "Panda_FireForm",
                                    ValkyrieSlam = "Valkyrie_Slam";

  static std::span<const Topic> Topics();
  // The topic of which this column holds exactly the key; none for an empty key.
  static const Topic* Find(std::string_view Topic::*column, std::string_view key);

  static const Topic* TryGetByCardId(std::string_view cardId) { return Find(&Topic::CardId, cardId); }
};

}  // namespace GameModule
