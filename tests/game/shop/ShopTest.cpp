// What the shop sells: every purchase gives what was promised, once, and is counted before anybody draws it anew.
#include <set>

#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobaMultistageNewcomerPackageInfo.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/tables/ShopArenaPackInfos.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/PanelPops.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/meta/shop/ShopManager.h"
#include "tests/game/ui/PanelKit.h"
#include "tests/kit/Tuned.h"

namespace GameModule {
namespace {

using DataModule::PackConfig;
using DataModule::TimingPushGiftPackType;
using SDKModule::BFIAPManager;
using StrConstants::Events;
using StrConstants::IApId;
using testing::ElementsAre;
using testing::Pair;

// Sets up a shop with known figures, a new player and a fixed clock. The figures go in before the
// player and the shop are made, so that the first draw of offers already uses them. Purchases are
// answered by the fixture in place of a store: at once, or by SayYes() when isLate is set.
class Shop : public kit::Panels {
 protected:
  Shop() {
    UseShippedTables();
    SetFigures();
    NewPlayer();
    SetTime(engine::DateTime(2026, 3, 4, 12));
    ShopManager::Instance().Init().Forget();
    BFIAPManager::Instance().ask = [this](const DataModule::GlobalIAPInfo&, BFIAPManager::Answer answer) {
      // A late answer is kept in answer_ and the purchase stays open. The cast to void gives both
      // branches the same type, which the conditional needs.
      isLate ? void(answer_ = answer) : answer(true);
    };
  }
  // What the tests count on.
  static void SetFigures() {
    const auto& shop = Tables().shopInfoList;
    // In a price, x1 stands for the number of cards: "10*x1" with 30 cards makes 300, and "20*x1"
    // with 10 cards makes 200. IsStockedForANewPlayer counts on these results.
    for (const auto& [id, price, goods] : {std::tuple("101", "0", "Resources:20006,10"),
                                           {"102", "10*x1", "Card:C,30"},
                                           {"103", "10*x1", "Card:C,20"},
                                           {"104", "20*x1", "Card:R,10"},
                                           {"105", "0", "Card:E,3"},
                                           {"106", "0", "Card:L,1"}}) {
      kit::Tuned(shop.Get(id)).priceValue = price;
      kit::Tuned(shop.Get(id)).rewardB = goods;
    }
    // These limits come back in the same order, 3, 3, 2, 2, as the purchases of wild cards that
    // are left.
    for (const auto& [id, count] : {std::pair("201", 3), {"202", 3}, {"203", 2}, {"204", 2}}) {
      kit::Tuned(shop.Get(id)).limitCount = count;
    }
    // The plain amount of the gem product. Its first purchase gives twice as much, 1000.
    kit::Tuned(shop.Get("302")).rewardB = "Resources:20006,500";
    kit::Tuned(shop.Get("702")).rewardB = "Card:1025,10;Card:1021,30;Card:1024,60";
    // Over the three days the gems add up to 60 + 60 + 80 = 200, which the test of this pack
    // checks at its end.
    auto& newcomers = kit::Tuned(Tables().multistageNewcomerPackage[0]);
    newcomers.day1RewardsB = "20006:60;20005:1000;1013:8";
    newcomers.day2RewardsB = "20006:60;20012:20";
    newcomers.day3RewardsB = "20006:80;20013:10";
    kit::Tuned(Tables().globalGiftChainInfos_chain2[0]).rewardsB = "20006:20";
  }
  static DataModule::PlayerShopData& Record() { return *DataModule::DataManager::newUserData->playerShopData; }
  static int Balance(std::string_view id) { return UserResourcesManager::Instance().GetResourceCount(id); }
  // A card that is not in the player's list counts as 0 copies, so the callers can subtract
  // without asking first.
  static int Copies(std::string_view id) {
    for (const auto& card : DataModule::DataManager::newUserData->playerCardData->userHeroCardDataList) {
      if (card->id == id) return card->Count();
    }
    return 0;
  }
  // The answer is noted when the purchase is settled, so with isLate nothing is added before
  // SayYes(). The tenth of a second lets the frames run in which the goods are given.
  void Buy(std::string_view product) {
    BFIAPManager::Instance().PurchaseProduct(product, "shop",
                                             [this](bool bought) { answers += bought ? "yes " : "no "; });
    Seconds(0.1);
  }
  void SayYes() {
    // Emptied before it is called, so one purchase is answered once, and another one begun
    // meanwhile can leave its own answer. There must be an open purchase.
    std::exchange(answer_, {})(true);
    Seconds(0.1);
  }

  std::string answers;
  // Has to be set before the purchase it is meant for, as it is read when the store is asked.
  bool isLate = false;

 private:
  BFIAPManager::Answer answer_;
};

TEST_F(Shop, IsStockedForANewPlayer) {
  std::vector<std::pair<int, int>> offers;
  for (const auto& offer : Record().daliyShopCardDataList) {
    offers.emplace_back(offer->count, offer->price);
    EXPECT_NE(offer->cardId, "1001") << "the gold mine";
  }
  // Pairs of count and price. A price of "0" gives 0 in the first row, but -1 in the rows for E
  // and L.
  EXPECT_THAT(offers, ElementsAre(Pair(10, 0), Pair(30, 300), Pair(20, 200), Pair(10, 200), Pair(3, -1), Pair(1, -1)));
  for (const PackConfig* pack :
       {&Record().userHumanPackCofig, &Record().userOrcPackCofig, &Record().userMachinePackCofig,
        &Record().userUndeadPackCofig, &Record().userArtifactPackCofig, &Record().userCommonCardPackCofig,
        &Record().userAllFetterPackCofig}) {
    EXPECT_GE(pack->size(), 3u);
  }
  for (int day = 0; day < 20; ++day) {
    std::set<std::string> cards;
    // insert() tells by its second value whether the card was new to the set, so a card offered
    // twice on one day fails. The check comes before the redraw, so the first round looks at the
    // initial stock.
    for (const auto& offer : Record().daliyShopCardDataList) EXPECT_TRUE(cards.insert(offer->cardId).second);
    ShopManager::Instance().RefreshUserDailyData();
  }
  // What was sold before a new day began stays with that day.
  const auto offer = Record().daliyShopCardDataList[1];
  // The offer in hand belongs to the old day. Recording it after the change must not mark one of
  // the new offers as bought.
  ShopManager::Instance().DayBegins();
  ShopManager::Instance().RecordBuyDaliyReward(offer);
  for (const auto& each : Record().daliyShopCardDataList) EXPECT_FALSE(each->isBuy);
}

TEST_F(Shop, PacksAreDrawnAnewAndCountedBeforeTheirCellsHear) {
  EXPECT_THAT(Record().userOrcPackCofig, ElementsAre(Pair("1025", 10), Pair("1021", 30), Pair("1024", 60)));
  std::vector<int> seen;
  // The count is read at the moment the event arrives. Seeing 1, 2, 3 shows that each purchase was
  // counted first; otherwise a listener would draw an old number.
  EventModule::EventManager::Instance().StartListening(
      Events::BuyOrcGiftPack, [&] { seen.push_back(Record().cardPackBuyCountNowWeek.Get(IApId::OrcPack)); });
  const int hero = Copies("1025"), epic = Copies("1021");
  for (int purchase = 0; purchase < 3; ++purchase) {
    // A copy, because the purchase replaces the contents of the record. The reference below shows
    // the new draw.
    const PackConfig before = Record().userOrcPackCofig;
    Buy(IApId::OrcPack);
    const PackConfig& now = Record().userOrcPackCofig;
    ASSERT_EQ(now.size(), 3u);
    // No other legend of the orcs may be drawn.
    EXPECT_EQ(now.begin()->first, "1025");
    for (std::size_t slot = 0; slot < 3; ++slot) {
      // A draw changes the cards but not the amounts, which stay 10, 30 and 60. The first slot
      // keeps its card as well.
      EXPECT_EQ(now.begin()[slot].second, before.begin()[slot].second);
      if (slot > 0) EXPECT_NE(now.begin()[slot].first, before.begin()[slot].first);
    }
  }
  EXPECT_THAT(seen, ElementsAre(1, 2, 3));
  // Three packs of 10 are 30 copies, less the one that unlocks the card. For the epic the first
  // pack alone gives 30, and a later draw may bring it again, hence "at least".
  EXPECT_GE(Copies("1025") - hero, 29) << "the first one unlocks it";
  EXPECT_GE(Copies("1021") - epic, 29);
  ShopManager::Instance().WeekBegins();
  EXPECT_EQ(Record().cardPackBuyCountNowWeek.Get(IApId::OrcPack), 0);
}

TEST_F(Shop, GemsCountTwiceOnceWhateverHappensMeanwhile) {
  std::vector<std::string> flights;
  EventModule::EventManager::Instance().StartListening(Events::ShopRewardFlyAni,
                                                       [&](const std::string& text) { flights.push_back(text); });
  // Somebody who fails does not keep the player from what he has bought.
  EventModule::EventManager::Instance().StartListening(Events::GemNoUpdateUI,
                                                       [] { throw std::runtime_error("a broken counter"); });
  const int before = Balance("20006");
  Buy(IApId::Gem2);
  // Marked by the first purchase, so that the second one counts once: 1000 + 500 = 1500.
  EXPECT_TRUE(Record().doubleGemsData.Get(IApId::Gem2)) << "marked in the frame in which it is given";
  Buy(IApId::Gem2);
  EXPECT_EQ(Balance("20006") - before, 1500);
  // The flights are told later than the gems are given, so the test waits for them. The first text
  // already carries the doubled amount.
  Seconds(1.2);
  EXPECT_THAT(flights, ElementsAre("Resources:20006,1000;2", "Resources:20006,500;2"));
  EXPECT_EQ(answers, "yes yes ");
}

TEST_F(Shop, APushedPackGivesWhatWasChosenWhenItsTimeHasPassed) {
  Record().timingPushGiftPackType = TimingPushGiftPackType::CardCustom;
  ShopManager& shop = ShopManager::Instance();
  const int before[] = {Copies("1013"), Copies("1007"), Copies("1005")};
  // Asks for more than is on offer: 9999 copies are cut down to 30, and the gems are not among the
  // goods of this pack, so they are left out.
  shop.RecordCustomRewardParts("Card:1013,9999;Card:1007,60;Card:1005,120;Resources:20006,5000");
  // The store answers after the choice and the kind of pack have changed. What counts is the
  // choice at the time of the purchase, so the cards come and not the props.
  isLate = true;
  const int gems = Balance("20006");
  Buy(IApId::CardCustomPack);
  shop.RecordCustomRewardParts("Prop:3010,15");
  Record().timingPushGiftPackType = TimingPushGiftPackType::PropCustom;
  SayYes();
  // The first copy of a card unlocks it.
  EXPECT_NEAR(Copies("1013") - before[0], 30, 1);
  EXPECT_NEAR(Copies("1007") - before[1], 60, 1);
  EXPECT_NEAR(Copies("1005") - before[2], 120, 1);
  EXPECT_EQ(Balance("20006"), gems) << "only what was offered can be chosen";
  // The purchase belonged to the earlier pack, so it must not mark the one that took its place as
  // bought.
  EXPECT_FALSE(Record().timingPushGiftPlayerBuyCdIng) << "the next pack is still on offer";
}

TEST_F(Shop, CountsWildCardsAndTheTimeOfArenaPacks) {
  auto& left = Record().universalCardPurchaseRestriction;
  std::vector<int> counts;
  for (const auto& [product, count] : left) counts.push_back(count);
  EXPECT_THAT(counts, ElementsAre(3, 3, 2, 2));
  for (int i = 0; i < 3; ++i) Buy(IApId::UniversalCard_4);
  EXPECT_EQ(left.Get(IApId::UniversalCard_4), 0);

  auto& packs = Record().arenaPackageDatas;
  ASSERT_EQ(packs.size(), 15u);
  EXPECT_TRUE(ShopManager::Instance().GetShowArenaPackData().empty());
  // A copy of the pointer and not a reference into the list, since the list is changed further
  // down and the record is compared again at the end.
  const auto pack = packs[1];
  pack->UnlockTime = TimeModule::TimeManager::Instance().GetNetworkTime();
  EXPECT_THAT(ShopManager::Instance().GetShowArenaPackData(), ElementsAre(pack));
  // An unlock date 400 days ahead can only come from a clock that was ahead. The pack stays on
  // offer instead of vanishing until then.
  pack->UnlockTime = pack->UnlockTime.AddDays(400);
  EXPECT_THAT(ShopManager::Instance().GetShowArenaPackData(), ElementsAre(pack)) << "the clock was wrong for a while";
  int refreshed = 0;
  EventModule::EventManager::Instance().StartListening(Events::ArenaPackageRefresh, [&] { ++refreshed; });
  // The pack's TimeKey is the id of its product too.
  Buy(pack->TimeKey);
  EXPECT_EQ(pack->PurchaseNumber, 1);
  EXPECT_TRUE(ShopManager::Instance().GetShowArenaPackData().empty());
  // Several cells may report the same end. Three reports raise one refresh, which makes two with
  // that of the purchase.
  for (int i = 0; i < 3; ++i) ShopManager::Instance().TellArenaPackIsOver(pack);
  EXPECT_EQ(refreshed, 2) << "the purchase, and the end once";
  // A row put in the middle gets a record of its own.
  packs.erase(packs.begin() + 4);
  ShopManager::Instance().Init().Forget();
  ASSERT_EQ(packs.size(), 15u);
  EXPECT_EQ(packs[4]->Id, "5");
  EXPECT_EQ(packs[1], pack);
}

TEST_F(Shop, TheNewcomersPackPaysOutOverThreeDays) {
  // An hour before midnight, and before Init(), because the 48 hours of the offer count from here.
  SetTime(engine::DateTime(2026, 3, 4, 23));
  auto& packs = MultistageNewcomerPackageManager::Instance();
  packs.Init().Forget();
  EXPECT_TRUE(packs.isShowMultistageNewBieGiftPackPanel);
  const int gems = Balance("20006"), coins = Balance("20005");
  Buy(IApId::starterpack1);
  EXPECT_EQ(Balance("20006") - gems, 60);
  EXPECT_EQ(Balance("20005") - coins, 1000);
  EXPECT_FALSE(packs.IsAwardDue(0));
  // One hour after the purchase the next award is due: the calendar day counts, not 24 hours.
  SetTime(engine::DateTime(2026, 3, 5, 0));
  EXPECT_TRUE(packs.IsAwardDue(0));
  packs.GetDayAward(0);
  EXPECT_FALSE(packs.IsAwardDue(0)) << "the third award comes a day later";
  SetTime(engine::DateTime(2026, 3, 6, 23));
  EXPECT_TRUE(packs.IsAwardDue(0));
  // The offer began on the 4th at 23:00, so it is still shown on the 6th at 22:00 and gone at
  // 23:00 sharp.
  for (const int hour : {22, 23}) {
    SetTime(engine::DateTime(2026, 3, 6, hour));
    packs.RefreshIsShowMultistageNewBieGiftPack();
    EXPECT_EQ(packs.isShowMultistageNewBieGiftPackPanel, hour == 22) << "48 hours after the first look it goes";
  }
  // Two flags with different ends: the panel's offer ends with its time, while the pack as a whole
  // stays until the last award is taken.
  EXPECT_TRUE(packs.isShowMultistageNewBieGiftPack) << "an award is left";
  packs.GetDayAward(0);
  EXPECT_FALSE(packs.isShowMultistageNewBieGiftPack);
  EXPECT_EQ(Balance("20006") - gems, 200);
}

TEST_F(Shop, TheNewcomersPackThatWasBoughtInATimeToComePaysFromNowOn) {
  auto& packs = MultistageNewcomerPackageManager::Instance();
  // The clock is a year ahead for the first look and the purchase, so both get dates in 2027.
  SetTime(engine::DateTime(2027, 3, 4, 23));
  packs.Init().Forget();
  Buy(IApId::starterpack1);
  // UpdateData() finds those dates in the future and counts from the present instead. Seen from
  // the 4th, the next award is due on the 5th, and the 48 hours end on the 6th at 23:00.
  for (const int day : {4, 5}) {
    SetTime(engine::DateTime(2026, 3, day, 23));
    packs.UpdateData();
    EXPECT_EQ(packs.IsAwardDue(0), day == 5);
  }
  EXPECT_TRUE(packs.isShowMultistageNewBieGiftPackPanel);
  SetTime(engine::DateTime(2026, 3, 6, 23));
  packs.UpdateData();
  EXPECT_FALSE(packs.isShowMultistageNewBieGiftPackPanel) << "48 hours after that date was right again";
}

TEST_F(Shop, OneOfferFollowsALostBattle) {
  auto& tips = PacksTipManager::Instance();
  tips.Init().Forget();
  PacksTipManager::opensPacks = true;
  MultistageNewcomerPackageManager::Instance().Init().Forget();
  auto& core = *DataModule::DataManager::newUserData->playerCoreData;
  core.PlayerGameCount = 5;
  // Queue() returns how many offers were lined up. After a loss that is one, although the
  // newcomers' pack and the tips are both set up.
  const auto offers = [](bool isVictory) {
    PanelPops::BattleEnd end(isVictory);
    return end.Queue(GameEndPanelPopType::ClimbPanelEnd, 1);
  };
  EXPECT_EQ(offers(true), 0);
  EXPECT_EQ(offers(false), 1);
}

TEST_F(Shop, ThePushedPackTurnsEveryOtherMidnightAlsoWhileNobodyPlays) {
  // Set by hand, as the fixture does not run the game's own start.
  GameManager::Instance().InitComplete = true;
  Record().canTimingPushGiftPackage = true;
  auto& tips = PacksTipManager::Instance();
  tips.Init().Forget();
  Note(Events::PushGiftPackCutDownEnd);
  const auto end = [] {
    return TimeModule::TimeManager::Instance()
        .GetTimer(StrConstants::TimerKeys::GiftPackagePushCountdownKey)
        ->TargetEndTime;
  };
  using enum TimingPushGiftPackType;
  // The rounds build on each other, so their order matters. A period ends at the second midnight:
  // begun on the 4th at 13:00, it ends as the 6th begins. After the long pause it counts from the
  // day of the return, 17 + 2 = 19, and not on from the 10th.
  const struct {
    engine::DateTime now;
    bool hasArtifacts;
    TimingPushGiftPackType kind;
    engine::DateTime end;
  } cases[] = {{{2026, 3, 4, 13}, false, CardCustom, {2026, 3, 6}},
               {{2026, 3, 6, 1}, false, Resources, {2026, 3, 8}},
               {{2026, 3, 8, 1}, false, CardCustom, {2026, 3, 10}},
               // Seven days late: three more periods would have passed.
               {{2026, 3, 17, 1}, true, PropCustom, {2026, 3, 19}}};
  for (const auto& each : cases) {
    auto& arenas = *DataModule::DataManager::newUserData->playerArenaData;
    // One assignment sets both flags, so the artifacts are open or closed as a whole.
    arenas.isSliverNoArena3SpecialPlayer = arenas.isArtifactsUnlockV1Grandfathered = each.hasArtifacts;
    SetTime(each.now);
    Record().timingPushGiftPlayerBuyCdIng = true;
    tips.OnTick();
    EXPECT_EQ(Record().timingPushGiftPackType, each.kind) << each.now.ToString();
    EXPECT_EQ(end().Date(), each.end);
  }
  EXPECT_FALSE(Record().timingPushGiftPlayerBuyCdIng) << "another pack is on offer";
  // Three events for four rounds, because the first one starts a countdown and has none to end.
  EXPECT_EQ(raised, "PushGiftPackCutDownEnd PushGiftPackCutDownEnd PushGiftPackCutDownEnd ");
}

TEST_F(Shop, WhatTheCharmGemHadCostComesBackOnce) {
  UseFlags(R"({"NewArtifactsPlayV2": 1})");
  auto& artifacts = DataModule::DataManager::newUserData->playerArtifactData->userPropDataList;
  // Searches by infoId through the projection, and the assertion below guards the iterator before
  // it is used.
  const auto gem = std::ranges::find(artifacts, "3011", [](const auto& each) { return each->infoId; });
  ASSERT_NE(gem, artifacts.end());
  // Nothing is paid without stars, nor at level 0 whatever the stars are.
  const struct { int level, stars, gems; } cases[] = {{1, 12, 5100}, {1, 40, 106600}, {1, 0, 0}, {0, 12, 0}};
  for (const auto& each : cases) {
    // Taken back in each round, or the mark of the round before would stop the payment.
    Record().hadCharmGemDiamondCompensation = false;
    (*gem)->level = each.level;
    (*gem)->startLevel = each.stars;
    const int before = Balance("20006");
    // Looks twice, and the balance may rise for the first look alone. The mark is set even when
    // the sum is 0.
    for (int look = 0; look < 2; ++look) PacksTipManager::Instance().TryShowCharmGemDiamondCompensation();
    EXPECT_EQ(Balance("20006") - before, each.gems) << each.stars;
    EXPECT_TRUE(Record().hadCharmGemDiamondCompensation);
  }
}

TEST_F(Shop, GiftsOfAChainAreTakenInTheirOrderAndOnce) {
  // The switch is on just for Init(), and the chain goes on working afterwards. It is static, so
  // it is turned off again for the tests that follow.
  GiftChainManager2::isOn = true;
  SetTime(engine::DateTime(2026, 3, 6, 8));
  auto& chain = GiftChainManager2::Instance();
  chain.Init().Forget();
  GiftChainManager2::isOn = false;
  const auto tap = [](const char* level) {
    EventModule::EventManager::Instance().TriggerEvent(Events::GiftChain2Buy, level);
  };
  const int gems = Balance("20006");
  // Out of turn, so nothing is given and the chain stays at "1".
  tap("2");
  EXPECT_EQ(chain.GetNowBuyLevel(), "1");
  tap("1");
  // The second tap on the same gift finds the chain at "2" already, so the 20 gems come once.
  tap("1");
  EXPECT_EQ(Balance("20006") - gems, 20);
  tap("2");
  EXPECT_EQ(chain.GetNowBuyLevel(), "3");
  // The third gift costs money. A tap event alone does not take it, so the chain waits there for a
  // purchase.
  tap("3");
  EXPECT_EQ(chain.GetNowBuyLevel(), "3") << "this one is bought";
  EXPECT_FALSE(chain.GetNowBuyIsFree());
}

// On a Saturday both are open, and they sell the same products.
TEST_F(Shop, APurchaseBringsAGiftOfOneChainAlone) {
  const std::string chain(StrConstants::GiftChainIds::GiftChain1);
  SetTime(engine::DateTime(2026, 3, 7, 8));
  GiftChainManager::isOn = GiftChainManager2::isOn = true;
  // Opens the first chain by hand until midnight, 8:00 plus 16 hours. The timer's name is the
  // chain's id followed by the common suffix.
  TimeModule::TimeManager::Instance().CreateTimer(chain + std::string(StrConstants::GiftChainIds::TimerKey),
                                                  engine::TimeSpan::Hours(16), true);
  int& taken = Record().giftChainData.giftChainBuyIdDic[chain];
  // Two gifts are taken already, so the next purchase in this chain makes it 3.
  taken = 2;
  GiftChainManager::Instance().Init().Forget();
  GiftChainManager2::Instance().Init().Forget();
  const auto buy = [&] {
    BFIAPManager::Instance().PurchaseProduct(IApId::GiftChain1_1, "main_menu");
    Seconds(0.2);
  };
  // The open panel decides which chain a shared product belongs to. While it shows the first
  // chain, the purchase counts there; once it is hidden, the same product goes to the second one.
  Manager().ShowPanel(std::string(StrConstants::PanelPaths::GiftChainPanel), {chain}).Forget();
  Seconds(0.5);
  buy();
  EXPECT_EQ(taken, 3);
  EXPECT_FALSE(GiftChainManager2::Instance().GetChainLevelIsBuy(3));
  Manager().HidePanel(std::string(StrConstants::PanelPaths::GiftChainPanel)).Forget();
  Seconds(0.5);
  buy();
  // The second purchase moved the other chain and left this one where it was.
  EXPECT_EQ(taken, 3);
  EXPECT_TRUE(GiftChainManager2::Instance().GetChainLevelIsBuy(3));
  // Both switches are static and would otherwise stay on for later tests.
  GiftChainManager::isOn = GiftChainManager2::isOn = false;
}

}  // namespace
}  // namespace GameModule
