#pragma once

#include <string_view>

#include "game/core/startup/Singleton.h"

namespace Wayfinch {

// Runs the tutorials' steps.
class TutorialManager : public Singleton<TutorialManager> {
 public:
  // The steps are read.
  bool InitSteerInfoEnd = false;
};

}  // namespace Wayfinch
