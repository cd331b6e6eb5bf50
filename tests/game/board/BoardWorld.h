// A battle's board without the rest of the game: real tables, pictures and records, and a stepped clock.
#pragma once

#include "BuildPaths.h"
#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UiSources.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/data/DataManager.h"
#include "game/devtools/SampleScenes.h"
#include "game/meta/loop/TutorialManager.h"

namespace kit {

using namespace GameModule;

class BoardWorld {
 public:
  // Once for each program.
  static engine::Result<> Open() { return engine::UiSources::Open(BF_BUILD_DIR "/assets"); }

  // Everything that outlives a scene is put back before the player and the tables load. The fixed
  // seed makes the draws of a test repeat from run to run. The Forget() behind a call drops the
  // task it returned and isn't the Forget of this class.
  BoardWorld() {
    Forget();
    engine::Clock::Reset();
    engine::Dice::Shared().Seed(1);
    if (const auto loaded = SampleScenes::LoadPlayer(); !loaded) throw std::runtime_error(loaded.Error());
    AssetsModule::MaterialsManager::Instance().Init().Forget();
    CoreGameManager::Instance().Init().Forget();
  }
  ~BoardWorld() {
    Forget();
    engine::Scene::Clear();
  }

  static void Step() { engine::MainLoop::SteppedFrame(1 / 60.); }
  static void Seconds(double seconds) {
    // The small margin takes up rounding: sixty times 1/60 may add up to just below 1, which would
    // give a 61st frame.
    for (double passed = 0; passed < seconds - 1e-6; passed += 1 / 60.) Step();
  }
  // Until the battle runs; false when it never does.
  static bool StartBattle(GameType gameType = GameType::PVP) {
    CoreGameManager::Instance().StartGame({gameType}).Forget();
    // Ten seconds of frames at most. Gaming must be false beforehand: left true by an earlier
    // battle, it would end the wait before the first frame.
    for (int frame = 0; frame < 600 && !CoreGameManager::Gaming; ++frame) Step();
    return CoreGameManager::Gaming;
  }
  static BattleGameSceneManager& Board() { return BattleGameSceneManager::Instance(); }

 private:
  // What outlives a scene.
  static void Forget() {
    // Runs before and after each test, so it has to stand alone without a battle or a scene.
    CoreGameManager::Gaming = false;
    CoreGameManager::NowPlayEdArenaID = "1001";
    TrainingGroundManager::CurrentLayout.reset();
    Wayfinch::TutorialManager::Instance().completeSteps.clear();
    Wayfinch::TutorialManager::Instance().InitSteerInfoEnd = false;
  }
};

}  // namespace kit
