/*
 * Takes in the orders of both sides, carries each out by the verb at its head, and keeps the
 * player's in a record that can be fought again. Give runs the opponent's at once and lets the
 * player's wait; Tick counts the frame, then carries out what is due. Both ways lead through
 * CarryOut, which stamps the frame and adds to the lists. Begin replaces the whole record, so it
 * has to come before the first order. Once a battle is bent, its record is deleted and no longer
 * written.
 */
#include "game/battle/flow/BattleOrders.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRecord.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"

namespace GameModule {
namespace {

struct Orders {
  std::int64_t frame = 0;
  // In the order of their frames where they are repeated.
  std::vector<BattleOrder> waiting, given;
  BattleRecord record;
  // Never set back to false here: a bent battle stays without a record to its end.
  bool isBent = false;
};
PerBattle<Orders> orders;
// Kept outside of Orders, because it is set before the battle it is meant for begins.
std::optional<engine::Dice::State> nextDice;

void KeepRecord() {
  if (!BattleRecord::file.empty() && !orders->isBent)
    engine::Files::WriteSoon(BattleRecord::file, engine::WriteJson(orders->record));
}

// No record knows of these.
bool BendsBattles() {
  return CheatManager::BendsBattles() || CoreGameManager::goldCardTest || BattleModes::AnyOn() ||
         engine::Clock::TimeScale() != 1;
}

void DropRecord() {
  // The mark is set even when no file is named. Only the first call gets as far as deleting, so
  // Tick may call this in each frame.
  if (std::exchange(orders->isBent, true) || BattleRecord::file.empty()) return;
  // KeepRecord leaves its writing for later, and a write still under way could bring the file back
  // after it was deleted.
  engine::Files::Finish();
  (void)engine::Files::Delete(BattleRecord::file);
}

void CarryOut(BattleOrder order) {
  // The verb ends at the first space: "UseProp 3004" finds UseProp. Without a space, find gives
  // npos and substr takes the whole text.
  const auto* verb = BattleVerbs::Find(std::string_view(order.what).substr(0, order.what.find(' ')));
  if (!verb) return engine::Log::Error("No order is called " + order.what);
  order.frame = orders->frame;
  // Listed before it runs, so that an order which the verb itself gives comes after it.
  orders->given.push_back(order);
  if (!order.isEnemy) {
    orders->record.orders.push_back({order.frame, order.what, order.place.x, order.place.z});
    KeepRecord();
  }
  (*verb)(order);
}

const BattleVerbs::Entry openHex("OpenHex", [](const BattleOrder& order) {
  HexBehaviour* hex = HexManager::TryGetHexAt(order.place);
  if (!hex || hex->isEnemyHex != order.isEnemy || !hex->canOpen || hex->isOpened) return;
  // Returns before the price is looked at: no coins are checked or taken here for the opponent.
  if (order.isEnemy) return hex->OpenHex(true);
  auto& battle = BattleGameManager::Instance();
  // Read before the tile opens, so that the count and the payment use one price, whatever opening
  // does to the tile.
  const int price = hex->price;
  if (battle.hasCoin < price) return hex->TextDoAni();
  hex->OpenHex(false);
  battle.RecordCoinCount(price);
  battle.ChangeCoin(-price);
});
// A tutorial asks for it, whatever it costs.
const BattleVerbs::Entry openTaughtHex("OpenTaughtHex", [](const BattleOrder& order) {
  if (HexBehaviour* hex = HexManager::TryGetHexAt(order.place)) hex->OpenHex(order.isEnemy);
});
const BattleVerbs::Entry surrender("Surrender",
                                   [](const BattleOrder&) { BattleGameManager::Instance().SurrenderBattle(); });
const BattleVerbs::Entry stayAway("StayAway", [](const BattleOrder&) {
  // Another order may have ended the battle.
  if (!CoreGameManager::Gaming) return;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::ShowDefeatPanelAFKTips);
  BattleGameManager::Instance().GameEnd(false, false);
});

}  // namespace

void BattleOrders::Begin() {
  // Taken out of nextDice, so that they serve one battle only. They must be set before Take, which
  // copies their state into the record.
  if (const auto dice = std::exchange(nextDice, {})) engine::Dice::Shared().SetState(*dice);
  if (BendsBattles()) DropRecord();
  if (BattleRecord::file.empty() || orders->isBent) return;
  orders->record = BattleRecord::Take();
  KeepRecord();
}

void BattleOrders::Bend() {
  if (CoreGameManager::Gaming) DropRecord();
}

void BattleOrders::BeginWith(const engine::Dice::State& dice) {
  nextDice = dice;
}

std::int64_t BattleOrders::Frame() {
  return orders->frame;
}

void BattleOrders::IntroHasClosed() {
  orders->record.introFrames = orders->frame;
  KeepRecord();
}

void BattleOrders::Give(BattleOrder order) {
  if (!CoreGameManager::Gaming) return;
  if (order.isEnemy) return CarryOut(std::move(order));
  // The present frame makes it due at the next tick: given in frame 41, it is carried out and
  // recorded in frame 42.
  order.frame = orders->frame;
  orders->waiting.push_back(std::move(order));
}

const std::vector<BattleOrder>& BattleOrders::Given() {
  return orders->given;
}

void BattleOrders::Repeat(const std::vector<BattleOrder>& earlier) {
  // The frames stay as they were recorded, so an order of frame 42 waits until Tick has counted to
  // 42.
  std::copy_if(earlier.begin(), earlier.end(), std::back_inserter(orders->waiting),
               [](const BattleOrder& order) { return !order.isEnemy; });
}

void BattleOrders::Tick() {
  ++orders->frame;
  if (BendsBattles()) DropRecord();
  // Collected first and carried out afterwards: a verb may give another order of the player's,
  // which would change waiting while it is being gone through. Such an order runs in the next
  // tick.
  std::vector<BattleOrder> due;
  std::erase_if(orders->waiting, [&](const BattleOrder& order) {
    if (order.frame > orders->frame) return false;
    due.push_back(order);
    return true;
  });
  for (BattleOrder& order : due) CarryOut(std::move(order));
}

std::string BattleDigest() {
  const auto& scene = BattleGameSceneManager::Instance();
  std::string digest =
      engine::Format("coins {0} {1}", BattleGameManager::Instance().hasCoin, AIBehaviourManager::Instance().hasCoin);
  for (const auto& hex : scene.allHexObjBehaviour) {
    if (!hex) continue;
    // Four letters: a player's opened tile with a building, not destroyed, reads "pob-".
    const std::string state{hex->isEnemyHex ? 'e' : 'p', hex->isOpened ? 'o' : '-', hex->hasArchitecture ? 'b' : '-',
                            hex->isDestroy ? 'd' : '-'};
    digest += engine::Format("\ntile {0} {1} {2} {3}", hex->key, state, hex->_id, hex->price);
  }
  auto& registry = BattleRegistry::Instance();
  const auto add = [&](std::string_view kind, int number, const EntityBase& entity) {
    const engine::Vec3 place = entity.Place();
    digest += engine::Format("\n{0} {1} {2} {3} {4} {5} {6}", kind, number, entity.UnitId(), entity.Hp(), place.x,
                             place.y, place.z);
  };
  for (const bool isEnemy : {false, true}) {
    auto& units = registry.Roles(isEnemy);
    for (int i = 0; i < units.Count(); ++i) {
      if (units[i]) add("unit", units[i]->_instanceID, *units[i]);
    }
    auto& buildings = registry.Architectures(isEnemy);
    for (int i = 0; i < buildings.Count(); ++i) {
      if (buildings[i]) add("building", i, *buildings[i]);
    }
  }
  // A copy is rolled, so that asking for the digest doesn't move the battle's own dice.
  engine::Dice next = engine::Dice::Shared();
  return digest + engine::Format("\nnext {0}", next.Range(0, 1'000'000));
}

}  // namespace GameModule
