/*
 * Keeps the game's time from the Date header of web servers and runs the timers and the changes of
 * day and week on it. An answer sets a base time and IsNetworkConnected; later readings add the
 * seconds that the game clock has counted since. Init starts the fetch and LoadTimers, which waits
 * for the time and the player's data, rebuilds timers_ from the player's time record and then
 * starts the checks of every second. These restart the timers that have run out and call the
 * listeners. Coming back to the app discards the base time, and leaving it saves the exit time by
 * which a passed week is recognised.
 */
#include "game/data/time/TimeManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/platform/AppEvents.h"
#include "engine/platform/Desktop.h"
#include "engine/storage/Settings.h"
#include "engine/task/Waits.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerTimeData.h"

namespace TimeModule {

using DataModule::DataManager;
using DataModule::PlayerTimeData;
using engine::Clock;
using engine::DateTime;
using engine::TimeSpan;
using engine::Until;
using EventModule::EventManager;
using SDKModule::CloudSaveManager;
using StrConstants::Events;
using StrConstants::TimerKeys;
using ToolModule::DebugExtend;

namespace {

constexpr const char* kOffsetHours = "OffsetHours";
// Answers about the time differ by a little.
const TimeSpan kSlack = TimeSpan::Minutes(1);
// Empty until SetTimeHosts is called; GetWebTime waits for that.
std::vector<std::string> timeHosts;

// Null as long as the player's data isn't there, so callers must test it.
PlayerTimeData* Record() {
  const auto& records = DataManager::newUserData;
  return records ? records->playerTimeData.get() : nullptr;
}

void SaveRecord() {
  CloudSaveManager::Instance().SaveData<PlayerTimeData>();
}

}  // namespace

void TimeManager::SetTimeHosts(std::vector<std::string> hosts) {
  timeHosts = std::move(hosts);
}

void TimeManager::OnCreated() {
  auto& app = engine::AppEvents::Shared();
  startedAt_ = engine::Desktop::Shared().upTime();
  app.back.Add(this, &TimeManager::OnApplicationBack);
  app.paused.Add(this, &TimeManager::OnApplicationPause);
  app.quitting.Add(this, &TimeManager::OnApplicationQuit);
}

// The listener is added before LoadTimers starts, because that waits for isLoadingCompleted_ and
// would hang if LoadEnd were missed. The stored offset is read before the wait for the network, so
// it is in force once the time counts as known.
engine::Task<> TimeManager::Init() {
  EventManager::Instance().StartListening(Events::LoadEnd, this, [this] { isLoadingCompleted_ = true; });
  FetchNetworkTimeFromNetwork();
  LoadTimers().Forget();
  offsetHours_ = engine::Settings::Shared().GetInt(kOffsetHours);
  co_await Until([this] { return IsNetworkConnected; });
  initComplete = true;
  co_await engine::Seconds(0.1);
  HandleTimeToWeekCutDown().Forget();
}

// --- Clock

DateTime TimeManager::Shifted(DateTime time) const {
  // Whole seconds since the last answer. The added thousandth keeps 2.9999 from being cut to 2.
  // The minimum date stands for no answer yet and isn't moved forward.
  const double passed = time.IsMin() ? 0 : std::floor(Clock::GameTime() - readAt_ + 1e-3);
  return time + TimeSpan::Seconds(passed) + TimeSpan::Hours(offsetHours_);
}

TimeSpan TimeManager::GetTimeSpanToWeek() const {
  const DateTime now = GetLocalNetworkTime();
  // Weekday counts from Sunday as 0. Sunday gives 8 % 7 = 1 day and Wednesday 5; Monday gives 0,
  // which becomes 7, so that the span leads to the next Monday and not to the one under way.
  const int days = (8 - now.Weekday()) % 7;
  return now.Date().AddDays(days == 0 ? 7 : days) - now;
}

TimeSpan TimeManager::GetTimeSpanToDayZero(int dayCount) const {
  const DateTime now = GetLocalNetworkTime();
  // A dayCount of 1 means the coming midnight. 0 would give today's midnight, which has passed,
  // and so yields zero.
  return std::max(now.AddDays(dayCount).Date() - now, TimeSpan());
}

DateTime TimeManager::GetStartOfWeekForTimeManager(DateTime time) {
  // Days since Monday: (1 + 6) % 7 = 0 for Monday and (0 + 6) % 7 = 6 for Sunday, which thus
  // belongs to the week before.
  return time.Date().AddDays(-((time.Weekday() + 6) % 7));
}

// Tells whether a start can't be true: more than a minute ahead of now, or before the first
// season. If now itself lies before the first season, the present clock is no measure, and nothing
// is called wrong.
bool TimeManager::WasWrong(DateTime begin) const {
  const DateTime now = GetLocalNetworkTime();
  const DateTime first = SDKModule::ABTestManager::Instance().seasonConfigZandor().GetSeason1StartTime();
  return now >= first && (begin > now + kSlack || begin < first);
}

// More than a question: a completed timer with an impossible start is restarted for the full
// duration and reported as still running. A missing timer counts as not run out.
bool TimeManager::HasRunOut(std::string_view timerKey, TimeSpan duration) const {
  const std::shared_ptr<Timer> timer = GetTimer(timerKey);
  if (!timer || !timer->IsCompleted()) return false;
  const bool wasWrong = WasWrong(timer->StartTime);
  if (wasWrong) timer->Restart(duration, true);
  return !wasWrong;
}

void TimeManager::FetchNetworkTimeFromNetwork() {
  // Lets one fetch run at a time. The flag is cleared only by a successful answer, as GetWebTime
  // goes on trying until it has one.
  if (std::exchange(isFetchingNetworkTime_, true)) return;
  attempt_ = GetWebTime();
}

// Starts over with the next host even while a fetch is under way, by replacing attempt_.
void TimeManager::ReGetNetworkTime() {
  ++index_;
  isFetchingNetworkTime_ = true;
  attempt_ = GetWebTime();
}

engine::Task<> TimeManager::GetWebTime() {
  constexpr double kTimeOut = 3;
  engine::HttpClient client;
  // index_ moves on only after a failure, so the next fetch begins with the host that answered
  // last. It grows without wrapping, and the remainder picks the host: with three hosts, 4 means
  // the second.
  for (;; ++index_) {
    co_await Until([] { return !timeHosts.empty(); });
    const std::string host = timeHosts[index_ % timeHosts.size()];
    DebugExtend::Log("开始获取服务器时间... 获取地址是: " + host);
    const std::string address = host.find("://") == std::string::npos ? "https://" + host : host;
    const engine::HttpReply reply = co_await client.Send({.url = address, .timeout = kTimeOut});
    const std::string date(reply.Header("Date"));
    const auto time = reply.Ok() ? DateTime::ParseHttp(date) : std::nullopt;
    if (time) {
      standardNetworkTime_ = time->ToUtc();
      networkTime_ = time->ToLocal();
      readAt_ = Clock::GameTime();
      isFetchingNetworkTime_ = false;
      // Set after the times and readAt_, since the tasks that wait for it compute with them at
      // once.
      IsNetworkConnected = true;
      co_return;
    }
    if (reply.Ok()) engine::Log::Error("无法解析HTTP日期: " + date);
    // Gives up the frame before the next try, so that hosts that fail at once don't keep the loop
    // spinning within one frame.
    co_await engine::NextFrame();
  }
}

void TimeManager::CheckTimeOffset() {
  constexpr double kMaxTimeOffset = 5;
  if (!IsNetworkConnected) return;
  const double apart = std::abs((DateTime::Now() - GetLocalNetworkTime()).TotalSeconds());
  if (apart <= kMaxTimeOffset) return;
  DebugExtend::LogWarning(engine::Format("时间偏移过大（{0}s），重新同步服务器时间", apart));
  // Whoever waits for the connection now waits for a fresh answer, and further calls return early
  // until it has come.
  IsNetworkConnected = false;
  FetchNetworkTimeFromNetwork();
}

void TimeManager::SetOffsetHours(int hours) {
  offsetHours_ = hours;
  if (toZeroTimer_) {
    // Must run before the restart. That would wipe out a timer which has run out, and the change
    // of day would be lost with its callbacks and events.
    CheckTimerToZero();
    toZeroTimer_->Restart(GetTimeSpanToZero(), true);
  }
  engine::Settings::Shared().SetInt(kOffsetHours, hours);
  engine::Settings::Shared().Flush();
}

// --- Coming and going

void TimeManager::SaveLastExitTime() {
  // An exit time written before the first check of the week would hide a Monday that has passed since the last one.
  if (!weekChecked_) return;
  if (PlayerTimeData* record = Record()) {
    record->lastExitGameTime = GetLocalNetworkTime();
    SaveRecord();
  }
}

// The game's clock stood still while nobody looked, so it can't tell how long that was.
engine::Task<> TimeManager::OnApplicationBack(double seconds) {
  constexpr double kSettled = 5;
  // In the first 5 seconds after creation the reading of the start is kept. Later the base time is
  // discarded, and the event below waits for a new one.
  if (engine::Desktop::Shared().upTime() - startedAt_ > kSettled) {
    IsNetworkConnected = false;
    FetchNetworkTimeFromNetwork();
  }
  co_await Until([this] { return IsNetworkConnected; });
  const TimeSpan away = TimeSpan::Seconds(seconds);
  DebugExtend::Log(engine::Format("记录回到程序的时间{0}  当前的本地时间为：{1}, 离开程序的时长：{2}", GetNetworkTime(),
                                  DateTime::Now(), away));
  EventManager::Instance().TriggerEvent(Events::PlayerIsBack, away);
}

void TimeManager::OnApplicationPause(bool paused) {
  if (paused) {
    DebugExtend::Log(engine::Format("记录离开程序的时间 {0} 本地当前时间：{0}", GetNetworkTime()));
    // The system may end a paused app without a further call, so pausing saves all that quitting
    // does.
    return OnApplicationQuit();
  }
  if (!GameModule::UserLableManager::UserLableIsOpen()) return;
  GameModule::UserLableManager::Instance().RefreshUserInactiveUserLable();
}

// The records are changed first and pending data is saved afterwards, so that the exit time and
// the login label are part of what is saved.
void TimeManager::OnApplicationQuit() {
  SaveLastExitTime();
  if (GameModule::UserLableManager::UserLableIsOpen()) {
    GameModule::UserLableManager::Instance().RefreshUserLableLastLoginTimeData();
  }
  if (CloudSaveManager* saves = CloudSaveManager::Existing()) saves->ForceSaveAllPendingData();
  // The copy that the next start reads is written in batches; there may be no next one.
  if (auto* backend = Zandor::Nakama::Managers::NakamaManager::Instance()) backend->SavePendingData();
}

// --- Timers

std::shared_ptr<Timer> TimeManager::CreateTimer(std::string_view key, TimeSpan duration, bool isCountdown,
                                                bool useStandardNetTime) {
  // A key that is taken gives null and not the timer present; GetOrCreate is for callers who want
  // that one.
  if (ToolModule::StringTool::IsNullOrEmpty(key) || timers_.Contains(key)) return nullptr;
  return timers_.Set(std::string(key),
                     std::make_shared<Timer>(std::string(key), duration, isCountdown, useStandardNetTime));
}

std::shared_ptr<Timer> TimeManager::GetTimer(std::string_view key) const {
  return timers_.Get(key);
}

// A timer that is present is returned as it is, and the duration and the flag are then ignored.
// The result is null only for an empty key.
std::shared_ptr<Timer> TimeManager::GetOrCreate(std::string_view key, TimeSpan duration, bool useStandardNetTime) {
  const std::shared_ptr<Timer> present = GetTimer(key);
  return present ? present : CreateTimer(key, duration, true, useStandardNetTime);
}

void TimeManager::RemoveTimer(std::string_view key) {
  if (ToolModule::StringTool::IsNullOrEmpty(key)) return;
  if (timers_.Contains(key)) {
    RemoveTimeInfo(key);
  } else {
    engine::Log::Error("No timer found with key " + std::string(key));
  }
}

// The timer goes even if the record doesn't know it; the record is saved only if it did. A watch
// from WatchTimer holds the timer itself and isn't ended by this.
void TimeManager::RemoveTimeInfo(std::string_view timerKey) {
  PlayerTimeData* record = Record();
  if (record && record->timeInfoDic.Remove(timerKey)) SaveRecord();
  timers_.Remove(timerKey);
}

// Works only for timers in the player's record; for any other key nothing happens. The record and
// the live timer are changed together so that they agree after the next load.
void TimeManager::ChangeTimeInfoEndTime(std::string_view key, DateTime endTime) {
  PlayerTimeData* record = Record();
  DataModule::TimeInfo* info = record ? record->timeInfoDic.Find(key) : nullptr;
  if (!info) return;
  info->TargetEndTime = endTime;
  if (const auto timer = Instance().GetTimer(key)) timer->SetTargetEndTime(endTime);
  SaveRecord();
}

// Writes the timer into the record, over an entry with the same key. Without a record it does
// nothing, and the timer is then known only in memory.
void TimeManager::InitAddTimeInfo(const Timer& timer) {
  PlayerTimeData* record = Record();
  if (!record) return;
  DataModule::TimeInfo& info = record->timeInfoDic[timer.Key];
  info.Key = timer.Key;
  info.StartTime = timer.StartTime;
  info.TargetEndTime = timer.TargetEndTime;
  info.useStandardNetTime = timer.useStandardNetTime;
  SaveRecord();
}

// Null for a missing timer and for one without an end, which could not run out. Asking again for a
// key keeps the callbacks added before. Add to the result at once and don't keep the pointer, as
// it leads into an entry that CheckTimerEndEvent removes.
engine::Callbacks<>* TimeManager::WatchTimer(std::string_view timerKey) {
  const std::shared_ptr<Timer> timer = GetTimer(timerKey);
  if (!timer || timer->TargetEndTime == DateTime::Max()) return nullptr;
  Watched& watched = cutdownTimers_[timerKey];
  watched.timer = timer;
  return &watched.actions;
}

void TimeManager::ShowAllCutDowmLog() const {
  const PlayerTimeData* record = Record();
  if (!record) return;
  for (const auto& [key, info] : record->timeInfoDic) {
    engine::Log::Info(
        engine::Format("倒计时key:{0},倒计时起始时间:{1},倒计时结束时间:{2}", key, info.StartTime, info.TargetEndTime));
  }
}

// --- Changes of day and week

engine::Task<> TimeManager::LoadTimers() {
  co_await Until([this] { return IsNetworkConnected && DataManager::Instance().LoadDataCompleted; });
  DataModule::PlayerCoreData& core = *DataManager::newUserData->playerCoreData;
  // Done once for a player: timers that exist by now are written into the record before timers_ is
  // cleared and refilled from it, or they would be lost.
  if (!std::exchange(core.playerTimeInfoConverted, true)) {
    CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
    for (const auto& [key, timer] : timers_) InitAddTimeInfo(*timer);
  }
  timers_.clear();
  for (const auto& [key, info] : Record()->timeInfoDic) timers_.Set(key, std::make_shared<Timer>(info));
  DataManager::Instance().onRecordRefilled.Add(this, &TimeManager::TakeOverTimers);

  co_await Until([this] { return isLoadingCompleted_; });
  // A timer from an earlier run is taken over with its old end, so a midnight that passed in
  // between is noticed by the first check.
  toZeroTimer_ = GetOrCreate(TimerKeys::TimeToZeroKey, GetTimeSpanToZero(), false);
  toZeroStandardNetworkTime_ =
      GetOrCreate(TimerKeys::TimeToZeroKeyStandardNetworkTime, GetTimeSpanToZeroStandardNetworkTime(), true);
  toWeekTimer_ = GetOrCreate(TimerKeys::TimeToWeekKey, GetTimeSpanToWeek(), false);
  // Comes last because CheckClockSetBack uses the three timers above without testing them.
  CheckEverySecond().Forget();
}

// A timer that is in use stays the same object, and one that only this device has stays too, unless it is of an account
// that ends.
void TimeManager::TakeOverTimers(const DataModule::BFServerBaseData& refilled) {
  // The event comes for other records too; only the one with the timers matters here.
  if (&refilled != Record()) return;
  for (const auto& [key, info] : Record()->timeInfoDic) {
    if (const auto timer = GetTimer(key)) {
      *timer = Timer(info);
    } else {
      timers_.Set(key, std::make_shared<Timer>(info));
    }
  }
  const auto* backend = Zandor::Nakama::Managers::NakamaManager::Instance();
  const bool ends = backend && backend->IsOfAnotherAccount();
  // A copy, because the loop removes entries from timers_.
  const auto all = timers_;
  for (const auto& [key, timer] : all) {
    if (Record()->timeInfoDic.Contains(key)) continue;
    ends ? void(timers_.Remove(key)) : InitAddTimeInfo(*timer);
  }
}

engine::Task<> TimeManager::HandleTimeToWeekCutDown() {
  co_await Until([this] { return IsNetworkConnected && toWeekTimer_; });
  // A week that ended before this start is only rolled on here, without the callbacks and the
  // event of BeginWeek. CheckWeekPassed reports such a week by the last exit time.
  if (toWeekTimer_->IsCompleted()) toWeekTimer_->Restart(GetTimeSpanToWeek(), true);
}

engine::Task<> TimeManager::CheckEverySecond() {
  // A new day draws offers, with dice of its own: a battle under way could not be fought again otherwise.
  engine::Dice days = engine::Dice::Shared();
  for (;;) {
    co_await engine::Seconds(1);
    // There must be no wait between the two swaps, or other code would draw from the dice of the
    // days meanwhile.
    std::swap(engine::Dice::Shared(), days);
    for (const auto check : {&TimeManager::CheckTimerToZero, &TimeManager::CheckTimerEndEvent,
                             &TimeManager::CheckWeekPassed, &TimeManager::CheckClockSetBack}) {
      // Each check is guarded on its own, so one that throws neither holds up those behind it nor
      // ends the loop.
      try {
        (this->*check)();
      } catch (const std::exception&) {
        engine::Log::Exception("TimeManager: " + engine::Log::CurrentException());
      }
    }
    std::swap(engine::Dice::Shared(), days);
  }
}

void TimeManager::CheckTimerToZero() {
  EventManager& events = EventManager::Instance();
  if (!toZeroTimer_) {
    DebugExtend::LogError("每日计时器报空");
  } else if (toZeroTimer_->IsCompleted()) {
    // Restarted before the callbacks, so that one that throws doesn't set off the same change of
    // day again a second later.
    toZeroTimer_->Restart(GetTimeSpanToZero(), true);
    onTimeReachZero_();
    engine::Log::Info("每日零点到达 执行了");
    events.TriggerEvent(Events::TimeToZero);
    // A new Monday begins the week whatever the week timer says, and BeginWeek restarts that
    // timer, so the week isn't begun twice. On other days the timer decides, which covers a Monday
    // that was missed.
    if (GetLocalNetworkTime().Weekday() == 1) {
      BeginWeek();
    } else {
      CheckTimerToWeek();
    }
  }
  if (!toZeroStandardNetworkTime_) {
    DebugExtend::LogError("UTCTime的每日计时器报空");
  } else if (toZeroStandardNetworkTime_->IsCompleted()) {
    toZeroStandardNetworkTime_->Restart(GetTimeSpanToZeroStandardNetworkTime(), true);
    onStandardNetworkTimeReachZero_();
    events.TriggerEvent(Events::TimeToZeroStandardNetworkTime);
  }
}

void TimeManager::CheckTimerToWeek() {
  if (toWeekTimer_ && toWeekTimer_->IsCompleted()) BeginWeek();
}

void TimeManager::BeginWeek() {
  toWeekTimer_->Restart(GetTimeSpanToWeek(), true);
  onTimeReachMondayZero_();
  engine::Log::Info("周一零点到达 执行了");
  // Whoever hears the event shows weekly counts, which must have been reset by then.
  CheckWeekPassed();
  EventManager::Instance().TriggerEvent(Events::TimeToMonDayZero);
}

void TimeManager::CheckTimerEndEvent() {
  // The keys are collected first because the callbacks may call WatchTimer, which changes the map
  // that is being walked.
  std::vector<std::string> ended;
  for (const auto& [key, watched] : cutdownTimers_) {
    if (watched.timer->IsCompleted()) ended.push_back(key);
  }
  for (const std::string& key : ended) {
    const Watched* watched = cutdownTimers_.Find(key);
    if (!watched) continue;
    // Not called again, even if it fails; those behind it then follow in the next second.
    const engine::Callbacks<> actions = watched->actions;
    cutdownTimers_.Remove(key);
    actions();
  }
}

// Compares the Mondays of the two weeks. An exit on Sunday at 23:50 and a return on Monday at
// 00:10 count as a passed week, Tuesday to Friday doesn't. Without an exit time there is nothing
// to compare, and the answer is no.
bool TimeManager::HasWeekPassed() const {
  const PlayerTimeData* record = Record();
  return record && !record->lastExitGameTime.IsMin() &&
         GetStartOfWeekForTimeManager(GetLocalNetworkTime()) > GetStartOfWeekForTimeManager(record->lastExitGameTime);
}

void TimeManager::CheckWeekPassed() {
  const PlayerTimeData* record = Record();
  // Without a listener the check doesn't count as made. weekChecked_ stays as it is, and a passed
  // week waits until somebody can react to it.
  if (onWeekPassed_.Empty() || !record) return;
  weekChecked_ = true;
  // A player without an exit time has no earlier week; the present time is just saved as the first
  // one.
  if (!record->lastExitGameTime.IsMin()) {
    if (!HasWeekPassed()) return;
    onWeekPassed_();
  }
  // Moves the exit time into the present week, so the same week isn't reported again. If a
  // callback throws, this is skipped and the next second tries once more.
  SaveLastExitTime();
}

// What began in a time that is yet to come begins now, or a day with a wrong date would hold up chests and days until
// that date.
void TimeManager::CheckClockSetBack() {
  const auto isAhead = [](const Timer& timer) { return timer.GetElapsedTime() + kSlack < TimeSpan(); };
  // The three calendar timers come before the loop. They need the span to their next midnight or
  // Monday, while the loop would give them their old length; once restarted they are no longer
  // ahead, and it passes them by.
  if (isAhead(*toZeroTimer_)) toZeroTimer_->Restart(GetTimeSpanToZero(), true);
  if (isAhead(*toZeroStandardNetworkTime_)) {
    toZeroStandardNetworkTime_->Restart(GetTimeSpanToZeroStandardNetworkTime(), true);
  }
  if (isAhead(*toWeekTimer_)) toWeekTimer_->Restart(GetTimeSpanToWeek(), true);
  for (const auto& [key, timer] : timers_) {
    if (!isAhead(*timer)) continue;
    // Keeps the length: a timer from 10:00 to 14:00, met when the clock is back at 08:00, runs
    // four hours from now.
    timer->Restart(timer->TargetEndTime - timer->StartTime, timer->TargetEndTime != DateTime::Max());
  }
  const PlayerTimeData* record = Record();
  const DateTime now = GetLocalNetworkTime();
  // With an exit time in the future, HasWeekPassed would find no new week until that date had gone
  // by.
  if (record && record->lastExitGameTime > now + kSlack) SaveLastExitTime();
  // seen_ takes the present time at every check, so one step back is reported once: from 12:00 to
  // 09:00 calls the listeners, and the next check compares with 09:00. Steps of up to a minute
  // pass as slack.
  if (std::exchange(seen_, now) > now + kSlack) onClockSetBack_();
}

}  // namespace TimeModule
