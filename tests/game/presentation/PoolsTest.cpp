/*
 * Checks that pools reuse their objects, bring them back on time and count them rightly. An object
 * goes out through GetFromPool or TryGetFromPoolLimited and returns by Recycle or when its time is
 * up. Each return ends a life, so whatever was left over from an earlier use must not touch the
 * next.
 */
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/PoolObjBase.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using AssetsModule::ObjPoolManager;
using AssetsModule::Template;
using engine::Life;
using engine::SceneObject;

class Pools : public Presentation {
 protected:
  // A template without content: a pool is found by its name.
  static Template Make(std::string name) {
    return std::make_shared<engine::SceneTemplate>(engine::SceneTemplate::Of(name, [](SceneObject&) {}));
  }

  ObjPoolManager& pools = ObjPoolManager::Instance();
  Template arrow = Make("Arrow");
};

TEST_F(Pools, GiveTheNewestAtRestAndMakeMoreOnlyWhenNeeded) {
  SceneObject* c = pools.GetFromPool(arrow);
  SceneObject* root = pools.Object().Find("ArrowPool");
  ASSERT_TRUE(root);
  // The first request makes three, and the last of them is given out.
  EXPECT_EQ(root->ChildCount(), 3);
  EXPECT_EQ(c, root->Child(2));
  EXPECT_TRUE(c->ActiveSelf());
  // Given out without being switched on. It counts as active all the same.
  SceneObject* b = pools.GetFromPool(arrow, -1, false);
  EXPECT_EQ(b, root->Child(1));
  EXPECT_FALSE(b->ActiveSelf());
  EXPECT_EQ(pools.Find("Arrow")->ActiveCount(), 2);
  pools.Recycle(b);
  pools.Recycle(c);
  EXPECT_EQ(pools.GetFromPool(arrow), c);
  pools.EnsurePoolSize(arrow, 5);
  EXPECT_EQ(root->ChildCount(), 5);
  // Another template of the same name has the same pool.
  EXPECT_EQ(pools.GetFromPool(Make("Arrow"))->Parent(), root);
}

TEST_F(Pools, ObjectsReturnByThemselvesAndBeginNewLives) {
  SceneObject* object = pools.GetFromPool(arrow, 0.5f);
  // Ends when the object goes back to its pool, although the object itself lives on.
  const Life<SceneObject> life = object;
  object->SetLocalScale(3);
  Seconds(0.45);
  EXPECT_TRUE(object->ActiveSelf() && life);
  Seconds(0.1);
  EXPECT_FALSE(object->ActiveSelf() || life);
  EXPECT_EQ(object->LocalScale().x, 1);

  // Neither the old time nor a second return disturbs the next use.
  pools.GetFromPool(arrow, 0.5f);
  pools.Recycle(object);
  // A second return must not put the object at rest twice, or two callers could get it.
  pools.Recycle(object);
  EXPECT_EQ(pools.GetFromPool(arrow), object);
  // Longer than the half second of the use before, whose timer must not end this one.
  Seconds(1);
  EXPECT_TRUE(object->ActiveSelf());
  EXPECT_EQ(pools.Find("Arrow")->ActiveCount(), 1);
}

TEST_F(Pools, LimitCountsOnlyWhatIsStillThere) {
  SceneObject* first = pools.TryGetFromPoolLimited(arrow, 2);
  SceneObject* second = pools.TryGetFromPoolLimited(arrow, 2, 1);
  EXPECT_FALSE(pools.TryGetFromPoolLimited(arrow, 2));
  // A destroyed object never comes back, so it has to free its place under the limit.
  engine::Destroy(second);
  EXPECT_TRUE(pools.TryGetFromPoolLimited(arrow, 2));
  EXPECT_FALSE(pools.TryGetFromPoolLimited(arrow, 2));
  pools.Recycle(first);
  EXPECT_EQ(pools.TryGetFromPoolLimited(arrow, 2), first);
  // Passes the one second that was set for the destroyed object; the count must not fall for it.
  Seconds(2);
  EXPECT_EQ(pools.Find("Arrow")->ActiveCount(), 2);
}

TEST_F(Pools, TakeBackOnlyTheirOwn) {
  const LogLines lines;
  pools.CreatePool(arrow);
  SceneObject* stranger = SceneObject::Create("Stranger");
  SceneObject* pretender = SceneObject::Create("Arrow");
  const engine::Ref<SceneObject> gone = stranger;
  // No pool has this name, so the object is destroyed. The next one has a pool's name but wasn't
  // made by it, and is left alone.
  pools.Recycle(stranger);
  pools.Recycle(pretender);
  pools.Recycle(nullptr);
  EXPECT_FALSE(gone);
  EXPECT_TRUE(pretender->Alive());
  EXPECT_EQ(lines.all.size(), 1u);
  EXPECT_FALSE(pools.GetFromPool(Template{}));

  const engine::Ref<SceneObject> out = pools.GetFromPool(arrow);
  // Moved away from the pool's root, it still belongs to the pool and is destroyed with it.
  out->SetParent(nullptr);
  pools.DestroyPool(arrow);
  EXPECT_FALSE(out);
  EXPECT_FALSE(pools.HasPool("Arrow"));
}

}  // namespace
