// A newcomer who does what the hand shows, and else what anybody would do, from the first start to the end of the
// training.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "engine/ui/Panels.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/data/DataManager.h"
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

class TrainingRun : public testing::TestWithParam<const char*> {};

TEST_P(TrainingRun, EndsWithAPlayerWhoKnowsTheGame) {
  GameRun run;
  const std::string flags = GetParam();
  const kit::Flags use(flags);
  run.PlayAsNewcomer();
  const char* look = std::getenv("BF_LOOK");
  std::string last;
  int pictures = 100, stood = 0, quiet = 0, fought = 0, free = 0;
  const auto tell = [&](const std::string& text) {
    auto& battle = BattleGameManager::Instance();
    printf("%s | battle %d coins %d time %.0f clock %d paused %d units %d:%d ai %d\n", text.c_str(),
           Guide().trainingGameIndex + 1, battle.hasCoin, battle.ElapseTime(), battle.isCountDowning,
           BattleGameManager::IsGamePaused, GameModule::BattleRegistry::Instance().Roles(false).Count(),
           GameModule::BattleRegistry::Instance().Roles(true).Count(),
           GameModule::AIBehaviourManager::Instance().openHexCount);
    fflush(stdout);
    if (look) run.SavePicture("/tmp/art/t" + std::to_string(flags.size()) + std::to_string(pictures++) + ".png");
  };
  for (int second = 0; second < 1500 && !Guide().isTrainingComplete; ++second) {
    run.Seconds(1);
    auto& tutorials = TutorialManager::Instance();
    if (tutorials.tutorialing || !CoreGameManager::Gaming) free = 0;
    if (tutorials.tutorialing) {
      quiet = 0;
      if (std::exchange(last, tutorials.CurrentTutorialId) != tutorials.CurrentTutorialId) {
        tell("step " + last);
        stood = 0;
      }
      ASSERT_LT(++stood, 30) << "step " << last << " doesn't end";
      FollowTheHand(run);
    } else if (CoreGameManager::ShowHexDesPanel) {
      run.Tap("BtnClose");
      tell("closed the odds");
    } else if (CoreGameManager::Gaming) {
      quiet = 0;
      if (++free > 3) OpenAnyTile();
      if (++fought % 20 == 0) tell("fights");
    } else if (run.Shows("TxtSure")) {
      if (quiet++ == 2) tell("result " + std::to_string(BattleGameManager::Instance().isVictory));
      if (quiet > 3) run.TapAt(540, 130);
    } else if (++quiet > 4 && run.Shows("StartBtn")) {
      tell("lobby");
      run.Tap("StartBtn");
      quiet = 0;
    } else if (quiet > 20) {
      tell("nothing");
      if (quiet > 25) break;
    }
  }
  EXPECT_TRUE(Guide().isTrainingComplete);
}

INSTANTIATE_TEST_SUITE_P(Groups, TrainingRun,
                         testing::Values(R"({"PerformanceImproveV1": 1, "ArtVisualV1": 1, "NewTutorialV3": 1})", "{}"));

}  // namespace
