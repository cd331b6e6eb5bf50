/*
 * Checks how boards come into being and how places, ways and targets are found on them. Some tests
 * read the map tables directly and go through all arenas and polygons, without a battle. Others
 * start a battle and look at tiles, towers and events while the clock is stepped. The last ones
 * use the board for searches, with bare objects in place of units. Settings that choose a map or
 * layout have to be made before the start, as the board is built from them.
 */
#include <unistd.h>

#include <map>
#include <queue>
#include <set>

#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "game/battle/board/BoardMap.h"
#include "game/battle/board/HexData.h"
#include "game/battle/board/HexSearch.h"
#include "game/battle/board/MapDataAsset.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/battle/pathfinding/DynamicTargetFinder.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/grid/PathGrid.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalHexInfo.h"
#include "game/data/tables/GlobalPolygonArenaInfo.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"
#include "game/meta/loop/SteerManager.h"
#include "tests/game/board/BoardKit.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace {

using namespace kit;
using DataModule::MapType;
using DataModule::Quality;

class Generation : public BoardTest {};

// Needs neither tables nor a scene, hence no fixture.
TEST(BoardMaps, KeepTheirShape) {
  // Gives the number of columns, the player's and the opponent's tiles, the lowest z and the
  // greatest x. Columns are told apart by their exact x, so all tiles of one column must share the
  // same float.
  const auto count = [](const BoardMap& map) {
    std::map<float, int> columns;
    int enemy = 0, player = 0;
    float lowest = 0;
    for (const Vec3 at : map.GetAllPos()) {
      if (map.IsHole(at)) continue;
      ++columns[at.x];
      ++(map.IsEnemy(at) ? enemy : player);
      lowest = std::min(lowest, at.z);
    }
    return std::tuple(columns.size(), player, enemy, lowest, columns.rbegin()->first);
  };
  BoardMap map;
  // Eleven columns 1.73 apart reach from -8.65 to 8.65, five on either side of the middle one.
  EXPECT_EQ(count(map), std::tuple(11u, 99, 99, -17.f, 8.65f));
  EXPECT_EQ(map.GetAllPos().front(), Vec3());
  map = {.type = MapType::CircleMap, .mapMapSizeX = 9, .mapMapSizeZ = 10, .holes = {Vec3()}};
  const auto [columns, player, enemy, lowest, widest] = count(map);
  EXPECT_EQ(player, enemy);
  EXPECT_EQ(lowest, -10);
  // On the circle's middle row it is x that decides the side.
  EXPECT_TRUE(map.IsEnemy({-3.46f, 0, 0}));
  EXPECT_FALSE(map.IsEnemy({3.46f, 0, 0}));
  // The lists of a polygon map decide alone: here the player has the upper tile and the opponent
  // the lower one, the reverse of the usual halves.
  map = {.type = MapType::PolygonMap, .specialPlayerPos = {{0, 0, 4}}, .specialEnemyPos = {{0, 0, -4}}};
  EXPECT_FALSE(map.IsEnemy({0, 0, 4}));
  EXPECT_TRUE(map.IsEnemy({0, 0, -4}));
}

TEST_F(Generation, TheBoardComesInBatchesAndItsTowersOpenFirst) {
  std::vector<std::string> heard;
  for (const auto& event : {Events::CraetHexEndCreatMainTower, Events::CraetHexEnd, Events::HasHexOpen}) {
    EventManager::Instance().StartListening(event, [&heard, event] { heard.emplace_back(event); });
  }
  CoreGameManager::Instance().StartGame({}).Forget();
  // The first sixty tiles are there as soon as StartGame returns, and the other 38 come with the
  // next frame. Neither event may be heard before the board is complete.
  EXPECT_EQ(Board().allHexObjBehaviour.size(), 60);
  EXPECT_TRUE(heard.empty());
  Step();
  EXPECT_EQ(Board().allHexObjBehaviour.size(), 98);
  EXPECT_EQ(heard, (std::vector<std::string>{"CraetHexEndCreatMainTower", "CraetHexEnd"}));

  // What lies round a tower can be bought before the tower stands.
  HexBehaviour& tower = At(0, -8);
  EXPECT_TRUE(tower.isOpened && !tower.hasArchitecture);
  HexBehaviour* near[6];
  ASSERT_EQ(tower.GetNeighborHexesNonAlloc(near), 6);
  std::map<Quality, int> qualities;
  int mines = 0, defences = 0;
  for (const HexBehaviour* hex : near) {
    EXPECT_TRUE(hex->canOpen) << hex->key;
    mines += hex->IsGoldMine();
    // A tile may have no row of its own, so the pointer is checked first.
    defences += hex->_info && hex->_info->type == "defense";
    ++qualities[hex->quality];
  }
  EXPECT_GE(mines, 1);
  EXPECT_GE(defences, 1);
  EXPECT_GE(qualities[Quality::UnCharted], 1);
  EXPECT_FALSE(At(0, 0).canOpen);
  EXPECT_TRUE(At(0, 8).canOpen && At(0, 8).isEnemyHex);

  Seconds(1);
  EXPECT_TRUE(tower.hasArchitecture && At(0, 10).hasArchitecture);
  // One for each main tower; no other tile may open by itself.
  EXPECT_EQ(std::count(heard.begin(), heard.end(), "HasHexOpen"), 2);
  EXPECT_EQ(Board().HexCount(false), 49);
  EXPECT_EQ(Board().HexCount(true), 49);
  EXPECT_TRUE(HexPathRuntimeService::Instance().HasGraph());
}

// Both main towers stand on every map that an arena can bring, and a way leads from one to the other.
TEST_F(Generation, EveryMapJoinsBothTowers) {
  const auto& info = *DataModule::DataManager::GlobalInfo;
  const auto check = [](const std::string& name, const BoardMap& map, std::string_view towers) {
    // Holds the tiles not yet reached. The walk below removes each one as it finds it, so none is
    // queued twice and the loop ends.
    std::set<std::string> hexes;
    for (const Vec3 at : map.GetAllPos()) {
      if (!map.IsHole(at)) hexes.insert(DataModule::ToPositionKey(at));
    }
    const std::size_t comma = towers.find(',');
    const std::string from(towers.substr(0, comma)), to(towers.substr(comma + 1));
    ASSERT_TRUE(hexes.contains(from) && hexes.contains(to)) << name;
    std::queue<std::string> reached({from});
    while (!reached.empty()) {
      const Vec3 at = DataModule::FromPositionKey(reached.front());
      reached.pop();
      for (const auto& [x, z] :
           {std::pair(-1.73f, 1.f), {0.f, 2.f}, {1.73f, 1.f}, {1.73f, -1.f}, {0.f, -2.f}, {-1.73f, -1.f}}) {
        // The six neighbours of a tile lie two up or down, or 1.73 aside and one up or down.
        const std::string next = DataModule::ToPositionKey({at.x + x, 0, at.z + z});
        if (hexes.erase(next)) reached.push(next);
      }
    }
    // Reached means removed: if the second tower is still in the set, no way leads there.
    EXPECT_FALSE(hexes.contains(to)) << name;
  };
  int maps = 0;
  for (const auto& arena : info.arenaInfos) {
    for (const MapType type : {MapType::RectangleMap, MapType::BridgeMap, MapType::CircleMap}) {
      // The arena's row holds a pair of towers for each shape, in the order of the enum's values.
      const auto towers = engine::Split(arena.mainTowerPosKey, ';')[static_cast<int>(type)];
      check(arena.id + std::string(engine::EnumName(type)), BoardMap::Read(type, arena, nullptr), towers);
      ++maps;
    }
  }
  for (const auto& polygon : info.polygonArenaInfos) {
    check(polygon.id, BoardMap::Read(MapType::PolygonMap, info.arenaInfos[0], &polygon), polygon.mainTowerPosKey);
    ++maps;
  }
  // Keeps the test from passing on empty tables.
  EXPECT_GT(maps, 100);
}

// Wherever the player pushes it, the middle of the view lies on the board; and all of the board can be looked at
// closely.
TEST_F(Generation, EveryBoardStaysInSight) {
  const auto& info = *DataModule::DataManager::GlobalInfo;
  // The middle of the view lies about 17.3 further up than the limits say, so this is added to
  // both z limits. Sideways the reach shrinks with the screen: 6 * 1080 / 2220 is about 2.92.
  const float ahead = 30 / std::sqrt(3.f), near = 6, across = near * 1080 / 2220;
  const auto check = [&](const std::string& name, const BoardMap& map, const DataModule::GlobalArenaInfo& arena) {
    Vec3 low, high;
    for (const Vec3 at : map.GetAllPos()) {
      if (map.IsHole(at)) continue;
      low = {std::min(low.x, at.x), 0, std::min(low.z, at.z)};
      high = {std::max(high.x, at.x), 0, std::max(high.z, at.z)};
    }
    const int shape = map.type == MapType::PolygonMap ? 0 : static_cast<int>(map.type);
    const BoardMap::CameraLimits limits = map.LimitCamera(engine::Split(arena.cameraLimitSize, ';')[shape]);
    // The limit may not go beyond the edge, nor stay further inside than the reach. With an edge
    // at 8.65 and a reach of 2.92, it has to lie between 5.73 and 8.66.
    const auto fits = [&](float limit, float edge, float reach) {
      EXPECT_LE(std::abs(limit), std::abs(edge) + 0.01f) << name;
      EXPECT_GE(std::abs(limit) + reach, std::abs(edge)) << name;
    };
    fits(limits.maxX, high.x, across);
    fits(limits.minX, low.x, across);
    fits(limits.maxZ + ahead, high.z, near);
    fits(limits.minZ + ahead, low.z, near);
  };
  for (const auto& arena : info.arenaInfos) {
    for (const MapType type : {MapType::RectangleMap, MapType::BridgeMap, MapType::CircleMap}) {
      check(arena.id + std::string(engine::EnumName(type)), BoardMap::Read(type, arena, nullptr), arena);
    }
  }
  for (const auto& polygon : info.polygonArenaInfos) {
    // The last two digits name the arena, counted from 1: "PolygonArena_0303" belongs to the
    // third, at index 2.
    const int number = std::stoi(polygon.id.substr(polygon.id.size() - 2));
    const auto& arena = info.arenaInfos[static_cast<std::size_t>(number - 1)];
    check(polygon.id, BoardMap::Read(MapType::PolygonMap, arena, &polygon), arena);
  }
}

TEST_F(Generation, AFixedLayoutPrescribesSomeTiles) {
  TrainingGroundManager::IsCurrentTrainingGame = true;
  TrainingGroundManager::CurrentLayout = {
      .mapShape = MapType::RectangleMap,
      .mainTowerPos = "0,0,-6;0,0,6",
      .hexes = DataModule::TrainingHexConfig::Parse(
          "0,0,-4:defense:TwoStar:1014:17001;0,0,4:LegendaryTile:ThreeStar;1.73,0,-5:barracks:OneStar:1002")};
  // The steps of a start are taken by hand here, without CoreGameManager, so that the layout set
  // above is the one that is loaded.
  AIBehaviourManager::Instance().StartGame();
  Board().LoadMapGround(GameType::PVP).Forget();
  Board().StartGame(GameType::PVP);
  Seconds(1);
  HexBehaviour& locked = At(0, -4);
  EXPECT_EQ(locked._id, "1014");
  const auto& prices = DataModule::DataManager::GlobalInfo->hexInfos;
  // The price comes from the row 1002 of the tile table, not from the card 1014 that lies on the
  // tile.
  EXPECT_EQ(locked.price, prices.Get("1002").price);
  EXPECT_FALSE(locked.canOpen);
  // Clearing the flag is followed by a refresh, which works out anew whether the tile can be
  // opened.
  locked.trainingLocked = false;
  locked.RefreshTrainingLock();
  EXPECT_TRUE(locked.canOpen);
  EXPECT_TRUE(At(1.73f, -5).canOpen);
  EXPECT_EQ(At(0, 4).price, prices.Get("1005").price);
  EXPECT_EQ(At(0, 4).rareLevel, DataModule::RareLevel::SSSR);
  EXPECT_TRUE(At(0, -6).hasArchitecture && At(0, 6).hasArchitecture);
  // Forget clears the layout but not this flag, so it is put back by hand.
  TrainingGroundManager::IsCurrentTrainingGame = false;
}

TEST_F(Generation, TheTrainingBattlesHaveTheBoardsOfTheirRows) {
  const auto& layout = TrainingGroundManager::CurrentLayout;
  auto& guide = *DataModule::DataManager::newUserData->playerGuideData;
  guide.isTrainingComplete = false;
  guide.trainingGameIndex = 0;
  // The index in the guide moves along with the rows, so each battle is compared with the row it
  // was made from.
  for (const auto& row : DataModule::DataManager::GlobalInfo->trainingMapInfos) {
    StartBattle();
    ASSERT_TRUE(layout);
    ASSERT_GT(layout->hexes.size(), 5u);
    for (const auto& hex : layout->hexes) {
      const HexBehaviour& tile = At(hex.position.x, hex.position.z);
      EXPECT_TRUE(tile._isInitFixed) << row.id << " " << tile.key;
      // The opponent's deck is that of the battle flow: near its tower, what isn't in it is drawn again.
      if (!hex.isLegendaryTile && !tile.isEnemyHex) EXPECT_EQ(tile._id, hex.fixedCardId) << row.id << " " << tile.key;
    }
    // Whatever the first battle's tile promised, a hero comes out of it.
    HexBehaviour& lucky = At(0, -10);
    EXPECT_NE(lucky._id, "1013");
    lucky.OpenHex(false);
    Seconds(1);
    // The card only turns up on opening, and only in the battle of row 1; the guide's target is
    // set there alone as well.
    EXPECT_EQ(lucky._id == "1013", row.id == "1");
    EXPECT_EQ(SteerManager::Instance().Target("playerDrgonKnightHex"), row.id == "1" ? &lucky.Object() : nullptr);
    CoreGameManager::Gaming = false;
    Board().EndGame();
    Step();
    ++guide.trainingGameIndex;
  }
}

TEST_F(Generation, TheOlderMovementHasAGridOfItsOwn) {
  // The choice matters while the battle starts and is put back at once, so that later tests have
  // the usual movement.
  UseHexMovement(false);
  StartBattle();
  UseHexMovement(true);
  std::vector<Vec3> way;
  EXPECT_TRUE(PathGrid::Active().FindPath({0, 0, -12}, {0, 0, 12}, HexMoveCamp::Player, way));
  EXPECT_GE(way.size(), 12u);
  EXPECT_FALSE(HexManager::TryGetOccupancyHexAt({0, 0, 20}, true));
}

TEST_F(Generation, TheIndexFindsTilesByPlace) {
  // The exact floats are compared. Places from coordinates use the square root of three, while the
  // tiles are looked up by 1.73.
  EXPECT_EQ(HexManager::GetWorldPositionFromQR(1, 0).x, 1.7320508f);
  EXPECT_EQ(HexManager::GetWorldPositionFromQR(1, 0).z, 0.99999994f);
  Wayfinch::TutorialManager::Instance().completeSteps.emplace("1008");
  CoreGameManager::NowPlayEdArenaID = "1003";
  // The third arena's own map has a pond in its middle.
  StartBattle();
  ASSERT_EQ(Board().polygonMapId, "PolygonArena_0303");
  EXPECT_FALSE(HexManager::TryGetHexAt({0, 0, 0}));
  // The plain search finds nothing in the pond. This one, asked with true, also gives the hidden
  // tile that fills the hole.
  const HexBehaviour* hidden = HexManager::TryGetOccupancyHexAt({0, 0, 0}, true);
  ASSERT_TRUE(hidden);
  EXPECT_TRUE(hidden->IsHiddenOccupancyHex);
  EXPECT_EQ(hidden->Object().Name(), "HiddenOccupancyHex_0_0_0");
  // The hidden tile is nearer, 0.9 away against 1.1, but without the flag it is passed over for
  // the visible one.
  const HexBehaviour* beside = HexManager::TryGetOccupancyHexAt({0, 0, -0.9f});
  EXPECT_EQ(beside, &At(0, -2));
  // Opened tiles lie lower, and still are the nearest ones.
  EXPECT_EQ(HexManager::TryGetOccupancyHexAt({0.2f, 0, -8}), &At(0, -8));
  EXPECT_FALSE(HexManager::TryGetOccupancyHexAt({0, 0, -14}));
  HexBehaviour* round[3];
  // The six neighbours are cut off at the size of the array, and their order is fixed.
  EXPECT_EQ(HexManager::GetOccupancyNeighborHexesNonAlloc({0, -1}, round), 3);
  EXPECT_EQ(round[1], hidden);
}

TEST_F(Generation, TheNextBattleHasABoardOfItsOwn) {
  StartBattle();
  At(0, -6).OpenHex(false);
  Seconds(1);
  // A Ref turns null once its object is destroyed, which is how the test sees that the old tile is
  // gone.
  const engine::Ref<HexBehaviour> old = &At(0, -6);
  SpawnOrder soldier = SpawnOrder::OfCard("1005", false);
  soldier.place = {0, 0, -4};
  UnitSpawner::SpawnLater(soldier).Forget();
  Seconds(0.5);
  auto& units = BattleRegistry::Instance().Roles(false);
  ASSERT_GE(units.Count(), 1);
  BattleGameManager::Instance().GameEnd(true, false);
  EventManager::Instance().TriggerEvent(Events::OnGameOver);
  EXPECT_FALSE(old);
  EXPECT_EQ(units.Count(), 0);
  EXPECT_FALSE(HexManager::TryGetHexAt({0, 0, -6}));
  Step();
  int opened = 0;
  // Heard only from here on, so the two openings are those of the new battle's main towers.
  EventManager::Instance().StartListening(Events::HasHexOpen, [&opened] { ++opened; });
  StartBattle();
  EXPECT_EQ(opened, 2);
  EXPECT_EQ(Board().allHexObjBehaviour.size(), 98);
  EXPECT_EQ(Board().Architectures(false).size(), 1);
  EXPECT_TRUE(At(0, -6).canOpen);

  // One that is left before it has begun never begins.
  EventManager::Instance().TriggerEvent(Events::OnGameOver);
  CoreGameManager::Instance().StartGame({}).Forget();
  // Half a second is too short for the battle to run. What the start still has pending must not
  // set Gaming after the end.
  Seconds(0.5);
  EventManager::Instance().TriggerEvent(Events::OnGameOver);
  Seconds(2);
  EXPECT_FALSE(CoreGameManager::Gaming);
}

TEST_F(Generation, WaysKeepToClosedLandWhereTheyCan) {
  StartBattle();
  const auto object = [](float z) {
    auto* made = engine::SceneObject::Create("unit");
    made->SetPosition({0, 0, z});
    return made;
  };
  engine::SceneObject *low = object(-10), *high = object(-6), *far = object(4);
  // Round the main tower, not over it.
  const HexSearch::Way way = HexSearch::FindPath(low, high);
  // Straight up it would be two tiles, from -10 over -8 to -6. The tower stands on the middle one,
  // so the way takes three.
  EXPECT_EQ(way.length, 3);
  EXPECT_EQ(way.path.front(), HexCoordAt({0, 0, -10}));
  EXPECT_EQ(HexSearch::FindPath({0, -4}, {0, 5}).length, 9);
  // A length of -1 means that there is no way, here because the goal is off the board.
  EXPECT_EQ(HexSearch::FindPath({0, 0}, {30, 0}).length, -1);
  engine::SceneObject* targets[] = {far, high};
  EXPECT_EQ(HexSearch::FindNearestWithinDistance(low, targets, 50).object, high);
  // The tile way to the nearer target is three long, and yet a limit of 3 leaves it out.
  EXPECT_FALSE(HexSearch::FindNearestWithinDistance(low, targets, 3).object);
  engine::SceneObject* sources[] = {low};
  const auto [there, back] = HexSearch::FindMutualNearest(sources, targets, 10);
  EXPECT_EQ(there.at(low).object, high);
  // Of the two targets only one has a source within the limit; the other gets no entry at all.
  EXPECT_EQ(back.size(), 1);

  auto all = HexSearch::PrecomputeAllDistances(3);
  while (!all.Done()) Step();
  const auto ways = all.Take().at({0, 0});
  // The tile itself and its three rings: 1 + 6 + 12 + 18.
  EXPECT_EQ(ways.size(), 37u);
  EXPECT_EQ(ways.at({2, -1}).length, 2);
  EXPECT_EQ(ways.at({2, -1}).path, (std::vector<HexCoord>{{0, 0}, {1, 0}, {2, -1}}));
  // Closed land costs 10, the player's opened tile 15, the opponent's tower 150, and a place off
  // the board 500.
  EXPECT_EQ(HexSearch::CalculateHexCost(HexCoordAt({0, 0, 10})), 150);
  EXPECT_EQ(HexSearch::CalculateHexCost(HexCoordAt({0, 0, -8})), 15);
  EXPECT_EQ(HexSearch::CalculateHexCost({0, 0}), 10);
  EXPECT_EQ(HexSearch::CalculateHexCost({30, 0}), 500);
  HexData data;
  data.SetKey({-1.73f, 0, 3});
  // Each step of the first number moves x by 1.73 and z by 1, each step of the second moves z by
  // 2. So -1.73 gives -1, and 3 = -1 + 2 * 2 gives 2.
  EXPECT_EQ(data.key, "-1_2");
  EXPECT_EQ((HexData{data.key}.GetPosition()), data.GetPosition());
}

TEST_F(Generation, TheFinderOrdersOpponentsByTheirWay) {
  StartBattle();
  auto& registry = BattleSpatialQueryService::Instance().Registry();
  const auto add = [&](bool isEnemy, Vec3 position) {
    auto* unit = engine::SceneObject::Create("unit")->Add<EntityBase>();
    unit->Object().SetPosition(position);
    registry.Roles(isEnemy).Add(*unit);
    return unit;
  };
  auto* finder = engine::SceneObject::Create("finder")->Add<DynamicTargetFinder>();
  const EntityBase* asker = add(false, {0, 0, -10});
  // Nearer in the air, but behind the main tower.
  EntityBase *behind = add(true, {0, 0, -6.5f}), *beside = add(true, {3.46f, 0, -12});
  // The finder sees the units that were just entered only after a frame.
  Step();
  using Found = std::vector<EntityBase*>;
  // The way round the tower takes three tiles, the one to the lower right only two, so the unit
  // that is further off in the air comes first.
  EXPECT_EQ(finder->GetClosestDynamicTargets(*asker, false, 20, 5), (Found{beside, behind}));
  EXPECT_EQ(finder->GetClosestDynamicTargets(*asker, false, 20, 1), Found{beside});
  // The range is measured in the air: 3.5 lies within 3.7, about 4.0 doesn't.
  EXPECT_EQ(finder->GetClosestDynamicTargets(*asker, false, 3.7f, 1), Found{behind}) << "the other is out of range";
  // The unit is about 1.1 away and is found with a range of 0: candidates come by whole grid
  // cells, without a check of the distance.
  EXPECT_EQ(finder->GetCandidatesInRange({1, 0, -6}, 0, true), Found{behind});
  EXPECT_EQ(finder->GetNearbyGridCells({}, 5).size(), 9u);
  engine::Destroy(&beside->Object());
  Step();
  EXPECT_EQ(finder->GetClosestDynamicTargets(*asker, false, 20, 5), Found{behind});
  // The registry is shared by the whole process, so the units entered by hand are taken out again.
  registry = {};
}

TEST(MapDataAssets, Last) {
  // The process number keeps test programs that run side by side out of each other's folder.
  const std::string folder = testing::TempDir() + "/maps" + std::to_string(getpid());
  ASSERT_TRUE(engine::Files::SetFolder(folder));
  // Without a saved file, Load still gives an asset, only an empty one.
  EXPECT_TRUE(MapDataAsset::Load()->mapData.empty());
  ASSERT_TRUE((MapDataAsset{{"[1]", "[2]"}}.Save()));
  EXPECT_EQ(MapDataAsset::Load()->mapData, (std::vector<std::string>{"[1]", "[2]"}));
  EXPECT_TRUE(engine::Files::DeleteTree(folder));
}

}  // namespace
