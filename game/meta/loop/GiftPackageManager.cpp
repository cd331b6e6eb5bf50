#include "game/meta/loop/GiftPackageManager.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/TutorialManager.h"

namespace GameModule {

engine::Task<> GiftPackageManager::Init() {
  initComplete = true;
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(StrConstants::Events::StartGame, this, &GiftPackageManager::BattleBoundary);
  events.StartListening(StrConstants::Events::GameEnd, this, &GiftPackageManager::BattleBoundary);
  Play();
  co_return;
}

void GiftPackageManager::BattleBoundary() {
  CleanQueue();
  Wayfinch::TutorialManager::Instance().ForceResetRuntimeState();
}

void GiftPackageManager::AddGiftPackageNotPlay(std::string panelName, int priority, ShowTask showTask) {
  giftQueue_.emplace_hint(giftQueue_.lower_bound(priority), priority, Gift{std::move(panelName), std::move(showTask)});
}

void GiftPackageManager::AddGiftPackage(std::string panelName, int priority, ShowTask showTask) {
  AddGiftPackageNotPlay(std::move(panelName), priority, std::move(showTask));
  Play();
}

void GiftPackageManager::GiftDisplayComplete() {
  if (!initComplete) return;
  isShowingGift = false;
  Play();
}

engine::Task<> GiftPackageManager::ShowNextGift() {
  if (!initComplete || isShowingGift || giftQueue_.empty()) co_return;
  isShowingGift = true;
  const Gift gift = std::move(giftQueue_.begin()->second);
  giftQueue_.erase(giftQueue_.begin());
  bool failed = false;
  {
    const MaskManager::Hold mask(StrConstants::MaskPanelKeys::GiftPackage);
    try {
      if (gift.showTask) co_await gift.showTask();
    } catch (...) {
      engine::Log::Exception(engine::Log::CurrentException(), gift.panelName);
      failed = true;
    }
  }
  // Nobody will close what did not open.
  if (failed) GiftDisplayComplete();
}

}  // namespace GameModule
