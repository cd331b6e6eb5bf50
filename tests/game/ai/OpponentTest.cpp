// The opponent: how strong it is, with what it comes, and what it does with its coins.
#include "game/battle/ai/CardDeckController.h"
#include "game/battle/ai/EnemyConfigController.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/tables/EnemyDifficultLevelInfos.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/meta/cards/HeroCardManager.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;
using DataModule::CardFettersType;
using DataModule::DataManager;
using DataModule::RareLevel;

// Battles in these tests run without the guide unless a test switches it back on before
// StartBattle.
class Opponent : public BoardTest {
 protected:
  Opponent() {
    DataManager::newUserData->playerGuideData->isFirstThroghGame = false;
    DataManager::newUserData->playerGuideData->isTrainingComplete = true;
  }
  // Current() is static and would carry one test's guided opponent into the next, so it is cleared
  // after each test.
  ~Opponent() override { GuidedOpponent::Current().reset(); }
  static AIBehaviourManager& Ai() { return AIBehaviourManager::Instance(); }
  static void CloseIntro() { EventManager::Instance().TriggerEvent(Events::CloseMatchPanel); }
  // Seconds until it has opened another tile.
  static double UntilNextTile(double most = 60) {
    // The loop ends as soon as the count of the enemy's opened tiles changes. If it never does,
    // the result is at least `most`, which is how callers check that nothing was opened:
    // UntilNextTile(40) then gives 40 or a hair more.
    const auto opened = Board().HasHexes(true).size();
    double passed = 0;
    for (; Board().HasHexes(true).size() == opened && passed < most; passed += 1 / 60.) Step();
    return passed;
  }
};

TEST_F(Opponent, BringsEightCardsOfAllRarities) {
  // The set drops duplicates, so an eight-card deck with one card twice would count 7 and fail.
  const auto check = [](const std::vector<std::string>& deck) {
    EXPECT_EQ(std::set(deck.begin(), deck.end()).size(), 8u);
    EXPECT_TRUE(std::ranges::count(deck, "1001"));
    std::set<RareLevel> rarities;
    for (const std::string& card : deck) rarities.insert(HeroCardManager::GetCardRare(card));
    EXPECT_EQ(rarities.size(), 4u);
  };
  // The decks are random, so each of the arenas 1001 to 1015 gets 30 tries, 450 decks in all.
  for (int arena = 1; arena <= 15; ++arena) {
    CoreGameManager::NowPlayEdArenaID = std::to_string(1000 + arena);
    for (int i = 0; i < 30; ++i) check(CardDeckController::RanDomAICardFollowFetter("4,3,2,1"));
  }
  // An empty entry and 1999 among the wished cards must not spoil the deck: it still has to pass
  // the same check, and 1022 has to be in it.
  const auto custom = CardDeckController::RanDomAICardFollowFetter("4,3,2,1", {"", "1999", "1022"});
  check(custom);
  EXPECT_TRUE(std::ranges::count(custom, "1022"));
  for (const std::string& card : CardDeckController::RandomSingleRaceDeck(CardFettersType::Undead)) {
    // Card 1001 may be in a deck of any race, so it is exempt from the comparison.
    if (card != "1001") EXPECT_EQ(DataManager::GlobalInfo->heroCardInfos.Get(card).cardFetters, "1");
  }
}

TEST_F(Opponent, IsAsStrongAsTheArenaAsks) {
  const auto weak = EnemyConfigController::GetEnemyBattleDataCofig(1, GameType::PVE);
  const auto strong = EnemyConfigController::GetEnemyBattleDataCofig(40, GameType::PVE);
  EXPECT_GT(strong.hpLevel, weak.hpLevel);
  for (const auto& [card, level] : strong.cardLevelDic) EXPECT_TRUE(level == 13 || level == 14);
  EXPECT_GT(strong.cardTalentProfileV3.Find(strong.battleCardIDList[1])->unlockedEntryIds.size(), 5u);
  // The offset is the wait between two tiles, so the weaker enemy must have the larger one.
  EXPECT_GT(EnemyConfigController::OpenHexTimeOffset(weak, GameType::PVE),
            EnemyConfigController::OpenHexTimeOffset(strong, GameType::PVE));
  // A lambda, because the same question is asked again after the player's arena data has changed;
  // `weak` itself stays as it is.
  const auto pause = [&] { return EnemyConfigController::OpenHexTimeOffset(weak, GameType::PVP); };
  const float first = pause();
  DataManager::newUserData->playerArenaData->userArenaDataList[1]->isUnLock = true;
  EXPECT_LT(pause(), first) << "it gives beginners time";
  // A number that no row has, and a list of ranks with nobody else in it.
  DataManager::newUserData->playerRankData->rankInfo = {{100, true, "me"}};
  const auto beyond = EnemyConfigController::GetEnemyBattleDataCofig(99, GameType::SeasonPVP);
  // An assertion rather than an expectation, since the next line dereferences info. With only the
  // player in the list, a name still has to be found, and it must not be the player's own entry.
  ASSERT_TRUE(beyond.info);
  EXPECT_FALSE(beyond.info->name.empty() || beyond.info->isPlayer);
  EXPECT_GE(beyond.hpLevel, strong.hpLevel);
}

TEST_F(Opponent, HasEveryStrengthThatTheGameAsksFor) {
  // Collects each difficulty level that the training maps, the weekly clash and the map tiles
  // refer to; the set keeps a level asked for twice only once.
  std::set<int> asked;
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  for (const auto& row : tables.trainingMapInfos) asked.insert(row.enemyDifficultLevel);
  for (const auto& row : tables.weeklyClashDifficultyConfigs) asked.insert(row.difficultyLevel);
  for (const auto& tile : tables.tileInfos) {
    // The level is the second part of the text between underscores, so "7_12" would ask for level
    // 12. Texts with a single part ask for none.
    const auto parts = ToolModule::StringTool::ToList(tile.tileHumanData, '_');
    if (tile.tileTypeID == "20001" && parts.size() > 1) asked.insert(ToolModule::StringTool::ToInt(parts[1]));
  }
  // Without this, empty tables would let the loop below pass without checking anything.
  EXPECT_GT(asked.size(), 20u);
  for (const int level : asked) EXPECT_TRUE(tables.enemyDifficultLevelInfoDic.Find(level)) << level;
  // The list has to be in order and without gaps: index 0 holds id "1", index 1 holds id "2", and
  // so on.
  for (std::size_t i = 0; i < tables.enemyDifficultLevelInfoList.size(); ++i) {
    EXPECT_EQ(tables.enemyDifficultLevelInfoList[i].id, std::to_string(i + 1));
  }
}

TEST_F(Opponent, OpensATileWheneverItsTimeHasCome) {
  StartBattle();
  SampleScenes::StopBuildings();
  // Until the intro is closed the opponent must not act, so after three seconds it still has the
  // one tile it began with.
  Seconds(3);
  EXPECT_EQ(Board().HasHexes(true).size(), 1u);
  Ai().hasCoin = 5000;
  CloseIntro();
  // The interval is read after the first tile has opened, since declarators in one statement are
  // initialised from left to right.
  const double first = UntilNextTile(), interval = EnemyConfigController::OpenHexTimeOffset(Ai().enemy, GameType::PVP);
  // It takes a moment to turn over.
  EXPECT_GT(first, 0.8);
  EXPECT_LT(first, 2.5);
  EXPECT_LT(Ai().hasCoin, 5000);
  EXPECT_NEAR(UntilNextTile(), interval, 0.5);
  // The count starts after the pause, and a full interval is still expected: if the ten paused
  // seconds ran on the opponent's clock, the tile would come too early.
  Ai().SetGamePaused(true);
  Seconds(10);
  Ai().SetGamePaused(false);
  EXPECT_NEAR(UntilNextTile(), interval, 0.5);
  SampleScenes::StopBuildings();
  // Too poor for a tile, it has to wait out all 40 seconds, and the coins must be neither spent
  // nor added to.
  Ai().hasCoin = 10;
  EXPECT_GE(UntilNextTile(40), 40);
  EXPECT_EQ(Ai().hasCoin, 10);
}

TEST_F(Opponent, FollowsTheGuidedBattle) {
  // Undoes what the fixture's constructor has set, and has to come before StartBattle for the
  // guide to take part.
  DataManager::newUserData->playerGuideData->isTrainingComplete = false;
  DataManager::newUserData->playerGuideData->trainingGameIndex = 2;
  StartBattle();
  // With no coins at all the tiles still have to open, so the guide doesn't depend on what the
  // opponent can pay.
  Ai().hasCoin = 0;
  CloseIntro();
  EXPECT_LT(UntilNextTile(), 1);
  EXPECT_TRUE(At(1.73f, 9).isOpened);
  EXPECT_NEAR(UntilNextTile(), 14, 0.5);
  EXPECT_EQ(Ai().Deck().Cards().size(), 8u);
  // The result tells whether there was a tile to open at that place.
  EXPECT_TRUE(Ai().ForceGuideEnemyOpenHex({0, 0, 8}));
  EXPECT_FALSE(Ai().ForceGuideEnemyOpenHex({500, 0, 0}));
}

TEST_F(Opponent, OpensWhatIsQueuedBeforeAllElse) {
  StartBattle();
  Ai().hasCoin = 0;
  HexBehaviour &near = At(0, 8), &far = At(0, 4);
  // The first place has no tile and must be passed over, not block the queue; the two real ones
  // follow in order.
  Ai().SetGuideEnemyOpenHexSequence({{500, 0, 0}, near.Center(), far.Center()});
  CloseIntro();
  EXPECT_LT(UntilNextTile(), 60) << "no tile lies at the first place";
  EXPECT_TRUE(near.isOpened);
  EXPECT_GE(UntilNextTile(30), 30) << "the next one can't be opened yet";
  // A tile that can't be opened yet stays at the head of the queue and isn't dropped.
  EXPECT_EQ(Ai().TryPeekGuideEnemyOpenHexPos(), far.Center());
  // This tile lies between the two, at 6 between 8 and 4, and gives the opponent the way to the
  // far one.
  At(0, 6).OpenHex(true);
  // Lets the tile opened by hand be counted first; otherwise UntilNextTile could return on that
  // one.
  Seconds(1);
  UntilNextTile();
  EXPECT_TRUE(far.isOpened);
  EXPECT_FALSE(Ai().TryPeekGuideEnemyOpenHexPos());
}

TEST_F(Opponent, ChatsUnlessThePlayerWantsQuiet) {
  int messages = 0;
  for (const auto event : {Events::EnemySendEmojis, Events::EnemySendWords})
    EventManager::Instance().StartListening(event, [&] { ++messages; });
  StartBattle();
  CloseIntro();
  SampleScenes::StopBuildings();
  Ai().hasCoin = 0;
  // Twenty triggers, seven seconds apart, make 140 seconds of battle in each round.
  const auto annoy = [] {
    for (int i = 0; i < 20; ++i) {
      Seconds(7);
      EventManager::Instance().TriggerEvent(Events::CountDownIsTen, 3);
    }
  };
  DataManager::newUserData->playerCustomizationData->oepnAiSendEmoji = false;
  annoy();
  EXPECT_EQ(messages, 0);
  DataManager::newUserData->playerCustomizationData->oepnAiSendEmoji = true;
  annoy();
  // Fifteen for twenty triggers leaves room for a few that get no answer.
  EXPECT_GE(messages, 15);
}

TEST_F(Opponent, HasAnotherUseOfItsArtifactForSoManyTiles) {
  StartBattle();
  // Pairs of opened tiles and uses made so far. The uses add up over the rows: 5 tiles give the
  // first, 14 nothing new, 15 the second and 40 the third.
  const std::pair<int, int> uses[] = {{4, 0}, {5, 1}, {14, 1}, {15, 2}, {40, 3}};
  for (const auto& [tiles, expected] : uses) {
    Ai().openHexCount = tiles;
    while (Ai().HasPropChargeAvailable()) Ai().OnArtifactAIReleased();
    EXPECT_EQ(Ai().PropUsedCount(), expected);
  }

  int calls = 0;
  EventManager::Instance().StartListening(Events::EnemyUseProp, [&calls] { ++calls; });
  auto& arenas = *DataManager::newUserData->playerArenaData;
  arenas.isSliverNoArena3SpecialPlayer = arenas.isArtifactsUnlockV1Grandfathered = true;
  StartBattle();
  // The artifact is chosen before PropManager's StartGame, in the same order as ArtifactWorld does
  // it.
  Ai().enemy.enemyPropId = "3004";
  PropManager::Instance().StartGame();
  CloseIntro();
  // Without coins it buys no further tiles, so the count stays at 5, which is worth a single use;
  // ten seconds must therefore bring one event and no second.
  Ai().hasCoin = 0;
  Ai().openHexCount = 5;
  Seconds(10);
  EXPECT_EQ(calls, 1);
}

}  // namespace
