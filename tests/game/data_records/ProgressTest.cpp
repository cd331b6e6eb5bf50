// Arena, seasons, main city, chests, and the small records.
#include "engine/json/Json.h"
#include "game/battle/flow/BattleContext.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GameSettingConfig.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBotNameInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/WeeklyClashScoreValidator.h"
#include "game/meta/shop/FundManager.h"
#include "tests/kit/Player.h"

namespace DataModule {
namespace {

using EventModule::EventManager;
using GameModule::GameType;
using StrConstants::Events;
using testing::ElementsAre;

class Progress : public kit::Player {};

// With the shipped tables, so that a new field that can't be read back is found wherever it stands.
TEST_F(Progress, EveryRecordReadsBackAsItWasWritten) {
  Tables().InitInfo().Take();
  const NewUserData& player = NewPlayer();
  player.playerCoreData->seasonData.AddNewSingleSeasonData("Season1");
  // A new player's list of tiles may have nothing to write, so one tile with a nested enemy makes
  // these types take part too.
  player.playerMainCityData->tileDatas.push_back(std::make_shared<UserTileData>());
  player.playerMainCityData->tileDatas[0]->enemyConfig = std::make_shared<EnemyBattleDataCofig>();
  // A record added to the player or taken away changes this count, and the first and last names
  // pin the ends of the order.
  ASSERT_EQ(player.allServerData.size(), 13u);
  EXPECT_EQ(player.allServerData.front().name, "DataModule.PlayerMainCityData");
  EXPECT_EQ(player.allServerData.back().name, "DataModule.PlayerTimeData");
  for (const NewUserData::Part& part : player.allServerData) {
    SCOPED_TRACE(part.name);
    // The sum is 0.30000000000000004 as a double, so the texts agree only if numbers are written
    // with all the digits they need.
    part.record->gameTime = 0.1 + 0.2;
    part.record->lastSaveDataDate = engine::DateTime::UtcNow();
    const std::string text = part.type->write(*part.record);
    const auto copy = part.type->make();
    ASSERT_TRUE(part.type->read(text, *copy));
    // Comparing texts works for all the record types alike, without an equality operator for each.
    EXPECT_EQ(part.type->write(*copy), text);
  }
}

// The later one, but an hour's play never replaces a player's progress.
TEST_F(Progress, OfTwoCopiesTheBetterOneIsKept) {
  // The date decides between 50 and 40 hours, and also between 0.2 and 0.1, where both are short.
  // Half an hour loses to 50 hours in both directions, even when it is a day newer. With equal
  // dates the longer play wins, and with equal play too the record here stays.
  const struct {
    double hoursHere, hoursThere;
    int there;  // Saved so many days after the one here.
    bool replaces;
  } cases[] = {{50, 40, 1, true},   {50, 60, -1, false}, {50, 0.5, 1, false}, {0.5, 50, -1, true},
               {0.2, 0.1, 1, true}, {50, 60, 0, true},   {50, 50, 0, false}};
  for (const auto& each : cases) {
    PlayerCoreData here, there;
    here.lastSaveDataDate = engine::DateTime(2026, 3, 4);
    there.lastSaveDataDate = here.lastSaveDataDate.AddDays(each.there);
    // The play time is kept in seconds, so half an hour is 1800.
    here.gameTime = 3600 * each.hoursHere;
    there.gameTime = 3600 * each.hoursThere;
    EXPECT_EQ(here.ShouldReplaceWith(there), each.replaces) << each.hoursHere << " " << each.hoursThere;
  }
}

// While the game runs, a copy of the server takes over; whoever holds a part of the record goes on with it.
template <class Record, class Find, class Change>
void ExpectKept(Record& record, const Find& find, const Change& change) {
  SCOPED_TRACE(Record::kSavedAs);
  // Has to be an owning copy of the pointer: it keeps the part alive, so that equal addresses
  // after the refill really mean the same object. The part must exist, as it is dereferenced
  // below.
  const auto held = find(record);
  Record server;
  ASSERT_TRUE(engine::ReadJson(engine::WriteJson(record), server));
  // Changes the server's copy alone. The held part can get the new value only through the refill.
  change(*find(server));
  record.Refill([&] { EXPECT_TRUE(engine::ReadJson(engine::WriteJson(server), record)); });
  EXPECT_EQ(find(record), held);
  EXPECT_EQ(engine::WriteJson(*held), engine::WriteJson(*find(server)));
}

TEST_F(Progress, PartsInUseTakeOverWhatTheServerHas) {
  Tables().InitInfo().Take();
  const NewUserData& player = NewPlayer();
  // The chest slots of a new player are empty, and ExpectKept needs a part to hold.
  player.playerChestData->userBoxData[2] = std::make_shared<UserBoxData>();
  player.playerCoreData->seasonData.AddNewSingleSeasonData("Season1");
  ExpectKept(
      *player.playerChestData, [](PlayerChestData& record) { return record.userBoxData.at(2); },
      [](UserBoxData& chest) { chest.UnlockKey = "timer"; });
  ExpectKept(
      *player.playerShopData, [](PlayerShopData& record) { return record.fundData.Get(FundType::SeasonPass); },
      [](FundData& fund) { fund.currentLevel = 3; });
  // One level deeper than the fund above: the tracks inside a fund have to stay the same objects
  // as well.
  ExpectKept(
      *player.playerShopData,
      [](PlayerShopData& record) { return record.fundData.Get(FundType::SeasonPass)->fundItem.at(0); },
      [](FundItem& track) { track.hadClaimLevel = {1}; });
  ExpectKept(
      *player.playerArenaData, [](PlayerArenaData& record) { return record.userArenaDataList.at(4); },
      [](UserArenaData& arena) { arena.isUnLock = true; });
  ExpectKept(
      *player.playerCoreData, [](PlayerCoreData& record) { return record.seasonData.GetSeasonDataById("Season1"); },
      [](SingleSeasonData& season) { season.score = 30; });
  // Artifacts come out of the state of the present rules.
  const auto artifact = player.playerArtifactData->userPropDataList.at(1);
  artifact->level = 5;
  // Puts level 5 into the state that is saved. The list is built from that state, so a change to
  // the server's list would prove nothing, and the change passed below is empty.
  player.playerArtifactData->PrepareForSaveCurrentGroup();
  ExpectKept(
      *player.playerArtifactData, [](PlayerArtifactData& record) { return record.userPropDataList.at(1); },
      [](UserPropData&) {});
  EXPECT_EQ(artifact->level, 5);
}

// Replaces a few values anywhere in a document by others of any kind.
void Garble(engine::JsonValue& value, engine::Dice& dice) {
  // Replaces about one value in sixty, the whole document included. What has been replaced isn't
  // searched further; lists and objects that stay are gone through value by value, and the names
  // in objects are left alone.
  if (dice.Range(0, 60) == 0) {
    const engine::JsonValue others[] = {nullptr,
                                        0,
                                        -1,
                                        2'000'000'000,
                                        1e300,
                                        "",
                                        "-7",
                                        "1,2;3",
                                        engine::JsonValue::List{},
                                        engine::JsonValue::Object{}};
    // The upper end of Range is exclusive, so the index runs from 0 to 9 for the ten values.
    value = others[dice.Range(0, static_cast<int>(std::size(others)))];
  } else if (auto* list = value.AsList()) {
    for (engine::JsonValue& each : *list) Garble(each, dice);
  } else if (auto* object = value.AsObject()) {
    for (auto& [name, each] : *object) Garble(each, dice);
  }
}

TEST_F(Progress, GarbledRecordsAreRefusedOrRepaired) {
  Tables().InitInfo().Take();
  const NewUserData& player = NewPlayer();
  for (const GlobalMapInfo& tile : Tables().tileInfos) {
    player.playerMainCityData->tileDatas.push_back(std::make_shared<UserTileData>(tile));
  }
  // The sound documents are parsed once. Each round garbles a fresh copy, so damage doesn't pile
  // up from round to round.
  std::vector<engine::JsonValue> good;
  for (const auto& part : player.allServerData) {
    good.push_back(*engine::JsonValue::Parse(part.type->write(*part.record)));
  }
  // The fixed seed makes each run garble the same values, so that a failure can be repeated.
  engine::Dice dice(5);
  std::vector<std::string> failures;
  // Collects what is logged as an exception and drops the rest. The handler refers to the local
  // `failures`, so the former one has to be back before the test ends.
  const auto log = engine::Log::SetHandler([&](engine::LogLevel level, std::string_view text, std::string_view) {
    if (level == engine::LogLevel::Exception) failures.emplace_back(text);
  });
  int read = 0;
  for (int round = 0; round < 200; ++round) {
    // Begins with new records, because the last round left garbled values in the old ones. From
    // here on they are reached through DataManager::newUserData.
    NewPlayer();
    for (std::size_t i = 0; i < good.size(); ++i) {
      const auto& part = DataManager::newUserData->allServerData[i];
      engine::JsonValue garbled = good[i];
      Garble(garbled, dice);
      read += static_cast<bool>(part.type->read(garbled.Write(), *part.record));
    }
    // Runs over whatever the reads have left, whether they were accepted or refused. It has to
    // repair the records without an exception in the log, and they must still be writable
    // afterwards.
    DataManager::newUserData->InitData();
    for (const auto& part : DataManager::newUserData->allServerData)
      EXPECT_FALSE(part.type->write(*part.record).empty());
  }
  engine::Log::SetHandler(log);
  // Of the 200 * 13 = 2600 reads more than 200 have to succeed; otherwise the test could pass
  // because nearly everything is refused before InitData has anything to repair.
  EXPECT_GT(read, 200);
  EXPECT_THAT(failures, testing::IsEmpty());
}

TEST_F(Progress, BattlesCountOnlyWhereTheArenaIsPlayed) {
  const NewUserData& player = NewPlayer();
  DataManager::Instance().Init().Forget();
  const PlayerCoreData& core = *player.playerCoreData;
  // Starts and wins one battle of the given type and returns the totals of played and won games,
  // which add up from call to call.
  const auto play = [&](GameType type) {
    EventManager::Instance().TriggerEvent(Events::StartGame, GameModule::BattleContext{type});
    DataManager::Instance().GameWin(type);
    return std::pair(core.PlayerGameCount, core.WonGameCount);
  };
  EXPECT_EQ(play(GameType::PVP), std::pair(0, 0)) << "the first battle";
  // As long as this flag is set, a battle leaves both totals alone.
  player.playerGuideData->isFirstThroghGame = false;
  EXPECT_EQ(play(GameType::PVP), std::pair(1, 1));
  EXPECT_EQ(play(GameType::PVE), std::pair(1, 1));
  EXPECT_EQ(play(GameType::SeasonPVP), std::pair(2, 2));
  // A static flag that outlives the test, so it is taken back below. While it is set, even an
  // arena battle doesn't count.
  GameModule::TrainingGroundManager::IsCurrentTrainingGame = true;
  EXPECT_EQ(play(GameType::PVP), std::pair(2, 2));
  GameModule::TrainingGroundManager::IsCurrentTrainingGame = false;
  EXPECT_EQ(core.PlayerDailyWonGameCount, 2);
}

TEST_F(Progress, RanksFollowTheTrophiesStepByStep) {
  std::vector<GlobalDanInfo> dans;
  // Row 0 needs no trophies and row 14 needs 1400. DanNum is one more than the row: 100 trophies
  // reach row 1 and give 2.
  for (int rank = 0; rank < 15; ++rank) {
    dans.push_back(Make<GlobalDanInfo>(std::to_string(rank), [&](auto& row) { row.trophyRequire = rank * 100; }));
  }
  Fill(Tables().danInfos, std::move(dans));
  Fill(Tables().baseAssetInfos, {Make<GlobalAssetInfo>("20004", [](auto& row) { row.defaultValue = 0; })});
  std::vector<GlobalBotNameInfo> names(120);
  for (auto& name : names) name.name = "Bot";
  Fill(Tables().botNameInfos, std::move(names));
  const NewUserData& player = NewPlayer();
  // A reference to the live field, so each check below sees the present rank.
  const int& dan = player.playerArenaData->DanNum;
  int told = 0;
  EventManager::Instance().StartListening(Events::DanChange, [&] { ++told; });
  // CheckDan moves one rank at a time. 350 trophies are worth rank 4, but the first call only gets
  // from 2 to 3, the second to 4, and the third changes nothing. The way down is the same: from 3
  // to 2 to 1.
  const struct {
    int trophies, dan;
  } steps[] = {{99, 1}, {100, 2}, {350, 3}, {350, 4}, {350, 4}, {299, 3}, {0, 2}, {0, 1}, {0, 1}};
  for (const auto& step : steps) {
    player.playerResourcesData->ChangeResourceCount("20004", step.trophies);
    DataManager::Instance().CheckDan();
    EXPECT_EQ(dan, step.dan) << step.trophies;
  }
  // Three steps up and three down; calls that leave the rank alone tell nobody.
  EXPECT_EQ(told, 6);
  // The marks for ranks once reached stay, although the player is back at rank 1 by now.
  EXPECT_TRUE(player.playerCoreData->getSliverDan && player.playerCoreData->getGoldenDan);
  EXPECT_FALSE(player.playerCoreData->getPlatinumDan);

  player.playerResourcesData->ChangeResourceCount("20004", 1550);
  // Unlike CheckDan this goes straight to the rank the trophies are worth, here from 1 to 15, the
  // last row.
  DataManager::Instance().CheckDanCount();
  EXPECT_EQ(dan, 15);
  DataManager::Instance().CheckDanChange(true);
  EXPECT_EQ(player.playerRankData->rankInfo.size(), 100u);
  // With 1550 trophies the player stands above the bots, which have from 1300 to 1399, and so
  // comes first in the list of 100.
  EXPECT_EQ(GameModule::RankManager::Instance().GetPlayerRankIndex(), 0);
  for (const RankItemData& rank : player.playerRankData->rankInfo) {
    if (!rank.isPlayer) EXPECT_TRUE(rank.trophyNum >= 1300 && rank.trophyNum < 1400) << rank.trophyNum;
  }
}

TEST_F(Progress, TheTrophyRoadPaysEachRewardOnce) {
  Fill(Tables().trophyProgressInfos, {Make<GlobalTrophyProgressInfo>("1", [](auto& row) {
         row.TrophyRequire = 500, row.Card = "1004,1005", row.Gold = 10;
       })});
  TrophyProgressRewardData step;
  EXPECT_FALSE(step.HasAnyClaimableReward(1000)) << "no such row";
  step.ConfigId = "1";
  EXPECT_FALSE(step.HasAnyClaimableReward(499));
  // A claim that names no card doesn't use up the reward.
  step.MarkCardRewardClaimed("");
  EXPECT_TRUE(step.IsCardRewardClaimable(500));
  // One of the two cards settles the card reward: once the normal reward is claimed as well,
  // everything counts as claimed, though 1005 was never taken. The row has no expression, and that
  // doesn't stand in the way.
  step.MarkCardRewardClaimed("1004");
  EXPECT_TRUE(step.IsCardClaimed("1004"));
  EXPECT_FALSE(step.IsExpressionRewardClaimable(500));
  EXPECT_FALSE(step.AreAllRewardsClaimed());
  step.MarkNormalRewardClaimed();
  EXPECT_TRUE(step.AreAllRewardsClaimed());
}

TEST_F(Progress, ClashScoresComeFromTheBattles) {
  std::vector<WeeklyClashDifficultyConfig> rows;
  for (const auto& [score, reward] :
       {std::pair(0, "20005:5;20016:10"), std::pair(50, "20016:15,1"), std::pair(100, "20016:20")}) {
    rows.push_back(Make<WeeklyClashDifficultyConfig>(
        std::to_string(score), [&](auto& row) { row.score = score, row.battleWinReward = reward; }));
  }
  Fill(Tables().weeklyClashDifficultyConfigs, std::move(rows));
  Fill(Tables().gameSettingConfigs,
       {Make<GameSettingConfig>("SeasonDefaultBattleCount", [](auto& row) { row.value = "5"; })});
  SeasonData& seasons = NewPlayer().playerCoreData->seasonData;
  // The date decides which season and clash are the current ones; on this day it is the third
  // clash.
  SetTime(engine::DateTime(2025, 11, 14));
  auto& calendar = GameModule::SeasonManager::Instance();
  calendar.RefreshCurrentSeason();
  calendar.RefreshCurrentWeeklyClash();
  const auto third = seasons.GetCurrentWeeklyClashData();
  ASSERT_EQ(third->id, "WeeklyClash3");
  using Validator = GameModule::WeeklyClashScoreValidator;
  EXPECT_EQ(Validator::CalculateMaxPossibleScore(false), 75);
  EXPECT_EQ(Validator::CalculateMaxPossibleScore(true), 225);

  // 75 is the highest score that is believed. At 76 the score is counted again from the battle
  // logs, and as there are none yet, the result is 0.
  third->scores = 75;
  EXPECT_EQ(third->CalculateRealScore(), 75);
  third->scores = 76;
  EXPECT_EQ(third->CalculateRealScore(), 0);
  // A lost battle adds nothing. A win at "gone", which has no row, still counts 15, so the sum is
  // 45.
  third->battleLogs = {{true, ""}, {false, "100"}, {true, "gone"}, {true, "100"}};
  EXPECT_EQ(third->CalculateRealScore(), 10 + 0 + 15 + 20);
  const auto another = seasons.AddNewSingleWeeklyClashData("WeeklyClash5", 5);
  another->battleLogs = {{true, ""}};
  EXPECT_EQ(third->GetSeason()->CalculateRealScore(), 45) << "the fifth belongs to the next season";
  EXPECT_EQ(seasons.AddNewSingleWeeklyClashData("WeeklyClash3", 5)->battleLogs.size(), 0u);
  EXPECT_EQ(seasons.GetCurrentWeeklyClashData(), third);
}

TEST_F(Progress, TheCitysTitleRisesWithItsTiles) {
  std::vector<GlobalMainCityTitleInfo> titles;
  for (const auto& [id, tiles, level] : {std::tuple("1", 0, 1), std::tuple("2", 3, 5), std::tuple("3", 5, 9)}) {
    titles.push_back(Make<GlobalMainCityTitleInfo>(
        id, [tiles = tiles, level = level](auto& row) { row.hexLevel = tiles, row.titleLevel = level; }));
  }
  Fill(Tables().mainCityTitleInfos, std::move(titles));
  std::vector<std::string> heard;
  for (const auto& name : {Events::MainCityLevelUp, Events::UpdateMainCityLevel}) {
    // The listener takes its own copy of the name, because the list it comes from is gone after
    // the loop.
    EventManager::Instance().StartListening(name, [&heard, name] { heard.push_back(name); });
  }
  PlayerMainCityData& city = *NewPlayer().playerMainCityData;
  EXPECT_EQ(city.mainCityTitleId, "1");
  for (const auto& [type, state, first] :
       {std::tuple("1", E_MainCityTileState::HadBuilt, 0), std::tuple("20001", E_MainCityTileState::Lock, 0),
        std::tuple("10004", E_MainCityTileState::HadBuilt, 1), std::tuple("10003", E_MainCityTileState::HadBuilt, 0)}) {
    const auto& tile = city.tileDatas.emplace_back(std::make_shared<UserTileData>());
    tile->tileKey = tile->tileTypeID = type;
    tile->tileState = state;
    tile->firstLakeOrMountain = first;
  }
  city.Init();
  // Three tiles are built, but just two of them count.
  EXPECT_EQ(city.unLockTileNum, 2);
  heard.clear();
  // An unlocked tile with an event waits in the state HasEvent and doesn't count yet.
  city.TileUnLock("20001", true);
  EXPECT_EQ(city.tileDatas[1]->tileState, E_MainCityTileState::HasEvent);
  EXPECT_EQ(city.unLockTileNum, 2);
  // No tile has this key, and the unlock still counts. It is the third, which is what title 2 asks
  // for, so the level 5 of that row goes to the fund's cache.
  city.TileUnLock("none", false);
  EXPECT_THAT(heard, ElementsAre("UpdateMainCityLevelUp", "UpdateMainCityLevel"));
  EXPECT_EQ(GameModule::FundManager::Instance().addActivityCache.Get(FundType::MainCityPass), 5);
  heard.clear();
  // 6 tiles are enough for title 3, which asks for 5. Init takes the title over and announces the
  // new state, but not a rise in level.
  city.unLockTileNum = 6;
  city.Init();
  EXPECT_EQ(city.mainCityTitleId, "3");
  EXPECT_THAT(heard, ElementsAre("UpdateMainCityLevel"));

  EXPECT_EQ(UserTileData::CalcUnlockPrice(0), 0);
  EXPECT_EQ(UserTileData::CalcUnlockPrice(10), 60);
  EXPECT_EQ(UserTileData::CalcUnlockPrice(25), 187);
  UserOutsiderHexData hex;
  // 1.005f is written as 1 and the tiny negative number as 0 without a sign, so that positions
  // that differ by a rounding error share a key.
  hex.SetKey(1.005f, -0.0000001f, 2.5f);
  EXPECT_EQ(hex.key, "1_0_2.5");
  EXPECT_EQ(hex.GetPosition().z, 2.5f);
}

TEST_F(Progress, ChestsOfOlderFormsGetTheirRewardsAndKnownKinds) {
  // The first row has no settings, and the box 77 used below has no row at all. Init has to give
  // such a chest a kind that the table knows.
  Fill(Tables().boxInfos,
       {GlobalBoxInfo(), Make<GlobalBoxInfo>("40002", [](auto& row) { row.boxCardNumCofig = "1,2,3,4,x;9,9"; })});
  Fill(Tables().arenaInfos, {Make<GlobalArenaInfo>("1002", [](auto& row) { row.boxRewardFold = 2; })},
       &Tables().arenaInfoDic);
  PlayerChestData& chests = *NewPlayer().playerChestData;
  EXPECT_THAT(chests.userBoxData, ElementsAre(nullptr, nullptr, nullptr, nullptr));
  chests.userBoxData[1] = std::make_shared<UserBoxData>();
  chests.userBoxData[1]->SetBoxId("40002");
  chests.userBoxData[1]->arenaID = "1002";
  chests.userBoxData[1]->coinRewardCount = 50;
  chests.userStayOpenBoxData.emplace_back(std::make_shared<UserBoxData>())->boxID = 77;
  PlayerChestData later;
  ASSERT_TRUE(engine::ReadJson(engine::WriteJson(chests), later));
  // Builds the missing rewards from the table. The arena's factor 2 turns 1,2,3,4 into 2,4,6,8 and
  // leaves the x, which is no number, as it is; both values of the second part become the chest's
  // own 50 coins, not doubled.
  later.Init();
  ASSERT_EQ(later.userBoxData.size(), 4u);
  EXPECT_EQ(later.userBoxData[0], nullptr);
  EXPECT_EQ(later.userBoxData[1]->boxRewardCofig, "2,4,6,8,x;50,50");
  EXPECT_TRUE(later.userStayOpenBoxData[0]->GetInfo());
}

TEST_F(Progress, FreeValuesReadBackAsWhatIsAskedFor) {
  UserFeatureUnlockData feature;
  const engine::DateTime start(2026, 5, 4, 3, 2, 1);
  feature.SetExtraData("index", 3);
  feature.SetExtraData("start", start);
  // More than a day, so the days have to survive the way through the text as well.
  feature.SetExtraData("left", engine::TimeSpan::Hours(30));
  feature.SetExtraData("name", std::string("Feature_Shop"));
  UserFeatureUnlockData later;
  ASSERT_TRUE(engine::ReadJson(engine::WriteJson(feature), later));
  EXPECT_EQ(later.GetExtraData<int>("index", -1), 3);
  // The type is chosen on reading: the stored 3 can also be had as text, while a name asked for as
  // a number gives the caller's default, just like a missing key.
  EXPECT_EQ(later.GetExtraData<std::string>("index"), "3");
  EXPECT_EQ(later.GetExtraData<int>("none", -1), -1);
  EXPECT_EQ(later.GetExtraData<int>("name", -1), -1);
  EXPECT_EQ(later.GetExtraData<engine::DateTime>("start"), start);
  EXPECT_EQ(later.GetExtraData<engine::TimeSpan>("left"), engine::TimeSpan::Hours(30));
  EXPECT_TRUE(later.RemoveExtraData("name"));
  EXPECT_FALSE(later.RemoveExtraData("name"));
  EXPECT_EQ(UserTutorialData("1015", true).ToString(), "UserTutorialData { Id = 1015, IsComplete = True }");
}

}  // namespace
}  // namespace DataModule
