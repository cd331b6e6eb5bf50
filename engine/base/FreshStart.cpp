/*
 * Keeps registered functions in a function-local list, ready whichever static object registers
 * first, and runs them in order.
 */
#include "engine/base/FreshStart.h"

#include <vector>

namespace engine {

static std::vector<std::function<void()>>& All() {
  static std::vector<std::function<void()>> all;
  return all;
}

FreshStart::FreshStart(std::function<void()> forget) {
  All().push_back(std::move(forget));
}

void FreshStart::ForgetAll() {
  for (const auto& forget : All()) forget();
}

}  // namespace engine
