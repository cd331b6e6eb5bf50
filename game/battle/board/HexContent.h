#pragma once

#include <string>
#include <string_view>

#include "game/data/tables/Enums.h"

namespace DataModule {
struct GlobalArchitectureInfo;
struct GlobalHexInfo;
}  // namespace DataModule

namespace GameModule {

struct CardBuilding;

// A tile's roll, to be repeated by the tile across the middle line.
struct HexMirrorInfo {
  std::string Key;
  DataModule::Quality Quality{};
  DataModule::RareLevel RareLevel{};
  DataModule::HexType HexType{};
};

// What a tile holds until it is opened: a rarity, drawn by the odds of its quality, and a building of that rarity from
// the deck of the side to which the tile belongs.
struct HexContent {
  using Quality = DataModule::Quality;
  using RareLevel = DataModule::RareLevel;
  using HexType = DataModule::HexType;

  // The opponent's.
  bool isEnemyHex = false;
  Quality quality = Quality::OneStar;
  // In battle coins.
  int price = 0;
  RareLevel rareLevel = RareLevel::R;
  // What opening the tile gives, and what its sign promises: that of an uncharted tile tells nothing.
  HexType hexBuildType = HexType::resources, hexUIType = HexType::resources;
  // None where nothing is built.
  const DataModule::GlobalArchitectureInfo* _info = nullptr;
  // The card behind the building.
  std::string _id;
  // Holds a legendary building whoever owns it.
  bool LegendaryTileGuaranteed = false;

  bool IsGoldMine() const;
  // Nobody is told what lies under it. Gold mines are always shown.
  bool IsSecret() const { return quality == Quality::UnCharted && !IsGoldMine(); }

  // --- Odds. A profile holds the weights of R, SR, SSR and SSSR; whatever stands behind them stands for nothing.
  // Under the odds test a row may have a better profile.
  static std::string_view GetProbabilityProfile(const DataModule::GlobalHexInfo& row,
                                                bool& useSummonChanceImproveProfile);
  static int ReadProbabilityWeight(std::string_view profile, int index);
  static int SumProbabilityProfile(std::string_view profile);

  // The flags leave out what the player's labels add to the chance of a legendary tile of that side.
  void RandomHexRare(bool UserLablePlayerReset = false, bool UserLableEnemyReset = false);
  // By the rarity. Only a new board may place gold mines.
  void RandomArchitectureInfoAndCardID(bool isInit = false, const HexMirrorInfo* mirror = nullptr);
  // A legendary building of the side that owns the tile now.
  void ChooseLegendary();
  // Draws anew for a tile on a board that is played.
  void ChooseAnew();
  CardBuilding RandomArchitectureInfoByRareLevel(RareLevel targetRareLevel) const;
  // The rarity that an early and cheap tile falls back to.
  RareLevel GetSummonChanceImproveV1RerollRareLevel() const;
  // Guided opponents find nothing legendary: the rarity of the quality takes its place.
  void LowerLegendary();

  // Takes the building; both types follow from it.
  void Hold(CardBuilding building);
  void RecordHexType();
  void RepairSoldierPile();

  // --- Price
  // The row that names it, and the label that shows it.
  const DataModule::GlobalHexInfo& GetLandPriceHexGlobalInfo() const;
  void RecordPrice();

  // Its card is in the deck of the side that owns the tile.
  bool IsCardInDeck() const;
};

}  // namespace GameModule
