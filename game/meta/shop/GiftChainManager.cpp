/*
 * Keeps a row of gifts that are taken in order and closes it when its timer runs out. The saved
 * map behind Taken() holds the state: a chain is open while its name is a key there, and the value
 * is the number of gifts taken. Opening writes the entry and a timer whose key is made from the
 * same name; the ticks after Init look for entries whose timer is over and remove both. A tap or
 * the store's success comes in as an event, and a gift that is granted moves the count on by one.
 */
#include "game/meta/shop/GiftChainManager.h"

#include "engine/base/Clock.h"
#include "game/core/abtest/Modes.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalGiftChainInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/ui/framework/TipManager.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::FeatureId;
using StrConstants::GiftChainIds;
using TimeModule::TimeManager;

static const SDKModule::Modes::Entry mode("GiftChain", GiftChainManager::isOn, SDKModule::Modes::Read::AtStart);

static engine::OrderedMap<std::string, int>& Taken() {
  return DataModule::DataManager::newUserData->playerShopData->giftChainData.giftChainBuyIdDic;
}

static std::string TimerOf(std::string_view chainName) {
  return std::string(chainName) + std::string(GiftChainIds::TimerKey);
}

engine::Task<> GiftChainManager::Init() {
  if (!isOn) co_return;
  auto& events = EventManager::Instance();
  // Chains left from an earlier session are announced before a new one may be opened. The other
  // way round, a fresh chain would be announced twice, first as new and then as old.
  for (const std::string& name : GetAllOpenGiftChain()) events.TriggerEvent(Events::GiftChainOpen, Opened{name, false});
  CheckTimeToOpenSaturdayGiftChain();
  events.StartListening(FeatureId::GiftChain, this, &GiftChainManager::CheckTimeToOpenSaturdayGiftChain);
  events.StartListening(Events::GiftChainBuy, this, &GiftChainManager::GiftChainBuy);
  events.StartListening(Events::GiftChainBuySuccess, this, &GiftChainManager::GiftChainBuySuccess);
  isInit = true;
}

void GiftChainManager::OnTick() {
  if (isInit) CheckTimeToCloseGiftChain();
}

// buyId keeps its value when the chain is not open, so callers give it one beforehand.
bool GiftChainManager::GetGiftChainBuyId(std::string_view chainName, int& buyId) const {
  const int* taken = Taken().Find(chainName);
  if (taken) buyId = *taken;
  return taken;
}

const GiftChainManager::Gifts* GiftChainManager::GetGiftChainConfigById(std::string_view chainName) {
  return chainName == GiftChainIds::GiftChain1 ? &DataModule::DataManager::GlobalInfo->globalGiftChainInfos_chain1
                                               : nullptr;
}

std::vector<std::string> GiftChainManager::GetAllOpenGiftChain() {
  CheckTimeToCloseGiftChain();
  std::vector<std::string> names;
  for (const auto& [name, taken] : Taken()) names.push_back(name);
  return names;
}

std::string GiftChainManager::GetTimeLeft(std::string_view chainName) const {
  constexpr int kStyle = 5;
  const auto timer = TimeManager::Instance().GetTimer(TimerOf(chainName));
  return timer ? timer->GetFormattedRemainingTime(kStyle) : std::string();
}

void GiftChainManager::CheckTimeToOpenSaturdayGiftChain() {
  if (!FeatureUnlockManager::Instance().IsUnlock(FeatureId::GiftChain, false) ||
      Taken().Contains(GiftChainIds::GiftChain1))
    return;
  OpenGiftChain(GiftChainIds::GiftChain1, TimeManager::Instance().GetTimeSpanToZero());
}

// A timer still running under this key is kept with the time it has left, and duration then goes
// unused; a completed one makes room for a new one.
void GiftChainManager::OpenGiftChain(std::string_view chainName, engine::TimeSpan duration) {
  TimeManager& time = TimeManager::Instance();
  const std::string key = TimerOf(chainName);
  const auto old = time.GetTimer(key);
  if (old && old->IsCompleted()) time.RemoveTimer(key);
  if (!time.GetTimer(key)) time.CreateTimer(key, duration, true);
  Taken()[chainName] = 0;
  DataModule::PlayerShopData::Save();
  EventManager::Instance().TriggerEvent(Events::GiftChainOpen, Opened{std::string(chainName), true});
}

void GiftChainManager::CheckTimeToCloseGiftChain() {
  TimeManager& time = TimeManager::Instance();
  // Names are gathered first, since removing an entry while the map is walked would disturb the
  // loop. An entry without a timer counts as run out.
  std::vector<std::string> closed;
  for (const auto& [name, taken] : Taken()) {
    const auto timer = time.GetTimer(TimerOf(name));
    if (!timer || timer->IsCompleted()) closed.push_back(name);
  }
  for (const std::string& name : closed) {
    time.RemoveTimeInfo(TimerOf(name));
    Taken().Remove(name);
    DataModule::PlayerShopData::Save();
    EventManager::Instance().TriggerEvent(Events::GiftChainClose, name);
  }
}

// With two gifts taken next is 2: a tap on 3 brings the tip, one on 1 does nothing, and one on 2
// goes ahead.
void GiftChainManager::GiftChainBuy(const Tap& tap) {
  int next = 0;
  const Gifts* gifts = GetGiftChainConfigById(tap.chainName);
  if (!gifts || !GetGiftChainBuyId(tap.chainName, next)) return;
  if (tap.index > next) return EventManager::Instance().TriggerEvent(Events::GiftChainShowTip);
  if (lastTriggerPurchaseProductTime > engine::Clock::GameTime()) {
    return UIModule::TipManager::ShowTip(ToolModule::StringTool::GetLocalization("PurchaseRequestIng_Tip"));
  }
  // One that was taken is not taken again; what costs money comes from the store.
  if (tap.index < next || next >= static_cast<int>(gifts->size())) return;
  // Set for free and bought gifts alike. A tap at 10.0 makes others wait until 11.0, where the
  // test above no longer holds.
  lastTriggerPurchaseProductTime = engine::Clock::GameTime() + 1;
  if (gifts->at(next).iapId == GiftChainIds::Free) GiftChainBuySuccess(tap.chainName);
}

// Runs straight from the tap for a free gift and from the event for a bought one. Both name just
// the chain, so the gift is the one at the count.
void GiftChainManager::GiftChainBuySuccess(const std::string& chainName) {
  int next = 0;
  const Gifts* gifts = GetGiftChainConfigById(chainName);
  if (!gifts || !GetGiftChainBuyId(chainName, next) || next >= static_cast<int>(gifts->size())) return;
  // next still holds the old count, which is the place of the gift to pay out. Counting and saving
  // come before the reward, so the gift is not due a second time if the rest is cut short.
  ++Taken()[chainName];
  DataModule::PlayerShopData::Save();
  RewardManager::Instance().RewardUserAndShowPanel({gifts->at(next).rewards, CurrencyTransactionSceneType::GitfChain});
}

}  // namespace GameModule
