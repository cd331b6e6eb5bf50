/*
 * Offers packs to the player in two ways. A pushed pack runs on timers: after a first wait of four
 * days CheckPushGiftPack starts a countdown, and Rotate moves on to another kind when it ends.
 * Other packs open after battles, through conditions and panels that RegisterPanelPop hands to
 * PanelPops during Init. The timers are taken up in BeginToWait, once GameManager is ready, and
 * OnTick does nothing before that. The pushed kind and the marks live in the player's shop record,
 * so changes to them have to be saved.
 */
#include "game/meta/shop/PacksTipManager.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/records/PlayerTimeData.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/PanelPops.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerShopData;
using DataModule::TimingPushGiftPackType;
using engine::TimeSpan;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::IApId;
using StrConstants::IAPPlacement;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using StrConstants::TimerKeys;
using TimeModule::TimeManager;

namespace {

// Both the length of a countdown and the span that Rotate counts as one missed kind, so the two
// stay in step.
constexpr int kDaysOfPack = 2;

PlayerShopData& Record() {
  return *DataManager::newUserData->playerShopData;
}

void SaveTimes() {
  PlayerShopData::Save();
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerTimeData>();
}

}  // namespace

// The panel stands when the task is over: what opens a panel has made it by then.
static engine::Task<> Open(std::string path, std::function<void()> show) {
  // If the panel cannot be shown now, the task simply ends. The caller cannot tell the two cases
  // apart, so ShowThenCool starts the cooling either way.
  if (UIFramework::UIManager::CanShow(path)) show();
  co_return;
}

PacksTipManager::Offer PacksTipManager::PushPack(std::string placement) {
  const std::string path(PathInArt(PanelPaths::TimingPushGiftPackPanel, PanelPaths::NewTimingPushGiftPackPanel));
  // The kind is read when the panel opens, not when the offer is made, so an offer kept for long
  // shows the present kind. The path is settled at once.
  return {path, [=] {
            return GiftPackageManager::Panel(path, {static_cast<int>(Record().timingPushGiftPackType), placement})();
          }};
}
PacksTipManager::Offer PacksTipManager::ArtifactPack(std::string placement) {
  const std::string path(
      PathInArt(PanelPaths::BuyArtifactGiftTwoSurePanel, PanelPaths::NewBuyArtifactGiftTwoSurePanel));
  // The path and placement are copied into the function, which outlives this call; the shop row is
  // looked up on opening.
  return {path, [=] {
            return GiftPackageManager::Panel(path, {ShopManager::GetShopInfo(IApId::ArtifactPack), placement})();
          }};
}
PacksTipManager::Offer PacksTipManager::NewcomerPack(std::string placement) {
  const std::string path = MultistageNewcomerPackageManager::GetPanelPath();
  return {path, [=] { return Open(path, [=] { MultistageNewcomerPackageManager::Instance().ShowPanel(placement); }); }};
}
PacksTipManager::Offer PacksTipManager::WeeklyPacks(std::string placement) {
  const std::string path = WeeklyCardActivityManager::GetWeeklyGoldCardGiftPackPanelPath();
  return {path, [=] {
            return Open(path,
                        [=] { WeeklyCardActivityManager::Instance().ShowGoldCardWeekGiftPackPanel(true, placement); });
          }};
}

// The limit is tested before the time is added, so cooling ends on the tick after it was reached.
// With 10 seconds and ticks of 4, time goes 4, 8, 12 and the fourth tick ends it. Time goes back
// to 0 for the next cooling.
void PacksTipManager::Cooling::Tick(float passed) {
  if (!isCooling) return;
  if (time >= seconds) {
    isCooling = false;
    time = 0;
    return;
  }
  time += passed;
}

engine::Task<> PacksTipManager::Init() {
  // The panels after battles can be registered at once, since their conditions read the player's
  // data only when asked.
  GameManager::Instance().RegisterOnGameManagerInitComplete(this, &PacksTipManager::BeginToWait);
  RegisterPanelPop();
  co_return;
}

// Until then the timers are still being repaired.
void PacksTipManager::BeginToWait() {
  TimeManager& time = TimeManager::Instance();
  // Timers that already exist are taken up by their keys, so a wait that is under way is not begun
  // anew. The four days are started only for a player who may not get pushed packs yet and has no
  // such timer.
  pushGiftPackCutDownTimer = time.GetTimer(TimerKeys::GiftPackagePushCountdownKey);
  canPushGiftPackTimer = time.GetTimer(TimerKeys::CanGiftPackagePushKey);
  constexpr int kDaysUntilPacks = 4;
  if (!Record().canTimingPushGiftPackage && !canPushGiftPackTimer) {
    canPushGiftPackTimer = time.CreateTimer(TimerKeys::CanGiftPackagePushKey, TimeSpan::Days(kDaysUntilPacks), true);
  }
  hadInit = true;
}

void PacksTipManager::OnTick() {
  if (!hadInit) return;
  for (Cooling* cooling : {&newcomers_, &artifacts_, &weeklyCard_}) cooling->Tick(engine::Clock::DeltaTime());
  CheckPushGiftPack();
}

// --- The pushed pack

void PacksTipManager::CheckPushGiftPack() {
  PlayerShopData& shop = Record();
  if (canPushGiftPackTimer && !shop.canTimingPushGiftPackage && canPushGiftPackTimer->IsCompleted()) {
    // The pointer is dropped before its timer is removed, and a null pointer also keeps this block
    // from running again.
    canPushGiftPackTimer = nullptr;
    shop.canTimingPushGiftPackage = true;
    TimeManager::Instance().RemoveTimeInfo(TimerKeys::CanGiftPackagePushKey);
    engine::Log::Info("ZZZZ推送礼包四天倒计时结束了，标识设置为可以推送礼包");
    PushPackBeginCutDown();
  }
  if (!shop.canTimingPushGiftPackage) return;
  // Serves a player who is past the first wait but has no countdown. When the block above has just
  // run, the countdown already stands and is not started twice.
  if (!pushGiftPackCutDownTimer) PushPackBeginCutDown();
  if (pushGiftPackCutDownTimer && pushGiftPackCutDownTimer->IsCompleted()) Rotate();
}

// The kinds go CardCustom, PropCustom, Resources and round again; while artifacts are locked,
// PropCustom is passed over. The default takes Resources, and any other value, back to CardCustom.
TimingPushGiftPackType PacksTipManager::After(TimingPushGiftPackType type) {
  switch (type) {
    case TimingPushGiftPackType::CardCustom:
      return ArenaProgressManager::Instance().ArtifactsIsUnLock() ? TimingPushGiftPackType::PropCustom
                                                                  : TimingPushGiftPackType::Resources;
    case TimingPushGiftPackType::PropCustom:
      return TimingPushGiftPackType::Resources;
    default:
      return TimingPushGiftPackType::CardCustom;
  }
}

// One kind further, and one more for every two days that the player was away.
void PacksTipManager::Rotate() {
  PlayerShopData& shop = Record();
  // Has to be read before PushPackBeginCutDown, which restarts the timer and so moves its
  // TargetEndTime.
  const TimeSpan since = TimeManager::Instance().GetNetworkTime() - pushGiftPackCutDownTimer->TargetEndTime;
  // The kinds come back after so many steps, whatever time has passed.
  constexpr int kRound = 6;
  const int missed = static_cast<int>(since.TotalDays() / kDaysOfPack);
  // Six is a multiple of both rounds, three kinds with artifacts and two without. Five days late
  // make 5 / 2 = 2 missed, and counting 2, 1, 0 gives three steps. With 27 days, 13 are missed, 13
  // % 6 = 1 gives two steps, and these end at the same kind as fourteen would.
  for (int step = missed % kRound; step >= 0; --step) shop.timingPushGiftPackType = After(shop.timingPushGiftPackType);
  shop.timingPushGiftPlayerBuyCdIng = false;
  engine::Log::Info("ZZZZ推送礼包两天倒计时结束了，轮换推送礼包");
  PushPackBeginCutDown();
  // An open panel was made for the former kind, so it is closed; only the path is needed, hence
  // the empty placement. The event comes last, when the new kind and countdown are in place.
  UIFramework::UIManager::HideIfShowing(PushPack({}).path);
  EventManager::Instance().TriggerEvent(Events::PushGiftPackCutDownEnd);
}

TimeSpan PacksTipManager::GetSomeDayAfterTime(int dayCount) {
  const TimeSpan left = TimeManager::Instance().GetTimeSpanToDayZero(dayCount);
  engine::Log::Info(engine::Format("距离{0}天后零点还有：{1}天 {2}小时 {3}分钟", dayCount, left.DayPart(),
                                   left.HourPart(), left.MinutePart()));
  return left;
}

void PacksTipManager::PushPackBeginCutDown() {
  const TimeSpan left = GetSomeDayAfterTime(kDaysOfPack);
  TimeManager& time = TimeManager::Instance();
  pushGiftPackCutDownTimer = time.GetTimer(TimerKeys::GiftPackagePushCountdownKey);
  // Looking the timer up by its key first lets an existing one be restarted instead of another
  // being made under the same key. The answer is kept because the pointer is set in both cases by
  // the time the log text is chosen.
  const bool isKnown = pushGiftPackCutDownTimer != nullptr;
  if (isKnown) {
    pushGiftPackCutDownTimer->Restart(left, true);
  } else {
    pushGiftPackCutDownTimer = time.CreateTimer(TimerKeys::GiftPackagePushCountdownKey, left, true);
  }
  engine::Log::Info(engine::Format(
      isKnown ? "重置推送礼包倒计时,packCutDowm,begin{0},end{1}" : "创建推送礼包倒计时,packCutDowm,begin{0},end{1}",
      pushGiftPackCutDownTimer->StartTime, pushGiftPackCutDownTimer->TargetEndTime));
  PushExpireResetInfo(false);
}

void PacksTipManager::PushExpireResetInfo(bool) {
  // Each start of the countdown ends here. Saving comes before the event, so the main panel
  // refreshes after the new state is stored.
  SaveTimes();
  EventManager::Instance().TriggerEvent(Events::RefreshMainPanelPushGiftPack);
}

// --- After battles

bool PacksTipManager::CanBuyArtifactPack() {
  // A limitCount below 1 means no limit. With a limit of 2, a count of 1 still allows the pack and
  // a count of 2 does not, unless a week has passed. Without a row there is nothing to offer.
  const DataModule::GlobalShopInfo* row = ShopManager::GetShopInfo(IApId::ArtifactPack);
  // At the first start of a week its counts are still those of the week before.
  return row && (row->limitCount < 1 || TimeManager::Instance().HasWeekPassed() ||
                 Record().cardPackBuyCountNowWeek.Get(IApId::ArtifactPack) < row->limitCount);
}

engine::Task<> PacksTipManager::ShowThenCool(std::function<engine::Task<>()> show, Cooling PacksTipManager::*cooling) {
  // Cooling begins when the task of show is over, which for Open means that the panel stands, not
  // that it was closed. The member pointer says which cooldown is started.
  co_await show();
  (this->*cooling).isCooling = true;
}

void PacksTipManager::RegisterPanelPop() {
  const auto battles = [] { return DataManager::newUserData->playerCoreData->PlayerGameCount; };
  const auto hasArtifacts = [] { return ArenaProgressManager::Instance().ArtifactsIsUnLock(); };
  const auto add = [this](Offer offer, Cooling PacksTipManager::*cooling,
                          std::function<bool(bool isVictory)> condition) {
    auto show = offer.show;
    // With a cooling, an offer comes only after a defeat and not while that cooling runs. Without
    // one, its own condition decides, after victories too.
    if (cooling) {
      show = [this, open = offer.show, cooling] { return ShowThenCool(open, cooling); };
      // The lambda copies the former condition before the assignment, so it calls that one and not
      // itself.
      condition = [this, cooling, condition](bool isVictory) {
        return !isVictory && !(this->*cooling).isCooling && condition(isVictory);
      };
    }
    // The condition is asked first and may write to the record, so swapping the two would change
    // when that happens.
    const auto opens = [condition](bool isVictory) { return condition(isVictory) && opensPacks; };
    PanelPops::Instance().RegisterPanelPop(GameEndPanelPopType::ClimbPanelEnd, opens, offer.path, show,
                                           "GameEndPushGiftPack");
  };
  // Whoever has just got artifacts is offered more of them, once; the others come after a defeat.
  add(ArtifactPack(std::string(IAPPlacement::EndBattleAutoPopup)), nullptr, [=](bool) {
    // The exchange sets the mark and returns its former value, so this line is passed once. While
    // artifacts are locked it is not reached and the mark stays unset. The mark is saved before
    // the pack is checked, so the one chance is used even if the pack cannot be bought.
    if (!hasArtifacts() || std::exchange(Record().fistUnLockPropShowPropPack, true)) return false;
    PlayerShopData::Save();
    return CanBuyArtifactPack();
  });
  constexpr int kBattlesUntilNewcomers = 5, kBattlesUntilWeekly = 6, kBattlesUntilArtifacts = 15;
  const std::string lost(IAPPlacement::LoseAutoPopup);
  add(NewcomerPack(lost), &PacksTipManager::newcomers_, [=](bool) {
    return MultistageNewcomerPackageManager::Instance().isShowMultistageNewBieGiftPackPanel &&
           battles() >= kBattlesUntilNewcomers;
  });
  add(WeeklyPacks(lost), &PacksTipManager::weeklyCard_, [=](bool) {
    const auto& packs = Record().goldCardWeeklyGiftPackData;
    // An empty list counts as something to offer. Otherwise at least one pack must be unbought and
    // have a product that BFIAPManager knows.
    return battles() >= kBattlesUntilWeekly && WeeklyCardActivityManager::Instance().ShouldShowEntryButton() &&
           (packs.empty() || std::ranges::any_of(packs, [](const auto& pack) {
              return !pack->IsPurchase && SDKModule::BFIAPManager::GetProduct(pack->IAP_id);
            }));
  });
  // The same pack as in the first offer, but under the placement for defeats and able to come
  // again after each cooling.
  add(ArtifactPack(lost), &PacksTipManager::artifacts_,
      [=](bool) { return battles() >= kBattlesUntilArtifacts && hasArtifacts() && CanBuyArtifactPack(); });
}

}  // namespace GameModule
