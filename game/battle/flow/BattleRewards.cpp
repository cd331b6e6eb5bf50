/*
 * Works out what a finished battle brings, as a RewardConfig for the caller. BattleRewards reports
 * the end, then takes one of four ways: guide, training, won or lost. The helpers fill the same
 * config, but the arena's trophies change on the spot, so a second call for the same battle would
 * count them again.
 */
#include "game/battle/flow/BattleRewards.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"

namespace GameModule {

using StrConstants::ResourcesId;

static void AddWonTrophies(RewardConfig& rewards, const std::string& arena) {
  ArenaManager& arenas = ArenaManager::Instance();
  if (arenas.GetArenaIsCollectAllTrophy(arena)) return;
  const int trophies = BattleGameManager::GameSuccessGetTrophyNumber();
  const int all = DataModule::DataManager::GlobalInfo->arenaInfos.Get(arena).completeTrophyRequire;
  // The player's trophies grow by what the arena can still take.
  if (const int over = trophies + arenas.GetArenaTrophyNumber(arena) - all; over > 0) {
    // Taken off now, because the full win is added below. With 30 won, 980 held and 1000 required,
    // over is 10: minus 10 and plus 30 leave the 20 that still had room.
    UserResourcesManager::Instance().LoseResourceCount(ResourcesId::Trophy, over, false,
                                                       CurrencyTransactionSceneType::none);
  }
  rewards.AddResources(ResourcesId::Trophy, trophies);
  arenas.ChangeArenaTrophy(arena, trophies, false);
}

static void AddWon(RewardConfig& rewards) {
  BattleGameManager& battle = BattleGameManager::Instance();
  const std::string arena = CoreGameManager::ArenaId();
  // The reward is kept as text; what can't be read as a number counts as 0.
  int coins = engine::ParseInt(battle.BetRewardNum).value_or(0);
  if (!battle.hasStakes) {
    ArenaManager::Instance().ApplyNoBetVictoryGold(coins);
  } else if (arena == "1001") {
    // Nobody is asked for a stake there.
    coins = DataModule::DataManager::GlobalInfo->arenaInfos.Get(arena).diamondReward;
  }
  rewards.AddResources(ResourcesId::OutSideCoin, coins);
  rewards.AddResources(ResourcesId::Exp, battle.GetBattleExpReward(GameType::PVP, true));
  AddWonTrophies(rewards, arena);
  const int points = SeasonManager::Instance().CalculatePVPWinSeasonPassExpReward();
  if (points > 0) rewards.AddResources(ResourcesId::SeasonPassScore, points);
}

static void AddLost(RewardConfig& rewards) {
  constexpr int kShortBattle = 10;
  BattleGameManager& battle = BattleGameManager::Instance();
  ArenaManager& arenas = ArenaManager::Instance();
  const std::string arena = CoreGameManager::ArenaId();
  // Added before the return below, so that a defeat which costs no trophies still brings
  // experience.
  rewards.AddResources(ResourcesId::Exp, battle.GetBattleExpReward(GameType::PVP, false));
  const int trophies = arenas.GetArenaTrophyNumber(arena);
  // A battle of exactly 10 still counts as short.
  if (arenas.GetArenaIsCollectAllTrophy(arena) || battle.ElapseTime() <= kShortBattle || trophies < 1) return;
  const int lost = DataModule::DataManager::GlobalInfo->arenaInfos.Get(arena).trophyPunish;
  // Takes no more than he holds in this arena: with 3 held and a punishment of 5, the reward is
  // -3.
  rewards.AddResources(ResourcesId::Trophy, -std::min(trophies, lost));
  arenas.ChangeArenaTrophy(arena, -lost, false);
}

std::optional<RewardConfig> BattleRewards(bool isVictory) {
  // Comes before the choice below, so that guide and training battles are reported too.
  SDKModule::ReportEventsManager::Instance().OnGameFinish(isVictory, 0, GameType::PVP);
  if (OldPlayerFeatureGuideManager::IsCurrentGuideGame) {
    OldPlayerFeatureGuideManager::Instance().OnGuideGameComplete();
    // No config at all, so that the caller can tell this from a battle whose rewards are merely
    // few.
    return std::nullopt;
  }
  RewardConfig rewards(CurrencyTransactionSceneType::game_finish);
  if (PlayerProgress::IsInTraining()) {
    // Training adds experience alone, by victory or defeat; coins and trophies are left to the two
    // ways below.
    rewards.AddResources(ResourcesId::Exp, BattleGameManager::Instance().GetBattleExpReward(GameType::PVP, isVictory));
    TrainingGroundManager::Instance().OnTrainingGameComplete();
  } else if (isVictory) {
    AddWon(rewards);
  } else {
    AddLost(rewards);
  }
  return rewards;
}

}  // namespace GameModule
