/*
 * Runs tutorials as chains of steps. Registered conditions wait until TutorialCheck finds one that
 * holds; it starts that step, Open shows it on the overlay, a tap or the drag's end event closes
 * it, and EndTutorial marks it complete and goes on to the next step or looks for another
 * tutorial. Two members tie this together: tutorialing keeps a second tutorial from starting, and
 * run_ changes with each run or break, so that code coming back from a wait notices that it is out
 * of date. Init has to fill the steps first.
 */
#include "game/meta/loop/TutorialManager.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "engine/ui/Layouts.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/DragCamera.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/framework/HeldTutorials.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace Wayfinch {

using DataModule::DataManager;
using DataModule::TutorialActionType;
using EventModule::EventManager;
using StrConstants::TutorialEvents;
using StrConstants::TutorialIds;
using UIFramework::UIManager;

static void Raise(std::string_view event, const engine::EventArgument& argument = {}) {
  EventManager::Instance().TriggerEvent(event, argument);
}

// It outlives the scene, not the program.
static const engine::FreshStart first([] {
  TutorialManager& tutorials = TutorialManager::Instance();
  tutorials.blockTutorialTriggerKeys.clear();
  tutorials.completeSteps.clear();
  tutorials.tutorialChecks.clear();
  tutorials.tutorialing = false;
});

TutorialManager::TutorialManager() : blockTutorialTriggerKeys(UIFramework::HeldTutorials::Keys()) {
  UIFramework::HeldTutorials::OnLetGo().Add(this, &TutorialManager::CheckSoon);
}

engine::Task<> TutorialManager::Init() {
  // Makes whatever still waits from before out of date: it compares its own number with run_ and
  // stops, instead of touching the steps that are cleared below.
  ++run_;
  tutorialing = isOpen_ = InitSteerInfoEnd = checksSoon_ = false;
  CleanAllTutorial();
  CurrentTutorialId.clear();
  dragEnd_.clear();
  completeSteps.clear();
  steps_.clear();
  for (const auto& step : DataManager::newUserData->playerGuideData->UserTutorialDataList) {
    if (step.IsComplete) completeSteps.insert(step.Id);
  }
  for (const auto& info : DataManager::GlobalInfo->globalTutorialInfos) {
    steps_.TryAdd(info.id, TutorialSetupInfo(info));
  }
  const std::string path = StrConstants::PanelPaths::TutorialPanel;
  // Where the overlay may not be shown, panel_ is not fetched here. A step opened without an
  // overlay throws in Open, and Run then breaks the tutorial off.
  if (UIManager::CanShow(path)) panel_ = co_await UIManager::Instance().GetPanel(path);

  EventManager& events = EventManager::Instance();
  events.StartListening(TutorialEvents::OnTutorialBtnClick, this, &TutorialManager::OnTutorialBtnClick);
  events.StartListening(StrConstants::Events::MetaPanelChanged, this, &TutorialManager::TutorialCheck);

  // Of the forms that the chests' tutorial has had, one is enough.
  if (IsStepComplete(TutorialIds::YinDaoStep16)) {
    // Marks the steps of the three other groups as done, so that they don't begin. In the B test
    // 15 is present, and 12001 to 12005, 13001 to 13005 and 14001 to 14005 are completed;
    // otherwise 14 is left out and 15 is completed.
    const int present = SDKModule::ABTestManager::Instance().ChestImprove01IsBTest() ? 15 : 14;
    for (int group = 12; group <= 15; ++group) {
      for (int id = group * 1000 + 1; group != present && id <= group * 1000 + 5; ++id) {
        if (!IsStepComplete(std::to_string(id))) SetComplete(std::to_string(id));
      }
    }
  }
  // Until here CheckSoon and TutorialCheck return without doing anything, so conditions registered
  // during Init are first asked now.
  InitSteerInfoEnd = true;
  CheckSoon();
}

BaseTutorialPanel* TutorialManager::Panel() const {
  return dynamic_cast<BaseTutorialPanel*>(panel_.Get());
}

// --- What the player has done

void TutorialManager::SetComplete(const std::string& tutorialId) {
  completeSteps.insert(tutorialId);
  Remember(tutorialId, true);
}
void TutorialManager::SetUnComplete(const std::string& tutorialId) {
  completeSteps.erase(tutorialId);
  Remember(tutorialId, false);
}

// Follows NextId to the end and asks only about the last step. For a chain of 1, 2 and 3 the
// answer is that of 3, whatever is stored for 1 and 2.
bool TutorialManager::IsChainComplete(std::string tutorialId) const {
  for (const TutorialSetupInfo* step = steps_.Find(tutorialId); step && !step->NextId().empty();
       step = steps_.Find(tutorialId)) {
    tutorialId = step->NextId();
  }
  return IsStepComplete(tutorialId);
}

// Keeps the stored record in line with completeSteps and saves only when something has changed.
// Before the data is loaded the change stays in memory.
void TutorialManager::Remember(const std::string& tutorialId, bool complete) {
  if (!DataManager::newUserData || !DataManager::GlobalInfo) return;
  auto& stored = DataManager::newUserData->playerGuideData->UserTutorialDataList;
  const auto found =
      std::find_if(stored.begin(), stored.end(), [&](const auto& step) { return step.Id == tutorialId; });
  if (found != stored.end()) {
    if (std::exchange(found->IsComplete, complete) == complete) return;
  } else {
    // A step without an entry already counts as not complete, so there is nothing to write for
    // that; ids that the configuration doesn't know are not stored either.
    if (!complete || !DataManager::GlobalInfo->globalTutorialInfos.Find(tutorialId)) return;
    stored.emplace_back(tutorialId, true);
  }
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerGuideData>();
}

// --- When a tutorial begins

void TutorialManager::RegisterTutorialCheck(const std::string& tutorialId, std::function<bool()> canTutorial) {
  // The tutorial that is running may not put itself in line again, or it would begin anew after
  // its end.
  if (tutorialing && tutorialId == CurrentTutorialId) return;
  tutorialChecks.TryAdd(tutorialId, std::move(canTutorial));
  CheckSoon();
}

void TutorialManager::RemoveOneBlockTutorialTriggerKey(const std::string& key) {
  blockTutorialTriggerKeys.erase(key);
  CheckSoon();
}

// Not within the call that asks for it, which may be the end of a panel or of the whole scene.
void TutorialManager::CheckSoon() {
  // The exchange stands last, so the flag is set only when a check is really started. Further
  // calls in the same frame find it set and add no second one.
  if (InitSteerInfoEnd && !tutorialChecks.empty() && !std::exchange(checksSoon_, true)) CheckInNextFrame().Forget();
}
engine::Task<> TutorialManager::CheckInNextFrame() {
  co_await engine::NextFrame();
  // Reset before the check, so that a condition registered during it can ask for another check in
  // the next frame.
  checksSoon_ = false;
  TutorialCheck();
}

// Starts at most one tutorial: the first, in the order of tutorialChecks, whose condition holds
// and whose screens exist. Nothing is asked while one runs, before Init is through, or while any
// key blocks.
void TutorialManager::TutorialCheck() {
  if (tutorialing || !InitSteerInfoEnd || !blockTutorialTriggerKeys.empty()) return;
  std::string id;
  // A condition may register more of them.
  const auto checks = tutorialChecks;
  for (const auto& [first, canTutorial] : checks) {
    if (!canTutorial() || !HasScreens(first)) continue;
    id = first;
    break;
  }
  if (id.empty()) return;
  // Taken out before it starts, so that later checks don't begin it a second time.
  tutorialChecks.Remove(id);
  Raise(TutorialEvents::OnTutorialPanelChangeState, true);
  StartTutorial(id);
  if (id != TutorialIds::YinDaoStep1) return;
  // With the very first step, 1001 to 1008 are marked as not done, so that this chain is counted
  // from its beginning.
  for (int step = 1001; step <= 1008; ++step) SetUnComplete(std::to_string(step));
}

// Tells whether a reference can be found at all. One without a slash is a name to ask for, not a
// path, and passes.
static bool HasScreen(const std::string& reference) {
  const std::size_t slash = reference.find('/');
  if (slash == reference.npos) return true;
  if (!engine::Layouts::Has(reference.substr(0, slash))) return false;
  // A page of the lobby may be one that only says what will be there.
  constexpr std::string_view kPages = "/Viewport/Content/";
  const std::size_t page = reference.find(kPages);
  if (page == reference.npos || reference.find("MetaSwitchPanel") == reference.npos) return true;
  // Looks for the page and one part below it. For MetaSwitchPanel/Viewport/Content/Shop/List/Item
  // the path tested is MetaSwitchPanel/Viewport/Content/Shop/List; the item itself may still be
  // missing. A reference to the page alone passes.
  const std::size_t part = reference.find('/', page + kPages.size());
  return part == reference.npos ||
         UIManager::Instance().FindRectTrans(reference.substr(0, reference.find('/', part + 1)));
}

// Goes through the whole chain before it begins, so that it doesn't get stuck at a later step. The
// set of seen ids ends a chain that leads back into itself, and an unknown step ends the walk
// without an objection.
bool TutorialManager::HasScreens(const std::string& id) const {
  std::set<std::string> seen;
  std::string next = id;
  for (const TutorialSetupInfo* step; !next.empty() && seen.insert(next).second; next = step->NextId()) {
    step = steps_.Find(next);
    if (!step) return true;
    if (!std::ranges::all_of(step->MaskPoints, HasScreen)) return false;
  }
  return true;
}

// --- A step

engine::Task<> TutorialManager::Run(std::string id) {
  const int run = ++run_;
  tutorialing = true;
  CurrentTutorialId = id;
  bool failed = false;
  try {
    co_await Open(id);
  } catch (const engine::Cancelled&) {
    // A cancelled task is not a failed step, so it must not reach the branch that breaks the
    // tutorial off.
    throw;
  } catch (...) {
    engine::Log::Exception(engine::Log::CurrentException(), "step " + id + " of a tutorial");
    failed = true;
  }
  // If another run has begun meanwhile, the failure belongs to the past and must not break off the
  // new one.
  if (!failed || run != run_) co_return;
  BreakOff();
  // There may be others that can begin.
  CheckSoon();
}

// Prepares a step, then shows it. Each wait is followed by a look at run_, because step points
// into steps_, which Init clears. Targets are gathered before the start event is raised, and the
// overlay opens last.
engine::Task<> TutorialManager::Open(std::string id) {
  const int run = run_;
  Raise(TutorialEvents::OnTutorialStart, id);
  TutorialSetupInfo* step = steps_.Find(id);
  if (!step) throw std::runtime_error("there is no such step");
  const Targets shown = co_await GetTargetRectList(step->MaskPoints);
  // Started anew meanwhile, the game has other steps.
  if (run != run_) co_return;
  const Targets slide = co_await GetTargetRectList(step->SlideAnimPoints);
  if (run != run_) co_return;
  TutorialPoints all = shown.points;
  all.insert(all.end(), slide.points.begin(), slide.points.end());
  co_await FocusCamera(all);
  if (run != run_) co_return;

  // A step that can't point at what it means goes on with any tap.
  if (step->IsNeedMaskPoint() && !shown.all) step->MaskType = 2;
  if ((step->TutorialActionType == TutorialActionType::Click && !shown.all) ||
      (step->TutorialActionType == TutorialActionType::Drag && !slide.all)) {
    step->TutorialActionType = TutorialActionType::TapAnywhere;
  }
  TriggerConfiguredEvent(step->StartTriggerEvent);
  // The start event's listeners run within the call above and may have broken this step off.
  if (run != run_) co_return;
  if (step->TutorialActionType == TutorialActionType::Drag) {
    // The name is kept because StopDrag needs it to take the listener away again.
    dragEnd_ = step->EndTriggerEvent;
    EventManager::Instance().StartListening(dragEnd_, this, &TutorialManager::OnDragTutorialEnd);
  }
  BaseTutorialPanel* panel = Panel();
  if (!panel) throw std::runtime_error("there is no overlay");
  isOpen_ = true;
  panel->Base_Open({shown.points, slide.points, step->TutorialActionType, step->MaskType, step->TutorialContent(),
                    step->TutorialTextPos});
}

// Collects points until the first reference that can't be found. Of three, with the second
// missing, the points of the first are returned and all is false. An empty list gives false as
// well.
engine::Task<TutorialManager::Targets> TutorialManager::GetTargetRectList(std::vector<std::string> references) {
  Targets targets;
  targets.all = !references.empty();
  for (std::size_t i = 0; targets.all && i < references.size(); ++i) {
    targets.all = co_await Add(references[i], &targets.points);
  }
  co_return targets;
}

// The points outlive the wait: they belong to the task that waits for this one.
engine::Task<bool> TutorialManager::Add(std::string reference, TutorialPoints* points) {
  if (reference.find('/') != reference.npos) {
    // Its panel may still be opening.
    constexpr int kMaxFindCount = 60;
    const auto point = std::make_shared<TutorialPointRectTransInfo>(reference);
    // Tries once a frame, at most 60 times, and ends early when the area is there. A target that
    // doesn't appear holds the step up for about a second at 60 frames a second.
    for (int i = 0; i < kMaxFindCount && !point->Area(); ++i) co_await engine::NextFrame();
    if (!point->Area()) co_return false;
    points->push_back(point);
    co_return true;
  }
  const std::any answer = TutorialSetupInfo::Ask(reference, false);
  if (const auto* point = std::any_cast<TutorialPoint>(&answer)) {
    points->push_back(*point);
  } else if (const auto* several = std::any_cast<TutorialPoints>(&answer)) {
    points->insert(points->end(), several->begin(), several->end());
  } else {
    engine::Log::Error("TargetRect IsError " + reference);
    co_return false;
  }
  co_return true;
}

// Moves to the first point that has a place in the world and ignores the others; points that have
// none, and scenes without a DragCamera, cause no wait.
engine::Task<> TutorialManager::FocusCamera(TutorialPoints points) {
  auto* camera = GameModule::CameraManager::Instance().MainCamera();
  auto* mover = camera ? camera->Object().Get<GameModule::DragCamera>() : nullptr;
  if (!mover) co_return;
  for (const TutorialPoint& point : points) {
    const auto place = point->TryGetWorldFocusPoint();
    if (!place) continue;
    co_await mover->FocusOnWorldPointIfFarAsync(*place, 0.22f, 0.3f);
    break;
  }
}

// Splits a name with an argument in brackets: Open[3] raises Open with the text 3, and Open[]
// raises it with an empty text. Whatever doesn't fit this form, such as A[1]x, is raised unchanged
// as a name.
void TutorialManager::TriggerConfiguredEvent(const std::string& configuredEvent) {
  if (configuredEvent.empty()) return;
  const std::size_t open = configuredEvent.find_first_of("[]");
  if (open == configuredEvent.npos) return Raise(configuredEvent);
  const bool whole = open > 0 && configuredEvent[open] == '[' &&
                     configuredEvent.find_first_of("[]", open + 1) == configuredEvent.size() - 1 &&
                     configuredEvent.back() == ']';
  if (!whole) return Raise(configuredEvent);
  Raise(configuredEvent.substr(0, open), configuredEvent.substr(open + 1, configuredEvent.size() - open - 2));
}

// --- Its end

void TutorialManager::OnTutorialBtnClick() {
  const TutorialSetupInfo* step = steps_.Find(CurrentTutorialId);
  if (!isOpen_ || !step || step->TutorialActionType == TutorialActionType::Drag) return;
  // Cleared before the event, so that a second tap, or one caused by a listener, doesn't end the
  // step twice.
  isOpen_ = false;
  const int run = run_;
  TriggerConfiguredEvent(step->EndTriggerEvent);
  // A listener of the end event may have begun or broken off a run; then this step has no more to
  // end.
  if (run == run_) EndTutorial().Forget();
}

void TutorialManager::OnDragTutorialEnd() {
  StopDrag();
  if (std::exchange(isOpen_, false)) EndTutorial().Forget();
}
// The exchange empties dragEnd_ while the old name goes to StopListening, so a repeated call finds
// nothing to do.
void TutorialManager::StopDrag() {
  if (dragEnd_.empty()) return;
  EventManager::Instance().StopListening(std::exchange(dragEnd_, {}), this, &TutorialManager::OnDragTutorialEnd);
}

engine::Task<> TutorialManager::EndTutorial() {
  const int run = run_;
  // Copied before the event, as its listeners may change CurrentTutorialId while this step still
  // has to be marked.
  const std::string id = CurrentTutorialId;
  Raise(TutorialEvents::EndCurrentTutorial);
  SetComplete(id);
  const TutorialSetupInfo* step = steps_.Find(id);
  const std::string next = step ? step->NextId() : std::string();
  if (!next.empty()) {
    // tutorialing stays true between two steps, so no other tutorial can slip in during this
    // frame.
    co_await engine::NextFrame();
    if (run == run_) StartTutorial(next);
    co_return;
  }
  Raise(TutorialEvents::OnTutorialPanelChangeState, false);
  if (BaseTutorialPanel* panel = Panel()) panel->Base_Close();
  // The overlay is already told to close, but tutorialing is let go only afterwards; checks made
  // during these 0.2 seconds are turned away, and the one below makes up for them.
  co_await engine::Seconds(0.2);
  if (run != run_) co_return;
  tutorialing = false;
  TutorialCheck();
}

void TutorialManager::ForceResetRuntimeState() {
  blockTutorialTriggerKeys.clear();
  BreakOff();
}

// Ends whatever runs without marking its step as complete. The state is cleared before the events
// are raised, so their listeners already find no tutorial running. When none ran, the overlay and
// the listeners are left alone.
void TutorialManager::BreakOff() {
  ++run_;
  const bool ran = std::exchange(tutorialing, false);
  isOpen_ = false;
  StopDrag();
  CurrentTutorialId.clear();
  if (!ran) return;
  Raise(TutorialEvents::EndCurrentTutorial);
  Raise(TutorialEvents::OnTutorialPanelChangeState, false);
  if (BaseTutorialPanel* panel = Panel()) panel->Base_Close();
}

}  // namespace Wayfinch

// The ids lie below what is known of them.
bool StrConstants::TutorialIds::IsSkillTutorialComplete() {
  // Either of the two steps is enough.
  const auto& tutorials = Wayfinch::TutorialManager::Instance();
  return tutorials.IsStepComplete(YinDaoStep15) || tutorials.IsStepComplete(YinDaoStep15A);
}
