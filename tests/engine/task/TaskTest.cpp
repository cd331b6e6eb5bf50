/*
 * Drives coroutine tasks by hand: a test starts one, lets frames pass and compares a log string to
 * which the steps append a letter each. It checks when a task goes on, how it ends with its owner
 * or its handle, and where its failure turns up. The clock and the log handler are global, so the
 * fixture resets the one and borrows the other. The coroutine lambdas capture nothing and get what
 * they need as parameters, because parameters live in the coroutine's frame while captures would
 * die with the lambda.
 */
#include "engine/task/Task.h"

#include <thread>

#include "engine/base/Log.h"
#include "engine/task/Completion.h"
#include "engine/task/Waits.h"

namespace engine {
namespace {

// Tells when a task's locals are cleaned up.
struct Guard {
  explicit Guard(std::string* log) : log(log) {}
  ~Guard() { *log += "~"; }
  std::string* log;
};

// An owner whose tasks end with its life. The using lines let the tests call what ends that life.
class Thing : public Tracked {
 public:
  ~Thing() override = default;
  using Tracked::BeginNextLife;
  using Tracked::MarkEnded;

  Task<int> Wait(std::string* log) {
    Guard guard(log);
    *log += "a";
    co_await NextFrame();
    *log += "b";
    co_return 7;
  }
  Task<> EndsItself(std::string* log) {
    Guard guard(log);
    // The running task isn't cut off here: it goes on to its next wait and is cleaned up there, so
    // "never" is not reached.
    MarkEnded();
    *log += "still here";
    co_await NextFrame();
    *log += "never";
  }
};

class TaskTest : public testing::Test {
 protected:
  TaskTest() {
    Clock::Reset();
    Log::SetHandler([this](LogLevel, std::string_view text, std::string_view) { logged += std::string(text) + "\n"; });
  }
  // The handler writes into this object and must not outlive it.
  ~TaskTest() override { Log::SetHandler({}); }
  // One turn of the main loop: time first, then the waits that are due, then those for the end of
  // the frame.
  void Frame(double seconds = 0.1) {
    Clock::Advance(seconds);
    Waits::Update();
    Waits::AtEndOfFrame();
  }
  std::string log, logged;
};

Task<int> Immediate(int value) {
  co_return value;
}
// The text is taken by value because it is used only after a wait, when a caller's temporary would
// be gone.
Task<> Fails(std::string text) {
  co_await NextFrame();
  throw std::runtime_error(text);
}

TEST_F(TaskTest, RunsInlineToTheFirstUnfinishedWait) {
  const auto run = [](std::string* log) -> Task<> {
    *log += std::to_string(co_await Immediate(1));
    co_await Until([] { return true; });
    *log += "2";
    co_await Frames(2);
    *log += "3";
    co_await Seconds(0.25);
    *log += "4";
    co_await EndOfFrame();
    *log += "5";
  };
  auto task = run(&log);
  EXPECT_EQ(log, "12");
  Frame();
  EXPECT_EQ(log, "12");
  Frame();
  EXPECT_EQ(log, "123");
  // The wait for 0.25 seconds begins at 0.2, in the second frame. At 0.3 and 0.4 it isn't over; at
  // 0.5 it is, and the end of that same frame adds the 5.
  Frame();
  Frame();
  EXPECT_EQ(log, "123");
  Frame();
  EXPECT_EQ(log, "12345");
  EXPECT_TRUE(task.Done());
}

TEST_F(TaskTest, EndsWithItsOwnerAndTellsWhoAwaitsIt) {
  Thing thing;
  const auto await = [](Thing* thing, std::string* log) -> Task<> {
    try {
      co_await thing->Wait(log);
      *log += "?";
    } catch (const Cancelled&) {
      *log += "!";
    }
  };
  auto task = await(&thing, &log);
  thing.BeginNextLife();
  Frame();
  // The inner task's locals are cleaned up before its awaiter catches Cancelled, hence "~" before
  // "!".
  EXPECT_EQ(log, "a~!");
  EXPECT_TRUE(task.Done());

  log.clear();
  thing.Wait(&log).Forget();
  thing.MarkEnded();
  // The end of the owner is only noted; the waiting task is cleaned up in the next frame.
  EXPECT_EQ(log, "a");
  Frame();
  EXPECT_EQ(log, "a~");
}

TEST_F(TaskTest, MayEndItsOwnOwner) {
  Thing thing;
  thing.EndsItself(&log).Forget();
  EXPECT_EQ(log, "still here");
  Frame();
  EXPECT_EQ(log, "still here~");
}

TEST_F(TaskTest, DroppedTasksEndWhereTheyWait) {
  Thing thing;
  { auto task = thing.Wait(&log); }
  EXPECT_EQ(log, "a~");
  Frame();
  EXPECT_EQ(log, "a~");
}

TEST_F(TaskTest, FailuresReachTheAwaiterOrTheLog) {
  const auto await = [](std::string* log) -> Task<> {
    try {
      co_await WhenAll(Fails("first"), Fails("second"));
    } catch (const std::exception& error) {
      *log += error.what();
    }
  };
  auto task = await(&log);
  Frame();
  // Both fail in the same frame, and the awaiter gets the first failure.
  EXPECT_EQ(log, "first");
  EXPECT_EQ(logged, "");
  Fails("alone").Forget();
  Frame();
  EXPECT_EQ(logged, "task Fails failed: alone\n");
  logged.clear();
  {
    // A failure nobody looked at is logged when the handle goes. Asking Failed() counts as
    // looking, so only "held" is reported.
    auto held = Fails("held"), asked = Fails("asked");
    Frame();
    EXPECT_TRUE(asked.Failed());
    EXPECT_EQ(logged, "");
  }
  EXPECT_EQ(logged, "task Fails failed: held\n");
}

TEST_F(TaskTest, CompletionResumesAllInOrderAndOnlyOnce) {
  // Passing it by value is enough: the copies share one state.
  Completion<int> completion;
  const auto wait = [](Completion<int> completion, std::string* log, std::string name) -> Task<> {
    const int value = co_await completion;
    *log += name + std::to_string(value);
  };
  auto a = wait(completion, &log, "a");
  auto b = wait(completion, &log, "b");
  { auto dropped = wait(completion, &log, "x"); }
  // Set resumes the waiting tasks in the order they came and leaves out the dropped one. The
  // second Set is refused, and "c", which comes late, goes straight on with the first value.
  EXPECT_TRUE(completion.Set(1));
  EXPECT_FALSE(completion.Set(2));
  auto c = wait(completion, &log, "c");
  EXPECT_EQ(log, "a1b1c1");
}

TEST_F(TaskTest, CancelledWaitsRaise) {
  CancelSource source;
  auto waits = [](CancelToken token) -> Task<> { co_await Seconds(100, token); };
  auto task = waits(source.Token());
  Frame();
  EXPECT_FALSE(task.Done());
  source.Cancel();
  Frame();
  ASSERT_TRUE(task.Done());
  // Cancelling ends the wait with an exception, which the task keeps until Take throws it.
  EXPECT_THROW(task.Take(), Cancelled);
}

TEST_F(TaskTest, WorkersComeBackToTheMainLoop) {
  const auto run = [](std::string* log) -> Task<> {
    const auto main = std::this_thread::get_id();
    const bool elsewhere = co_await OnWorker([main] { return std::this_thread::get_id() != main; });
    *log += elsewhere && std::this_thread::get_id() == main ? "yes" : "no";
    try {
      co_await OnWorker([] { throw std::runtime_error(" and no"); });
    } catch (const std::exception& error) {
      *log += error.what();
    }
  };
  auto task = run(&log);
  // Two rounds for two calls: the worker finishes, then the frame resumes the task on the main
  // thread, which starts the second call.
  for (int i = 0; i < 2; ++i) {
    ASSERT_TRUE(CallInFlight::WaitForAll());
    Frame();
  }
  EXPECT_EQ(log, "yes and no");
}

}  // namespace
}  // namespace engine
