/*
 * Moves a scene object with tweens and compares its place at chosen times. Time passes only
 * through Run, which feeds fixed steps to Tween::UpdateAll, and callbacks append to a log so that
 * their order can be read. Tweens and scene are global, so the fixture clears both after a test,
 * the tweens first while their targets still exist.
 */
#include "engine/tween/Tween.h"

#include "engine/scene/Scene.h"
#include "engine/tween/SceneTweens.h"

namespace engine {
namespace {

class TweenTest : public testing::Test {
 protected:
  ~TweenTest() override {
    Tween::Clear();
    Scene::Clear();
  }
  void Run(float seconds, float step = 0.125f) {
    // An eighth of a second is exact in binary, so the sums hit the expected times. The small
    // margin keeps a rounding error from adding a step.
    for (float t = 0; t < seconds - 1e-4f; t += step) Tween::UpdateAll(step, step);
  }
  SceneObject* object = SceneObject::Create("x");
  std::string log;
};

TEST_F(TweenTest, MovesFromWhereTheTargetIsWhenItBegins) {
  auto tween = MoveTo(object, {8, 0, 0}, 1).SetEase(Ease::Linear).SetDelay(0.5f).OnComplete([&] { log += "done"; });
  Run(0.25f);
  // Moved during the delay of 0.5, so the tween has to start from 4, not 0. At time 1 it is
  // halfway from 4 to 8, at 6.
  object->SetPosition({4, 0, 0});
  Run(0.75f);
  EXPECT_FLOAT_EQ(object->Position().x, 6);
  Run(0.5f);
  EXPECT_FLOAT_EQ(object->Position().x, 8);
  EXPECT_EQ(log, "done");
  EXPECT_FALSE(tween.IsActive());
}

TEST_F(TweenTest, LoopsYoyoAndPlayBackwards) {
  // Keep lets it stay alive after its end, without which it couldn't be played backwards below.
  auto tween = MoveTo(object, {1, 0, 0}, 1).SetEase(Ease::Linear).SetLoops(2, TweenLoop::Yoyo).Keep();
  tween.OnStep([&] { log += "s"; }).OnRewind([&] { log += "r"; });
  Run(1.25f);
  // 1.25 is a quarter into the second loop, which runs back from 1.
  EXPECT_FLOAT_EQ(object->Position().x, 0.75f);
  Run(1);
  EXPECT_FLOAT_EQ(object->Position().x, 0);
  EXPECT_EQ(log, "ss");
  tween.PlayBackwards();
  Run(0.5f);
  EXPECT_FLOAT_EQ(object->Position().x, 0.5f);
  Run(2);
  // On the way back the steps aren't told again; only reaching the start is, once.
  EXPECT_EQ(log, "ssr");
  EXPECT_TRUE(tween.IsActive());

  // Each loop begins where the last one ended: after 2.5 loops of height 1 the object stands at
  // 2.5. With -1 it has no end of its own.
  auto climb = MoveLocalYTo(object, 1, 1).SetEase(Ease::Linear).SetLoops(-1, TweenLoop::Incremental);
  Run(2.5f);
  EXPECT_FLOAT_EQ(object->Position().y, 2.5f);
  climb.Kill();
}

TEST_F(TweenTest, SequencesRunTheirPartsInOrder) {
  // One loop takes 2.5 seconds: a move from 0 to 1 with the scaling beside it, a pause until 1.5
  // and a move until 2.5. At 2 the second move is halfway between 1 and 3; at 3 the second loop is
  // half a second into its first move.
  auto sequence = Sequence::Make(object);
  sequence.AppendCall([&] { log += "a"; })
      .Append(MoveTo(object, {1, 0, 0}, 1).SetEase(Ease::Linear).OnComplete([&] { log += "b"; }))
      .Join(ScaleTo(object, 2, 0.5f))
      .AppendInterval(0.5f)
      .Append(MoveTo(object, {3, 0, 0}, 1).SetEase(Ease::Linear))
      .AppendCall([&] { log += "c"; })
      .SetLoops(2);
  Run(1);
  EXPECT_EQ(log, "ab");
  EXPECT_FLOAT_EQ(object->LocalScale().x, 2);
  Run(1);
  EXPECT_FLOAT_EQ(object->Position().x, 2);
  Run(1);
  EXPECT_EQ(log, "abca");
  EXPECT_FLOAT_EQ(object->Position().x, 0.5f);
  // Completing plays out what is left, with its callbacks. The sequence counts as one, without its
  // parts.
  EXPECT_EQ(Tween::KillTarget(object, true), 1);
  EXPECT_EQ(log, "abcabc");
  EXPECT_FLOAT_EQ(object->Position().x, 3);
}

TEST_F(TweenTest, EndsWithItsTargetAndWakesWhoAwaitsIt) {
  const auto wait = [](Tween tween, std::string* log) -> Task<> {
    co_await tween;
    *log += "over";
  };
  auto task = wait(MoveTo(object, {1, 0, 0}, 1).OnComplete([&] { log += "complete "; }), &log);
  Run(0.25f);
  auto waiting = Tween::Custom(
      object, 1, [](float) {}, [&] { log += "begun "; });
  Destroy(object);
  // Whoever completes it does so before it has noticed.
  waiting.Complete();
  Run(0.25f);
  EXPECT_EQ(log, "over");
}

TEST_F(TweenTest, ArrivesWhateverTheWay) {
  JumpTo(object, {0, 0, 0}, 3, 2, 1);
  Run(1);
  EXPECT_EQ(object->Position(), (Vec3{0, 0, 0}));
  ShakePosition(object, 1, {1, 1, 0});
  PunchScale(object, {0.3f, 0.3f, 0.3f});
  TurnTo(object, {0, 350, 0}, 1).SetEase(Ease::Linear);
  Run(0.5f);
  EXPECT_NE(object->Position(), (Vec3{}));
  // From 0 to 350 the short way is 10 degrees backwards, so halfway is 355.
  EXPECT_NEAR(object->Euler().y, 355, 0.01f);
  Run(0.5f);
  // Shaking and punching have to end exactly where they began, not merely near it.
  EXPECT_EQ(object->Position(), (Vec3{}));
  EXPECT_EQ(object->LocalScale(), (Vec3{1, 1, 1}));
}

TEST(Ease, RunsFromZeroToOne) {
  // Takes the eases by their numbers from 0 on; one declared after InOutBounce would be passed
  // over.
  for (int i = 0; i <= static_cast<int>(Ease::InOutBounce); ++i) {
    const auto ease = static_cast<Ease>(i);
    EXPECT_NEAR(Evaluate(ease, 0, 0.6f, 0.4f), 0, 1e-3f) << i;
    EXPECT_NEAR(Evaluate(ease, 1, 0.6f, 0.4f), 1, 1e-3f) << i;
  }
  // 1 - (1 - 0.5)² = 0.75.
  EXPECT_FLOAT_EQ(Evaluate(Ease::OutQuad, 0.5f), 0.75f);
}

// Whoever waits for a tween goes on as it ends, and may begin others without end.
TEST_F(TweenTest, ClearsWhileOthersBegin) {
  bool wanders = true;
  // The flag is taken by reference so that the test can stop the loop from outside. It must
  // outlive the tasks, hence the last Clear, which wakes them to see it is false.
  const auto wander = [](SceneObject* who, const bool& wanders) -> Task<> {
    while (wanders) co_await MoveTo(who, {1, 0, 0}, 1);
  };
  for (int i = 0; i < 100; ++i) wander(object, wanders).Forget();
  // Every tween ended here wakes a task that begins the next one at once. A Clear that went on
  // until none was left would never return.
  Tween::Clear();
  Tween::UpdateAll(0.1f, 0.1f);
  EXPECT_EQ(object->Position().y, 0);
  wanders = false;
  Tween::Clear();
}

}  // namespace
}  // namespace engine
