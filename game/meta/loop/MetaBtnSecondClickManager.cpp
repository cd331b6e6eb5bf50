/*
 * Turns a tap on the tab already shown into the number of the next place in that tab's page. Init
 * listens for the tap, which MetaGameManager reports, and for the pages' own reports, which
 * overwrite the same counters. OnSecondClick moves the tab's counter on and sends it out; battle
 * and main tower have no counter and get a plain 0 after a short wait.
 */
#include "game/meta/loop/MetaBtnSecondClickManager.h"

#include "engine/task/Waits.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerAdData.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/shop/ShopManager.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::MetaIds;

engine::Task<> MetaBtnSecondClickManager::Init() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::MetaPanelOnSecondClick, this, &MetaBtnSecondClickManager::OnSecondClick);
  // Each lambda keeps a pointer to its member, so the place that a page reports is the one from
  // which the next tap counts on.
  for (const auto& [event, step] : {std::pair(Events::UpdateShopOnSecondClickStep, &ShopStep),
                                    std::pair(Events::UpdateCardOnSecondClickStep, &CardStep),
                                    std::pair(Events::UpdateAllianceOnSecondClickStep, &AllianceStep)}) {
    events.StartListening(event, this, [step](const engine::EventArgument& place) {
      *step = place.Get<int>(ToolModule::StringTool::ToInt(place.Text()));
    });
  }
  co_return;
}

engine::Task<> MetaBtnSecondClickManager::OnSecondClick(std::string metaId) {
  constexpr double kDelay = 0.1;
  EventManager& events = EventManager::Instance();
  if (metaId == MetaIds::Shop) {
    NextInShop();
    events.TriggerEvent(Events::ShopOnSecondClick, ShopStep);
  } else if (metaId == MetaIds::Card) {
    NextInCards();
    events.TriggerEvent(Events::CardOnSecondClick, CardStep);
  } else if (metaId == MetaIds::Ranks) {
    AllianceStep = AllianceStep == 1 ? 0 : AllianceStep + 1;
    events.TriggerEvent(Events::AllianceOnSecondClick, AllianceStep);
  } else if (metaId == MetaIds::Battle || metaId == MetaIds::MainTower) {
    co_await engine::Seconds(kDelay);
    events.TriggerEvent(metaId == MetaIds::Battle ? Events::MainOnSecondClick : Events::CityOnSecondClick, 0);
  }
}

// Coins for an advert are the second place, wood for one the third, an arena's pack the fourth: those that are not on
// offer are passed over.
void MetaBtnSecondClickManager::NextInShop() {
  const DataModule::PlayerAdData& adverts = *DataModule::DataManager::newUserData->playerAdData;
  const bool coins = adverts.WatchCoinAdCount > 0, wood = adverts.WatchWoodAdCount > 0;
  ++ShopStep;
  // The order matters, since a place passed over leads straight into the test of the next. From 1,
  // without coins but with wood, the counter goes to 2 and then 3; without both it reaches 4, and
  // without the arena's pack it begins again at 0.
  if (ShopStep == 2 && !coins) ++ShopStep;
  if (ShopStep == 3 && !wood) ++ShopStep;
  if (ShopStep > 4 || (ShopStep == 4 && !ShopManager::Instance().IsShowShopArenaPack())) ShopStep = 0;
}

void MetaBtnSecondClickManager::NextInCards() {
  const auto lottery = TimeModule::TimeManager::Instance().GetTimer(StrConstants::TimerKeys::ShopLotteryTimer);
  const bool waits = lottery && !lottery->IsCompleted();
  ++CardStep;
  // The last place is 0 while artifacts are locked, 1 while the lottery's timer runs, else 2. With
  // the timer running, a tap at 1 counts to 2, which is too far, and returns to 0.
  const int last = !ArenaProgressManager::Instance().ArtifactsIsUnLock() ? 0 : waits ? 1 : 2;
  if (CardStep > last) CardStep = 0;
}

}  // namespace GameModule
