// The screens of offers: each sells once, closes when its offer has ended, and leaves the counters counting.
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/data/records/FundData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "tests/game/ui/PanelKit.h"

namespace GameModule {
namespace {

using DataModule::DataManager;
using SDKModule::BFIAPManager;
using StrConstants::Events;
using StrConstants::IApId;
using StrConstants::PanelPaths;

// Opens the screens of offers on a fixed day, raises the events the game would raise, and lets
// seconds pass between the steps. The tests then compare what is shown with what the player's
// record holds. Payments are answered by a function of the fixture, so a purchase is settled
// within the tap. Many steps fall on purpose into the moments in which a panel grows, moves or
// closes, so the lengths of the waits matter.
class OfferScreens : public kit::Panels {
 protected:
  OfferScreens() {
    UseFlags(R"({"ArtVisualV1": 1})");
    UseShippedTables();
    NewPlayer();
    SetTime(engine::DateTime(2026, 3, 4, 12));
    ShopManager::Instance().Init().Forget();
    // Each request is counted and granted at once. The counter shows whether a tap got as far as
    // the payment, which the goods alone could not tell.
    BFIAPManager::Instance().ask = [this](const DataModule::GlobalIAPInfo&, BFIAPManager::Answer answer) {
      ++asked;
      answer(true);
    };
  }
  static DataModule::PlayerShopData& Record() { return *DataManager::newUserData->playerShopData; }
  static void Open(std::string_view path, UIFramework::PanelArgs args) {
    Manager().ShowPanel(std::string(path), std::move(args)).Forget();
  }
  static void Raise(std::string_view event, const engine::EventArgument& argument = {}) {
    EventModule::EventManager::Instance().TriggerEvent(event, argument);
  }

  int asked = 0;
};

TEST_F(OfferScreens, APushedPackIsBoughtOnceAllIsChosen) {
  constexpr std::string_view kBuy = "NewTimingPushGiftPackPanel/Root/ConntRoot/BtnBuy";
  // A card the player does not own counts as 0, so the difference before and after a purchase also
  // works for a new card.
  const auto copies = [](std::string_view id) {
    for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
      if (card->id == id) return card->Count();
    }
    return 0;
  };
  Open(PanelPaths::NewTimingPushGiftPackPanel, {0, "main_menu"});
  Seconds(0.5);
  Raise(Events::RefreshCustomSeletSSSR, "1013");
  Raise(Events::RefreshCustomSeletSSR, "1007");
  Tap(kBuy);
  Seconds(0.1);
  // Two of three choices are made, so the tap must not ask for money. It leads to the third slot
  // instead, where the open choice is.
  EXPECT_EQ(asked, 0);
  EXPECT_TRUE(Shows("NewTimingPushGiftPackPanel/Root/ConntRoot/Goods/ChooseCustomBtnRoot/Slot3/Place3/BtnChoose3"));
  Raise(Events::RefreshCustomSeletSR, "1005");
  const int before = copies("1005");
  Tap(kBuy);
  Seconds(0.1);
  EXPECT_EQ(asked, 1);
  EXPECT_NEAR(copies("1005") - before, 120, 1);
  // The panel needs time to close after the sale, so its absence is checked only after half a
  // second.
  Seconds(0.5);
  EXPECT_FALSE(Shows("NewTimingPushGiftPackPanel"));
}

TEST_F(OfferScreens, AnOfferThatEndsWhileItsPopupGrowsClosesIt) {
  constexpr std::string_view kPopup = "NewSpecialOfferGiftPackPanel";
  const std::string path = "Prefabs/UI/NewPanelElements/SpecialOfferGiftPackPanel/NewSpecialOfferGiftPackPanel.prefab";
  Open(path, {BFIAPManager::GetProduct(IApId::SpecialOffer), "main_menu"});
  Seconds(0.1);
  // The event arrives a tenth of a second after opening, while the popup still grows. With the
  // offer still running it must change nothing.
  Raise(Events::RefreshSpecialOfferBtnActive);
  Seconds(0.5);
  EXPECT_TRUE(Shows(kPopup)) << "it is still open";
  Manager().HidePanel(path).Forget();
  Seconds(0.5);
  // The popup is opened afresh so that the second event also meets it while it grows.
  Open(path, {BFIAPManager::GetProduct(IApId::SpecialOffer), "main_menu"});
  Seconds(0.1);
  Record().hasSpecialOffer = false;
  Raise(Events::RefreshSpecialOfferBtnActive);
  // The longer wait leaves room for the growth to end and the closing to follow.
  Seconds(0.8);
  EXPECT_FALSE(Shows(kPopup));
  // The same event once more, now with the popup gone, must not bring it back.
  Raise(Events::RefreshSpecialOfferBtnActive);
  Seconds(0.5);
  EXPECT_FALSE(Shows(kPopup));
}

TEST_F(OfferScreens, AFundPaysEachLevelOnceAndItsCountersGoOn) {
  FundManager& funds = FundManager::Instance();
  funds.Init().Forget();
  funds.AddActivity(DataModule::FundType::CardFund, 4);
  funds.ShowPassPanel({DataModule::FundType::CardFund}, DataModule::FundType::CardFund, "main_menu");
  Seconds(0.6);
  // Noting starts after the panel has opened, so that raised holds only what the tap causes.
  Note(Events::GemNoUpdateUI);
  const int gems = UserResourcesManager::Instance().GetResourceCount("20006");
  const int left = funds.GetCanClaimCount(DataModule::FundType::CardFund);
  Tap("ClaimBtn");
  // The gems are in the record as soon as the tap returns, before the counters go on.
  const int won = UserResourcesManager::Instance().GetResourceCount("20006") - gems;
  EXPECT_GT(won, 0);
  EXPECT_EQ(raised, "GemNoUpdateUI- ");
  Seconds(0.3);
  // The counters are stopped at the tap and released a moment later. Without the second event they
  // would stay at the old number.
  EXPECT_EQ(raised, "GemNoUpdateUI- GemNoUpdateUI+ ");
  EXPECT_EQ(funds.GetCanClaimCount(DataModule::FundType::CardFund), left - 1);
}

TEST_F(OfferScreens, AGiftThatIsTakenUnlocksTheNextInAChain) {
  const auto& gifts = GiftChainManager2::GetGifts();
  // Marks the first count gifts with 0 as taken and the rest with -1: for count 2, gifts 0 and 1
  // are taken.
  const auto take = [&](std::size_t count) {
    for (std::size_t i = 0; i < gifts.size(); ++i) {
      Record().giftChain2Data.giftChainBuyIdDic[gifts.at(i).id] = i < count ? 0 : -1;
    }
  };
  // The panel opens with this gift still to be taken, and only then is it marked as taken. The
  // panel therefore shows the old state when the animation begins, and the mask must be held one
  // second into it.
  const auto play = [&](std::size_t gift) {
    take(gift);
    Open(PanelPaths::GiftChainPanel2, {&gifts, "1"});
    Seconds(0.5);
    take(gift + 1);
    Raise(Events::GiftChain2BeginAnimation);
    Seconds(1);
    EXPECT_TRUE(MaskManager::Instance().IsHeld()) << gift;
  };
  // While more gifts follow they move up.
  play(1);
  Seconds(3);
  // Once the movement has ended the mask must be given back, and the gift that moved up can be
  // bought.
  EXPECT_FALSE(MaskManager::Instance().IsHeld());
  EXPECT_TRUE(Shows("GiftChainItem/BFIAPButton"));
  // Closing ends it at once.
  play(gifts.size() - 2);
  // The panel is hidden one second into its animation and no time passes before the check. The
  // hiding itself has to release the mask, for the animation will not reach its end.
  Manager().HidePanel(std::string(PanelPaths::GiftChainPanel2)).Forget();
  EXPECT_FALSE(MaskManager::Instance().IsHeld());
}

TEST_F(OfferScreens, TheWeeksPacksCloseOnceTheyAreOpen) {
  engine::Layouts::SetVariant("old");
  constexpr std::string_view kPanel = "WeeklyGoldCardGiftPackPanel";
  WeeklyCardActivityManager::Instance().Init().Forget();
  const DataModule::SharedList<DataModule::GoldCardWeeklyGiftPackData>* packs = &Record().goldCardWeeklyGiftPackData;
  // With the first pack bought the panel opens on the second one.
  packs->at(0)->IsPurchase = true;
  Open(PanelPaths::WeeklyGoldCardGiftPackPanel, {packs, false, "main_menu"});
  const auto hide = [] { Manager().HidePanel(std::string(PanelPaths::WeeklyGoldCardGiftPackPanel)).Forget(); };
  Seconds(0.2);
  // Hiding comes too early here, while the panel still opens, and has no effect: two seconds later
  // it still stands.
  hide();
  Seconds(2);
  ASSERT_TRUE(Shows(kPanel));
  EXPECT_TRUE(Shows("ToggleList/BtnChangeGiftToogle2"));
  // The event's number counts from zero, so 2 shows the third pack.
  Raise(Events::RefreshGoldCardWeeklyGiftPackPanel, 2);
  EXPECT_TRUE(Shows("ToggleList/BtnChangeGiftToogle3"));
  EXPECT_FALSE(Shows("ToggleList/BtnChangeGiftToogle2"));
  hide();
  Seconds(0.5);
  EXPECT_FALSE(Shows(kPanel));
}

TEST_F(OfferScreens, TheHiddenStoreCrossesOutWhatWasBought) {
  MysteriousStoreManager::Instance().EnsureStoreFresh(false);
  const auto offer = MysteriousStoreManager::Instance().GetDisplayStoreData().front();
  const int price =
      MysteriousStoreManager::CalculateTheTotalValue(offer->Count, offer->GetSinglePrice(), offer->Discount);
  // The player gets exactly the price, so a sale leaves nothing over and a wrong price would show.
  UserResourcesManager::Instance().SetResourceCount("20006", price);
  Open(PanelPaths::NewMysteriousStorePanel, {});
  Seconds(0.5);
  Tap("NewMysteriousStorePanel/Root/Frame/ScrollView/Content/NewMysteriousStoreItem");
  Seconds(0.5);
  Tap("ConfirmPurchasePanel/ImgBg/BtnBuy");
  Seconds(0.1);
  EXPECT_TRUE(offer->IsGet);
  // An offer may itself consist of gems. Then its own count is what remains after paying.
  EXPECT_EQ(UserResourcesManager::Instance().GetResourceCount("20006"),
            offer->AssetsInfoId == "20006" ? offer->Count : 0);
  EXPECT_TRUE(Shows("NewMysteriousStoreItem/Foot/PurchasedText"));
}

TEST_F(OfferScreens, TheHiddenStoreSellsAnOfferOnceHoweverQuickTheFinger) {
  engine::Layouts::SetVariant("old");
  MysteriousStoreManager& store = MysteriousStoreManager::Instance();
  store.EnsureStoreFresh(false);
  const auto offer = store.GetDisplayStoreData().front();
  // 100 gems would pay for two sales at 41, so a lack of money cannot be what stops the second.
  // One sale leaves 59, two would leave 18.
  UserResourcesManager::Instance().SetResourceCount("20006", 100);
  const RewardConfig goods("20005:500", CurrencyTransactionSceneType::mysteriousStore_Item_buy);
  Open(PanelPaths::MysteriousStoreAffirmPanel, {goods, 41, offer});
  Seconds(0.5);
  Tap("MysteriousStoreAffirmPanel/Root/TitleBg/BtnBuy");
  // It closes already.
  static_cast<void>(engine::PanelProbe::Tap("MysteriousStoreAffirmPanel/Root/TitleBg/BtnBuy"));
  Seconds(0.5);
  EXPECT_EQ(UserResourcesManager::Instance().GetResourceCount("20006"), 59);
  EXPECT_TRUE(offer->IsGet);
}

}  // namespace
}  // namespace GameModule
