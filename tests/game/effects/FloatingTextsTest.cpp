// What is shown over the heads.
#include <gtest/gtest.h>

#include "game/battle/board/MainCamera.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "tests/game/units/UnitKit.h"

namespace {

using namespace kit;

TEST(FloatingTexts, ABarKnowsWhatItsUnitHadLeft) {
  ASSERT_TRUE(BoardWorld::Open());
  UnitWorld world;
  BuildMainCamera(*engine::SceneObject::Create("CameraRoot"));
  auto& texts = FloatingTextManager::Instance();
  texts.Init().Forget();
  world.Step();
  RoleBehaviour& unit = *world.Spawn("1005", false, {});
  unit.Dizzy(100);
  texts.UpdateHp(unit, 70, 100);
  ASSERT_EQ(texts.Bars().size(), 1u);
  world.Seconds(texts.floatingTextBgConfig.ghostDelay - 0.05);
  EXPECT_EQ(texts.Bars()[0].ghost, 1) << "what a first blow took is seen for a while";
  world.Seconds(3);
  EXPECT_EQ(texts.Bars()[0].Alpha(), 0);
  EXPECT_NEAR(texts.Bars()[0].ghost, 0.7f, 0.001f);
  texts.UpdateHp(unit, 50, 100);
  EXPECT_NEAR(texts.Bars()[0].ghost, 0.7f, 0.001f) << "not from full health, also when the bar had faded";

  // It is whole again: the bar goes, and a new blow brings another one only then.
  texts.RemoveTextByTarget(unit);
  texts.UpdateHp(unit, 90, 100);
  EXPECT_GE(texts.Bars()[0].dying, 0);
  world.Seconds(1);
  EXPECT_TRUE(texts.Bars().empty());
  texts.UpdateHp(unit, 90, 100);

  // Another unit may be made of what has fallen while that bar still fades, also if it was whole again just before.
  texts.RemoveTextByTarget(unit);
  unit.ImmediateDead();
  UnitSpawner::Recycle(unit);
  RoleBehaviour& next = *world.Spawn("1005", false, {});
  texts.UpdateHp(next, 60, 100);
  ASSERT_FALSE(texts.Bars().empty());
  EXPECT_EQ(texts.Bars().back().progress, 0.6f);
  EXPECT_LT(texts.Bars().back().dying, 0);
}

}  // namespace
