// How offers, funds and the hidden store look in play.
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/FundData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/ShopArenaPackInfos.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/Timer.h"
#include "game/devtools/Examples.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/offers/ArenaPackItem.h"
#include "game/ui/offers/BtnChooseCard.h"
#include "game/ui/offers/DayAwardItem.h"
#include "game/ui/offers/FundRewardItem.h"
#include "game/ui/offers/FundRewardItemUI.h"
#include "game/ui/offers/FundRewardItem_Line.h"
#include "game/ui/offers/GiftChainItem.h"
#include "game/ui/offers/MysteriousStoreItem.h"
#include "game/ui/offers/SwitchFundBtn.h"
#include "game/ui/shop/ShopPanel.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::FundType;
using SDKModule::BFIAPManager;
using StrConstants::IApId;
using TimeModule::TimeManager;
using UIFramework::PanelArgs;

namespace {

// Returns a reference to the loaded shop data. What the examples below write through it changes
// the player's record and is not undone afterwards.
DataModule::PlayerShopData& Shop() {
  return *DataManager::newUserData->playerShopData;
}

// A day is left.
void Begin(std::string_view timer) {
  TimeManager& time = TimeManager::Instance();
  // Looked up once, before anything is created, which gives three cases: a missing timer is
  // created, a completed one is restarted, and a running one keeps its remaining time.
  const auto known = time.GetTimer(timer);
  // 23.4 hours are 23 hours and 24 minutes, so a new timer starts somewhat below a full day.
  if (!known) time.CreateTimer(timer, engine::TimeSpan::Hours(23.4), true);
  if (known && known->IsCompleted()) known->Restart(engine::TimeSpan::Hours(23.4), true);
}

PanelArgs Product(std::string_view timer, std::string_view id) {
  // The timer is started before the product is returned, so the offer is already running when the
  // panel opens.
  Begin(timer);
  return {BFIAPManager::GetProduct(id)};
}

std::shared_ptr<DataModule::ArenaPackageData> ArenaPack() {
  // Init is not waited for, yet the packs are read on the next line. They must therefore be in the
  // list by the time the call returns, or at(2) throws.
  if (Shop().arenaPackageDatas.empty()) ShopManager::Instance().Init().Forget();
  const auto pack = Shop().arenaPackageDatas.at(2);
  // Marks the pack as unlocked at this moment by the game's clock. This goes to the shared record,
  // so the panel, the cell and the shop page all see it.
  pack->UnlockTime = TimeManager::Instance().GetNetworkTime();
  // The pack's own TimeKey names its timer. The arena panel uses the same key again to find the
  // product.
  Begin(pack->TimeKey);
  return pack;
}

// Half of its levels are reached, and the first are claimed.
std::shared_ptr<DataModule::FundData> Fund(FundType type) {
  FundManager& funds = FundManager::Instance();
  // Loads the funds at most once, and has to come before GetFundData, whose result is used without
  // a check.
  if (!funds.hadInit) funds.Init().Forget();
  const auto fund = funds.GetFundData(type);
  // Adds just the activity that is missing for level 5. If that level needs 500 and 120 are there,
  // 380 are added. A fund that is already at level 5 or above is left alone, so repeated calls do
  // not pile up.
  if (fund->currentLevel < 5) funds.AddActivity(type, funds.GetLevelData(type, 5)->Need - fund->currentActivity);
  // Claims are written only while level 1 can still be claimed. Levels 4 and 5 stay reached but
  // unclaimed, and the row and cell examples below show exactly those two.
  if (fund->fundItem[0]->CanClaim(1)) fund->fundItem[0]->hadClaimLevel = {1, 2, 3};
  return fund;
}

PanelArgs FundScreen(FundType type) {
  // Static because the arguments carry its address. A local vector would be gone before the panel
  // could read it.
  static const std::vector<FundType> tabs{FundType::CardFund, FundType::SummonFund, FundType::MainCityPass};
  return {Fund(type), &FundManager::Instance().GetLevels(type), &tabs};
}

MysteriousStoreManager::Offer StoreOffer(std::size_t place) {
  // The store is brought up to date before its offers are read, so that the list is filled. A
  // place beyond its end makes at throw.
  MysteriousStoreManager::Instance().EnsureStoreFresh(false);
  return MysteriousStoreManager::Instance().GetDisplayStoreData().at(place);
}

const Examples::Entry special("SpecialOfferGiftPackPanel",
                              [] { return Product(StrConstants::TimerKeys::SpecialOffer, IApId::SpecialOffer); });
const Examples::Entry elite("ElitePackGiftPackPanel",
                            [] { return Product(StrConstants::TimerKeys::ElitePack, IApId::ElitePack); });
const Examples::Entry arena("ArenaGiftPackPanel", [] {
  const auto pack = ArenaPack();
  // The record, its config and its product all come from the one pack, so they cannot disagree.
  return PanelArgs{pack, pack->GetArenaPackageConfig(), BFIAPManager::GetProduct(pack->TimeKey)};
});
const Examples::Entry arenaCell("ArenaPackItem", [](UIModule::ArenaPackItem& cell) { cell.UpdateInfo({ArenaPack()}); });
const Examples::Entry arenaTab("ShopPanel/Arena", [](UIModule::ShopPanel& page) {
  // Called for its effects alone: the packs are loaded, one is unlocked and its timer runs. The
  // page then finds them by itself, so this must come before ShowArena.
  ArenaPack();
  page.ShowArena();
});
const Examples::Entry pushed("TimingPushGiftPackPanel", [] { return PanelArgs{0}; });
const Examples::Entry choice("CustomSelectCardPanel", [] { return PanelArgs{2, true}; });
const Examples::Entry chosen("BtnChooseCard", [](UIModule::BtnChooseCard& cell) {
  cell.Init("1007", 60, DataModule::RareLevel::SSR, true);
});
const Examples::Entry newcomer("MultistageNewcomerPackageV1Panel", [] {
  // Comes before the loop, so that the stages are up to date before their times are changed.
  MultistageNewcomerPackageManager::Instance().UpdateData();
  for (const auto& stage : Shop().multistageNewcomerPackageData) {
    // Puts every stage's AppearTime one minute after the present by the game's clock, whatever
    // time was stored there before.
    stage->AppearTime = TimeManager::Instance().GetNetworkTime() + engine::TimeSpan::Minutes(1);
  }
  return PanelArgs{0};
});
const Examples::Entry day("DayAwardItem",
                          [](UIModule::DayAwardItem& cell) { cell.Init(2, false, "20006:60;20012:20", true); });
// The same class and the same values as DayAwardItem under another name, so the two can be
// compared side by side.
const Examples::Entry dayNew("NewMultistageNewcomerPackagePanel_DayAwardItem",
                             [](UIModule::DayAwardItem& cell) { cell.Init(2, false, "20006:60;20012:20", true); });
const Examples::Entry fund("FundPanel", [] { return FundScreen(FundType::CardFund); });
const Examples::Entry pass("FundPanel/Pass", [] { return FundScreen(FundType::MainCityPass); });
const Examples::Entry fundTab("SwitchFundBtn",
                              [](UIModule::SwitchFundBtn& tab) { tab.UpdateInfo(FundType::CardFund, true); });
const Examples::Entry fundRow("FundRewardItem_Line", [](UIModule::FundRewardItem_Line& row) {
  // Fund runs first because it also loads the funds, and the level looked up on the next line
  // depends on that.
  const auto record = Fund(FundType::CardFund);
  row.UpdateInfo(*FundManager::Instance().GetLevelData(FundType::CardFund, 5), record);
});
const Examples::Entry fundCell("FundRewardItem", [](UIModule::FundRewardItem& cell) {
  const auto record = Fund(FundType::CardFund);
  // Level 4 is the first one that Fund leaves unclaimed when it writes the claims for 1, 2 and 3.
  cell.UpdateInfo("Free", *FundManager::Instance().GetLevelData(FundType::CardFund, 4), record);
});
const Examples::Entry fundReward("FundRewardItemUI", [](UIModule::FundRewardItemUI& cell) {
  // Sets the claimed state directly, so neither a fund nor its progress is needed to see it.
  cell.UpdateInfo(UIModule::OfferParts::Read("20006:50").front(),
                  UIModule::FundRewardItemUI::RewardItemState::HadClaim);
});
const Examples::Entry store("MysteriousStorePanel", [] {
  // The panel gets no arguments and reads the store itself, so the store has to be fresh before it
  // opens.
  MysteriousStoreManager::Instance().EnsureStoreFresh(false);
  return PanelArgs();
});
const Examples::Entry storeCell("MysteriousStoreItem",
                                [](UIModule::MysteriousStoreItem& cell) { cell.InitItem(StoreOffer(0)); });
const Examples::Entry storeQuestion("MysteriousStoreAffirmPanel", [] {
  const auto offer = StoreOffer(1);
  // Joins id and count into the usual reward string, so an offer of 5 pieces of 20006 becomes
  // 20006:5. The offer goes along as well, so that both describe the same purchase.
  return PanelArgs{RewardConfig(offer->AssetsInfoId + ":" + std::to_string(offer->Count), {}), 41, offer};
});
const Examples::Entry chain("GiftChainPanel2", [] {
  // It runs on weekends, once its test has begun.
  auto& gifts = GiftChainManager2::Instance();
  // Switches the flag on and remembers what it was, so the chain can be loaded on any day.
  const bool isOn = std::exchange(GiftChainManager2::isOn, true);
  if (gifts.GetGiftChain2CutDownStr().empty()) gifts.Init().Forget();
  // Puts the old value back at once. Init is not waited for, so only the part of it that runs
  // before it first pauses sees the flag switched on.
  GiftChainManager2::isOn = isOn;
  return PanelArgs{&GiftChainManager2::GetGifts(), "1"};
});
const Examples::Entry dayChain("GiftChainPanel", [] {
  const std::string name(StrConstants::GiftChainIds::GiftChain1);
  // The timer's key is the chain's name followed by a fixed suffix. Both parts are turned into
  // std::string so that they can be joined.
  Begin(name + std::string(StrConstants::GiftChainIds::TimerKey));
  // Overwrites the stored buy id of this chain, so the example opens at the same point each time.
  Shop().giftChainData.giftChainBuyIdDic[name] = 1;
  return PanelArgs{name, "main_menu"};
});
const Examples::Entry gift("GiftChainItem", [](UIModule::GiftChainItem& cell) {
  cell.UpdateInfo({1, {}, "-1", "20006:20", {}}, 0, "main_menu");
});

}  // namespace

}  // namespace GameModule
