// What a task can wait for. All waits but EndOfFrame go on in the frame's phase for resumed waits, in the order in
// which they began.
#pragma once

#include <atomic>
#include <memory>

#include "engine/base/Clock.h"
#include "engine/task/Task.h"

namespace engine {

// Cancels waits that were given its token: they raise Cancelled when they are next looked at.
class CancelToken {
 public:
  CancelToken() = default;
  // Cancelled when the object is destroyed.
  explicit CancelToken(const Tracked* owner) : owner_(owner), hasOwner_(true) {}
  bool IsCancelled() const { return (source_ && *source_) || (hasOwner_ && !owner_); }
  void ThrowIfCancelled() const {
    if (IsCancelled()) throw Cancelled();
  }

 private:
  friend class CancelSource;
  std::shared_ptr<const bool> source_;
  Ref<const Tracked> owner_;
  bool hasOwner_ = false;
};

class CancelSource {
 public:
  void Cancel() { *cancelled_ = true; }
  bool IsCancelled() const { return *cancelled_; }
  CancelToken Token() const {
    CancelToken token;
    token.source_ = cancelled_;
    return token;
  }

 private:
  std::shared_ptr<bool> cancelled_ = std::make_shared<bool>(false);
};

namespace detail {

// Lives in the frame of the waiting task and is asked once per frame.
class PolledWait {
 public:
  PolledWait(const PolledWait&) = delete;
  PolledWait& operator=(const PolledWait&) = delete;

  template <class P>
  void await_suspend(std::coroutine_handle<P> task) {
    task_ = &task.promise();
    Join();
  }

 protected:
  explicit PolledWait(CancelToken token = {}) : token_(std::move(token)) {}
  virtual ~PolledWait() { Leave(); }
  virtual bool IsOver() = 0;

  void Finish() const {
    if (error_) std::rethrow_exception(error_);
    token_.ThrowIfCancelled();
  }

 private:
  friend struct WaitLists;
  void Join();
  void Leave();

  PromiseBase* task_ = nullptr;
  int place_ = -1;
  CancelToken token_;
  std::exception_ptr error_;
};

template <class Test>
class ConditionWait final : public PolledWait {
 public:
  ConditionWait(Test test, CancelToken token) : PolledWait(std::move(token)), test_(std::move(test)) {}
  bool await_ready() { return test_(); }
  void await_resume() const { Finish(); }

 private:
  bool IsOver() override { return test_(); }
  Test test_;
};

class EndOfFrameWait {
 public:
  EndOfFrameWait() = default;
  EndOfFrameWait(const EndOfFrameWait&) = delete;
  ~EndOfFrameWait();
  bool await_ready() const { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> task) {
    task_ = &task.promise();
    Join();
  }
  void await_resume() const {}

 private:
  friend struct WaitLists;
  void Join();

  PromiseBase* task_ = nullptr;
  int place_ = -1;
};

void RunOnWorker(std::function<void()> work);

}  // namespace detail

// Goes on as soon as the test holds: asked at once, then every frame.
template <class Test>
auto Until(Test test, CancelToken token = {}) {
  return detail::ConditionWait<Test>(std::move(test), std::move(token));
}

// The given number of frames later.
inline auto Frames(int count, CancelToken token = {}) {
  return Until([frame = Clock::Frame() + count] { return Clock::Frame() >= frame; }, std::move(token));
}
inline auto NextFrame(CancelToken token = {}) {
  return Frames(1, std::move(token));
}

// Seconds of the game, which stand still while the game is paused; never in the same frame.
inline auto Seconds(double seconds, CancelToken token = {}) {
  return Until([until = Clock::GameTime() + seconds,
                frame = Clock::Frame()] { return Clock::Frame() > frame && Clock::GameTime() >= until - 1e-6; },
               std::move(token));
}
inline auto RealSeconds(double seconds, CancelToken token = {}) {
  return Until([until = Clock::RealTime() + seconds,
                frame = Clock::Frame()] { return Clock::Frame() > frame && Clock::RealTime() >= until - 1e-6; },
               std::move(token));
}

// After this frame has been drawn.
inline detail::EndOfFrameWait EndOfFrame() {
  return {};
}

// Runs the work on a worker thread and comes back to the main loop with its result. The work must own all it touches.
template <class Work>
auto OnWorker(Work work) -> Task<std::invoke_result_t<Work>> {
  using Result = std::invoke_result_t<Work>;
  constexpr bool hasResult = !std::is_void_v<Result>;
  // Shared with the thread: the work runs to its end even if nobody waits any more.
  struct State {
    std::atomic<bool> done = false;
    std::exception_ptr error;
    std::optional<std::conditional_t<hasResult, Result, bool>> result;
  };
  const auto state = std::make_shared<State>();
  detail::RunOnWorker([state, work = std::move(work)]() mutable {
    try {
      if constexpr (hasResult) {
        state->result.emplace(work());
      } else {
        work();
      }
    } catch (...) {
      state->error = std::current_exception();
    }
    state->done = true;
  });
  co_await Until([state] { return state->done.load(); });
  if (state->error) std::rethrow_exception(state->error);
  if constexpr (hasResult) co_return std::move(*state->result);
}

// A call to the outside that a stepped frame waits for, so that no test depends on the machine's speed. Held as long as
// the answer is on its way; safe on every thread.
class CallInFlight {
 public:
  CallInFlight();
  ~CallInFlight();
  CallInFlight(const CallInFlight&) = delete;
  CallInFlight& operator=(const CallInFlight&) = delete;
  // Blocks until no call is in flight, at most so many real seconds. False when some still are.
  static bool WaitForAll(double seconds = 30);
};

// What the main loop calls.
class Waits {
 public:
  // Resumes every task whose wait is over.
  static void Update();
  static void AtEndOfFrame();
};

}  // namespace engine
