/*
 * Places gold mines on unopened tiles, works out which side holds each from the opened tiles
 * around it, and pays that side coins over time. InitializeForCurrentBattle builds the nodes and
 * subscribes to tile events; every opening or destruction then recounts all nodes, and a changed
 * owner restarts the payment clock and redraws the mine. Tick turns elapsed time into coins and
 * gathers figures for the battle report. The owner set by the recount is what Tick, the pictures
 * and the choice of a target tile go by.
 */
#include "game/battle/flow/GoldMineRevampManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Dice.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GuidedBattle.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/ArchitecturePropertyTemp.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/WorldPicture.h"
#include "game/ui/battle/UIHUDManager.h"

namespace GameModule {

using engine::Dice;
using EventModule::EventManager;
using StrConstants::Events;
using enum GoldMineNodeOwner;

namespace {

// Without a neighbour on one side a tile lies at the edge.
using Neighbours = std::array<HexBehaviour*, kHexSides>;

std::span<HexBehaviour* const> NeighboursOf(const HexBehaviour& hex, Neighbours& all) {
  return {all.data(), static_cast<std::size_t>(hex.GetNeighborHexesNonAlloc(all))};
}

// Six in the first arena, one more in each later one.
int GetTargetMineNodeCount() {
  constexpr int kLeast = 6, kMost = 17;
  // Arena id 1004 gives 1004 - 1000 + 6 - 1 = 9 mines. From 1012 on the count stays at 17, and ids
  // below 1001 still give 6.
  return std::clamp(ToolModule::StringTool::ToInt(CoreGameManager::ArenaId()) - 1000 + kLeast - 1, kLeast, kMost);
}

}  // namespace

// --- Where they lie

std::vector<HexBehaviour*> GoldMineRevampManager::SelectMineNodeHexes() const {
  auto& scene = BattleGameSceneManager::Instance();
  std::vector<HexBehaviour*> pool, selected;
  Neighbours near;
  const bool guided = GuidedBattle::IsPlayed();
  for (const auto& hex : scene.allHexObjBehaviour) {
    if (!hex || hex->isBridge || hex->isOpened || hex->isSpecialHex) continue;
    // A guided battle takes exactly the tiles already marked as mines. Elsewhere a tile needs a
    // neighbour on all sides, which keeps mines off the edge, and must not be promised a
    // legendary.
    if (guided ? hex->IsGoldMine() : !hex->LegendaryTileGuaranteed && NeighboursOf(*hex, near).size() == near.size()) {
      pool.push_back(hex.Get());
    }
  }
  const HexBehaviour* towers[] = {scene.MainTowerHex(false), scene.MainTowerHex(true)};
  if (guided) return pool;
  // The distances below are measured from both towers, so without either of them there are no
  // mines. The guided pool needs no distances and has been returned before this.
  if (!towers[0] || !towers[1]) return {};

  // Any that fit, none beside another one.
  const auto take = [&](int count, auto fits) {
    std::vector<HexBehaviour*> candidates;
    std::ranges::copy_if(pool, std::back_inserter(candidates), fits);
    const auto dropNear = [&](const HexBehaviour* taken) {
      // A distance below 2 covers the taken tile itself and its direct neighbours. That prevents
      // duplicates and makes the candidates shrink with each pick, so the loop ends even when
      // fewer tiles fit than were asked for.
      std::erase_if(candidates,
                    [&](const HexBehaviour* hex) { return HexDistance(hex->HexCoord, taken->HexCoord) < 2; });
    };
    // Tiles taken by earlier calls also block their surroundings, so the spacing holds across all
    // the calls and not just within one.
    for (const HexBehaviour* taken : selected) dropNear(taken);
    for (; count > 0 && !candidates.empty(); --count) {
      selected.push_back(candidates[Dice::Shared().Range(0, static_cast<int>(candidates.size()))]);
      dropNear(selected.back());
    }
  };
  const auto steps = [&](const HexBehaviour* hex, bool isEnemy) {
    return HexDistance(hex->HexCoord, towers[isEnemy]->HexCoord);
  };
  // One two steps before each tower, and now and then one behind it.
  for (const int distance : {2, 3}) {
    for (const bool isEnemy : {false, true}) {
      // Each side rolls for itself at distance 3, so one may get the extra mine and the other not.
      // Distance 2 has no roll.
      if (distance == 3 && Dice::Shared().Value() > 0.5f) continue;
      take(1, [&](const HexBehaviour* hex) { return hex->isEnemyHex == isEnemy && steps(hex, isEnemy) == distance; });
    }
  }
  // The rest go more than 3 steps from both towers. With a target of 9 and 3 already placed near
  // the towers, up to 6 are added here.
  take(GetTargetMineNodeCount() - static_cast<int>(selected.size()),
       [&](const HexBehaviour* hex) { return steps(hex, false) > 3 && steps(hex, true) > 3; });
  return selected;
}

engine::Task<> GoldMineRevampManager::InitializeForCurrentBattle() {
  const std::string mine(BattleDeck::GoldMineId);
  const auto& row = DataModule::DataManager::GlobalInfo->architectureInfos.Get(mine);
  for (const bool isEnemy : {false, true}) {
    // A side whose card level is below 1 is still paid as if it were level 1.
    const DataModule::ArchitecturePropertyTemp figures(row, std::max(HexBehaviour::CardLevel(isEnemy, mine), 1),
                                                       DataModule::RareLevel::R);
    // The table holds milliseconds: 5000 becomes 5 seconds. The floor of 0.1 keeps the divisions
    // in Tick away from zero, and negative coins count as none.
    yields_[isEnemy] = {std::max(0.1f, figures.spawnTime / 1000), std::max(0, figures.attack)};
  }
  for (HexBehaviour* hex : SelectMineNodeHexes()) {
    hex->MarkAsGoldMineRevampNode();
    engine::SceneObject* place = engine::SceneObject::Create("GoldMine", &Object());
    place->SetPosition({hex->Center().x, 0, hex->Center().z});
    _nodes.push_back({.Hex = hex, .Visual = place->Add<EntityBase>()});
  }
  // The tiles hear of an opening before the mines do.
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::HasHexOpen, this, &GoldMineRevampManager::RecalculateAllNodes);
  events.StartListening(Events::HasHexDestroy, this, &GoldMineRevampManager::RecalculateAllNodes);
  // Nothing has been opened since the nodes were made, so the first count is started by hand. It
  // comes before the loading below, so owners are known while the models are still on their way.
  RecalculateAllNodes();

  // Without their pictures they work all the same.
  for (const bool isEnemy : {false, true}) {
    models_[isEnemy] = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
        HexBehaviour::BuildingPath(row, isEnemy, mine));
  }
  // Redraws made while the models were loading left the places empty. This pass draws the mines
  // with whatever owners they have by now.
  for (const GoldMineNodeState& node : _nodes) RefreshNodeVisual(node);
}

// --- Whose they are

void GoldMineRevampManager::RecalculateAllNodes() {
  bool changed = false;
  Neighbours near;
  for (GoldMineNodeState& node : _nodes) {
    if (!node.Hex) continue;
    const auto neighbours = NeighboursOf(*node.Hex, near);
    node.connections = {};
    for (const HexBehaviour* hex : neighbours) {
      if (hex->IsValidGoldMineRevampConnection()) ++node.connections[hex->isEnemyHex];
    }
    // Stays true once set, even if the player later loses all tiles around the mine, since the
    // report counts mines that were ever connected.
    node.PlayerEverConnected |= node.connections[false] > 0;
    if (const GoldMineNodeOwner owner = ResolveOwner(node); owner != node.Owner) {
      ChangeOwner(node, owner);
      changed = true;
    }
    node.Hex->RefreshGoldMineRevampConnectionVisual(node.connections[false] > 0, node.connections[true] > 0);
    for (HexBehaviour* hex : neighbours) {
      if (!hex->isDestroy) hex->RefreshWallVisualForCurrentState();
    }
    if (metrics_.FirstConnectTime < 0 && node.Owner != Neutral) metrics_.FirstConnectTime = _logicTime;
  }
  // Sent once after the loop, so that listeners find all nodes settled however many changed hands.
  if (changed) EventManager::Instance().TriggerEvent(Events::BothHexCountChange);
  EventManager::Instance().TriggerEvent(Events::UpdateHexItemUI);
}

// It changes hands only when the other side holds more. Amid ruins it belongs to the last one.
GoldMineNodeOwner GoldMineRevampManager::ResolveOwner(const GoldMineNodeState& node) {
  const auto [player, enemy] = node.connections;
  if (player != enemy) return player > enemy ? Player : Enemy;
  // With 2 against 2 the present owner stays, and a mine that was neutral stays neutral. With 0
  // against 0 the ruins decide.
  if (player > 0) return node.Owner;
  Neighbours near;
  const auto neighbours = NeighboursOf(*node.Hex, near);
  if (neighbours.size() < near.size() ||
      !std::ranges::all_of(neighbours, [](const HexBehaviour* hex) { return hex->IsRuinHex(); })) {
    return Neutral;
  }
  // The highest sequence id among the surrounding ruins names the side. A tile at the edge or with
  // one neighbour that is no ruin has become neutral above.
  return (*std::ranges::max_element(neighbours, {}, &HexBehaviour::RuinSequenceId))->isEnemyHex ? Enemy : Player;
}

void GoldMineRevampManager::ChangeOwner(GoldMineNodeState& node, GoldMineNodeOwner owner) {
  // Only a direct change from one side to the other counts. Going from player to neutral to enemy
  // adds nothing.
  metrics_.OwnershipSwitchCount += owner != Neutral && node.Owner != Neutral;
  node.Owner = owner;
  // Progress towards a payment is not handed over: the new owner waits a full interval.
  node.Elapsed = 0;
  node.Hex->RefreshGoldMineRevampOwnershipVisual(owner);
  // Tick draws progress for the player's mines only, so a ring left here would stand still over a
  // mine that the player has lost.
  HideProgress(node);
  RefreshNodeVisual(node);
  if (owner == Neutral || !node.Visual) return;
  AssetsModule::EffectManager::Instance().ShowEffect(
      std::string("EffectsBundle/Effects/MagicCircle") + (owner == Player ? "Blue" : "Purple"), node.Visual->Place());
  engine::PunchScale(&node.Visual->Object(), {0.2f, 0.3f, 0.2f}, 0.6f);
}

// Its colour tells from afar whose it is; grey ones are nobody's.
void GoldMineRevampManager::RefreshNodeVisual(const GoldMineNodeState& node) const {
  if (!node.Visual || !node.Hex) return;
  engine::SceneObject& place = node.Visual->Object();
  // Walks a copy of the child list, as destroying children may alter the list itself. Building the
  // mine anew also rids it of the grey from its neutral time.
  for (engine::SceneObject* child : std::vector(place.Children().begin(), place.Children().end())) {
    engine::Destroy(child);
  }
  const auto& model = models_[node.Hex->isEnemyHex];
  if (!model) return;
  constexpr float kSize = 0.85f, kGrey = 0.5f;
  engine::SceneObject* mine = model->Instantiate(place.Position(), {}, &place);
  mine->SetLocalScale(mine->LocalScale() * kSize);
  if (node.Owner != Neutral) return;
  for (WorldPicture* picture : mine->AllBelow<WorldPicture>(true)) picture->colour = {kGrey, kGrey, kGrey, 1};
}

// --- What they pay

void GoldMineRevampManager::Tick(float deltaTime) {
  if (deltaTime <= 0 || BattleGameManager::IsGamePaused) return;
  _logicTime += deltaTime;
  int connected = 0;
  for (GoldMineNodeState& node : _nodes) {
    connected += node.connections[false] > 0;
    if (node.Owner == Neutral || !node.Visual) continue;
    const bool isEnemy = node.Owner == Enemy;
    const Yield& yield = yields_[isEnemy];
    node.Elapsed += deltaTime;
    const int due = static_cast<int>(node.Elapsed / yield.interval);
    // Whole intervals are paid and the remainder is kept, so a long frame loses nothing. With an
    // interval of 2 seconds and 4 coins, 4.5 seconds pay 8 coins and leave 0.5.
    node.Elapsed -= static_cast<float>(due) * yield.interval;
    const int coins = due * yield.coins;
    if (isEnemy) {
      if (coins > 0) AIBehaviourManager::Instance().ChangeCoin(coins);
      continue;
    }
    // Adds up mine-seconds: two mines held for 30 seconds give 60. GetMetrics divides this by the
    // battle time, so 60 over 120 seconds is an average of 0.5.
    _playerOwnedIntegral += deltaTime;
    if (coins > 0) {
      node.Visual->ShowCoins(coins);
      BattleGameManager::Instance().ChangeCoin(coins);
    }
    const float progress = node.Elapsed / yield.interval;
    if (SDKModule::ABTestManager::Instance().PerformanceImproveV1IsBTest()) {
      FloatingTextManager::Instance().UpdateBuildingProgress(*node.Visual, progress);
    } else {
      constexpr float kBelow = -80;
      UIModule::UIHUDManager::Instance().UpdateProgress(node.Visual->Object(), progress, false, kBelow);
    }
  }
  metrics_.PeakConnectedMines = std::max(metrics_.PeakConnectedMines, connected);
}

void GoldMineRevampManager::HideProgress(const GoldMineNodeState& node) {
  if (!node.Visual) return;
  // Tick may have used either display, so both are cleared. One that does not exist is passed
  // over.
  if (auto* rings = FloatingTextManager::Existing()) rings->RemoveBuildingProgress(*node.Visual);
  if (auto* bars = UIModule::UIHUDManager::Existing()) bars->RemoveProgress(node.Visual->Object());
}

void GoldMineRevampManager::RecycleAllNodeProgressHud() const {
  for (const GoldMineNodeState& node : _nodes) HideProgress(node);
}

GoldMineRevampManager::Metrics GoldMineRevampManager::GetMetrics() const {
  Metrics metrics = metrics_;
  if (_logicTime > 0) metrics.AvgOwnedMines = _playerOwnedIntegral / _logicTime;
  metrics.DistinctPlayerConnectedMines =
      static_cast<int>(std::ranges::count_if(_nodes, &GoldMineNodeState::PlayerEverConnected));
  return metrics;
}

// --- What a side goes for

HexBehaviour* GoldMineRevampManager::GetBestTargetHex(bool isEnemy, std::span<HexBehaviour* const> canOpenHexes,
                                                      int currentCoin) const {
  HexBehaviour* best = nullptr;
  std::pair<int, int> least;
  for (const GoldMineNodeState& node : _nodes) {
    const int own = node.connections[isEnemy], others = node.connections[!isEnemy];
    const bool isOwn = node.Owner == (isEnemy ? Enemy : Player);
    // Passes over mines the side already holds through a tile of its own, and rival mines where it
    // has the greater number. A neutral mine is wanted, and so is one held only through ruins.
    if (!node.Hex || (node.Owner != Neutral && (isOwn ? own > 0 : own > others))) continue;
    for (HexBehaviour* hex : canOpenHexes) {
      if (hex->price > currentCoin) continue;
      const std::pair way(HexDistance(hex->HexCoord, node.Hex->HexCoord), hex->price);
      // Pairs compare by distance first and price second: 1 step for 50 coins beats 2 steps for
      // 10. On a full tie the tile found first stays.
      if (best && way >= least) continue;
      best = hex;
      least = way;
    }
  }
  return best;
}

}  // namespace GameModule
