/*
 * Checks the loading of the game's JSON tables and the values that single rows derive from their
 * columns. The fixture gives GlobalInfo a loader that reads the build's assets, or text that a
 * test has put in replace under the file's name. A flag that decides between files has to be set
 * before Init, since the choice is made while the tables load. The plain row tests load nothing:
 * they fill a row by hand and compare what its methods return.
 */
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

#include "BuildPaths.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/tables/ArchitecturePropertyTemp.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalCardTalentInfo.h"
#include "game/data/tables/GlobalGoldTalentVariantLevelParamInfo.h"
#include "game/data/tables/GlobalGoldTalentVariantRouteInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalPropRareLevelInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/data/tables/RolePropertyTemp.h"
#include "game/data/tables/SeasonConfig.h"
#include "game/data/tables/TableLoad.h"
#include "game/data/tables/TrainingHexConfig.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/data/tables/WeeklyClashConfig.h"

namespace DataModule {
namespace {

class TablesTest : public testing::Test {
 protected:
  // The handler captures this, so the destructor has to put an empty one in its place before the
  // fixture is gone. Starting from an empty set of flags keeps those of an earlier test out of
  // this one.
  TablesTest() {
    engine::Log::SetHandler(
        [this](engine::LogLevel, std::string_view text, std::string_view) { logged.append(text).append("\n"); });
    SetFlags("{}");
  }
  ~TablesTest() override { engine::Log::SetHandler({}); }

  void SetFlags(const std::string& json) {
    // The process id in the name keeps test processes that run side by side from overwriting each
    // other's flags.
    const std::string file = std::string(BF_BUILD_DIR) + "/tables-test-flags-" + std::to_string(getpid()) + ".json";
    std::ofstream(file) << json;
    auto& tests = SDKModule::ABTestManager::Instance();
    SDKModule::ABTestManager::UseFile(file);
    // Init has to finish before the file is removed below, and Take brings out an exception that
    // it ended with.
    tests.Init().Take();
    std::filesystem::remove(file);
  }
  // The tables of the build, but for those that a test replaces.
  engine::Task<std::string> Load(std::string path) {
    // The key is the bare file name. For a path without a slash rfind gives npos, and npos + 1
    // wraps to 0, so the whole path is the key.
    const auto replaced = replace.find(path.substr(path.rfind('/') + 1));
    // A test writes plain JSON; it is gzipped and then put in Base64 so that it arrives in the
    // same packing as the files read below.
    if (replaced != replace.end()) co_return engine::Base64(engine::Gzip(replaced->second));
    std::ifstream in(std::string(BF_BUILD_DIR) + "/assets/" + path, std::ios::binary);
    if (!in) throw std::runtime_error("missing: " + path);
    co_return std::string(std::istreambuf_iterator<char>(in), {});
  }
  // What InitInfo says when it fails.
  std::string Init() {
    // The loader never suspends, so the task has to be done as soon as the call returns. Nothing
    // here would drive it any further.
    auto task = info.InitInfo();
    EXPECT_TRUE(task.Done());
    try {
      task.Take();
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  }

  std::map<std::string, std::string> replace;
  std::string logged;
  // The loader reaches back into replace through this. Being the last member, info is destroyed
  // before the map that its loader reads.
  GlobalInfo info{[this](std::string path) { return Load(std::move(path)); }};
};

TEST_F(TablesTest, ARunLoadsAllTables) {
  EXPECT_EQ(Init(), "");
  EXPECT_EQ(info.hadLoadInfo.size(), TableLoads().size());
  EXPECT_TRUE(info.loadingConfig.empty());
  // 36 entries from 1003 on would end at 1038 if they followed each other, so the list has a gap
  // and can't be rebuilt by counting.
  EXPECT_EQ(info.HeadShotIDS.size(), 36u);
  EXPECT_EQ(info.HeadShotIDS.front(), "1003");
  EXPECT_EQ(info.HeadShotIDS.back(), "1039");
  EXPECT_TRUE(info.heroCardInfos.Find("1039"));
  EXPECT_FALSE(info.heroCardInfos.Find("1040"));
  // Equal sizes mean that no two tiles share a key.
  EXPECT_EQ(info.tileInfos.size(), info.tileInfoDic.size());
}

// The same table as in the test above, but with eight more head shots: 44 instead of 36, and the
// last id moves from 1039 to 1047.
TEST_F(TablesTest, AFlagPicksTheOtherFile) {
  SetFlags(R"({"NewCardsV2":1})");
  EXPECT_EQ(Init(), "");
  EXPECT_TRUE(info.heroCardInfos.Find("1040"));
  EXPECT_EQ(info.HeadShotIDS.size(), 44u);
  EXPECT_EQ(info.HeadShotIDS.back(), "1047");
}

TEST_F(TablesTest, ADamagedTableEndsTheStartByName) {
  const struct {
    const char* text;
    bool loads;
  } cases[] = {
      {R"([{"id":"1","danName":"x"},{"id":"1"}])", true},        // a list without a dictionary takes any rows
      {R"([{"id":"1","danName":7}])", false},                    // a number where a text belongs
      {R"([{"id":"1"})", false},                                 // broken off
      {R"([])", true},                                           // no rows are fine
      {R"([{"id":"1","new":{"a":[1,2]},"danName":"x"}])", true}  // columns that the class lacks are ignored
  };
  for (const auto& each : cases) {
    // One info goes through all the cases, so the table is loaded again in each round. That is why
    // the log is searched for the message about repeated loading afterwards.
    replace["GlobalDanInfoSheet2.json"] = each.text;
    const std::string failure = Init();
    EXPECT_EQ(failure.empty(), each.loads) << each.text << failure;
    // The failure names the file exactly when the table is refused.
    EXPECT_EQ(failure.find("GlobalDanInfoSheet2.json") != failure.npos, !each.loads);
    // A run without failures leaves this empty by itself. After a refused table it is emptied by
    // hand, so that the next round starts from the same state.
    info.loadingConfig.clear();
  }
  EXPECT_NE(logged.find("配置文件文件多次加载："), logged.npos);
  EXPECT_NE(logged.find("加载json文件失败：01FirstBundle/JsonData/GlobalDanInfoSheet2.json"), logged.npos);
}

// Each replaced table shows another rule for its keys: a repeated arena id refuses the table, a
// repeated rareLevel lets the later row win, and a repeated route lets the first row stay. Only
// the arenas appear in the failure, and the other dictionaries are filled all the same.
TEST_F(TablesTest, DictionariesKeepTheirRules) {
  replace["GlobalArenaInfoSheet2.json"] = R"([{"id":"1001"},{"id":"1001"}])";
  replace["GlobalPropRareLevelInfo.json"] = R"([{"rareLevel":"R","color":"a"},{"rareLevel":"R","color":"b"}])";
  replace["UserLevelInfo.json"] = R"([{"level":4},{"exp":9}])";
  replace["GlobalGoldTalentVariantRouteInfo.json"] =
      R"([{"id":"  ","skillVariantKey":"A"},{"skillVariantKey":"A","cardId":"late"},{"id":"B"}])";
  replace["GlobalGoldTalentVariantLevelParamInfo.json"] =
      R"([{"variantId":" V ","talentSystemVersion":"BattleOverhaulV1","talentLevel":2,"value1":5}])";
  EXPECT_EQ(Init(), "These tables can't be loaded: 01FirstBundle/JsonData/GlobalArenaInfoSheet2.json");

  EXPECT_EQ(info.globalPropRareLevelInfoDic.Get("R").color, "b");
  // The second row has no level, so it is kept under 0, the default of the number.
  EXPECT_EQ(info.UserLevelDic.Get(0).exp, 9);
  EXPECT_EQ(info.UserLevelDic.Find(5), nullptr);
  EXPECT_THROW(info.UserLevelDic.Get(5), std::out_of_range);
  // The first row's id is blank, so its skillVariantKey A becomes the key. The second row comes to
  // A as well and is dropped, which leaves A and B, and A without the cardId "late".
  EXPECT_EQ(info.globalGoldTalentVariantRouteInfoDic.size(), 2u);
  EXPECT_EQ(info.globalGoldTalentVariantRouteInfoDic.Get("A").cardId, "");
  // The key joins three columns with bars after trimming, so " V " becomes V.
  EXPECT_EQ(info.globalGoldTalentVariantLevelParamInfoDic.Get("V|BattleOverhaulV1|2").value1, 5);
  EXPECT_EQ(info.danInfos.Find("no such id"), nullptr);
}

TEST(TableRowTest, DerivedProperties) {
  GlobalHeroCardInfo card;
  card.iconPath = ";A;;B";
  card.showModelPath = "P";
  card.rareLevel = "SSR";
  // Empty parts of ";A;;B" are skipped, which leaves A and B. Levels count from 1 and are clamped:
  // 0 gives A and 9 gives B. The level -1 returns the raw text, and -2 the model path.
  const std::pair<int, const char*> icons[] = {{1, "A"}, {0, "A"}, {2, "B"}, {9, "B"}, {-1, ";A;;B"}, {-2, "P"}};
  for (const auto& [level, path] : icons) EXPECT_EQ(card.GetIconPath(level), path);
  EXPECT_EQ(card.RareLevel(), 2);
  EXPECT_EQ(card.BgIconPath(), "02CoreGameBundle/Sprites/HeroCardPanel/bmp_BF_kp_wzd_4.png");

  GlobalArchitectureInfo building;
  building.id = "1001";
  building.prefabPath = "P;Q";
  // The number picks a part of prefabPath, counted from 0, and the flag picks the colour. An index
  // past the last part, as 2 is below, gives an empty path.
  EXPECT_EQ(building.GetPath(true, 1), "Q_Blue.prefab");
  building.id = "1004";
  EXPECT_EQ(building.GetPath(false, 0), "P_Red_New.prefab");
  EXPECT_EQ(building.GetPath(false, 2), "");

  GlobalIAPInfo product;
  product.id = "com.tovrin.brackenfall.weeklyheropack2";
  product.rewardB = "20005:100;10001:1;20006:15;20006:x;20005:10,1;";
  // The weekly pack halves its amounts in whole numbers: 100 becomes 50 and 15 becomes 7, while 1
  // stays 1. Entries whose amount isn't a plain number, such as x or 10,1, pass through unchanged.
  EXPECT_EQ(product.reward(), "20005:50;10001:1;20006:7;20006:x;20005:10,1;");
  product.id = "com.tovrin.brackenfall.gem1";
  EXPECT_EQ(product.reward(), product.rewardB);

  GlobalGoldTalentVariantRouteInfo route;
  route.legacyVariantAId = "  ";
  route.variantAId = "A";
  route.enableInV3 = " Yes";
  // A legacy id of blanks counts as missing, so variantAId steps in. The switch below is trimmed
  // before it is read, and an unset one means no.
  EXPECT_EQ(route.EffectiveLegacyDefaultVariantId(), "A");
  EXPECT_TRUE(route.EnableInV3());
  EXPECT_FALSE(route.EnableInLegacyV2());

  GlobalCardTalentInfo talent;
  talent.triggerTiming = "onAttack";
  EXPECT_THROW(talent.GetTriggerType(), std::invalid_argument);
}

// Columns may hold formulas, in which x1 is the level. At level 3 the hp are 100*3+3 = 303, and
// 79/10 is cut to 7, not rounded.
TEST(TableRowTest, FiguresOfALevel) {
  GlobalRoleInfo unit;
  unit.id = "1003";
  unit.hp = "100*x1+x2";
  unit.attack = "79/10";
  unit.atkRange = 2.5f;
  unit.atkType = "1";
  const RolePropertyTemp role(unit, 3, RareLevel::SSR);
  EXPECT_EQ(role.hp, 303);
  EXPECT_EQ(role.maxHp, 303);
  EXPECT_EQ(role.attack, 7);
  EXPECT_EQ(role.atkRange, 2.5f);
  EXPECT_EQ(role.atkType, AtkType::SkyAndLand);

  GlobalArchitectureInfo building;
  building.type = "barracks";
  building.hp = "10*x2";
  building.spawnTime = "2500";
  building.attack = "4";
  EXPECT_EQ(ArchitecturePropertyTemp(building, 1, RareLevel::R).spawnTime, 2500);
  building.type = "resources";
  building.spawnTime = "10-x1";
  building.attack = "8+2*x1";
  const ArchitecturePropertyTemp mine(building, 3, RareLevel::R);
  EXPECT_EQ(mine.spawnTime, 7);
  EXPECT_EQ(mine.attack, 14);
}

TEST(TableRowTest, FixedTiles) {
  // Entries are split at semicolons and their fields at colons. The second is dropped because its
  // place has two coordinates instead of three, the last because it has no quality, so two of four
  // remain.
  const auto tiles = TrainingHexConfig::Parse(
      "1.73,0,-5:legendarytile:UnCharted;1,2:barracks:OneStar;1.73,0,1:GoldMine:TwoStar:1001:open;0,0,2:defense");
  ASSERT_EQ(tiles.size(), 2u);
  EXPECT_TRUE(tiles[0].isLegendaryTile);
  EXPECT_EQ(tiles[0].hexType, HexType::barracks);
  EXPECT_EQ(tiles[0].quality, Quality::ThreeStar);
  EXPECT_EQ(tiles[1].hexType, HexType::resources);
  EXPECT_EQ(tiles[1].quality, Quality::TwoStar);
  EXPECT_EQ(tiles[1].fixedCardId, "1001");
  EXPECT_EQ(tiles[1].endTriggerEventId, "open");
}

// A season lasts 28 days, so the second starts 28 days after the date in the flag and ends a
// minute before the third. Clash 5 is the first of season 2, which makes four clashes to a season.
TEST_F(TablesTest, SeasonsAndClashes) {
  SetFlags(R"({"SeasonConfigZandor":{"Season1StartTime":"2025_10_27"}})");
  const auto at = [](engine::DateTime time) { return time.ToString("yyyy-MM-dd HH:mm"); };
  const SeasonConfig season(2);
  EXPECT_EQ(at(season.GetStartTime()), "2025-11-24 00:00");
  EXPECT_EQ(at(season.GetEndTime()), "2025-12-21 23:59");
  EXPECT_EQ(at(season.GetRewardEndTime()), "2025-12-24 23:58");
  EXPECT_EQ(season.GetLeaderboardId(), "Season2B");
  const WeeklyClashConfig clash(5);
  EXPECT_EQ(at(clash.GetStartTime()), "2025-11-27 00:00");
  EXPECT_EQ(at(clash.GetBattleStartTime()), "2025-11-28 20:00");
  EXPECT_EQ(at(clash.GetBattleEndTime()), "2025-11-30 23:00");
  EXPECT_EQ(at(clash.GetEndTime()), "2025-12-02 23:59");
  EXPECT_EQ(clash.GetLeaderboardId(), "Season2_WeeklyClash1B");
}

}  // namespace
}  // namespace DataModule
