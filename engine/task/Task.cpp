/*
 * Takes coroutine tasks from the memory of their frames to their end. A finished task passes
 * control to the one that awaits it; an ended one is only put on a list, and CleanUpEnded destroys
 * or wakes what depends on it later. The lists of frames and of ended tasks are shared without a
 * lock, so tasks have to stay on one thread.
 */
#include "engine/task/Task.h"

#include <array>
#include <new>

#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr std::size_t kStep = 64, kLists = 64;

// Never destroyed: tasks may end until the very end.
std::array<void*, kLists>& UnusedFrames() {
  static auto* lists = new std::array<void*, kLists>{};
  return *lists;
}

detail::PromiseBase* firstEnded = nullptr;

FailureHandler& TheFailureHandler() {
  static auto* handler = new FailureHandler;
  return *handler;
}

}  // namespace

FailureHandler SetFailureHandler(FailureHandler handler) {
  return std::exchange(TheFailureHandler(), std::move(handler));
}

namespace detail {

void* TakeFrame(std::size_t size) {
  // Rounds up to steps of 64 bytes: a frame of 100 bytes uses list 2, whose blocks have 128. Above
  // 4032 bytes the index reaches 64 and the heap is used directly.
  const std::size_t list = (size + kStep - 1) / kStep;
  if (list >= kLists) return ::operator new(size);
  void*& first = UnusedFrames()[list];
  if (!first) return ::operator new(list* kStep);
  // An unused frame holds the pointer to the next one in its own first bytes.
  return std::exchange(first, *static_cast<void**>(first));
}

void ReturnFrame(void* frame, std::size_t size) {
  const std::size_t list = (size + kStep - 1) / kStep;
  if (list >= kLists) {
    ::operator delete(frame);
    return;
  }
#ifdef BF_SANITIZE
  // Let the sanitizer see every use after the end.
  ::operator delete(frame);
#else
  void*& first = UnusedFrames()[list];
  *static_cast<void**>(frame) = first;
  first = frame;
#endif
}

PromiseBase::~PromiseBase() {
  LeaveEndedList();
  if (error_ && !heard_) ReportFailure();
}

void PromiseBase::LeaveEndedList() {
  // Points to whichever pointer leads here, firstEnded or a neighbour's nextEnded_, so the head
  // needs no case of its own. Null means not listed.
  if (!previousEnded_) return;
  *previousEnded_ = nextEnded_;
  if (nextEnded_) nextEnded_->previousEnded_ = previousEnded_;
  previousEnded_ = nullptr;
}

void PromiseBase::End() {
  if (ended_ || done_) return;
  ended_ = true;
  nextEnded_ = firstEnded;
  previousEnded_ = &firstEnded;
  if (nextEnded_) nextEnded_->previousEnded_ = &nextEnded_;
  firstEnded = this;
}

void PromiseBase::CleanUpEnded() {
  // Starts from the head each time, because a resumed or destroyed task may end others or take
  // them off the list.
  while (PromiseBase* promise = firstEnded) {
    promise->LeaveEndedList();
    if (promise->detached_) {
      promise->handle_.destroy();
      continue;
    }
    // The holder of the task destroys the frame; whoever awaits it hears of the end.
    promise->error_ = std::make_exception_ptr(Cancelled());
    if (promise->awaiting_) promise->awaiting_->Resume();
  }
}

void PromiseBase::Detach() {
  detached_ = true;
  if (done_ || error_) handle_.destroy();
}

std::coroutine_handle<> PromiseBase::Finish() noexcept {
  done_ = true;
  LeaveOwner();
  if (detached_) {
    handle_.destroy();
    return std::noop_coroutine();
  }
  // The returned handle is resumed in place of this coroutine, so long chains of awaits don't
  // deepen the stack. An ended awaiter stays suspended until it is cleaned up.
  if (awaiting_ && !awaiting_->ended_) return awaiting_->handle_;
  return std::noop_coroutine();
}

void PromiseBase::ReportFailure() const noexcept {
  try {
    std::rethrow_exception(error_);
  } catch (const Cancelled&) {
  } catch (...) {
    try {
      const std::string text = std::string("task ") + name_ + " failed: " + Log::CurrentException();
      Log::Exception(text);
      if (TheFailureHandler()) TheFailureHandler()(text);
    } catch (...) {
      Log::Exception("a task failed, and its failure could not be told");
    }
  }
}

}  // namespace detail

Task<> WhenAll(std::vector<Task<>> tasks) {
  std::exception_ptr error;
  for (auto& task : tasks) {
    try {
      co_await task;
    } catch (...) {
      // The remaining tasks are still awaited after a failure; only the first one is passed on.
      if (!error) error = std::current_exception();
    }
  }
  if (error) std::rethrow_exception(error);
}

}  // namespace engine
