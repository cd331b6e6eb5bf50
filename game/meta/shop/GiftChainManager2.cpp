/*
 * Runs a gift row that opens from Friday to Sunday and starts afresh each time. The saved map
 * gives each gift's id a state, and the next gift is the first row of the table still marked
 * kOpen. Init fills the map and then checks the day, and the same check is registered for the turn
 * of the day; it either sees to the timer cutDown or clears the row. Taps and store successes
 * arrive as events, and a granted gift passes through GiftChainBuySuccess, which marks it, rewards
 * it and lets the panel move on.
 */
#include "game/meta/shop/GiftChainManager2.h"

#include "engine/task/Waits.h"
#include "game/core/abtest/Modes.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using EventModule::EventManager;
using SDKModule::ReportEventsManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::TimerKeys;
using TimeModule::TimeManager;
using UIFramework::UIManager;

namespace {

constexpr int kOpen = -1, kTaken = 0;

const SDKModule::Modes::Entry mode("WeekendGiftChain", GiftChainManager2::isOn, SDKModule::Modes::Read::AtStart);

DataModule::GiftChain2Data& Record() {
  return DataModule::DataManager::newUserData->playerShopData->giftChain2Data;
}

}  // namespace

const GiftChainManager2::Gifts& GiftChainManager2::GetGifts() {
  return DataModule::DataManager::GlobalInfo->globalGiftChainInfos_chain2;
}

const GiftChainManager2::Gift* GiftChainManager2::Next() {
  for (const Gift& gift : GetGifts()) {
    // A gift without a record reads as taken here and as not bought in GetChainLevelIsBuy, so it
    // is neither offered nor shown as bought until Init has added it.
    if (Record().giftChainBuyIdDic.Get(gift.id, kTaken) == kOpen) return &gift;
  }
  return nullptr;
}

const GiftChainManager2::Gift* GiftChainManager2::Find(int level) {
  for (const Gift& gift : GetGifts()) {
    if (gift.level == level) return &gift;
  }
  return nullptr;
}

engine::Task<> GiftChainManager2::Init() {
  if (!isOn) co_return;
  auto& states = Record().giftChainBuyIdDic;
  // Adds gifts new to the table and leaves the states of the others as they are.
  for (const Gift& gift : GetGifts()) states.TryAdd(gift.id, kOpen);
  DataModule::PlayerShopData::Save();
  isInit = true;
  CheckTimeToOpenFridayGiftChain();
  TimeManager::Instance().RegisterOnTimeToZero(this, &GiftChainManager2::CheckTimeToOpenFridayGiftChain);
  auto& events = EventManager::Instance();
  events.StartListening(Events::GiftChain2Buy, this, &GiftChainManager2::BuyGiftChain);
  events.StartListening(Events::GiftChain2BuySuccess, this, &GiftChainManager2::GiftChainBuySuccess);
  GameManager::Instance().RegisterOnGameManagerInitComplete(this, &GiftChainManager2::CheckGiftChain2RedDot);
}

void GiftChainManager2::OnTick() {
  if (isInit && cutDown && cutDown->IsCompleted()) ClearGiftChain();
}

bool GiftChainManager2::IsCurrentTimeInWeekend() {
  constexpr int kSunday = 0, kFriday = 5;
  const int day = TimeManager::Instance().GetNetworkTime().Weekday();
  // Friday 5, Saturday 6 and Sunday 0 pass; 1 to 4 do not. Sunday needs its own test because the
  // count starts with it.
  return day == kSunday || day >= kFriday;
}

void GiftChainManager2::CheckTimeToOpenFridayGiftChain() {
  if (!IsCurrentTimeInWeekend()) return ClearGiftChain();
  TimeManager& time = TimeManager::Instance();
  cutDown = time.GetTimer(TimerKeys::GiftChain2);
  // ClearGiftChain sets cutDown to null, which is what lets the next step start a new weekend. A
  // timer still running is just taken up again, so a restart on Saturday neither raises
  // chainStartCount nor reports a second start.
  if (cutDown && cutDown->IsCompleted()) ClearGiftChain();
  if (!cutDown) {
    cutDown = time.CreateTimer(TimerKeys::GiftChain2, time.GetTimeSpanToWeek(), true);
    ++Record().chainStartCount;
    DataModule::PlayerShopData::Save();
    ReportEventsManager::Instance().ChainStartEvent();
  }
  EventManager::Instance().TriggerEvent(Events::GiftChain2BtnActive, true);
}

void GiftChainManager2::ClearGiftChain() {
  TimeManager& time = TimeManager::Instance();
  // The end is reported just when there was a timer, since this also runs on weekdays with nothing
  // open.
  if (time.GetTimer(TimerKeys::GiftChain2)) {
    time.RemoveTimeInfo(TimerKeys::GiftChain2);
    ReportEventsManager::Instance().ChainEndEvent();
  }
  for (auto& [id, state] : Record().giftChainBuyIdDic) state = kOpen;
  DataModule::PlayerShopData::Save();
  // Without a timer OnTick has nothing to test, so the clearing is not repeated on the next tick.
  cutDown = nullptr;
  UIManager::HideIfShowing(PanelPaths::GiftChainPanel2);
  EventManager::Instance().TriggerEvent(Events::GiftChain2BtnActive, false);
}

std::string GiftChainManager2::GetNowBuyLevel() const {
  const Gift* next = Next();
  const Gifts& gifts = GetGifts();
  if (!next && gifts.size() > 0) next = &gifts.at(gifts.size() - 1);
  return next ? std::to_string(next->level) : std::string();
}

bool GiftChainManager2::GetNowBuyIsFree() const {
  const Gift* next = Next();
  return next && next->iapId == StrConstants::GiftChainIds::Free;
}

bool GiftChainManager2::GetChainLevelIsBuy(int level) const {
  const Gift* gift = Find(level);
  return gift && Record().giftChainBuyIdDic.Get(gift->id, kOpen) == kTaken;
}

std::string GiftChainManager2::GetGiftChain2CutDownStr() const {
  constexpr int kStyle = 5;
  return cutDown ? cutDown->GetFormattedRemainingTime(kStyle) : std::string();
}

void GiftChainManager2::ShowGiftChain2Panel(std::string_view placement) {
  UIModule::OpenScreen(PanelPaths::GiftChainPanel2, {&GetGifts(), GetNowBuyLevel(), placement});
}

void GiftChainManager2::CheckGiftChain2RedDot() const {
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::GiftChain2, GetNowBuyIsFree());
}

// With level 3 next, a tap on 4 scrolls and tips, one on 2 does nothing, and one on 3 is granted
// if free. Next goes by the table's order and this test by level, so levels have to rise from row
// to row. When all are taken nothing happens.
void GiftChainManager2::BuyGiftChain(const std::string& level) {
  const int wanted = ToolModule::StringTool::ToInt(level);
  const Gift* next = Next();
  if (next && wanted > next->level) return EventManager::Instance().TriggerEvent(Events::GiftChain2ScrollAndTip);
  // One that was taken is not taken again; what costs money comes from the store.
  if (next && wanted == next->level && GetNowBuyIsFree()) GiftChainBuySuccess(wanted).Forget();
}

// level is taken by value, as the coroutine goes on after its caller has returned.
engine::Task<> GiftChainManager2::GiftChainBuySuccess(int level) {
  const Gift* gift = Find(level);
  if (!gift) co_return;
  Record().giftChainBuyIdDic[gift->id] = kTaken;
  DataModule::PlayerShopData::Save();
  RewardManager::Instance().RewardUserAndShowPanel({gift->rewards(), CurrencyTransactionSceneType::GitfChain2});
  // Sent after the gift is marked, so GetNowBuyLevel already gives the one that follows.
  EventManager::Instance().TriggerEvent(Events::RefreshGiftChain2BuyLevel, GetNowBuyLevel());
  CheckGiftChain2RedDot();
  // Then the row moves on, once its gift has been seen.
  co_await engine::NextFrame();
  // The frame before this gives the reward panel time to come up; tested at once, the wait could
  // end before the panel is there.
  co_await engine::Until([] {
    return !RewardManager::IsAnyRewardPanelShowing() && !UIManager::IsShowing(PanelPaths::OpenBoxAnimationPanel);
  });
  EventManager::Instance().TriggerEvent(Events::GiftChain2BeginAnimation);
}

}  // namespace GameModule
