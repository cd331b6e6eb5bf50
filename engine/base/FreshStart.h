#pragma once

#include <functional>
#include <tuple>

namespace engine {

// Static values that begin anew with the program. A test that ends the program and starts it again in the same process
// has them set back, so that nothing of the run before is left. It stands beside them, in their .cpp:
//
//   const engine::FreshStart first(CoreGameManager::Gaming, CoreGameManager::NowPlayEdArenaID);
class FreshStart {
 public:
  template <class... T>
  explicit FreshStart(T&... values)
      : FreshStart(std::function([&values..., first = std::tuple<T...>(values...)] { std::tie(values...) = first; })) {}
  explicit FreshStart(std::function<void()> forget);
  FreshStart(const FreshStart&) = delete;

  // Nothing of the game may run.
  static void ForgetAll();
};

}  // namespace engine
