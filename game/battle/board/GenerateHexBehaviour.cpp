/*
 * Chooses the map of a battle, then builds its tiles, scenery and camera limits. LoadGround comes
 * first and settles the shape, the polygon row and the tower keys that Generate relies on; UseMap
 * sets the same from outside. Generate measures the board, loads the prefabs, draws the special
 * places and makes the tiles spread over several frames, and only then sends its events and hands
 * the tiles to HexManager. Tiles register in made_, through which neighbours are linked and gaps
 * are found for hidden tiles. GameEnd lets go of the board.
 */
#include "game/battle/board/GenerateHexBehaviour.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Dice.h"
#include "engine/base/Text.h"
#include "engine/task/Waits.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/HexSides.h"
#include "game/battle/board/HexTemplates.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GuidedBattle.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/GenerateHexTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalPolygonArenaInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/SteerManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalArenaInfo;
using DataModule::MapType;
using engine::Dice;
using engine::Split;
using engine::Vec3;
using EventModule::EventManager;
using StrConstants::Events;
using ToolModule::DebugExtend;
using ToolModule::StringTool::ToInt;

namespace {

constexpr int kHexesPerFrame = 60;
constexpr const char* kSeasonMap = "PolygonArena_0808";
constexpr const char* kSeasonDecoration =
    "02CoreGameBundle/Prefabs/CoreGame/SceneDecoration/SeasonPVP/SeasonDecoration_1.prefab";

const GlobalArenaInfo& Arena(std::string_view id) {
  return DataManager::GlobalInfo->arenaInfos.Get(id);
}

int ArenaNumber() {
  return ToInt(CoreGameManager::ArenaId()) % 1000;
}

// Boards of the later arenas that are no polygons are those of the fifth.
const GlobalArenaInfo& ArenaOfMeasures(MapType type) {
  return Arena(type != MapType::PolygonMap && ArenaNumber() >= 6 ? "1005" : CoreGameManager::ArenaId());
}

std::string ArenaIdForAssets(GameType gameType) {
  return gameType == GameType::SeasonPVP || GuidedBattle::Layout() ? "1001" : CoreGameManager::ArenaId();
}

// The part for a shape of a column that has one for each. Polygon maps read the first.
std::string_view PartOf(std::string_view column, MapType type) {
  const auto parts = Split(column, ';');
  // A column "a;b;c" gives "b" for shape value 1. A part that is not there gives an empty text.
  const std::size_t index = type == MapType::PolygonMap ? 0 : static_cast<std::size_t>(type);
  return index < parts.size() ? parts[index] : std::string_view();
}

std::string TwoDigits(int number) {
  return (number < 10 ? "0" : "") + std::to_string(number);
}

}  // namespace

// --- Which map

engine::Task<> GenerateHexBehaviour::LoadGround(GameType gameType) {
  ChooseMap(gameType);
  ChooseMainTowers();
  // Otherwise Generate would lay the ground of the last battle when this one loads none.
  res = nullptr;
  if (HexPathRuntimeService::IsEnabled()) {
    DebugExtend::Log("B组跳过旧A*地面资源加载");
    co_return;
  }
  DebugExtend::Log("得到地面资源路径，开始加载");
  const std::string path = _mapType == MapType::PolygonMap
                               ? DataManager::GlobalInfo->polygonArenaInfos.Get(polygonMapId).arenaGroundPrefabPath
                               : std::string(PartOf(ArenaOfMeasures(_mapType).arenaGroundPrefabPath, _mapType));
  res = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(path);
  DebugExtend::Log("加载地面资源完成");
}

// With a guided layout that names no shape, or before the player knows battles, the shape stays as
// it was unless this is a season battle.
void GenerateHexBehaviour::ChooseMap(GameType gameType) {
  Dice& dice = Dice::Shared();
  const int anyShape = dice.RangeInclusive(0, 2);
  const FixedHexLayout* layout = GuidedBattle::Layout();
  if (layout) {
    if (layout->mapShape) _mapType = *layout->mapShape;
  } else if (PlayerProgress::KnowsBattles()) {
    const int arena = ArenaNumber();
    if (arena < 2) {
      _mapType = static_cast<MapType>(anyShape);
    } else {
      // An arena brings a map of its own, which comes first; later, those of the arenas before it come too. The
      // eleventh has none.
      constexpr int kWithoutMap = 11;
      int map = arena;
      // On the first entry the arena's own map is taken. Later, arena 5 draws from 1 to 5, while
      // arena 13 draws from 1 to 12 and the shift turns 11 and 12 into 12 and 13, so that 11 does
      // not come up.
      if (!ArenaManager::Instance().IsFirstEntryArena(CoreGameManager::ArenaId()) || arena == kWithoutMap) {
        map = dice.RangeInclusive(1, arena < kWithoutMap ? arena : arena - 1);
        if (map >= kWithoutMap) ++map;
      }
      if (map == 1) {
        _mapType = static_cast<MapType>(dice.RangeInclusive(0, 1));
      } else {
        _mapType = MapType::PolygonMap;
        // The map comes first, then the arena: map 4 in arena 12 is "PolygonArena_0412".
        polygonMapId = "PolygonArena_" + TwoDigits(map) + TwoDigits(arena);
        const std::string wanted = "PolygonArena_" + CheatManager::polygonMapId;
        // The id from CheatManager wins only if the table has a row for it; a mistyped one changes
        // nothing.
        if (DataManager::GlobalInfo->polygonArenaInfos.Find(wanted)) polygonMapId = wanted;
      }
    }
  }
  // Comes last, so that it overrules whatever was chosen above.
  if (gameType == GameType::SeasonPVP) {
    _mapType = MapType::PolygonMap;
    polygonMapId = kSeasonMap;
  }
}

void GenerateHexBehaviour::UseMap(MapType type, std::string polygonId) {
  _mapType = type;
  polygonMapId = std::move(polygonId);
  ChooseMainTowers();
}

void GenerateHexBehaviour::ChooseMainTowers() {
  std::string keys;
  if (const FixedHexLayout* layout = GuidedBattle::Layout()) {
    // Turns "0,0,-16;0,0,16" into "0_0_-16,0_0_16", the form of the position keys. The commas must
    // go first, or the new separators would be replaced along with them. Without exactly one
    // semicolon the first arena's row is used.
    keys = std::count(layout->mainTowerPos.begin(), layout->mainTowerPos.end(), ';') == 1
               ? engine::ReplaceAll(engine::ReplaceAll(layout->mainTowerPos, ",", "_"), ";", ",")
               : PartOf(Arena("1001").mainTowerPosKey, MapType::RectangleMap);
  } else if (_mapType == MapType::PolygonMap) {
    keys = DataManager::GlobalInfo->polygonArenaInfos.Get(polygonMapId).mainTowerPosKey;
  } else {
    keys = PartOf(ArenaOfMeasures(_mapType).mainTowerPosKey, _mapType);
  }
  const auto sides = Split(keys, ',');
  auto& scene = BattleGameSceneManager::Instance();
  // On other shapes polygonMapId may still name an earlier map, so readers have to look at mapType
  // first.
  scene.mapType = _mapType;
  scene.polygonMapId = polygonMapId;
  scene.playerMainTowerKey = sides.at(0);
  scene.enemyMainTowerKey = sides.at(1);
}

// --- The board

engine::Task<> GenerateHexBehaviour::Generate(GameType gameType) {
  DebugExtend::Log("开始生成地图");
  const bool isPolygon = _mapType == MapType::PolygonMap;
  const GlobalArenaInfo& measures = ArenaOfMeasures(_mapType);
  const auto* polygon = isPolygon ? &DataManager::GlobalInfo->polygonArenaInfos.Get(polygonMapId) : nullptr;
  map_ = BoardMap::Read(_mapType, measures, polygon);
  PrepareCamera(measures);

  auto& assets = AssetsModule::AssetsManager::Instance();
  const GlobalArenaInfo& looks = Arena(ArenaIdForAssets(gameType));
  // A guided battle lies where the player fights, only under another sky.
  const GlobalArenaInfo& ground = gameType == GameType::SeasonPVP ? looks : Arena(CoreGameManager::ArenaId());
  const auto hexes = Split(ground.arenaHexPrefabPath, ';');
  hexPrefab = co_await assets.LoadAssetAsync<engine::SceneTemplate>(std::string(hexes.at(0)));
  hexEnemyPrefab = co_await assets.LoadAssetAsync<engine::SceneTemplate>(std::string(hexes.at(1)));
  co_await HexTemplates::Load();
  // Done only after the loads, so the former tiles stay until new ones can be made.
  Clear();
  const std::string_view decoration =
      gameType == GameType::SeasonPVP ? kSeasonDecoration
      : polygon && !polygon->arenaDecorationPrefabPath.empty()
          ? std::string_view(polygon->arenaDecorationPrefabPath)
          : PartOf(Arena(CoreGameManager::ArenaId()).arenaDecorationPrefabPath, _mapType);
  co_await scenery_.Show(std::string(decoration), &looks, &map_);

  const BoardMap::Positions positions = map_.GetAllPos();
  // The special places and the towers' neighbours must be drawn before the first tile, since
  // GenerateHexs looks each position up in them.
  DrawSpecialPositions(positions);
  auto& scene = BattleGameSceneManager::Instance();
  neighbours_[0] = DrawTowerNeighbours(scene.playerMainTowerKey);
  neighbours_[1] = DrawTowerNeighbours(scene.enemyMainTowerKey);
  DebugExtend::Log("开始生成格子");
  const FixedHexLayout* layout = GuidedBattle::Layout();
  int count = 0;
  for (const Vec3 position : positions) {
    const DataModule::TrainingHexConfig* fixed = layout ? layout->Find(position) : nullptr;
    // A fixed tile is made even on a hole; only GenerateHexs leaves holes out.
    if (fixed) {
      CreatHexFixed(position, *fixed);
    } else {
      GenerateHexs(position);
    }
    // Holes count too: a board of 150 places pauses after the 60th and the 120th.
    if (++count % kHexesPerFrame == 0) co_await engine::NextFrame();
  }
  DebugExtend::Log("实例化格子完成，开始生成地面");
  // All visible tiles exist by now, but HexManager gets the new list only further down, after both
  // events.
  EventManager::Instance().TriggerEvent(Events::CraetHexEndCreatMainTower);
  EventManager::Instance().TriggerEvent(Events::CraetHexEnd);

  if (res) scenery_.LayGround(*res);
  if (HexPathRuntimeService::IsEnabled()) CreateHiddenOccupancyHexesInsideBounds();
  HexManager::Initialize(scene.allHexObjBehaviour, _hiddenOccupancyHexes);
  scene.FinalizeLegendaryTiles();
  scene.InitializeGoldMineRevamp();
}

void GenerateHexBehaviour::PrepareCamera(const GlobalArenaInfo& measures) {
  const auto numbers = Split(PartOf(measures.cameraAnimationNum, _mapType), ',');
  auto& scene = BattleGameSceneManager::Instance();
  scene.nowMapMaxZ = static_cast<int>(map_.mapMapSizeZ);
  scene.RecordCameraAniNum(ToInt(numbers.at(0)), ToInt(numbers.at(1)));
  SceneCamera* camera = CameraManager::Instance().MainCamera();
  auto* mover = camera ? camera->Object().Get<CameraMoveBehaviour>() : nullptr;
  if (!mover) return;
  const auto limits = map_.LimitCamera(PartOf(measures.cameraLimitSize, _mapType));
  mover->SetMap(limits.maxX, limits.minX, limits.maxZ, limits.minZ);
  // The bounds above are set in the first battle too, but the opening size and tilt are not.
  if (!PlayerProgress::IsInFirstBattle()) {
    mover->SetCameraBeginPos(scene.sizeNum, scene.rotateNum);
  }
}

void GenerateHexBehaviour::Clear() {
  for (engine::SceneObject* child : Object().Children()) {
    if (child->Alive()) engine::Destroy(child);
  }
  // These refer to tiles of the former board; anything left over would be linked to the new one.
  made_.clear();
  _hiddenOccupancyHexes.clear();
}

// One or two places in the middle of the board, which never touch.
void GenerateHexBehaviour::DrawSpecialPositions(const BoardMap::Positions& positions) {
  Dice& dice = Dice::Shared();
  // True for 30 of the 101 values, a little under 30 percent. The places below are drawn either
  // way, and GenerateHexs passes them over when this is false.
  isResourcesGame = dice.RangeInclusive(0, 100) < 30;
  setSpecialHexPos.clear();
  BoardMap::Positions candidates;
  for (const Vec3 position : positions) {
    if (position.z >= -2 && position.z <= 3 && !map_.IsHole(position)) candidates.push_back(position);
  }
  for (int left = dice.RangeInclusive(1, 2); left > 0 && !candidates.empty(); --left) {
    const Vec3 chosen = candidates[dice.Range(0, static_cast<int>(candidates.size()))];
    setSpecialHexPos.push_back(chosen);
    // Removes the chosen place itself, at distance 0, and its direct neighbours. If nothing is
    // left after that, the board has just one special place.
    std::erase_if(candidates, [&](Vec3 each) { return HexDistance(HexCoordAt(each), HexCoordAt(chosen)) <= 1; });
  }
}

// Only z is read from the key: the tower is taken to stand in the column x = 0. For z = -16 the
// neighbours lie at z -14 and -18 in that column, and at -17 and -15 in the columns on both sides.
GenerateHexBehaviour::TowerNeighbours GenerateHexBehaviour::DrawTowerNeighbours(const std::string& mainTowerKey) {
  const float z = DataModule::FromPositionKey(mainTowerKey).z;
  const Vec3 near[] = {{0, 0, z + 2},     {0, 0, z - 2},      {1.73f, 0, z - 1},
                       {1.73f, 0, z + 1}, {-1.73f, 0, z - 1}, {-1.73f, 0, z + 1}};
  std::array<int, 6> order;
  std::iota(order.begin(), order.end(), 0);
  // Shuffles the indices from the back. The first four then name four different places, so no two
  // roles of one tower fall on the same tile.
  for (int n = static_cast<int>(order.size()); n > 1; --n) {
    std::swap(order[n - 1], order[Dice::Shared().Range(0, n)]);
  }
  return {near[order[0]], near[order[1]], near[order[2]], near[order[3]]};
}

// --- Tiles

HexBehaviour& GenerateHexBehaviour::MakeHex(Vec3 position, bool isEnemy) {
  engine::SceneObject* object = (isEnemy ? hexEnemyPrefab : hexPrefab)->Instantiate(position, {}, &Object());
  auto* hex = object->Add<HexBehaviour>();
  SteerManager::Instance().RecordHex(*object);
  return *hex;
}

void GenerateHexBehaviour::GenerateHexs(Vec3 position) {
  if (map_.IsHole(position)) return;
  Dice& dice = Dice::Shared();
  const auto quality = static_cast<DataModule::Quality>(dice.RangeInclusive(0, 3));
  const bool isEnemy = map_.IsEnemy(position);
  HexBehaviour& hex = MakeHex(position, isEnemy);
  std::string key = DataModule::ToPositionKey(position);
  const bool isSpecial =
      std::find(setSpecialHexPos.begin(), setSpecialHexPos.end(), position) != setSpecialHexPos.end();
  // An arena without special kinds gets an ordinary tile here, so SetSpecial has at least one kind
  // to draw from.
  if (isResourcesGame && isSpecial && !HexSpecial::KindsIn(ArenaNumber()).empty()) {
    SetSpecial(hex, std::move(key), isEnemy);
  } else {
    const auto is = [&](Vec3 TowerNeighbours::*place) {
      // A drawn place that has no tile is not matched by any position and simply stays unused.
      return neighbours_[0].*place == position || neighbours_[1].*place == position;
    };
    hex.Init(std::move(key), isEnemy, quality,
             {.setGoldMine = !BattleModes::GoldMineRevamp && is(&TowerNeighbours::goldMine),
              .setOneStar = is(&TowerNeighbours::oneStar),
              .setUnchart = is(&TowerNeighbours::unCharted),
              .setDefense = is(&TowerNeighbours::defense)});
  }
  constexpr int kSnowyArena = 3;
  if (ArenaNumber() == kSnowyArena && dice.RangeInclusive(0, 100) <= 9) hex.ChangeSnowMat();
  Register(hex);
}

void GenerateHexBehaviour::SetSpecial(HexBehaviour& hex, std::string key, bool isEnemy) {
  BattleGameSceneManager::Instance().RecoredSpecialHex(hex.Center());
  const std::vector<SpecialHexType> kinds = HexSpecial::KindsIn(ArenaNumber());
  const int drawn = Dice::Shared().Range(0, static_cast<int>(kinds.size()));
  hex.SetSpecialHex(std::move(key), isEnemy, kinds[drawn]).Forget();
}

void GenerateHexBehaviour::CreatHexFixed(Vec3 position, const DataModule::TrainingHexConfig& config) {
  // GenerateHexs asks the map for the side, but here z alone decides; z = 0 is the player's.
  const bool isEnemy = position.z > 0;
  HexBehaviour& hex = MakeHex(position, isEnemy);
  hex.InitFixed(DataModule::ToPositionKey(position), isEnemy, config);
  Register(hex);
}

void GenerateHexBehaviour::Register(HexBehaviour& hex) {
  BattleGameSceneManager::Instance().AddHex(hex);
  // Every tile links itself to those that were there before it.
  const HexCoord coord = HexCoordAt(hex.Center());
  made_[coord] = &hex;
  // Each pair of neighbours meets once, when the later tile registers, because only then does
  // made_ hold both.
  for (const WallType side : HexSides::Clockwise) {
    const auto neighbour = made_.find(coord + Across(side));
    if (neighbour != made_.end()) hex.Link(side, *neighbour->second);
  }
}

// Column q lies at x = 1.73 * q, and one step in r is two units of z: q = 2 and r = -1 give x =
// 3.46 and z = 0.
Vec3 GenerateHexBehaviour::GetGeneratedHexWorldPosition(int q, int r) {
  return ToolModule::GenerateHexTool::GetKey({1.73f * static_cast<float>(q), 0, static_cast<float>(q + 2 * r)});
}

void GenerateHexBehaviour::CreateHiddenOccupancyHexesInsideBounds() {
  Vec3 min{1e9f, 0, 1e9f}, max{-1e9f, 0, -1e9f};
  for (const auto& [coord, hex] : made_) {
    const Vec3 centre = hex->Center();
    min = {std::min(min.x, centre.x), 0, std::min(min.z, centre.z)};
    max = {std::max(max.x, centre.x), 0, std::max(max.z, centre.z)};
  }
  // Without tiles min and max still hold their starting values, which must not reach the loops.
  if (made_.empty()) return;
  const HexCoord first = HexCoordAt(min), last = HexCoordAt(max);
  for (int q = first.q; q <= last.q; ++q) {
    for (int z = static_cast<int>(min.z); z <= static_cast<int>(max.z); ++z) {
      const HexCoord coord{q, (z - q) / 2};
      // A column has tile centres only where z - q is even: in column 1, z = 5 gives r = 2, while
      // z = 4 lies between two tiles. A hole without a tile passes this test and gets a hidden
      // one.
      if ((z - q) % 2 != 0 || made_.contains(coord)) continue;
      const Vec3 position = GetGeneratedHexWorldPosition(coord.q, coord.r);
      std::string key = DataModule::ToPositionKey(position);
      auto* object = engine::SceneObject::Create("HiddenOccupancyHex_" + key, &Object(), false);
      object->SetPosition(position);
      auto* hex = object->Add<HexBehaviour>();
      hex->InitHiddenOccupancyHex(std::move(key), z > 0);
      _hiddenOccupancyHexes.emplace_back(hex);
    }
  }
}

void GenerateHexBehaviour::GameEnd() {
  // A board that is still being made is left as it is.
  BeginNextLife();
  // The visible tiles are not destroyed here; Clear does that before the next board is made.
  made_.clear();
  for (const auto& hex : _hiddenOccupancyHexes) {
    if (hex) engine::Destroy(&hex->Object());
  }
  _hiddenOccupancyHexes.clear();
  scenery_.Clear();
}

}  // namespace GameModule
