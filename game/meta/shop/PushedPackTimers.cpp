/*
 * Keeps the wait before packs are pushed: a timer under CanGiftPackagePushKey, and flags in the
 * shop record that tell which stage the player is in. SetUp makes the timer when there is none, or
 * opens the pushing at once. Repair restarts timers with old dates. SetUp leaves a timer that it
 * finds untouched, so wrong dates in one are put right by Repair alone.
 */
#include "game/meta/shop/PushedPackTimers.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/constants/Keys.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/records/PlayerTimeData.h"
#include "game/data/time/TimeManager.h"

namespace GameModule {

using engine::TimeSpan;
using StrConstants::TimerKeys;
using TimeModule::TimeManager;

namespace {

constexpr double kDaysUntilPacks = 4, kDaysOfPack = 2;

DataModule::PlayerShopData& Shop() {
  return *DataModule::DataManager::newUserData->playerShopData;
}

// The earlier of the two dates decides, so one bad date is enough: a timer from 2024 to 2026
// restarts with its full days, one from 2025 on is left alone. A missing timer is not created.
void RestartBad(std::string_view key, double days) {
  constexpr int kLastBadYear = 2024;
  const auto timer = TimeManager::Instance().GetTimer(key);
  if (!timer || std::min(timer->StartTime, timer->TargetEndTime).Year() > kLastBadYear) return;
  timer->Restart(TimeSpan::Days(days), true);
}

}  // namespace

void PushedPackTimers::Repair() {
  DataModule::PlayerShopData& shop = Shop();
  if (std::exchange(shop.timingPushGiftPackageCdIng, false)) DataModule::PlayerShopData::Save();
  // The exchange sets the flag while reading it, so what follows runs once for a record; the save
  // at the end keeps the flag.
  if (std::exchange(shop.hadHandleTwoSixOneBug, true)) return;
  if (shop.isShowNewBieGiftPack) RestartBad(TimerKeys::NewBieGiftPackKey, kDaysOfPack);
  // The flag tells which of the two countdowns applies, and only that one is looked at.
  if (shop.canTimingPushGiftPackage) {
    RestartBad(TimerKeys::GiftPackagePushCountdownKey, kDaysOfPack);
  } else {
    RestartBad(TimerKeys::CanGiftPackagePushKey, kDaysUntilPacks);
  }
  DataModule::PlayerShopData::Save();
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerTimeData>();
}

void PushedPackTimers::SetUp(bool isFirstThroghGame) {
  DataModule::PlayerShopData& shop = Shop();
  TimeManager& time = TimeManager::Instance();
  engine::Log::Info("ZZZZ进入定时礼包判断");
  if (time.GetTimer(TimerKeys::CanGiftPackagePushKey)) return;
  if (isFirstThroghGame) {
    time.CreateTimer(TimerKeys::CanGiftPackagePushKey, TimeSpan::Days(kDaysUntilPacks), true);
  } else if (shop.canTimingPushGiftPackage) {
    return;
  } else if (shop.isShowNewBieGiftPack) {
    // The newcomers' pack comes first.
    const auto newcomer = time.GetTimer(TimerKeys::NewBieGiftPackKey);
    // A missing timer or one that has run out counts as nothing left, never as a negative span.
    const TimeSpan left = newcomer ? std::max(newcomer->GetRemainingTime(), TimeSpan()) : TimeSpan();
    const auto timer = time.CreateTimer(TimerKeys::CanGiftPackagePushKey, TimeSpan::Days(kDaysUntilPacks) - left, true);
    engine::Log::Info(engine::Format("ZZZZ不是第一次进游戏，新手礼包在，创建倒计时,begintime{0},endtime{1}",
                                     timer->StartTime, timer->TargetEndTime));
  } else {
    // No timer is made on this path: the flag alone opens the pushing, and makes the next call
    // return early.
    shop.canTimingPushGiftPackage = true;
    engine::Log::Info("ZZZZ不是第一次进游戏，新手礼包不在，直接可以推送礼包");
  }
  DataModule::PlayerShopData::Save();
}

}  // namespace GameModule
