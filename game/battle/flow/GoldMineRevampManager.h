#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/scene/SceneObject.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

class EntityBase;
class HexBehaviour;

NAMED_ENUM(GoldMineNodeOwner, Neutral, Player, Enemy);

// The mines in the wild of a battle that has them; see BattleModes. Each belongs to the side that holds more opened
// tiles around it, and pays that side as a mine of its level does. Lasts as long as its battle.
class GoldMineRevampManager final : public engine::Component {
 public:
  // What the battle's report asks for; as they are here where there are no mines.
  struct Metrics {
    // Seconds of battle until a mine first had an owner.
    float FirstConnectTime = -1;
    float AvgOwnedMines = 0;
    int OwnershipSwitchCount = 0, PeakConnectedMines = 0, DistinctPlayerConnectedMines = 0;
  };

  // On a complete board. As many mines as fit, up to what the arena asks for; in a guided battle every tile that holds
  // a mine.
  engine::Task<> InitializeForCurrentBattle();
  // Pays for the time that has passed.
  void Tick(float deltaTime);
  Metrics GetMetrics() const;
  // The rings that show when the player's mines pay.
  void RecycleAllNodeProgressHud() const;
  // Of the tiles that a side may open, the one by which it comes nearest to a mine that it wants; none without coins.
  HexBehaviour* GetBestTargetHex(bool isEnemy, std::span<HexBehaviour* const> canOpenHexes, int currentCoin) const;

 private:
  struct GoldMineNodeState {
    engine::Ref<HexBehaviour> Hex;
    // Stands there, with the mine's model below it.
    engine::Ref<EntityBase> Visual;
    GoldMineNodeOwner Owner = GoldMineNodeOwner::Neutral;
    // Opened tiles around it, by their side.
    std::array<int, 2> connections{};
    // Towards the next payment, in seconds.
    float Elapsed = 0;
    bool PlayerEverConnected = false;
  };
  struct Yield {
    float interval = 1;
    int coins = 0;
  };

  std::vector<HexBehaviour*> SelectMineNodeHexes() const;
  void RecalculateAllNodes();
  static GoldMineNodeOwner ResolveOwner(const GoldMineNodeState& node);
  void ChangeOwner(GoldMineNodeState& node, GoldMineNodeOwner owner);
  void RefreshNodeVisual(const GoldMineNodeState& node) const;
  static void HideProgress(const GoldMineNodeState& node);

  std::vector<GoldMineNodeState> _nodes;
  AssetsModule::Template models_[2];
  Yield yields_[2];
  float _logicTime = 0, _playerOwnedIntegral = 0;
  Metrics metrics_;
};

}  // namespace GameModule
