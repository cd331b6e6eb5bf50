/*
 * Takes down what a battle of the arena starts from, and sets it up again to be fought once more.
 * Take copies the dice, both sides and the player's other advantages out of the live data; Fight
 * writes them back, starts the battle and hands the orders to BattleOrders to repeat. PlayersSide
 * and BringCards are the two halves for the cards, so a field added to one belongs in the other as
 * well. Fight leaves the player's data as it changed them and doesn't put the earlier values back.
 */
#include "game/battle/flow/BattleRecord.h"

#include "engine/base/Dice.h"
#include "engine/scene/MainLoop.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalTutorialInfo.h"
#include "game/meta/cards/LegacyTalentIds.h"
#include "game/meta/loop/TutorialManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::EnemyBattleDataCofig;

RECORD_TABLES(BattleRecord::Order, BattleRecord);

namespace {

// A record's tower holds one number for each id by position, so another order here would give the
// numbers of records already kept to the wrong ids.
constexpr std::string_view kTowerIds[] = {"1001", "1002", "1003"};

DataModule::PlayerCardData& Cards() {
  return *DataManager::newUserData->playerCardData;
}

void BringCards(const EnemyBattleDataCofig& side) {
  // This is the player's own deck and no copy, so clearing and filling it changes what he plays
  // with.
  auto& deck = Cards().GetBattleCardIDList();
  deck.clear();
  for (const std::string& id : side.battleCardIDList) {
    deck.push_back(ToolModule::StringTool::ToInt(id));
    if (const auto* card = Cards().userHeroCardDataDic.Find(id)) (*card)->level = side.cardLevelDic.Get(id);
    // Made anew for each card, even when the side has no profile for it: what the player had
    // learnt before is replaced by an empty set and doesn't leak into the battle.
    auto learnt = std::make_shared<DataModule::TalentV3CardProgressData>();
    if (const auto* profile = side.cardTalentProfileV3.Find(id)) {
      learnt->unlockedEntryIds = profile->unlockedEntryIds;
      learnt->unlockedTalentIdsCache = profile->unlockedTalentIdsCache;
      learnt->schemaVersion = profile->schemaVersion;
    }
    learnt->cardId = id;
    Cards().UserHeroCardTalent3Data.Set(id, std::move(learnt));
    DataModule::SharedList<DataModule::Talent2Data> older;
    for (const int talent : side.cardTalentUnLockDic2.Get(id)) {
      auto one = std::make_shared<DataModule::Talent2Data>();
      // The side keeps only the number of a talent; its base and level are worked out again from
      // that.
      one->id = std::to_string(talent);
      one->baseId = LegacyTalentIds::BaseOf(one->id);
      one->level = LegacyTalentIds::LevelOf(one->id, one->baseId);
      older.push_back(std::move(one));
    }
    Cards().UserHeroCardTalent2Data.Set(id, std::move(older));
  }
  // Told last, when deck, levels and talents are all in place for whoever listens.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::CardEquip);
}

EnemyBattleDataCofig PlayersSide() {
  EnemyBattleDataCofig side;
  // The type is the one used for opponents, so the player's own artifact travels in enemyPropId.
  side.enemyPropId = DataManager::newUserData->playerArtifactData->userEquipPropID;
  for (const int number : Cards().GetBattleCardIDList()) {
    const std::string id = std::to_string(number);
    side.battleCardIDList.push_back(id);
    const auto* card = Cards().userHeroCardDataDic.Find(id);
    side.cardLevelDic.Set(id, card ? (*card)->level : 0);
    if (const auto* learnt = Cards().UserHeroCardTalent3Data.Find(id)) {
      auto& profile = side.cardTalentProfileV3[id];
      profile.cardId = id;
      profile.unlockedEntryIds = (*learnt)->unlockedEntryIds;
      profile.unlockedTalentIdsCache = (*learnt)->unlockedTalentIdsCache;
      profile.schemaVersion = (*learnt)->schemaVersion;
    }
    for (const auto& talent : Cards().UserHeroCardTalent2Data.Get(id)) {
      // Locked talents are left out, because BringCards hands back each number it finds in this
      // list.
      if (talent->IsUnLock()) side.cardTalentUnLockDic2[id].push_back(ToolModule::StringTool::ToInt(talent->id));
    }
  }
  return side;
}

}  // namespace

BattleRecord BattleRecord::Take() {
  const auto& records = *DataManager::newUserData;
  BattleRecord record;
  // The whole state and not a seed: the record goes on from wherever the dice stand when it is
  // taken.
  const auto& state = engine::Dice::Shared().GetState();
  record.dice.assign(state.begin(), state.end());
  // Arena "1003" becomes 3; Fight adds the 1000 again.
  record.arena = ToolModule::StringTool::ToInt(CoreGameManager::ArenaId()) - 1000;
  for (const auto& arena : records.playerArenaData->userArenaDataList) {
    if (arena->arenaID == CoreGameManager::ArenaId()) record.knowsArena = arena->hasFight;
  }
  record.player = PlayersSide();
  record.enemy = AIBehaviourManager::Instance().enemy;
  // Without an artifact the record's defaults stay: level 1, no stars and no traits.
  if (const auto artifact = PropManager::Instance().GetPropData(record.player.enemyPropId)) {
    record.artifactLevel = artifact->level;
    record.artifactStars = artifact->startLevel;
    record.artifactTraits = artifact->traitList;
  }
  for (const std::string_view id : kTowerIds) record.tower.push_back(records.playerMainCityData->TowerWorth(id));
  if (const auto& labels = records.playerCustomizationData->userLableData)
    record.labels = std::make_shared<DataModule::UserLableData>(*labels);
  if (const auto& week = records.playerCoreData->userWeeklyActivityData) {
    record.week = std::make_shared<DataModule::UserWeeklyActivityData>();
    record.week->unLockActivity = week->unLockActivity;
    record.week->cycleCardType = week->cycleCardType;
  }
  return record;
}

bool BattleRecord::Fight(double step) const {
  auto& records = *DataManager::newUserData;
  CoreGameManager::NowPlayEdArenaID = std::to_string(1000 + arena);
  auto& arenas = records.playerArenaData->userArenaDataList;
  for (std::size_t i = 0; i < arenas.size(); ++i) {
    // With arena 3, the entries 0, 1 and 2 are unlocked and the later ones locked.
    arenas[i]->isUnLock = static_cast<int>(i) < arena;
    arenas[i]->hasFight = knowsArena;
  }
  auto& tutorial = Wayfinch::TutorialManager::Instance();
  for (const auto& step : DataManager::GlobalInfo->globalTutorialInfos) tutorial.completeSteps.insert(step.id);
  BringCards(player);
  records.playerArtifactData->userEquipPropID = player.enemyPropId;
  if (const auto artifact = PropManager::Instance().GetPropData(player.enemyPropId)) {
    artifact->level = artifactLevel;
    artifact->startLevel = artifactStars;
    artifact->traitList = artifactTraits;
  }
  auto& worth = records.playerMainCityData->playerTalentNew;
  // A record with fewer numbers than there are ids leaves the remaining ones as the player has
  // them.
  for (std::size_t i = 0; i < std::min(tower.size(), std::size(kTowerIds)); ++i)
    worth.Set(std::string(kTowerIds[i]), tower[i]);
  records.playerCustomizationData->userLableData =
      labels ? std::make_shared<DataModule::UserLableData>(*labels) : nullptr;
  UserLableManager::Instance().CheckUpdateUserAllLable();
  records.playerCoreData->userWeeklyActivityData =
      week ? std::make_shared<DataModule::UserWeeklyActivityData>(*week) : nullptr;

  using GameConfigModule::GameConfigManager;
  if (!GameConfigManager::GameGlobalConfig()) GameConfigManager::Instance().Init().Forget();

  // Begins zeroed and takes no more than both sides can hold, so a list of another length neither
  // overruns the state nor leaves part of it unset.
  engine::Dice::State state{};
  std::copy_n(dice.begin(), std::min(dice.size(), state.size()), state.begin());
  // Only stored for now. BattleOrders::Begin sets it, so rolls made between here and there don't
  // shift those of the battle.
  BattleOrders::BeginWith(state);
  CoreGameManager::Instance().StartGame({.enemyDataCofig = std::make_shared<EnemyBattleDataCofig>(enemy)}).Forget();
  // StartGame isn't waited for, so the game is stepped here until the battle runs, for 600 frames
  // at most.
  for (int frame = 0; frame < 600 && !CoreGameManager::Gaming; ++frame) engine::MainLoop::SteppedFrame(step);
  if (!CoreGameManager::Gaming) return false;
  std::vector<BattleOrder> earlier;
  for (const Order& order : orders)
    earlier.push_back({.what = order.what, .place = {order.x, 0, order.z}, .frame = order.frame});
  // Has to come before the steps below, which let the battle's frames pass: an order handed in
  // after its frame would be carried out late.
  BattleOrders::Repeat(earlier);
  while (BattleOrders::Frame() < introFrames) engine::MainLoop::SteppedFrame(step);
  // The intro ends at the same count as before: with introFrames at 90, once the battle has
  // reached frame 90.
  CoreGameManager::Instance().EndMatchIntro();
  return true;
}

}  // namespace GameModule
