/*
 * Runs a scene by hand and checks when component hooks are called, how objects come and go, and
 * where they lie. A Teller writes each hook into the fixture's log, and Frame empties that log
 * before it runs one whole frame, so its result holds the hooks of that frame alone. Changes made
 * between frames can act at once, like SetActive, or wait for the next frame, like the hooks after
 * Destroy.
 */
#include "engine/scene/Scene.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/task/Waits.h"

namespace engine {
namespace {

std::string* events;

class Teller : public Component {
 public:
  explicit Teller(std::string name) : name_(std::move(name)) {}
  void OnCreated() override { Tell("created"); }
  void OnEnabled() override { Tell("enabled"); }
  void OnStarted() override { Tell("started"); }
  void OnTick() override {
    Tell("tick");
    if (name_ == "bad") throw std::runtime_error("oops");
  }
  void OnDisabled() override { Tell("disabled"); }
  void OnDestroyed() override { Tell("destroyed"); }

 private:
  void Tell(const char* what) { *events += name_ + ":" + what + " "; }
  std::string name_;
};

class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    events = &log;
    Clock::Reset();
    Log::SetHandler([this](LogLevel, std::string_view text, std::string_view context) {
      logged += std::string(text) + " @" + std::string(context);
    });
  }
  ~SceneTest() override {
    // The objects must go while the log still lives, since their last hooks write to it through
    // `events`. The log handler holds this fixture and has to be taken back as well.
    Scene::Clear();
    Log::SetHandler({});
  }
  std::string Frame() {
    log.clear();
    Clock::Advance(0.1);
    Scene::Tick();
    Waits::Update();
    Scene::LateTick();
    Scene::EndFrame();
    return log;
  }
  std::string log, logged;
};

TEST_F(SceneTest, HooksFollowTheObjectsState) {
  auto* parent = SceneObject::Create("parent", nullptr, false);
  auto* child = SceneObject::Create("child", parent);
  auto* teller = child->Add<Teller>("a");
  EXPECT_EQ(log, "");
  parent->SetActive(true);
  EXPECT_EQ(log, "a:created a:enabled ");
  EXPECT_EQ(Frame(), "a:started a:tick ");
  teller->SetEnabled(false);
  EXPECT_EQ(Frame(), "");
  teller->SetEnabled(true);
  // OnStarted ran before the first tick and does not come again when a component is switched back
  // on.
  EXPECT_EQ(Frame(), "a:tick ");

  const Ref<Component> ref = teller;
  // References are empty at once, but the hooks wait for the frame, in which the component no
  // longer ticks.
  Destroy(parent);
  EXPECT_FALSE(ref);
  EXPECT_EQ(Frame(), "a:disabled a:destroyed ");
  EXPECT_TRUE(Scene::Roots().empty());
}

TEST_F(SceneTest, AssembledTreesWakeUpWhenWhole) {
  {
    Scene::Assembly assembly;
    auto* root = SceneObject::Create("root");
    SceneObject::Create("leaf", root)->Add<Teller>("leaf");
    root->Add<Teller>("root");
    EXPECT_EQ(log, "");
  }
  EXPECT_EQ(log, "leaf:created leaf:enabled root:created root:enabled ");
}

TEST_F(SceneTest, FailingTicksAreLoggedAndTheRestGoesOn) {
  SceneObject::Create("x")->Add<Teller>("bad");
  SceneObject::Create("y")->Add<Teller>("good");
  // All new components are started before the first of them ticks, and the exception ends only the
  // tick that threw it.
  EXPECT_EQ(Frame(), "bad:started good:started bad:tick good:tick ");
  EXPECT_EQ(logged, "Teller.OnTick: oops @x");
}

TEST_F(SceneTest, LoadingKeepsSurvivorsOnly) {
  Scene::SetBuilder([] { SceneObject::Create("launcher")->Add<Teller>("launcher"); });
  auto* old = SceneObject::Create("old");
  Scene::Survive(*SceneObject::Create("kept"));
  const Ref<SceneObject> ref = old;
  // Load only asks for the change: the old objects stay until the next frame, when the builder
  // makes the new ones after those that survive.
  Scene::Load();
  EXPECT_TRUE(ref);
  Frame();
  EXPECT_FALSE(ref);
  ASSERT_EQ(Scene::Roots().size(), 2u);
  EXPECT_EQ(Scene::Roots()[0]->Name(), "kept");
  EXPECT_EQ(Scene::Roots()[1]->Name(), "launcher");
  // The builder belongs to the whole program and would otherwise stay set for later tests.
  Scene::SetBuilder({});
}

TEST_F(SceneTest, PlacesFollowTheTree) {
  auto* outer = SceneObject::Create("outer");
  outer->SetLocalPosition({10, 0, 0});
  outer->SetLocalEuler({0, 90, 0});
  outer->SetLocalScale(2);
  auto* inner = SceneObject::Create("inner", outer);
  inner->SetLocalPosition({0, 0, 1});
  // The turn of 90 degrees points the local z axis along the world's x, and the scale doubles the
  // distance: 10 + 2 * 1 = 12.
  EXPECT_EQ(inner->Position(), (Vec3{12, 0, 0}));
  // A change of parent keeps the place, turn and size in the world and works out the local values
  // anew.
  inner->SetParent(nullptr);
  EXPECT_EQ(inner->LocalPosition(), (Vec3{12, 0, 0}));
  EXPECT_FLOAT_EQ(inner->LocalScale().y, 2);
  EXPECT_EQ(inner->Forward(), (Vec3{1, 0, 0}));
  inner->SetParent(outer);
  outer->SetPosition({0, 5, 0});
  EXPECT_EQ(inner->Position(), (Vec3{2, 5, 0}));
  EXPECT_EQ(Scene::Find("outer/inner"), inner);
}

TEST_F(SceneTest, RectanglesFollowTheirAnchors) {
  auto* panel = SceneObject::Create("panel");
  panel->SetRect({.size = {200, 100}});
  auto* corner = SceneObject::Create("corner", panel);
  corner->SetRect(
      {.anchorMin = {1, 1}, .anchorMax = {1, 1}, .pivot = {1, 1}, .position = {-10, -10}, .size = {20, 20}});
  auto* stretched = SceneObject::Create("stretched", panel);
  stretched->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {-20, -20}});
  // The panel's upper right corner is at 100, 50 from its middle, and the position takes 10 off
  // each; the pivot {1, 1} makes this the corner's own upper right point.
  EXPECT_EQ(corner->Position(), (Vec3{90, 40, 0}));
  // Between stretched anchors the size is added to the span of the anchors: 200 - 20 = 180 and 100
  // - 20 = 80.
  EXPECT_EQ(stretched->RectSize(), (Vec2{180, 80}));
  panel->SetRectSize({400, 100});
  EXPECT_EQ(corner->Position(), (Vec3{190, 40, 0}));
  EXPECT_EQ(stretched->RectSize(), (Vec2{380, 80}));
  // The first corner is the lower left one, 20 to the left of and 20 below the pivot at 190, 40.
  EXPECT_EQ(corner->WorldCorners()[0], (Vec3{170, 20, 0}));
}

}  // namespace
}  // namespace engine
