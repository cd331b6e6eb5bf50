#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/startup/Singleton.h"
#include "game/meta/loop/TutorialPoints.h"
#include "game/meta/loop/TutorialSetupInfo.h"

namespace UIFramework {
class UIPanel;
}

namespace Wayfinch {

// What the overlay shows.
struct TutorialStep {
  TutorialPoints maskPoints, slideAnimPoints;
  DataModule::TutorialActionType actionType = DataModule::TutorialActionType::TapAnywhere;
  float maskType = 0;
  std::string text;
  float textPos = 0;
};

// The overlay. It raises OnTutorialBtnClick once for each step, when the player has done what the step asks for.
struct BaseTutorialPanel {
  virtual void Base_Open(TutorialStep step) = 0;
  // The last step is over.
  virtual void Base_Close() = 0;

 protected:
  ~BaseTutorialPanel() = default;
};

// Runs the tutorials: chains of steps, each of which points at something and waits for the player. Who wants one to
// begin registers its first step with a condition; it begins as soon as that holds and nothing stands in the way.
class TutorialManager : public Singleton<TutorialManager> {
 public:
  TutorialManager();

  // Reads the steps and what the player has done of them. At every start of the game.
  engine::Task<> Init() override;
  bool InitSteerInfoEnd = false;

  bool IsStepComplete(std::string_view tutorialId) const {
    return completeSteps.find(tutorialId) != completeSteps.end();
  }
  // Also the last of those that follow from it.
  bool IsChainComplete(std::string tutorialId) const;
  // By their ids; the player's record follows SetComplete and SetUnComplete.
  std::set<std::string, std::less<>> completeSteps;
  void SetComplete(const std::string& tutorialId);
  void SetUnComplete(const std::string& tutorialId);

  // From the beginning of a chain of steps to its end.
  bool tutorialing = false;
  // The step that runs, or ran last.
  std::string CurrentTutorialId;
  // A battle has ended: breaks it off. Its step has to be done again, and no key is held any more.
  void ForceResetRuntimeState();

  // The first condition of an id stays, and a step that runs already is not registered again.
  void RegisterTutorialCheck(const std::string& tutorialId, std::function<bool()> canTutorial);
  void CleanAllTutorial() { tutorialChecks.clear(); }
  // Begins the first of those whose condition holds, if nothing stands in the way.
  void TutorialCheck();
  engine::OrderedMap<std::string, std::function<bool()>> tutorialChecks;

  // While any key is held, no tutorial begins. A key is held once, however often it is added. Panels hold some.
  void AddOneBlockTutorialTriggerKey(const std::string& key) { blockTutorialTriggerKeys.insert(key); }
  void RemoveOneBlockTutorialTriggerKey(const std::string& key);
  std::set<std::string>& blockTutorialTriggerKeys;

  // The screens into which its steps lead are there. None begins by itself without them.
  bool HasScreens(const std::string& id) const;
  void StartTutorial(const std::string& id) { Run(id).Forget(); }
  // "SomeEvent" or "SomeEvent[text]".
  static void TriggerConfiguredEvent(const std::string& configuredEvent);

 private:
  // What one list of references leads to, and whether that is all of it.
  struct Targets {
    TutorialPoints points;
    bool all = false;
  };
  static engine::Task<Targets> GetTargetRectList(std::vector<std::string> references);
  static engine::Task<bool> Add(std::string reference, TutorialPoints* points);
  static engine::Task<> FocusCamera(TutorialPoints points);

  void CheckSoon();
  engine::Task<> CheckInNextFrame();
  engine::Task<> Run(std::string id);
  engine::Task<> Open(std::string id);
  engine::Task<> EndTutorial();
  void BreakOff();
  void OnTutorialBtnClick();
  void OnDragTutorialEnd();
  void StopDrag();
  void Remember(const std::string& tutorialId, bool complete);
  BaseTutorialPanel* Panel() const;

  engine::OrderedMap<std::string, TutorialSetupInfo> steps_;
  engine::Ref<UIFramework::UIPanel> panel_;
  // Rises with every step and every break, so that what waited for an older one ends.
  int run_ = 0;
  // The event that ends the drag which is waited for.
  std::string dragEnd_;
  bool isOpen_ = false, checksSoon_ = false;
};

}  // namespace Wayfinch
