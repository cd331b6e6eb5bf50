/*
 * Runs two timed offers by one set of rules; what differs between them stands in two constant
 * descriptions. An offer begins when the player's label suits, its flag in the shop record is
 * still set and it has no timer yet. It then lives as long as its timer, and ends through one
 * method, whether it was bought or ran out. The flag and the timer together are the state, so both
 * must be changed together. Init has to settle timers from an earlier session before it looks for
 * a new offer.
 */
#include "game/meta/shop/UserLablePushPackManager.h"

#include <algorithm>

#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/ui/framework/OpenScreen.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerShopData;
using DataModule::UserLable;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::IAPPlacement;
using StrConstants::PanelPaths;
using StrConstants::TimerKeys;
using TimeModule::TimeManager;

// All that distinguishes one offer from the other. The methods take it by reference, and callbacks
// keep that reference, so an Offer must live as long as the game, as the two constants do.
struct UserLablePushPackManager::Offer {
  UserLable label;
  // Not offered yet, or running.
  bool PlayerShopData::*isLeft;
  std::string_view timer, product, oldPanel, newPanel, changed;

  // Worked out at each call, so the path always follows the art that is chosen at that moment.
  std::string Panel() const { return StrConstants::PathInArt(oldPanel, newPanel); }
  UIFramework::PanelArgs Args(std::string_view placement) const {
    const DataModule::GlobalIAPInfo* row = DataManager::GlobalInfo->iapInfoList.Find(product);
    return {row, placement};
  }
};

// The values stand in the order of Offer's fields. The timer's key and the flag are what connects
// an offer with the player's saved state.
const UserLablePushPackManager::Offer UserLablePushPackManager::kSpecial{UserLable::AdUser,
                                                                         &PlayerShopData::hasSpecialOffer,
                                                                         TimerKeys::SpecialOffer,
                                                                         StrConstants::IApId::SpecialOffer,
                                                                         PanelPaths::SpecialOfferGiftPackPanel,
                                                                         PanelPaths::NewSpecialOfferGiftPackPanel,
                                                                         Events::RefreshSpecialOfferBtnActive};
const UserLablePushPackManager::Offer UserLablePushPackManager::kElite{UserLable::PaidUser,
                                                                       &PlayerShopData::hasElitePack,
                                                                       TimerKeys::ElitePack,
                                                                       StrConstants::IApId::ElitePack,
                                                                       PanelPaths::ElitePackGiftPackPanel,
                                                                       PanelPaths::NewElitePackGiftPackPanel,
                                                                       Events::RefreshElitePackBtnActive};

// Used both to create a timer and to judge whether it has run out. The two must agree, or an offer
// would end at another time than its timer says.
static constexpr double kHours = 24;

// The player's data must be loaded before the first call, as nothing is checked here.
static PlayerShopData& Shop() {
  return *DataManager::newUserData->playerShopData;
}

engine::Task<> UserLablePushPackManager::Init() {
  // A time that ran out while the game was closed ends the offer before another one could begin.
  for (const Offer* offer : {&kSpecial, &kElite}) Watch(*offer);
  EventManager& events = EventManager::Instance();
  // The purchase callback of the shop raises these two events, and a bought offer is closed just
  // like one that ran out.
  events.StartListening(Events::BuySpecialOffer, this, [this] { End(kSpecial); });
  events.StartListening(Events::BuyElitePack, this, [this] { End(kElite); });
  // The event's own argument arrives as the placement, which is why CheckShowSpecialOfferPanel
  // must cope with text that is no placement.
  events.StartListening(Events::ArenaUnLockAnimationEnd, this, &UserLablePushPackManager::CheckShowSpecialOfferPanel);
  events.StartListening(Events::CheatCheckUnLocakArenaAbout, this, [this] { ShowUserLabelGiftPackPanel(true, {}); });
  // This callback is kept by another manager. It holds an engine::Ref and tests it, so that it
  // does nothing once this manager is gone.
  UserLableManager::Instance().onPaidOrWatched = [manager = engine::Ref<UserLablePushPackManager>(this)] {
    if (manager) manager->CheckShowSpecialOfferPanel({});
  };
  // Comes last, when expired offers have been ended and the listeners stand ready for what a new
  // one sets off.
  CheckShowSpecialOfferPanel(IAPPlacement::LoginAutoPopup);
  co_return;
}

bool UserLablePushPackManager::IsPlacementValue(std::string_view value) {
  constexpr std::string_view kAll[] = {
      IAPPlacement::MainMenu,     IAPPlacement::Shop,           IAPPlacement::Territory,
      IAPPlacement::WeeklyClash,  IAPPlacement::LoginAutoPopup, IAPPlacement::EndBattleAutoPopup,
      IAPPlacement::WinAutoPopup, IAPPlacement::LoseAutoPopup,  IAPPlacement::TimingPush};
  return std::ranges::find(kAll, value) != std::end(kAll);
}

void UserLablePushPackManager::CheckShowSpecialOfferPanel(const engine::EventArgument& placement) {
  // Without an argument the placement is the main menu, with an unknown one the popup after a win;
  // a text from the list above is taken as it is.
  std::string_view known = placement.Empty() ? IAPPlacement::MainMenu : IAPPlacement::WinAutoPopup;
  if (IsPlacementValue(placement.Text())) known = placement.Text();
  ShowUserLabelGiftPackPanel(false, known);
}

void UserLablePushPackManager::ShowUserLabelGiftPackPanel(bool isCheat, std::string_view placement) {
  // The special offer goes first, and the elite pack is tried only if that did not begin, so one
  // call starts one offer at most. A special offer that is already running also answers false and
  // does not hold the elite pack back.
  if (UserLableManager::UserLableIsOpen() && !TryBegin(kSpecial, isCheat, placement)) {
    TryBegin(kElite, isCheat, placement);
  }
}

bool UserLablePushPackManager::TryBegin(const Offer& offer, bool isCheat, std::string_view placement) {
  constexpr int kPriority = 50;
  TimeManager& time = TimeManager::Instance();
  // A timer of any state blocks a new start. Without that test each further call would start the
  // day afresh while the flag is still set.
  if (!UserLableManager::Instance().Has(offer.label) || !(Shop().*offer.isLeft) || time.GetTimer(offer.timer)) {
    return false;
  }
  time.CreateTimer(offer.timer, engine::TimeSpan::Hours(kHours), true);
  // Needs the timer that was just created, so it cannot move above that line.
  Watch(offer);
  if (!isCheat) {
    GiftPackageManager::Instance().AddGiftPackage(offer.Panel(), kPriority,
                                                  GiftPackageManager::Panel(offer.Panel(), offer.Args(placement)));
  }
  // Raised for a developer's start as well: the button must appear even where no popup is queued.
  EventManager::Instance().TriggerEvent(offer.changed);
  return true;
}

// Ends an offer whose time is over, or else waits for its timer. The callback comes back here
// instead of calling End, so the time is measured once more, and if it should not be over yet, the
// wait simply begins again.
void UserLablePushPackManager::Watch(const Offer& offer) {
  TimeManager& time = TimeManager::Instance();
  if (time.HasRunOut(offer.timer, engine::TimeSpan::Hours(kHours))) return End(offer);
  time.RegisterOnCutdownTimerEnd(offer.timer, this, [this, &offer] { Watch(offer); });
}

void UserLablePushPackManager::End(const Offer& offer) {
  // Nothing in this class sets the flag again, so an offer that has ended cannot begin a second
  // time.
  Shop().*offer.isLeft = false;
  // The callback and the stored time both go, so that no late call from the timer reaches an offer
  // that has ended.
  TimeManager::Instance().RemoveTimerEvent(offer.timer);
  TimeManager::Instance().RemoveTimeInfo(offer.timer);
  PlayerShopData::Save();
  // Last of all, so that a listener that asks HasSpecialOffer or HasElitePack gets the new answer.
  EventManager::Instance().TriggerEvent(offer.changed);
}

bool UserLablePushPackManager::IsLive(const Offer& offer) {
  const auto timer = TimeManager::Instance().GetTimer(offer.timer);
  // The flag alone is not enough, since it is also set before the offer has begun. Not begun: flag
  // set, no timer, so false. Running: both, so true. Ended: flag cleared, so false.
  return Shop().*offer.isLeft && timer && !timer->IsCompleted();
}
bool UserLablePushPackManager::HasSpecialOffer() const {
  return IsLive(kSpecial);
}
bool UserLablePushPackManager::HasElitePack() const {
  return IsLive(kElite);
}

static std::string TimeLeft(std::string_view key) {
  constexpr int kStyle = 5;
  const auto timer = TimeManager::Instance().GetTimer(key);
  // Goes by the timer alone; without one the text is empty.
  return timer ? timer->GetFormattedRemainingTime(kStyle) : std::string();
}
std::string UserLablePushPackManager::GetSpecialOfferCutDown() const {
  return TimeLeft(kSpecial.timer);
}
std::string UserLablePushPackManager::GetElitePackCutDown() const {
  return TimeLeft(kElite.timer);
}

// Opens the screen at once, unlike TryBegin, which puts the panel into the queue of popups.
// Whether the offer is on sale is for the caller to ask.
void UserLablePushPackManager::ShowSpecialOfferPanel(std::string_view placement) {
  UIModule::OpenScreen(kSpecial.Panel(), kSpecial.Args(placement));
}
void UserLablePushPackManager::ShowElitePackPanel(std::string_view placement) {
  UIModule::OpenScreen(kElite.Panel(), kElite.Args(placement));
}

}  // namespace GameModule
