#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/EnumNames.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/CycleHero.h"
#include "game/meta/reports/WeeklyCardTrackCustomEventController.h"

namespace DataModule {
struct GlobalIAPInfo;
struct GlobalWeeklyCardDailyTaskInfo;
struct UserWeekDailyTaskData;
struct UserWeeklyActivityData;
// Column taskType of the daily tasks.
NAMED_ENUM(WeekLyTaskType, PlayGames, GameWin, CostDiamonds, CostCoin, CostWood);
}  // namespace DataModule

namespace GameModule {

class BattleDeck;
class GoldCardGiftPackController;

// What the player has done for the activity; "WeeklyCardActivityTaskTrigger" brings it.
struct WeeklyCardTask {
  DataModule::WeekLyTaskType type;
  int count = 1;
};

// A legendary hero for each week, from Monday to Monday: daily tasks bring points, the week's points bring rewards, and
// three packs are sold. It begins in the player's second week.
class WeeklyCardActivityManager : public ToolModule::ManagerBase<WeeklyCardActivityManager> {
 public:
  using CycleCardType = DataModule::CycleCardType;
  using WeekLyTaskType = DataModule::WeekLyTaskType;
  using TaskRow = DataModule::GlobalWeeklyCardDailyTaskInfo;

  engine::Task<> Init() override;

  // --- The heroes. All of this also answers before the start and without a player's record.
  // Of the player's present week; null before the record is made.
  static const DataModule::CycleHero* Featured();
  // In the order in which they take turns.
  static std::vector<CycleCardType> GetOrderedCycleCardTypes();
  static std::vector<std::string> BuildCycleCardIdsForWeeklyEvent();
  // Empty without one.
  std::string GetNowCycleCardID() const;
  bool IsCycleCardId(std::string_view cardId) const { return DataModule::CycleHero::IsOne(cardId); }
  bool ShouldExcludeCardFromExternalRandomPools(std::string_view cardId) const { return IsCycleCardId(cardId); }
  std::vector<std::string> GetExcludedCardIdsForExternalRandomPools() const {
    return BuildCycleCardIdsForWeeklyEvent();
  }
  // Whether a battle's deck holds this week's card.
  bool HasCycleCard(const BattleDeck& deck) const;

  // --- The week
  // It has begun for this player.
  bool ShouldShowEntryButton() const;
  // Time until the next hero, as players read it.
  std::string GetMonDayCutDownStr() const;
  static engine::DateTime GetStartOfWeek(engine::DateTime time);
  static bool IsPreviousWeekOrEarlier(engine::DateTime dateToCheck, engine::DateTime referenceDate);
  static bool IsInNextWeek(engine::DateTime firstTime, engine::DateTime secondTime);

  // --- Daily tasks, and the stages that the week's points reach
  // Those that wait to be claimed, then the open ones, then the rest.
  std::vector<const TaskRow*> GetSortedTasks() const;
  static WeekLyTaskType GetTaskEnum(std::string_view taskId);
  static int GetTaskRequireNum(std::string_view taskId);
  int GetDailyTaskProgress(std::string_view taskId) const;
  bool GetDailyTaskIsComplete(std::string_view taskId) const;
  bool GetDailyTaskIsClaim(std::string_view taskId) const;
  // Once, and only when it is done.
  void ClaimDailyTaskReward(std::string_view taskID);
  int GetActivityPoints() const;
  bool HasClaimableStageReward() const;
  bool GetStageIsCanClaim(int stageNum, int id) const;
  // All that are reached.
  void ClaimStageReward();
  // A stage's reward with the present hero in it.
  std::string GetStageReward(const std::string& reward) const;
  bool GetHasCanClaimReward() const;
  void CheckActivityBtnRedDot() const;

  // --- Screens
  // The placement goes on to the packs.
  void ShowWeeklyCardActivityPanel(std::string_view giftPackPlacementFromEntry);
  static std::string GetWeeklyCardActivityPanelPath();
  static std::string GetWeeklyGoldCardGiftPackPanelPath();
  // The event's screen may open the packs by itself: not more than three times a day, and only while one is left.
  bool TryPopupWeeklyCard();
  void ShowGoldCardWeekGiftPackPanel(bool fromGameEnd, std::string_view placement);
  std::vector<const DataModule::GlobalIAPInfo*> GetGiftPackIapInfo() const;
  const SDKModule::WeeklyCardTrackCustomEventController& GetTrackEventController() const {
    return trackEventController;
  }

  // For developers: the next hero, and everything of the day open again.
  void CycleCard();
  void ResetDailyTaskProgress();

 private:
  DataModule::UserWeeklyActivityData* Activity() const;
  const DataModule::UserWeekDailyTaskData* TaskOf(std::string_view taskId) const;
  void BeginGoldCardWeekActivity(bool isInitBegin);
  void CheckAndCycleIfNeeded();
  void TakeTurns(int count);
  void NormalizeCycleCardTypeForCurrentAb();
  void HandleTaskProgress(const WeeklyCardTask& done);
  void ResetWeeklyProgress();
  void DayBegins();
  void MondayBegins();
  void RefreshActivityPanelIfShowing() const;

  engine::Ref<GoldCardGiftPackController> goldCardGiftPackController;
  SDKModule::WeeklyCardTrackCustomEventController trackEventController;
};

}  // namespace GameModule
