/*
 * Checks when effects appear, how long they stay and in what state they go back. Those on the
 * board are taken from a pool by EffectManager and return to it when their time, their anchor or
 * their condition ends them, so one object serves many uses and must keep nothing of the last.
 * Those over a panel are its children and are destroyed when done. Time passes in stepped frames,
 * and the tests look at the pool's active children or the panel's child count.
 */
#include "engine/render/DrawList.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/MainCamera.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/PanelSparks.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldParticles.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using AssetsModule::EffectManager;
using AssetsModule::ObjPoolManager;
using engine::SceneObject;
using engine::Vec3;

constexpr const char* kEffect = "EffectsBundle/Effects/RoleDead.prefab";

class Effects : public Presentation {
 protected:
  // Those that are seen, the last made first.
  static std::vector<SceneObject*> Shown() {
    // Empty as well when no effect has been shown yet, since the pool is made with the first one.
    std::vector<SceneObject*> shown;
    const SceneObject* pool = ObjPoolManager::Instance().Object().Find("RoleDeadPool");
    for (int i = pool ? pool->ChildCount() : 0; i-- > 0;) {
      if (pool->Child(i)->ActiveSelf()) shown.push_back(pool->Child(i));
    }
    return shown;
  }
  static bool Loops(const SceneObject& effect) { return effect.Get<GameModule::WorldParticles>()->Looping(); }

  EffectManager& effects = EffectManager::Instance();
  // Becomes empty when the object is destroyed, so a test may destroy the anchor itself.
  engine::Ref<SceneObject> anchor = SceneObject::Create("Anchor");
};

TEST_F(Effects, OneShotsAreLimitedAndReturnByThemselves) {
  for (int i = 0; i < 11; ++i)
    effects.ShowEffect(i % 2 ? kEffect : "EffectsBundle/Effects/RoleDead", {float(i), 0, 0}, Vec3{2, 2, 2});
  // Eleven were asked for, ten is the limit. Both spellings of the key share one pool, and so one
  // count for the template.
  ASSERT_EQ(Shown().size(), 10u);
  EXPECT_EQ(Shown()[0]->LocalScale(), (Vec3{2, 2, 2}));
  EXPECT_EQ(AssetsModule::AssetsManager::Instance().RefCount(kEffect), 1);
  Seconds(1.1);
  EXPECT_TRUE(Shown().empty());
  effects.ShowEffect(kEffect, {7, 0, 0});
  ASSERT_EQ(Shown().size(), 1u);
  // The scale of 2 was set on a pooled object, which has to get its own scale back before it is
  // used again.
  EXPECT_NE(Shown()[0]->LocalScale(), (Vec3{2, 2, 2})) << "its own again";
  EXPECT_EQ(Shown()[0]->Position(), (Vec3{7, 0, 0}));
  EXPECT_FALSE(Loops(*Shown()[0]));

  const LogLines lines;
  effects.ShowEffect("EffectsBundle/NoSuchThing.prefab", {});
  EXPECT_EQ(lines.all.size(), 1u);
}

TEST_F(Effects, LoopsFollowTheirAnchorAndLeaveNothingBehind) {
  // The callback changes the effect and returns the function that undoes it, which runs when the
  // effect goes back to the pool.
  effects.ShowLoopEffect(kEffect, anchor.Get(), 0, {}, [](SceneObject& effect) {
    SceneObject* const changed = &effect;
    effect.SetTag("changed");
    return [changed] { changed->SetTag(""); };
  });
  ASSERT_EQ(Shown().size(), 1u);
  SceneObject* effect = Shown()[0];
  EXPECT_TRUE(Loops(*effect));
  anchor->SetPosition({3, 0, 4});
  // Far longer than the effect plays once, so it shows that the loop goes on.
  Seconds(5);
  EXPECT_EQ(effect->Position(), (Vec3{3, 0, 4}));
  EXPECT_EQ(effect->Tag(), "changed");
  engine::Destroy(anchor.Get());
  Seconds(0.1);
  EXPECT_TRUE(Shown().empty());
  EXPECT_EQ(effect->Tag(), "");

  // The same object plays once, and stays where it was put.
  effects.ShowEffect(kEffect, {1, 0, 0}, {}, 0);
  // The pool gives the same object again. It must have lost both its looping and its anchor.
  ASSERT_EQ(Shown()[0], effect);
  EXPECT_FALSE(Loops(*effect));
  Seconds(1);
  EXPECT_EQ(effect->Position(), (Vec3{1, 0, 0}));
  EXPECT_EQ(Shown().size(), 1u);
}

TEST_F(Effects, ConditionsEndTheirOwnUseOnly) {
  bool ended = true;
  const auto condition = [&] { return ended; };
  // The condition already holds, so nothing is shown at all.
  effects.ShowLoopEffect(kEffect, anchor.Get(), condition);
  EXPECT_TRUE(Shown().empty());

  ended = false;
  effects.ShowLoopEffect(kEffect, anchor.Get(), condition);
  // Throws where nothing is shown, which ends the test instead of reading past the end.
  SceneObject* effect = Shown().at(0);
  Seconds(1);
  ASSERT_EQ(Shown().size(), 1u);
  // Out again in the same frame: the old condition has no say.
  ObjPoolManager::Instance().Recycle(effect);
  effects.ShowLoopEffect(kEffect, anchor.Get(), 0);
  ASSERT_EQ(Shown().at(0), effect);
  // The first use's condition now holds, but the object is in its second use, which has none.
  ended = true;
  Seconds(1);
  EXPECT_EQ(Shown().size(), 1u);

  const LogLines lines;
  effects.ShowLoopEffect(kEffect, anchor.Get(), []() -> bool { throw std::runtime_error("broken"); });
  // Still the one from before: a condition that throws keeps its effect from being shown.
  EXPECT_EQ(Shown().size(), 1u);
  ASSERT_EQ(lines.all.size(), 1u);
  EXPECT_EQ(lines.all[0], "ShowLoopEffect endCondition invoke error: broken");
}

TEST_F(Effects, PlayOnceOverAnElement) {
  engine::Panels::SetScreen(1080, 2220);
  SceneObject* panel = SceneObject::Create("Panel");
  panel->SetRect({.size = {1080, 2220}});
  panel->Add<engine::Canvas>();
  SceneObject* button = SceneObject::Create("Button", panel);
  button->SetRect({.position = {300, -800}, .size = {200, 200}});
  engine::Panels::Layout();
  AssetsModule::ShowEffectOver(kEffect, nullptr);
  // Without an element there is no place to play, and nothing is made.
  EXPECT_EQ(panel->ChildCount(), 1);
  AssetsModule::ShowEffectOver(kEffect, button);
  ASSERT_EQ(panel->ChildCount(), 2);
  // Destroyed rather than pooled, so this reference tells when it is over.
  const engine::Ref<SceneObject> playing = panel->Child(1);
  EXPECT_EQ(playing->RectPosition(), (engine::Vec2{300, -800}));
  // Particles need some time to appear before there is something to draw.
  Seconds(0.1);
  engine::DrawList list;
  engine::Panels::Draw(list);
  EXPECT_FALSE(list.Empty());
  Seconds(5);
  EXPECT_FALSE(playing);
  // It doesn't come back with its panel.
  AssetsModule::ShowEffectOver(kEffect, button);
  panel->SetActive(false);
  Seconds(0.1);
  // Switching the panel off destroys the effect, which would otherwise play on when the panel is
  // shown again.
  EXPECT_EQ(panel->ChildCount(), 1);
}

TEST_F(Effects, FlyFromTheBoardToAPanel) {
  engine::Panels::SetScreen(1080, 2220);
  GameModule::BuildMainCamera(*SceneObject::Create("CameraRoot"));
  SceneObject::Create("UICamera", SceneObject::Create("Base"))->Add<GameModule::PanelCamera>();
  SceneObject* panel = SceneObject::Create("Panel");
  panel->SetRect({.size = {1080, 2220}});
  panel->Add<engine::Canvas>();
  SceneObject* button = SceneObject::Create("Button", panel);
  button->SetRect({.position = {300, -800}});
  engine::Panels::Layout();

  int arrived = 0;
  const auto fly = [&](SceneObject* target) {
    effects.ShowEffectFlyToUI("EffectsBundle/Effects/SkillChargeEffect", {2, 0, 0}, panel, target, 0.5f, kEffect,
                              [&] { ++arrived; });
  };
  // No target, no flight. The count of 1 at the end shows that arrived isn't called for it either.
  fly(nullptr);
  EXPECT_EQ(panel->ChildCount(), 1);
  fly(button);
  ASSERT_EQ(panel->ChildCount(), 2);
  const engine::Ref<SceneObject> flying = panel->Child(1);
  // Two units on the board are 2 * 1110 / 13 = 170.8 pixels from the middle, where the panel has
  // its origin.
  EXPECT_NEAR(flying->RectPosition().x, 2 * 1110 / 13.f, 1);
  Seconds(0.4);
  EXPECT_TRUE(flying);
  // 0.4 + 0.15 seconds go just past the flight's 0.5.
  Seconds(0.15);
  EXPECT_FALSE(flying);
  EXPECT_EQ(arrived, 1);
  // What ends the flight is seen at the button.
  ASSERT_EQ(Shown().size(), 1u);
  const Vec3 pixel = GameModule::CameraManager::Instance().MainCamera()->WorldToScreenPoint(Shown()[0]->Position());
  // The button lies 300 right of and 800 below the middle: 540 + 300 = 840 and 1110 - 800 = 310,
  // counted from the bottom.
  EXPECT_NEAR(pixel.x, 840, 1);
  EXPECT_NEAR(pixel.y, 310, 1);
}

}  // namespace
