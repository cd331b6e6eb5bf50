#include "engine/task/Waits.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"

namespace engine {
namespace detail {

// Waits in the order in which they began. Those that left are gaps until the next pass closes them.
class WaitList {
 public:
  static WaitList& Shared() {
    static auto* list = new WaitList;
    return *list;
  }

  void Add(PolledWait* wait) {
    wait->place_ = static_cast<int>(waits_.size());
    waits_.push_back(wait);
  }

  void Remove(PolledWait* wait) {
    waits_[wait->place_] = nullptr;
    wait->place_ = -1;
  }

  void Update() {
    // Waits that begin during the pass are asked in the next frame.
    const std::size_t count = waits_.size();
    bool gaps = false;
    for (std::size_t i = 0; i < count; ++i) {
      PolledWait* wait = waits_[i];
      if (!wait) {
        gaps = true;
        continue;
      }
      if (wait->task_->Ended() || !IsOver(*wait)) continue;
      gaps = true;
      Remove(wait);
      wait->task_->Resume();
      PromiseBase::CleanUpEnded();
    }
    if (!gaps) return;
    std::size_t place = 0;
    for (PolledWait* wait : waits_) {
      if (!wait) continue;
      wait->place_ = static_cast<int>(place);
      waits_[place++] = wait;
    }
    waits_.resize(place);
  }

  bool Empty() const {
    return std::all_of(waits_.begin(), waits_.end(), [](const PolledWait* wait) { return !wait; });
  }

 private:
  static bool IsOver(PolledWait& wait) {
    if (wait.token_.IsCancelled()) return true;
    try {
      return wait.IsOver();
    } catch (...) {
      wait.error_ = std::current_exception();
      return true;
    }
  }

  std::vector<PolledWait*> waits_;
};

void PolledWait::Join() {
  WaitList::Shared().Add(this);
}
void PolledWait::Leave() {
  if (place_ >= 0) WaitList::Shared().Remove(this);
}

namespace {

struct EndOfFrameEntry {
  EndOfFrameWait* wait;
  PromiseBase* task;
};
std::vector<EndOfFrameEntry>& EndOfFrameList() {
  static auto* list = new std::vector<EndOfFrameEntry>;
  return *list;
}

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

EndOfFrameWait::~EndOfFrameWait() {
  if (place_ >= 0) EndOfFrameList()[place_] = {};
}

void EndOfFrameWait::Join(PromiseBase* task) {
  place_ = static_cast<int>(EndOfFrameList().size());
  EndOfFrameList().push_back({this, task});
}

void RunOnWorker(std::function<void()> work) {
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
  detail::PromiseBase::CleanUpEnded();
  detail::WaitList::Shared().Update();
  detail::PromiseBase::CleanUpEnded();
}

void Waits::AtEndOfFrame() {
  detail::PromiseBase::CleanUpEnded();
  auto& list = detail::EndOfFrameList();
  const std::size_t count = list.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto entry = list[i];
    if (!entry.wait) continue;
    list[i] = {};
    entry.wait->place_ = -1;
    entry.task->Resume();
    detail::PromiseBase::CleanUpEnded();
  }
  list.erase(list.begin(), list.begin() + static_cast<std::ptrdiff_t>(count));
  for (std::size_t i = 0; i < list.size(); ++i) {
    if (list[i].wait) list[i].wait->place_ = static_cast<int>(i);
  }
}

bool Waits::Idle() {
  return detail::WaitList::Shared().Empty() && detail::EndOfFrameList().empty();
}

}  // namespace engine
