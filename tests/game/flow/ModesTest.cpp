// Ways to fight that wait behind switches.
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/GenerateHexBehaviour.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRewards.h"
#include "game/battle/flow/GoldMineRevampManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalPolygonArenaInfo.h"
#include "tests/game/board/BoardKit.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;
using DataModule::MapType;

// Switches modes on for the length of a scope and checks the board, the mines, the guide and the
// rewards that come of it. An On is mostly made before StartBattle, because a battle keeps the
// modes it began with. Take then hands tiles over and lets time pass, and Leave breaks the battle
// off so that another can start. Switches, managers and the player's record are shared by the
// tests, so what one sets can reach the next unless it is set back.
class BattlesBehindSwitches : public BoardTest {
 protected:
  struct On {
    explicit On(bool& mode) : mode(mode) { mode = true; }
    // Goes to false, not to what it was before, so two of these for one switch must not be nested.
    ~On() { mode = false; }
    bool& mode;
  };

  // Ends the battle without GameEnd, so no winner is declared; the step gives one frame to what
  // the end of the board sets off.
  static void Leave() {
    CoreGameManager::Gaming = false;
    Board().EndGame();
    Step();
  }
  static std::vector<HexBehaviour*> Mines() {
    std::vector<HexBehaviour*> mines;
    for (const auto& hex : Board().allHexObjBehaviour) {
      if (hex && hex->isGoldMineRevampNode) mines.push_back(hex.Get());
    }
    return mines;
  }
  static DataModule::PlayerGuideData& KnowsTheGame() {
    auto& record = *DataModule::DataManager::newUserData->playerGuideData;
    record.isFirstThroghGame = false;
    record.isTrainingComplete = true;
    return record;
  }
  // The owner changes first and the tile is then opened for that side; 0.8 s pass so that callers
  // see the outcome.
  static void Take(HexBehaviour& hex, bool isEnemy) {
    Board().ChangeSide(hex, isEnemy);
    hex.OpenHex(isEnemy);
    Seconds(0.8);
  }
};

TEST_F(BattlesBehindSwitches, MinesInTheWildLieApartOnEveryMap) {
  const On on(BattleModes::GoldMineRevamp);
  std::vector<std::pair<MapType, std::string>> maps{
      {MapType::RectangleMap, ""}, {MapType::BridgeMap, ""}, {MapType::CircleMap, ""}};
  for (const auto& polygon : DataModule::DataManager::GlobalInfo->polygonArenaInfos) {
    maps.emplace_back(MapType::PolygonMap, polygon.id);
  }
  for (const auto& [type, map] : maps) {
    SCOPED_TRACE(map.empty() ? std::string(engine::EnumName(type)) : map);
    auto* board = engine::SceneObject::Create("Maps")->Add<GenerateHexBehaviour>();
    board->UseMap(type, map);
    board->Generate(GameType::PVP).Forget();
    // Laying the board goes on over several frames, and the manager of the mines shows that they
    // are placed. The limit of 120 keeps a failure from hanging here.
    for (int frame = 0; frame < 120 && !Board().GoldMineRevamp(); ++frame) Step();
    const auto mines = Mines();
    EXPECT_GE(mines.size(), type == MapType::RectangleMap ? 5 : 2);
    int near[2] = {};
    for (const HexBehaviour* mine : mines) {
      HexBehaviour* around[6];
      EXPECT_EQ(mine->GetNeighborHexesNonAlloc(around), 6) << "at the edge";
      EXPECT_FALSE(mine->canOpen);
      for (const HexBehaviour* hex : around) EXPECT_FALSE(hex->isGoldMineRevampNode);
      for (const bool isEnemy : {false, true}) {
        // The comparison adds 0 or 1: mines exactly two tiles from a main tower are counted, and
        // both sides must end with one.
        near[isEnemy] += HexDistance(mine->HexCoord, Board().MainTowerHex(isEnemy)->HexCoord) == 2;
      }
    }
    EXPECT_EQ(std::pair(near[0], near[1]), std::pair(1, 1));
    Leave();
    engine::DestroyNow(&board->Object());
  }
}

TEST_F(BattlesBehindSwitches, AMineBelongsToWhoeverHoldsMoreAroundIt) {
  const On on(BattleModes::GoldMineRevamp);
  StartBattle();
  SampleScenes::StopBuildings();
  HexBehaviour& mine = *Mines().front();
  HexBehaviour* around[6];
  ASSERT_EQ(mine.GetNeighborHexesNonAlloc(around), 6);
  const auto owner = [&] { return std::pair(mine.isEnemyHex, mine.HasGoldMineRevampWallPresence()); };
  // A tile counts for one side or the other, so this sum has to be the same after the mine has
  // changed hands.
  const int all = Board().HexCount(false) + Board().HexCount(true);

  Take(*around[0], false);
  Take(*around[1], false);
  EXPECT_EQ(owner(), std::pair(false, true));
  Take(*around[2], true);
  Take(*around[3], true);
  EXPECT_FALSE(mine.isEnemyHex) << "two against two: he keeps it";
  // The land behind it opens for both.
  EXPECT_TRUE(around[4]->canOpen && around[5]->canOpen);
  // Sets the purse to 0 and refers to it, so coins follows what the ticks pay.
  const int& coins = BattleGameManager::Instance().hasCoin = 0;
  auto& manager = *Board().GoldMineRevamp();
  manager.Tick(20);
  const int paid = coins;
  EXPECT_GT(paid, 0);
  // Three ticks must pay at least three times the first. Were the interval 15 s, one tick of 20
  // would pay once and leave 5, and 60 s would pay four times.
  manager.Tick(20);
  manager.Tick(20);
  EXPECT_GE(coins, 3 * paid) << "what is left of an interval counts";

  // Three against two, so the mine goes over. The player's own first taking is not counted as a
  // switch, which is why the metric says 1.
  Take(*around[4], true);
  EXPECT_TRUE(mine.isEnemyHex);
  EXPECT_EQ(manager.GetMetrics().OwnershipSwitchCount, 1);
  EXPECT_EQ(Board().HexCount(false) + Board().HexCount(true), all);
  BattleGameManager::Instance().SetGamePaused(true);
  const int theirs = AIBehaviourManager::Instance().hasCoin;
  // The mine is the enemy's by now, so it is his purse that must not grow during the pause.
  manager.Tick(100);
  EXPECT_EQ(AIBehaviourManager::Instance().hasCoin, theirs);
  Leave();
  EXPECT_FALSE(Board().GoldMineRevamp());
}

TEST_F(BattlesBehindSwitches, AReturningPlayerMeetsAMineAndALegend) {
  const On on(BattleModes::GoldMineRevamp);
  const auto& record = KnowsTheGame();
  auto& guide = OldPlayerFeatureGuideManager::Instance();
  ASSERT_TRUE(guide.PrepareEntranceGuideRuntime());
  StartBattle();
  EXPECT_FALSE(OldPlayerFeatureGuideManager::IsCurrentGuideGame) << "he began before its entrance did";
  Leave();
  ASSERT_TRUE(guide.PrepareEntranceGuideRuntime()) << "offered once more";
  // Until this call the guide is just prepared: the battle above was an ordinary one, and the
  // offer could be made again.
  guide.CommitPreparedEntranceGuide();
  EXPECT_EQ(guide.GetPreparedOrCurrentGuideKind(), OldPlayerFeatureGuideKind::GoldMineRevampAndLegendaryTile);
  for (const GameType other : {GameType::SeasonPVP, GameType::PVE}) {
    StartBattle(other);
    EXPECT_FALSE(OldPlayerFeatureGuideManager::IsCurrentGuideGame) << "a lesson would settle it";
    Leave();
  }
  // Left before its end, it comes again.
  for (int i = 0; i < 2; ++i) {
    // The first round is left early and must not use up the guide; the second stays open for the
    // checks below.
    StartBattle();
    EXPECT_EQ(Mines().size(), 6) << "only those of its layout: the player is led to other tiles";
    if (i == 0) Leave();
  }
  HexBehaviour &mine = At(1.73f, -11), &way = At(1.73f, -9);
  EXPECT_TRUE(mine.isGoldMineRevampNode);
  EXPECT_TRUE(At(-3.46f, -12).LegendaryTileGuaranteed);
  ASSERT_TRUE(way.canOpen);
  EXPECT_FALSE(mine.HasGoldMineRevampWallPresence());
  // One tile beside the mine is enough to connect it.
  Take(way, false);
  EXPECT_TRUE(mine.HasGoldMineRevampWallPresence());
  EXPECT_EQ(Board().GetGoldMineRevampMetrics().DistinctPlayerConnectedMines, 1);
  guide.OnGuideGameComplete();
  EXPECT_TRUE(record.oldPlayerFeatureGuideCoveredGoldMineRevamp && record.oldPlayerFeatureGuideCoveredLegendaryTile);
  EXPECT_FALSE(guide.PrepareEntranceGuideRuntime());
  Leave();
}

TEST_F(BattlesBehindSwitches, CountFromTheNextBattleOn) {
  // By the older odds two stars may hold something common.
  const Flags flags("{}");
  const auto& record = KnowsTheGame();
  StartBattle();
  // Made after the battle has begun, so they must not touch it: two stars still give common
  // things, and the coverage marked below leaves out the mines.
  const On mines(BattleModes::GoldMineRevamp), stars(BattleModes::MirroredHalves);
  HexContent tile;
  tile.quality = DataModule::Quality::TwoStar;
  int common = 0;
  for (int i = 0; i < 100; ++i) {
    tile.RandomHexRare();
    common += tile.rareLevel == DataModule::RareLevel::R;
  }
  EXPECT_GT(common, 20);
  OldPlayerFeatureGuideManager::MarkFeatureCoverage();
  EXPECT_TRUE(record.oldPlayerFeatureGuideCoveredLegendaryTile);
  EXPECT_FALSE(record.oldPlayerFeatureGuideCoveredGoldMineRevamp);
  Leave();
}

TEST_F(BattlesBehindSwitches, AStakeLeavesTheFreeCoinsOfTheDay) {
  KnowsTheGame();
  const int& today = DataModule::DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned;
  const auto win = [](const char* arena, const char* promised) {
    CoreGameManager::NowPlayEdArenaID = arena;
    EventManager::Instance().TriggerEvent("BetStartGame", std::string(promised));
    return BattleRewards(true)->GetRewardAssetNum(StrConstants::ResourcesId::OutSideCoin);
  };
  {
    const On on(BattleModes::Stakes);
    EXPECT_EQ(win("1002", "360"), 360);
    // Nobody is asked for a stake there, and the day's limit doesn't count.
    EXPECT_EQ(win("1001", "0"), DataModule::DataManager::GlobalInfo->arenaInfos[0].diamondReward);
    EXPECT_EQ(today, 0);
  }
  // The stakes are off again here, so the 140 count towards the free coins of the day, unlike the
  // 360 above.
  EXPECT_EQ(win("1002", "140"), 140);
  EXPECT_EQ(today, 140);
}

TEST_F(BattlesBehindSwitches, BothHalvesHaveTheSameStars) {
  const On on(BattleModes::MirroredHalves);
  StartBattle();
  int compared = 0;
  for (const auto& hex : Board().allHexObjBehaviour) {
    const engine::Vec3 at = hex->Center();
    const HexBehaviour* twin = HexManager::TryGetHexAt({at.x, 0, -at.z});
    const auto isPlain = [](const HexBehaviour& one) {
      return !one.isSpecialHex && !one.isOpened &&
             HexDistance(one.HexCoord, Board().MainTowerHex(false)->HexCoord) > 1 &&
             HexDistance(one.HexCoord, Board().MainTowerHex(true)->HexCoord) > 1;
    };
    // Tiles with z above 0 are compared with their mirror image, so a pair is met once and the
    // middle row, its own twin, is left out. So are special or opened tiles and those next to a
    // main tower.
    if (!twin || at.z <= 0 || !isPlain(*hex) || !isPlain(*twin)) continue;
    EXPECT_EQ(hex->quality, twin->quality) << hex->key;
    ++compared;
  }
  // Without this the test would also pass if no pair had been compared.
  EXPECT_GT(compared, 20);
  for (const bool isEnemy : {false, true}) {
    HexBehaviour* around[6];
    // Covers just the neighbours that were found; the rest of the array holds no valid pointers.
    const auto near = std::span(around, Board().MainTowerHex(isEnemy)->GetNeighborHexesNonAlloc(around));
    EXPECT_TRUE(std::ranges::any_of(near, &HexBehaviour::IsGoldMine)) << (isEnemy ? "enemy" : "player");
  }
}

}  // namespace
