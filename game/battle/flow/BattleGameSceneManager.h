#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/battle/board/HexContent.h"
#include "game/battle/board/HexCoord.h"
#include "game/battle/board/MapType.h"
#include "game/battle/flow/BattleContext.h"
#include "game/battle/flow/BattleSchedule.h"
#include "game/battle/flow/GoldMineRevampManager.h"
#include "game/core/startup/ManagerBase.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

class GenerateHexBehaviour;
class HexBehaviour;

// What is on the board of a battle, and whose it is.
class BattleGameSceneManager : public ToolModule::ManagerBase<BattleGameSceneManager> {
 public:
  using Hexes = std::vector<engine::Ref<HexBehaviour>>;
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;

  engine::Task<> Init() override;
  // The board's map is chosen; awaited before StartGame.
  engine::Task<> LoadMapGround(GameType gameType);
  // The board is made over the next frames; its end is told by events.
  void StartGame(GameType gameType);
  // The battle is decided: takes away the rings that show what buildings make.
  void RecycleAllSpawnProgressHudOnGameEnd();
  // The board turns over, row by row, to the winner's colour. "SettlementAnimationEnd" tells that it has.
  void SettlementAnimation(bool isVictory);
  // The player leaves: an empty scene for the next battle.
  void EndGame();

  // --- Tiles. Each is in a list of the side that holds it: in that of its closed ones, or of those it has opened.
  Hexes allHexObjBehaviour;
  // A closed one.
  void AddHex(HexBehaviour& hex);
  const Hexes& StayHexes(bool isEnemy) const { return stay_[isEnemy]; }
  const Hexes& HasHexes(bool isEnemy) const { return has_[isEnemy]; }
  // The nearest one dips under a blow.
  void PlayNearestHexShock(engine::Vec3 position);
  // It was opened.
  void AddHasHex(HexBehaviour& hex);
  void ChangeSide(HexBehaviour& hex, bool isEnemy);
  int HexCount(bool isEnemy) const { return static_cast<int>(stay_[isEnemy].size() + has_[isEnemy].size()); }

  // --- Buildings
  const Objects& Architectures(bool isEnemy) const { return architectures_[isEnemy]; }
  void AddArchitecture(engine::SceneObject& building, bool isEnemy);
  void RemoveArchitecture(const engine::SceneObject& building);
  engine::SceneObject& ArchitectureRoot(bool isEnemy);
  // Set when it falls.
  bool playerMainTowerIsDestroy = false, enemyMainTowerIsDestroy = false;
  // Wood that a side has won by destroying the other's buildings.
  int playerCanGetWoodNum = 0, enemyCanGetWoodNum = 0;

  // --- Units. Who they are tells the BattleRegistry.
  engine::SceneObject& RoleRoot(bool isEnemy);
  // Units that the player's barracks trained.
  int playerRoleDebutCount = 0;
  void RecordPlayerBarrackCreatRoleCount() { ++playerRoleDebutCount; }

  // --- What goes with the battle
  // Burning ground, for as long as it burns.
  void AddHellfire(engine::SceneObject& hellfire) { allHellfires_.emplace_back(&hellfire); }
  void AddOneNeedDestroyPoolPrefabOnEndGame(AssetsModule::Template prefab);

  // --- Special tiles that nobody has taken, and what stands on them.
  std::vector<engine::Vec3> specialHexPos;
  void RecoredSpecialHex(engine::Vec3 position) { specialHexPos.push_back(position); }
  void RemoveSpecialHex(engine::Vec3 position);
  void AddSpecialHexObject(engine::SceneObject& object);

  // --- The map
  DataModule::MapType mapType = DataModule::MapType::RectangleMap;
  std::string polygonMapId;
  // The season's board, painted in rings.
  bool isSeasonPVP_BTest = false;
  // Both halves have equally many stars.
  bool mirroredHalves = false;
  // Tiles by their places, "x_y_z".
  std::string playerMainTowerKey, enemyMainTowerKey;
  engine::Vec3 playerMainTowerPos;
  // The farthest row of tiles from the middle.
  int nowMapMaxZ = 0;
  // How the camera looks at the whole board, when the battle begins and ends.
  int rotateNum = 0, sizeNum = 0;
  void RecordCameraAniNum(int rotate, int size) { rotateNum = rotate, sizeNum = size; }

  // --- Gold mines that may still come with a new board, of both sides together.
  int sceneGoldMineCanCreatCount = 0;
  void GoldMineCountLimitRecordHexCreat();
  int scenePLayerUseGoldMineCount = 0, sceneEnemyUseGoldMineCount = 0;
  void RecordUseGoldMine(bool isEnemy) { ++(isEnemy ? sceneEnemyUseGoldMineCount : scenePLayerUseGoldMineCount); }

  // --- Mines in the wild; none in a battle without them.
  void InitializeGoldMineRevamp();
  GoldMineRevampManager* GoldMineRevamp() const { return goldMineRevamp_.Get(); }
  GoldMineRevampManager::Metrics GetGoldMineRevampMetrics() const;

  // --- What the player opened
  int playerOpenHexCount = 0;
  std::array<int, 4> playerOpenQualityCount{};
  void RecordPlayerOpenHexTypeCount(DataModule::Quality quality) { ++playerOpenQualityCount[int(quality)]; }

  // --- Rolls that the tile across the middle line repeats, in battles whose halves are alike.
  const HexMirrorInfo* GetMirror(const std::string& key) const;
  // Unless the pair of tiles has one.
  void AddToRecord(HexMirrorInfo info);
  void SetMirrorRecordForKey(HexMirrorInfo info);

  // A legendary tile on each half, far from the main towers, once a player knows the game.
  static bool IsLegendaryTileV1EnabledThisBattle();
  void FinalizeLegendaryTiles();
  // None before the board is made.
  const HexBehaviour* MainTowerHex(bool isEnemy) const;

  // --- Where an artifact would strike, while the player aims it.
  void ShowSkillIndicator(engine::Vec3 worldPos, float radius, bool isValid);
  void UpdateSkillIndicator(engine::Vec3 worldPos, bool isValid);
  void HideSkillIndicator();

  void OnTick() override;

 private:
  GenerateHexBehaviour& Generator();
  engine::SceneObject& Root(engine::Ref<engine::SceneObject>& root, const char* name);
  HexBehaviour* PickLegendary(bool enemyHalf, const HexBehaviour& mainTower);
  void CheckComboWallCount();
  engine::Task<> PlaySettlement(bool isVictory);
  engine::Task<> HideAllRole();
  engine::Task<> RefreshMainCity();

  Hexes stay_[2], has_[2];
  Objects architectures_[2];
  engine::Ref<GenerateHexBehaviour> generateHexObjRoot_;
  engine::Ref<engine::SceneObject> architectureRoots_[2], roleRoots_[2], specialHexRoot_, skillIndicator_;
  Objects allHellfires_;
  std::vector<AssetsModule::Template> needDestroyPoolPrefabOnEndGame;
  std::map<std::pair<int, int>, HexMirrorInfo> mirrorMap_;
  engine::Ref<GoldMineRevampManager> goldMineRevamp_;
  BattleSchedule schedule_;
};

}  // namespace GameModule
