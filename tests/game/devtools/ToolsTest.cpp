// What developers do to a running game, and their tools beside it.
#include "engine/json/JsonValue.h"
#include "engine/platform/Program.h"
#include "engine/storage/Settings.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/devtools/cheats/DeveloperActions.h"
#include "game/devtools/importer/FeishuSheetData.h"
#include "game/devtools/mapeditor/MapSheet.h"
#include "game/devtools/samples/NakamaLeaderboardManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/kit/Player.h"

namespace GameModule {
namespace {

using DataModule::DataManager;
using testing::ElementsAre;

class Cheats : public kit::Player {
 protected:
  Cheats() {
    UseShippedTables();
    NewPlayer();
    engine::Program::SetDevelopment(true);
  }
  // The chosen map is static and the settings are shared, so both are emptied. The test of the
  // arena shapes counts on starting without a map.
  ~Cheats() override {
    engine::Program::SetDevelopment(false);
    CheatManager::polygonMapId.clear();
    engine::Settings::Shared().DeleteAll();
  }
};

TEST_F(Cheats, AreOpenToDevelopersAndToWhoeverKnowsTheCode) {
  EXPECT_TRUE(CheatManager::OpenCheating());
  engine::Program::SetDevelopment(false);
  CheatManager& cheats = CheatManager::Instance();
  // An empty code matches nothing, not even empty input. A build without a code can therefore not
  // be opened by leaving the field blank.
  for (const auto& [code, typed] : {std::pair("", ""), std::pair("", "x"), std::pair("right", "wrong")}) {
    EXPECT_FALSE(cheats.OpenCheat(code, typed));
    EXPECT_FALSE(CheatManager::OpenCheating());
  }
  EXPECT_TRUE(cheats.OpenCheat("right", "right"));
  EXPECT_TRUE(CheatManager::OpenCheating());
  // Access won by the code lasts until it is closed, and the destructor only resets the
  // development switch.
  cheats.CloseCheat();
}

// Opening the second arena also raises the trophies to what the first one requires, and the
// highest trophy count with them, so the player looks as if he had earned it.
TEST_F(Cheats, TrophiesFollowTheArenas) {
  DeveloperActions::Run("LineArenaUnLockNext");
  EXPECT_EQ(ArenaManager::Instance().GetUnLockArenaCount(), 2);
  const int trophies = DataManager::GlobalInfo->arenaInfos[0].completeTrophyRequire;
  EXPECT_EQ(UserResourcesManager::Instance().GetResourceCount(StrConstants::ResourcesId::Trophy), trophies);
  EXPECT_EQ(DataManager::newUserData->playerCoreData->TheHighestTrophy, trophies);
}

TEST_F(Cheats, GoThroughAllShapesOfTheOpenArenas) {
  auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  // Exactly five arenas are open. The taps go through four maps, and the fifth tap is back at the
  // first.
  for (std::size_t i = 0; i < 5; ++i) arenas[i]->isUnLock = true;
  std::vector<std::string> maps;
  for (int tap = 0; tap < 5; ++tap) {
    DeveloperActions::Run("PolyMap_ChangeMap");
    maps.push_back(CheatManager::polygonMapId);
  }
  EXPECT_THAT(maps, ElementsAre("0205", "0305", "0405", "0505", "0205"));
}

// --- The land of the city

using GenerateMapEditer::MapSheet;
using GenerateMapEditer::MapTile;

TEST(MapEditor, WritesWhatItReads) {
  std::vector<MapTile> tiles;
  for (const engine::Vec3 place : MapSheet::Grid(1, 20, 20))
    tiles.push_back({.tileKey = DataModule::ToPositionKey(place)});
  ASSERT_EQ(tiles.size(), 471u);
  EXPECT_EQ(tiles[0].tileKey, "0_0_0");
  EXPECT_EQ(tiles[1].tileKey, "-1.73_0_1");
  // One tile gets values in many columns while the others keep their defaults, so both kinds go
  // through writing and reading.
  tiles[7].tileTypeID = "20001";
  tiles[7].humanType = "1";
  tiles[7].humanNumber = "12";
  tiles[7].eventType = "5";
  tiles[7].enemyCards = {"1001", "1004"};
  std::vector<const MapTile*> land;
  // These pointers lead into tiles, which must not grow from here on.
  for (const MapTile& tile : tiles) land.push_back(&tile);

  const std::vector<std::string> texts = MapSheet::Write(land);
  std::vector<std::size_t> sizes;
  for (const std::string& text : texts) sizes.push_back(engine::JsonValue::Parse(text)->AsList()->size());
  // The land is split into texts of at most 101 tiles: 4 * 101 + 67 = 471, so no tile is lost or
  // doubled.
  EXPECT_THAT(sizes, ElementsAre(101, 101, 101, 101, 67));
  const auto read = MapSheet::Read(texts);
  ASSERT_TRUE(read) << read.Error();
  std::vector<const MapTile*> again;
  // What was read is looked up by key, so the original list restores the order. Without that, the
  // second writing could differ although the tiles agree.
  for (const MapTile& tile : tiles) again.push_back(&read->at(tile.tileKey));
  EXPECT_EQ(MapSheet::Write(again), texts);
}

// --- Beside the game

TEST(Spreadsheet, BecomesAnObjectForEachRow) {
  const auto json = [](const char* rows) {
    // An empty result counts as a failure, which is different from a success with empty text.
    const auto text = DataModule::FeishuTempData::FeishuSheetData::ValuesToJson(*engine::JsonValue::Parse(rows));
    return text ? *text : "failed";
  };
  // The first row names the columns. The 1 under the nameless column is left out, numbers become
  // text and texts are trimmed. The rows whose id is blank or null are dropped.
  EXPECT_EQ(json(R"([["id", "name", ""], [7, " Ann ", 1], [" ", "x", 2], [null, "y"]])"),
            R"([{"id":"7","name":"Ann"}])");
  // Two backslashes in a cell become a bar. A null cell gives an empty text, while a cell missing
  // at the row's end leaves its key out.
  EXPECT_EQ(json(R"([["id", "text"], ["1", "a\\\\u4e00"], ["2", null], ["3"]])"),
            R"([{"id":"1","text":"a|u4e00"},{"id":"2","text":""},{"id":"3"}])");
  EXPECT_EQ(json(R"([["id"]])"), "");
  // Refused are a sheet without a header, one that is no list, a row that is null or empty, and a
  // row with more cells than there are columns.
  for (const char* wrong : {"[]", "null", R"([["id"], null])", R"([["id"], []])", R"([["id"], [1, 2]])"}) {
    EXPECT_EQ(json(wrong), "failed") << wrong;
  }
}

TEST(Leaderboard, ShowsThePlayerAsHeIsNow) {
  using NakamaHttp::PlayerData;
  const auto player = [](const char* id, int points) {
    PlayerData data;
    data.UserId = id;
    data.Points = points;
    return data;
  };
  const auto order = [&](int points) {
    std::string ids;
    const std::vector<PlayerData> top{player("a", 50), player("b", 30), player("me", 20), player("c", 10)};
    for (const PlayerData& each :
         Brightmast::NakamaExample::NakamaLeaderboardManager::PutPlayer(top, player("me", points))) {
      ids += each.UserId + " ";
    }
    return ids;
  };
  // The stale entry with 20 points is replaced by the current one. At 30 the player ties with b
  // and is placed before him; at 5 he comes last; with 0 he isn't listed at all.
  EXPECT_EQ(order(30), "a me b c ");
  EXPECT_EQ(order(5), "a b c me ");
  EXPECT_EQ(order(0), "a b c ");
}

}  // namespace
}  // namespace GameModule
