/*
 * Decides what a board tile holds: a rarity drawn by the odds of its quality, then a building from
 * its owner's deck, then a price. That order matters, since rareLevel picks the building and the
 * price asks whether the building is a gold mine. A building enters through Hold, which writes the
 * card's own rarity back and derives both types. The draws share the tile's fields and the dice of
 * Dice::Shared.
 */
#include "game/battle/board/HexContent.h"

#include "engine/base/Dice.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalHexInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalHexInfo;
using engine::Dice;
using SDKModule::ABTestManager;
using ToolModule::StringTool::ToEnum;
using ToolModule::StringTool::ToInt;

namespace {

constexpr std::string_view kLegendaryLandHexGlobalInfoId = "1005";
// Where there is no legendary row.
constexpr int kLegendaryPrice = 300;

const GlobalHexInfo& RowOf(DataModule::Quality quality) {
  return DataManager::GlobalInfo->hexInfos.at(static_cast<std::size_t>(quality));
}

const BattleDeck& DeckOf(bool isEnemy) {
  return isEnemy ? AIBehaviourManager::Instance().Deck() : EquipCardInfoManager::Instance().Deck();
}

// Calls use(index, number) for each field of a profile. What is neither a digit nor a comma counts for nothing.
template <class Use>
void ForEachWeight(std::string_view profile, Use use) {
  // A comma closes a field and the end of the text closes the last, so "60,25,10,5" gives four
  // calls, and an empty profile still gives one, with index 0 and number 0.
  int index = 0, number = 0;
  for (const char c : profile) {
    if (c == ',') {
      use(index++, std::exchange(number, 0));
    } else if (c >= '0' && c <= '9') {
      number = number * 10 + (c - '0');
    }
  }
  use(index, number);
}

// Those without a place among the four stand below them.
int GetRareLevelRank(DataModule::RareLevel level) {
  return level <= DataModule::RareLevel::SSSR ? static_cast<int>(level) : -1;
}

}  // namespace

std::string_view HexContent::GetProbabilityProfile(const GlobalHexInfo& row, bool& useSummonChanceImproveProfile) {
  // Callers need the flag because, where the row has no better profile, they fall back on floors
  // or price steps.
  useSummonChanceImproveProfile =
      ABTestManager::Instance().SummonChanceImproveV1IsBTest() && !row.probabilityProfile2.empty();
  return useSummonChanceImproveProfile ? row.probabilityProfile2 : row.probabilityProfile;
}

int HexContent::ReadProbabilityWeight(std::string_view profile, int index) {
  int weight = 0;
  ForEachWeight(profile, [&](int field, int number) {
    if (field == index) weight = number;
  });
  return weight;
}

int HexContent::SumProbabilityProfile(std::string_view profile) {
  int sum = 0;
  ForEachWeight(profile, [&](int, int number) { sum += number; });
  return sum;
}

void HexContent::RandomHexRare(bool UserLablePlayerReset, bool UserLableEnemyReset) {
  if (LegendaryTileGuaranteed) {
    rareLevel = RareLevel::SSSR;
    return;
  }
  bool improved = false;
  const std::string_view profile = GetProbabilityProfile(RowOf(quality), improved);

  int bonus = 0;
  if (BattleGameManager::Instance().GameType != GameType::PVE) {
    auto& labels = UserLableManager::Instance();
    bonus = isEnemyHex ? labels.EnemyOpenLendaryCardOddHandle(UserLableEnemyReset)
                       : labels.UserOpenLendaryCardOddHandle(UserLablePlayerReset);
  }
  if (WeeklyCardActivityManager::Instance().HasCycleCard(DeckOf(isEnemyHex))) ++bonus;

  // The bonus widens both the range and the SSSR band, so the other weights keep their size. With
  // "60,25,10,5" and a bonus of 1 the bands end at 60, 85, 95 and 101: a draw of 84 is SR, 95 is
  // SSSR. Fields behind the fourth count in the sum but have no band, so a draw that lands there
  // leaves Null.
  const int draw = Dice::Shared().Range(0, SumProbabilityProfile(profile) + bonus);
  rareLevel = RareLevel::Null;
  int band = 0;
  for (const RareLevel level : {RareLevel::R, RareLevel::SR, RareLevel::SSR, RareLevel::SSSR}) {
    band += ReadProbabilityWeight(profile, static_cast<int>(level)) + (level == RareLevel::SSSR ? bonus : 0);
    if (draw < band) {
      rareLevel = level;
      break;
    }
  }

  if (BattleGameSceneManager::Instance().mirroredHalves && quality == Quality::TwoStar && rareLevel == RareLevel::R) {
    rareLevel = RareLevel::SR;
  }

  // In the test, rows without a better profile get a floor instead. Null ranks at -1, so even an
  // empty draw on a TwoStar tile becomes SR.
  if (!ABTestManager::Instance().SummonChanceImproveV1IsBTest() || improved) return;
  const RareLevel floor = quality == Quality::TwoStar     ? RareLevel::SR
                          : quality == Quality::ThreeStar ? RareLevel::SSR
                                                          : RareLevel::R;
  if (floor != RareLevel::R && GetRareLevelRank(rareLevel) < GetRareLevelRank(floor)) rareLevel = floor;
}

DataModule::RareLevel HexContent::GetSummonChanceImproveV1RerollRareLevel() const {
  bool improved = false;
  const std::string_view profile = GetProbabilityProfile(RowOf(quality), improved);
  // Here the recorded price stands for the odds: 300 gives SSSR, 250 SSR, 100 SR and 99 R.
  // RecordPrice must have run before.
  if (!improved) {
    return price > 299 || LegendaryTileGuaranteed ? RareLevel::SSSR
           : price > 249                          ? RareLevel::SSR
           : price > 99                           ? RareLevel::SR
                                                  : RareLevel::R;
  }
  // The lowest rarity with any weight wins: "0,70,25,5" gives SR.
  for (const RareLevel level : {RareLevel::R, RareLevel::SR, RareLevel::SSR, RareLevel::SSSR}) {
    if (ReadProbabilityWeight(profile, static_cast<int>(level)) > 0) return level;
  }
  return RareLevel::R;
}

CardBuilding HexContent::RandomArchitectureInfoByRareLevel(RareLevel targetRareLevel) const {
  // Null ranks below R and is drawn as R, so it never reaches the deck.
  return DeckOf(isEnemyHex).RandomOf(GetRareLevelRank(targetRareLevel) > 0 ? targetRareLevel : RareLevel::R);
}

void HexContent::RandomArchitectureInfoAndCardID(bool isInit, const HexMirrorInfo* mirror) {
  // The mirrored tile takes over type and quality but draws its own rarity. Quality comes first
  // because the odds are read from its row. A soldierpile stays one, since RecordHexType leaves
  // that type alone.
  if (isInit && mirror) {
    hexBuildType = mirror->HexType;
    quality = mirror->Quality;
    RandomHexRare();
  }
  if (rareLevel == RareLevel::Null) {
    _info = nullptr;
    RecordHexType();
    return;
  }
  auto& scene = BattleGameSceneManager::Instance();
  CardBuilding building = DeckOf(isEnemyHex).RandomOf(rareLevel, isInit && scene.sceneGoldMineCanCreatCount >= 1);
  if (isInit && building.cardId == BattleDeck::GoldMineId) scene.GoldMineCountLimitRecordHexCreat();

  // The player's artifact may turn it into something legendary of the same faction.
  const BattleDeck& deck = DeckOf(false);
  if (ABTestManager::Instance().NewArtifactsPlayIsBTest() && !isEnemyHex && !LegendaryTileGuaranteed &&
      !BattleGameManager::Instance().playerNowGameOpenGoldCardEd && rareLevel != RareLevel::SSSR && building.info &&
      deck.Contains(building.cardId)) {
    const auto faction = static_cast<DataModule::CardFettersType>(
        ToInt(DataManager::GlobalInfo->heroCardInfos.Get(building.cardId).cardFetters));
    const float chance = faction == DataModule::CardFettersType::Null
                             ? 0
                             : PropManager::Instance().GetEquippedArtifactTraitPercent(
                                   faction, DataModule::ArtifactTraitAttrType::LegendarySummonChancePercent);
    // Without a chance the shared dice are not rolled at all.
    if (chance > 0 && chance > Dice::Shared().Value()) building = deck.RandomLegendaryOf(faction);
  }
  Hold(std::move(building));
}

// The rarity of the card replaces the drawn one, so a building swapped for a legendary one turns
// the tile's rarity with it. Without a building the rarity stays.
void HexContent::Hold(CardBuilding building) {
  _info = building.info;
  _id = std::move(building.cardId);
  if (_info) rareLevel = ToEnum<RareLevel>(DataManager::GlobalInfo->heroCardInfos.Get(_id).rareLevel);
  RecordHexType();
}

// The price does not look at the rarity: unless the tile is guaranteed, it still costs what its
// quality costs.
void HexContent::ChooseLegendary() {
  rareLevel = RareLevel::SSSR;
  Hold(DeckOf(isEnemyHex).RandomOf(RareLevel::SSSR));
  RecordPrice();
}

// Works with the rarity already in rareLevel; a new one has to be set before the call.
void HexContent::ChooseAnew() {
  RandomArchitectureInfoAndCardID();
  if (_id == BattleDeck::GoldMineId) quality = Quality::OneStar;
  RecordPrice();
}

// Changes the rarity alone, so it has to run before the building is drawn. An uncharted tile gets
// Null, and the next draw leaves it empty.
void HexContent::LowerLegendary() {
  if (rareLevel != RareLevel::SSSR || LegendaryTileGuaranteed) return;
  rareLevel = quality == Quality::OneStar     ? RareLevel::R
              : quality == Quality::TwoStar   ? RareLevel::SR
              : quality == Quality::ThreeStar ? RareLevel::SSR
                                              : RareLevel::Null;
}

// A type name that does not parse changes hexBuildType not at all. On uncharted land hexBuildType
// gets the real type while hexUIType keeps the secret.
void HexContent::RecordHexType() {
  if (hexBuildType == HexType::soldierpile) return;
  const auto type = _info ? engine::ParseEnum<HexType>(_info->type) : HexType::UnCharted;
  if (type) hexBuildType = *type;
  if (quality == Quality::UnCharted) {
    hexUIType = HexType::UnCharted;
  } else if (_info && type) {
    hexUIType = *type;
  }
}

// Below eight arenas, or before the skill tutorial is complete, a soldierpile stays as it is.
// After that, one without a building takes the type of its sign, and a defense building sets both
// types.
void HexContent::RepairSoldierPile() {
  constexpr int kArenasWithPiles = 8;
  if (hexBuildType != HexType::soldierpile || ArenaManager::Instance().GetUnLockArenaCount() < kArenasWithPiles ||
      !StrConstants::TutorialIds::IsSkillTutorialComplete()) {
    return;
  }
  if (!_info) {
    hexBuildType = hexUIType;
  } else if (_info->type == "defense") {
    hexBuildType = hexUIType = HexType::defense;
  }
}

bool HexContent::IsGoldMine() const {
  return _info && _info->id == BattleDeck::GoldMineId;
}

const GlobalHexInfo& HexContent::GetLandPriceHexGlobalInfo() const {
  const auto& rows = DataManager::GlobalInfo->hexInfos;
  // Without the legendary row the one at position 2 serves, and RecordPrice then puts 300 in place
  // of its price.
  if (LegendaryTileGuaranteed) {
    const GlobalHexInfo* row = rows.Find(kLegendaryLandHexGlobalInfoId);
    return row ? *row : rows.at(2);
  }
  return IsGoldMine() ? rows.at(0) : RowOf(quality);
}

void HexContent::RecordPrice() {
  const GlobalHexInfo& row = GetLandPriceHexGlobalInfo();
  price = LegendaryTileGuaranteed && row.id != kLegendaryLandHexGlobalInfoId ? kLegendaryPrice : row.price;
}

bool HexContent::IsCardInDeck() const {
  return DeckOf(isEnemyHex).Contains(_id);
}

}  // namespace GameModule
