// What the rows promise to each other beyond what one cell can tell.
#include <array>
#include <cmath>
#include <map>
#include <set>

#include "engine/base/Text.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/ArenaEnemyCardsInfo.h"
#include "game/data/tables/EnemyDifficultLevelInfos.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalCardTalent2Info.h"
#include "game/data/tables/GlobalCardTalentV3CardUnlockInfo.h"
#include "game/data/tables/GlobalCardTalentV3TalentInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalHexInfo.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalMainCityBuildTalentInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalMapInfo.h"
#include "game/data/tables/GlobalPolygonArenaInfo.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"

namespace DataModule {
namespace {

using ToolModule::StringTool::ToFloat;
using ToolModule::StringTool::ToInt;
using Tile = std::pair<int, int>;  // column and z

const GlobalInfo& Info() {
  static GlobalInfo* info = [] {
    auto* made = new GlobalInfo;
    made->InitInfo().Take();
    return made;
  }();
  return *info;
}

Tile At(std::string_view x, std::string_view z) {
  return {static_cast<int>(std::lround(ToFloat(x) / 1.73f)), ToInt(z)};
}

// A board: both towers with all tiles around them, every tile within reach, as many tiles for one side as for the
// other.
void CheckBoard(const std::string& name, std::string_view size, std::string_view holes, std::string_view towers,
                bool circle) {
  SCOPED_TRACE(name);
  const auto sizes = engine::Split(size, ',');
  const float width = ToFloat(sizes[0]), depth = ToFloat(sizes[1]);
  std::set<Tile> board;
  for (int column = -9; column <= 9; ++column) {
    for (int z = static_cast<int>(-depth); z <= depth; ++z) {
      const float x = 1.73f * static_cast<float>(column);
      const bool inside = circle ? std::hypot(x, static_cast<float>(z)) < depth + 0.865f && (column != 0 || z != 0)
                                 : static_cast<float>(z) > -depth;
      if ((column + z) % 2 == 0 && std::abs(x) <= width && inside) board.insert({column, z});
    }
  }
  if (!holes.empty()) {
    for (const auto hole : engine::Split(holes, ';')) {
      const auto place = engine::Split(hole, ',');
      EXPECT_EQ(board.erase(At(place[0], place[2])), 1u) << hole;
    }
  }
  const auto neighbours = [](Tile t) {
    return std::array<Tile, 6>{{{t.first, t.second + 2},
                                {t.first, t.second - 2},
                                {t.first + 1, t.second + 1},
                                {t.first + 1, t.second - 1},
                                {t.first - 1, t.second + 1},
                                {t.first - 1, t.second - 1}}};
  };
  std::vector<Tile> open;
  for (const auto tower : engine::Split(towers, ',')) {
    const auto key = engine::Split(tower, '_');
    open.push_back(At(key[0], key[2]));
    EXPECT_TRUE(board.count(open.back())) << tower;
    for (const Tile& near : neighbours(open.back())) EXPECT_TRUE(board.count(near)) << tower << " " << near.second;
  }
  int balance = 0;
  for (const auto& [column, z] : board) balance += z > 0 || (circle && z == 0 && column < 0) ? 1 : -1;
  EXPECT_EQ(balance, 0);
  open.pop_back();
  std::set<Tile> reached(open.begin(), open.end());
  while (!open.empty()) {
    const Tile tile = open.back();
    open.pop_back();
    for (const Tile& near : neighbours(tile))
      if (board.count(near) && reached.insert(near).second) open.push_back(near);
  }
  EXPECT_EQ(reached.size(), board.size());
}

TEST(RowsTest, BoardsAreFairAndConnected) {
  EXPECT_EQ(Info().polygonArenaInfos.size(), 100u);
  for (const auto& row : Info().polygonArenaInfos)
    CheckBoard(row.id, row.arenaMapSize, row.mapExcludingHexPos, row.mainTowerPosKey, false);
  for (const auto& row : Info().arenaInfos) {
    const auto sizes = engine::Split(row.arenaMapSize, ';'), towers = engine::Split(row.mainTowerPosKey, ';');
    ASSERT_EQ(sizes.size(), 3u);
    for (std::size_t shape = 0; shape < 3; ++shape)
      CheckBoard(row.id, sizes[shape], shape == 1 ? row.mapExcludingHexPos : "", towers[shape], shape == 2);
  }
}

// The opponent's deck takes one card of each rarity out of the groups of its mix, whichever it happens to draw, then
// fills each group. No draw may leave a rarity without a card.
TEST(RowsTest, EveryMixOfCardsFillsADeck) {
  using Counts = std::array<int, 9>;
  // How many cards of each rarity a group has.
  std::array<std::array<int, 4>, 9> groups{};
  for (const auto& card : Info().heroCardInfos) {
    if (card.id == "1001") continue;
    const int people = ToInt(card.cardFetters), way = ToInt(card.atkType);
    const std::size_t group = people != 3 ? static_cast<std::size_t>((people == 0   ? 0
                                                                      : people == 2 ? 2
                                                                                    : 4) +
                                                                     way)
                                          : (card.type == "defense" ? 8u
                                             : way == 0             ? 6u
                                                                    : 7u);
    ++groups[group][static_cast<std::size_t>(card.RareLevel())];
  }
  for (const auto& row : Info().arenaEnemyCardsInfoList) {
    const Counts counts = {row.orcMeleeCount,     row.orcRangeCount,     row.humanMeleeCount,
                           row.humanRangeCount,   row.undeadMeleeCount,  row.undeadRangeCount,
                           row.machineMeleeCount, row.machineRangeCount, row.machineDefenseCount};
    int sum = 0;
    for (std::size_t group = 0; group < 9; ++group) {
      int cards = 0;
      for (const int each : groups[group]) cards += each;
      EXPECT_LE(counts[group], cards) << "mix " << row.id;
      sum += counts[group];
    }
    EXPECT_EQ(sum, 7) << "mix " << row.id;
    std::set<Counts> left = {counts};
    for (std::size_t rarity = 0; rarity < 4; ++rarity) {
      std::set<Counts> next;
      for (const Counts& state : left) {
        bool found = false;
        for (std::size_t group = 0; group < 9; ++group) {
          if (state[group] == 0 || groups[group][rarity] == 0) continue;
          found = true;
          Counts after = state;
          --after[group];
          next.insert(after);
        }
        EXPECT_TRUE(found) << "mix " << row.id << " may find no card of rarity " << rarity;
      }
      left = next;
    }
  }
}

TEST(RowsTest, TilesFindTheirRows) {
  // Tiles ask for their row by quality, and for the legendary one by its id.
  ASSERT_EQ(Info().hexInfos.size(), 5u);
  EXPECT_EQ(Info().hexInfos[4].id, "1005");
}

// Whoever has a card can learn something with it under both talent systems, and it is not what another card learns.
TEST(RowsTest, EveryCardLearnsInItsOwnWay) {
  std::map<std::string, std::string> learnt;  // the craft and the art, or the skill, and whose they are
  std::map<std::string, std::set<std::string>> series;
  for (const auto& entry : Info().globalCardTalentV3CardUnlockInfos)
    series[entry.cardId].insert(Info().globalCardTalentV3TalentInfoDic.Get(entry.talentId).talentSeriesId);
  for (const auto& card : Info().heroCardInfos) {
    const auto* talents = Info().globalCardTalent2BaseInfoDic.Find(card.id);
    ASSERT_EQ(talents != nullptr, card.id != "1001") << card.id;
    if (!talents) continue;
    for (const auto& kit : {talents->cardEpicTalent, talents->cardGoldTalent}) {
      const auto [other, isNew] = learnt.emplace(kit, card.id);
      EXPECT_TRUE(isNew) << card.id << " learns " << kit << " as " << other->second << " does";
    }
    EXPECT_EQ(series[card.id].size(), 4u) << card.id;
  }
}

// The main city finds the neighbours of a tile by their keys, and needs the castle and all six around it. Land that
// nobody can reach would never open.
TEST(RowsTest, TheCityIsOneLand) {
  constexpr float side = 1.7320508f;
  const std::array<engine::Vec3, 6> steps{
      {{-side, 0, 1}, {0, 0, 2}, {side, 0, 1}, {side, 0, -1}, {0, 0, -2}, {-side, 0, -1}}};
  std::set<std::string> land, reached = {"0_0_0"};
  for (const auto& tile : Info().tileInfos) EXPECT_TRUE(land.insert(tile.tileKey).second) << tile.tileKey;
  for (std::vector<std::string> open = {"0_0_0"}; !open.empty();) {
    const engine::Vec3 place = FromPositionKey(open.back());
    const bool isCastle = open.back() == "0_0_0";
    open.pop_back();
    for (const engine::Vec3& step : steps) {
      const std::string key = ToPositionKey(place + step);
      if (isCastle) EXPECT_TRUE(land.count(key)) << key;
      if (land.count(key) && reached.insert(key).second) open.push_back(key);
    }
  }
  EXPECT_EQ(reached, land);
}

// Whoever holds all land stands against the last arena's hard opponents as a beginner stands against the first's.
TEST(RowsTest, TheWholeCityMatchesTheLastOpponents) {
  const GlobalMainCityTitleInfo& title = Info().mainCityTitleInfos.back();
  std::map<std::string, float> tower = {{"1001", static_cast<float>(title.attack)},
                                        {"1002", static_cast<float>(title.hp)},
                                        {"1003", static_cast<float>(title.gold)}};
  for (const auto& tile : Info().tileInfos)
    for (const auto& row : Info().mainCityTalentInfos)
      if (row.assetInfoId == tile.buildModelId) tower[row.buildType] += static_cast<float>(row.talentNum);
  const auto* hard = Info().enemyDifficultLevelInfoDic.Find(3 * static_cast<int>(Info().arenaInfos.size()) + 1);
  ASSERT_TRUE(hard);
  const auto levels = engine::Split(hard->newMainCityLevel, ','),
             coins = engine::Split(hard->newMainCityCoinRange, ',');
  for (const std::string id : {"1001", "1002"}) {
    const std::string& formula = Info().talentFormulasInfoDic.Find(id)->numFormulas;
    EXPECT_NEAR(tower[id] / ToolModule::FormulaTool::EvaluateFormulaFloat(formula, levels[0]), 1, 0.1) << id;
  }
  // Its tower brings what the player has from his own and from a mine.
  const std::string& mine = Info().architectureInfoDic.Find("1001")->attack;
  const float most = tower["1003"] + ToolModule::FormulaTool::EvaluateFormulaFloat(mine, "15");
  EXPECT_GE(ToFloat(coins[0]), tower["1003"]);
  EXPECT_LE(ToFloat(coins[1]), most);
}

}  // namespace
}  // namespace DataModule
