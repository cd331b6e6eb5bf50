// A newcomer who does what the hand shows, and else what anybody would do, from the first start to the end of the
// training.
#include <gtest/gtest.h>

#include "engine/ui/Panels.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/meta/loop/TutorialManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using GameModule::BattleGameManager;
using GameModule::CoreGameManager;
using Wayfinch::TutorialManager;

const DataModule::PlayerGuideData& Guide() {
  return *DataModule::DataManager::newUserData->playerGuideData;
}

// Taps where the hand points, or anywhere.
void FollowTheHand(GameRun& run) {
  const std::string hand = "TutorialPanel/Hands/Hand";
  engine::Vec2 pixel{300, 500};
  if (run.Shows(hand)) pixel = engine::Panels::WorldToPixel(run.Element(hand)->Position());
  run.TapAt(pixel.x, pixel.y);
}

void OpenAnyTile() {
  for (const auto& hex : GameModule::BattleGameSceneManager::Instance().allHexObjBehaviour) {
    if (!hex || hex->isEnemyHex || !hex->canOpen || hex->isOpened) continue;
    if (hex->price > BattleGameManager::Instance().hasCoin) continue;
    return GameModule::BattleOrders::Give({.what = "OpenHex", .place = hex->Center()});
  }
}

// The two training groups, by their test flags.
constexpr const char *kNewer = R"({"PerformanceImproveV1": 1, "ArtVisualV1": 1, "NewTutorialV3": 1})", *kOlder = "{}";

struct Group {
  const char* flags;
  bool minesInTheWild = false;
  // How long he reads each step.
  int seconds = 0;
};
class TrainingRun : public testing::TestWithParam<Group> {
 protected:
  TrainingRun() { GameModule::BattleModes::GoldMineRevamp = GetParam().minesInTheWild; }
  ~TrainingRun() override { GameModule::BattleModes::GoldMineRevamp = false; }
};

TEST_P(TrainingRun, EndsWithAPlayerWhoKnowsTheGame) {
  GameRun run;
  const kit::Flags flags(GetParam().flags);
  run.PlayAsNewcomer();
  const TutorialManager& tutorials = TutorialManager::Instance();
  std::string step, steps;
  // Seconds on one step, in free play, and in which the player only looks on.
  int taught = 0, free = 0, idle = 0;
  for (int second = 0; second < 1200 && !Guide().isTrainingComplete; ++second) {
    run.Seconds(1);
    ++idle;
    if (tutorials.tutorialing || !CoreGameManager::Gaming) free = 0;
    if (tutorials.tutorialing) {
      idle = 0;
      if (std::exchange(step, tutorials.CurrentTutorialId) != tutorials.CurrentTutorialId) {
        steps += step + " ";
        taught = 0;
      }
      ASSERT_LT(++taught, 30 + GetParam().seconds) << "a step doesn't end: " << steps;
      if (taught > GetParam().seconds) FollowTheHand(run);
    } else if (CoreGameManager::ShowHexDesPanel) {
      run.Tap("BtnClose");
    } else if (CoreGameManager::Gaming) {
      idle = 0;
      if (++free > 3) OpenAnyTile();
    } else if (idle > 5 && run.Shows("TxtSure")) {
      run.TapAt(540, 130);
    } else if (idle > 5 && run.Shows("StartBtn")) {
      EXPECT_TRUE(BattleGameManager::Instance().isVictory) << "after " << steps;
      if (!run.ReachLobby()) continue;
      run.Tap("StartBtn");
      idle = 0;
    }
    ASSERT_LT(idle, 40) << "nothing goes on after " << steps;
  }
  EXPECT_TRUE(Guide().isTrainingComplete && BattleGameManager::Instance().isVictory);
  // Between the battles he has raised the second card of his deck, and seen what its people do for each other.
  EXPECT_EQ(DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic.Get("1002")->level, 2) << steps;
  // The older group hears of its mine only once it has saved enough coins for one.
  const bool minesInTheWild = GetParam().minesInTheWild;
  EXPECT_EQ(steps.find(" 21000 ") != steps.npos, minesInTheWild) << steps;
  if (GetParam().flags == kNewer) EXPECT_EQ(steps.find(" 17003b ") != steps.npos, minesInTheWild) << steps;
  for (const char* last : {"1008", "17002", "18001", "19007", "1019a", "1009", "1020", "1016", "1019"}) {
    EXPECT_TRUE(tutorials.IsStepComplete(last)) << last << " is not among " << steps;
  }
}

INSTANTIATE_TEST_SUITE_P(Groups, TrainingRun,
                         testing::Values(Group{kNewer}, Group{kOlder, false, 10}, Group{kNewer, true, 10},
                                         Group{kOlder, true}));

}  // namespace
