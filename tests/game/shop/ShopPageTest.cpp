// The shop's page, as a player uses it, in both arts.
#include "engine/base/Log.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/PanelProbe.h"
#include "engine/ui/Panels.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/records/UserWeeklyActivityData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/devtools/Examples.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/framework/AdButtonExtend.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/shop/BtnBuyCardItem.h"
#include "game/ui/shop/BtnBuyCoinItem.h"
#include "game/ui/shop/BtnHumanPackItem.h"
#include "game/ui/shop/ShopPanel.h"
#include "tests/kit/GameRun.h"
#include "tests/kit/Tuned.h"

namespace {

using DataModule::DataManager;
using engine::PanelProbe;
using GameModule::ExampleGame;
using GameModule::UserResourcesManager;
using StrConstants::ResourcesId;

// The element must exist below the cell and carry a label, since neither result is checked before
// use.
std::string Of(const engine::SceneObject& cell, std::string_view element) {
  return cell.Find(element)->Get<engine::Label>()->GetText();
}

// Runs each test once in the new art and once in the old, chosen by the parameter. The constructor
// starts an example game and opens the shop's page; the tests then tap, call the page or change
// the records, let time pass, and compare labels with what the player owns. Panels, resources and
// events are shared through the managers, so popups and rewards are cleared away between the steps
// of a test.
class ShopPage : public testing::TestWithParam<bool> {
 protected:
  ShopPage() {
    // The art is chosen before the game begins and before the page is opened, as the page's name
    // depends on it.
    ExampleGame::UseArt(GetParam());
    // A fatal assertion cannot be used in a constructor, so this one only records the failure.
    EXPECT_TRUE(ExampleGame::Begin());
    page = ExampleGame::Open(GetParam() ? "NewShopPanel" : "ShopPanel")->Get<UIModule::ShopPanel>();
    ExampleGame::Pass(0.5);
  }
  static int Has(std::string_view id) { return UserResourcesManager::Instance().GetResourceCount(id); }

  // As a member it is built before the constructor's body runs, so it stands before the game
  // begins and until the test ends.
  GameRun run;
  UIModule::ShopPanel* page = nullptr;
};

TEST_P(ShopPage, SellsCoinsOnceForAllGemsThereAre) {
  const bool newest = GetParam();
  const std::string popup = newest ? "ConfirmPurchasePanel" : "BuyResCardTwoSurePanel";
  const std::string buy = popup + (newest ? "/ImgBg/BtnBuy" : "/Root/BtnBuy");
  // The price and the goods are set by the test, so its sums do not depend on the shop's table.
  auto& coinsForGems = kit::Tuned(DataModule::DataManager::GlobalInfo->shopInfoList.Get("401"));
  coinsForGems.priceValue = "50";
  coinsForGems.rewardB = "Resources:20005,1000";
  page->ShowPrimary();
  auto* cell = page->ObjectImgBuyGoldRoot()->Child(1)->Get<UIModule::BtnBuyCoinItem>();
  // Counted once before both rounds. The second round has to end at the same coins + 1000 as the
  // first, since 49 gems do not pay a price of 50.
  const int coins = Has(ResourcesId::OutSideCoin);
  for (const int gems : {50, 49}) {
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Diamond, gems);
    cell->OnButtonExtendBtnBuyCoinItemClicked();
    ExampleGame::Pass(0.1);
    // It still grows: nothing is sold yet.
    std::ignore = PanelProbe::Tap(buy);
    // Now the popup has grown and can sell. Of the two taps that follow at once, the second must
    // neither sell nor charge again.
    ExampleGame::Pass(0.5);
    std::ignore = PanelProbe::Tap(buy);
    std::ignore = PanelProbe::Tap(buy);
    ExampleGame::Pass(2);
    EXPECT_EQ(Has(ResourcesId::OutSideCoin), coins + 1000) << gems;
    EXPECT_EQ(Has(ResourcesId::Diamond), gems == 50 ? 0 : 49);
    EXPECT_FALSE(PanelProbe::Find(popup)) << "stays";
    // The rewards of the first round would otherwise still lie over the page in the second.
    GameModule::RewardManager::HideAllRewardPanels();
    ExampleGame::Pass(1);
  }
}

TEST_P(ShopPage, FiveVideosADayBringCoins) {
  page->JumpToResPos(std::string(ResourcesId::OutSideCoin));
  ExampleGame::Pass(1);
  engine::SceneObject* cell = page->ObjectImgBuyGoldRoot()->Child(0);
  auto* video = cell->GetBelow<UIModule::AdButtonExtend>(true);
  // With this set the button pays without a video, so a tenth of a second between taps is enough.
  video->free = true;
  const int coins = Has(ResourcesId::OutSideCoin);
  // The label is read before each tap, so it has to count from (5) down to (1).
  for (int left = 5; left > 0; --left) {
    EXPECT_NE(Of(*cell, "BtnAd/AdFoot/TxtFree").find("(" + std::to_string(left) + ")"), std::string::npos);
    ASSERT_TRUE(PanelProbe::Tap(cell->Path() + "/BtnAd"));
    ExampleGame::Pass(0.1);
  }
  // A sixth tap after the last video. The sum of 500 is five times 100, so this one must bring
  // nothing.
  std::ignore = PanelProbe::Tap(cell->Path() + "/BtnAd");
  ExampleGame::Pass(1.2);
  EXPECT_EQ(Has(ResourcesId::OutSideCoin), coins + 500);
  EXPECT_EQ(Of(*cell, "ImgBuyEd/SoldFoot/TxtPurchased"), "Bought");
  DataManager::newUserData->playerAdData->InitializeVideosNumber();
  // The count is renewed in the record first; the event then makes the label show it. In the other
  // order the label would still read the old count.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::TimeToZeroRefreshFreeResUI);
  EXPECT_NE(Of(*cell, "BtnAd/AdFoot/TxtFree").find("(5)"), std::string::npos);
}

TEST_P(ShopPage, APackIsSoldOutUntilMonday) {
  int asked = 0;
  SDKModule::BFIAPManager::Instance().ask = [&](const DataModule::GlobalIAPInfo&, std::function<void(bool)> answer) {
    ++asked;
    answer(true);
  };
  engine::SceneObject* orcs = page->ObjectPacks()->Child(1);
  const std::string left =
      GetParam() ? "Limit/ImgAvailableBg/TxtAvailable/TxtAvailableNumber" : "Limit/BuyGiftLimitRoot/TxtBuyPackCount";
  const auto buy = [&] {
    // Buys through the payment directly, without the popup, so that three sales follow quickly and
    // the page has to learn of them by itself.
    SDKModule::BFIAPManager::Instance().PurchaseProduct(StrConstants::IApId::OrcPack, "shop");
    ExampleGame::Pass(0.5);
  };
  EXPECT_EQ(Of(*orcs, left), "3/3");
  for (int i = 0; i < 3; ++i) buy();
  EXPECT_EQ(Of(*orcs, left), "0/3");
  EXPECT_EQ(Of(*orcs, "Limit/Foot/TxtPrice"), "Bought");
  // A click on the sold-out pack must stop before both the popup and the payment: asked stays at
  // 3.
  orcs->Get<UIModule::BtnHumanPackItem>()->OnButtonExtendBtnHumanPackItemClicked();
  ExampleGame::Pass(0.5);
  EXPECT_EQ(asked, 3);
  EXPECT_FALSE(PanelProbe::Find("BuyGiftPackTwoSurePanel"));
  // A new week by hand: the purchases are forgotten and another card has its turn, and then the
  // event has the page redraw both.
  DataManager::newUserData->playerShopData->cardPackBuyCountNowWeek.clear();
  DataManager::newUserData->playerCoreData->userWeeklyActivityData->cycleCardType = DataModule::CycleCardType::Panda;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::TimeToMonDayZero);
  EXPECT_EQ(Of(*orcs, left), "3/3");
  EXPECT_EQ(Of(*page->ObjectWeeklyCell(), GetParam() ? "TxtName" : "TxtGiftPackName"), "Panda Master");
}

TEST_P(ShopPage, TheArenasTabGoesWithTheLastPack) {
  const auto& packs = DataManager::newUserData->playerShopData->arenaPackageDatas;
  for (const auto& pack : packs) pack->PurchaseNumber = 1;
  const engine::SceneObject* tab = page->ObjectTabGroup()->Find("BtnArena");
  const auto dot = [] { return Pipwork::BadgeManager::Instance().GetBadgeNodeNumber("Feature_Store"); };
  // One pack is left unsold, and that is enough to keep the tab and its page.
  packs[1]->PurchaseNumber = 0;
  page->ShowArena();
  EXPECT_TRUE(page->ObjectSvArena()->ActiveSelf() && tab->ActiveSelf());
  const int dots = dot();
  // The page is left before the last pack is marked as sold, so that coming back has to decide
  // anew whether the arena shows.
  page->ShowSales();
  packs[1]->PurchaseNumber = 1;
  page->ShowArena();
  EXPECT_FALSE(page->ObjectSvArena()->ActiveSelf() || tab->ActiveSelf());
  // The tab's dot goes with it, so the shop's sum falls by exactly one.
  EXPECT_EQ(dot(), dots - 1);
}

TEST_P(ShopPage, AVideoBringsCopiesOfARareCard) {
  page->ShowPrimary();
  ExampleGame::Pass(0.1);
  const auto& offers = DataManager::newUserData->playerShopData->daliyShopCardDataList;
  // The last of the day's offers is the one paid with a video. Its cell has the same index as the
  // offer in the list.
  const auto offer = offers.back();
  const auto card = DataManager::newUserData->playerCardData->userHeroCardDataDic.Get(offer->cardId);
  const int before = card->Count();
  auto* video = page->ObjectImgBuyCardRoot()->Child(offers.size() - 1)->GetBelow<UIModule::AdButtonExtend>(true);
  video->free = true;
  const engine::SceneObject& button = video->Object();
  // The middle of the button is turned into pixels, so that the press goes through the event
  // system as a finger's would.
  const engine::Vec2 middle = engine::Panels::ToPixels(button).Point(button.LocalRect().Centre());
  engine::EventSystem::Press(1, middle);
  engine::EventSystem::Release(1, middle);
  ExampleGame::Pass(1);
  EXPECT_EQ(card->Count(), before + offer->count);
  EXPECT_TRUE(offer->isBuy);
  EXPECT_TRUE(PanelProbe::Find(GetParam() ? "NewRewardPanel" : "CongratulationsGetGiftPackPanel"));
}

// Six hours pass between two videos for new offers, however one comes back to the button.
TEST_P(ShopPage, AVideoRenewsTheOffersOnceInSixHours) {
  int renewed = 0;
  // The event is raised when the offers are renewed, which makes it a count of the renewals.
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::RefreshUserDailyData, [&] { ++renewed; });
  page->ShowPrimary();
  ExampleGame::Pass(0.5);
  const engine::SceneObject& button = *page->ObjectBtnWatchAdRefresh();
  // The place is worked out once. Later taps land there whatever lies on top, as with a player who
  // keeps tapping the same spot.
  const engine::Vec2 middle = engine::Panels::ToPixels(button).Point(button.LocalRect().Centre());
  const auto tap = [&] {
    engine::EventSystem::Press(1, middle);
    engine::EventSystem::Release(1, middle);
  };
  const auto watch = [&] {
    // Also in the moment between the video and what it brings.
    for (int frame = 0; frame < 12 * 60; ++frame) {
      tap();
      ExampleGame::Pass(1. / 60);
    }
    ExampleGame::Pass(7);
  };
  watch();
  EXPECT_EQ(renewed, 1);
  // The page is left in two ways, by another tab and by hiding it. Either way it has to remember
  // the waiting time when it comes back.
  for (const auto leave : {&UIModule::ShopPanel::ShowSales, &UIModule::ShopPanel::Hide}) {
    (page->*leave)();
    ExampleGame::Pass(0.5);
    page->Show({}).Forget();
    page->ShowPrimary();
    // This tap comes before a single frame has passed since the page was shown. The button has to
    // be closed from the start and not only from its next update.
    tap();
    watch();
    EXPECT_EQ(renewed, 1);
  }
  // Seven hours are past the six of the wait, and a little over a second lets the page notice it.
  TimeModule::TimeManager::Instance().AddOffsetHours(7);
  ExampleGame::Pass(1.1);
  watch();
  EXPECT_EQ(renewed, 2);

  // In its last moment it has been seen to its end, and nobody can close it any more.
  const auto begin = [&] {
    TimeModule::TimeManager::Instance().AddOffsetHours(7);
    ExampleGame::Pass(1.1);
    tap();
  };
  const auto pass = [](int frames) {
    for (; frames > 0; --frames) ExampleGame::Pass(1. / 60);
  };
  int frames = 0;
  // Measures the video in frames, from its opening to the third renewal. The bound of 600 frames
  // keeps a video that never pays from holding the test forever.
  for (begin(); renewed < 3 && frames < 600; ++frames) pass(1);
  begin();
  // The next video is stopped three frames short of the measured length. There the close button
  // must no longer take a tap, and the next half second still has to bring the renewal.
  pass(frames - 3);
  EXPECT_FALSE(PanelProbe::Tap("RewardedVideoPanel/BtnClose"));
  pass(30);
  EXPECT_EQ(renewed, 4);
}

// What was shown on one day is sold and given on the next, whose own offers stay.
TEST_P(ShopPage, ANewDayLeavesItsOffersToThePlayer) {
  const bool newest = GetParam();
  // The records change first and the event follows, so that the page draws the new offers.
  const auto nextDay = [] {
    GameModule::ShopManager::Instance().RefreshUserDailyData();
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::RefreshDailyItem);
  };
  const auto& offers = DataManager::newUserData->playerShopData->daliyShopCardDataList;
  const auto copies = [](const std::string& id) {
    return DataManager::newUserData->playerCardData->userHeroCardDataDic.Get(id)->Count();
  };
  page->ShowPrimary();
  UserResourcesManager::Instance().SetResourceCount(ResourcesId::OutSideCoin, 100000);
  // Holds the offer itself and not its place in the list, so the old offer can still be read after
  // the list has been renewed.
  const auto shown = offers[1];
  const int before = copies(shown->cardId);
  page->ObjectImgBuyCardRoot()->Child(1)->Get<UIModule::BtnBuyCardItem>()->OnButtonExtendBtnBuyCardItemClicked();
  ExampleGame::Pass(0.5);
  // The day changes while the popup with the old offer is open.
  nextDay();
  // The same card once more.
  offers[1]->cardId = shown->cardId;
  EXPECT_TRUE(PanelProbe::Tap(newest ? "ConfirmPurchasePanel/ImgBg/BtnBuy" : "BuyResCardTwoSurePanel/Root/BtnBuy"));
  ExampleGame::Pass(2);
  // The old offer's copies are given, and today's offer stays unsold although it has the same
  // card. The sale must therefore go by the offer and not look it up by its card.
  EXPECT_EQ(copies(shown->cardId), before + shown->count);
  EXPECT_FALSE(offers[1]->isBuy);
  GameModule::RewardManager::HideAllRewardPanels();
  UIFramework::UIManager::Instance()
      .HidePanel(std::string(StrConstants::PanelPaths::CongratulationsGetGiftPackPanel))
      .Forget();
  ExampleGame::Pass(1);

  const int gems = Has(ResourcesId::Diamond);
  EXPECT_TRUE(PanelProbe::Tap(page->ObjectImgBuyCardRoot()->Child(0)->Path() + "/BtnAd"));
  ExampleGame::Pass(1);
  EXPECT_TRUE(PanelProbe::Find("RewardedVideoPanel"));
  // Now the day changes while the video runs. The seven seconds that follow let it end.
  nextDay();
  ExampleGame::Pass(7);
  EXPECT_EQ(Has(ResourcesId::Diamond), gems + offers[0]->count);
  // offers[0] is by now the new day's offer, and the video begun for the old one must not use it
  // up.
  EXPECT_FALSE(offers[0]->isBuy);
}

TEST_P(ShopPage, PopupsSellWithoutTheirPictures) {
  auto& assets = AssetsModule::AssetsManager::Instance();
  // Pictures already in memory would hide a failing load, so they are unloaded before the source
  // is made to throw for every key.
  for (const auto& asset : assets.GetMemoryUsageDetails()) assets.ForceUnloadAsset(asset.AssetName);
  // Each of them is told in the log.
  const auto log = engine::Log::SetHandler([](engine::LogLevel, std::string_view, std::string_view) {});
  assets.SetSource([](std::string key) -> engine::Task<AssetsModule::LoadedAsset> {
    throw engine::ArgumentError("no " + key);
    // Never reached, but it makes the lambda a coroutine. Without it the error would be thrown by
    // the call itself and not come out of the task when it is awaited.
    co_return AssetsModule::LoadedAsset();
  });
  std::string sold;
  SDKModule::BFIAPManager::Instance().ask = [&](const DataModule::GlobalIAPInfo& product,
                                                std::function<void(bool)> answer) {
    sold = product.id;
    answer(true);
  };
  const std::string artifacts = GetParam() ? "NewBuyArtifactGiftTwoSurePanel" : "BuyArtifactGiftTwoSurePanel";
  const struct {
    std::string popup, buy, price;
    std::string_view product;
  } kPopups[] = {
      {artifacts, "/ImgBg/BtnBuy", "/TxtBuy", StrConstants::IApId::ArtifactPack},
      {"BuyGiftPackTwoSurePanel", "/Root/ConntRoot/BtnBuy", "/TxtPriceNum", StrConstants::IApId::AllFetterGiftPack}};
  for (const auto& [popup, buy, price, product] : kPopups) {
    const engine::SceneObject* shown = ExampleGame::Open(popup);
    ExampleGame::Pass(0.5);
    // Find takes a path relative to the popup, so the leading slash is cut off:
    // "/ImgBg/BtnBuy/TxtBuy" becomes "ImgBg/BtnBuy/TxtBuy".
    EXPECT_EQ(Of(*shown, (buy + price).substr(1)), SDKModule::BFIAPManager::Instance().GetLocalizedPrice(product));
    EXPECT_TRUE(PanelProbe::Tap(popup + buy));
    ExampleGame::Pass(2);
    EXPECT_EQ(sold, product);
    EXPECT_FALSE(PanelProbe::Find(popup)) << "stays";
    GameModule::RewardManager::HideAllRewardPanels();
    ExampleGame::Pass(1);
  }
  // The source and the log's handler are shared by the whole process, so both are put back before
  // the next test.
  assets.SetSource({});
  engine::Log::SetHandler(log);
}

TEST_P(ShopPage, ScrollsToWhatIsMissing) {
  page->JumpToResPos(std::string(ResourcesId::Diamond));
  ExampleGame::Pass(1);
  // Corner 1 is an upper one and corner 0 a lower one, with y growing upwards; the checks below
  // rely on this.
  const auto top = [](const engine::SceneObject* element) { return element->WorldCorners()[1].y; };
  const float distance = top(page->ObjectSvPrimary()) - top(page->ObjectImgSellDiamondBg());
  // A positive distance means that the gems begin below the upper edge of the list, and less than
  // 120 that they stand near it and not somewhere further down.
  EXPECT_GT(distance, 0);
  EXPECT_LT(distance, 120);
  EXPECT_TRUE(page->ObjectSvPrimary()->ActiveInTree());
  // Further taps on the shop's tab lead to the free coins, and to the free wood.
  for (const auto& [step, cells] : {std::pair(2, page->ObjectImgBuyGoldRoot()), {3, page->ObjectImgBuyWoodRoot()}}) {
    page->OnSecondClick(step);
    ExampleGame::Pass(1);
    const auto list = page->ObjectSvPrimary()->WorldCorners(), free = cells->Child(0)->WorldCorners();
    // The free cell must lie wholly inside the list: its lower edge above the list's and its upper
    // edge below.
    EXPECT_GT(free[0].y, list[0].y) << step;
    EXPECT_LT(free[1].y, list[1].y) << step;
  }
}

TEST(OldPacks, TellTheCopiesOfEachCardAndStonesAreBoughtAtOnce) {
  GameRun run;
  ExampleGame::UseArt(false);
  ASSERT_TRUE(ExampleGame::Begin());
  std::string sold;
  // The request is only noted and never answered. The sale stays open and no reward covers the
  // screen.
  SDKModule::BFIAPManager::Instance().ask = [&](const DataModule::GlobalIAPInfo& product, std::function<void(bool)>) {
    sold = product.id;
  };
  ASSERT_TRUE(ExampleGame::Open("BtnAbilityStonePackItemB"));
  ExampleGame::Pass(0.5);
  EXPECT_TRUE(PanelProbe::Tap("BtnAbilityStonePackItemB"));
  // The product is asked for right after the tap, with no popup in between.
  EXPECT_EQ(sold, StrConstants::IApId::RuneStonePack2);

  const engine::SceneObject* pack = ExampleGame::Open("BtnHumanPackItem");
  ExampleGame::Pass(0.5);
  const auto copies = [&](int tile) {
    return Of(*pack->Find("Rewards/RewardRoot")->Child(tile), "ImgProgressBg/TxtProgress");
  };
  const std::string card = DataManager::newUserData->playerShopData->userHumanPackCofig.begin()->first;
  const auto record = DataManager::newUserData->playerCardData->userHeroCardDataDic.Get(card);
  const std::string other = copies(1);
  // Seven copies of the first card are given while the pack is shown. Its tile has to follow at
  // once, and the next tile must keep its text.
  GameModule::HeroCardManager::Instance().GetCard(card, 7, GameModule::CurrencyTransactionSceneType::none);
  // The label reads as owned/needed, so the part before the slash is compared: from "12/50" that
  // would be "12".
  EXPECT_EQ(copies(0).substr(0, copies(0).find('/')), record->count);
  EXPECT_EQ(copies(1), other);
  // Receiving the card may have opened reward panels, which would take the tap meant for the pack.
  GameModule::RewardManager::HideAllRewardPanels();
  ExampleGame::Pass(1);
  // The whole pack is its button.
  EXPECT_TRUE(PanelProbe::Tap("BtnHumanPackItem/Rewards/RewardRoot/Tile"));
  ExampleGame::Pass(1);
  EXPECT_TRUE(PanelProbe::Find("BuyGiftPackTwoSurePanel"));
}

// Plays the real lobby and not the example page, so the way through the tabs and counters is
// tested too.
TEST(ShopPageRun, IsAPageOfTheLobby) {
  GameRun run;
  run.Play();
  run.Seconds(1);
  run.Tap("BottomBackGround/MetaSwitchBtn10001");
  run.Seconds(4);
  EXPECT_TRUE(run.Shows("NewShopPanel/SvSalesB"));
  // A second tap on the tab that is already open moves on within the shop, from the sales to the
  // primary page.
  run.Tap("BottomBackGround/MetaSwitchBtn10001");
  run.Seconds(1);
  EXPECT_TRUE(run.Shows("NewShopPanel/SvPrimary"));
  // From the battle page, a counter leads to what it counts.
  run.Tap("BottomBackGround/MetaSwitchBtn10003");
  run.Seconds(1);
  // The tap on the gems has to change the lobby's page and also choose the right part of the shop.
  run.Tap("UserResourceUIGem");
  run.Seconds(2);
  EXPECT_TRUE(run.Shows("NewShopPanel/SvPrimary"));
}

// Gives each test of the fixture both values, false and true, and names the runs Old and New.
INSTANTIATE_TEST_SUITE_P(Arts, ShopPage, testing::Bool(),
                         [](const auto& art) { return std::string(art.param ? "New" : "Old"); });

}  // namespace
