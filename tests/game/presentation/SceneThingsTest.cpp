/*
 * Checks small behaviours of things in the scene: chests that pay, the order in which things are
 * drawn, and models that swing or turn. Each test builds its objects by hand or from a template,
 * steps frames and looks at the outcome. The order within the chest test matters, because the
 * coins of both sides carry over from one round to the next.
 */
#include "engine/input/Input.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/ui/Panels.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/CouncilCheastBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/DecorationAnimationBehaviour.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/ModelRotateBehaviour.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldThing.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using engine::Input;
using engine::SceneObject;
using engine::Vec3;
using GameModule::AIBehaviourManager;
using GameModule::BattleGameManager;
using GameModule::CouncilCheastBehaviour;

TEST_F(Presentation, ChestsPayWhoTakesTheirTile) {
  const LogLines lines;
  const auto chests = AssetsModule::AssetsManager::Instance()
                          .LoadAssetAsync<engine::SceneTemplate>("02CoreGameBundle/Prefabs/CoreGame/Cheast/Chests_gold")
                          .Take();
  for (const bool isEnemy : {false, true}) {
    const engine::Ref<SceneObject> chest = chests->Instantiate();
    auto* treasure = chest->Get<CouncilCheastBehaviour>();
    treasure->InitInfo(2);
    // The last call counts, so the sum is set anew and not added to: 3 gives 300.
    treasure->InitInfo(3);
    EXPECT_EQ(treasure->coinNum, 300);
    treasure->TriggerEvent(isEnemy);
    // The chest stays for a while after it has paid: it is there at 2.8 seconds and gone at 3.1.
    Seconds(2.8);
    EXPECT_TRUE(chest);
    Seconds(0.3);
    EXPECT_FALSE(chest);
    // The player is paid in the first round. In the second the sum stays at 300, which shows that
    // the enemy's chest pays the other side alone.
    EXPECT_EQ(BattleGameManager::Instance().hasCoin, 300);
    EXPECT_EQ(AIBehaviourManager::Instance().hasCoin, isEnemy ? 300 : 0);
  }
}

TEST_F(Presentation, WhatWasSwitchedOnLastLiesOnTop) {
  using GameModule::WorldThing;
  WorldThing* things[6];
  for (WorldThing*& thing : things) thing = SceneObject::Create("Thing")->Add<WorldThing>();
  const auto shown = [] { return std::vector(WorldThing::All().begin(), WorldThing::All().end()); };
  things[1]->SetEnabled(false);
  // Taking one out keeps the order of the rest.
  EXPECT_EQ(shown(), (std::vector{things[0], things[2], things[3], things[4], things[5]}));
  for (const int i : {0, 5, 3, 2}) things[i]->SetEnabled(false);
  // Switched on again, it goes to the end and not back to its first place, so it follows
  // things[4].
  things[0]->SetEnabled(true);
  EXPECT_EQ(shown(), (std::vector{things[4], things[0]}));
}

TEST_F(Presentation, DecorationsSwingAndModelsTurnWithTheFinger) {
  SceneObject* cloud = SceneObject::Create("Cloud");
  using Drift = GameModule::DecorationAnimationBehaviour;
  cloud->Add<Drift>(Drift::MoveType::Vertical);
  Seconds(4);
  // Which way it swings first is left open, so the distance alone is checked.
  EXPECT_NEAR(std::abs(cloud->Position().y), 4, 0.01);
  Seconds(6);
  EXPECT_NEAR(cloud->Position().y, 0, 0.11);

  engine::Panels::SetScreen(1080, 2220);
  SceneObject::Create("UICamera", SceneObject::Create("Base"))->Add<GameModule::PanelCamera>();
  SceneObject* model = SceneObject::Create("Model");
  model->SetPosition({0, 0, 50});
  model->Add<GameModule::HitArea>(GameModule::HitArea::Shape::Box, engine::Vec2{100, 20}, 100.f);
  model->Add<GameModule::ModelRotateBehaviour>();
  // Press, move and release each need a frame of their own for the behaviour to see them one by
  // one.
  const auto drag = [](engine::Vec2 from, engine::Vec2 to) {
    Input::Press(Input::kMouse, from);
    Input::BeginFrame();
    engine::MainLoop::SteppedFrame(0.05);
    Input::Move(Input::kMouse, to);
    Input::BeginFrame();
    engine::MainLoop::SteppedFrame(0.05);
    Input::Release(Input::kMouse, to);
    Input::BeginFrame();
    engine::MainLoop::SteppedFrame(0.05);
  };
  // Begins beside the model's box, so the model doesn't turn.
  drag({100, 100}, {140, 100});
  EXPECT_EQ(model->Forward(), (Vec3{0, 0, 1}));
  // 18 pixels in a twentieth of a second: a quarter turn.
  drag({540, 1150}, {558, 1150});
  EXPECT_EQ(model->Forward(), (Vec3{-1, 0, 0}));
  // Input is static and would carry over into the next test.
  Input::Reset();
}

}  // namespace
