// Tasks: coroutines of the main loop.
//
// A task starts at once and runs inline to its first unfinished wait; awaiting something finished goes on inline. A
// coroutine belongs to the first Tracked object (a component, a manager, a panel) among its parameters, of which `this`
// is the first: it ends, and its destructors clean up, when that object is destroyed or begins its next life. What must
// outlive the object is a static or free function, copies what it needs, and takes the object itself as a Ref or Life.
//
// All other parameters are taken by value, and no capturing lambda is a coroutine: both would die before the first wait
// is over.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

template <class T>
class Task;

// What an awaiting task receives when the awaited one was ended before it had a result, or was cancelled.
class Cancelled : public std::exception {
 public:
  const char* what() const noexcept override { return "cancelled"; }
};

namespace detail {

// Frames of coroutines come and go all the time: they are taken from and returned to lists by size.
void* TakeFrame(std::size_t size);
void ReturnFrame(void* frame, std::size_t size);

class PromiseBase : public EndsWithOwner {
 public:
  static void* operator new(std::size_t size) { return TakeFrame(size); }
  static void operator delete(void* frame, std::size_t size) { ReturnFrame(frame, size); }

  // Runs on from the point where the task waits, unless it has been ended in the meantime.
  void Resume() {
    if (!ended_) handle_.resume();
  }
  bool Ended() const { return ended_; }
  bool Done() const { return done_; }
  // Whoever asks for a failure has heard of it; one that nobody asked for is logged when the task goes.
  const std::exception_ptr& Error() const {
    heard_ |= error_ != nullptr;
    return error_;
  }

  // The task runs no further. Its frame is cleaned up between frames of the game or at the next safe moment; whoever
  // awaits it then receives Cancelled.
  void End();
  void OwnerEnded() override { End(); }

  void Detach();
  void SetAwaiting(PromiseBase* awaiting) { awaiting_ = awaiting; }

  // Cleans up what has been ended. No coroutine may be on the stack.
  static void CleanUpEnded();

 protected:
  PromiseBase() = default;
  ~PromiseBase();

  void Start(std::coroutine_handle<> handle, const char* name) {
    handle_ = handle;
    name_ = name;
  }
  std::coroutine_handle<> Finish() noexcept;

  std::exception_ptr error_;

 private:
  void ReportFailure() const noexcept;
  void LeaveEndedList();

  std::coroutine_handle<> handle_;
  PromiseBase* awaiting_ = nullptr;
  PromiseBase* nextEnded_ = nullptr;
  PromiseBase** previousEnded_ = nullptr;
  const char* name_ = "";
  bool ended_ = false, done_ = false, detached_ = false;
  mutable bool heard_ = false;
};

template <class T>
class PromiseValue : public PromiseBase {
 public:
  template <class U>
  void return_value(U&& value) {
    value_.emplace(std::forward<U>(value));
  }
  T TakeValue() { return std::move(*value_); }

 private:
  std::optional<T> value_;
};

template <>
class PromiseValue<void> : public PromiseBase {
 public:
  void return_void() {}
  void TakeValue() {}
};

template <class T>
class Promise final : public PromiseValue<T> {
 public:
  Promise() = default;
  // The parameters of the coroutine, first of all the object of a member function.
  template <class... Parameters>
  explicit Promise(Parameters&... parameters) {
    (JoinIfTracked(parameters) || ...);
  }

  Task<T> get_return_object(const char* name = __builtin_FUNCTION());
  std::suspend_never initial_suspend() noexcept { return {}; }
  auto final_suspend() noexcept {
    struct Final {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> handle) noexcept {
        return handle.promise().Finish();
      }
      void await_resume() noexcept {}
    };
    return Final{};
  }
  void unhandled_exception() { this->error_ = std::current_exception(); }

 private:
  template <class Parameter>
  bool JoinIfTracked(Parameter& parameter) {
    constexpr bool tracked = std::is_base_of_v<Tracked, std::remove_cv_t<Parameter>>;
    if constexpr (tracked) this->JoinOwner(parameter);
    return tracked;
  }
};

}  // namespace detail

// The result to come of a coroutine. Whoever holds it decides: await it, or Forget it to let it run on its own. A task
// that is dropped otherwise is ended where it waits. A failure that nobody has heard of is logged with the task's name.
template <class T = void>
class [[nodiscard]] Task {
 public:
  using promise_type = detail::Promise<T>;

  Task() = default;
  Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Task& operator=(Task&& other) noexcept {
    if (this != &other) {
      Drop();
      handle_ = std::exchange(other.handle_, nullptr);
    }
    return *this;
  }
  ~Task() { Drop(); }

  bool Done() const { return handle_ && handle_.promise().Done(); }
  bool Failed() const { return Done() && handle_.promise().Error(); }

  // Lets the task run on without anybody waiting for it.
  void Forget() && {
    if (handle_) std::exchange(handle_, nullptr).promise().Detach();
  }

  // The result of a task that is done; its failure is raised here.
  T Take() {
    auto& promise = handle_.promise();
    if (promise.Error()) std::rethrow_exception(promise.Error());
    if (!promise.Done()) throw Cancelled();
    return promise.TakeValue();
  }

  bool await_ready() const noexcept { return handle_.promise().Done() || handle_.promise().Error(); }
  template <class P>
  void await_suspend(std::coroutine_handle<P> awaiting) noexcept {
    handle_.promise().SetAwaiting(&awaiting.promise());
  }
  T await_resume() { return Take(); }

 private:
  friend promise_type;
  explicit Task(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  void Drop() {
    if (handle_) std::exchange(handle_, nullptr).destroy();
  }

  std::coroutine_handle<promise_type> handle_;
};

template <class T>
Task<T> detail::Promise<T>::get_return_object(const char* name) {
  const auto handle = std::coroutine_handle<Promise>::from_promise(*this);
  this->Start(handle, name);
  return Task<T>(handle);
}

// Called with the message of every failure that nobody awaited, after it was logged. Returns what was set before.
using FailureHandler = std::function<void(const std::string&)>;
FailureHandler SetFailureHandler(FailureHandler handler);

// Waits until all are done, then raises the first failure, if any.
Task<> WhenAll(std::vector<Task<>> tasks);
template <class... T>
Task<> WhenAll(Task<T>... tasks) {
  std::exception_ptr error;
  const auto wait = [](auto& task, std::exception_ptr& error) -> Task<> {
    try {
      co_await task;
    } catch (...) {
      if (!error) error = std::current_exception();
    }
  };
  (co_await wait(tasks, error), ...);
  if (error) std::rethrow_exception(error);
}

}  // namespace engine
