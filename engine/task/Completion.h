#pragma once

#include <memory>

#include "engine/task/Task.h"

namespace engine {

namespace detail {

class CompletionWait {
 public:
  CompletionWait() = default;
  CompletionWait(const CompletionWait&) = delete;
  ~CompletionWait() {
    if (list) (*list)[place] = nullptr;
  }

  PromiseBase* task = nullptr;
  std::vector<CompletionWait*>* list = nullptr;
  std::size_t place = 0;
};

struct CompletionState {
  bool set = false;
  std::exception_ptr error;
  std::vector<CompletionWait*> waits;

  ~CompletionState() {
    for (auto* wait : waits) {
      if (wait) wait->list = nullptr;
    }
  }
  // Resumes all that wait, inline and in their order. The caller keeps the state alive.
  void Resume() {
    set = true;
    for (std::size_t i = 0; i < waits.size(); ++i) {
      if (CompletionWait* wait = std::exchange(waits[i], nullptr)) {
        wait->list = nullptr;
        wait->task->Resume();
      }
    }
    waits.clear();
  }
};

}  // namespace detail

// A value or a failure to come, set once from outside; any number of tasks can wait for it. Copies share one state.
template <class T = void>
class Completion {
  struct Nothing {};
  using Value = std::conditional_t<std::is_void_v<T>, Nothing, T>;
  struct State : detail::CompletionState {
    std::optional<Value> value;
  };

 public:
  // False when it was already set.
  template <class U = Nothing>
  bool Set(U&& value = {}) {
    if (state_->set) return false;
    const auto keep = state_;
    keep->value.emplace(std::forward<U>(value));
    keep->Resume();
    return true;
  }
  bool Fail(std::exception_ptr error) {
    if (state_->set) return false;
    const auto keep = state_;
    keep->error = std::move(error);
    keep->Resume();
    return true;
  }
  bool Cancel() { return Fail(std::make_exception_ptr(Cancelled())); }

  auto operator co_await() const { return Wait(state_); }

 private:
  struct Wait : detail::CompletionWait {
    explicit Wait(std::shared_ptr<State> s) : state(std::move(s)) {}
    bool await_ready() const { return state->set; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> awaiting) {
      task = &awaiting.promise();
      list = &state->waits;
      place = list->size();
      list->push_back(this);
    }
    T await_resume() const {
      if (state->error) std::rethrow_exception(state->error);
      if constexpr (!std::is_void_v<T>) return *state->value;
    }
    std::shared_ptr<State> state;
  };

  std::shared_ptr<State> state_ = std::make_shared<State>();
};

}  // namespace engine
