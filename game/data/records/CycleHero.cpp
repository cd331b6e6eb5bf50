/*
 * Looks up the weekly activity's heroes in one fixed table, either among those taking part in the
 * current test group or among them all.
 */
#include "game/data/records/CycleHero.h"

#include <algorithm>

#include "game/core/abtest/ABTestManager.h"

namespace DataModule {

// The Valkyrie has to stay first, because TakingPart leaves her out by skipping one entry; the
// order of the rest is their order of turns.
static constexpr CycleHero kHeroes[] = {{CycleCardType::Valkyrie, "1040", "1038", "Valkyrie"},
                                        {CycleCardType::DeathKnight, "1034", "1032", "DeathKnight"},
                                        {CycleCardType::Chief, "1035", "1033", "Chieftain"},
                                        {CycleCardType::DemonLord, "1036", "1034", "DemonLord"},
                                        {CycleCardType::Panda, "1037", "1035", "Panda"}};

// The Valkyrie came later than the others.
std::span<const CycleHero> CycleHero::TakingPart() {
  return std::span(kHeroes).subspan(SDKModule::ABTestManager::Instance().NewCardsV2IsB() ? 0 : 1);
}

bool CycleHero::IsOne(std::string_view cardId) {
  // Both calls give spans with the same end, so the iterators can be compared.
  return std::ranges::find(TakingPart(), cardId, &CycleHero::cardId) != TakingPart().end();
}

const CycleHero* CycleHero::Find(CycleCardType type) {
  const auto hero = std::ranges::find(kHeroes, type, &CycleHero::type);
  return hero == std::end(kHeroes) ? nullptr : hero;
}

}  // namespace DataModule
