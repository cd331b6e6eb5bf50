#pragma once

#include <string_view>
#include <utility>

#include "engine/base/Log.h"

namespace ToolModule {

// One step of several that do not need each other: a failure is logged, and the caller goes on with the next.
template <class Work>
void Attempt(std::string_view what, Work&& work) {
  try {
    std::forward<Work>(work)();
  } catch (...) {
    engine::Log::Exception(engine::Log::CurrentException(), what);
  }
}

}  // namespace ToolModule
