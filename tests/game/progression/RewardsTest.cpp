// Rewards as texts, and what reaches the player of them.
#include "engine/base/Errors.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/BackpackManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "tests/kit/Player.h"
#include "tests/kit/Tuned.h"

namespace GameModule {
namespace {

using DataModule::DataManager;
using engine::BigInt;
using StrConstants::ResourcesId;
using testing::ElementsAre;
constexpr auto kShop = CurrencyTransactionSceneType::shop_related;

// GoogleTest builds this fixture anew for each test, so every test begins with the shipped tables
// and a new player. Rewards come on top of what that player already has, which is why several
// tests note a balance or a number of cards first and compare with it afterwards.
class Rewards : public kit::Player {
 protected:
  Rewards() {
    UseShippedTables();
    NewPlayer();
  }

  static UserResourcesManager& Balances() { return UserResourcesManager::Instance(); }
  // Returns what RewardUser returns, which can differ from the text: a voucher, for instance,
  // comes back as the cards it brought.
  static RewardConfig Give(std::string_view text) { return RewardManager::Instance().RewardUser({text, kShop}); }
  // "id:count" for each entry, with its other arguments.
  static std::vector<std::string> Texts(const RewardConfig& rewards) {
    std::vector<std::string> texts;
    for (const auto& entry : rewards.RewardAssetList) {
      // Info is null for an id that the tables don't know. The entry keeps its count all the same,
      // so "9:1" reads "?:1".
      texts.push_back((entry->Info ? entry->Info->Id() : "?") + ":" + entry->Num);
      for (const std::string& argument : entry->MoreArgs) texts.back() += "," + argument;
    }
    return texts;
  }
  static int Owned() { return HeroCardManager::Instance().GetAllUnlockCardCount(); }
};

TEST_F(Rewards, AreReadAsTheyAreWritten) {
  // Blank parts between semicolons vanish, and what follows a second colon is dropped. An id isn't
  // trimmed, so " 20005" is unknown, and a count isn't checked, so "x" stays as text.
  const struct {
    const char* text;
    std::vector<std::string> entries;
  } cases[] = {{"", {}},
               {" ;; ", {}},
               {"20005:100;20006:5;", {"20005:100", "20006:5"}},
               {"20005:10:99", {"20005:10"}},
               {"20005:10,,x", {"20005:10,,x"}},
               {" ; 20005:10", {"?:10"}},
               {"9:1;20005:x", {"?:1", "20005:x"}}};
  for (const auto& each : cases) EXPECT_EQ(Texts({each.text, kShop}), each.entries) << each.text;
  // One entry without a count makes the whole text fail, even with a good entry before it as in
  // the last one.
  for (const char* text : {"20005", "20005:", "20006:1;20005"}) {
    EXPECT_THROW(RewardConfig(text, kShop), engine::ArgumentError) << text;
  }
}

TEST_F(Rewards, CountsOfTheSameThingAddUp) {
  // Counts join when both are numbers and the present entry has no further arguments: 10 and 0.5
  // make 10.5, and twice 2000000000 makes 4000000000, more than an int holds. Otherwise a new
  // entry goes to the end.
  const struct {
    const char *present, *more;
    std::vector<std::string> entries;
  } cases[] = {{"20005:10", "5", {"20005:15"}},
               {"20005:10", "0.5", {"20005:10.5"}},
               {"20005:2000000000", "2000000000", {"20005:4000000000"}},
               {"20005:10", "x", {"20005:10", "20005:x"}},
               {"20005:10,x", "5", {"20005:10,x", "20005:5"}},
               {"20006:1", "5", {"20006:1", "20005:5"}}};
  for (const auto& each : cases) {
    RewardConfig rewards(each.present, kShop);
    rewards.AddResources("20005", each.more);
    EXPECT_EQ(Texts(rewards), each.entries) << each.present << " and " << each.more;
  }

  RewardConfig ten(kShop);
  const RewardConfig drawn("20009:1;20009:1;3001:1", kShop);
  ten.AddAssetDataList(drawn.RewardAssetList);
  EXPECT_THAT(Texts(ten), ElementsAre("20009:1", "20009:1", "3001:1"));
  ten.AddAssetDataList(drawn.RewardAssetList);
  // The empty list took both entries for 20009 as they were. This time each drawn entry goes to
  // the first one with its id: 1 + 1 + 1 = 3, while the second stays at 1. GetRewardAssetNum below
  // gives that 3, not the sum of 4.
  EXPECT_THAT(Texts(ten), ElementsAre("20009:3", "20009:1", "3001:2"));
  // Entries are held by pointer, so the counts must grow in copies that belong to ten; otherwise
  // drawn would change too.
  EXPECT_THAT(Texts(drawn), ElementsAre("20009:1", "20009:1", "3001:1")) << "others may show it";
  EXPECT_EQ(ten.GetRewardAssetNum("20009"), 3);
}

TEST_F(Rewards, BalancesHaveNoLimitAndSpendingEndsAtNothing) {
  const BigInt before = Balances().OutSideCoin();
  RewardConfig rewards("20005:2000000000", kShop);
  rewards.AddResources("20005", 2'000'000'000);
  RewardManager::Instance().RewardUser(rewards);
  EXPECT_EQ(Balances().OutSideCoin(), before + 4'000'000'000);
  // This reading stops at the largest int, while the BigInt above keeps the exact amount.
  EXPECT_EQ(Balances().GetResourceCount("20005"), std::numeric_limits<int>::max());

  std::vector<int> spent;
  // Of the three changes to the diamonds below just one is reported here, with the positive count
  // 30.
  EventModule::EventManager::Instance().StartListening(
      StrConstants::Events::WeeklyCardActivityTaskTrigger,
      [&](const WeeklyCardTask& task) { spent.push_back(task.count); });
  std::vector<std::string> shown;
  const auto show = [&](const std::string& balance) { shown.push_back(balance); };
  Balances().RegisterResourceChangeAction("20006", show);
  Balances().SetResourceCount("20006", 10);
  // 10 - 30 would be -20, but a reward takes no more than there is and leaves 0. AddResourceCount
  // below has no such floor and goes on from 0 to -30.
  Give("20006:-30");
  EXPECT_EQ(Balances().Diamond(), 0);
  Balances().AddResourceCount("20006", -30, false, kShop);
  EXPECT_EQ(Balances().Diamond(), -30);
  EXPECT_THAT(spent, ElementsAre(30));
  EXPECT_THAT(shown, ElementsAre("10", "0", "-30"));

  const auto& core = *DataManager::newUserData->playerCoreData;
  Give("20004:50");
  Give("20004:-20");
  EXPECT_EQ(Balances().Trophy(), 30);
  EXPECT_EQ(core.TheHighestTrophy, 50);
  Give("99:1;20005:7");
  EXPECT_EQ(Balances().OutSideCoin(), before + 4'000'000'007) << "what there isn't is passed over";
}

TEST_F(Rewards, APriceIsPaidWhollyOrNotAtAll) {
  auto& events = EventModule::EventManager::Instance();
  std::vector<std::string> ledTo;
  events.StartListening(StrConstants::Events::JumpToPrimaryResBuy, [&](const std::string& id) { ledTo.push_back(id); });
  const BigInt many = BigInt(5'000'000'000);
  // A refused price leaves the balance as it was. A price of 0 or below counts as paid and moves
  // nothing: -3 doesn't turn 5 into 8. The unknown id 99 has a balance of 0 and can't pay 1.
  const struct {
    std::string_view id;
    BigInt balance, price, left;
    bool paid;
  } cases[] = {{ResourcesId::Diamond, 100, 100, 0, true},
               {ResourcesId::Diamond, 99, 100, 99, false},
               {ResourcesId::OutSideCoin, many, many - 1, 1, true},
               {ResourcesId::OutSideCoin, many - 1, many, many - 1, false},
               {ResourcesId::Crystal, 1, 2, 1, false},
               {ResourcesId::Wood, 5, 0, 5, true},
               {ResourcesId::Wood, 5, -3, 5, true},
               {"99", 0, 1, 0, false}};
  for (const auto& each : cases) {
    if (each.id != "99") Balances().SetResourceCount(each.id, each.balance);
    // Asked before paying, because Pay changes the balance: once 100 of 100 are gone, the answer
    // would be no.
    EXPECT_EQ(Balances().CanPay(each.id, each.price), each.paid) << each.id << " " << each.price.ToString();
    EXPECT_EQ(Balances().Pay(each.id, each.price, kShop), each.paid) << each.id << " " << each.price.ToString();
    EXPECT_EQ(DataManager::newUserData->playerResourcesData->GetResourceCount(each.id), each.left) << each.id;
  }
  // Four of the prices are refused, but only diamonds and coins lead to a shop, and once each
  // although CanPay and Pay both said no.
  EXPECT_THAT(ledTo, ElementsAre("20006", "20005")) << "nobody sells the others";

  // Whoever pays gets what it is for, also when somebody who hears of it fails.
  events.StartListening(StrConstants::Events::UpdateUpgradeMainTowerTextUI,
                        [] { throw engine::InvalidOperation("!"); });
  EXPECT_TRUE(Balances().Pay(ResourcesId::Wood, 5, kShop));
}

TEST_F(Rewards, AVoucherBringsANewCardAsLongAsThereIsOne) {
  const int before = Owned();
  // The chest between them gives its own rewards meanwhile.
  const RewardConfig shown = Give("5005:2;4001:5;20006:1");
  EXPECT_EQ(Owned(), before + 2);
  // The entry of the voucher is gone and its two cards stand at the end, behind the chest and the
  // diamonds. ASSERT stops the test otherwise, since the indices below need four entries.
  ASSERT_EQ(shown.RewardAssetList.size(), 4u);
  EXPECT_EQ(shown.RewardAssetList[0]->Info->Id(), "4001");
  for (const std::size_t card : {2u, 3u}) EXPECT_TRUE(shown.RewardAssetList[card]->Info->Id().starts_with('1'));

  // With every card unlocked there is no new one left, so a text with 5005 now becomes 5015 as
  // soon as it is read.
  for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
    if (!card->IsUnlock()) card->AddCardLevel();
  }
  EXPECT_THAT(Texts({"5005:2", kShop}), ElementsAre("5015:2")) << "a copy";
  EXPECT_EQ(Give("5005:2").GetRewardAssetNum("5015"), 0);
}

TEST_F(Rewards, WhoeverFailsToHearOfOneCostsThePlayerNothing) {
  for (const std::string_view event : {StrConstants::Events::GetNewCard, StrConstants::Events::GetCard}) {
    EventModule::EventManager::Instance().StartListening(event, [] { throw engine::InvalidOperation("!"); });
  }
  const int cards = Owned();
  const BigInt gems = Balances().Diamond();
  // The diamonds stand last on purpose: an error that got through from the first card would lose
  // the second card and them.
  Give("1025:1;1021:1;20006:7");
  EXPECT_EQ(Owned(), cards + 2);
  EXPECT_EQ(Balances().Diamond(), gems + 7);
}

TEST_F(Rewards, ChestsOpenOnceForEachEntryAndLooksAreOwnedOnce) {
  kit::Tuned(Tables().boxInfos.Get("4001")).boxCardNumCofig = "6,2,0,0,0;20,10";
  const BigInt coins = Balances().OutSideCoin();
  // A count of 5 still opens one chest, which gives 20 coins and not 100.
  Give("4001:5");
  EXPECT_EQ(Balances().OutSideCoin(), coins + 20);

  SkinManager::Instance().Init().Forget();
  const auto& looks = *DataManager::newUserData->playerCustomizationData;
  const auto banners = looks.playerSkinData->HaveBanner.size(),
             emotes = looks.playerExpressionData->HaveExpression.size();
  // 6006 is named twice, with the counts 3 and 1, and still adds a single banner.
  Give("6006:3;7010:1;6006:1");
  EXPECT_EQ(looks.playerSkinData->HaveBanner.size(), banners + 1);
  EXPECT_EQ(looks.playerExpressionData->HaveExpression.size(), emotes + 1);
}

TEST_F(Rewards, EachLevelPaysOnce) {
  auto& levels = UpgradeRewardManager::Instance();
  const auto exp = [](int level) { return DataManager::GlobalInfo->UserLevelDic.Get(level).exp; };
  // This comes before Init, which takes the levels reached by then as received. Levels 4 and 5 are
  // reached after it and have to be claimed.
  Balances().SetResourceCount("20007", exp(3));
  levels.Init().Forget();
  EXPECT_TRUE(levels.IsGetLevelReward("3"));
  EXPECT_FALSE(levels.IsUnclaimedRewards()) << "reached before there were rewards";
  for (const int level : {4, 5}) {
    Balances().SetResourceCount("20007", exp(level));
    EXPECT_TRUE(levels.IsUnclaimedRewards()) << level;
  }
  const auto& rows = DataManager::GlobalInfo->globaUpgradeRewards;
  for (const char* level : {"4", "5"}) kit::Tuned(rows.Get(level)).rewardConfig = "5001:1";
  const int cards = Owned();
  // Three claims for level 4 in two different ways bring one card, so both ways must go by the
  // same record.
  levels.PlayerLevelUpPanelGetReward(4);
  levels.PlayerLevelUpPanelGetReward(4);
  levels.RewardsPreviewPanelGetLevelReward(*rows.Find("4"));
  EXPECT_EQ(Owned(), cards + 1);
  levels.RewardsPreviewPanelGetLevelReward(*rows.Find("5"));
  EXPECT_EQ(Owned(), cards + 2);
  EXPECT_FALSE(levels.IsUnclaimedRewards());
  // Far above the player's level; the call just has to return without throwing.
  levels.PlayerLevelUpPanelGetReward(1000);
}

TEST_F(Rewards, TheBackpackBeginsWithWhatThereIsMostOf) {
  UseFlags(R"({"ChestImprove01": 1})");
  Balances().SetResourceCount(ResourcesId::UniversalCardSR, 1);
  Balances().SetResourceCount(ResourcesId::UniversalCardSSSR, 5);
  auto& chests = *DataManager::newUserData->playerChestData;
  for (const char* key : {"", "", "timer"}) {
    const auto& chest = chests.userHasAllBoxdata.emplace_back(std::make_shared<DataModule::UserBoxData>());
    chest->arenaID = "1002";
    chest->UnlockKey = key;
  }
  // The same chest, as it is after loading.
  chests.userBoxData[0] = std::make_shared<DataModule::UserBoxData>(*chests.userHasAllBoxdata[2]);
  // The chest in the slot is a separate object with the same contents, so it can't be recognised
  // by its address. The two others share one cell with a BoxCount of 2.
  const auto cells = BackpackManager::Instance().GetAllBackpackDatas();
  ASSERT_EQ(cells.size(), 26u);
  EXPECT_EQ(cells[0].RewardConfigSingle->Info->Id(), ResourcesId::UniversalCardSSSR);
  EXPECT_EQ(cells[1].BoxCount, 2);
  EXPECT_EQ(cells[2].Count, 1);
  EXPECT_EQ(cells[3].RewardConfigSingle->Info->Id(), ResourcesId::UniversalCardR);
  // A cell can be there without a reward, so RewardConfigSingle has to be checked before use.
  EXPECT_FALSE(cells[5].RewardConfigSingle);
}

}  // namespace
}  // namespace GameModule
