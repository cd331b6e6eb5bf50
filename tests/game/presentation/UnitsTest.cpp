// How units are seen: the crowd, their movements, their shadows.
#include "engine/platform/Device.h"
#include "engine/render/Camera.h"
#include "engine/render/Stage.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/units/BFGPUInstancerManager.h"
#include "game/battle/units/GPUInstanceAnimationBehaviour.h"
#include "game/battle/units/GPUInstanceSetColorBehaviour.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/devtools/UnitMarch.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/WorldCrowd.h"
#include "game/presentation/WorldFigure.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using namespace GameModule;
using AssetsModule::AssetsManager;
using AssetsModule::ObjPoolManager;
using engine::SceneObject;
using engine::Vec3;
using Driver = GPUInstanceAnimationBehaviour;
using Movement = Driver::AnimationName;

class Units : public Presentation {
 protected:
  Units() {
    // SetAnimation does nothing while this is false, so every test on units needs it.
    CoreGameManager::Gaming = true;
    DataModule::DataManager::Instance().LoadConfig().Forget();
    // The tables load in the background and need the game's time to pass. A test that went on
    // before the roles are there would find no units to work with.
    while (!DataModule::DataManager::GlobalInfo || DataModule::DataManager::GlobalInfo->roleInfos.empty())
      Seconds(0.05);
  }
  // The flag is static and would otherwise leak into the tests that run afterwards.
  ~Units() override { CoreGameManager::Gaming = false; }

  static AssetsModule::Template Load(const std::string& unit) {
    return AssetsManager::Instance()
        .LoadAssetAsync<engine::SceneTemplate>("02CoreGameBundle/Prefabs/CoreGame/Character/Role_" + unit + ".prefab")
        .Take();
  }
  static void StartBattle() {
    // Starting the crowd takes several frames, so time is moved on in small steps until it is
    // ready.
    auto ready = BFGPUInstancerManager::Instance().GameInit();
    while (!ready.Done()) Seconds(0.05);
  }
};

TEST(Devices, SomeCannotDrawCrowds) {
  struct Case {
    const char *platform, *api, *gpu;
    int level;
    bool supported;
  };
  // Neighbouring cases differ in little, to pin down what decides: OpenGL ES 3.2 passes and 3.0
  // does not, Android level 26 passes and 25 does not, and of two Adreno chips at the same level
  // only the 640 passes.
  for (const Case& c : {Case{"Linux", "OpenGL ES 3.2 Mesa", "llvmpipe", 12, true},
                        Case{"Linux", "OpenGL ES 3.0", "llvmpipe", 12, false}, Case{"Linux", "Metal", "", 12, false},
                        Case{"Android", "Vulkan 1.1", "Adreno (TM) 640", 26, true},
                        Case{"Android", "Vulkan 1.1", "Adreno (TM) 640", 25, false},
                        Case{"Android", "Vulkan 1.1", "Adreno (TM) 330", 26, false},
                        Case{"Android", "OpenGL ES 3.2", "Mali-T880", 26, false},
                        Case{"Android", "OpenGL ES 3.2", "Mali-G76", 26, true}}) {
    engine::Device device;
    device.platform = c.platform;
    device.systemLevel = c.level;
    device.graphicsVersion = c.api;
    device.graphics = c.gpu;
    // The function answers with a reason, and an empty one means that crowds can be drawn.
    EXPECT_EQ(BFGPUInstancerManager::WhyUnsupported(device).empty(), c.supported) << c.api << " " << c.gpu;
  }
}

TEST_F(Units, SummonersBringTheirSummoned) {
  const auto paths = BFGPUInstancerManager::UnitPaths({}, {}, false, true);
  const std::string folder = "02CoreGameBundle/Prefabs/CoreGame/Character/Role_";
  EXPECT_EQ(paths.size(), 5u);
  EXPECT_TRUE(paths.contains(folder + "Jianshi_Gray.prefab"));
  for (const auto& card : DataModule::DataManager::GlobalInfo->heroCardInfos) {
    // A deck of one card at a time, so that a path without a prefab can be traced to its card. The
    // lookup used here gives nothing for a missing asset, which lets the loop go on and name each
    // path that fails.
    for (const std::string& path : BFGPUInstancerManager::UnitPaths(BattleDeck({card.id}), {}, true, true)) {
      EXPECT_TRUE(AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(path).Take()) << path;
    }
  }
}

TEST_F(Units, TheCrowdPlaysTheirMovements) {
  StartBattle();
  const auto units = Load("JianShi_Blue");
  BFGPUInstancerManager::Instance().AddInstance(units);
  SceneObject* unit = units->Instantiate({1, 0, 2});
  auto* driver = unit->Get<Driver>();
  const auto* figure = unit->Get<WorldFigure>();
  // Asks the crowd itself what it plays for this unit, not the driver, so that a driver which only
  // remembers the movement would be caught.
  const auto playing = [&] { return WorldCrowd::Current()->Crowd().Playing(figure->CrowdId())->name; };

  driver->ChangeAnimatorSpeed(Movement::Run, 2);
  // The length takes the speed into account: at speed 2 a clip of 1 second counts as 0.5.
  EXPECT_FLOAT_EQ(driver->GetAnimationLength(Movement::Run), figure->Look().ClipOf("Run")->length / 2);
  driver->SetAnimation(Movement::Run);
  ASSERT_TRUE(driver->IsDrawnByCrowd());
  EXPECT_EQ(playing(), "Run");
  // A new speed holds from the next start; the playing one is the pause's.
  driver->ChangeAnimatorSpeed(Movement::Run, 3);
  EXPECT_EQ(driver->GetPlayingSpeed(), 2);
  // A pause is a playing speed of 0 and outlasts the start of a movement. Only ResetState lifts
  // it, and then the speed of 3 that was set earlier takes hold.
  driver->SetPlayingSpeed(0);
  EXPECT_EQ(driver->GetPlayingSpeed(), 0);
  driver->SetAnimation(Movement::Run);
  EXPECT_EQ(driver->GetPlayingSpeed(), 0);
  driver->ResetState();
  driver->SetAnimation(Movement::Run);
  EXPECT_EQ(driver->GetPlayingSpeed(), 3);

  const LogLines lines;
  // This unit has no clip for Revival. Its length is 0, and a request to play it leaves Run in
  // place; the three calls together write one line to the log.
  EXPECT_FALSE(driver->HasAnimationClip(Movement::Revival));
  EXPECT_EQ(driver->GetAnimationLength(Movement::Revival), 0);
  driver->SetAnimation(Movement::Revival);
  EXPECT_TRUE(driver->GetCurrentAnimationIs(Movement::Run));
  EXPECT_EQ(lines.all.size(), 1u);
  // Outside a battle the request is dropped without a word: Run plays on and the log does not
  // grow.
  CoreGameManager::Gaming = false;
  driver->SetAnimation(Movement::Attack);
  EXPECT_EQ(playing(), "Run");
  EXPECT_EQ(lines.all.size(), 1u);
}

TEST_F(Units, AreSeenWithAndWithoutACrowd) {
  const auto units = Load("JianShi_Blue");
  SceneObject* unit = units->Instantiate();
  auto* driver = unit->Get<Driver>();
  auto* figure = unit->Get<WorldFigure>();
  {
    // Told once, however many there are.
    const LogLines lines;
    driver->SetAnimation(Movement::Run);
    units->Instantiate()->Get<Driver>()->SetAnimation(Movement::Attack);
    EXPECT_EQ(lines.all.size(), 1u);
  }
  // Without a crowd the unit falls back on an animator of its own, and a change of speed reaches
  // that as a parameter named after the movement.
  EXPECT_STREQ(figure->Animator().Playing()->name.c_str(), "Run");
  driver->ChangeAnimatorSpeed(Movement::Run, 2);
  EXPECT_EQ(figure->Animator().GetFloat("RunSpeed"), 2);
  EXPECT_FALSE(driver->IsDrawnByCrowd());

  StartBattle();
  BFGPUInstancerManager::Instance().AddInstance(units);
  // The unit was made before the crowd existed. Its next movement is what brings it in, and after
  // being switched off and on it must be back without another one.
  driver->SetAnimation(Movement::Attack);
  EXPECT_TRUE(driver->IsDrawnByCrowd());
  unit->SetActive(false);
  unit->SetActive(true);
  EXPECT_TRUE(driver->IsDrawnByCrowd());

  // A colour for all of its kind.
  unit->Add<GPUInstanceSetColorBehaviour>()->ChangeColor({1, 0, 0, 1});
  // This reference belongs to the crowd that is destroyed below, so the later checks ask for the
  // current one again.
  const engine::Crowd& crowd = WorldCrowd::Current()->Crowd();
  EXPECT_EQ(crowd.Known(crowd.Find("Role_JianShi_Blue")).tint, (engine::Colour{1, 0, 0, 1}));

  // A unit that outlives its battle joins the next one; what was added once is known there too.
  BFGPUInstancerManager::Instance().DestroyCrowdManager();
  EXPECT_FALSE(driver->IsDrawnByCrowd());
  EXPECT_FALSE(WorldCrowd::Current());
  StartBattle();
  driver->SetAnimation(Movement::Run);
  EXPECT_TRUE(driver->IsDrawnByCrowd());
  // The other unit from the start of the test has had no movement while there was a crowd, so it
  // is not counted.
  EXPECT_EQ(WorldCrowd::Current()->Crowd().Count(), 1);
  engine::DestroyNow(unit);
  EXPECT_EQ(WorldCrowd::Current()->Crowd().Count(), 0);
}

TEST_F(Units, AMarchPassesTheWallsOfARealBoard) {
  // Begin may fail, and the result then carries the reason, so it has to be checked before it is
  // used.
  const auto march = UnitMarch::Begin(80);
  ASSERT_TRUE(march) << march.Error();
  Seconds(15);
  EXPECT_GT((*march)->arrivals, 10);
  EXPECT_GT((*march)->blows, 10);
  // The crowd may hold more than the marching units, but there must be exactly one shadow for each
  // of them.
  EXPECT_GE(WorldCrowd::Current()->Crowd().Count(), 80);
  EXPECT_EQ(RoleShadowManager::Instance().Count(), 80);
}

class Shadows : public Presentation {
 protected:
  static RoleBehaviour* Unit(int id, Vec3 place = {}) {
    SceneObject* object = SceneObject::Create("Unit");
    object->SetPosition(place);
    auto* role = object->Add<RoleBehaviour>();
    // Shadows are kept by this number, so units in one test need different ones, and 0 is not
    // accepted.
    role->_instanceID = id;
    return role;
  }
  // Of all shadows that are seen.
  static std::vector<Vec3> Places() {
    std::vector<Vec3> places;
    for (const SceneObject* shadow : RoleShadowManager::Instance().Object().Children()) {
      // Inactive children are left out, so a shadow that is kept for later use does not count as
      // seen.
      if (shadow->ActiveSelf()) places.push_back(shadow->Position());
    }
    return places;
  }
};

TEST_F(Shadows, FollowOnTheGroundAndGoWithTheirUnits) {
  auto& shadows = RoleShadowManager::Instance();
  RoleBehaviour* dragon = Unit(1, {0, 5, 0});
  // Bound before there is a picture of any.
  shadows.Bind(dragon);
  Seconds(0.1);
  // Binding the same unit again must not give it a second shadow.
  shadows.Bind(dragon);
  ASSERT_EQ(Places().size(), 1u);
  dragon->Object().SetPosition({3, 5, -2});
  Seconds(0.05);
  // The shadow takes x and z from its unit and stays at height 0: a dragon at (3, 5, -2) has its
  // shadow at (3, 0, -2).
  EXPECT_EQ(Places()[0], (Vec3{3, 0, -2}));

  const LogLines lines;
  // A unit numbered 0 gets a line in the log and no shadow, as the empty list further down
  // confirms.
  shadows.Bind(Unit(0));
  EXPECT_EQ(lines.all.size(), 1u);
  // Nobody unbinds the dragon here. The manager has to notice the flag by itself as time passes.
  dragon->hadRecycle = true;
  Seconds(0.05);
  EXPECT_TRUE(Places().empty());
  // Number 1 is used again, which works because the dragon's shadow has gone. Forty at once also
  // asks for far more shadows than the single one used so far.
  for (int i = 1; i <= 40; ++i) shadows.Bind(Unit(i));
  EXPECT_EQ(Places().size(), 40u);
  shadows.Unbind(7);
  EXPECT_EQ(Places().size(), 39u);
  shadows.RecycleAll();
  EXPECT_TRUE(Places().empty());
  EXPECT_EQ(shadows.Count(), 0);
}

}  // namespace
