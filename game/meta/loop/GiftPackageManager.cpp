/*
 * Shows queued panels one after another. Additions are sorted into giftQueue_; TryShowNextGift
 * takes the front one, runs its showTask and waits until it has closed, and GiftDisplayComplete
 * then starts the next. isShowingGift admits one run at a time. shown_ serves as a ticket: a
 * waiting run remembers its number and gives up once the number has moved on.
 */
#include "game/meta/loop/GiftPackageManager.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using UIFramework::UIManager;

void GiftPackageManager::Init() {
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(StrConstants::Events::StartGame, this, &GiftPackageManager::ThrowAway);
  events.StartListening(StrConstants::Events::GameEnd, this, &GiftPackageManager::ThrowAway);
}

void GiftPackageManager::Begin() {
  initComplete = true;
  Play();
}

void GiftPackageManager::Rest() {
  isResting_ = true;
}
void GiftPackageManager::LobbyIsBack() {
  isResting_ = false;
}

// Only what still waits is dropped. A panel already showing keeps its run, and isShowingGift stays
// set until that ends.
void GiftPackageManager::ThrowAway() {
  CleanQueue();
  Wayfinch::TutorialManager::Instance().CleanAllTutorial();
}

void GiftPackageManager::AddGiftPackageNotPlay(std::string panelName, int priority, ShowTask showTask) {
  // Finds the first entry that isn't lower: with 1, 3, 3 in the queue, a new 3 goes to index 1,
  // ahead of its equals.
  const auto place = std::lower_bound(giftQueue_.begin(), giftQueue_.end(), priority,
                                      [](const Gift& gift, int wanted) { return gift.priority < wanted; });
  giftQueue_.insert(place, {std::move(panelName), priority, std::move(showTask)});
}
void GiftPackageManager::AddGiftPackage(std::string panelName, int priority, ShowTask showTask) {
  AddGiftPackageNotPlay(std::move(panelName), priority, std::move(showTask));
  PlaySoon().Forget();
}

// An offer may come with a purchase whose reward opens later in the same frame.
engine::Task<> GiftPackageManager::PlaySoon() {
  co_await engine::NextFrame();
  Play();
}

void GiftPackageManager::GiftDisplayComplete() {
  if (!initComplete) return;
  // Makes the run that still waits for this panel see a foreign number and end, so it can't
  // complete the same panel twice.
  ++shown_;
  isShowingGift = false;
  Play();
}

engine::Task<> GiftPackageManager::TryShowNextGift() {
  if (!initComplete || isResting_ || isShowingGift || giftQueue_.empty()) co_return;
  isShowingGift = true;
  const int shown = ++shown_;
  // Offers also come while the player looks at something else, such as the purchase that brought them. What has been
  // won is often shown in several panels, with a little time between them. Nor would a lesson go on below an offer.
  constexpr double kBetweenPanels = 0.5;
  const auto isFree = [] {
    const auto& tutorials = Wayfinch::TutorialManager::Instance();
    return tutorials.blockTutorialTriggerKeys.empty() && !tutorials.tutorialing;
  };
  if (!isFree()) {
    double busy = engine::Clock::GameTime();
    co_await engine::Until([&] {
      // Each busy frame restarts the half second: if the last one was at 10.3, the panel opens at
      // 10.8 at the earliest.
      if (!isFree()) busy = engine::Clock::GameTime();
      return shown != shown_ || engine::Clock::GameTime() - busy >= kBetweenPanels;
    });
    // isShowingGift is left alone here, because it now belongs to whoever raised the number.
    if (shown != shown_) co_return;
    // The queue may have been emptied during the wait. This run still holds the flag and has to
    // give it back.
    if (isResting_ || giftQueue_.empty()) {
      isShowingGift = false;
      co_return;
    }
  }
  // Taken out before the next suspension, since the queue can change while the panel is showing.
  const Gift gift = std::move(giftQueue_.front());
  giftQueue_.erase(giftQueue_.begin());
  bool failed = false;
  try {
    const MaskManager::Hold mask(StrConstants::MaskPanelKeys::GiftPackage);
    if (gift.showTask) co_await gift.showTask();
  } catch (const engine::Cancelled&) {
    failed = true;
  } catch (...) {
    engine::Log::Exception(engine::Log::CurrentException(), "a panel that opens by itself: " + gift.panelName);
    failed = true;
  }
  // Moves on to the next gift, so one panel that fails doesn't block the queue.
  if (failed && shown == shown_) co_return GiftDisplayComplete();
  // What it brought may be shown after it.
  co_await engine::NextFrame();
  co_await engine::Until([&] {
    return shown != shown_ ||
           (!UIManager::IsShowing(gift.panelName) && !RewardManager::Instance().IsAnyRewardPanelShowing());
  });
  if (shown == shown_) GiftDisplayComplete();
}

// When the panel can't be shown the task simply ends; TryShowNextGift then finds nothing showing
// and moves on.
static engine::Task<> ShowPanel(std::string panelPath, UIFramework::PanelArgs args) {
  if (UIManager::CanShow(panelPath)) co_await UIManager::Instance().ShowPanel(panelPath, args);
}
GiftPackageManager::ShowTask GiftPackageManager::Panel(std::string panelPath, UIFramework::PanelArgs args) {
  // Captures copies, because the task runs long after the arguments are gone.
  return [=] { return ShowPanel(panelPath, args); };
}

}  // namespace GameModule
