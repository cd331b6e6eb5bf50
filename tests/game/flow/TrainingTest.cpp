// The battles that teach the game, and the one that shows a returning player something new.
#include <unistd.h>

#include "engine/storage/Files.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRewards.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;
using DataModule::DataManager;
using Wayfinch::TutorialManager;

// Plays the training battles and checks which lessons are offered, when the battle stands still
// and what the script pays. Play writes the guide record, initialises the manager from it and
// starts the battle with the opponent paused. The tests then raise the events that a finished
// lesson would raise, let time pass and read the offers through Offered, which empties the list as
// it reads. Use picks the test group and has to come before Play. Later cases cover rewards, older
// records and the guide battle for returning players.
class Training : public BoardTest {
 protected:
  // These belong to shared objects that outlive the fixture; left as they are, they would reach
  // into the next test. This runs before the destructor of BoardTest.
  ~Training() override {
    TutorialManager::Instance().tutorialChecks.clear();
    TrainingGroundManager::IsCurrentTrainingGame = false;
    GuidedOpponent::Current().reset();
  }
  static TrainingGroundManager& Manager() { return TrainingGroundManager::Instance(); }
  static DataModule::PlayerGuideData& Guide() { return *DataManager::newUserData->playerGuideData; }
  static void Use(bool newerGroup) {
    // The process id keeps test processes that run side by side from sharing one file.
    const std::string file = testing::TempDir() + "/flags" + std::to_string(getpid());
    ASSERT_TRUE(engine::Files::Write(
        file, std::string(R"({"PerformanceImproveV1": 1, "SurrenderFeature": 1, "NewTutorialV3": )") +
                  (newerGroup ? "1}" : "0}")));
    SDKModule::ABTestManager::UseFile(file);
    SDKModule::ABTestManager::Instance().Init().Forget();
    // Init has to have read the flags by now, because the file is deleted next. Clearing the path
    // keeps later calls from looking for it.
    SDKModule::ABTestManager::UseFile({});
    ASSERT_TRUE(engine::Files::Delete(file));
  }
  // The battle of this number, from 0 on, with its match intro gone.
  static void Play(int battle) {
    // The record must be complete before Init, which reads it and may correct it.
    Guide().isTrainingComplete = false;
    Guide().isFirstThroghGame = battle == 0;
    Guide().trainingGameIndex = battle;
    Manager().Init().Forget();
    // Only the script pays.
    DataManager::newUserData->playerMainCityData->playerTalentNew.Set("1003", 0);
    // The first battle has been played through.
    if (battle > 0) Complete({"1001", "1008", "16001"});
    StartBattle();
    // The opponent is held back so that it does not open tiles on its own while a lesson is being
    // checked.
    AIBehaviourManager::Instance().SetGamePaused(true);
    CoreGameManager::Instance().EndMatchIntro();
    Seconds(0.5);
  }
  static void Complete(std::initializer_list<const char*> steps) {
    for (const char* step : steps) TutorialManager::Instance().SetComplete(step);
  }
  // What is offered since the last call.
  static std::vector<std::string> Offered() {
    std::vector<std::string> ids;
    // The exchange leaves an empty list behind, so a lesson seen once is not reported by the next
    // call.
    for (const auto& [id, condition] : std::exchange(TutorialManager::Instance().tutorialChecks, {})) ids.push_back(id);
    return ids;
  }
  static void Raise(std::string_view event) { EventManager::Instance().TriggerEvent(event); }
  static int Coins() { return BattleGameManager::Instance().hasCoin; }
  static bool Paused() { return BattleGameManager::IsGamePaused; }
  using Ids = std::vector<std::string>;
};

TEST_F(Training, TheFirstBattleWaitsForTheTilesToBeExplained) {
  Use(false);
  Play(0);
  EXPECT_EQ(Offered(), Ids{"16001"});
  const int coins = Manager().GetCurrentTrainingConfig()->playerInitialCoin;
  EXPECT_EQ(Coins(), coins);
  EXPECT_FALSE(BattleGameManager::Instance().CanSurrenderBattle());
  Seconds(3);
  // Time alone does not start the countdown. It needs step 1008 and the event below, which also
  // bring the 200 coins.
  EXPECT_FALSE(BattleGameManager::Instance().isCountDowning);
  Complete({"1008"});
  Raise(Events::GameSteerEndShowCardProbabilityPanel);
  Step();
  EXPECT_EQ(Coins(), coins + 200);
  EXPECT_TRUE(BattleGameManager::Instance().isCountDowning);
}

TEST_F(Training, TheFirstBattleTellsOfTheMineInTheWildOnce) {
  Use(false);
  BattleModes::GoldMineRevamp = true;
  Play(0);
  // The switch matters while the battle is being set up. It is shared, so it is turned off at once
  // and the tile keeps its mark.
  BattleModes::GoldMineRevamp = false;
  EXPECT_TRUE(At(1.73f, 1).isGoldMineRevampNode) << "half way between the towers";
  Offered();
  Manager().TryTriggerGoldMineRevampTutorialAfterEnemyFixedFlips();
  EXPECT_FALSE(Paused()) << "the opponent has still to open some";
  // The places are the tiles the opponent has still to open; with none left the lesson may begin.
  GuidedOpponent::Current()->places.clear();
  Manager().TryTriggerGoldMineRevampTutorialAfterEnemyFixedFlips();
  EXPECT_TRUE(Paused());
  Raise(Events::GuideDoAni);
  Seconds(3.1);
  EXPECT_EQ(Offered(), Ids{"21000"});
  // The same event again, with the same wait, must not offer the lesson a second time.
  Raise(Events::GuideDoAni);
  Seconds(3.1);
  EXPECT_EQ(Offered(), Ids{});
}

TEST_F(Training, TheSecondBattleOffersItsStepsOneByOne) {
  Use(false);
  Play(1);
  EXPECT_EQ(Offered(), Ids{"17001"});
  EXPECT_TRUE(Paused());
  Raise(Events::TutorOpenDefenseEnd);
  EXPECT_FALSE(Paused());
  BattleGameManager::Instance().ChangeCoin(100);
  EXPECT_EQ(Offered(), Ids{}) << "17002 has not ended";
  Complete({"17001", "17002"});
  // The check runs whenever coins change. The 100 from before are enough, so a single coin sets it
  // off once the steps are complete.
  BattleGameManager::Instance().ChangeCoin(1);
  EXPECT_EQ(Offered(), Ids{"17003"});
  EXPECT_TRUE(Paused());
  const int coins = Coins();
  Raise(Events::TutorOpenGoldMineEnd);
  EXPECT_EQ(Coins(), coins + 500);
  EXPECT_FALSE(Paused());
  EXPECT_EQ(Offered(), Ids{}) << "once in a battle";
  Seconds(28);
  EXPECT_EQ(Offered(), Ids{"18001"});
  // 500 come from the script and about 25 from fallen enemies. The margin of 5 allows for how many
  // fall.
  EXPECT_NEAR(Coins(), coins + 525, 5) << "enemies who fell bring one each";
}

TEST_F(Training, TheNewerGroupTakesThemInARow) {
  Use(true);
  Play(1);
  EXPECT_EQ(Offered(), Ids{"17001"});
  Raise(Events::TutorOpenGoldMineEnd);
  // In the other group this wait led to step 18001; here the battle stays paused and nothing is
  // offered.
  Seconds(30);
  EXPECT_TRUE(Paused());
  EXPECT_EQ(Offered(), Ids{});
  EventManager::Instance().TriggerEvent("OnTutorialStart", "18005");
  TutorialManager::Instance().tutorialing = true;
  // The event alone does not resume the battle: as long as tutorialing is set it stays paused, and
  // the first step after that is cleared lets it go on.
  Raise("EndCurrentTutorial");
  Seconds(1);
  EXPECT_TRUE(Paused());
  TutorialManager::Instance().tutorialing = false;
  Step();
  EXPECT_FALSE(Paused());
}

TEST_F(Training, TheThirdBattleTellsWhoStopsWhom) {
  Use(false);
  Play(2);
  EXPECT_EQ(Offered(), Ids{"19001"});
  EXPECT_FALSE(Paused());
  const int coins = Coins();
  Raise(Events::TutorOpenArcherEnd);
  // The offer comes after eight seconds: nothing at 7.9, the lesson at 8.1.
  Seconds(7.9);
  EXPECT_EQ(Offered(), Ids{});
  Seconds(0.2);
  EXPECT_EQ(Offered(), Ids{"19003"});
  EXPECT_EQ(Coins(), coins + 100);
  EXPECT_TRUE(Paused());
  Manager().ResumeGameAndEnemyAI();

  auto& ai = AIBehaviourManager::Instance();
  // Two opened tiles are too few to start the wait; four are enough.
  ai.openHexCount = 2;
  Raise(Events::EnemyBeginOpenHex);
  Seconds(3);
  EXPECT_EQ(Offered(), Ids{});
  ai.openHexCount = 4;
  Raise(Events::EnemyBeginOpenHex);
  Seconds(1);
  Manager().PauseGameAndEnemyAI();
  // These ten seconds do not count, since the battle is paused. One second before and 1.1 after
  // make the two that are needed.
  Seconds(10);
  EXPECT_EQ(Offered(), Ids{}) << "two seconds in which the battle goes on";
  Manager().ResumeGameAndEnemyAI();
  Seconds(1.1);
  EXPECT_EQ(Offered(), Ids{"19008"});
  EXPECT_TRUE(Paused());
  Raise(Events::TutorStrategyEnded);
  Raise(Events::TutorStrategyEnded);
  // Measured from before the first payment, so the 100 received earlier are part of these 500.
  EXPECT_GE(Coins(), coins + 500);
}

// What wild cards are good for is told right after the claim of the first ones.
TEST_F(Training, TheLobbysLessonsFollowTheBattles) {
  // The card of the first lesson can be raised.
  const auto card = GameModule::HeroCardManager::Instance().GetUserCardDataList(0)[1];
  // Enough copies and enough of resource 20005 to pay for raising the card; without them the first
  // lesson would not be offered.
  card->ChangeCardCount(1000);
  GameModule::UserResourcesManager::Instance().SetResourceCount("20005", 10000);
  struct Case {
    int battles;
    std::initializer_list<const char*> complete;
    Ids offered;
  };
  // Completed steps carry over from case to case. After one battle 1009 is offered, after two
  // 1016, after three 9001, and nothing once 9001 and 9003 are complete.
  for (const Case& c : {Case{0, {}, {}}, Case{1, {}, {"1009"}}, Case{2, {"1009"}, {"1016"}},
                        Case{3, {"1009", "1016"}, {"9001"}}, Case{3, {"9001", "9003"}, {}}}) {
    Guide().trainingGameIndex = c.battles;
    Guide().isTrainingComplete = c.battles == 3;
    Complete(c.complete);
    // All three are asked each time, so a lesson offered too early by any of them would show up in
    // the list.
    Manager().TriggerOldCardUpgradeTutor();
    Manager().TriggerOldFetterTutor();
    Manager().TriggerUniversalCardTutor();
    EXPECT_EQ(Offered(), c.offered) << c.battles;
  }
  // Whoever left the game during the lesson may have raised it since.
  Guide().trainingGameIndex = 2;
  Guide().isTrainingComplete = false;
  TutorialManager::Instance().SetUnComplete("1009");
  // Without copies the card cannot be raised. The step is then marked complete instead of being
  // offered, so the player is not held up by it.
  card->ChangeCardCount(-card->Count());
  Manager().TriggerOldCardUpgradeTutor();
  EXPECT_EQ(Offered(), Ids{});
  EXPECT_TRUE(TutorialManager::Instance().IsStepComplete("1009"));
  Manager().Init().Forget();
  TutorialManager::Instance().SetUnComplete("23004");
  Raise(Events::TutorClaimUniversalCardEnd);
  Seconds(0.2);
  EXPECT_EQ(Offered(), Ids{"23004"});
}

TEST_F(Training, EndsAfterItsLastBattleHoweverThatEnds) {
  Play(0);
  const int battles = static_cast<int>(DataManager::GlobalInfo->trainingMapInfos.size());
  int complete = 0;
  EventManager::Instance().StartListening(Events::TrainingGroundComplete, [&] { ++complete; });
  for (int battle = 0; battle < battles; ++battle) {
    EXPECT_TRUE(TrainingGroundManager::IsInGuidedGame());
    // Rows are numbered from 1, the index from 0: battle 0 uses row 1.
    EXPECT_EQ(Manager().GetCurrentTrainingConfig()->id, std::to_string(battle + 1));
    const int coins = GameModule::UserResourcesManager::Instance().GetResourceCount("20005");
    // Battles with an even number are won and the others lost. The next round expects the
    // following row either way, so a defeat moves the training on too.
    const auto reward = GameModule::BattleRewards(battle % 2 == 0);
    EXPECT_GE(GameModule::UserResourcesManager::Instance().GetResourceCount("20005"), coins + 200);
    ASSERT_EQ(reward->RewardAssetList.size(), 1u) << "the lesson's gift is given by itself";
    EXPECT_GT(reward->GetRewardAssetNum("20007"), 0);
  }
  // Reported once, after the last battle, and not after each.
  EXPECT_EQ(complete, 1);
  EXPECT_FALSE(TrainingGroundManager::IsInGuidedGame());
  EXPECT_FALSE(Manager().GetCurrentTrainingConfig());
  EXPECT_TRUE(DataManager::newUserData->playerArenaData->userArenaDataList[0]->isUnLock);
  // A number that no row has means the first one.
  Guide().isTrainingComplete = false;
  Guide().trainingGameIndex = 5;
  EXPECT_EQ(Manager().GetCurrentTrainingConfig()->id, "1");
}

TEST_F(Training, OlderRecordsAreBroughtInLine) {
  struct Case {
    const char* name;
    bool first;
    int battles, grouping;
    bool complete;
  };
  // Init brings every record to grouping 2. A player with battles behind him but an older
  // grouping, or with no first game ahead and none counted, is taken as finished. A record that
  // has not begun starts from 0, and one already in grouping 2 goes on where it was.
  for (const Case& c : {Case{"new", true, 0, 0, false},
                        {"played before there was a training", false, 0, 0, true},
                        {"within it", false, 1, 2, false},
                        {"within an older one", false, 1, 1, true},
                        {"before an older one", true, 0, 1, false}}) {
    SCOPED_TRACE(c.name);
    Guide().isTrainingComplete = false;
    Guide().isFirstThroghGame = c.first;
    Guide().trainingGameIndex = c.battles;
    Guide().trainingGroupVariant = c.grouping;
    Manager().Init().Forget();
    EXPECT_EQ(Guide().isTrainingComplete, c.complete);
    EXPECT_EQ(Guide().trainingGroupVariant, 2);
    // Finished records are moved to 3, past the indices 0 to 2.
    EXPECT_EQ(Guide().trainingGameIndex, c.complete ? 3 : c.battles);
  }
}

TEST_F(Training, AReturningPlayerMeetsALegendOnce) {
  auto& guide = OldPlayerFeatureGuideManager::Instance();
  EXPECT_TRUE(guide.PrepareEntranceGuideRuntime());
  // Refused while the first preparation is still pending; after the guide battle is over it is
  // refused for good, as checked below.
  EXPECT_FALSE(guide.PrepareEntranceGuideRuntime()) << "one at a time";
  guide.CommitPreparedEntranceGuide();
  StartBattle();
  EXPECT_TRUE(OldPlayerFeatureGuideManager::IsCurrentGuideGame);
  EXPECT_EQ(Coins(), 1000);
  EXPECT_EQ(AIBehaviourManager::Instance().hasCoin, 0);
  const HexBehaviour& legend = At(-3.46f, -12);
  EXPECT_EQ(legend.rareLevel, DataModule::RareLevel::SSSR);
  guide.TriggerBeginGuideTutor().Forget();
  // Asked for twice, the lesson still shows up as a single offer.
  guide.TriggerBeginGuideTutor().Forget();
  Seconds(0.4);
  EXPECT_EQ(Offered(), Ids{"22002"});
  guide.OnGuideGameComplete();
  EXPECT_FALSE(OldPlayerFeatureGuideManager::IsCurrentGuideGame);
  EXPECT_FALSE(guide.PrepareEntranceGuideRuntime());
  Raise(Events::OnGameOver);
  Step();
  StartBattle();
  // The next battle is an ordinary one again, with 50 coins instead of the guide's 1000.
  EXPECT_EQ(Coins(), 50);
}

}  // namespace
