/*
 * Judges shop offers from their stored record, the configuration tables and the network clock. The
 * arena pack and the mysterious store offer look up their row on each call, and a missing row
 * gives a closed answer: past due, not purchasable, or price 0. The newcomer package needs no
 * table, only its two stored dates, where the minimum stands for not happened.
 */
#include "game/data/records/ShopOffers.h"

#include "engine/base/Log.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalMysteriousStore.h"
#include "game/data/tables/ShopArenaPackInfos.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"

namespace DataModule {

using engine::TimeSpan;

RECORD_TABLES(UserDailyShopCardData, ArenaPackageData, MysteriousStoreData, GoldCardWeeklyGiftPackData, IAPRecord,
              GiftChainData, GiftChain2Data, MultistageNewcomerPackageData);

namespace {

engine::DateTime Now() {
  return TimeModule::TimeManager::Instance().GetNetworkTime(false);
}

}  // namespace

const ShopArenaPackInfos* ArenaPackageData::GetArenaPackageConfig() const {
  return DataManager::GlobalInfo->shopArenaPackInfos.Find(Id);
}

bool ArenaPackageData::PackageIsPastDue() const {
  const ShopArenaPackInfos* info = GetArenaPackageConfig();
  // The cast drops part hours: with a limitTime of 24, a pack is open at 23.9 hours and past due
  // at 24.
  return !info || std::abs(static_cast<int>((Now() - UnlockTime).TotalHours())) >= info->limitTime;
}

bool ArenaPackageData::PackageIsPurchase() const {
  const ShopArenaPackInfos* info = GetArenaPackageConfig();
  return info && PurchaseNumber < info->limitCount;
}

int MysteriousStoreData::GetSinglePrice() const {
  if (const auto* info = DataManager::GlobalInfo->globalMysteriousStoreInfos.Find(ConfigId)) return info->Price;
  engine::Log::Error("[MysteriousStore] Missing config for ConfigId=" + ConfigId);
  return 0;
}

bool MultistageNewcomerPackageData::IsExpiredInV1() const {
  // A package that was never offered also has zero time left, so AppearTime is tested first.
  return !AppearTime.IsMin() && !IsPurchase && GetRemainingTimeSpanInV1() <= TimeSpan();
}

TimeSpan MultistageNewcomerPackageData::GetRemainingTimeSpanInV1() const {
  const TimeSpan all = TimeSpan::Hours(48);
  // 50 hours after AppearTime gives zero; a clock behind AppearTime still gives no more than 48
  // hours.
  return AppearTime.IsMin() ? TimeSpan() : std::clamp(AppearTime + all - Now(), TimeSpan(), all);
}

std::string MultistageNewcomerPackageData::GetFormattedRemainingTimeInV1(int timeSpanFormatUnit) const {
  return ToolModule::TimeSpanExtend::GetFormattedRemainingTime(GetRemainingTimeSpanInV1(), timeSpanFormatUnit);
}

int MultistageNewcomerPackageData::GetAfterSeveralDays() const {
  // Compares dates without the time of day: bought at 23:00, it is one day old at 01:00.
  return PurchaseTime.IsMin() ? 0 : std::max(0, (Now().Date() - PurchaseTime.Date()).DayPart());
}

}  // namespace DataModule
