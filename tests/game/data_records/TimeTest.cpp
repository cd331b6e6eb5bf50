/*
 * Checks the game's time service, from the Date header of a web host to timers, events for a new
 * day or week, and the player's time record. A small HTTP host in this process supplies the date;
 * Run starts the service against it, waits for the connection and triggers LoadEnd, after which
 * Pass moves the time on and the fixture collects the names of the events it hears. A restart is
 * played by writing the record as JSON, calling StartAnew and reading it back. The time zone is
 * fixed at two hours ahead of UTC, so expected local times lie two hours after the header's.
 */
#include <httplib.h>

#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/json/Json.h"
#include "engine/platform/AppEvents.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerTimeData.h"
#include "game/data/time/DateTimeExtend.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/ui/lobby/LoadingManager.h"

namespace TimeModule {

namespace {

using engine::DateTime;
using engine::TimeSpan;
using testing::ElementsAre;
using testing::IsEmpty;

// A web host whose answers carry this date; none while it is empty.
class Host {
 public:
  explicit Host(std::string date) : date_(std::move(date)) {
    server_.Get("/", [this](const httplib::Request&, httplib::Response& response) {
      ++asked;
      // Four seconds is longer than the service waits for a host, which is about three.
      if (date_.empty()) std::this_thread::sleep_for(std::chrono::seconds(4));
      response.set_header("Date", date_);
    });
    server_.set_keep_alive_max_count(1);
    // The system picks a free port. It is bound before the thread starts, so the address is known
    // as soon as the constructor is done.
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();
  }
  ~Host() {
    // The thread works on this object's server, so it has to be stopped and joined before the
    // members go.
    server_.stop();
    thread_.join();
  }
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }
  // Raised on the server's thread and read by the test, hence atomic.
  std::atomic<int> asked = 0;

 private:
  std::string date_;
  httplib::Server server_;
  int port_ = 0;
  std::thread thread_;
};

class Time : public testing::Test {
 protected:
  Time() {
    // Two hours ahead of UTC.
    setenv("TZ", "TST-2", 1);
    // Makes the C library take over the new TZ. The sign in TZ is reversed, so -2 lies east of
    // UTC.
    tzset();
    EXPECT_TRUE(engine::Files::SetFolder(folder));
    engine::Settings::Shared().DeleteAll();
    StartAnew();
  }
  ~Time() override {
    engine::Scene::Clear();
    // A static flag that would otherwise stay set for the next test.
    GameModule::CoreGameManager::Gaming = false;
    engine::Files::Finish();
    std::filesystem::remove_all(folder);
  }

  // Clears the scene and the clock and loads the records anew, then listens again for the events.
  // The list of what was heard isn't emptied, so a test sees the events from before and after a
  // restart in one list.
  void StartAnew() {
    engine::Scene::Clear();
    engine::Clock::Reset();
    auto& data = DataModule::DataManager::Instance();
    data.LoadConfig().Forget();
    data.LoadData().Forget();
    auto& events = EventModule::EventManager::Instance();
    using StrConstants::Events;
    for (const auto& name : {Events::TimeToZero, Events::TimeToMonDayZero, Events::TimeToZeroStandardNetworkTime}) {
      events.StartListening(name, [this, name] { heard.push_back(name); });
    }
  }
  // The whole service, up to its daily checks.
  TimeManager& Run(const std::string& date) {
    host = std::make_unique<Host>(date);
    TimeManager::SetTimeHosts({host->Address()});
    auto& time = TimeManager::Instance();
    time.RegisterOnWeekPassed([this] { heard.push_back("week"); });
    time.Init().Forget();
    for (int i = 0; i < 200 && !time.IsNetworkConnected; ++i) engine::MainLoop::SteppedFrame(0.01);
    EXPECT_TRUE(time.IsNetworkConnected);
    // The daily and weekly checks wait for this event. Half a second passes afterwards, which
    // tests close to midnight have to count in.
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::LoadEnd);
    Pass(0.5);
    return time;
  }
  void Pass(double seconds) {
    for (; seconds > 0; seconds -= 0.25) engine::MainLoop::SteppedFrame(0.25);
  }
  DataModule::PlayerTimeData& Record() { return *DataModule::DataManager::newUserData->playerTimeData; }

  const std::string folder = testing::TempDir() + "/time" + std::to_string(getpid());
  std::unique_ptr<Host> host;
  std::vector<std::string> heard;
};

TEST_F(Time, ComesFromTheFirstHostWithAReadableDate) {
  // The third date is in the old form with a two-digit year, where 94 must be read as 1994.
  Host silent(""), broken("yesterday"), old("Sunday, 06-Nov-94 08:49:37 GMT");
  TimeManager::SetTimeHosts({silent.Address(), broken.Address(), old.Address()});
  auto& time = TimeManager::Instance();
  time.Init().Forget();
  const auto began = std::chrono::steady_clock::now();
  while (broken.asked == 0) engine::MainLoop::SteppedFrame(0.01);
  // The silent host is given up after about three seconds, before its late answer, and then the
  // next one is asked.
  EXPECT_NEAR(std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count(), 3, 0.5);
  for (int i = 0; i < 200 && !time.IsNetworkConnected; ++i) engine::MainLoop::SteppedFrame(0.01);
  // With true the answer is in UTC, without it in local time, two hours later.
  EXPECT_EQ(time.GetNetworkTime(true), DateTime(1994, 11, 6, 8, 49, 37));
  EXPECT_EQ(time.GetNetworkTime(), DateTime(1994, 11, 6, 10, 49, 37));
  Pass(2);
  EXPECT_EQ(time.GetNetworkTime(), DateTime(1994, 11, 6, 10, 49, 39));
}

TEST_F(Time, SpansReachTheNextDayAndWeek) {
  // Monday 00:00:00 local time.
  TimeManager& time = Run("Sun, 02 Nov 2025 22:00:00 GMT");
  // Run has already used up a moment after midnight. Adding it to each span makes the sums exact.
  const TimeSpan since = time.GetNetworkTime() - DateTime(2025, 11, 3);
  EXPECT_EQ(time.GetTimeSpanToWeek() + since, TimeSpan::Days(7));
  EXPECT_EQ(time.GetTimeSpanToZero() + since, TimeSpan::Days(1));
  // It is 22:00 in UTC, so the next UTC midnight is two hours off, although the local day has just
  // begun.
  EXPECT_EQ(time.GetTimeSpanToZeroStandardNetworkTime() + since, TimeSpan::Hours(2));
  EXPECT_EQ(time.GetTimeSpanToDayZero(0), TimeSpan());
  EXPECT_EQ(time.GetTimeSpanToDayZero(1), time.GetTimeSpanToZero());
  // 75 hours on it is Thursday 03:00, and 168 - 75 = 93 hours of the week remain.
  time.AddOffsetHours(12 * 6 + 3);
  EXPECT_EQ(time.GetTimeSpanToWeek() + since, TimeSpan::Hours(7 * 24 - 75));
  // Weeks start on Monday, so this Sunday still belongs to the week of 27 October.
  EXPECT_EQ(TimeManager::GetStartOfWeekForTimeManager(DateTime(2025, 11, 2, 15)), DateTime(2025, 10, 27));
  EXPECT_EQ(TimeManager::GetStartOfWeekForTimeManager(DateTime(2025, 10, 27, 8)), DateTime(2025, 10, 27));

  EXPECT_TRUE(ToolModule::DateTimeExtend::IsAfterDays(time.GetNetworkTime().AddDays(-1), 1, false));
  // 23:00 of the day before is four hours ago. With false a day means 24 hours and this isn't one
  // yet; with true the change of date is enough.
  EXPECT_FALSE(ToolModule::DateTimeExtend::IsAfterDays(time.GetNetworkTime().Date() + TimeSpan::Hours(-1), 1, false));
  EXPECT_TRUE(ToolModule::DateTimeExtend::IsAfterDays(time.GetNetworkTime().Date() + TimeSpan::Hours(-1), 1, true));
}

TEST_F(Time, DayAndWeekChangeWhileTheGameRuns) {
  // Sunday, five seconds to midnight; the player was here an hour ago.
  Record().lastExitGameTime = DateTime(2025, 11, 2, 23);
  TimeManager& time = Run("Sun, 02 Nov 2025 21:59:55 GMT");
  // Together with the half second in Run it is now about 23:59:57, so nothing may be told yet.
  Pass(2);
  EXPECT_THAT(heard, IsEmpty());
  Pass(5);
  // The UTC day doesn't change at local midnight, so TimeToZeroStandardNetworkTime is missing
  // here.
  EXPECT_THAT(heard, ElementsAre("TimeToZero", "week", "TimeToMonDayZero"));
  EXPECT_GE(Record().lastExitGameTime, DateTime(2025, 11, 3));
  Pass(3);
  EXPECT_EQ(heard.size(), 3u);
  EXPECT_EQ(time.GetTimer("TimeToWeekKey")->TargetEndTime.Date(), DateTime(2025, 11, 10));

  // The computer sleeps until Wednesday of the week after.
  heard.clear();
  // From Monday the 3rd to Wednesday the 12th. Nine days are told as one change of day and one of
  // week, within this very call, since no frame follows before the check.
  time.AddOffsetHours(9 * 24);
  EXPECT_THAT(heard, ElementsAre("TimeToZero", "week", "TimeToMonDayZero", "TimeToZeroStandardNetworkTime"));
  EXPECT_EQ(time.GetTimer("TimeToWeekKey")->TargetEndTime.Date(), DateTime(2025, 11, 17));
}

TEST_F(Time, ChangesWhileTheGameWasClosedAreToldOnce) {
  {
    TimeManager& time = Run("Sat, 01 Nov 2025 18:00:00 GMT");
    Pass(2);
    EXPECT_THAT(heard, IsEmpty());
    time.CreateTimer("Chest", TimeSpan::Hours(2), true, true);
    engine::AppEvents::Shared().quitting();
  }
  // Written after quitting, so that it holds what the service stores when the program ends.
  const std::string saved = engine::WriteJson(Record());
  StartAnew();
  ASSERT_TRUE(engine::ReadJson(saved, Record()));
  TimeManager& time = Run("Tue, 04 Nov 2025 18:00:00 GMT");
  // Leaving before the first check must not hide the week that has passed.
  time.SaveLastExitTime();
  Pass(3);
  // The Monday between the two visits gives week but not TimeToMonDayZero, unlike a midnight that
  // falls while the game runs.
  EXPECT_THAT(heard, ElementsAre("TimeToZero", "TimeToZeroStandardNetworkTime", "week"));
  ASSERT_TRUE(time.GetTimer("Chest"));
  EXPECT_TRUE(time.GetTimer("Chest")->useStandardNetTime);
  EXPECT_TRUE(time.GetTimer("Chest")->IsCompleted());
  EXPECT_FALSE(time.GetTimer("TimeToWeekKey")->IsCompleted());
}

TEST_F(Time, AClockThatIsSetBackHoldsNothingUp) {
  TimeManager& time = Run("Sat, 15 Nov 2025 08:00:00 GMT");
  time.CreateTimer("Chest", TimeSpan::Hours(2), true);
  time.CreateTimer("Idle", {}, false);
  Pass(2);
  int back = 0;
  time.RegisterOnClockSetBack([&] { ++back; });
  // From the 15th back to the 4th. Ends that were set earlier would now lie 11 days too far off.
  time.AddOffsetHours(-11 * 24);
  Pass(3);
  EXPECT_EQ(back, 1);
  // Without a correction the chest would have 11 days and two hours left.
  EXPECT_LE(time.GetTimer("Chest")->GetRemainingTime(), TimeSpan::Hours(2));
  EXPECT_GE(time.GetTimer("Idle")->GetElapsedTime(), TimeSpan());
  // A timer without an end must keep the greatest date as its target, not have it shifted with the
  // clock.
  EXPECT_EQ(time.GetTimer("Idle")->TargetEndTime, DateTime::Max());
  EXPECT_EQ(time.GetTimer("TimeToZeroKey")->TargetEndTime.Date(), DateTime(2025, 11, 5));
  EXPECT_EQ(time.GetTimer("TimeToWeekKey")->TargetEndTime.Date(), DateTime(2025, 11, 10));
  EXPECT_EQ(Record().lastExitGameTime.Date(), DateTime(2025, 11, 4));
}

TEST_F(Time, TimersCountAndTellTheirEnd) {
  TimeManager& time = Run("Tue, 04 Nov 2025 08:00:00 GMT");
  const auto timer = time.CreateTimer("Pack", TimeSpan::Seconds(10), true);
  ASSERT_TRUE(timer);
  // A name that is taken and a blank one both give no timer.
  EXPECT_FALSE(time.CreateTimer("Pack", TimeSpan::Seconds(5), true));
  EXPECT_FALSE(time.CreateTimer(" ", TimeSpan::Seconds(5), true));
  int ended = 0;
  time.RegisterOnCutdownTimerEnd("Pack", [&] { ++ended; });
  time.CreateTimer("Idle", {}, false);
  // Adds 100, so that a call for the timer without an end would show in the count.
  time.RegisterOnCutdownTimerEnd("Idle", [&] { ended += 100; });

  // Takes four seconds off the ten, which leaves six: not over after four seconds, over after
  // eight.
  timer->ChangeTime(TimeSpan::Seconds(4), false);
  EXPECT_EQ(Record().timeInfoDic.Find("Pack")->TargetEndTime, timer->TargetEndTime);
  Pass(4);
  EXPECT_EQ(ended, 0);
  Pass(4);
  EXPECT_EQ(ended, 1);
  EXPECT_LT(timer->GetRemainingTime(), TimeSpan());
  EXPECT_EQ(timer->GetFormattedRemainingTime(4), "00:00:00");
  // Eight seconds have passed, but the elapsed time shown stops at the timer's length of six, just
  // as the remaining time shown stops at zero.
  EXPECT_EQ(timer->GetFormattedElapsedTime(4), "00:00:06");
  Pass(2);
  EXPECT_EQ(ended, 1);

  time.RemoveTimer("Pack");
  EXPECT_EQ(Record().timeInfoDic.Find("Pack"), nullptr);
  EXPECT_TRUE(time.CreateTimer("Pack", TimeSpan::Seconds(5), true));
}

TEST_F(Time, TimersFollowARecordThatComesFromTheServer) {
  TimeManager& time = Run("Tue, 04 Nov 2025 08:00:00 GMT");
  const auto chest = time.CreateTimer("Chest", TimeSpan::Hours(1), true);
  DataModule::PlayerTimeData other;
  ASSERT_TRUE(engine::ReadJson(engine::WriteJson(Record()), other));
  // An end equal to the start makes the chest finished in the other record. Pack exists just
  // there, and Here is created after the copy was taken, so it is known just here.
  other.timeInfoDic.Find("Chest")->TargetEndTime = chest->StartTime;
  other.timeInfoDic["Pack"].Key = "Pack";
  time.CreateTimer("Here", TimeSpan::Hours(1), true);
  // After the refill, the timer the test already holds must show the new end, Pack must have
  // become a timer, and Here must have been put back into the record.
  Record().Refill([&] { EXPECT_TRUE(engine::ReadJson(engine::WriteJson(other), Record())); });
  EXPECT_TRUE(chest->IsCompleted());
  EXPECT_TRUE(time.GetTimer("Pack"));
  EXPECT_TRUE(Record().timeInfoDic.Contains("Here"));
}

TEST_F(Time, IsAskedForAnewWhenThePlayerComesBack) {
  double upTime = 100;
  // The up time is moved by hand. The function refers to a local variable, so the real one has to
  // be back in place before the test ends.
  const auto real = std::exchange(engine::Desktop::Shared().upTime, [&] { return upTime; });
  Run("Tue, 04 Nov 2025 08:00:00 GMT");
  std::vector<TimeSpan> told;
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::PlayerIsBack,
                                                       [&](TimeSpan away) { told.push_back(away); });
  for (const double seconds : {4, 2}) {
    upTime += seconds;
    engine::AppEvents::Shared().back(seconds);
    Pass(1);
  }
  EXPECT_THAT(told, ElementsAre(TimeSpan::Seconds(4), TimeSpan::Seconds(2)));
  // The first return comes 4 seconds after the start and asks nothing, the second comes after 6
  // and asks again. PlayerIsBack is told both times.
  EXPECT_EQ(host->asked, 2) << "once at the start, and not within its first 5 seconds";
  engine::Desktop::Shared().upTime = real;
}

TEST_F(Time, APlayerWhoWasGoneForDaysIsKnown) {
  Run("Tue, 04 Nov 2025 08:00:00 GMT");
  auto& labels = DataModule::DataManager::newUserData->playerCustomizationData->userLableData;
  labels = std::make_shared<DataModule::UserLableData>();
  const auto inactive = [] {
    return GameModule::UserLableManager::Instance().Has(DataModule::UserLable::InactiveUser);
  };
  auto& app = engine::AppEvents::Shared();
  // Going to the background stores the current time as the last login, and coming back compares
  // with it.
  app.paused(true);
  EXPECT_EQ(labels->LastLoginTime, TimeManager::Instance().GetNetworkTime());
  app.paused(false);
  EXPECT_FALSE(inactive());
  // Moves the stored time two days back instead of letting two days pass.
  labels->LastLoginTime = labels->LastLoginTime.AddDays(-2);
  app.paused(false);
  EXPECT_TRUE(inactive());
  // Also who closes the game and starts it again.
  labels->InactiveUserGameBuff = 0;
  app.quitting();
  GameModule::UserLableManager::Instance().Init().Forget();
  // The stored time was two days old before quitting, so this holds only if quitting has stored it
  // anew.
  EXPECT_FALSE(inactive());
  labels->LastLoginTime = labels->LastLoginTime.AddDays(-2);
  GameModule::UserLableManager::Instance().Init().Forget();
  EXPECT_TRUE(inactive());
}

}  // namespace

}  // namespace TimeModule
