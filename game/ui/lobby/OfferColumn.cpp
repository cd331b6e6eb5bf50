#include "game/ui/lobby/OfferColumn.h"

#include <algorithm>

#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/core/time/TimeManager.h"
#include "game/core/time/TimeSpanExtend.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/GiftBtn.h"
#include "game/ui/lobby/OpenScreen.h"

PANEL_CLASS(UIModule, OfferColumn);

namespace UIModule {

using DataModule::DataManager;
using StrConstants::IApId;
using StrConstants::IAPPlacement;
using StrConstants::TimerKeys;
using TimeModule::TimeManager;
using UIFramework::PanelArgs;

namespace {

constexpr int kTimeStyle = 5;

const DataModule::PlayerShopData& Shop() {
  return *DataManager::newUserData->playerShopData;
}

// Empty when there is no such timer.
std::string TimeLeft(std::string_view timer) {
  const auto found = TimeManager::Instance().GetTimer(timer);
  return found ? found->GetFormattedRemainingTime(kTimeStyle) : std::string();
}

PanelArgs::Value Product(std::string_view id) {
  return DataManager::GlobalInfo->iapInfoList.Find(id);
}

// The first newcomer pack that was not bought; none when all were.
const DataModule::MultistageNewcomerPackageData* NextNewcomerPack() {
  for (const auto& pack : Shop().multistageNewcomerPackageData) {
    if (pack && !pack->IsPurchase) return pack.get();
  }
  return nullptr;
}

bool HasNewcomerPack() {
  return std::ranges::any_of(Shop().multistageNewcomerPackageData, [](const auto& pack) {
    return pack &&
           (pack->IsPurchase ? !(pack->IsGetReward_Level1 && pack->IsGetReward_Level2 && pack->IsGetReward_Level3)
                             : !pack->IsExpiredInV1());
  });
}

std::string PushedPack(std::initializer_list<const char*> byType) {
  const auto type = static_cast<std::size_t>(Shop().timingPushGiftPackType);
  return type < byType.size() ? byType.begin()[type] : std::string();
}

std::string WeeklyCard() {
  static constexpr const char* kCards[] = {"DeathKnight", "Chieftain", "DemonLord", "Panda", "Valkyrie"};
  const auto& activity = DataManager::newUserData->playerCoreData->userWeeklyActivityData;
  const auto card = activity ? static_cast<std::size_t>(activity->cycleCardType) : 0;
  return card < std::size(kCards) ? "SpritesBundleNew/Dynamic/Avatar/" + std::string(kCards[card]) + ".png" : "";
}

}  // namespace

// An offer: its element, the screens that sell it in both arts, and what differs from day to day.
struct OfferColumn::Offer {
  std::string_view element;
  std::string_view oldScreen, newScreen;
  bool (*isLive)();
  std::string (*name)();
  // Empty while there is no end.
  std::string (*timeLeft)();
  PanelArgs (*arguments)();
  // Empty where the layout's picture holds.
  std::string (*picture)() = [] { return std::string(); };
};

std::span<const OfferColumn::Offer> OfferColumn::Offers() {
  static const Offer all[] = {
      {.element = "BtnPushPack",
       .oldScreen = PanelPaths::TimingPushGiftPackPanel,
       .newScreen = PanelPaths::NewTimingPushGiftPackPanel,
       .isLive = [] { return Shop().canTimingPushGiftPackage && !Shop().timingPushGiftPlayerBuyCdIng; },
       .name =
           [] {
             return PushedPack({"PushGiftPack_CardCustom", "PushGiftPack_PropCustom", "PushGiftPack_ResourcesLuxury"});
           },
       .timeLeft = [] { return TimeLeft(TimerKeys::GiftPackagePushCountdownKey); },
       .arguments =
           [] {
             return PanelArgs{static_cast<int>(Shop().timingPushGiftPackType), IAPPlacement::MainMenu};
           },
       .picture =
           [] {
             return PushedPack({"SpritesBundleNew/Dynamic/ResourceIcon/20013.png",
                                "SpritesBundleNew/Dynamic/ResourceIcon/shenqishuijing.png",
                                "SpritesBundleNew/Dynamic/ResourceIcon/ziyuan_jinbi_3.png"});
           }},
      {.element = "BtnSpecialOffer",
       .oldScreen = PanelPaths::SpecialOfferGiftPackPanel,
       .newScreen = PanelPaths::SpecialOfferGiftPackPanel,
       .isLive = [] { return Shop().hasSpecialOffer && TimeManager::Instance().GetTimer(TimerKeys::SpecialOffer); },
       .name = [] { return std::string("SpecialOffer_Title"); },
       .timeLeft = [] { return TimeLeft(TimerKeys::SpecialOffer); },
       .arguments =
           [] {
             return PanelArgs{Product(IApId::SpecialOffer), IAPPlacement::MainMenu};
           }},
      {.element = "BtnElitePack",
       .oldScreen = PanelPaths::ElitePackGiftPackPanel,
       .newScreen = PanelPaths::NewElitePackGiftPackPanel,
       .isLive = [] { return Shop().hasElitePack && TimeManager::Instance().GetTimer(TimerKeys::ElitePack); },
       .name = [] { return std::string("ElitePack_Title"); },
       .timeLeft = [] { return TimeLeft(TimerKeys::ElitePack); },
       .arguments =
           [] {
             return PanelArgs{Product(IApId::ElitePack), IAPPlacement::MainMenu};
           }},
      {.element = "BtnMysteriousStore",
       .oldScreen = PanelPaths::MysteriousStorePanel,
       .newScreen = PanelPaths::NewMysteriousStorePanel,
       .isLive = [] { return GameModule::ArenaManager::Instance().GetArenaIsUnLock(StrConstants::ArenaID::Arena1003); },
       .name = [] { return std::string("MysteriousStore"); },
       .timeLeft =
           [] {
             return ToolModule::TimeSpanExtend::GetFormattedRemainingTime(TimeManager::Instance().GetTimeSpanToWeek(),
                                                                          kTimeStyle);
           },
       .arguments = [] { return PanelArgs(); }},
      {.element = "BtnGoldCardWeekly",
       .oldScreen = PanelPaths::WeeklyCardActivityPanel,
       .newScreen = PanelPaths::NewWeeklyCardActivityPanel,
       .isLive =
           [] {
             const auto& activity = DataManager::newUserData->playerCoreData->userWeeklyActivityData;
             return activity && activity->unLockActivity;
           },
       .name = [] { return std::string("GoldCardWeeklySystem_Title"); },
       .timeLeft = [] { return TimeLeft(TimerKeys::TimeToWeekKey); },
       .arguments = [] { return PanelArgs{IAPPlacement::MainMenu}; },
       .picture = WeeklyCard},
      {.element = "BtnNewPack",
       .oldScreen = PanelPaths::MultistageNewcomerPackageV1Panel,
       .newScreen = PanelPaths::NewMultistageNewcomerPackageV1Panel,
       .isLive = HasNewcomerPack,
       .name = [] { return std::string("MultistageNewcomerPackagePanel_Title"); },
       .timeLeft =
           [] {
             const auto* pack = NextNewcomerPack();
             return pack && !pack->AppearTime.IsMin() ? pack->GetFormattedRemainingTimeInV1(kTimeStyle) : std::string();
           },
       .arguments = [] { return PanelArgs{IAPPlacement::MainMenu}; }},
      {.element = "BtnFund",
       .oldScreen = PanelPaths::FundPanel,
       .newScreen = PanelPaths::NewFundPanel,
       .isLive = [] { return true; },
       .name = [] { return std::string("MainReadPaenl_FundName"); },
       .timeLeft = [] { return std::string(); },
       .arguments = [] { return PanelArgs{IAPPlacement::MainMenu}; }}};
  return all;
}

void OfferColumn::OnCreated() {
  for (const Offer& offer : Offers()) {
    engine::SceneObject* element = ObjectContent()->Find(offer.element);
    if (!element) continue;
    element->SetActive(false);
    element->Get<UIAnim::ButtonExtend>()->OnClick().Add(this, [this, &offer] {
      Raise("On" + Object().Name() + std::string(offer.element) + "Clicked");
      OpenScreen(PathInArt(offer.oldScreen, offer.newScreen), offer.arguments());
    });
    buttons_.push_back({element->Get<GiftBtn>(), &offer});
  }
  EventManager& events = EventManager::Instance();
  for (std::string_view changed :
       {Events::BuyPushGiftPack, Events::RefreshMainPanelPushGiftPack, Events::HasArenaUnLock,
        Events::GoldCardWeeklyBtnActive, Events::UpdateGoldCardWeeklyBtnSpine, Events::RefreshSpecialOfferBtnActive,
        Events::RefreshElitePackBtnActive, Events::NewBieGiftPackDisappear}) {
    events.StartListening(changed, this, &OfferColumn::Refresh);
  }
  GameModule::GameManager& game = GameModule::GameManager::Instance();
  game.RegisterOnGameManagerInitComplete(this, &OfferColumn::Refresh);
  game.RegisterOnGameManagerInitComplete(this, &OfferColumn::StartNewcomerWindow);
  constexpr float kSecond = 1;
  game.updateController.RegisterOneAction(kSecond, this, &OfferColumn::ShowTimes);
}

engine::Task<> OfferColumn::Show(PanelArgs args) {
  co_await OfferColumnComponents::Show(std::move(args));
  Refresh();
}

void OfferColumn::Refresh() {
  constexpr int kMost = 4;
  int shown = 0;
  for (const auto& [button, offer] : buttons_) {
    const bool live = offer->isLive();
    button->Object().SetActive(live);
    shown += live;
    if (const std::string picture = live ? offer->picture() : ""; !picture.empty()) button->UpdateIcon(picture);
  }
  ShowTimes();
  const bool scrolls = shown > kMost;
  ImageBG()->SetEnabled(scrolls);
  MaskViewport()->SetEnabled(scrolls);
  ScrollRectScrollView()->SetEnabled(scrolls);
  if (!scrolls) ObjectContent()->SetRectPosition({});
}

void OfferColumn::ShowTimes() {
  for (const auto& [button, offer] : buttons_) {
    if (!button->Object().ActiveSelf()) continue;
    const std::string left = offer->timeLeft();
    if (left.empty()) {
      button->UpdateName(GetLocalization(offer->name()));
    } else {
      button->UpdateCutDown(left);
    }
  }
}

// Newcomers are offered their pack for two days.
void OfferColumn::StartNewcomerWindow() {
  constexpr double kDays = 2;
  if (!ObjectContent()->Find("BtnNewPack") || !Shop().isShowNewBieGiftPack) return;
  TimeManager& time = TimeManager::Instance();
  if (!time.GetTimer(TimerKeys::NewBieGiftPackKey)) {
    time.CreateTimer(TimerKeys::NewBieGiftPackKey, engine::TimeSpan::Days(kDays), true);
  }
  time.RegisterOnCutdownTimerEnd(TimerKeys::NewBieGiftPackKey, this, [] {
    DataManager::newUserData->playerShopData->isShowNewBieGiftPack = false;
    DataModule::PlayerShopData::Save();
  });
}

}  // namespace UIModule
