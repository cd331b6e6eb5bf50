#pragma once

#include <unordered_map>
#include <vector>

#include "game/battle/board/BattleScenery.h"
#include "game/battle/board/BoardMap.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleContext.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

// Makes the board of every battle below its own object. The map is chosen first; then the tiles come over several
// frames, and two events tell that all are there: "CraetHexEndCreatMainTower", on which the main towers rise, and
// "CraetHexEnd".
//
// The shape of the map stays from battle to battle, until a choice is made.
class GenerateHexBehaviour final : public engine::Component {
 public:
  engine::Task<> LoadGround(GameType gameType);
  engine::Task<> Generate(GameType gameType);

  // In place of a choice, for who wants to see a certain map. The polygon's id is for polygon maps alone.
  void UseMap(DataModule::MapType type, std::string polygonId = {});
  const BoardMap& Map() const { return map_; }
  // Where the tile of a coordinate stands, or would stand: columns are rounded to hundredths.
  static engine::Vec3 GetGeneratedHexWorldPosition(int q, int r);
  // The player has left the battle.
  void GameEnd();

 private:
  // What the tiles next to a main tower hold.
  struct TowerNeighbours {
    engine::Vec3 goldMine, oneStar, unCharted, defense;
  };

  void ChooseMap(GameType gameType);
  void ChooseMainTowers();
  void PrepareCamera(const DataModule::GlobalArenaInfo& measures);
  void Clear();
  void DrawSpecialPositions(const BoardMap::Positions& positions);
  TowerNeighbours DrawTowerNeighbours(const std::string& mainTowerKey);

  HexBehaviour& MakeHex(engine::Vec3 position, bool isEnemy);
  void GenerateHexs(engine::Vec3 position);
  void CreatHexFixed(engine::Vec3 position, const DataModule::TrainingHexConfig& config);
  void SetSpecial(HexBehaviour& hex, std::string key, bool isEnemy);
  void Register(HexBehaviour& hex);
  void CreateHiddenOccupancyHexesInsideBounds();

  DataModule::MapType _mapType = DataModule::MapType::RectangleMap;
  std::string polygonMapId;
  BoardMap map_;
  TowerNeighbours neighbours_[2];
  AssetsModule::Template hexPrefab, hexEnemyPrefab;
  // The ground of the older movement; none while units walk by the hex paths.
  AssetsModule::Template res;
  std::unordered_map<HexCoord, HexBehaviour*> made_;
  std::vector<engine::Ref<HexBehaviour>> _hiddenOccupancyHexes;
  // This battle has special tiles, and where.
  bool isResourcesGame = false;
  BoardMap::Positions setSpecialHexPos;
  BattleScenery scenery_;
};

}  // namespace GameModule
