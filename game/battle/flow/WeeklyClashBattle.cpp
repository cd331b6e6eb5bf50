/*
 * Runs a weekly clash battle from the player's request to the recorded result.
 * StartWeeklyClashBattle tests the conditions and hands over to FindRival, which asks the
 * leaderboard for players nearby until it answers or time runs out. Begin then builds the
 * opponent, counts the battle and starts it with callbacks for the rewards, the result and the way
 * back. The clash record is shared by all these steps and held by the callbacks, so it outlives
 * the search and the battle. The battle is counted before it starts, and the count is taken back
 * if it does not begin.
 */
#include "game/battle/flow/WeeklyClashBattle.h"

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/task/Completion.h"
#include "engine/task/Waits.h"
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/battle/ai/EnemyConfigController.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/WeeklyClashScoreValidator.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::SingleWeeklyClashData;
using DataModule::WeeklyClashDifficultyConfig;
using StrConstants::ResourcesId;
using UIFramework::UIManager;

namespace {

using Clash = std::shared_ptr<SingleWeeklyClashData>;
using Rivals = std::vector<BFLeaderboardManager::Record>;

void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

const WeeklyClashDifficultyConfig* RowFor(const Clash& clash) {
  return WeeklyClashScoreValidator::GetConfigByScore(clash->CalculateRealScore());
}

void BackToTheClash() {
  const std::string panel = SeasonManager::GetWeeklyClashPanelPath();
  if (UIManager::CanShow(panel)) UIManager::Instance().ShowPanel(panel).Forget();
}

// --- The opponent

engine::Task<std::optional<Rivals>> AskForRivals(std::string board) {
  constexpr int kRivals = 10;
  // Turns the two callbacks into one awaited answer. An empty list is still an answer, whereas
  // nullopt means that the request failed and may be repeated.
  engine::Completion<std::optional<Rivals>> answer;
  BFLeaderboardManager::Instance().GetLeaderboardAroundUser(
      board, kRivals,
      [answer](const BFLeaderboardManager::RecordList& list) mutable { answer.Set(std::optional(list.Records)); },
      [answer]() mutable { answer.Set(std::nullopt); });
  co_return co_await answer;
}

BFLeaderboardManager::LeaderboardDisplayData DrawRival(const Rivals& rivals) {
  const auto& player = *DataManager::newUserData->playerCustomizationData;
  // Built the way the leaderboard's display names are, name and head shot joined by an underscore,
  // so that the player can be left out of the draw.
  const std::string own = player.playerName + "_" + player.HeadShotID;
  std::vector<const std::string*> names;
  for (const auto& rival : rivals) {
    if (rival.PlayerData && rival.PlayerData->DisplayName != own) names.push_back(&rival.PlayerData->DisplayName);
  }
  // With nobody else on the list the result stays blank, and MakeOpponent keeps the name and icon
  // of the configuration.
  if (names.empty()) return {};
  const int at = engine::Dice::Seen().Range(0, static_cast<int>(names.size()));
  return BFLeaderboardManager::GetLeaderboardDisplayData(*names[static_cast<std::size_t>(at)]);
}

std::shared_ptr<DataModule::EnemyBattleDataCofig> MakeOpponent(int difficultyLevel, const Rivals& rivals) {
  const auto opponent = std::make_shared<DataModule::EnemyBattleDataCofig>(
      EnemyConfigController::GetEnemyBattleDataCofig(difficultyLevel, GameType::SeasonPVP));
  const auto rival = DrawRival(rivals);
  // Name and icon are replaced separately, so a rival without a head shot still lends his name.
  if (!rival.name.empty()) opponent->info->name = rival.name;
  if (!rival.headShotId.empty()) opponent->info->iconPath = rival.headShotId;
  opponent->difficultLevel = difficultyLevel;
  engine::Log::Info("周赛敌人的难度：" + std::to_string(difficultyLevel));
  return opponent;
}

// --- The battle

RewardConfig Rewards(const Clash& clash, bool isVictory) {
  // The row is looked up when the rewards are asked for, by the score of that moment. It must
  // exist.
  const auto* row = RowFor(clash);
  RewardConfig rewards(isVictory ? row->battleWinReward : row->battleLoseReward,
                       CurrencyTransactionSceneType::weeklyClashpvp);
  rewards.AddResources(ResourcesId::Exp, BattleGameManager::GetBattleExpReward(GameType::SeasonPVP, isVictory));
  // Only a victory earns season pass points, and an amount of 0 is not added; experience comes
  // with either result.
  const int points = isVictory ? SeasonManager::Instance().CalculatePVPWinSeasonPassExpReward() : 0;
  if (points > 0) rewards.AddResources(ResourcesId::SeasonPassScore, points);
  return rewards;
}

void RecordResult(const Clash& clash, bool isVictory, const std::string& difficultyId) {
  SeasonManager& seasons = SeasonManager::Instance();
  if (isVictory) {
    // A win is counted three times: for this clash, for its season if there is one, and in the
    // player's overall season data.
    ++clash->winBattlesNumber;
    if (const auto season = clash->GetSeason()) ++season->winBattlesNumber;
    ++DataManager::newUserData->playerCoreData->seasonData.winBattleNumber;
    Save();
  }
  seasons.ChangeWeeklyClashScores(isVictory, difficultyId);
  SDKModule::ReportEventsManager::Instance().OnGameFinish(isVictory, 0, GameType::SeasonPVP);
  seasons.seasonTrackCustomEventController.TrackWeeklyCompetition_FinishGame(isVictory);
  seasons.seasonTrackCustomEventController.WeeklyBattleFinishGame(isVictory);
}

void Count(const Clash& clash, int battles) {
  // Called with 1 when a battle begins and with -1 to undo that. Example: 3 remaining and 7 fought
  // become 2 and 8, and -1 makes them 3 and 7 again. All four numbers must change together, or the
  // undo would leave them apart.
  clash->remainingBattleNumber -= battles;
  clash->battlesNumber += battles;
  if (const auto season = clash->GetSeason()) season->battlesNumber += battles;
  DataManager::newUserData->playerCoreData->seasonData.battlesNumber += battles;
  Save();
}

void Begin(SeasonManager& seasons, const Clash& clash, const Rivals& rivals) {
  // Kept from before the battle, because the result belongs to the difficulty that was played,
  // whatever row the score selects later.
  const std::string difficulty = RowFor(clash)->id;
  BattleContext context{.GameType = GameType::SeasonPVP,
                        .enemyDataCofig = MakeOpponent(RowFor(clash)->difficultyLevel, rivals)};
  context.rewardConfigCallBack = [clash](bool isVictory) { return Rewards(clash, isVictory); };
  context.gameEndApplyRewardCallBack = [clash, difficulty](bool isVictory) {
    RecordResult(clash, isVictory, difficulty);
  };
  context.gameEndCallBack = [](bool) { BackToTheClash(); };
  context.didNotBeginCallBack = [clash] { Count(clash, -1); };

  // Counted and saved before StartBattle, so a battle that is broken off has already been used up.
  Count(clash, 1);
  seasons.seasonTrackCustomEventController.TrackWeeklyCompetition_StartGame();
  seasons.seasonTrackCustomEventController.WeeklyBattleStartGame();
  GameManager::Instance().StartBattle(std::move(context)).Forget();
}

// The clash is taken by value because this coroutine goes on after its caller has returned.
engine::Task<> FindRival(SeasonManager& seasons, Clash clash) {
  constexpr double kLongestSearch = 10, kPause = 0.5;
  UIManager::HideIfShowing(SeasonManager::GetWeeklyClashPanelPath());
  BattleGameManager::Instance().ShowFoundEnemyPanel(GameType::SeasonPVP);
  std::optional<Rivals> rivals;
  {
    // Blocks input only during the search; the block ends before the battle begins or the clash's
    // panel returns.
    const MaskManager::Hold mask(StrConstants::MaskPanelKeys::SeasonLeaderboard);
    const double end = engine::Clock::RealTime() + kLongestSearch;
    // The time is checked only after a failed answer, so there is at least one request, and one
    // that is already under way may run past the ten seconds.
    while (!(rivals = co_await AskForRivals(seasons.GetCurrentWeeklyClashLeaderboardId())) &&
           engine::Clock::RealTime() <= end) {
      co_await engine::RealSeconds(kPause);
    }
  }
  // Tests for an answer, not for names: an empty leaderboard still leads to a battle.
  if (rivals) {
    Begin(seasons, clash, *rivals);
  } else {
    BackToTheClash();
    BattleGameManager::Instance().HideFoundEnemyPanel();
  }
}

}  // namespace

void WeeklyClashBattle::StartWeeklyClashBattle() {
  SeasonManager& seasons = SeasonManager::Instance();
  const Clash clash = seasons.GetCurrentWeeklyClashData();
  // The panel that FindRival shows counts as busy, so a second request during the search does
  // nothing.
  const bool busy = CoreGameManager::Gaming || UIManager::IsShowing(BattleGameManager::GetFoundEnemyPanelPath());
  const bool open = seasons.GetWeeklyClashStatus() == DataModule::WeeklyClashStatus::Battle &&
                    seasons.IsEligibleForCurrentWeeklyClash();
  // The row is tested last, since RowFor reads the clash. Begin and Rewards use the row without
  // asking again.
  if (busy || !open || !clash || clash->remainingBattleNumber < 1 || !RowFor(clash)) return;
  FindRival(seasons, clash).Forget();
}

}  // namespace GameModule
