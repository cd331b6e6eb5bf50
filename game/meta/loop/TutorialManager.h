#pragma once

#include <set>
#include <string>
#include <string_view>

#include "game/core/startup/Singleton.h"

namespace Wayfinch {

// Runs the tutorials' steps.
class TutorialManager : public Singleton<TutorialManager> {
 public:
  // The steps are read.
  bool InitSteerInfoEnd = false;

  bool IsStepComplete(std::string_view tutorialId) const {
    return completeSteps.find(tutorialId) != completeSteps.end();
  }
  // By their ids.
  std::set<std::string, std::less<>> completeSteps;
};

}  // namespace Wayfinch
