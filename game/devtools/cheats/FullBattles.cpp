// Battles that begin with a hundred units of the player's deck, and one into which archers come without end.
#include <algorithm>
#include <vector>

#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/devtools/SampleScenes.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/startup/SceneParts.h"

namespace GameModule {
namespace {

using engine::Vec3;

// The list must not be empty, as there is no element to hand back then.
// SpawnConfiguredCardsTestScene checks both of its lists before it picks from them.
template <class T>
const T& Pick(const std::vector<T>& from) {
  return from[static_cast<std::size_t>(engine::Dice::Shared().Range(0, static_cast<int>(from.size())))];
}

// Counted nowhere, so that both sides still train what they otherwise would.
SpawnOrder Order(const std::string& cardId, bool isEnemy) {
  SpawnOrder order = SpawnOrder::OfCard(cardId, isEnemy);
  // A card the player has no record of, or whose entry is null, counts as level 1.
  const auto* card = DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic.Find(cardId);
  const int own = card && *card ? (*card)->level : 1;
  // The enemy's level comes from the AI, the player's from the record. Either is raised to 1 at
  // least, so a level of 0 from the AI still spawns a unit of level 1.
  order.cardLevel = std::max(isEnemy ? AIBehaviourManager::Instance().CardLevel(cardId) : own, 1);
  order.limits = {};
  return order;
}

// --- A hundred units of the deck

std::vector<SpawnOrder> CollectConfiguredCardsTestSpawnInfos() {
  std::vector<SpawnOrder> orders;
  for (const int id : DataModule::DataManager::newUserData->playerCardData->GetBattleCardIDList()) {
    // Cards whose order has no row are left out, so the result can be empty even with a full deck.
    // The caller tests for that.
    if (SpawnOrder order = Order(std::to_string(id), false); order.row) orders.push_back(std::move(order));
  }
  return orders;
}

// On closed tiles, or where there are none on any of the player's.
std::vector<Vec3> CollectConfiguredCardsTestSpawnHexes() {
  // A closed tile goes into both lists, an opened one only into the second. With 3 closed and 5
  // opened tiles the units share the 3; with none closed they share all 5.
  std::vector<Vec3> closed, all;
  for (const auto& hex : BattleGameSceneManager::Instance().allHexObjBehaviour) {
    if (!hex || hex->isEnemyHex || hex->isDestroy) continue;
    all.push_back(hex->Object().Position());
    if (!hex->isOpened) closed.push_back(all.back());
  }
  return closed.empty() ? all : closed;
}

// Card and tile are drawn anew for each unit, with repeats, so even a deck with one usable card
// fills the whole count.
engine::Task<> SpawnConfiguredCardsTestScene() {
  co_await engine::Until([] { return CoreGameManager::Gaming; });
  // Taken once the battle runs and tested after each awaited spawn. When it no longer holds, the
  // remaining units are dropped and the closing line is not logged.
  const SameBattle battle;
  // Asked again here because the switch may have been turned off during the wait above.
  if (!CheatManager::ConfiguredCardsTestSceneEnabled()) co_return;
  const std::vector<SpawnOrder> orders = CollectConfiguredCardsTestSpawnInfos();
  const std::vector<Vec3> places = CollectConfiguredCardsTestSpawnHexes();
  if (orders.empty()) co_return engine::Log::Warning("[ConfiguredCardsTestScene] 当前卡组没有可生成角色的卡牌。");
  if (places.empty()) co_return engine::Log::Warning("[ConfiguredCardsTestScene] 找不到己方可用生成区域。");
  constexpr int kInFrame = 20;
  int made = 0;
  for (int i = 0; i < CheatManager::ConfiguredCardsTestSceneSpawnCount; ++i) {
    SpawnOrder order = Pick(orders);
    order.place = BattleSearch::GetRandomPositionOnHexEdge(Pick(places));
    order.place.y = 0;
    const auto unit = co_await UnitSpawner::SpawnLater(order);
    if (!battle) co_return;
    // Only units that really came are counted, and the pause falls after the 20th, 40th and so on,
    // to spread the work over frames. A failed spawn is not made up for, so the logged number can
    // be lower than the count asked for.
    if (unit && ++made % kInFrame == 0) co_await engine::NextFrame();
  }
  engine::Log::Info(engine::Format("[ConfiguredCardsTestScene] 已在己方区域创建 {0} 个配置卡牌角色。", made));
}

// Looks at the switch at each StartGame event, so turning it on in the debug window counts from
// the next such event.
struct ConfiguredCardsTest : engine::Component {
  void OnStarted() override {
    EventModule::EventManager::Instance().StartListening(StrConstants::Events::StartGame, this, [] {
      if (CheatManager::ConfiguredCardsTestSceneEnabled()) SpawnConfiguredCardsTestScene().Forget();
    });
  }
};
const CoreModule::SceneParts::Entry part("ConfiguredCardsTest", [] {
  engine::SceneObject::Create("ConfiguredCardsTest")->Add<ConfiguredCardsTest>();
});

// --- Archers on both sides

struct ArcherHexTest : engine::Component {
  // For each side in each round. Every archer is followed by 0.1 seconds of waiting and every
  // round by 1 second, so with 2 a round takes at least 4 * 0.1 + 1 = 1.4 seconds.
  int archersPerSecond = 2;
  static constexpr std::string_view kUnit = "1003", kBuilding = "1004";

  // The token is made from this component and handed to the timed waits, which ties the loop to
  // the component.
  void OnStarted() override { Run(engine::CancelToken(this)).Forget(); }

 private:
  // The card that trains archers; none, and the unit comes without one.
  std::string _archerCardId;

  // Looks for the card by the building it belongs to, not by the unit. If the role or the card is
  // missing, the id stays empty and the archers are ordered by role instead.
  void InitializeArcherData() {
    const auto& tables = *DataModule::DataManager::GlobalInfo;
    if (!tables.roleInfos.Find(kUnit)) return engine::Log::Error("[ArcherHexTest] 找不到弓箭手角色信息，ID: 1003");
    const auto card =
        std::ranges::find(tables.heroCardInfos, kBuilding, &DataModule::GlobalHeroCardInfo::architecturdID);
    if (card != tables.heroCardInfos.end()) {
      _archerCardId = card->id;
    } else {
      engine::Log::Warning("[ArcherHexTest] 无法找到弓箭手卡牌ID，将使用默认值");
    }
    engine::Log::Info("[ArcherHexTest] 弓箭手数据初始化完成");
  }

  static void DisableHexOpening() {
    for (const bool isEnemy : {false, true}) {
      for (const auto& hex : BattleGameSceneManager::Instance().StayHexes(isEnemy)) {
        if (hex) hex->canOpen = false;
      }
    }
    engine::Log::Info("[ArcherHexTest] 测试模式：已禁用后续翻格子逻辑（所有格子的 canOpen 已设置为 false）");
  }

  // Waits for the battle before it touches tiles or towers, and prepares both once ahead of the
  // loop. The end of the battle is noticed between rounds, so a round that has begun goes on
  // through both sides.
  engine::Task<> Run(engine::CancelToken alive) {
    co_await engine::Until([] { return CoreGameManager::Gaming; }, alive);
    co_await engine::Seconds(0.5, alive);
    InitializeArcherData();
    DisableHexOpening();
    while (CoreGameManager::Gaming) {
      for (const bool isEnemy : {false, true}) co_await SpawnArchersNearMainTower(isEnemy, alive);
      co_await engine::Seconds(1, alive);
    }
  }

  // A missing tower or a failed load ends only this side's turn in this round; the next round
  // tries again.
  engine::Task<> SpawnArchersNearMainTower(bool isEnemy, engine::CancelToken alive) const {
    const std::string side = isEnemy ? "敌人" : "玩家";
    const HexBehaviour* tower = BattleGameSceneManager::Instance().MainTowerHex(isEnemy);
    if (!tower) co_return engine::Log::Warning("[ArcherHexTest] 无法获取" + side + "主城位置");
    if (!co_await UnitSpawner::Load(std::string(kUnit), isEnemy)) {
      co_return engine::Log::Warning("[ArcherHexTest] " + side + "弓箭手预制体未加载");
    }
    for (int i = 0; i < archersPerSecond; ++i) {
      SpawnOrder archer = _archerCardId.empty() ? SpawnOrder::OfRole(kUnit, isEnemy) : Order(_archerCardId, isEnemy);
      // Order has cleared the limits already, but an order made by role has not passed through it.
      archer.limits = {};
      engine::Dice& dice = engine::Dice::Shared();
      const Vec3 foot = tower->Object().Position();
      // Up to 2 to either side and up to 2 in front, where the player's front is towards greater z
      // and the enemy's towards smaller. With a tower at z = 10 and a draw of 1.5 the player's
      // archer stands at 11.5, the enemy's at 8.5.
      archer.place = {foot.x + dice.Range(-2.f, 2.f), 0, foot.z + dice.Range(0.f, 2.f) * (isEnemy ? -1 : 1)};
      if (!UnitSpawner::Spawn(archer)) engine::Log::Warning("[ArcherHexTest] 无法从对象池获取" + side + "弓箭手");
      co_await engine::Seconds(0.1, alive);
    }
  }
};

const DeveloperScenes::Entry archers("Archers", [] {
  // If the battle can't be started its error is passed on and no test object is made.
  if (auto started = SampleScenes::StartBattle(); !started) return started;
  engine::SceneObject::Create("ArcherHexTest")->Add<ArcherHexTest>();
  return engine::Result<>();
});

}  // namespace
}  // namespace GameModule
