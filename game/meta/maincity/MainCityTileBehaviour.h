#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/meta/loop/TutorialPoints.h"

namespace DataModule {
struct GlobalMapInfo;
struct UserTileData;
enum class E_MainCityTileState : int;
}  // namespace DataModule
namespace GameModule {
class WorldPicture;
class WorldText;
}  // namespace GameModule

namespace MainTowerModule {

// A tile of the player's city as it is seen: what stands on it, what it costs, who holds it. The record is the
// player's own; others change it first and let the tile follow.
class MainCityTileBehaviour : public engine::Component, public Wayfinch::ITutorialClick {
 public:
  using Record = std::shared_ptr<DataModule::UserTileData>;

  // Shows the record as it stands, at once.
  void Init(const DataModule::GlobalMapInfo& tileInfo, Record record);
  // Shows what has changed: a tile that was opened turns over, and then asks the city for its neighbours.
  void Follow(Record record);
  // One more tile lies beside it. With six it has no shore.
  void AddNeighbour();
  // Wood, red when the player has less.
  void UpdateCostUI();
  // Shows or hides the price.
  void ChangeUIObjActive(bool isActive);

  // --- What the tile asks: a close view of it, with a screen
  void CheckEvent(bool isBattleWin, bool isFromBattle);
  void TileEventEnd();
  bool IsEventOpen() const { return eventOpen_; }
  // Buys the tile, wherever in its light the player has tapped.
  void OnTutorialClick() override;
  // It still turns over.
  bool IsTurning() const { return turning_; }
  // Open land on which nothing stands yet.
  bool WaitsForBuilding() const;
  // Shows what has just been built there.
  void UpdateBuild();
  // Over it: the strength of a camp, or the name of who lives there. Once, and only where there is one.
  engine::Task<> CreateSign();
  // He is beaten.
  void ScaleAndRemoveEnemy();
  void ScaleAndRemoveBuild();
  // His deck; empty where nobody is.
  DataModule::SharedList<DataModule::UserHeroCardData> GetNowTileEnemyCardData() const;

  std::string tileKey;
  Record data;

 private:
  bool Is(std::string_view tileType) const;
  bool IsCastle() const;
  // What it would ask; empty for a tile that never asks.
  std::string_view EventType() const;

  engine::Task<> Reveal();
  engine::Task<> TurnOver();
  engine::Task<> ShowGround();
  engine::Task<> ShowPrice();
  engine::Task<> ShowInhabitants();
  engine::Task<> CreateModel();
  // Finer ones for the close view; they take the place of the others.
  engine::Task<> CreateEnemy(bool isHigh);
  engine::Task<> CreateFamily();
  engine::Task<> OpenScreen(bool isBattleWin);
  engine::Task<> ShowAround(bool shown, double delay);
  std::string ModelPath() const;
  void PlayUISfx();
  void UpgradeLordTitle();
  void HideSign();
  engine::Task<> ShowSign();
  void ChangeModelActive(bool isActive);

  // What it shows now.
  DataModule::E_MainCityTileState tileState{};
  engine::Ref<GameModule::WorldPicture> base_;
  engine::Ref<engine::SceneObject> tweenTransform, displayCamera, buildPosParent, enemyHumanPosParent, familyPosParent;
  engine::Ref<engine::SceneObject> buildModel, _uiObj;
  // The name of the castle's lord or of a family, or the strength of a camp.
  engine::Ref<engine::SceneObject> sign_;
  std::vector<engine::Ref<engine::SceneObject>> enemys;
  int neighbours_ = 0;
  bool eventOpen_ = false, isHigh_ = false, isBeaten_ = false, turning_ = false, signHidden_ = false;
};

}  // namespace MainTowerModule
