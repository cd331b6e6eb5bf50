// Arenas, ranks, the trophy road and chests.
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/kit/Player.h"
#include "tests/kit/Tuned.h"

namespace GameModule {
namespace {

using DataModule::DataManager;
using DataModule::UserBoxData;
using EventModule::EventManager;
using StrConstants::Events;
using testing::ElementsAre;
using testing::IsEmpty;

// Checks the rules of progress directly on the managers: how trophies fill arenas, what wins and
// roads pay, and what chests hold and cost. The tests set up records, table rows or flags, call a
// manager and read the records or the balances afterwards. The managers are single instances that
// work on the same player records and tables, so the fixture begins with the shipped tables and a
// new player who is past the first guide. Where a test is about older records or changed rules,
// they must be in place before Init, which brings the records into line.
class Arenas : public kit::Player {
 protected:
  Arenas() {
    UseShippedTables();
    NewPlayer().playerGuideData->isFirstThroghGame = false;
  }

  static ArenaManager& Manager() { return ArenaManager::Instance(); }
  static ArenaProgressManager& Progress() { return ArenaProgressManager::Instance(); }
  static DataModule::PlayerArenaData& Record() { return *DataManager::newUserData->playerArenaData; }
  static UserResourcesManager& Balances() { return UserResourcesManager::Instance(); }
  static int Required(std::string_view arena) {
    return DataManager::GlobalInfo->arenaInfoDic.Get(arena).completeTrophyRequire;
  }
  // Sets just the mark, without anything that UnLockArena does besides; the records must hold at
  // least that many arenas.
  static void Open(int arenas) {
    for (int i = 0; i < arenas; ++i) Record().userArenaDataList[static_cast<std::size_t>(i)]->isUnLock = true;
  }
};

TEST_F(Arenas, FillUpAndThenKeepTheirTrophies) {
  std::vector<std::string> told;
  for (const auto& name : {Events::CheckStayUnLocakArena, Events::ArenaTrophyCountChange}) {
    EventManager::Instance().StartListening(name, [&told, name] { told.push_back(name); });
  }
  const int all = Required("1001");
  Manager().ChangeArenaTrophy("1001", -5, false);
  EXPECT_EQ(Manager().GetArenaTrophyNumber("1001"), 0);
  Manager().ChangeArenaTrophy("1001", all - 2, true);
  told.clear();
  // Only 2 of these 20 still fit. Both events are expected, the one about opening before the one
  // about the count.
  Manager().ChangeArenaTrophy("1001", 20, false);
  EXPECT_THAT(told, ElementsAre("CheckStayUnLocakArena", "ArenaTrophyCountChange"));
  // Once full, the arena loses nothing and tells nothing, so there are still two events.
  Manager().ChangeArenaTrophy("1001", -20, false);
  EXPECT_EQ(Manager().GetArenaTrophyNumber("1001"), all);
  EXPECT_EQ(told.size(), 2u);
  EXPECT_TRUE(Manager().GetArenaIsCollectAllTrophy("1001"));
  // Being full does not move the player on; opening the next arena does.
  EXPECT_EQ(Manager().GetNowPlayArenaInfo().id, "1001");
  Manager().UnLockArena("1002");
  EXPECT_EQ(Manager().GetNowPlayArenaInfo().id, "1002");
}

TEST_F(Arenas, AWinPaysCoinsUpToTheDaysLimit) {
  // First row: with 0 in the table a win pays twice the bet, 2 * 50 = 100, and the limit is 500,
  // so 500 - 30 = 470 are left. Second row: 300 - 250 leaves 50 of the 75 coins, and the stake is
  // 75 / 2 = 37. Third row: with the limit reached a win pays 0, but the stake stays.
  const struct {
    int victory, limit, bet, earned;
    int stake, pays;
    const char* left;
  } cases[] = {{0, 0, 50, 30, 50, 100, "470"}, {75, 300, 50, 250, 37, 50, "50"}, {75, 300, 50, 300, 37, 0, "0"}};
  for (const auto& each : cases) {
    Fill(Tables().arenaInfos,
         {Make<DataModule::GlobalArenaInfo>("1001",
                                            [&](auto& row) {
                                              row.victoryGoldNoBet = each.victory, row.dailyGoldLimitNoBet = each.limit,
                                              row.BetlimitB = each.bet;
                                            })},
         &Tables().arenaInfoDic);
    DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned = each.earned;
    EXPECT_EQ(Manager().GetNoBetBetAmount("1001"), each.stake);
    EXPECT_EQ(Manager().GetNoBetVictoryGold("1001"), each.pays);
    EXPECT_EQ(Manager().GetDailyNoBetGoldString("1001"), each.left);
  }
}

TEST_F(Arenas, TheRankIsAtLeastTheFirst) {
  // Init has to work the rank out anew from the trophies, and a negative balance gives 1, not 0 or
  // less.
  Record().DanNum = 3;
  Balances().SetResourceCount("20004", -40);
  // The task is not awaited, so the checks below need it to finish within the call.
  Manager().Init().Forget();
  EXPECT_EQ(Record().DanNum, 1);
  const auto& ranks = DataManager::newUserData->playerRankData->rankInfo;
  EXPECT_EQ(ranks.size(), 100u);
  EXPECT_EQ(RankManager::Instance().GetPlayerRankIndex(), 99);
  EXPECT_FALSE(RankManager::Instance().RandomEnemyInfo()->isPlayer);
  std::erase_if(DataManager::newUserData->playerRankData->rankInfo, [](const auto& rank) { return !rank.isPlayer; });
  EXPECT_EQ(RankManager::Instance().RandomEnemyInfo(), nullptr);
}

TEST_F(Arenas, RecordsOfOlderVersionsAreBroughtUpToDate) {
  // Four arenas are open, but only the fourth has trophies. Init fills the three before it, as if
  // the player had completed them on the way, and the balance and the rank follow: all of the
  // first three plus 7, and rank 4.
  Open(4);
  Record().userArenaDataList[3]->trophyNum = 7;
  Progress().Init().Forget();
  EXPECT_EQ(Manager().GetArenaTrophyNumber("1002"), Required("1002"));
  EXPECT_EQ(Balances().Trophy(), Required("1001") + Required("1002") + Required("1003") + 7);
  EXPECT_EQ(Record().DanNum, 4);
  const auto& core = *DataManager::newUserData->playerCoreData;
  EXPECT_TRUE(core.getGoldenDan);
  EXPECT_FALSE(core.getPlatinumDan);
}

TEST_F(Arenas, WhoeverKnowsTheArtifactsKeepsThem) {
  // A newcomer needs 3 open arenas, with the flag 5. Someone of the older type gets by with 3 in
  // spite of the flag, and a feature once unlocked stays so even with a single arena.
  const struct {
    bool later, isNew, hasUsed;
    int arenas;
    bool open;
  } cases[] = {{false, true, false, 2, false}, {false, true, false, 3, true}, {true, true, false, 4, false},
               {true, true, false, 5, true},   {true, false, false, 3, true}, {true, true, true, 1, true}};
  for (const auto& each : cases) {
    UseFlags(each.later ? R"({"ArtifactsUnlockV1": 1})" : "{}");
    auto& guide = *NewPlayer().playerGuideData;
    guide.isFirstThroghGame = false;
    guide.oldPlayerFeatureGuideUserType = each.isNew ? 1 : 2;
    if (each.hasUsed) {
      guide.UserUnlockFeatureList.Set("Feature_Artifacts", std::make_shared<DataModule::UserFeatureUnlockData>())
          ->isUnlock = true;
    }
    Open(each.arenas);
    Progress().Init().Forget();
    EXPECT_EQ(Progress().ArtifactsIsUnLock(), each.open) << each.later << each.isNew << each.hasUsed << each.arenas;
  }
}

TEST_F(Arenas, OfferOneCardToChoose) {
  kit::Tuned(Tables().arenaInfoDic.Get("1002")).arenaProgressReward = "1006:10;1016:10;1008:10";
  Progress().Init().Forget();
  EXPECT_EQ(Progress().GetArenaStayChainReward(), 0);
  Manager().UnLockArena("1002");
  Manager().UnLockArena("1003");
  EXPECT_TRUE(Progress().GetArenaIsChainProgressReward("1003")) << "there is nothing to choose";
  EXPECT_FALSE(Progress().GetArenaIsChainProgressReward("1002"));
  EXPECT_EQ(Progress().GetArenaStayChainReward(), 2);
  const auto card = HeroCardManager::Instance().GetCardInfo("1016");
  // The sum counts a copy even when it has been turned into a level.
  const int before = card->level + card->Count();
  // The second claim must give nothing: 10 copies are added, not 20.
  for (int i = 0; i < 2; ++i) Progress().GetArenaProgressReward("1016:10", "1002");
  EXPECT_EQ(card->level + card->Count(), before + 10);
  EXPECT_EQ(Progress().GetArenaChainProgressRewardCofig("1002"), "1016:10");
}

TEST_F(Arenas, TheTrophyRoadTakesOverWhatArenasHavePaid) {
  auto& road = TrophyProgressManager::Instance();
  auto& arena = *Record().userArenaDataList[1];
  arena.chaimProgressReward = arena.isGetCompleteReward = true;
  arena.chaimProgressRewardId = "1005";
  // Init makes one entry for each row of the table and carries over the marks that the arena
  // already had.
  road.Init().Forget();
  EXPECT_EQ(Record().trophyProgressRewardDataList.size(), Tables().trophyProgressInfos.size());
  EXPECT_EQ(road.GetRewardDataByArenaId("1002")->ClaimedCardId, "1005");
  EXPECT_TRUE(road.GetRewardDataByArenaId("1002")->IsNormalRewardClaimed);
  EXPECT_EQ(road.GetRewardDataByArenaId(""), nullptr);

  Balances().SetResourceCount("20004", 0);
  EXPECT_EQ(road.GetFirstClaimableIndex(), road.GetRewardIndexByArenaId("1001"));
  EXPECT_EQ(road.GetCurrentProgressPercent(), 0);
  Balances().SetResourceCount("20004", 1'000'000);
  EXPECT_EQ(road.GetCurrentProgressPercent(), 1);
  const auto fourth = road.GetRewardDataByArenaId("1004");
  const auto card = HeroCardManager::Instance().GetCardInfo("1030");
  const int before = card->level + card->Count();
  for (int i = 0; i < 2; ++i) road.ClaimCardReward("1030:1", fourth->ConfigId);
  EXPECT_EQ(card->level + card->Count(), before + 1);
  // By the older rules it is gone, too.
  EXPECT_EQ(Record().userArenaDataList[3]->chaimProgressRewardId, "1030");
  // The older way to the same reward must find it taken and pay nothing.
  Progress().GetArenaProgressReward("1030:1", "1004");
  EXPECT_EQ(card->level + card->Count(), before + 1);
  // The road may offer an arena's cards at another one.
  Progress().GetArenaProgressReward("1033:10", "1005");
  const std::string& cards = DataManager::GlobalInfo->arenaInfoDic.Get("1005").arenaProgressReward;
  const auto offers =
      std::ranges::find(Tables().trophyProgressInfos, cards, &DataModule::GlobalTrophyProgressInfo::Card);
  ASSERT_NE(offers, Tables().trophyProgressInfos.end());
  EXPECT_EQ(road.GetRewardDataByConfigId(offers->id)->ClaimedCardId, "1033");
}

TEST_F(Arenas, TheTrainingIsPaidOnce) {
  Fill(Tables().trophyProgressInfos,
       {Make<DataModule::GlobalTrophyProgressInfo>(
            "1", [](auto& row) { row.NodeAwardType = "Training", row.Gold = 100, row.TreasureBox = 4001; }),
        Make<DataModule::GlobalTrophyProgressInfo>("100", [](auto& row) { row.Gold = 5; })});
  EXPECT_EQ(TrophyProgressManager::BuildTrainingRewardString(Tables().trophyProgressInfos[0]), "20005:100;4001:1");
  // The training was finished, but the records know just row 100 and have no entry for it yet.
  DataManager::newUserData->playerGuideData->isTrainingComplete = true;
  Record().trophyProgressRewardDataList = {std::make_shared<DataModule::TrophyProgressRewardData>()};
  Record().trophyProgressRewardDataList[0]->ConfigId = "100";
  // The chest now holds 20 coins, the first number after the semicolon. With the 100 of the
  // training row that makes the 120 below; the second start adds nothing.
  kit::Tuned(Tables().boxInfos.Get("4001")).boxCardNumCofig = "6,2,0,0,0;20,10";
  const engine::BigInt coins = Balances().OutSideCoin();
  for (int start = 0; start < 2; ++start) TrophyProgressManager::Instance().Init().Forget();
  EXPECT_EQ(Balances().OutSideCoin(), coins + 120);
  // The new entry is put in front, where the training row stands in the table.
  ASSERT_EQ(Record().trophyProgressRewardDataList.size(), 2u);
  EXPECT_TRUE(Record().trophyProgressRewardDataList[0]->IsNormalRewardClaimed);
}

// --- Chests

TEST_F(Arenas, ChestsHoldWhatTheyPromise) {
  // Unlocks the cards first, so the numbers below don't depend on what a new player has.
  for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
    if (!card->IsUnlock()) card->AddCardLevel();
  }
  // Tells into how many stacks the cards may fall and how many there are in all. The fourth number
  // is a range, from half of it to one less: 10 gives 5 to 9, 2 gives 1, and 1 gives 0. A number
  // that is not whole, such as 4.5, gives nothing.
  const struct {
    const char* contents;
    std::vector<std::size_t> stacks;
    int least, most;
  } cases[] = {{"1,0,0,0,0;7,5", {1}, 1, 1},         {"5,0,0,0,0;7,5", {1, 2}, 5, 5}, {"0,0,0,1,0;7,5", {0}, 0, 0},
               {"0,0,0,2,0;7,5", {1}, 1, 1},         {"0,0,0,10,0;7,5", {1}, 5, 9},   {"4.5,0,0,0,0;7,5", {0}, 0, 0},
               {"3,2,4,0,0;0,5", {3, 4, 5, 6}, 9, 9}};
  for (const auto& each : cases) {
    for (int i = 0; i < 20; ++i) {
      const auto rewards =
          BoxManager::Instance().GetBoxReward(each.contents, CurrencyTransactionSceneType::open_cheast_battle, 0);
      const auto& entries = rewards.RewardAssetList;
      // The first two entries are not cards, so the cards start at index 2.
      EXPECT_THAT(each.stacks, testing::Contains(entries.size() - 2)) << each.contents;
      int cards = 0;
      for (std::size_t card = 2; card < entries.size(); ++card) {
        cards += rewards.GetRewardAssetNum(entries[card]->Info->Id());
        EXPECT_GE(rewards.GetRewardAssetNum(entries[card]->Info->Id()), 1);
      }
      EXPECT_TRUE(cards >= each.least && cards <= each.most) << each.contents << " gave " << cards;
    }
  }
}

// Also right after a start or a weekly clash, when the first arena counts as the one that was played last.
TEST_F(Arenas, ChestsOfRoadsAndPassesAreThoseOfTheArenaWhereThePlayerIs) {
  // The tenth arena is open but has no games counted, so the ninth, 1009, is the one whose chest
  // is expected.
  Open(10);
  for (std::size_t i = 0; i < 9; ++i) Record().userArenaDataList[i]->gameCountArena = 12;
  const BoxManager& boxes = BoxManager::Instance();
  const std::string contents = boxes.GetOneBoxDataByBoxId("4003")->boxRewardCofig;
  EXPECT_EQ(contents, boxes.GetOneBoxDataByArenaId("1009", 2)->boxRewardCofig);
  EXPECT_NE(contents, boxes.GetOneBoxDataByArenaId("1001", 2)->boxRewardCofig);
}

TEST_F(Arenas, LaterChestsTakeLonger) {
  const auto chest = std::make_shared<UserBoxData>();
  chest->arenaID = "1003";
  kit::Tuned(*chest->GetInfo()).unLockTime = 180;
  BoxManager::Instance().StartOpenBox(chest);
  const auto saved = DataManager::newUserData->playerTimeData->timeInfoDic.Get(chest->UnlockKey);
  // 180 minutes of its own and 20 for arena 1003.
  EXPECT_EQ((saved.TargetEndTime - saved.StartTime).TotalMinutes(), 200);
  // Two videos may have begun.
  for (int video = 0; video < 2; ++video) BoxManager::Instance().ShortenByVideo(chest);
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(chest->UnlockKey);
  // The two videos have taken 30 of the 200 minutes.
  EXPECT_NEAR(timer->GetRemainingTime().TotalMinutes(), 170, 1);
  // A minute that has begun counts when it is opened at once.
  for (const auto& [seconds, gems] : {std::pair{0, 0}, {59, 1}, {60, 2}, {61, 4}, {3600, 120}})
    EXPECT_EQ(BoxManager::PriceFor(seconds), gems) << seconds;
}

TEST_F(Arenas, BattlesBringChestsAsLongAsThereIsRoom) {
  auto& chests = *DataManager::newUserData->playerChestData;
  auto& manager = BoxManager::Instance();
  UseFlags("{}");
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(manager.GetBoxByNowPlayEdArenaID().first);
  EXPECT_EQ(manager.GetBoxByNowPlayEdArenaID(), std::pair(false, -1));

  // With the newer rules what has begun to open is given, and the rest goes to the stock.
  chests.userBoxData[0]->isUnlockEd = true;
  manager.StartOpenBox(chests.userBoxData[1]);
  const engine::BigInt coins = Balances().OutSideCoin();
  UseFlags(R"({"ChestImprove01": 1})");
  // The first chest is done and the second has begun, so both are paid out, which shows in the
  // coins; the two untouched ones make up the stock of 2.
  manager.Init().Forget();
  EXPECT_GT(Balances().OutSideCoin(), coins);
  EXPECT_THAT(chests.userBoxData, testing::Each(nullptr));
  EXPECT_EQ(chests.userHasAllBoxdata.size(), 2u);
  const auto& slots = chests.chestSlotUnlockData.unlockStatus;
  EXPECT_EQ(std::tuple(slots.Get(1), slots.Get(2), slots.Get(3), slots.Get(4)), std::tuple(1, 0, 1, 1));
  // The newer rules allow 20 chests a day, whatever the number of slots; the next one is refused.
  for (int i = 0; i < 20; ++i) EXPECT_TRUE(manager.GetBoxByNowPlayEdArenaID().first);
  EXPECT_FALSE(manager.GetBoxByNowPlayEdArenaID().first);
  EXPECT_EQ(manager.GetDailyChestString(), "0 / 20");

  // And back: one more finds room beside the one that is in its place.
  ASSERT_TRUE(manager.PutIntoSlot(*chests.userHasAllBoxdata[0], 0));
  UseFlags("{}");
  manager.Init().Forget();
  // Slot 0 keeps its chest and slot 1 gets one from the stock, which is empty afterwards.
  EXPECT_TRUE(chests.userBoxData[0] && chests.userBoxData[1] && !chests.userBoxData[2]);
  EXPECT_THAT(chests.userHasAllBoxdata, IsEmpty());
}

}  // namespace
}  // namespace GameModule
