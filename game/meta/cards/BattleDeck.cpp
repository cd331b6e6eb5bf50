/*
 * Holds the cards of a deck as pointers into the global tables, together with counts by faction
 * and attack way that are taken once, in the constructor. The random picks filter these cards,
 * draw one and turn it into its building. Where nothing fits, most of them fall back to RandomOf,
 * which searches the other rarities.
 */
#include "game/meta/cards/BattleDeck.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"

namespace GameModule {

using DataModule::CardFettersType;
using DataModule::DataManager;
using DataModule::GlobalHeroCardInfo;
using DataModule::RareLevel;

namespace {

// A missing card and a missing building both give an empty result, so callers need to test only
// info.
CardBuilding BuildingOf(const GlobalHeroCardInfo* card) {
  if (!card) return {};
  const auto* info = DataManager::GlobalInfo->architectureInfos.Find(card->architecturdID);
  return info ? CardBuilding{info, card->id} : CardBuilding{};
}

}  // namespace

BattleDeck::BattleDeck(const std::vector<std::string>& cardIds) {
  for (const std::string& id : cardIds) {
    const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(id);
    if (!card) continue;
    // The deck does not own the rows, so the tables have to stay loaded as long as it is used.
    cards_.push_back(card);
    const auto faction = ToolModule::StringTool::ToEnum<CardFettersType>(card->cardFetters);
    const auto way = ToolModule::StringTool::ToEnum<DataModule::AtkWayType>(card->atkType);
    // Null is not counted, which keeps its count at 0. The value is an index, so the enum has to
    // fit the array's size.
    if (faction != CardFettersType::Null) ++factions_[static_cast<std::size_t>(faction)];
    if (way != DataModule::AtkWayType::Null) ++ways_[static_cast<std::size_t>(way)];
  }
}

bool BattleDeck::Contains(std::string_view cardId) const {
  return std::any_of(cards_.begin(), cards_.end(), [&](const auto* card) { return card->id == cardId; });
}

bool BattleDeck::HasOnlyOne(RareLevel rareLevel) const {
  return std::ranges::count_if(cards_, [&](const auto* card) {
           return card->rareLevel == engine::EnumName(rareLevel) && card->id != GoldMineId;
         }) == 1;
}

// Each fitting entry has the same chance, so an id listed twice has two. The upper end of the
// range is the size itself and must not be drawn. A drawn card without a building gives an empty
// result too.
template <class Test>
CardBuilding BattleDeck::Random(Test test) const {
  std::vector<const GlobalHeroCardInfo*> candidates;
  std::copy_if(cards_.begin(), cards_.end(), std::back_inserter(candidates),
               [&](const auto* card) { return test(*card); });
  if (candidates.empty()) return {};
  return GameModule::BuildingOf(candidates[engine::Dice::Shared().Range(0, static_cast<int>(candidates.size()))]);
}

CardBuilding BattleDeck::RandomOf(RareLevel rareLevel, bool orGoldMine) const {
  const int wanted = static_cast<int>(rareLevel);
  // Goes down from the wanted rarity to 0 and then up from the one above it. For a wanted value of
  // 2 the order is 2, 1, 0, 3 and so on up to SSSR.
  for (int i = 0; i <= static_cast<int>(RareLevel::SSSR); ++i) {
    const auto rarity = engine::EnumName(static_cast<RareLevel>(i <= wanted ? wanted - i : i));
    const CardBuilding building = Random([&](const GlobalHeroCardInfo& card) {
      return card.rareLevel == rarity && (orGoldMine || card.id != GoldMineId);
    });
    // A rarity whose drawn card has no building is passed over like one without cards.
    if (building.info) return building;
  }
  return {};
}

CardBuilding BattleDeck::RandomLegendaryOf(CardFettersType faction) const {
  CardBuilding building = Random([&](const GlobalHeroCardInfo& card) {
    return card.rareLevel == "SSSR" && ToolModule::StringTool::ToInt(card.cardFetters) == static_cast<int>(faction);
  });
  return building.info ? building : RandomOf(RareLevel::SSSR);
}

CardBuilding BattleDeck::RandomBarracks() const {
  return Random([](const GlobalHeroCardInfo& card) { return card.type == "barracks"; });
}

CardBuilding BattleDeck::RandomSRArchitectureLevelInfoAndNoDef() const {
  CardBuilding building =
      Random([](const GlobalHeroCardInfo& card) { return card.rareLevel == "SR" && card.id != ArrowTowerId; });
  return building.info ? building : RandomOf(RareLevel::R);
}

// Looks in the whole card table, not in a deck, and so can be static.
CardBuilding BattleDeck::BuildingOf(std::string_view cardId) {
  return GameModule::BuildingOf(DataManager::GlobalInfo->heroCardInfos.Find(cardId));
}

}  // namespace GameModule
