// Cards, artifacts and resources: what a player owns survives every change of the tables.
#include <unistd.h>

#include <filesystem>

#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/shop/FundManager.h"
#include "tests/kit/Player.h"

namespace DataModule {
namespace {

using testing::ElementsAre;

class Cards : public kit::Player {
 protected:
  void FillCards(const std::vector<std::string>& ids) {
    std::vector<GlobalHeroCardInfo> rows;
    for (const std::string& id : ids) {
      rows.push_back(Make<GlobalHeroCardInfo>(id, [](auto& row) { row.defaultValue = 3, row.rareLevel = "SR"; }));
    }
    Fill(Tables().heroCardInfos, std::move(rows));
  }
  // A new player gets 1006 locked and the other eight unlocked.
  const std::vector<std::string> all = {"1001", "1002", "1003", "1004", "1005", "1006", "1011", "1013", "1014"};
  const std::vector<int> deck = PlayerCardData::CreateDefaultDeckCardList();
};

TEST_F(Cards, ANewPlayerHasEightInFiveDecks) {
  FillCards(all);
  PlayerCardData& cards = *NewPlayer().playerCardData;
  EXPECT_EQ(cards.userHeroCardDataList.size(), 9u);
  for (const auto& card : cards.userHeroCardDataList) {
    EXPECT_EQ(card->IsUnlock(), card->id != "1006");
    EXPECT_EQ(card->Count(), 3);
  }
  EXPECT_EQ(cards.UserCardDeckDataList.size(), 5u);
  EXPECT_EQ(cards.GetBattleCardIDList(), deck);
  EXPECT_EQ(cards.GetBattleCardList().size(), 8u);
  EXPECT_EQ(GameModule::FundManager::Instance().addActivityCache.Get(FundType::CardFund), 8);
}

TEST_F(Cards, OneThatLeavesTheTableComesBackAsItWas) {
  FillCards(all);
  PlayerCardData& cards = *NewPlayer().playerCardData;
  cards.userHeroCardDataDic.Get("1006")->level = 4;
  cards.userHeroCardDataDic.Get("1002")->level = 7;
  FillCards({"1001", "1003"});
  // Sorts the records by the shortened table: 2 of the 9 stay in the list and 7 are set aside.
  cards.Init();
  EXPECT_EQ(cards.userHeroCardDataList.size(), 2u);
  EXPECT_EQ(cards.excludedHeroCardDataDic.size(), 7u);

  PlayerCardData later;
  // Written while the table is still short, so the levels of 1002 and 1006 survive only if the
  // cards set aside are saved too. The table has to be full again before Init, which moves them
  // back.
  ASSERT_TRUE(engine::ReadJson(engine::WriteJson(cards), later));
  FillCards(all);
  later.Init();
  EXPECT_EQ(later.userHeroCardDataDic.Get("1006")->level, 4);
  EXPECT_EQ(later.userHeroCardDataDic.Get("1002")->level, 7);
  EXPECT_TRUE(later.excludedHeroCardDataDic.empty());
}

TEST_F(Cards, EachHasOneRecord) {
  FillCards(all);
  PlayerCardData& cards = *NewPlayer().playerCardData;
  // Adds a second record of one card and takes the id from another. Init has to drop the copy and
  // make up for the nameless one, so that 10 records become 9 again.
  cards.userHeroCardDataList.push_back(std::make_shared<UserHeroCardData>(*cards.userHeroCardDataList[3]));
  cards.userHeroCardDataList[1]->id.clear();
  cards.Init();
  EXPECT_EQ(cards.userHeroCardDataList.size(), all.size());
  for (const std::string& id : all) EXPECT_TRUE(cards.userHeroCardDataDic.Get(id)) << id;
}

TEST_F(Cards, DecksOfCardsThatCannotBePlayedBecomeDefaultOnes) {
  FillCards(all);
  PlayerCardData& cards = *NewPlayer().playerCardData;
  // Fewer than the eight of a default deck, yet kept, because both cards can be played.
  const std::vector<int> fine = {1001, 1002};
  cards.UserCardDeckDataList[0].cardDeckList = fine;
  // 1006 is locked and 1040 has no row. Either one costs the whole deck, which isn't shortened to
  // 1001 but replaced by the default list.
  cards.UserCardDeckDataList[1].cardDeckList = {1001, 1006};
  cards.UserCardDeckDataList[3].cardDeckList = {1001, 1040};
  cards.cardDeckIndex = 0;
  cards.Init();
  EXPECT_EQ(cards.UserCardDeckDataList[0].cardDeckList, fine);
  EXPECT_EQ(cards.UserCardDeckDataList[1].cardDeckList, deck);
  EXPECT_EQ(cards.UserCardDeckDataList[3].cardDeckList, deck);
  EXPECT_EQ(cards.cardDeckIndex, 1);
  EXPECT_TRUE(cards.userHeroCardDataDic.Get("1014")->isEquip);
}

TEST_F(Cards, ThoseInUseTakeOverWhatTheServerHas) {
  FillCards(all);
  PlayerCardData& cards = *NewPlayer().playerCardData;
  const auto held = cards.userHeroCardDataDic.Get("1002");
  PlayerCardData other;
  other.Init();
  other.userHeroCardDataDic.Get("1002")->level = 9;
  int told = 0;
  DataManager::Instance().onRecordRefilled.Add([&](const BFServerBaseData& record) { told += &record == &cards; });
  // The reading has to happen inside Refill, which carries the new values over into the objects
  // already in use. The level 9 must therefore arrive in `held` itself, and the record is reported
  // once.
  cards.Refill([&] { EXPECT_TRUE(engine::ReadJson(engine::WriteJson(other), cards)); });
  EXPECT_EQ(held->level, 9);
  EXPECT_EQ(cards.userHeroCardDataDic.Get("1002"), held);
  EXPECT_EQ(std::ranges::count(cards.userHeroCardDataList, held), 1);
  EXPECT_EQ(told, 1);
}

class Artifacts : public kit::Player {
 protected:
  // With x1 as the present level, going from level 3 to 4 takes 6 of resource 20009 and 3 copies.
  // The default of 1 is the starting balance.
  Artifacts() {
    std::vector<GlobalPropInfo> rows;
    for (const char* id : {"3001", "3002", "3003"}) {
      rows.push_back(Make<GlobalPropInfo>(id, [](auto& row) {
        row.defaultValue = 0;
        row.upgradePrice = "2*x1";
        row.upgradeRequireCount = "x1";
      }));
    }
    Fill(Tables().propInfoList, std::move(rows), &Tables().propInfoDic);
    Fill(Tables().baseAssetInfos, {Make<GlobalAssetInfo>("20009", [](auto& row) { row.defaultValue = 1; })});
  }
  // The rules live in a singleton, so without this a test that ends under the new ones would pass
  // them on to the next.
  ~Artifacts() override { UseRules(false); }
  // The process id in the name keeps test processes that run side by side out of each other's
  // file. The file has to exist until Init is done; only then is the path cleared and the file
  // removed.
  static void UseRules(bool isB) {
    const std::string file = testing::TempDir() + "/artifacts" + std::to_string(getpid()) + ".json";
    ASSERT_TRUE(engine::Files::Write(file, isB ? R"({"NewArtifactsPlay":1})" : "{}"));
    SDKModule::ABTestManager::UseFile(file);
    SDKModule::ABTestManager::Instance().Init().Take();
    SDKModule::ABTestManager::UseFile("");
    std::filesystem::remove(file);
  }
  static UserPropData& Of(const PlayerArtifactData& record, std::string_view id) {
    for (const auto& artifact : record.userPropDataList) {
      if (artifact->infoId == id) return *artifact;
    }
    throw std::out_of_range(std::string(id));
  }
};

TEST_F(Artifacts, MoveToTheNewRulesOnceAndAreRefunded) {
  UseRules(false);
  PlayerArtifactData& record = *NewPlayer().playerArtifactData;
  PlayerResourceData& resources = *DataManager::newUserData->playerResourcesData;
  EXPECT_EQ(record.userEquipPropID, "3001");
  EXPECT_EQ(Of(record, "3001").level, 1);
  EXPECT_FALSE(Of(record, "3002").IsUnlock());
  Of(record, "3002").level = 5;
  record.userEquipPropID = "3002";
  // Stores level 5 as the state of the old rules. It must happen before the switch, since this is
  // what comes back when the old rules return.
  record.PrepareForSaveCurrentGroup();

  UseRules(true);
  // The second round is like another start of the game: Init finds the move already made and must
  // not refund again.
  for (int start = 0; start < 2; ++start) {
    record.Init();
    EXPECT_EQ(Of(record, "3002").level, 1);
    EXPECT_EQ(Of(record, "3002").Count(), 1 + 2 + 3 + 4);
    // The way from level 1 to 5 cost 2, 4, 6 and 8, which come back on top of the starting 1: 21
    // in all.
    EXPECT_EQ(resources.GetResourceCount("20009"), 1 + 2 + 4 + 6 + 8);
    EXPECT_TRUE(Of(record, "3002").isEquip);
  }
  Of(record, "3002").AddStarLevel();
  EXPECT_EQ(Of(record, "3002").Count(), 9);
  record.PrepareForSaveCurrentGroup();

  UseRules(false);
  record.Init();
  EXPECT_EQ(Of(record, "3002").level, 5);
  EXPECT_EQ(Of(record, "3002").startLevel, 0);
}

TEST_F(Artifacts, OfAnOlderFormAreTakenOver) {
  UseRules(false);
  NewRecords();
  PlayerArtifactData record;
  ASSERT_TRUE(engine::ReadJson(
      R"({"updla":[{"infoId":"3003","level":4,"count":"2"},{"infoId":"3999","level":8}],"uepida":"3999"})", record));
  // 3003 is taken over and the two other artifacts of the table are created. 3999 has no row, so
  // it can't stay equipped and 3001 takes its place.
  record.Init();
  EXPECT_EQ(Of(record, "3003").level, 4);
  EXPECT_EQ(record.userPropDataList.size(), 3u);
  EXPECT_EQ(record.userEquipPropID, "3001");
  const std::string saved = engine::WriteJson(record);
  EXPECT_EQ(saved.find("updla"), saved.npos);
  EXPECT_NE(saved.find("3999"), saved.npos) << "it may come back to the table";
}

TEST_F(Artifacts, StarsCostMoreAndMore) {
  UserPropData artifact;
  int sum = 0;
  for (artifact.startLevel = 0; artifact.startLevel < 31; ++artifact.startLevel) sum += artifact.GetStarUpgradeCost();
  // By star level the cost is 1 at 0, 2 at 1 to 6, 5 at 7 to 11, 15 at 12 to 17, 40 at 18 to 23
  // and 100 at 24 to 30.
  EXPECT_EQ(sum, 1 + 6 * 2 + 5 * 5 + 6 * 15 + 6 * 40 + 7 * 100);
  artifact.startLevel = 7;
  artifact.count = "3";
  EXPECT_FLOAT_EQ(artifact.GetStarUpgradeProgress(), 0.6f);
  artifact.count = "-2";
  EXPECT_EQ(artifact.GetStarUpgradeProgress(), 0);
}

TEST_F(Artifacts, BalancesHaveNoLimitAndFollowTheTable) {
  PlayerResourceData& resources = *NewPlayer().playerResourcesData;
  // These 23 digits don't fit into 64 bits. The amount replaces the starting balance of 1 and
  // isn't added to it.
  EXPECT_TRUE(resources.ChangeResourceCount("20009", *engine::BigInt::Parse("12345678901234567890123")));
  EXPECT_FALSE(resources.ChangeResourceCount("7", 1));
  Fill(Tables().baseAssetInfos, {Make<GlobalAssetInfo>("20005", [](auto& row) { row.defaultValue = 50; }),
                                 Make<GlobalAssetInfo>("20009", [](auto&) {})});
  PlayerResourceData later;
  ASSERT_TRUE(engine::ReadJson(engine::WriteJson(resources), later));
  later.Init();
  EXPECT_EQ(later.GetResourceCount("20009").ToString(), "12345678901234567890123");
  EXPECT_EQ(later.GetResourceCount("20005"), 50);
}

}  // namespace
}  // namespace DataModule
