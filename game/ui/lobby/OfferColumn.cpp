/*
 * Runs a strip of offer buttons from one fixed table, in which small functions tell whether an
 * offer is live, what it is called, how long it lasts and how it opens. OnCreated pairs the
 * table's entries with the buttons that the layout has. Refresh then asks which offers are live,
 * switches their buttons and decides whether the strip scrolls; it runs on Show, on a list of
 * global events and when the game has been initialised. ShowTimes writes the time or the name on
 * the visible buttons, after each Refresh and once a second.
 */
#include "game/ui/lobby/OfferColumn.h"

#include <algorithm>

#include "game/core/constants/Keys.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/meta/shop/UserLablePushPackManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/GiftBtn.h"

PANEL_CLASS(UIModule, OfferColumn);

namespace UIModule {

using DataModule::DataManager;
using StrConstants::IAPPlacement;
using StrConstants::TimerKeys;
using TimeModule::TimeManager;

namespace {

constexpr int kTimeStyle = 5;

const DataModule::PlayerShopData& Shop() {
  // Both pointers are followed as they are, so the player's data has to be loaded before an offer
  // asks for it.
  return *DataManager::newUserData->playerShopData;
}

// Empty when there is no such timer.
std::string TimeLeft(std::string_view timer) {
  const auto found = TimeManager::Instance().GetTimer(timer);
  return found ? found->GetFormattedRemainingTime(kTimeStyle) : std::string();
}

GameModule::MultistageNewcomerPackageManager& NewcomerPack() {
  return GameModule::MultistageNewcomerPackageManager::Instance();
}

// Empty while there is none.
std::string OpenChain() {
  // The switch is read before the manager is asked for anything. Of several open chains only the
  // first is offered, as there is one button for them.
  if (!GameModule::GiftChainManager::isOn) return {};
  const std::vector<std::string> open = GameModule::GiftChainManager::Instance().GetAllOpenGiftChain();
  return open.empty() ? std::string() : open.front();
}

std::string PushedPack(std::initializer_list<const char*> byType) {
  // A negative type would become a very large number here, so the one test below catches it too.
  // With three names, type 1 gives the second, and 3 or -1 gives an empty string.
  const auto type = static_cast<std::size_t>(Shop().timingPushGiftPackType);
  return type < byType.size() ? byType.begin()[type] : std::string();
}

}  // namespace

// An offer: its element, how it opens, and what differs from day to day.
struct OfferColumn::Offer {
  // The name of the button's object in the strip's content, which is also part of the event raised
  // on a click.
  std::string_view element;
  // These are plain function pointers, so the entries hold no state of their own and each call
  // asks the managers afresh.
  bool (*isLive)();
  std::string (*name)();
  // Empty while there is no end.
  std::string (*timeLeft)();
  void (*open)();
  // One that moves; empty where the layout's picture holds.
  std::string (*moving)() = [] { return std::string(); };
};

std::span<const OfferColumn::Offer> OfferColumn::Offers() {
  using GameModule::FundManager;
  using GameModule::GiftChainManager;
  using GameModule::GiftChainManager2;
  using GameModule::MysteriousStoreManager;
  using GameModule::UserLablePushPackManager;
  using GameModule::WeeklyCardActivityManager;
  // The table is static because buttons_ and the click handlers keep pointers and references to
  // its entries for as long as the strip lives.
  static const Offer all[] = {
      {.element = "BtnPushPack",
       .isLive = [] { return Shop().canTimingPushGiftPackage && !Shop().timingPushGiftPlayerBuyCdIng; },
       .name =
           [] {
             // The names stand in the order of the pack's type, as do the moving pictures further
             // down; a new type needs an entry in both.
             return PushedPack({"PushGiftPack_CardCustom", "PushGiftPack_PropCustom", "PushGiftPack_ResourcesLuxury"});
           },
       .timeLeft = [] { return TimeLeft(TimerKeys::GiftPackagePushCountdownKey); },
       .open =
           [] {
             // The type goes along as the first argument, so the panel is told which pack was
             // pushed at the time of the click, not at the last Refresh.
             OpenScreen(PathInArt(PanelPaths::TimingPushGiftPackPanel, PanelPaths::NewTimingPushGiftPackPanel),
                        {static_cast<int>(Shop().timingPushGiftPackType), IAPPlacement::MainMenu});
           },
       .moving =
           [] {
             return PushedPack({"CustomPack/KaPaiZiXuan/shenji_idle", "CustomPack/ShenQiZiXuan/4076",
                                "CustomPack/ZiYuanLiBao/shenji_idle"});
           }},
      {.element = "BtnSpecialOffer",
       .isLive = [] { return UserLablePushPackManager::Instance().HasSpecialOffer(); },
       .name = [] { return std::string("SpecialOffer_Title"); },
       .timeLeft = [] { return UserLablePushPackManager::Instance().GetSpecialOfferCutDown(); },
       .open = [] { UserLablePushPackManager::Instance().ShowSpecialOfferPanel(IAPPlacement::MainMenu); }},
      {.element = "BtnElitePack",
       .isLive = [] { return UserLablePushPackManager::Instance().HasElitePack(); },
       .name = [] { return std::string("ElitePack_Title"); },
       .timeLeft = [] { return UserLablePushPackManager::Instance().GetElitePackCutDown(); },
       .open = [] { UserLablePushPackManager::Instance().ShowElitePackPanel(IAPPlacement::MainMenu); }},
      {.element = "BtnMysteriousStore",
       .isLive = [] { return MysteriousStoreManager::Instance().WhetherUnlockedShop(); },
       .name = [] { return std::string("MysteriousStore"); },
       .timeLeft = [] { return MysteriousStoreManager::Instance().GetMysteriousStoreRefreshTime(); },
       .open = [] { OpenScreen(PathInArt(PanelPaths::MysteriousStorePanel, PanelPaths::NewMysteriousStorePanel)); }},
      {.element = "BtnGoldCardWeekly",
       .isLive = [] { return WeeklyCardActivityManager::Instance().ShouldShowEntryButton(); },
       .name = [] { return std::string("GoldCardWeeklySystem_Title"); },
       .timeLeft = [] { return WeeklyCardActivityManager::Instance().GetMonDayCutDownStr(); },
       .open = [] { WeeklyCardActivityManager::Instance().ShowWeeklyCardActivityPanel(IAPPlacement::MainMenu); },
       .moving =
           [] {
             const auto* hero = WeeklyCardActivityManager::Featured();
             // Without a featured hero the path is empty, and Refresh then leaves the layout's
             // picture in place.
             return hero ? "WeeklyCardActivity/" + std::string(hero->portrait) + "/GiftBtn/hd" : std::string();
           }},
      {.element = "BtnGiftChain",
       .isLive = [] { return !OpenChain().empty(); },
       .name = [] { return std::string("GiftChainPanel_Chain1Title"); },
       .timeLeft = [] { return GiftChainManager::Instance().GetTimeLeft(OpenChain()); },
       .open =
           [] {
             OpenScreen(PanelPaths::GiftChainPanel, {OpenChain(), IAPPlacement::MainMenu});
           }},
      {.element = "BtnGiftChain2",
       .isLive =
           [] { return GiftChainManager2::isOn && !GiftChainManager2::Instance().GetGiftChain2CutDownStr().empty(); },
       .name = [] { return std::string("GiftChainPanel_Chain1Title"); },
       .timeLeft = [] { return GiftChainManager2::Instance().GetGiftChain2CutDownStr(); },
       .open = [] { GiftChainManager2::Instance().ShowGiftChain2Panel(IAPPlacement::MainMenu); }},
      {.element = "BtnNewPack",
       .isLive = [] { return NewcomerPack().isShowMultistageNewBieGiftPack; },
       .name = [] { return std::string("MultistageNewcomerPackagePanel_Title"); },
       .timeLeft =
           [] {
             // It ends while it is seen.
             NewcomerPack().RefreshIsShowMultistageNewBieGiftPack();
             return NewcomerPack().GetTimeLeft();
           },
       .open = [] { NewcomerPack().ShowPanel(IAPPlacement::MainMenu); }},
      {.element = "BtnFund",
       .isLive = [] { return true; },
       .name = [] { return std::string("MainReadPaenl_FundName"); },
       .timeLeft = [] { return std::string(); },
       .open = [] { FundManager::Instance().ShowPassPanel151({}, IAPPlacement::MainMenu); }}};
  return all;
}

void OfferColumn::OnCreated() {
  // Below two offers.
  if (const engine::SceneObject* pass = Object().Find("SeasonPassEntranceBtn")) passPlace_ = pass->RectPosition();
  for (const Offer& offer : Offers()) {
    engine::SceneObject* element = ObjectContent()->Find(offer.element);
    // A strip has just some of the buttons; offers without one here are passed over and never
    // asked about.
    if (!element) continue;
    // Hidden until a Refresh finds the offer live.
    element->SetActive(false);
    element->Get<UIAnim::ButtonExtend>()->OnClick().Add(this, [this, &offer] {
      // The strip's own name is part of the event, so the same offer can be told apart by strip:
      // in one named "Left" the fund raises "OnLeftBtnFundClicked". It is raised before the offer
      // opens.
      Raise("On" + Object().Name() + std::string(offer.element) + "Clicked");
      offer.open();
    });
    buttons_.push_back({element->Get<GiftBtn>(), &offer});
  }
  EventManager& events = EventManager::Instance();
  // Each of these can change which offers are live or how they look. None is handled by itself;
  // the whole strip is worked out again.
  for (std::string_view changed :
       {Events::BuyPushGiftPack, Events::RefreshMainPanelPushGiftPack, Events::HasArenaUnLock,
        Events::GoldCardWeeklyBtnActive, Events::UpdateGoldCardWeeklyBtnSpine, Events::RefreshSpecialOfferBtnActive,
        Events::RefreshElitePackBtnActive, Events::NewBieGiftPackDisappear, Events::GiftChainOpen,
        Events::GiftChainClose, Events::GiftChain2BtnActive}) {
    events.StartListening(changed, this, &OfferColumn::Refresh);
  }
  GameModule::GameManager& game = GameModule::GameManager::Instance();
  game.RegisterOnGameManagerInitComplete(this, &OfferColumn::Refresh);
  game.RegisterOnGameManagerInitComplete(this, &OfferColumn::StartNewcomerWindow);
  constexpr float kSecond = 1;
  // This only rewrites the texts. An offer that runs out between two Refreshes keeps its button,
  // which then bears the name in place of the time.
  game.updateController.RegisterOneAction(kSecond, this, &OfferColumn::ShowTimes);
}

engine::Task<> OfferColumn::Show(PanelArgs args) {
  co_await OfferColumnComponents::Show(std::move(args));
  Refresh();
}

void OfferColumn::Refresh() {
  constexpr int kMost = 4;
  int shown = 0;
  for (const Button& each : buttons_) {
    // One that fails is not offered; the others are.
    bool live = false;
    // When the question throws, live keeps its false and the button is hidden.
    ToolModule::Attempt("an offer", [&] { live = each.offer->isLive(); });
    each.button->Object().SetActive(live);
    shown += live;
    if (!live) continue;
    // A picture that cannot be set does not take the offer away, as the button has been switched
    // on already.
    ToolModule::Attempt("an offer", [&each] {
      if (const std::string moving = each.offer->moving(); !moving.empty()) each.button->UpdateSpine(moving);
    });
  }
  ShowTimes();
  // Four offers fit. With a fifth the background, the mask and the scrolling come on together.
  const bool scrolls = shown > kMost;
  ImageBG()->SetEnabled(scrolls);
  MaskViewport()->SetEnabled(scrolls);
  ScrollRectScrollView()->SetEnabled(scrolls);
  // The strip may have been scrolled while there were more offers; without this it would stay
  // shifted, with scrolling off and no way back.
  if (!scrolls) ObjectContent()->SetRectPosition({});
  // In the old art the season's pass comes after them.
  if (engine::SceneObject* pass = Object().Find("SeasonPassEntranceBtn")) {
    constexpr float kStep = 180;
    // The layout's place for the pass fits two offers, and each one more or less moves it by 180:
    // none gives +360, one +180, two 0, and four or more -360, since no more than four are seen at
    // once.
    pass->SetRectPosition(passPlace_ + engine::Vec2{0, kStep * static_cast<float>(2 - std::min(shown, kMost))});
  }
}

void OfferColumn::ShowTimes() {
  for (const auto& [button, offer] : buttons_) {
    // Hidden buttons are skipped, so managers of offers that are not live are not asked each
    // second.
    if (!button->Object().ActiveSelf()) continue;
    std::string left;
    ToolModule::Attempt("an offer", [&left, each = offer] { left = each->timeLeft(); });
    // Either there is no end or the time could not be told. The fund, whose time is always empty,
    // shows its name throughout.
    if (left.empty()) {
      button->UpdateName(GetLocalization(offer->name()));
    } else {
      button->UpdateCutDown(left);
    }
  }
}

// Newcomers are offered their pack for two days.
void OfferColumn::StartNewcomerWindow() {
  // Strips without this button leave the timer to those that have it.
  if (!ObjectContent()->Find("BtnNewPack") || !GameModule::PacksTipManager::IsNewcomerWindowOpen()) return;
  TimeManager& time = TimeManager::Instance();
  // A running timer is kept, so neither a second strip nor a later start of the game's managers
  // begins the days anew.
  if (!time.GetTimer(TimerKeys::NewBieGiftPackKey)) {
    time.CreateTimer(TimerKeys::NewBieGiftPackKey, engine::TimeSpan::Days(GameModule::PacksTipManager::NewcomerDays),
                     true);
  }
  // When the timer ends this method runs again, and the test of the window at its top decides
  // whether anything follows.
  time.RegisterOnCutdownTimerEnd(TimerKeys::NewBieGiftPackKey, this, &OfferColumn::StartNewcomerWindow);
}

}  // namespace UIModule
