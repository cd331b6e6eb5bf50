/*
 * Resumes waiting tasks from the main loop and runs work on background threads. A wait lives in
 * its coroutine's frame and joins a shared list on suspension; Update tests the polled ones, while
 * AtEndOfFrame resumes its own without a test. Workers take functions from one locked queue, and
 * each function counts as a call in flight until it has run and its captures are gone.
 */
#include "engine/task/Waits.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/GapList.h"

namespace engine {
namespace detail {

// Waits in the order in which they began.
struct WaitLists {
  GapList<PolledWait, &PolledWait::place_> polled;
  GapList<EndOfFrameWait, &EndOfFrameWait::place_> endOfFrame;

  static WaitLists& Shared() {
    static auto* lists = new WaitLists;
    return *lists;
  }

  void Update() {
    polled.ForEach([this](PolledWait& wait) {
      // The test of an ended task is not called, since what it looks at may be gone with the
      // owner. Such a wait leaves the list when its frame is destroyed.
      if (wait.task_->Ended() || !IsOver(wait)) return;
      polled.Remove(&wait);
      Resume(wait.task_);
    });
  }
  void AtEndOfFrame() {
    endOfFrame.ForEach([this](EndOfFrameWait& wait) {
      endOfFrame.Remove(&wait);
      Resume(wait.task_);
    });
  }

 private:
  // The wait is gone afterwards.
  static void Resume(PromiseBase* task) {
    task->Resume();
    // The task has returned or suspended by now, so whatever it ended can be cleaned up before the
    // next wait is looked at.
    PromiseBase::CleanUpEnded();
  }
  static bool IsOver(PolledWait& wait) {
    // Cancellation comes before the test, which is then not called; Finish raises Cancelled in the
    // task.
    if (wait.token_.IsCancelled()) return true;
    try {
      return wait.IsOver();
    } catch (...) {
      // A test that throws ends the wait, and Finish raises the failure inside the waiting task.
      wait.error_ = std::current_exception();
      return true;
    }
  }
};

void PolledWait::Join() {
  WaitLists::Shared().polled.Add(this);
}
void PolledWait::Leave() {
  WaitLists::Shared().polled.Remove(this);
}

void EndOfFrameWait::Join() {
  WaitLists::Shared().endOfFrame.Add(this);
}
EndOfFrameWait::~EndOfFrameWait() {
  WaitLists::Shared().endOfFrame.Remove(this);
}

namespace {

// A few threads that live as long as the program.
class Workers {
 public:
  static Workers& Shared() {
    static auto* workers = new Workers;
    return *workers;
  }

  void Run(std::function<void()> work) {
    {
      std::lock_guard lock(mutex_);
      queue_.push_back(std::move(work));
    }
    wake_.notify_one();
  }

 private:
  Workers() {
    // With 8 hardware threads the clamp gives 5 and so 4 workers; an unknown number is reported as
    // 0 and gives 1.
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
    for (unsigned i = 0; i < count; ++i) {
      std::thread([this] { Work(); }).detach();
    }
  }

  void Work() {
    for (;;) {
      std::function<void()> work;
      {
        std::unique_lock lock(mutex_);
        wake_.wait(lock, [this] { return !queue_.empty(); });
        work = std::move(queue_.front());
        queue_.pop_front();
      }
      // Runs without the lock, so other workers can take work meanwhile. An exception leaving it
      // would end the program, which is why OnWorker catches its own.
      work();
    }
  }

  std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<std::function<void()>> queue_;
};

std::mutex flightMutex;
std::condition_variable flightChanged;
int callsInFlight = 0;

}  // namespace

void RunOnWorker(std::function<void()> work) {
  // Counted on the calling thread before the work is queued, so a WaitForAll that follows can't
  // miss it.
  auto call = std::make_shared<CallInFlight>();
  Workers::Shared().Run([call = std::move(call), work = std::move(work)]() mutable {
    work();
    // The work's captures go before the call counts as over.
    work = nullptr;
    call.reset();
  });
}

}  // namespace detail

CallInFlight::CallInFlight() {
  std::lock_guard lock(detail::flightMutex);
  ++detail::callsInFlight;
}

CallInFlight::~CallInFlight() {
  {
    std::lock_guard lock(detail::flightMutex);
    --detail::callsInFlight;
  }
  detail::flightChanged.notify_all();
}

bool CallInFlight::WaitForAll(double seconds) {
  std::unique_lock lock(detail::flightMutex);
  return detail::flightChanged.wait_for(lock, std::chrono::duration<double>(seconds),
                                        [] { return detail::callsInFlight == 0; });
}

void Waits::Update() {
  // Frames of tasks ended since the last call go first, and their waits leave the lists with them.
  detail::PromiseBase::CleanUpEnded();
  detail::WaitLists::Shared().Update();
  detail::PromiseBase::CleanUpEnded();
}

void Waits::AtEndOfFrame() {
  detail::PromiseBase::CleanUpEnded();
  detail::WaitLists::Shared().AtEndOfFrame();
}

}  // namespace engine
