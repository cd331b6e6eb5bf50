/*
 * Keeps the purchase records of the weekly packs in step with the product table and answers what
 * has been bought. Init matches the saved records to the products found by prefix; from then on
 * the store's success event marks one of them, saves, reports the purchase and tells the panel
 * which pack comes next. The questions and the choice of the next pack look at the first
 * PackCount() records alone.
 */
#include "game/meta/shop/GoldCardGiftPackController.h"

#include <algorithm>

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/FollowRows.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/OpenScreen.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GoldCardWeeklyGiftPackData;
using StrConstants::Events;

static DataModule::SharedList<GoldCardWeeklyGiftPackData>& Packs() {
  return DataManager::newUserData->playerShopData->goldCardWeeklyGiftPackData;
}

// Records of packs that are sold no more don't count.
static std::size_t PackCount() {
  // Cuts by number and not by id, so the records of current products have to stand at the front.
  // With five records and three products the first three count.
  return std::min(Packs().size(), GoldCardGiftPackController::GetGiftPackIapInfo().size());
}

void GoldCardGiftPackController::Init(WeeklyCardActivityManager&) {
  std::vector<std::string> products;
  // Records carry the Google product id, although the table is searched by id. The success event
  // has to bring that same Google id to find its pack.
  for (const auto* product : GetGiftPackIapInfo()) products.push_back(product->googleProductId);
  if (DataModule::FollowRows(Packs(), &GoldCardWeeklyGiftPackData::IAP_id, products))
    DataModule::PlayerShopData::Save();
  EventModule::EventManager::Instance().StartListening(Events::GoldCardWeeklyGiftPackBuySuccess, this,
                                                       &GoldCardGiftPackController::GoldCardWeeklyGiftPackBuySuccess);
}

std::vector<const DataModule::GlobalIAPInfo*> GoldCardGiftPackController::GetGiftPackIapInfo() {
  std::vector<const DataModule::GlobalIAPInfo*> products;
  for (const auto& product : DataManager::GlobalInfo->iapInfoList) {
    if (product.id.starts_with("com.tovrin.brackenfall.weeklyheropack")) products.push_back(&product);
  }
  return products;
}

bool GoldCardGiftPackController::IsAnyPurchased() const {
  return std::any_of(Packs().begin(), Packs().begin() + static_cast<std::ptrdiff_t>(PackCount()),
                     [](const auto& pack) { return pack->IsPurchase; });
}

bool GoldCardGiftPackController::AreAllPurchased() const {
  return std::all_of(Packs().begin(), Packs().begin() + static_cast<std::ptrdiff_t>(PackCount()),
                     [](const auto& pack) { return pack->IsPurchase; });
}

void GoldCardGiftPackController::ClearGiftPackData() {
  // Goes over the whole list, also past PackCount().
  for (const auto& pack : Packs()) pack->Clear();
  DataModule::PlayerShopData::Save();
}

void GoldCardGiftPackController::GoldCardWeeklyGiftPackBuySuccess(const std::string& productId) {
  const auto bought =
      std::ranges::find_if(Packs(), [&](const auto& pack) { return pack && pack->IAP_id == productId; });
  if (bought == Packs().end()) return;
  (*bought)->IsPurchase = true;
  DataModule::PlayerShopData::Save();
  const auto& activity = DataManager::newUserData->playerCoreData->userWeeklyActivityData;
  // Without activity data there is no card type to report; the purchase is recorded all the same.
  if (activity) {
    WeeklyCardActivityManager::Instance().GetTrackEventController().TrackWeeklyCardsPurchase(activity->cycleCardType,
                                                                                             productId);
  }
  // Walking backwards, the last write is the lowest place not yet bought. With the first of three
  // bought, next goes to 2, then to 1, and stays there; with all bought it remains 0.
  int next = 0;
  for (std::size_t i = PackCount(); i-- > 0;) {
    if (!Packs()[i]->IsPurchase) next = static_cast<int>(i);
  }
  EventModule::EventManager::Instance().TriggerEvent(Events::RefreshGoldCardWeeklyGiftPackPanel, next);
}

void GoldCardGiftPackController::ShowGoldCardWeekGiftPack(bool fromGameEnd, std::string_view placement) {
  // The address of the saved list is handed over, not a copy of it.
  const DataModule::SharedList<GoldCardWeeklyGiftPackData>* packs = &Packs();
  UIModule::OpenScreen(WeeklyCardActivityManager::GetWeeklyGoldCardGiftPackPanelPath(),
                       {packs, fromGameEnd, placement});
}

}  // namespace GameModule
