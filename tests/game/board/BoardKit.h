// A battle's board without the rest of the game: real tables, pictures and records, and a stepped clock.
#pragma once

#include <gtest/gtest.h>

#include <functional>

#include "BuildPaths.h"
#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/platform/Program.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UiSources.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/MaterialsManager.h"

namespace kit {

using namespace GameModule;
using engine::Vec3;
using EventModule::EventManager;
using StrConstants::Events;

class BoardTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    const auto opened = engine::UiSources::Open(BF_BUILD_DIR "/assets");
    ASSERT_TRUE(opened) << opened.Error();
    SDKModule::ABTestManager::Instance().Init().Forget();
  }
  BoardTest() {
    engine::Clock::Reset();
    engine::Dice::Shared().Seed(1);
    auto& data = DataModule::DataManager::Instance();
    data.LoadConfig().Forget();
    while (!DataModule::DataManager::GlobalInfo || DataModule::DataManager::GlobalInfo->hexInfos.empty()) Step();
    DataModule::DataManager::newUserData = std::make_unique<DataModule::NewUserData>();
    DataModule::DataManager::newUserData->InitData();
    AssetsModule::AssetsManager::Instance().Init().Forget();
    AssetsModule::MaterialsManager::Instance().Init().Forget();
    CoreGameManager::Instance().Init().Forget();
  }
  ~BoardTest() override {
    CoreGameManager::Gaming = false;
    CoreGameManager::NowPlayEdArenaID = "1001";
    TrainingGroundManager::CurrentLayout.reset();
    Wayfinch::TutorialManager::Instance().completeSteps.clear();
    engine::Scene::Clear();
  }

  static void Step() { engine::MainLoop::SteppedFrame(1 / 60.); }
  static void Seconds(double seconds) {
    for (double passed = 0; passed < seconds - 1e-6; passed += 1 / 60.) Step();
  }
  // Until the battle runs.
  static void StartBattle(GameType gameType = GameType::PVP) {
    CoreGameManager::Instance().StartGame({gameType}).Forget();
    for (int frame = 0; frame < 600 && !CoreGameManager::Gaming; ++frame) Step();
    ASSERT_TRUE(CoreGameManager::Gaming);
  }

  static HexBehaviour& At(float x, float z) {
    HexBehaviour* hex = HexManager::TryGetHexAt({x, 0, z});
    EXPECT_TRUE(hex) << x << " " << z;
    return *hex;
  }
  static BattleGameSceneManager& Board() { return BattleGameSceneManager::Instance(); }
};

}  // namespace kit
