#pragma once

#include <memory>
#include <type_traits>

#include "engine/task/Task.h"

namespace UIFramework {

// Keeps a quick finger from doing one thing twice, such as buying while the last purchase is still on its way:
//
//   buying_.Run([this] { return Buy(); });
//
// Panels have one of their own; see UIPanel::Once.
class TapGuard {
 public:
  // False, and nothing happens, while earlier work runs. A task runs until it is over, however it ends.
  template <class Work>
  bool Run(Work work) {
    if (IsBusy()) return false;
    auto hold = std::make_shared<char>();
    busy_ = hold;
    if constexpr (std::is_void_v<std::invoke_result_t<Work>>) {
      work();
    } else {
      During(work(), std::move(hold)).Forget();
    }
    return true;
  }
  bool IsBusy() const { return !busy_.expired(); }

 private:
  template <class T>
  static engine::Task<> During(engine::Task<T> task, std::shared_ptr<char> hold) {
    co_await task;
  }

  std::weak_ptr<char> busy_;
};

}  // namespace UIFramework
