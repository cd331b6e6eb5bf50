#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/time/Timer.h"

namespace DataModule {
class BFServerBaseData;
}

namespace TimeModule {

// The game's clock, its named timers, and the changes of day and week. No rule reads the device's clock: the time comes
// from the Date header of a web host, and goes on with the game from there.
class TimeManager : public ToolModule::ManagerBase<TimeManager> {
 public:
  using Timer = TimeModule::Timer;

  // Where the time is asked for, in turn, from the next fetch on: names of hosts (reached by HTTPS) or full addresses.
  // Plain HTTP goes to this computer only.
  static void SetTimeHosts(std::vector<std::string> hosts);

  // Done when there is a network time; it waits as long as that takes.
  engine::Task<> Init() override;
  void OnCreated() override;
  bool initComplete = false;
  // False until there is a time, and while it is being asked for anew.
  bool IsNetworkConnected = false;

  // --- Clock
  // "Now" for every rule: local time, or the same moment in UTC.
  engine::DateTime GetNetworkTime(bool useStandardNetworkTime = false) const {
    return useStandardNetworkTime ? GetStandardNetworkTime() : GetLocalNetworkTime();
  }
  engine::DateTime GetLocalNetworkTime() const { return Shifted(networkTime_); }
  engine::DateTime GetStandardNetworkTime() const { return Shifted(standardNetworkTime_); }

  // To the next midnight; a full day at midnight itself.
  engine::TimeSpan GetTimeSpanToZero() const { return ToMidnight(GetLocalNetworkTime()); }
  engine::TimeSpan GetTimeSpanToZeroStandardNetworkTime() const { return ToMidnight(GetStandardNetworkTime()); }
  // To the next Monday.
  engine::TimeSpan GetTimeSpanToWeek() const;
  // To the start of the day so many days ahead, never below zero.
  engine::TimeSpan GetTimeSpanToDayZero(int dayCount) const;
  // The start of its Monday.
  static engine::DateTime GetStartOfWeekForTimeManager(engine::DateTime time);

  void FetchNetworkTimeFromNetwork();
  // Gives up the host that is being asked and goes on with the next.
  void ReGetNetworkTime();
  // Asks anew when the device's clock and this one are more than 5 seconds apart.
  void CheckTimeOffset();

  // For developers: shifts both clocks by whole hours, also at later starts.
  int OffsetHours() const { return offsetHours_; }
  int offsetHours() const { return offsetHours_; }
  void AddOffsetHours(int hours) { SetOffsetHours(offsetHours_ + hours); }
  void ClearOffsetHours() { SetOffsetHours(0); }

  // What began then has to begin now: it lies ahead, or before the first season, where a clock stands after its battery
  // was empty. While it stands there it can't tell, and what is right stays.
  bool WasWrong(engine::DateTime begin) const;
  // Whether a countdown has ended. One that ran on a wrong date begins anew, for so long.
  bool HasRunOut(std::string_view timerKey, engine::TimeSpan duration) const;

  // Remembers that the player leaves now.
  void SaveLastExitTime();

  // --- Timers. They are kept until their owner removes them, also when they have ended.
  // None when the key is blank or taken.
  std::shared_ptr<Timer> CreateTimer(std::string_view key, engine::TimeSpan duration, bool isCountdown,
                                     bool useStandardNetTime = false);
  std::shared_ptr<Timer> GetTimer(std::string_view key) const;
  void RemoveTimer(std::string_view key);
  // The same without complaint about a missing one.
  void RemoveTimeInfo(std::string_view timerKey);
  static void ChangeTimeInfoEndTime(std::string_view key, engine::DateTime endTime);
  // Saves the timer as it stands.
  void InitAddTimeInfo(const Timer& timer);

  // Called once when the countdown ends; nothing happens for a timer that is none. The callback is an object and its
  // method, or a function.
  template <class... C>
  void RegisterOnCutdownTimerEnd(std::string_view timerKey, C... callback) {
    if (auto* actions = WatchTimer(timerKey)) actions->Add(callback...);
  }
  template <class O, class M>
  void RemoveTimerEvent(std::string_view timerKey, O* object, M method) {
    if (Watched* watched = cutdownTimers_.Find(timerKey)) watched->actions.Remove(object, method);
  }
  void RemoveTimerEvent(std::string_view timerKey) { cutdownTimers_.Remove(timerKey); }

  // --- Changes of day and week, seen within a second; one that came while the game was closed is told once it runs.
  // A callback is an object and its method, or a function that is taken back by the token; see engine::Callbacks.
  template <class... C>
  engine::CallbackToken RegisterOnTimeToZero(C... callback) {
    return onTimeReachZero_.Add(callback...);
  }
  template <class... C>
  void UnRegisterOnTimeToZero(C... callback) {
    onTimeReachZero_.Remove(callback...);
  }
  template <class... C>
  engine::CallbackToken RegisterOnStandardNetworkTimeToZero(C... callback) {
    return onStandardNetworkTimeReachZero_.Add(callback...);
  }
  template <class... C>
  void UnRegisterOnStandardNetworkTimeToZero(C... callback) {
    onStandardNetworkTimeReachZero_.Remove(callback...);
  }
  // When a Monday begins while the game runs, also if the computer sleeps through it, or when that is first seen on the
  // Monday itself.
  template <class... C>
  engine::CallbackToken RegisterOnTimeToMondayZero(C... callback) {
    return onTimeReachMondayZero_.Add(callback...);
  }
  // A Monday has passed since the player was last here: what limits something by the week belongs here.
  template <class... C>
  engine::CallbackToken RegisterOnWeekPassed(C... callback) {
    return onWeekPassed_.Add(callback...);
  }
  template <class... C>
  void UnRegisterOnWeekPassed(C... callback) {
    onWeekPassed_.Remove(callback...);
  }

  // The clock was ahead for a while: countdowns that had ended may run again.
  template <class... C>
  engine::CallbackToken RegisterOnClockSetBack(C... callback) {
    return onClockSetBack_.Add(callback...);
  }

  // Begins the week if the last one is over. Done by itself when a day begins.
  void CheckTimerToWeek();

  // A Monday has passed, and nobody was told yet: what is counted by the week still belongs to an earlier one.
  bool HasWeekPassed() const;

  // For developers: writes all saved timers into the log.
  void ShowAllCutDowmLog() const;

 private:
  struct Watched {
    std::shared_ptr<Timer> timer;
    engine::Callbacks<> actions;
  };

  static engine::TimeSpan ToMidnight(engine::DateTime now) { return now.Date().AddDays(1) - now; }
  engine::DateTime Shifted(engine::DateTime time) const;
  engine::Task<> GetWebTime();
  void SetOffsetHours(int hours);

  engine::Task<> OnApplicationBack(double seconds);
  void OnApplicationPause(bool paused);
  void OnApplicationQuit();

  engine::Task<> LoadTimers();
  void TakeOverTimers(const DataModule::BFServerBaseData& refilled);
  engine::Task<> HandleTimeToWeekCutDown();
  engine::Task<> CheckEverySecond();
  void CheckTimerToZero();
  void BeginWeek();
  void CheckTimerEndEvent();
  void CheckWeekPassed();
  void CheckClockSetBack();
  engine::Callbacks<>* WatchTimer(std::string_view timerKey);
  std::shared_ptr<Timer> GetOrCreate(std::string_view key, engine::TimeSpan duration, bool useStandardNetTime);

  // As they were when the time was last read.
  engine::DateTime networkTime_, standardNetworkTime_;
  // Game time at that moment, or 0 while the clock does not run yet.
  double readAt_ = 0;
  int offsetHours_ = 0;
  // By the computer's clock.
  double startedAt_ = 0;

  engine::Task<> attempt_;
  std::size_t index_ = 0;
  bool isFetchingNetworkTime_ = false;
  // All managers are up.
  bool isLoadingCompleted_ = false;

  // The first check of the week has been made: only from then on an exit time may be saved.
  bool weekChecked_ = false;

  engine::OrderedMap<std::string, std::shared_ptr<Timer>> timers_;
  engine::OrderedMap<std::string, Watched> cutdownTimers_;
  engine::Callbacks<> onTimeReachZero_, onStandardNetworkTimeReachZero_, onTimeReachMondayZero_, onWeekPassed_,
      onClockSetBack_;
  // When it was last looked at.
  engine::DateTime seen_;
  std::shared_ptr<Timer> toZeroTimer_, toZeroStandardNetworkTime_, toWeekTimer_;
};

}  // namespace TimeModule
