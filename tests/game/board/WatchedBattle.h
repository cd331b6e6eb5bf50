// Whole battles between two sides that play for themselves, under a watch.
#pragma once

#include "engine/base/Formula.h"
#include "game/battle/ai/EnemyConfigController.h"
#include "game/battle/flow/BattleRecord.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/devtools/StandInPlayer.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/LegacyEnemyTalents.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "tests/game/board/BattleWatch.h"

namespace kit {

// A side of these cards beside the gold mine, each as high as the arena and with talents to match.
inline DataModule::EnemyBattleDataCofig SideOf(std::vector<std::string> cards, const std::string& artifact, int arena) {
  DataModule::EnemyBattleDataCofig side;
  side.enemyPropId = artifact;
  side.attackLevel = side.hpLevel = side.difficultLevel = 3 * arena;
  side.battleCardIDList = std::move(cards);
  side.battleCardIDList.insert(side.battleCardIDList.begin(), std::string(BattleDeck::GoldMineId));
  for (const std::string& card : side.battleCardIDList) side.cardLevelDic.Set(card, arena);
  if (TalentSystemRouter::Decided().IsBattleOverhaulV1()) {
    side.cardTalentProfileV3 = CardTalentV3Manager::Instance().EnemyService()->BuildEnemyTalentProfile(
        side.battleCardIDList, side.cardLevelDic, side.difficultLevel, "PVP", {});
  } else {
    LegacyEnemyTalents::Fill(side, [] { return 1; });
  }
  return side;
}

// The player's main tower as the opponent's of that level.
inline std::vector<int> TowerOf(const DataModule::EnemyBattleDataCofig& side) {
  std::vector<int> tower;
  for (const auto& [id, level] : {std::pair{"1001", side.attackLevel}, {"1002", side.hpLevel}}) {
    const auto& row = DataModule::DataManager::GlobalInfo->talentFormulasInfoDic.Get(id);
    tower.push_back(static_cast<int>(engine::EvaluateFormula(row.numFormulas, {std::to_string(level)}).ValueOr(1)));
  }
  tower.push_back(15);
  return tower;
}

// To its end, or until peace is made after so many seconds. False when it doesn't begin or never ends.
inline bool FightWatched(const BattleRecord& battle, BattleWatch& watch, double step, double secondsToPeace = 0) {
  // Longer than the clock and its overtime.
  const double longest = secondsToPeace > 0 ? secondsToPeace : 400;
  if (!battle.Fight(step)) return false;
  engine::SceneObject* hand = engine::SceneObject::Create("StandIn");
  hand->Add<StandInPlayer>()->pause = EnemyConfigController::OpenHexTimeOffset(battle.enemy, GameType::PVP);
  for (double passed = 0; CoreGameManager::Gaming && passed < longest; passed += step) {
    engine::MainLoop::SteppedFrame(step);
    watch.Look();
  }
  const bool ended = !CoreGameManager::Gaming || secondsToPeace > 0;
  if (CoreGameManager::Gaming) watch.MakePeace();
  engine::Destroy(hand);
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::OnGameOver, BattleResult{});
  BoardWorld::Seconds(1);
  return ended;
}

}  // namespace kit
