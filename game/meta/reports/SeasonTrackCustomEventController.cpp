/*
 * Reports the weekly clash: a battle's start, a battle's finish, and the end of a clash. Each of
 * these moments has two events, one for all analytics providers and one for a single provider,
 * with different names and values. The figures come from the current clash in SeasonManager and
 * from the player's saved season data, and they are read when the event is sent. Start and finish
 * events go straight through Send, while the two end events first go through AskForPlace and are
 * sent from its answer.
 */
#include "game/meta/reports/SeasonTrackCustomEventController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/publisher/BFSDKManager.h"

namespace SDKModule {

using GameModule::BFLeaderboardManager;
using GameModule::SeasonManager;
using Values = engine::JsonValue::Object;

namespace {

// Clashes in which the player has fought.
int Competitions() {
  // Dereferences the player data unchecked, so it may run only inside TryReport, as it does
  // through the callbacks given to Send.
  const auto& clashes = DataModule::DataManager::newUserData->playerCoreData->seasonData.allWeeklyClashData;
  return static_cast<int>(
      std::ranges::count_if(clashes, [](const auto& clash) { return clash.second->battlesNumber > 0; }));
}

// Can be null when no clash is current; the helpers below then report 0 and don't fail.
std::shared_ptr<DataModule::SingleWeeklyClashData> Clash() {
  return SeasonManager::Instance().GetCurrentWeeklyClashData();
}
int Attempts() {
  const auto clash = Clash();
  return clash ? clash->battlesNumber : 0;
}
int Score() {
  const auto clash = Clash();
  return clash ? clash->CalculateRealScore() : 0;
}
int Wins() {
  const auto clash = Clash();
  return clash ? clash->winBattlesNumber : 0;
}
int NumberInSeason() {
  const auto clash = Clash();
  // Both the clash and its config may be missing, and either gap gives 0.
  const auto* config = clash ? clash->GetConfig() : nullptr;
  return config ? config->weeklyClashIndexInSeason : 0;
}

// The values come as a function so that they are built inside TryReport: with no player they are
// never read, and a failure while reading them is logged there.
void Send(std::string name, AnalyticsProvider provider, const std::function<Values()>& values) {
  // Capturing by reference and moving the name out are fine here, because TryReport runs the
  // lambda at most once and before it returns.
  TryReport([&] { BFSDKManager::Instance().TrackCustomEvent(std::move(name), values(), provider); });
}

// With the player's place and points, 0 without any.
void AskForPlace(const std::function<void(int place, int points)>& then, bool complains) {
  TryReport([&] {
    constexpr int kAll = 1000;
    BFLeaderboardManager::Instance().GetPlayerRank(
        SeasonManager::Instance().GetCurrentWeeklyClashLeaderboardId(), kAll,
        [then, complains](const BFLeaderboardManager::Record& record) {
          if (complains && !record.PlayerData) {
            engine::Log::Error("赛季结束打点，查询到了数据，但是没有玩家排行榜位置");
          }
          // Places count from 1. A position of 0 means unranked, and then the points are dropped
          // as well: position 0 with 40 points is passed on as 0 and 0.
          const bool has = record.PlayerData && record.PlayerData->PositionInRanking > 0;
          then(has ? record.PlayerData->PositionInRanking : 0, has ? record.PlayerData->Points : 0);
        },
        [then, complains] {
          if (complains) engine::Log::Error("赛季结束打点，没有找到玩家排行榜数据");
          then(0, 0);
        });
  });
}

}  // namespace

void SeasonTrackCustomEventController::TrackWeeklyCompetition_StartGame() const {
  Send("WeeklyCompetition_StartGame", AnalyticsProvider::All, [] {
    return Values{{"maxarenaindex", BFSDKManager::UnlockedArenas()},
                  {"AttemptCount", Attempts()},
                  {"nbr_competition", Competitions()},
                  {"nbr_trophy", Score()}};
  });
}

void SeasonTrackCustomEventController::WeeklyBattleStartGame() const {
  Send("WeeklyBattle_StartGame", AnalyticsProvider::ZandorAnalytics, [] {
    return Values{{"maxarenaindex", BFSDKManager::UnlockedArenas()},
                  {"AttemptCount", Attempts()},
                  {"event_nbr", NumberInSeason()}};
  });
}

void SeasonTrackCustomEventController::TrackWeeklyCompetition_FinishGame(bool win) const {
  Send("WeeklyCompetition_FinishGame", AnalyticsProvider::All, [=] {
    return Values{{"status", win},
                  {"maxarenaindex", BFSDKManager::UnlockedArenas()},
                  {"AttemptCount", Attempts()},
                  {"nbr_competition", Competitions()},
                  {"nbr_trophy", Score()}};
  });
}

void SeasonTrackCustomEventController::WeeklyBattleFinishGame(bool isWin) const {
  Send("WeeklyBattle_FinishGame", AnalyticsProvider::ZandorAnalytics, [=] {
    return Values{{"maxarenaindex", BFSDKManager::UnlockedArenas()},
                  {"AttemptCount", Attempts()},
                  {"event_nbr", NumberInSeason()},
                  {"status", isWin}};
  });
}

// Of the two end events, this is the one that logs a missing place. The clash figures are read
// once the answer is there, not when the place is asked for.
void SeasonTrackCustomEventController::TrackWeeklyCompetition_FinishEvent() const {
  AskForPlace(
      [](int place, int) {
        Send("WeeklyCompetition_FinishEvent", AnalyticsProvider::All, [=] {
          return Values{{"order", place},
                        {"maxarenaindex", BFSDKManager::UnlockedArenas()},
                        {"AttemptCount", Attempts()},
                        {"nbr_competition", Competitions()},
                        {"nbr_win", Wins()},
                        {"nbr_trophy", Score()}};
        });
      },
      true);
}

void SeasonTrackCustomEventController::ChampionsRushFinishEvent() const {
  // The same request as in TrackWeeklyCompetition_FinishEvent, but quiet, so that one missing
  // place isn't logged by both.
  AskForPlace(
      [](int place, int points) {
        Send("ChampionsRush_FinishEvent", AnalyticsProvider::ZandorAnalytics, [=] {
          return Values{{"cumulativeScore", points},
                        {"order", place},
                        {"maxarenaindex", BFSDKManager::UnlockedArenas()},
                        {"event_nbr", NumberInSeason()},
                        {"AttemptCount", Competitions()}};
        });
      },
      false);
}

}  // namespace SDKModule
