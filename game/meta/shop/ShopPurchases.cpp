// What follows when something was bought for money.
#include <algorithm>

#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/meta/shop/PackDraw.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/TipManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalShopInfo;
using DataModule::PlayerShopData;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::IApId;
using ToolModule::Attempt;

namespace {

// Each event goes out in an Attempt of its own, under the event's name. Listeners that need no
// details get the empty argument.
void Raise(std::string_view event, const EventModule::EventArgument& argument = {}) {
  Attempt(event, [&] { EventManager::Instance().TriggerEvent(event, argument); });
}

// Gives the gems, the first time twice as many. Returns what flies to the counter.
std::string GiveGems(const GlobalShopInfo& row, PlayerShopData& record, bool& isDoubled) {
  // The mark is kept by price, so the first purchase at each price is doubled on its own. Two rows
  // with the same price would share one mark.
  isDoubled = SDKModule::ABTestManager::DoubleGemsOnFirstPurchaseIsBTest() && !record.doubleGemsData[row.priceValue];
  // Marked and given in one frame, which is saved as a whole.
  if (isDoubled) record.doubleGemsData[row.priceValue] = true;
  PlayerShopData::Save();
  // The counterpart, with true, is raised by FlyGems after its wait. The two belong together;
  // whoever changes one must keep the other.
  Raise(Events::GemNoUpdateUI, false);
  // Collects one entry for each resource, with the amount that was really given. A row with 50
  // that is doubled gives 100 and adds "Resources:id,100;", and the last character of the row's id
  // closes the text. The id must not be empty.
  std::string flight;
  for (const auto& [id, count] : PackDraw::Read(ShopManager::BuildRewardStringFromPartsSegments(row.reward()))) {
    const int given = isDoubled ? 2 * count : count;
    // Uses the doubled number, as does the text for the flight, so what is shown agrees with what
    // is booked.
    UserResourcesManager::Instance().AddResourceCount(id, given, false, CurrencyTransactionSceneType::gems_packs, true,
                                                      CurrencyType::gems);
    flight += "Resources:" + id + "," + std::to_string(given) + ";";
  }
  // The last digit names the cell from which they come.
  return flight + row.id.back();
}

// A track of a fund was bought: what its levels bring can be claimed.
void OpenFund(const std::string& productId, const PlayerShopData& record) {
  // Called for every product that is bought. A product that is no track of any fund passes through
  // without a change, and empty entries of the map are skipped.
  for (const auto& [type, fund] : record.fundData) {
    const auto track = fund ? fund->GetFundItem(productId) : nullptr;
    if (!track) continue;
    track->hadBuy = true;
    PlayerShopData::Save();
    // The season pass is marked twice, in the fund and in the season's own data. The latter
    // belongs to the core record, hence the second save of another type.
    const auto season =
        type == DataModule::FundType::SeasonPass ? SeasonManager::Instance().GetCurrentSeasonData() : nullptr;
    if (season) {
      season->hadBuyPass = true;
      SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
    }
    // Comes after the marks, so that the red dot and the panel are worked out from the bought
    // state.
    FundManager::Instance().UpdateRedDot(type);
    FundManager::Instance().UpdatePanel();
  }
}

void SellPushed(const std::string& productId, PlayerShopData& record) {
  using Kind = DataModule::TimingPushGiftPackType;
  // Callers pass the products of kPushed alone, so what is neither cards nor artifacts can only be
  // the pack of resources.
  const Kind kind = productId == IApId::CardCustomPack       ? Kind::CardCustom
                    : productId == IApId::ArtifactCustomPack ? Kind::PropCustom
                                                             : Kind::Resources;
  // The next pack may have come while the player made up his mind.
  if (record.timingPushGiftPackType == kind) record.timingPushGiftPlayerBuyCdIng = true;
  // The state is dealt with before the event goes out. The goods themselves come from
  // ShopManager::SellPushPack, which listens to this event.
  Attempt("the state of a pushed pack", [] { PacksTipManager::Instance().PushExpireResetInfo(true); });
  Raise(Events::BuyPushGiftPack, productId);
}

// Both chains sell the same products. Where both are open, the player looks at the one that he buys from.
void SellFromChain(const std::string& productId) {
  // Decides which chain is credited. If just one is open it gets the sale, whether its panel shows
  // or not. If both are open, the first gets it when its panel is on the screen, otherwise the
  // second. GiftChain1_5 is kept from the first in every case.
  const bool looksAtDays = UIFramework::UIManager::IsShowing(StrConstants::PanelPaths::GiftChainPanel);
  if (GiftChainManager::isOn && productId != IApId::GiftChain1_5 && (looksAtDays || !GiftChainManager2::isOn)) {
    return Raise(Events::GiftChainBuySuccess, StrConstants::GiftChainIds::GiftChain1);
  }
  if (!GiftChainManager2::isOn) return;
  // The second chain is told the level and not the product, so the row is looked up by the
  // product's id. The first match ends the search; without a match no event goes out.
  for (const auto& row : DataManager::GlobalInfo->globalGiftChainInfos_chain2) {
    if (row.iapId == productId) return Raise(Events::GiftChain2BuySuccess, row.level);
  }
}

// Who else hears of a product, and whether he is told which one.
struct Told {
  // One row for each pair of product and event. Rows that share an event set the flag, since their
  // listener could not tell the products apart otherwise.
  std::string_view product, event;
  bool which = false;
};
// The first seven events are those for which ShopManager::ListenToPacks gives the content and
// draws anew; a pack in its table needs a row here too, or its purchase would give nothing. The
// special offer and the elite pack are ended by UserLablePushPackManager on theirs.
constexpr Told kTold[] = {{IApId::HumanPack, Events::BuyHumanGiftPack},
                          {IApId::OrcPack, Events::BuyOrcGiftPack},
                          {IApId::MachinePack, Events::BuyMachineGiftPack},
                          {IApId::UndeadPack, Events::BuyUndeadGiftPack},
                          {IApId::ArtifactPack, Events::BuyArtifactPack},
                          {IApId::CommonCardPack, Events::BuyCommonCardGiftPack},
                          {IApId::AllFetterGiftPack, Events::BuyAllFetterGiftPack},
                          {IApId::SpecialOffer, Events::BuySpecialOffer},
                          {IApId::ElitePack, Events::BuyElitePack},
                          {IApId::starterpack1, Events::StarterpackPurchase, true},
                          {IApId::starterpack2, Events::StarterpackPurchase, true},
                          {IApId::starterpack3, Events::StarterpackPurchase, true},
                          {IApId::RuneStonePack1, Events::BuyRuneStonePack, true},
                          {IApId::RuneStonePack2, Events::BuyRuneStonePack, true},
                          {IApId::RuneStonePack3, Events::BuyRuneStonePack, true},
                          {IApId::WeeklyHeroPack1, Events::GoldCardWeeklyGiftPackBuySuccess, true},
                          {IApId::WeeklyHeroPack2, Events::GoldCardWeeklyGiftPackBuySuccess, true},
                          {IApId::WeeklyHeroPack3, Events::GoldCardWeeklyGiftPackBuySuccess, true}};

// These go to SellPushed and the next list to SellFromChain, because both must look at the present
// state before they know what to raise.
constexpr std::string_view kPushed[] = {IApId::CardCustomPack, IApId::ArtifactCustomPack, IApId::ResourcesLuxuryPack};
constexpr std::string_view kChained[] = {IApId::GiftChain1_1, IApId::GiftChain1_2, IApId::GiftChain1_3,
                                         IApId::GiftChain1_4, IApId::GiftChain1_5};

}  // namespace

// Every product of the table gets the same callback, which learns from the id what was bought.
void ShopManager::BuyProductCallBack() {
  for (const auto& product : DataManager::GlobalInfo->iapInfoList) {
    SDKModule::BFIAPManager::Instance().AddPurchaseListener(product.id, this, &ShopManager::PurchaseProductCallBack);
  }
}

// Takes a purchase through its steps in order: gems, the player's label, the counts, the events
// for those who give the goods, funds, and at last the tip. A product without a row in the shop
// skips what depends on the row and goes through the rest.
void ShopManager::PurchaseProductCallBack(const std::string& productId) {
  const GlobalShopInfo* row = GetShopInfo(productId);
  const bool isGems = row && row->group == "Gems";
  // Both stand outside the Attempt because FlyGems needs them at the end. If GiveGems does not get
  // as far as returning, the flight stays empty.
  bool isDoubled = false;
  std::string flight;
  if (isGems) Attempt("gems", [&] { flight = GiveGems(*row, Record(), isDoubled); });
  if (UserLableManager::UserLableIsOpen()) {
    Attempt("the label of a player who pays", [] {
      UserLableManager::Instance().RefreshUserLableJustNowPaidData();
      UserLableManager::Instance().RefreshUserLableHasPaidData();
    });
  }
  // Counted before the events go out, so that a listener that redraws the shop already reads the
  // new counts.
  Attempt("the count of a purchase", [&] { Count(productId, row); });
  // The loop does not stop at a match, so a product may be listed several times with different
  // events.
  for (const Told& told : kTold) {
    if (told.product != productId) continue;
    told.which ? Raise(told.event, productId) : Raise(told.event);
  }
  if (std::ranges::find(kPushed, productId) != std::end(kPushed)) SellPushed(productId, Record());
  if (std::ranges::find(kChained, productId) != std::end(kChained)) SellFromChain(productId);
  Attempt("a fund", [&] { OpenFund(productId, Record()); });
  // The general event for packs follows the pack's own one, so the content has been handled by the
  // listeners above when it goes out.
  if (row && row->group == "Pack") Raise(Events::BuyGiftPackSuccess);
  UIModule::TipManager::ShowTip(ToolModule::StringTool::GetLocalization("ShopPanel_BuySuccess"));
  // Nobody waits for the flight: the callback ends now and the task goes on by itself.
  if (isGems) FlyGems(std::move(flight), isDoubled).Forget();
  engine::Log::Info("购买成功");
}

// The text is taken by value because the coroutine outlives the call and must own what it uses
// after the wait.
engine::Task<> ShopManager::FlyGems(std::string flight, bool isDoubled) {
  co_await engine::Seconds(1);
  if (!flight.empty()) Raise(Events::ShopRewardFlyAni, flight);
  if (isDoubled) Raise(Events::ShopDoubleGem);
  // Raised even when there is no flight, so that the false from GiveGems does not remain the last
  // word.
  Raise(Events::GemNoUpdateUI, true);
}

// By the week, by the day, or once for all.
void ShopManager::Count(const std::string& productId, const GlobalShopInfo* row) {
  PlayerShopData& record = Record();
  // Only packs with a positive limit are counted; a limit of 0 leaves no trace in the record.
  if (row && row->group == "Pack" && row->limitCount > 0) ++record.cardPackBuyCountNowWeek[productId];
  // A product without an entry is not restricted and is left alone. The number stops at 0: from 1
  // it goes to 0, and from 0 it stays there.
  if (int* left = record.universalCardPurchaseRestriction.Find(productId)) *left = std::max(*left - 1, 0);
  PlayerShopData::Save();
  // Arena packages are found by their TimeKey, which holds the product's id. One that is locked or
  // past due is not settled by this purchase, and the search goes on, since several may carry the
  // same key.
  for (const auto& pack : record.arenaPackageDatas) {
    if (pack->TimeKey != productId || !pack->IsUnlocked() || pack->PackageIsPastDue()) continue;
    ArenaPackagePurchaseOrPastDue(pack);
    Raise(Events::ArenaPackageRefresh, pack);
  }
}

}  // namespace GameModule
