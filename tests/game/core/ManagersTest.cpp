/*
 * Tests how managers are found, created and replaced through Instance() and Existing(), and how
 * Service reaches their members by name. The small managers defined here are the subjects, and the
 * ServiceMembers tables at namespace scope enrol them while the program starts, so no test has to
 * do it. Managers live on scene objects, so the fixture clears the scene when a test ends.
 */
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "game/core/startup/ManagerBase.h"
#include "game/core/startup/Singleton.h"

namespace SampleModule {

struct Room {
  bool isOpen = true;
};

class SampleManager : public ToolModule::ManagerBase<SampleManager> {
 public:
  // Existing() must already return this object while the hook runs, so that code called from here
  // can reach the manager.
  void OnCreated() override { sameInHook = Existing() == this; }
  engine::Task<> Init() override { co_return; }
  bool IsReady() const { return ready; }
  int Count(const std::string& text) { return static_cast<int>(text.size()); }

  bool sameInHook = false, ready = true;
  std::unique_ptr<Room> room = std::make_unique<Room>();
  // Stays null so that a path through it has to fail with an error.
  Room* nowhere = nullptr;
};

class OtherManager : public ToolModule::ManagerBase<OtherManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

class SampleFlags : public Wayfinch::Singleton<SampleFlags> {
 public:
  engine::Task<> Init() override;
};
engine::Task<> SampleFlags::Init() {
  co_return;
}

// Init is left out of the table, which is why Has("Init") is false and Ask("Init") gives an empty
// value below.
const ToolModule::ServiceMembers<SampleManager> members{{"IsReady", &SampleManager::IsReady},
                                                        {"ready", &SampleManager::ready},
                                                        {"Count", &SampleManager::Count},
                                                        {"room", &SampleManager::room},
                                                        {"nowhere", &SampleManager::nowhere}};
const ToolModule::ServiceMembers<Room> roomMembers{{"isOpen", &Room::isOpen}};

}  // namespace SampleModule

namespace {

using engine::Scene;
using engine::SceneObject;
using SampleModule::OtherManager;
using SampleModule::SampleManager;

class Managers : public testing::Test {
 protected:
  ~Managers() override { Scene::Clear(); }
};

TEST_F(Managers, LiveBelowTheLauncherAndAreMadeAnewAfterIt) {
  EXPECT_EQ(SampleManager::Existing(), nullptr);
  auto* launcher = SceneObject::Create("Launcher")->Add<ToolModule::ManagersRoot>();
  SampleManager& manager = SampleManager::Instance();
  EXPECT_EQ(manager.Object().Path(), "Launcher/SampleManager");
  EXPECT_TRUE(manager.sameInHook);
  EXPECT_EQ(&SampleManager::Instance(), &manager);
  // Two calls for the same type give two objects rather than a shared one, hence the two children.
  EXPECT_NE(manager.CreateSubController<ToolModule::ManagersRoot>(),
            manager.CreateSubController<ToolModule::ManagersRoot>());
  EXPECT_EQ(manager.Object().ChildCount(), 2);

  // The id is copied now because the manager lives below the launcher and is destroyed with it;
  // the reference must not be used after that.
  const int id = manager.Object().Id();
  engine::Destroy(&launcher->Object());
  EXPECT_EQ(SampleManager::Existing(), nullptr);
  EXPECT_NE(SampleManager::Instance().Object().Id(), id);
  EXPECT_EQ(SampleManager::Instance().Object().Parent(), nullptr);
}

TEST_F(Managers, OfTheSceneAreUsedWhereTheyAreUnlessInactive) {
  // The last argument makes the object inactive. Its manager is passed over, so Instance() creates
  // another one, named after the class.
  SceneObject* asleep = SceneObject::Create("asleep", nullptr, false);
  asleep->Add<SampleManager>();
  auto* carried = SceneObject::Create("carried")->Add<OtherManager>();
  EXPECT_EQ(&OtherManager::Instance(), carried);
  EXPECT_EQ(SampleManager::Existing(), nullptr);
  EXPECT_EQ(SampleManager::Instance().Object().Name(), "SampleManager");
}

TEST_F(Managers, AnswerByName) {
  using ToolModule::Service;
  const Service* service = Service::Find("SampleModule.SampleManager");
  ASSERT_TRUE(service);
  EXPECT_EQ(Service::Find("SampleManager"), nullptr);
  EXPECT_EQ(Service::Find("SampleManager", true), service);
  // Nothing in this test has asked for the manager yet, so the question itself has to bring it
  // about.
  EXPECT_TRUE(std::any_cast<bool>(service->Ask("IsReady")));
  SampleManager::Instance().ready = false;
  EXPECT_FALSE(std::any_cast<bool>(service->Ask("ready")));
  EXPECT_EQ(std::any_cast<int>(service->Ask("Count", "four")), 4);
  EXPECT_FALSE(service->Has("Init"));
  EXPECT_FALSE(service->Ask("Init").has_value());

  std::string error;
  EXPECT_TRUE(std::any_cast<bool>(service->AskPath("room.isOpen", error)));
  EXPECT_EQ(error, "");
  // An unknown member, a step beyond a bool, a null pointer and an unknown first name. The error
  // is cleared in each round so that a text left by the path before cannot pass for a new one.
  for (const char* wrong : {"room.door", "room.isOpen.door", "nowhere.isOpen", "door"}) {
    error.clear();
    EXPECT_FALSE(service->AskPath(wrong, error).has_value());
    EXPECT_NE(error, "") << wrong;
  }
  // Enrolled without anybody using them.
  EXPECT_TRUE(Service::Find("SampleModule.SampleFlags"));
  EXPECT_TRUE(Service::Find("EventModule.EventManager"));
}

}  // namespace
