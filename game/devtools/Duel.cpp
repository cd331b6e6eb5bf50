/*
 * Sets up a battle of the arena from stored data and steps the game until it runs. Begin writes
 * the player's side over the current player's records, first the deck and talents, then the
 * tower's values and the equipped artifact, and hands the other side to StartGame. The shared dice
 * are seeded before the artifact's levels are drawn, so these draws repeat for the same seed.
 */
#include "game/devtools/Duel.h"

#include "engine/base/Dice.h"
#include "engine/base/Formula.h"
#include "engine/scene/MainLoop.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/meta/cards/LegacyTalentIds.h"

namespace GameModule {

RECORD_TABLES(Duel);

using DataModule::DataManager;
using DataModule::EnemyBattleDataCofig;

namespace {

void TakeCards(const EnemyBattleDataCofig& side) {
  auto& cards = *DataManager::newUserData->playerCardData;
  auto& deck = cards.GetBattleCardIDList();
  deck.clear();
  for (const std::string& id : side.battleCardIDList) {
    deck.push_back(ToolModule::StringTool::ToInt(id));
    // A card that the player's records don't hold still goes into the deck, but no level is set
    // for it.
    if (const auto* card = cards.userHeroCardDataDic.Find(id)) (*card)->level = side.cardLevelDic.Get(id);
    if (const auto* learnt = side.cardTalentProfileV3.Find(id)) {
      auto progress = std::make_shared<DataModule::TalentV3CardProgressData>();
      progress->cardId = id;
      progress->unlockedEntryIds = learnt->unlockedEntryIds;
      progress->unlockedTalentIdsCache = learnt->unlockedTalentIdsCache;
      progress->schemaVersion = learnt->schemaVersion;
      cards.UserHeroCardTalent3Data.Set(id, progress);
    }
    // Set even when it stays empty, so that no earlier talents of the card are left over. The
    // progress above is replaced only if the side has a profile for the card.
    DataModule::SharedList<DataModule::Talent2Data> older;
    for (const int talent : side.cardTalentUnLockDic2.Get(id)) {
      auto one = std::make_shared<DataModule::Talent2Data>();
      one->id = std::to_string(talent);
      one->baseId = LegacyTalentIds::BaseOf(one->id);
      one->level = LegacyTalentIds::LevelOf(one->id, one->baseId);
      older.push_back(std::move(one));
    }
    cards.UserHeroCardTalent2Data.Set(id, std::move(older));
  }
  // Told after the loop, when the deck is complete.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::CardEquip);
}

void TakeTower(const EnemyBattleDataCofig& side) {
  auto& worth = DataManager::newUserData->playerMainCityData->playerTalentNew;
  const auto& rows = DataManager::GlobalInfo->talentFormulasInfoDic;
  for (const auto& [id, level] : {std::pair{"1001", side.attackLevel}, {"1002", side.hpLevel}}) {
    // The level is the formula's only argument. The result loses its fraction, 104.9 becoming 104,
    // and a formula without a result counts as 1.
    const auto value = engine::EvaluateFormula(rows.Get(id).numFormulas, {std::to_string(level)});
    worth.Set(id, value ? static_cast<int>(*value) : 1);
  }
  worth.Set("1003", side.cdLevel);
}

}  // namespace

bool Duel::Begin(double step) const {
  auto& records = *DataManager::newUserData;
  CoreGameManager::NowPlayEdArenaID = std::to_string(1000 + arena);
  auto& arenas = records.playerArenaData->userArenaDataList;
  // Arena 3 opens places 0 to 2 of the list and closes the later ones, whatever the player had
  // reached before.
  for (std::size_t i = 0; i < arenas.size(); ++i) arenas[i]->isUnLock = static_cast<int>(i) < arena;
  TakeCards(player);
  TakeTower(player);
  records.playerArtifactData->userEquipPropID = player.enemyPropId;
  engine::Dice::Shared().Seed(seed);
  for (const auto& artifact : records.playerArtifactData->userPropDataList) {
    if (artifact->infoId != player.enemyPropId) continue;
    // As the opponent's is drawn.
    artifact->level = engine::Dice::Shared().RangeInclusive(1, artifact->MaxLevel());
    // The order of the two draws matters: swapped, or with another draw between them, the same
    // seed would give other levels.
    artifact->startLevel = engine::Dice::Shared().RangeInclusive(0, artifact->MaxLevel());
  }
  CoreGameManager::Instance().StartGame({.enemyDataCofig = std::make_shared<EnemyBattleDataCofig>(enemy)}).Forget();
  // StartGame is not awaited, so it goes on while frames are stepped here. After 600 of them,
  // which is 10 seconds at a step of 1/60, the wait is given up.
  for (int frame = 0; frame < 600 && !CoreGameManager::Gaming; ++frame) engine::MainLoop::SteppedFrame(step);
  if (CoreGameManager::Gaming) CoreGameManager::Instance().EndMatchIntro();
  return CoreGameManager::Gaming;
}

}  // namespace GameModule
