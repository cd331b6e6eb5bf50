// The packs of the arenas: on offer for some hours, once all of an arena's trophies are collected.
#include <algorithm>

#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/FollowRows.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/ShopArenaPackInfos.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::ArenaPackageData;
using DataModule::DataManager;
using DataModule::PlayerShopData;
using DataModule::ShopArenaPackInfos;

void ShopManager::InitShopArenaPackData() {
  auto& packs = Record().arenaPackageDatas;
  DataModule::FollowRows(packs, &ArenaPackageData::Id, DataManager::GlobalInfo->shopArenaPackInfos);
  // The store product's id doubles as the name of the countdown. It has to be set before
  // WatchArenaPacks, which registers under it.
  for (const auto& pack : packs) {
    if (const ShopArenaPackInfos* row = pack->GetArenaPackageConfig()) pack->TimeKey = row->purchaseId;
  }
  PlayerShopData::Save();
  WatchArenaPacks();
  // A clock set back makes the earlier registrations and the list of finished packs doubtful, so
  // both are built again.
  TimeModule::TimeManager::Instance().RegisterOnClockSetBack(this, &ShopManager::WatchArenaPacks);
}

// Forgetting which packs were told to be over lets TellArenaPackIsOver report them once more.
void ShopManager::WatchArenaPacks() {
  arenaPacksOver_.clear();
  for (const auto& pack : Record().arenaPackageDatas) {
    if (pack->IsUnlocked()) WatchArenaPack(*pack);
  }
  AskForRedDot();
}

// The red dot goes with its time.
void ShopManager::WatchArenaPack(const ArenaPackageData& pack) {
  TimeModule::TimeManager::Instance().RegisterOnCutdownTimerEnd(pack.TimeKey, this, &ShopManager::AskForRedDot);
}

// Opens the packs that have become due, then leaves it to GetOpenArenaPacks to choose what is
// still on offer. It writes to the record, so it is no plain getter.
std::vector<std::shared_ptr<ArenaPackageData>> ShopManager::GetShowArenaPackData() {
  auto& time = TimeModule::TimeManager::Instance();
  bool isNew = false;
  for (const auto& pack : Record().arenaPackageDatas) {
    // No row stands for two cases, a pack already unlocked and one whose row is gone; both are
    // passed over, so hours that are running do not begin anew.
    const ShopArenaPackInfos* row = pack->IsUnlocked() ? nullptr : pack->GetArenaPackageConfig();
    if (!row || !ArenaManager::Instance().GetArenaIsCollectAllTrophy(row->ArenaPackId)) continue;
    pack->UnlockTime = time.GetNetworkTime();
    // A timer already there under this key is kept. If it has completed, GetOpenArenaPacks below
    // restarts it.
    if (!time.GetTimer(pack->TimeKey)) {
      time.CreateTimer(pack->TimeKey, engine::TimeSpan::Hours(row->limitTime), true);
    }
    WatchArenaPack(*pack);
    isNew = true;
  }
  // One save and one request for the red dot do for all packs opened in this call.
  if (isNew) {
    PlayerShopData::Save();
    AskForRedDot();
  }
  return GetOpenArenaPacks();
}

// Filters the unlocked packs and mends their times on the way, but unlocks none, so the red dot
// can ask here without starting a pack's hours.
std::vector<std::shared_ptr<ArenaPackageData>> ShopManager::GetOpenArenaPacks() {
  auto& time = TimeModule::TimeManager::Instance();
  const engine::DateTime now = time.GetNetworkTime();
  std::vector<std::shared_ptr<ArenaPackageData>> offered;
  for (const auto& pack : Record().arenaPackageDatas) {
    if (!pack->IsUnlocked()) continue;
    // From when the clock was wrong: its hours begin now.
    if (time.WasWrong(pack->UnlockTime)) {
      // This has to come before the restart below, which counts from UnlockTime; with the new
      // value the pack gets its full hours.
      pack->UnlockTime = now;
      PlayerShopData::Save();
    }
    // Mind the sense of PackageIsPurchase: a pack stays on offer while it is true, and drops out
    // when it is false.
    if (!pack->PackageIsPurchase() || pack->PackageIsPastDue()) continue;
    // Its countdown may have run on a wrong date.
    if (const auto timer = time.GetTimer(pack->TimeKey); timer && timer->IsCompleted()) {
      const auto all = engine::TimeSpan::Hours(pack->GetArenaPackageConfig()->limitTime);
      // Only the rest of the hours is given. Unlocked at 10:00 with a limit of 24 hours and seen
      // at 16:00, the pack gets 18 hours.
      timer->Restart(pack->UnlockTime + all - now, true);
      WatchArenaPack(*pack);
    }
    offered.push_back(pack);
  }
  return offered;
}

// The count is a truth value, so the badge gets 1 for any number of packs and 0 for none.
void ShopManager::CheckArenaDot() {
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::Feature_Arena, !GetOpenArenaPacks().empty());
}

// The packs are opened first, so that the red dot already takes in one whose hours begin with this
// very call.
bool ShopManager::IsShowShopArenaPack() {
  const bool isOffered = !GetShowArenaPackData().empty();
  CheckArenaDot();
  return isOffered;
}

// The id is noted before the event goes out, so a listener that calls this again for the same pack
// gets no second event. The list is not part of the saved record.
void ShopManager::TellArenaPackIsOver(const std::shared_ptr<ArenaPackageData>& pack) {
  if (std::ranges::find(arenaPacksOver_, pack->Id) != arenaPacksOver_.end()) return;
  arenaPacksOver_.push_back(pack->Id);
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::ArenaPackageRefresh, pack);
}

// Counts a purchase and saves it; the end of a pack's time is not handled here, whatever the name
// says.
void ShopManager::ArenaPackagePurchaseOrPastDue(const std::shared_ptr<ArenaPackageData>& data) {
  ++data->PurchaseNumber;
  PlayerShopData::Save();
}

// The one that came last.
static engine::Task<> ShowArenaPack(std::string panelPath) {
  const auto offered = ShopManager::Instance().GetShowArenaPackData();
  if (offered.empty() || !UIFramework::UIManager::CanShow(panelPath)) co_return;
  // The last in the order of the record, which need not be the one unlocked latest.
  const ShopArenaPackInfos* row = offered.back()->GetArenaPackageConfig();
  const DataModule::GlobalIAPInfo* product = SDKModule::BFIAPManager::GetProduct(row->purchaseId);
  if (!product) co_return;
  co_await UIFramework::UIManager::Instance().ShowPanel(
      panelPath, {offered.back(), row, product, std::string(StrConstants::IAPPlacement::WinAutoPopup)});
}

void ShopManager::ShowArenaPackPanel() {
  using StrConstants::PanelPaths;
  constexpr int kPriority = 60;
  const std::string path(StrConstants::PathInArt(PanelPaths::ArenaGiftPackPanel, PanelPaths::NewArenaGiftPackPanel));
  // The path is captured by value, since the action may run after this method has returned. What
  // is on offer is looked up when the action runs, so a pack bought or run out in the meantime is
  // not shown.
  GiftPackageManager::Instance().AddGiftPackage(path, kPriority, [path] { return ShowArenaPack(path); });
}

}  // namespace GameModule
