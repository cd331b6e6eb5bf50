// What a battle brings: the part of BattleGameManager that comes with its end.
#include "game/battle/flow/BattleSettlement.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/PanelPopHandleManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/UnitsAndCards.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/UserBoxData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/ClimbRankManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using UIFramework::UIManager;

namespace {

// Whatever fails after a battle takes nothing else along: the player sees the result and keeps what was won.
template <class Step>
void Try(Step step) {
  // Each Try covers its own step alone. Steps put into one lambda fail together: what follows the
  // failing line in it is left out.
  ToolModule::Attempt("after the battle", step);
}

}  // namespace

// A copy of the balances at this moment, so that `before` keeps its values while rewards are paid
// out. The values stand in the order of the struct's fields.
BattleSettlement::Standing BattleSettlement::Standing::Now() {
  const auto& balances = UserResourcesManager::Instance();
  return {balances.Trophy(), balances.Exp(), balances.ExpLevel(),
          ArenaManager::Instance().GetArenaTrophyNumber(CoreGameManager::ArenaId())};
}

// --- Rewards

int BattleGameManager::GetBattleExpReward(GameModule::GameType gameType, bool isVictory) {
  // Any type other than SeasonPVP reads the normal PVP rows.
  const bool clash = gameType == GameType::SeasonPVP;
  return GameConfigModule::GameConfigManager::Instance().GetConfigInt(
      isVictory ? (clash ? "SeasonPVPWinExp" : "NormalPVPWinExp") : (clash ? "SeasonPVPLoseExp" : "NormalPVPLoseExp"));
}

int BattleGameManager::GameSuccessGetTrophyNumber() {
  return DataManager::GlobalInfo->arenaInfos.Get(CoreGameManager::ArenaId()).trophyReward;
}

// All in one turn, and on its way to the disk at its end: a kill later takes nothing away and gives nothing twice.
void BattleGameManager::Settle() {
  const bool guide = _battleContext.isOldPlayerFeatureGuideBattle;
  // A clash (SeasonPVP) counts for the streaks but is not ranked, so it brings no chest; PVE and
  // the guide battle are neither.
  const bool ranked = GameType == GameType::PVP && !guide, counts = GameType != GameType::PVE && !guide;
  BattleSettlement settled;
  // Has to come before SettleRewards, or the difference to `after` would lack the rewards.
  Try([&] { settled.before = BattleSettlement::Standing::Now(); });
  if (ranked) {
    // The old rank has to be noted before the rewards can move the player.
    Try([] {
      ClimbRankManager::Instance().RefreshRecordOldRankIndex();
      ClimbRankManager::Instance().RefreshRecordOldDanNum();
    });
  }
  if (isVictory) {
    Try([] {
      EventManager::Instance().TriggerEvent(Events::WeeklyCardActivityTaskTrigger,
                                            WeeklyCardTask{DataModule::WeekLyTaskType::GameWin});
    });
  }
  // Comes before RecordGameResult, which copies the tempConfig that is filled here.
  Try([this] { SettleRewards(); });
  Try([this] { RecordGameResult(); });
  Try([this] {
    if (_battleContext.gameEndApplyRewardCallBack) _battleContext.gameEndApplyRewardCallBack(isVictory);
  });
  Try([&] { CountBattle(counts); });
  if (ranked) Try([&] { GiveChest(settled); });
  if (ranked) Try([] { DataManager::Instance().CheckDanChange(false); });
  // Read only when rewards, callback and chest are through, so that it includes what they changed.
  Try([&] { settled.after = BattleSettlement::Standing::Now(); });
  // RecordGameResult left this part empty, since `after` was not known yet.
  battleResult.settlement = settled;
  // Last, so that the save holds the changes of the steps above.
  Try([] { SDKModule::CloudSaveManager::Instance().ForceSaveAllPendingData(); });
}

void BattleGameManager::SettleRewards() {
  const bool guide = _battleContext.isOldPlayerFeatureGuideBattle;
  // The counters wait until it has flown to them.
  if (GameType == GameType::PVP && !guide && PlayerProgress::KnowsLobby()) {
    // SettlementAnimationEnd, under the same conditions, starts or ends the animation for which
    // this flag stands.
    GameReadyManager::Instance().isAnimation = true;
  }
  // Emptied first: if SetReward fails, no reward of an earlier battle is left to be shown or
  // flown.
  tempConfig.reset();
  _battleContext.SetReward(isVictory);
  // The guide battle has its reward set in the context, but nothing is paid and tempConfig stays
  // empty.
  if (guide) return tempConfig.reset();
  RewardConfig& rewards = *_battleContext.GetRewardConfig();
  rewards.AddResources(StrConstants::ResourcesId::Wood,
                       isVictory ? BattleGameSceneManager::Instance().playerCanGetWoodNum : 0);
  // Kept before the payout, so that the result and the lobby still have something to show when a
  // step below fails.
  tempConfig = rewards;
  RewardManager::Instance().RewardUser(rewards);
  FundManager::Instance().AddPassPoints(rewards.GetRewardAssetNum(StrConstants::ResourcesId::SeasonPassScore));
  if (GameType == GameType::PVP) ArenaProgressManager::Instance().ArenaProgressPlayerTrophyRefreshSync();
}

void BattleGameManager::RecordGameResult() {
  _battleContext.showFoundEnemyPageOne = GameType != GameType::PVE;
  _battleContext.rewardConfig = tempConfig;
  // A copy of its own, so the result does not depend on what AIBehaviourManager does with its
  // opponent later.
  _battleContext.enemyDataCofig =
      std::make_shared<DataModule::EnemyBattleDataCofig>(AIBehaviourManager::Instance().enemy);
  // The context is copied here, so the fields above must be set by now. The settlement stays empty
  // until Settle fills it in.
  battleResult = {_battleContext, isVictory, {}, decision_};
}

// The very first battle is not among those won.
void BattleGameManager::CountBattle(bool counts) {
  const auto& player = *DataManager::newUserData;
  if (isVictory && !_battleContext.isOldPlayerFeatureGuideBattle) DataManager::Instance().GameWin(GameType);
  // True once only: the flag is cleared and saved after the first battle, whatever its type or
  // result. While GameWin runs above, it is still set.
  if (std::exchange(player.playerGuideData->isFirstThroghGame, false)) {
    SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerGuideData>();
  }
  if (!counts) return;
  int& now = isVictory ? nowWinStreakCount : nowLoseStreakCount;
  (isVictory ? nowLoseStreakCount : nowWinStreakCount) = 0;
  // These fields hold the longest streak, not the current one. With a current 3 and a longest 5, a
  // win makes the current 4 and leaves the 5; the next defeat sets the current one to 0.
  int& longest = isVictory ? player.playerCoreData->userWinStreak : player.playerCoreData->userLoseStreak;
  longest = std::max(longest, ++now);
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  if (UserLableManager::UserLableIsOpen()) UserLableManager::Instance().RecordBattle(isVictory);
}

void BattleGameManager::GiveChest(BattleSettlement& settled) {
  BoxManager& chests = BoxManager::Instance();
  const auto [given, kind] = chests.GetBoxByNowPlayEdArenaID();
  settled.gotChest = given;
  // `kind` counts only if a chest was given; otherwise the row comes from the arena that was
  // played. Either way it is an index into boxInfos.
  const int row = given ? kind : chests.GetOneBoxDataByArenaId(CoreGameManager::ArenaId(), -1)->boxID;
  // Points into the global table, which stays the owner.
  settled.chest = &DataManager::GlobalInfo->boxInfos[static_cast<std::size_t>(row)];
}

// The board has turned: what is settled is shown.
engine::Task<> BattleGameManager::SettlementAnimationEnd() {
  const bool ranked = GameType == GameType::PVP && !_battleContext.isOldPlayerFeatureGuideBattle;
  if (ranked) Try([] { PanelPopHandleManager::Instance().GameEndPanelPopHandle(); });
  // Listeners get the settled result before its panel opens.
  Try([this] { EventManager::Instance().TriggerEvent(Events::Battle_RewardCalculated_PreDisplay, battleResult); });

  const std::string panel = GetBattleResultPanelPath();
  const bool shown = UIManager::CanShow(panel);
  if (shown) co_await UIManager::Instance().ShowPanel(panel, {battleResult});
  if (ranked && PlayerProgress::KnowsLobby()) {
    Try([this] {
      GameReadyManager& lobby = GameReadyManager::Instance();
      // The lobby takes no taps until something has flown; where nothing could be given, nothing will.
      tempConfig ? lobby.DoAnimation(*tempConfig, isVictory) : lobby.EndAnimation();
    });
  }
  if (shown) co_return;
  // Nobody can confirm a result that nothing shows.
  co_await engine::Seconds(1, battle_.Token());
  // CoreGameManager answers this with TakeDown, so the board is cleared even without a screen.
  EventManager::Instance().TriggerEvent(Events::OnGameOver, battleResult);
}

// --- The result's screen

std::string BattleGameManager::GetBattleResultPanelPath() {
  return PathInArt(PanelPaths::BattleResultPanel, PanelPaths::NewBattleResultPanel);
}

std::string BattleGameManager::GetDamageMaxPath() const {
  const auto first = [](const Counts& counts) {
    const Counts::value_type* most = nullptr;
    for (const auto& entry : counts) {
      // Starting from 0 leaves out entries without damage, and those without a name are skipped.
      // If nothing remains, the result is null.
      if (!entry.first.empty() && entry.second > (most ? most->second : 0)) most = &entry;
    }
    return most;
  };
  const auto *unit = first(roleAllDamageDic), *building = first(towerAllDamageDic);
  const auto& tables = *DataManager::GlobalInfo;
  // A building has to beat the best unit outright; on a tie the unit is shown. With neither, the
  // lookup below falls back to the DragonKnight.
  if (building && (!unit || building->second > unit->second)) return tables.heroCardInfos.Get(building->first).iconPath;
  return tables.roleInfos.Get(unit ? std::string_view(unit->first) : StrConstants::Units::DragonKnight.id)
      .showModelPath;
}

}  // namespace GameModule
