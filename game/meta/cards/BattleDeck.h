#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/constants/ConfigIds.h"
#include "game/data/tables/Enums.h"

namespace DataModule {
struct GlobalArchitectureInfo;
struct GlobalHeroCardInfo;
}  // namespace DataModule

namespace GameModule {

// A building and the card that it belongs to; neither where nothing fits.
struct CardBuilding {
  const DataModule::GlobalArchitectureInfo* info = nullptr;
  std::string cardId;
};

// The cards that a side takes into a battle, and what its tiles hold of them.
class BattleDeck {
 public:
  // Their buildings have the same ids.
  static constexpr std::string_view GoldMineId = StrConstants::HeroCardIds::JinKuang,
                                    ArrowTowerId = StrConstants::HeroCardIds::JianTa,
                                    CatapultsId = StrConstants::HeroCardIds::TouShiTa;

  BattleDeck() = default;
  // Ids that no card has are passed over.
  explicit BattleDeck(const std::vector<std::string>& cardIds);

  const std::vector<const DataModule::GlobalHeroCardInfo*>& Cards() const { return cards_; }
  bool Contains(std::string_view cardId) const;
  // How many belong to a faction, or attack in a way; none for Null.
  int Count(DataModule::CardFettersType faction) const { return factions_[static_cast<std::size_t>(faction)]; }
  int Count(DataModule::AtkWayType way) const { return ways_[static_cast<std::size_t>(way)]; }
  // The synergy that this number reaches, from 0 to 3.
  int Level(DataModule::CardFettersType faction) const { return std::min(Count(faction) / 2, 3); }
  int Level(DataModule::AtkWayType way) const { return std::min((Count(way) - 1) / 2, 3); }
  // A deck keeps one card of each rarity besides the gold mine.
  bool HasOnlyOne(DataModule::RareLevel rareLevel) const;

  // A random card of this rarity, or of the nearest one that the deck has, a lower one first. The gold mine is among
  // them only if asked for.
  CardBuilding RandomOf(DataModule::RareLevel rareLevel, bool orGoldMine = false) const;
  // One of a faction, or any legendary one where the deck has none of it.
  CardBuilding RandomLegendaryOf(DataModule::CardFettersType faction) const;
  CardBuilding RandomBarracks() const;
  // Of the second rarity, but no arrow tower.
  CardBuilding RandomSRArchitectureLevelInfoAndNoDef() const;

  // The building of a card, in the deck or not.
  static CardBuilding BuildingOf(std::string_view cardId);

 private:
  template <class Test>
  CardBuilding Random(Test test) const;

  std::vector<const DataModule::GlobalHeroCardInfo*> cards_;
  std::array<int, 5> factions_{};
  std::array<int, 3> ways_{};
};

}  // namespace GameModule
