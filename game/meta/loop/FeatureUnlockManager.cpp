/*
 * Opens features by comparing the rows of the feature table with the arenas reached, the time
 * since the first entry or the weekday. Holds tests the rule of a row against the present,
 * ToUnlock records the opening and raises the event, and IsUnlock reads what was recorded. Init
 * first announces what the save has open, then hooks up the checks that run during play. TakeTurns
 * keeps the index and start of the present turn in the player's stored data, from which the
 * getters at the end work out their answers.
 */
#include "game/meta/loop/FeatureUnlockManager.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/task/Waits.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/data/time/DateTimeExtend.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/ui/framework/TipManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::FeatureUnlockType;
using engine::DateTime;
using engine::TimeSpan;
using StrConstants::FeatureId;
using TimeModule::TimeManager;
using ToolModule::StringTool::GetLocalization;
using ToolModule::StringTool::ToInt;

namespace {

DateTime Now() {
  return TimeManager::Instance().GetLocalNetworkTime();
}
DateTime FirstEntry() {
  return DataManager::newUserData->playerCoreData->firstEnterGameTime;
}
// Counts a day that has begun as a whole one: 0.1 days give 1, exactly 1 day gives 1, and 1.5 days
// give 2.
int DaysSince(DateTime time) {
  return static_cast<int>(std::ceil((Now() - time).TotalDays()));
}
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerGuideData>();
}
bool IsArtifactFeature(std::string_view infoId) {
  return infoId == FeatureId::Artifacts || infoId == FeatureId::ArtifactsCard || infoId == FeatureId::ArtifactsSummon;
}

}  // namespace

engine::Task<> FeatureUnlockManager::Init() {
  engine::Log::Info("开始初始化引导管理器");
  // Whoever starts this must hear of the end of loading, which follows from the tutorials' being ready.
  co_await engine::NextFrame();
  co_await Wayfinch::TutorialManager::Instance().Init();
  // Comes before the loop, since Holds asks the same manager whether the artifacts are open.
  ArenaProgressManager::Instance().TryMigrateArtifactsUnlockV1GrandfatherState();
  for (const auto& info : DataManager::GlobalInfo->globalFeatureUnlockInfos) {
    // An older version opened the artifacts earlier.
    auto* feature = GetFeatureData(info.id);
    // Only artifacts are locked again when their rule doesn't hold; other features keep what the
    // save says.
    if (feature && feature->isUnlock && IsArtifactFeature(info.id) && !Holds(info)) {
      feature->isUnlock = false;
      Save();
    }
    // Listeners that subscribed during loading learn here what was open from earlier runs.
    // Features of the weekday don't pass yet, because today_ is still empty.
    if (IsUnlock(info.id, false)) EventModule::EventManager::Instance().TriggerEvent(info.id);
  }
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::HasArenaUnLock, this,
                                                       &FeatureUnlockManager::CheckArenas);
  TimeManager::Instance().RegisterOnTimeToZero(this, &FeatureUnlockManager::CheckDays);
  GameManager::Instance().updateController.RegisterOneAction(1, this, &FeatureUnlockManager::CheckMinutes);
  CheckArenas();
  for (const auto& info : DataManager::GlobalInfo->globalFeatureUnlockInfos) {
    // today_ isn't saved, so the weekday has to be tested anew at the start of a run.
    if (info.type == FeatureUnlockType::WeeklyUnlock && Holds(info)) ToUnlock(info.id);
    if (info.type == FeatureUnlockType::CycleType) TakeTurns(info);
  }
  engine::Log::Info("功能解锁管理器及引导管理器初始化完成");
}

// --- The rules

bool FeatureUnlockManager::Holds(const Info& info) const {
  switch (info.type) {
    case FeatureUnlockType::Arena:
      // Artifacts don't go by the arena number in their row.
      return IsArtifactFeature(info.id) ? ArenaProgressManager::Instance().ArtifactsIsUnLock()
                                        : ArenaManager::Instance().GetUnLockArenaCount() >= ToInt(info.args);
    case FeatureUnlockType::TotalDays:
      // Compares calendar dates, and the day of the first entry is day 1. With args of 3 and a
      // first entry late on the 1st, the feature opens when the 3rd begins.
      return Now().Date() >= FirstEntry().Date().AddDays(ToInt(info.args) - 1);
    case FeatureUnlockType::TotalMinutes:
      return (Now() - FirstEntry()).TotalMinutes() >= ToInt(info.args);
    case FeatureUnlockType::WeeklyUnlock:
      return Now().Weekday() == ToInt(info.args);
    case FeatureUnlockType::CycleType:
      // The first part of the args is the day. A value of 8 holds as soon as more than 7 times 24
      // hours have passed since the first entry.
      return DaysSince(FirstEntry()) >= ToInt(info.args.substr(0, info.args.find(';')));
    default:
      return false;
  }
}

static void CheckAll(FeatureUnlockType type, auto check) {
  // The checks are called from events and timers, so they must bear being called while no player
  // or tables are loaded.
  if (!DataManager::newUserData || !DataManager::GlobalInfo) return;
  for (const auto& info : DataManager::GlobalInfo->globalFeatureUnlockInfos) {
    if (info.type == type) check(info);
  }
}

void FeatureUnlockManager::CheckArenas() {
  // CheckAll has the same guard, but the migration below runs before it.
  if (!DataManager::newUserData || !DataManager::GlobalInfo) return;
  ArenaProgressManager::Instance().TryMigrateArtifactsUnlockV1GrandfatherState();
  CheckAll(FeatureUnlockType::Arena, [this](const auto& info) {
    // Asking IsUnlock first keeps an open feature from being announced and saved again at later
    // checks.
    if (!IsUnlock(info.id, false) && Holds(info)) ToUnlock(info.id);
  });
}
void FeatureUnlockManager::CheckMinutes() {
  CheckAll(FeatureUnlockType::TotalMinutes, [this](const auto& info) {
    if (!IsUnlock(info.id, false) && Holds(info)) ToUnlock(info.id);
  });
}
void FeatureUnlockManager::CheckDays() {
  CheckAll(FeatureUnlockType::TotalDays, [this](const auto& info) {
    if (!IsUnlock(info.id, false) && Holds(info)) ToUnlock(info.id);
  });
  // What is open at midnight stays open while the player plays.
  CheckAll(FeatureUnlockType::WeeklyUnlock, [this](const auto& info) {
    // There is no IsUnlock test here, so the event is raised again on a matching day even if the
    // feature is still open.
    if (Holds(info)) ToUnlock(info.id);
  });
  CheckAll(FeatureUnlockType::CycleType, [this](const auto& info) { TakeTurns(info); });
}

void FeatureUnlockManager::ToUnlock(const std::string& id) {
  auto& feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList[id];
  // The index operator leaves an empty pointer for a feature that had no entry.
  if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
  // The flag and today_ are set before the event, because listeners such as FeatureUnlockEntity
  // answer it by asking IsUnlock.
  feature->isUnlock = true;
  today_.insert(id);
  EventModule::EventManager::Instance().TriggerEvent(id);
  Save();
}

DataModule::UserFeatureUnlockData* FeatureUnlockManager::GetFeatureData(std::string_view infoId) const {
  if (!DataManager::newUserData) return nullptr;
  const auto* feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList.Find(infoId);
  return feature ? feature->get() : nullptr;
}

bool FeatureUnlockManager::IsUnlock(std::string_view infoId, bool showTip) const {
  // Ranks counts as locked whatever is stored, and no tip is shown for it.
  if (infoId == FeatureId::Ranks || !DataManager::newUserData || !DataManager::GlobalInfo) return false;
  const auto* info = DataManager::GlobalInfo->globalFeatureUnlockInfos.Find(infoId);
  const auto* feature = GetFeatureData(infoId);
  const bool byDay = info && info->type == FeatureUnlockType::WeeklyUnlock;
  // The stored flag of a weekday feature stays true after its first opening, so it can't tell
  // whether the feature is open today; today_ can.
  if (byDay ? today_.contains(infoId) : feature && feature->isUnlock) return true;
  if (showTip) ShowUnlockTip(infoId);
  return false;
}

bool FeatureUnlockManager::IsTutorialComplete(std::string_view infoId) const {
  const auto* info = DataManager::GlobalInfo->globalFeatureUnlockInfos.Find(infoId);
  return info && !info->tutorialStartId.empty() &&
         Wayfinch::TutorialManager::Instance().IsStepComplete(info->tutorialStartId);
}

void FeatureUnlockManager::ShowUnlockTip(std::string_view infoId) const {
  UIModule::TipManager::ShowTip(GetUnlockTip(infoId));
}

std::string FeatureUnlockManager::GetUnlockTip(std::string_view infoId) const {
  const auto* info = DataManager::GlobalInfo->globalFeatureUnlockInfos.Find(infoId);
  if (info && info->type == FeatureUnlockType::Arena) {
    // Holds doesn't use the args for artifacts, so the arena to name comes from the test group
    // instead.
    const char* artifactArena = SDKModule::ABTestManager::Instance().ArtifactsUnlockV1IsBTest() ? "5" : "3";
    return GetLocalization("TipPanel_UnlockByArena", IsArtifactFeature(infoId) ? artifactArena : info->args);
  }
  if (info && (info->type == FeatureUnlockType::TotalDays || info->type == FeatureUnlockType::TotalMinutes)) {
    return GetLocalization("Feature_UnlockTotalDays", info->args);
  }
  // Covers the remaining types, and ids that have no row.
  return GetLocalization("LockTipHint");
}

// --- Turns: each feature of the row's list is active for some days, then there is a pause

struct FeatureUnlockManager::Cycle {
  // Reads "8;3;2;a,b" as day 8, 3 active days, a pause of 2 days, and the features a and b. With
  // any other number of parts the list stays empty, which TakeTurns takes as nothing to do.
  explicit Cycle(const Info& info) {
    const auto parts = engine::Split(info.args, ';');
    if (parts.size() != 4) return;
    day = ToInt(parts[0]);
    active = ToInt(parts[1]);
    pause = ToInt(parts[2]);
    for (const auto feature : engine::Split(parts[3], ',')) features.emplace_back(feature);
  }
  int day = 0, active = 0, pause = 0;
  std::vector<std::string> features;

  // Names under which the turn lies in the player's data; with a changed name, stored turns would
  // no longer be found.
  static constexpr std::string_view kIndex = "CycleType_CurrentIndex", kStart = "CycleType_CycleStartTime",
                                    kFeature = "CycleType_CurrentFeature", kLeft = "CycleType_RemainingActiveTime";
};

void FeatureUnlockManager::TakeTurns(const Info& info) {
  const Cycle cycle(info);
  if (cycle.features.empty() || !Holds(info)) return;
  // Also makes sure that there is an entry, which the next line dereferences.
  if (!IsUnlock(info.id, false)) ToUnlock(info.id);
  auto& stored = *GetFeatureData(info.id);
  int index = stored.GetExtraData<int>(Cycle::kIndex, 0);
  DateTime start = stored.GetExtraData<DateTime>(Cycle::kStart);
  const int count = static_cast<int>(cycle.features.size());
  // Turns begin anew when none is stored, or when the stored index lies outside the present list,
  // as after the list became shorter.
  if (start.IsMin() || index < 0 || index >= count) {
    index = 0;
    // For a first entry on 1 March and day 8, the first turn starts when 8 March begins.
    start = FirstEntry().Date().AddDays(cycle.day - 1);
  }
  // One turn at a time, however long the player was away; those that are still locked are passed over.
  const int period = cycle.active + cycle.pause;
  // With 3 active days and a pause of 2, the period is 5, and the next turn is due once more than
  // 5 full days have passed since the start.
  const bool next = DaysSince(start) > period;
  if (next) {
    // At most one round through the list, so it ends even if all are locked; the index is then
    // back where it was.
    for (int i = 0; i < count; ++i) {
      index = (index + 1) % count;
      start = start.AddDays(period);
      if (IsUnlock(cycle.features[index], false)) break;
    }
    engine::Log::Info("功能切换至: " + cycle.features[index]);
  }
  // Whoever comes back after weeks finds one open, not the pause of a turn long past.
  const std::string feature = !next && DaysSince(start) > cycle.active ? std::string() : cycle.features[index];
  stored.SetExtraData(Cycle::kIndex, index);
  stored.SetExtraData(Cycle::kStart, start);
  stored.SetExtraData(Cycle::kFeature, feature);
  // Must come after the start and the feature are stored, because GetRemainingActiveTime reads
  // both back.
  stored.SetExtraData(Cycle::kLeft, GetRemainingActiveTime(info.id));
  Save();
}

std::string FeatureUnlockManager::GetCurrentActiveFeature(std::string_view infoId) const {
  const auto* stored = GetFeatureData(infoId);
  return stored ? stored->GetExtraData<std::string>(Cycle::kFeature) : std::string();
}

TimeSpan FeatureUnlockManager::GetRemainingActiveTime(std::string_view infoId) const {
  const auto* stored = GetFeatureData(infoId);
  const auto* info = DataManager::GlobalInfo->globalFeatureUnlockInfos.Find(infoId);
  if (!stored || !info || !stored->HasExtraData(Cycle::kStart)) return {};
  const Cycle cycle(*info);
  // An empty feature means a pause, which ends a whole period after the start. With 3 and 2 days
  // and a start on 8 March, the turn ends when 11 March begins and the pause when 13 March begins.
  const int days = cycle.active + (GetCurrentActiveFeature(infoId).empty() ? cycle.pause : 0);
  const TimeSpan left = stored->GetExtraData<DateTime>(Cycle::kStart).AddDays(days) - Now();
  // The stored turn moves on only in TakeTurns, so its end may already have passed; the answer is
  // then zero.
  return left > TimeSpan() ? left : TimeSpan();
}

int FeatureUnlockManager::GetDaysToNextFeature(std::string_view infoId) const {
  const auto* stored = GetFeatureData(infoId);
  const auto* info = DataManager::GlobalInfo->globalFeatureUnlockInfos.Find(infoId);
  if (!stored || !info || !stored->HasExtraData(Cycle::kStart)) return -1;
  const Cycle cycle(*info);
  const int days = cycle.active + (GetCurrentActiveFeature(infoId).empty() ? cycle.pause : 0);
  // Half a day into a turn of 3 days gives 3 - 1 = 2, and the last day gives 0. During a pause,
  // the days count to the end of the pause.
  return days - DaysSince(stored->GetExtraData<DateTime>(Cycle::kStart));
}

}  // namespace GameModule
