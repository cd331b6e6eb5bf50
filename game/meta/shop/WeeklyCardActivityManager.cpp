/*
 * Runs a weekly event around one featured hero: daily tasks give points, points open stages, and
 * both give rewards. All progress lies in the activity data within the player's core record, so
 * each change there ends in a save, a refresh of the open panel and a new look at the red dot.
 * Init prepares that data and starts the event for players from an earlier week; others start on a
 * Monday. After that, the callbacks for day, Monday and clock lead to one method, which compares
 * the saved week with the present one and changes hero and progress.
 */
#include "game/meta/shop/WeeklyCardActivityManager.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/FollowRows.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/GlobalWeeklyCardStageInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/shop/GoldCardGiftPackController.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using DataModule::CycleCardType;
using DataModule::CycleHero;
using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using TimeModule::TimeManager;
using ToolModule::StringTool::ToInt;
using UIFramework::UIManager;

namespace {

// The clock for all comparisons with saved times in this file; mixing in another one could put the
// same moment into two different weeks.
engine::DateTime Now() {
  return TimeManager::Instance().GetNetworkTime(false);
}

// Saves the whole core record, so the activity and the popup counters go together.
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

// Null as long as there is no player data, which is why the plain queries below answer with
// nothing, zero or false.
DataModule::PlayerCoreData* Core() {
  const auto& player = DataManager::newUserData;
  return player ? player->playerCoreData.get() : nullptr;
}

}  // namespace

// --- The heroes

const CycleHero* WeeklyCardActivityManager::Featured() {
  // Null also when the saved type belongs to no known hero, so callers must test it.
  const auto* core = Core();
  return core && core->userWeeklyActivityData ? CycleHero::Find(core->userWeeklyActivityData->cycleCardType) : nullptr;
}

std::vector<CycleCardType> WeeklyCardActivityManager::GetOrderedCycleCardTypes() {
  // The order matters: a new event begins with the first type, and TakeTurns goes round in this
  // order. At least one hero has to take part, since the first is taken and the size is a divisor.
  std::vector<CycleCardType> types;
  for (const CycleHero& hero : CycleHero::TakingPart()) types.push_back(hero.type);
  return types;
}

std::vector<std::string> WeeklyCardActivityManager::BuildCycleCardIdsForWeeklyEvent() {
  std::vector<std::string> ids;
  for (const CycleHero& hero : CycleHero::TakingPart()) ids.emplace_back(hero.cardId);
  return ids;
}

std::string WeeklyCardActivityManager::GetNowCycleCardID() const {
  const CycleHero* hero = Featured();
  return hero ? std::string(hero->cardId) : std::string();
}

bool WeeklyCardActivityManager::HasCycleCard(const BattleDeck& deck) const {
  const CycleHero* hero = Featured();
  return hero && deck.Contains(hero->cardId);
}

// --- The week

DataModule::UserWeeklyActivityData* WeeklyCardActivityManager::Activity() const {
  const auto* core = Core();
  return core ? core->userWeeklyActivityData.get() : nullptr;
}

engine::DateTime WeeklyCardActivityManager::GetStartOfWeek(engine::DateTime time) {
  return TimeManager::GetStartOfWeekForTimeManager(time);
}
bool WeeklyCardActivityManager::IsPreviousWeekOrEarlier(engine::DateTime dateToCheck, engine::DateTime referenceDate) {
  // Compares the weeks and not the days. Two times within one week give false however far apart
  // they are, and two on either side of the turn give true even if minutes lie between them.
  return GetStartOfWeek(dateToCheck) < GetStartOfWeek(referenceDate);
}
bool WeeklyCardActivityManager::IsInNextWeek(engine::DateTime firstTime, engine::DateTime secondTime) {
  constexpr int kWeek = 7;
  // True for the very next week alone; the same week and the one after next give false.
  return GetStartOfWeek(secondTime) == GetStartOfWeek(firstTime).AddDays(kWeek);
}

engine::Task<> WeeklyCardActivityManager::Init() {
  // The controller must exist before the weeks are checked, because the report in CycleCard asks
  // it what was bought.
  goldCardGiftPackController = CreateSubController<GoldCardGiftPackController>();
  goldCardGiftPackController->Init(*this);
  // A reference to the record's own pointer, so that newly made data is stored there. The core
  // record itself must already be loaded.
  auto& activity = Core()->userWeeklyActivityData;
  if (!activity) activity = std::make_shared<DataModule::UserWeeklyActivityData>();
  DataModule::FollowRows(activity->dailyTasks, &DataModule::UserWeekDailyTaskData::taskID,
                         DataManager::GlobalInfo->globalWeeklyCardDailyTaskInfo);
  // Someone who first played this week has to wait; for him MondayBegins opens the event.
  // Everybody else gets it here.
  if (!activity->unLockActivity && IsPreviousWeekOrEarlier(Core()->firstEnterGameTime, Now())) {
    BeginGoldCardWeekActivity(true);
  }
  EventManager& events = EventManager::Instance();
  if (activity->unLockActivity) {
    // Fills in times that are missing from the record. Left at the minimum, the distance to the
    // present week would be enormous, and the check would turn through every week of it.
    if (activity->activityUnlockTime.IsMin()) activity->activityUnlockTime = Now();
    if (activity->lastCycleTime.IsMin()) activity->lastCycleTime = GetStartOfWeek(activity->activityUnlockTime);
    // Before the check, because that one returns at once within the same week and would leave a
    // hero who no longer takes part.
    NormalizeCycleCardTypeForCurrentAb();
    CheckAndCycleIfNeeded();
    events.TriggerEvent(Events::GoldCardWeeklyBtnActive, true);
    events.TriggerEvent(Events::UpdateGoldCardWeeklyBtnSpine, activity->cycleCardType);
  }
  Save();
  TimeManager& time = TimeManager::Instance();
  time.RegisterOnTimeToZero(this, &WeeklyCardActivityManager::DayBegins);
  time.RegisterOnTimeToMondayZero(this, &WeeklyCardActivityManager::MondayBegins);
  // A clock that was set back can lead into an earlier week, and the check handles that direction
  // too.
  time.RegisterOnClockSetBack(this, &WeeklyCardActivityManager::CheckAndCycleIfNeeded);
  // After the Monday's own callbacks: the report on the week that ends still asks what was bought.
  time.RegisterOnWeekPassed(goldCardGiftPackController.Get(), &GoldCardGiftPackController::ClearGiftPackData);
  events.StartListening(Events::WeeklyCardActivityTaskTrigger, this, &WeeklyCardActivityManager::HandleTaskProgress);
  GameManager::Instance().RegisterOnGameManagerInitComplete(this, &WeeklyCardActivityManager::CheckActivityBtnRedDot);
  // The red dot is held back during the training, so it has to be worked out again when that ends.
  events.StartListening(Events::TrainingGroundComplete, this, &WeeklyCardActivityManager::CheckActivityBtnRedDot);
  co_return;
}

void WeeklyCardActivityManager::BeginGoldCardWeekActivity(bool isInitBegin) {
  auto& activity = *Activity();
  activity.unLockActivity = true;
  activity.activityUnlockTime = Now();
  // The start of the week and not the present moment, so that the check finds a distance of 0
  // until the next week begins.
  activity.lastCycleTime = GetStartOfWeek(Now());
  activity.cycleCardType = CycleHero::TakingPart().front().type;
  Save();
  EventManager::Instance().TriggerEvent(Events::GoldCardWeeklyBtnActive, true);
  EventManager::Instance().TriggerEvent(Events::UpdateGoldCardWeeklyBtnSpine, activity.cycleCardType);
  CheckActivityBtnRedDot();
  // The popup is queued only if the event began at the start of the game. When it begins on a
  // Monday during play, the player just gets the button.
  if (!isInitBegin || !PacksTipManager::opensPacks) return;
  // The action runs later, so the panel's path is worked out inside it and not captured.
  PacksTipManager::Instance().AddFirstPopAction([](int priority) {
    const std::string panel = GetWeeklyCardActivityPanelPath();
    GiftPackageManager::Instance().AddGiftPackage(
        panel, priority, GiftPackageManager::Panel(panel, {StrConstants::IAPPlacement::MainMenu}));
  });
}

void WeeklyCardActivityManager::NormalizeCycleCardTypeForCurrentAb() {
  // A hero who still takes part stays, whatever his place. If he is gone the first one replaces
  // him, and the week's progress is kept.
  const auto types = GetOrderedCycleCardTypes();
  CycleCardType& present = Activity()->cycleCardType;
  if (std::ranges::find(types, present) == types.end()) present = types.front();
}

// Each week has its hero and its progress, in whatever order the weeks come: the clock may be wrong for a while.
void WeeklyCardActivityManager::CheckAndCycleIfNeeded() {
  // Compares the saved week with the present one and does nothing if they are equal, so it may be
  // called at any time and as often as one likes. Otherwise it puts the progress of the old week
  // aside, changes the hero and brings back progress that was put aside for the present week.
  constexpr int kWeek = 7;
  constexpr std::size_t kKept = 8;
  auto& activity = *Activity();
  if (!activity.unLockActivity) return;
  // After the clock was set back, the start could lie in the future. MondayBegins measures the
  // minutes since then and would take a negative span for a start that has only just happened.
  activity.activityUnlockTime = std::min(activity.activityUnlockTime, Now());
  const engine::DateTime week = GetStartOfWeek(Now());
  // Without a last change the week of the start serves as the point to count from.
  const engine::DateTime before =
      GetStartOfWeek(activity.lastCycleTime.IsMin() ? activity.activityUnlockTime : activity.lastCycleTime);
  // Both ends are starts of weeks. From the 1st to the 15th are 14 days and so 2 weeks; a clock
  // set back from the 15th to the 8th gives -1.
  const int weeks = (week - before).DayPart() / kWeek;
  if (weeks == 0) return;
  // Must be taken before the turns, which clear the progress and move lastCycleTime on.
  const DataModule::UserLeftWeekData left{before, activity.weeklyProgress, activity.weeklyCompleteTaskCount};
  // Forward it goes week by week, with a report for each; from the second on, the reports show no
  // progress, as the first turn cleared it. Backward all turns are taken in one step and nothing
  // is reported.
  for (int i = 0; i < weeks; ++i) CycleCard();
  if (weeks < 0) TakeTurns(weeks);
  auto& others = activity.leftWeeks;
  // The player was in this week before: he gets its points, claimed stages and task count back, so
  // he neither loses them nor claims the same stages twice. The entry is removed because the
  // progress is live again. Daily tasks are not kept and stay cleared.
  if (const auto known = std::ranges::find(others, week, &DataModule::UserLeftWeekData::week); known != others.end()) {
    activity.weeklyProgress = known->progress;
    activity.weeklyCompleteTaskCount = known->completeTaskCount;
    others.erase(known);
  }
  // A week without points is not worth an entry. Beyond eight the one that was put in first is
  // dropped.
  if (left.progress.currentActivityLevel > 0) others.push_back(left);
  if (others.size() > kKept) others.erase(others.begin());
  Save();
  // TakeTurns has refreshed already, but with the cleared progress; this shows what was brought
  // back after it.
  RefreshActivityPanelIfShowing();
  CheckActivityBtnRedDot();
}

void WeeklyCardActivityManager::CycleCard() {
  const auto& activity = *Activity();
  // Reported before the turn, which clears the count and the points and puts the next hero in
  // place.
  trackEventController.TrackWeeklyCardsTaskCompletionSummary(
      activity.weeklyCompleteTaskCount, activity.weeklyProgress.currentActivityLevel,
      goldCardGiftPackController && goldCardGiftPackController->IsAnyPurchased(), activity.cycleCardType);
  TakeTurns(1);
}

// Moves on by that many heroes, or back if the number is negative, and starts the week's progress
// from nothing.
void WeeklyCardActivityManager::TakeTurns(int count) {
  auto& activity = *Activity();
  const auto types = GetOrderedCycleCardTypes();
  const auto at = std::ranges::find(types, activity.cycleCardType);
  // A hero who is not in the list counts as the first.
  const int all = static_cast<int>(types.size()), place = at == types.end() ? 0 : static_cast<int>(at - types.begin());
  // The remainder of a negative number is negative in C++, so the size is added and the remainder
  // taken again. With 5 heroes, place 1 and -3 turns: -2 % 5 is -2, plus 5 is 3, so place 3.
  // Forward from place 3 by 4: 7 % 5 is 2.
  activity.cycleCardType = types[static_cast<std::size_t>(((place + count) % all + all) % all)];
  // Set to the present week even on the first of several turns, so the number of turns has to be
  // settled before the first one.
  activity.lastCycleTime = GetStartOfWeek(Now());
  ResetWeeklyProgress();
  EventManager::Instance().TriggerEvent(Events::UpdateGoldCardWeeklyBtnSpine, activity.cycleCardType);
  RefreshActivityPanelIfShowing();
  CheckActivityBtnRedDot();
}

void WeeklyCardActivityManager::MondayBegins() {
  if (!Activity()) return;
  if (Activity()->unLockActivity) {
    CheckAndCycleIfNeeded();
  } else {
    // Players who first came last week enter the event here. The false keeps the popup away.
    BeginGoldCardWeekActivity(false);
  }
  // The start has only just begun the week, and may show it already.
  if ((Now() - Activity()->activityUnlockTime).TotalMinutes() < 1) return;
  // Panels left open over the turn of the week are closed instead of going on with the hero of the
  // week before.
  UIManager::HideIfShowing(GetWeeklyCardActivityPanelPath());
  UIManager::HideIfShowing(GetWeeklyGoldCardGiftPackPanelPath());
}

void WeeklyCardActivityManager::DayBegins() {
  // The computer may have slept through Monday.
  if (Activity()) CheckAndCycleIfNeeded();
  // The daily tasks begin anew every day, while the points of the week stay. When the week has
  // changed as well, they were cleared already, and clearing them again alters nothing.
  ResetDailyTaskProgress();
  RefreshActivityPanelIfShowing();
  CheckActivityBtnRedDot();
}

bool WeeklyCardActivityManager::ShouldShowEntryButton() const {
  const auto* activity = Activity();
  return activity && activity->unLockActivity;
}

std::string WeeklyCardActivityManager::GetMonDayCutDownStr() const {
  constexpr int kStyle = 5;
  return ToolModule::TimeSpanExtend::GetFormattedRemainingTime(TimeManager::Instance().GetTimeSpanToWeek(), kStyle);
}

// --- Daily tasks

static const WeeklyCardActivityManager::TaskRow* RowOf(std::string_view taskId) {
  return DataManager::GlobalInfo->globalWeeklyCardDailyTaskInfo.Find(taskId);
}

// Null when the record has no such task, and empty entries are passed over. The getters below turn
// that into 0 or false.
const DataModule::UserWeekDailyTaskData* WeeklyCardActivityManager::TaskOf(std::string_view taskId) const {
  const auto* activity = Activity();
  if (!activity) return nullptr;
  for (const auto& task : activity->dailyTasks) {
    if (task && task->taskID == taskId) return task.get();
  }
  return nullptr;
}

DataModule::WeekLyTaskType WeeklyCardActivityManager::GetTaskEnum(std::string_view taskId) {
  const TaskRow* row = RowOf(taskId);
  // A missing row or a type that cannot be read counts as PlayGames, so events of that type also
  // move such a task if it has a row.
  return engine::ParseEnum<WeekLyTaskType>(row ? row->taskType : "").value_or(WeekLyTaskType::PlayGames);
}

int WeeklyCardActivityManager::GetTaskRequireNum(std::string_view taskId) {
  const TaskRow* row = RowOf(taskId);
  return row ? row->value : 0;
}

int WeeklyCardActivityManager::GetDailyTaskProgress(std::string_view taskId) const {
  const auto* task = TaskOf(taskId);
  return task ? task->currentProgress : 0;
}
bool WeeklyCardActivityManager::GetDailyTaskIsComplete(std::string_view taskId) const {
  const auto* task = TaskOf(taskId);
  return task && task->isCompleted;
}
bool WeeklyCardActivityManager::GetDailyTaskIsClaim(std::string_view taskId) const {
  const auto* task = TaskOf(taskId);
  return task && task->isClaimed;
}

std::vector<const WeeklyCardActivityManager::TaskRow*> WeeklyCardActivityManager::GetSortedTasks() const {
  std::vector<const TaskRow*> rows;
  for (const TaskRow& row : DataManager::GlobalInfo->globalWeeklyCardDailyTaskInfo) rows.push_back(&row);
  const auto place = [this](const TaskRow* row) {
    const bool done = GetDailyTaskIsComplete(row->id), claimed = GetDailyTaskIsClaim(row->id);
    // The first number gives the group: 0 for completed and unclaimed, 1 for unfinished, 2 for
    // claimed. So what can be collected stands on top. Within a group the ids are compared as
    // text, which puts "10" before "2".
    return std::pair(claimed ? 3 - done : 1 - done, std::string_view(row->id));
  };
  std::ranges::stable_sort(rows, {}, place);
  return rows;
}

void WeeklyCardActivityManager::HandleTaskProgress(const WeeklyCardTask& done) {
  if (!Activity()) return;
  auto& activity = *Activity();
  // Looked at before anything changes. As tasks are cleared each day, the first completed one is
  // reported once a day and not once for all.
  bool isFirst = std::ranges::none_of(activity.dailyTasks, [](const auto& task) { return task->isCompleted; });
  bool changed = false;
  // One event moves every unfinished task of its type. With 5 required and 3 reached, a count of 1
  // leads to 4, and a count of 4 is at least the missing 2, so the progress is set to 5 and the
  // task is completed.
  for (const auto& task : activity.dailyTasks) {
    const TaskRow* row = RowOf(task->taskID);
    if (!row || task->isCompleted || GetTaskEnum(task->taskID) != done.type) continue;
    changed = true;
    // Nobody can make the sum too large: it ends at the row's number.
    task->currentProgress =
        done.count >= row->value - task->currentProgress ? row->value : task->currentProgress + done.count;
    if (task->currentProgress < row->value) continue;
    task->isCompleted = true;
    // This number runs on through the week, although the tasks themselves are cleared daily; it
    // goes into the weekly report.
    ++activity.weeklyCompleteTaskCount;
    // The exchange clears the flag at its first use, so that an event that completes two tasks at
    // once is reported as one first task.
    if (std::exchange(isFirst, false)) trackEventController.TrackWeeklyCardsFirstTaskCompleted();
    CheckActivityBtnRedDot();
  }
  if (changed) Save();
}

void WeeklyCardActivityManager::ClaimDailyTaskReward(std::string_view taskID) {
  // TaskOf is const for the sake of the getters; the task itself belongs to the player's record,
  // which may be changed.
  auto* task = const_cast<DataModule::UserWeekDailyTaskData*>(TaskOf(taskID));
  const TaskRow* row = RowOf(taskID);
  // Refuses unknown, unfinished and already claimed tasks, so a second tap on the button gives
  // nothing.
  if (!task || !row || !task->isCompleted || task->isClaimed) return;
  // The claim and the points are saved before the reward is given. If the game stops in between,
  // the task counts as claimed and is not paid twice.
  task->isClaimed = true;
  Activity()->weeklyProgress.currentActivityLevel += row->activityNumber;
  Save();
  RewardManager::Instance().RewardUserAndShowPanel({row->reward, CurrencyTransactionSceneType::weeklycards_task_claim});
  RefreshActivityPanelIfShowing();
  CheckActivityBtnRedDot();
}

void WeeklyCardActivityManager::ResetDailyTaskProgress() {
  if (!Activity()) return;
  for (const auto& task : Activity()->dailyTasks) task->Clear();
  Save();
}

void WeeklyCardActivityManager::ResetWeeklyProgress() {
  Activity()->weeklyProgress.Clear();
  Activity()->weeklyCompleteTaskCount = 0;
  // Does the saving for this method too, so the weekly values have to be reset above it. The save
  // depends on that call staying here.
  ResetDailyTaskProgress();
}

// --- Stages

int WeeklyCardActivityManager::GetActivityPoints() const {
  const auto* activity = Activity();
  return activity ? activity->weeklyProgress.currentActivityLevel : 0;
}

bool WeeklyCardActivityManager::GetStageIsCanClaim(int stageNum, int id) const {
  const auto* activity = Activity();
  // Reaching the number exactly is enough. Having claimed is kept as a list of stage ids, so an
  // empty list leaves every reached stage open.
  if (!activity || activity->weeklyProgress.currentActivityLevel < stageNum) return false;
  const auto& claimed = activity->weeklyProgress.claimedMilestoneRewards;
  return std::ranges::find(claimed, id) == claimed.end();
}

bool WeeklyCardActivityManager::HasClaimableStageReward() const {
  return std::ranges::any_of(DataManager::GlobalInfo->globalWeeklyCardStageInfo, [this](const auto& stage) {
    return GetStageIsCanClaim(stage.reachStageRequire, ToInt(stage.id));
  });
}

std::string WeeklyCardActivityManager::GetStageReward(const std::string& reward) const {
  // A reward that begins with a minus sign holds -1 in place of the hero's id. With the hero "h7",
  // "-1:10" becomes "h7:10", so the same row serves every week. Other rewards pass unchanged.
  return reward.starts_with('-') ? engine::ReplaceAll(reward, "-1", GetNowCycleCardID()) : reward;
}

// Collects all reached stages with one tap and shows them in one panel. Each is marked in the same
// pass in which its reward is added, so it cannot be collected again.
void WeeklyCardActivityManager::ClaimStageReward() {
  std::string rewards;
  for (const auto& stage : DataManager::GlobalInfo->globalWeeklyCardStageInfo) {
    const int id = ToInt(stage.id);
    if (!GetStageIsCanClaim(stage.reachStageRequire, id)) continue;
    rewards += GetStageReward(stage.reward) + ";";
    Activity()->weeklyProgress.claimedMilestoneRewards.push_back(id);
  }
  // Nothing to collect means no save and no empty panel.
  if (rewards.empty()) return;
  Save();
  RewardManager::Instance().RewardUserAndShowPanel({rewards, CurrencyTransactionSceneType::weekly_line_rewards});
  RefreshActivityPanelIfShowing();
  CheckActivityBtnRedDot();
}

bool WeeklyCardActivityManager::GetHasCanClaimReward() const {
  const auto* activity = Activity();
  // A task whose row no longer exists is left out, because ClaimDailyTaskReward would refuse it
  // and the red dot could never be cleared by the player.
  return activity && (HasClaimableStageReward() || std::ranges::any_of(activity->dailyTasks, [](const auto& task) {
                        return task->isCompleted && !task->isClaimed && RowOf(task->taskID);
                      }));
}

void WeeklyCardActivityManager::CheckActivityBtnRedDot() const {
  // The lobby has no way there before it has begun, and during the training.
  const bool shown = ShouldShowEntryButton() && !PlayerProgress::IsInTraining();
  // The answer becomes the count, 1 or 0, so the badge is also taken away here once nothing is
  // left to claim.
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::GoldCardWeeklyActivity,
                                                  shown && GetHasCanClaimReward());
}

// --- Screens

std::string WeeklyCardActivityManager::GetWeeklyCardActivityPanelPath() {
  // The path depends on the art in use, so opening, hiding and refreshing all ask here; a path
  // written out elsewhere could miss the panel that is open.
  return StrConstants::PathInArt(PanelPaths::WeeklyCardActivityPanel, PanelPaths::NewWeeklyCardActivityPanel);
}
std::string WeeklyCardActivityManager::GetWeeklyGoldCardGiftPackPanelPath() {
  return StrConstants::PathInArt(PanelPaths::WeeklyGoldCardGiftPackPanel, PanelPaths::NewWeeklyGoldCardGiftPackPanel);
}

void WeeklyCardActivityManager::ShowWeeklyCardActivityPanel(std::string_view giftPackPlacementFromEntry) {
  UIModule::OpenScreen(GetWeeklyCardActivityPanelPath(), {giftPackPlacementFromEntry});
}

void WeeklyCardActivityManager::RefreshActivityPanelIfShowing() const {
  engine::Ref<UIFramework::UIPanel> panel;
  // The second call hands over the panel itself through the reference, and the update runs only
  // when both agree that it shows.
  if (UIManager::IsShowing(GetWeeklyCardActivityPanelPath()) &&
      UIManager::Instance().IsPanelShowing(GetWeeklyCardActivityPanelPath(), &panel)) {
    panel->UpdateInfo({});
  }
}

// Asks and counts in one: true means that one of today's three popups is used up, so it should be
// called just when the popup would follow. The fourth call on a day gives false. Once all packs
// are bought, nothing is counted at all.
bool WeeklyCardActivityManager::TryPopupWeeklyCard() {
  constexpr int kMostInADay = 3;
  if (!goldCardGiftPackController || goldCardGiftPackController->AreAllPurchased()) return false;
  DataModule::PlayerCoreData& core = *Core();
  const engine::DateTime today = Now().Date();
  // Any other day begins a new count, an earlier one too, so a wrong date cannot block the popups
  // until it is reached again.
  if (core.WeeklyCardLastPopupDate.Date() != today) {
    core.WeeklyCardLastPopupDate = today;
    core.WeeklyCardDailyPopupCount = 0;
  }
  if (core.WeeklyCardDailyPopupCount >= kMostInADay) return false;
  ++core.WeeklyCardDailyPopupCount;
  Save();
  return true;
}

void WeeklyCardActivityManager::ShowGoldCardWeekGiftPackPanel(bool fromGameEnd, std::string_view placement) {
  // Without a controller, that is before Init, the request is dropped.
  if (goldCardGiftPackController) goldCardGiftPackController->ShowGoldCardWeekGiftPack(fromGameEnd, placement);
}

std::vector<const DataModule::GlobalIAPInfo*> WeeklyCardActivityManager::GetGiftPackIapInfo() const {
  return GoldCardGiftPackController::GetGiftPackIapInfo();
}

}  // namespace GameModule
