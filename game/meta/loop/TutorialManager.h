#pragma once

#include <functional>
#include <map>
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
  void SetComplete(const std::string& tutorialId) { completeSteps.insert(tutorialId); }
  // It is taken from the beginning.
  void SetUnComplete(const std::string& tutorialId) { completeSteps.erase(tutorialId); }

  // A tutorial runs.
  bool tutorialing = false;
  // Ends it.
  void ForceResetRuntimeState() { tutorialing = false; }

  // A tutorial may begin as soon as its condition holds. The first condition of an id stays. Nothing asks them yet.
  void RegisterTutorialCheck(const std::string& tutorialId, std::function<bool()> canTutorial) {
    tutorialChecks.emplace(tutorialId, std::move(canTutorial));
  }
  std::map<std::string, std::function<bool()>, std::less<>> tutorialChecks;

  // While any key is held, no tutorial begins. A key is held once, however often it is added.
  void AddOneBlockTutorialTriggerKey(const std::string& key) { blockTutorialTriggerKeys.insert(key); }
  void RemoveOneBlockTutorialTriggerKey(const std::string& key) { blockTutorialTriggerKeys.erase(key); }
  std::set<std::string> blockTutorialTriggerKeys;
};

}  // namespace Wayfinch
