#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/battle/board/HexContent.h"
#include "game/battle/board/HexCoord.h"
#include "game/battle/board/HexLabels.h"
#include "game/battle/board/HexMine.h"
#include "game/battle/board/HexOccupants.h"
#include "game/battle/board/HexSpecial.h"
#include "game/battle/board/HexWalls.h"
#include "game/meta/loop/TutorialPoints.h"

namespace DataModule {
struct TrainingHexConfig;
}
namespace engine {
class Material;
}

namespace GameModule {

class StoneWallBehaviour;

// What the generator asks of a new tile.
struct HexWishes {
  bool setGoldMine = false;
  // Nothing legendary on the opponent's half.
  bool isNoGoldCard = false;
  bool setOneStar = false;
  bool setUnchart = false;
  bool setDefense = false;
  bool setSoldier = false;

  bool Any() const { return setGoldMine || setOneStar || setUnchart || setDefense || setSoldier; }
};

// A tile of the battle's board. Closed, it belongs to the side whose units stand on it, and that side may buy it when
// it touches its land; opened, it turns over and holds what was drawn for it. When its building falls it is a ruin,
// which passes to the other side.
//
// Tiles hear of each other by events: whenever one opens or falls, every tile looks at its neighbours anew.
class HexBehaviour final : public engine::Component, public HexContent, public Wayfinch::ITutorialClick {
 public:
  HexBehaviour();
  ~HexBehaviour() override;

  // --- What it is. Written by the tile itself and by the generator.
  GameModule::HexCoord HexCoord;
  // Its place as "x_y_z".
  std::string key;
  // Only fills a gap of the board, for units that pass over it.
  bool IsHiddenOccupancyHex = false;
  // Who may walk there: -1 nobody, 0 not set up, 1 closed, 2 opened.
  int Priority = 0;
  bool _initialIsEnemyHex = false;
  // Of a fixed layout.
  bool _isInitFixed = false;
  bool isBridge = false;

  // Its side may buy it now.
  bool canOpen = false;
  bool isOpened = false;
  // A building stands on it.
  bool hasArchitecture = false;
  // Its building has fallen.
  bool isDestroy = false;
  // Counts the ruins of the whole run; 0 for what never became one.
  std::int64_t RuinSequenceId = 0;
  bool shouldHasWall = false;
  // Closed until the tutorial's step of this name has ended.
  bool trainingLocked = false;
  std::string trainingEndTriggerEventId;

  // Opened, and nothing was built: empty land, or the main tower's.
  bool IsNullHex() const { return isOpened && !_info; }
  bool IsRuinHex() const { return isOpened && isDestroy && !hasArchitecture; }
  bool IsTurningOver() const { return _isDoOpenHexAni; }
  engine::Vec3 Center() const { return Object().Position(); }

  // --- Set up, once, right after it was made.
  void Init(std::string key, bool isEnemyHex, Quality quality, const HexWishes& wishes = {});
  void InitFixed(std::string key, bool isEnemyHex, const DataModule::TrainingHexConfig& config);
  void InitHiddenOccupancyHex(std::string key, bool isEnemyHex);

  // --- Neighbours; none at the board's edge.
  HexBehaviour* Neighbour(WallType side) const { return neighbours_[static_cast<int>(side)].Get(); }
  // Also the way back.
  void Link(WallType side, HexBehaviour& neighbour);
  // Fills the list as far as it reaches; returns the number.
  int GetNeighborHexesNonAlloc(std::span<HexBehaviour*> results) const;

  // --- Opening
  // A neighbour from which its side may go on to this tile.
  bool NearHasOpen() const;
  void RefreshTrainingLock();
  // Takes no coins. `isEnemy` says who opens it.
  void OpenHex(bool isEnemy);
  void OnTutorialClick() override;
  void TextDoAni() { labels_.ShakePrice(); }
  // A board on which gold mines or coins have changed.
  void UpdateCoinColor(int coinNum) { labels_.SetAffordable(coinNum >= price); }
  // The end of a battle.
  void UIHide();
  engine::Task<> TurnToWinner(bool isEnemy);
  // Promises a legendary building, at a price of its own.
  void ApplyLegendaryTileV1();
  // Its building has fallen: the tile is a ruin of the other side.
  engine::Task<> ArchitectureDeadCallBack();
  // The tile goes to a side, with its walls.
  void PassTo(bool isEnemy);
  // A main tower has no row, whatever its tile had drawn.
  void PlaceBuilding(engine::SceneObject* building, const DataModule::GlobalArchitectureInfo* row, float behind = 0);

  // --- A special tile: whoever opens land beside it takes it, with what lies there
  bool isSpecialHex = false;
  SpecialHexType _specialHexType = SpecialHexType::ResourcesBox;
  // In place of `Init`.
  engine::Task<> SetSpecialHex(std::string key, bool isEnemy, SpecialHexType type);
  void SetToEnemy() { special_->Take(true); }
  void SetToPlayer() { special_->Take(false); }
  void UpdateSpecialHexState() { special_->DecideBuilding(); }
  // Any tile may be asked.
  void HideRole();

  // --- A mine in the wild, which its manager hands over
  bool isGoldMineRevampNode = false;
  void MarkAsGoldMineRevampNode() { mine_.Begin(); }
  void RefreshGoldMineRevampOwnershipVisual(GoldMineNodeOwner owner) { mine_.GoTo(owner); }
  void RefreshGoldMineRevampConnectionVisual(bool connectedByPlayer, bool connectedByEnemy) {
    mine_.Join(connectedByPlayer, connectedByEnemy);
  }
  bool CanProvideGoldMineRevampOpenLink(bool targetIsEnemyHex) const { return mine_.IsJoinedTo(targetIsEnemyHex); }
  // Neither price nor promise is shown over it.
  bool IsGoldMineRevampVisualControlled() const { return isGoldMineRevampNode; }
  // Its walls stand as those of a building of its side.
  bool HasGoldMineRevampWallPresence() const { return isGoldMineRevampNode && NearHasOpen(); }
  // Counts for a mine beside it.
  bool IsValidGoldMineRevampConnection() const { return isOpened && !isDestroy; }
  void RefreshWallVisualForCurrentState() { walls_.Judge(); }

  // --- What a card builds
  // Gold mines grow with their card, as far as they have more than one look.
  static std::string BuildingPath(const DataModule::GlobalArchitectureInfo& info, bool isEnemy,
                                  const std::string& cardId);
  static int CardLevel(bool isEnemy, const std::string& cardId);

  // --- Who stands on it. The tile goes to the side that stands on it alone, as long as it is closed.
  void AddRole(int instanceId, bool player, EntityBase& role);
  void RemoveRole(int instanceId, bool player);
  void RefreshRoleCamp(int instanceId, bool player, EntityBase& role);
  std::span<const HexOccupants::Occupant> GetOccupyingRoles(bool playerCamp) const { return occupants_.Of(playerCamp); }
  int OccupyingRolesVersion() const { return occupants_.Version(); }

  // --- Walls
  StoneWallBehaviour* Wall(WallType side) const { return walls_.At(side); }
  int GetWallBehavioursNonAlloc(std::span<StoneWallBehaviour*> results) const { return walls_.GetNonAlloc(results); }
  // A blow against what stands here. True when no wall is in its way.
  bool Wound(const Hit& hit) { return walls_.Wound(hit); }
  // Its building touches another one of its side.
  bool IsCombo() const;
  void MyUpdate() { walls_.Tick(); }

  // --- Looks
  void ApplyHexSharedMaterial(std::shared_ptr<const engine::Material> material);
  void ChangeSnowMat();

  void OnDestroyed() override;

  // For searches across the board: the number of the last one that came here.
  mutable int lastSearch = 0;

 private:
  using Handler = void (HexBehaviour::*)();

  void ListenAsTile();
  void ListenAsSpecial();
  void BecomeRuin();

  // --- What the events call.
  void CheckCanOpen();
  void UpdateHexItemUI();
  void HexOpenAndHexDestroyCheckNullHexShouldCreatWall();
  void CreatWallJudge() { walls_.Judge(); }
  void CheckGraphUpdateScene();
  void UpdateAllWallState(HexBehaviour* parentHex);
  void LableTestPlayerRefeshHex(HexBehaviour* opened) { RollAgainForLabels(false, opened); }
  void LableSystemEnemyRefreshHex(HexBehaviour* opened) { RollAgainForLabels(true, opened); }
  engine::Task<> CreatMainTower();
  void BeGetSpecialHex();

  bool IsTrainingHexLocked() const;
  bool KeepsContent() const;
  void RefreshOffer();
  void RollAgainForLabels(bool enemy, HexBehaviour* opened);
  void HexOpen();
  engine::Task<> OpenAndBuild();
  engine::Task<> TurnOver();
  engine::Task<> HandleOnComplete();
  void RollEarlyTileAgain();
  void BringDragonKnight();
  void CreatSoldierPile() const;
  void UpdateMaterial();

  void DetermineHexCamp();
  void Encroachment(bool byEnemy);

  std::array<engine::Ref<HexBehaviour>, kHexSides> neighbours_;
  HexWalls walls_{*this};
  HexOccupants occupants_;
  HexLabels labels_{*this};
  HexMine mine_{*this};
  engine::Ref<HexSpecial> special_;
  // The building, the main tower or the ruin.
  engine::Ref<engine::SceneObject> _obj;
  bool _isDoOpenHexAni = false;
  // One time for each side.
  bool userLablePlayerResetEd_ = false, userLableEnemyResetEd_ = false;
  std::int64_t lastDecisionFrame_ = -1;
  int lastDecisionVersion_ = -1;
};

}  // namespace GameModule
