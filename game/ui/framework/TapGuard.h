#pragma once

#include <memory>
#include <type_traits>

#include "engine/task/Task.h"

namespace UIFramework {

// Keeps a quick finger from doing one thing twice: from answering a question again while its popup closes, or from
// buying while the last purchase is still on its way. One for everything that must not happen side by side:
//
//   buying_.Run([this] { return Buy(); });
class TapGuard {
 public:
  // False, and nothing happens, while earlier work holds the guard. A task holds it until it is over, however it ends;
  // work that returns nothing holds it until Reset.
  template <class Work>
  bool Run(Work work) {
    if (IsBusy()) return false;
    auto hold = std::make_shared<char>();
    busy_ = hold;
    if constexpr (std::is_void_v<std::invoke_result_t<Work>>) {
      kept_ = std::move(hold);
      work();
    } else {
      During(work(), std::move(hold)).Forget();
    }
    return true;
  }
  bool IsBusy() const { return !busy_.expired(); }
  // The next work is let through, whatever still runs.
  void Reset() {
    kept_.reset();
    busy_.reset();
  }

 private:
  template <class T>
  static engine::Task<> During(engine::Task<T> task, std::shared_ptr<char> hold) {
    co_await task;
  }

  std::shared_ptr<char> kept_;
  std::weak_ptr<char> busy_;
};

}  // namespace UIFramework
