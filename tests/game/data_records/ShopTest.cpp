// The shop's memory, and the packs that were drawn for the player.
#include "engine/json/Json.h"
#include "game/core/constants/Keys.h"
#include "game/data/tables/FundIAPInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "tests/kit/Player.h"

namespace DataModule {
namespace {

using StrConstants::IApId;
using testing::ElementsAre;
using testing::Pair;

// Each test fills just the tables it needs and then either makes a player or calls Init on a
// record again, which is where stored contents are compared with the tables.
class Shop : public kit::Player {
 protected:
  // One card of each rarity for each people: "1" + people + rarity, as in 1021 for the humans' SSR.
  void FillCards() {
    // The place in this list is the last digit of the id without the 9: 0 is SSSR and 3 is R.
    const char* rarities[] = {"SSSR", "SSR", "SR", "R"};
    std::vector<GlobalHeroCardInfo> rows;
    for (int people = 0; people < 4; ++people) {
      for (int rarity = 0; rarity < 4; ++rarity) {
        // Two cards of each kind, such as 1021 and 10219, make 32 rows. A pack can thus hold
        // another card of the same kind, and a drawn card is checked by how its id starts.
        for (const char* which : {"", "9"}) {
          rows.push_back(
              Make<GlobalHeroCardInfo>("10" + std::to_string(people) + std::to_string(rarity) + which, [&](auto& row) {
                row.cardFetters = std::to_string(people);
                row.rareLevel = rarities[rarity];
              }));
        }
      }
    }
    Fill(Tables().heroCardInfos, std::move(rows));
  }
  void FillPack(std::string_view product, std::string reward) {
    Fill(Tables().shopInfoList, {Make<GlobalShopInfo>("1", [&](auto& row) {
           row.priceValue = product;
           row.rewardB = reward;
         })});
  }
  PlayerShopData& Record() { return *DataManager::newUserData->playerShopData; }
};

TEST_F(Shop, StartsWithEveryOfferAndKeepsWhatWasBought) {
  PlayerShopData& shop = *NewPlayer().playerShopData;
  EXPECT_TRUE(shop.isShowNewBieGiftPack && shop.hasSpecialOffer && shop.hasElitePack);
  EXPECT_EQ(shop.fundData.size(), 5u);
  EXPECT_EQ(shop.doubleGemsData.size(), 6u);
  EXPECT_EQ(shop.cardPackBuyCountNowWeek.size(), 7u);

  PlayerShopData later;
  // An older record with a count for one pack only. Init must add the other six and leave the 2
  // alone, and the rune stone entry that is false must be gone afterwards.
  ASSERT_TRUE(engine::ReadJson(R"({"cpbcnw":{"com.tovrin.brackenfall.humanpack":2},"hasSpecialOffer":false,
      "playerRuneStoneBuyState":{"com.tovrin.brackenfall.runestonepack1":true,
                                 "com.tovrin.brackenfall.newrunestonepack1":false}})",
                               later));
  later.Init();
  EXPECT_EQ(later.cardPackBuyCountNowWeek.Get(IApId::HumanPack), 2);
  EXPECT_EQ(later.cardPackBuyCountNowWeek.size(), 7u);
  EXPECT_THAT(later.playerRuneStoneBuyState, ElementsAre(Pair(IApId::RuneStonePack1, true)));
  EXPECT_FALSE(later.hasSpecialOffer);
  // Buying the same product twice raises the count of one entry instead of adding a second.
  later.RecordPurchase(IApId::Gem1);
  later.RecordPurchase(IApId::Gem1);
  ASSERT_EQ(later.allIAPRecords.size(), 1u);
  EXPECT_EQ(later.allIAPRecords[0].PurchaseCount, 2);
}

TEST_F(Shop, FundsFollowTheirProductsAndKeepTheirClaims) {
  const auto products = [&](const char* first, const char* second, const char* third) {
    Fill(Tables().fundIAPInfos, {Make<FundIAPInfo>("CardFund", [&](auto& row) {
           row.reward1IAPID = first, row.reward2IAPID = second, row.reward3IAPID = third;
         })});
  };
  // An empty product id makes no item, so three columns give two items here.
  products("Free", "", "paid");
  FundData fund(FundType::CardFund);
  ASSERT_EQ(fund.fundItem.size(), 2u);
  fund.fundItem[1]->hadBuy = true;
  fund.fundItem[1]->hadClaimLevel = {3};
  // The item in second place was bought as paid and is now called paid2. It keeps its purchase and
  // its claims: level 3 is taken, level 4 is free to claim. The new third item starts unbought, so
  // nothing can be claimed from it.
  products("Free", "paid2", "more");
  fund.Init();
  ASSERT_EQ(fund.fundItem.size(), 3u);
  EXPECT_TRUE(fund.GetFundItem("Free")->CanClaim(3));
  EXPECT_FALSE(fund.GetFundItem("paid2")->CanClaim(3));
  EXPECT_TRUE(fund.GetFundItem("paid2")->CanClaim(4));
  EXPECT_FALSE(fund.GetFundItem("more")->CanClaim(4));
  EXPECT_EQ(fund.GetFundItem("paid"), nullptr);
}

TEST_F(Shop, PacksAreDrawnAnewOnlyWhereTheyNoLongerFit) {
  FillCards();
  FillPack(IApId::AllFetterGiftPack, "1000:1;1021:20");
  PlayerShopData& shop = *NewRecords().playerShopData;
  // Each pack is measured against one 1000 and twenty 1021. What counts is people, rarity and
  // number, not the exact card or the order: 10009 may stand for 1000, but 1010 belongs to another
  // people.
  const struct {
    const char* name;
    PackConfig content;
    bool stays;
  } cases[] = {{"other cards of the same kinds", {{"10009", 1}, {"10219", 20}}, true},
               {"in another order", {{"1021", 20}, {"1000", 1}}, true},
               {"of another people", {{"1010", 1}, {"1021", 20}}, false},
               {"another count", {{"1000", 1}, {"1021", 19}}, false},
               {"left the table", {{"1000", 1}, {"7777", 20}}, false},
               {"one too many", {{"1000", 1}, {"1021", 20}, {"1022", 1}}, false},
               {"never drawn", {}, true}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    shop.userAllFetterPackCofig = each.content;
    shop.Init();
    EXPECT_EQ(shop.userAllFetterPackCofig == each.content, each.stays);
    if (each.stays) continue;
    // A new draw may take either of the two cards of a kind, hence the comparison by the start of
    // the id.
    EXPECT_THAT(shop.userAllFetterPackCofig,
                ElementsAre(Pair(testing::StartsWith("1000"), 1), Pair(testing::StartsWith("1021"), 20)));
  }

  // FillCards makes no people 4, so 1041 is unknown. Just this place is drawn again, as the
  // missing SSR and with its count of 5, while its neighbours stay exactly as they were.
  shop.userHumanPackCofig = {{"1020", 1}, {"1041", 5}, {"1022", 50}};
  shop.Init();
  EXPECT_THAT(shop.userHumanPackCofig,
              ElementsAre(Pair("1020", 1), Pair(testing::StartsWith("1021"), 5), Pair("1022", 50)));
}

TEST_F(Shop, TheArtifactPackHoldsOneOfEachRarity) {
  std::vector<GlobalPropInfo> rows;
  for (const auto& [id, rarity] : {std::pair("3001", "SR"), std::pair("3002", "SR"), std::pair("3003", "SSR"),
                                   std::pair("3004", "SSSR"), std::pair("3005", "SSSR")}) {
    rows.push_back(Make<GlobalPropInfo>(id, [&](auto& row) { row.rareLevel = rarity; }));
  }
  Fill(Tables().propInfoList, std::move(rows), &Tables().propInfoDic);
  // Two SR and no SSR, a type in small letters, and two entries at the end that lack a proper id
  // and count and have to be skipped.
  const char* reward = "Prop:3001,1;Prop:3004,2;prop:3002,3;Resources:20006,100;Broken:1;Prop:x";
  const auto& table = Tables().propInfoList;
  using Helper = ArtifactPackConfigHelper;
  const PackConfig first = Helper::BuildInitialBGroupConfig(reward, table);
  // The artifacts come as SSSR, SSR and SR and take the template's counts by place: 1, 2 and 3.
  // Neither the order nor the cards of the template survive, but the resource does.
  EXPECT_THAT(first, ElementsAre(Pair("3004", 1), Pair("3003", 2), Pair("3002", 3), Pair("20006", 100)));
  EXPECT_THAT(Helper::BuildConfigFromRewardTemplate(reward),
              ElementsAre(Pair("3001", 1), Pair("3004", 2), Pair("3002", 3), Pair("20006", 100)));

  PackConfig fitting = {{"3005", 1}, {"3003", 2}, {"3001", 3}, {"20006", 100}};
  // False means that nothing had to change: one of each rarity is enough, even if the ids differ
  // from the template.
  EXPECT_FALSE(Helper::NormalizeBGroupConfigInPlace(fitting, reward, table));
  PackConfig twice = {{"3004", 7}, {"3001", 8}, {"3002", 9}};
  EXPECT_TRUE(Helper::NormalizeBGroupConfigInPlace(twice, reward, table));
  // 3001 and 3002 were both SR. The first gives way to the only SSR and passes on its count of 8,
  // the second stays, and the missing resource is added from the template.
  EXPECT_THAT(twice, ElementsAre(Pair("3004", 7), Pair("3003", 8), Pair("3002", 9), Pair("20006", 100)));
  // The draw is random, so it is repeated. The ids may vary within their rarity, while the counts
  // 7, 8 and 9 stay with their places.
  for (int draw = 0; draw < 20; ++draw) {
    EXPECT_THAT(Helper::BuildRefreshedArtifactConfig(twice, reward, table),
                ElementsAre(Pair(testing::AnyOf("3004", "3005"), 7), Pair("3003", 8),
                            Pair(testing::AnyOf("3001", "3002"), 9), Pair("20006", 100)));
  }

  FillPack(IApId::ArtifactPack, reward);
  PlayerShopData& shop = *NewRecords().playerShopData;
  shop.userArtifactPackCofig = {{"3001", 1}, {"3002", 1}, {"20006", 100}};
  shop.Init();
  EXPECT_EQ(shop.userArtifactPackCofig.size(), 4u);
  EXPECT_EQ(shop.userArtifactPackCofig.Get("20006"), 100);
}

TEST_F(Shop, ALostCardOnOfferBecomesOneThatIsOwned) {
  FillCards();
  PlayerCardData& cards = *NewPlayer().playerCardData;
  // 1012 is owned as well but is SR, so it mustn't replace the lost offer below, which asks for
  // SSR.
  cards.userHeroCardDataDic.Get("1012")->level = 1;
  cards.userHeroCardDataDic.Get("1021")->level = 1;
  for (const auto& [card, rarity] : {std::pair("0", 0), std::pair("7777", 2), std::pair("1033", 0)}) {
    const auto& offer = Record().daliyShopCardDataList.emplace_back(std::make_shared<UserDailyShopCardData>());
    offer->cardId = card;
    offer->rareLevel = rarity;
  }
  Record().Init();
  const auto& offers = Record().daliyShopCardDataList;
  // The id 0 is left as it is, and so is 1033, which has a row in the table. Only 7777 has none
  // and needs a replacement.
  EXPECT_EQ(offers[0]->cardId, "0");
  EXPECT_THAT(offers[1]->cardId, testing::AnyOf("1001", "1011", "1021"));
  EXPECT_EQ(offers[2]->cardId, "1033");
}

}  // namespace
}  // namespace DataModule
