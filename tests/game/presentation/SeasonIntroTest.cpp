/*
 * Checks the season's opening animation from two sides: what it needs before it can play, and that
 * afterwards the battle looks as it did. The second test takes a snapshot of the board with
 * Tiles(), plays the animation to its end and compares the camera, the set and the board with what
 * they should be. Both of its runs happen in one battle, so the second one starts from whatever
 * the first one left behind.
 */
#include "engine/scene/SceneTemplate.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/board/SeasonIntroAnimation.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/game/board/BoardWorld.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using namespace GameModule;
using engine::SceneObject;
using engine::Vec3;

class SeasonIntro : public testing::Test, protected kit::BoardWorld {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(kit::BoardWorld::Open()); }
  SeasonIntro() { BuildMainCamera(*SceneObject::Create("CameraRoot")); }

  struct Lie {
    Vec3 place, up;
    bool active;
    bool operator==(const Lie&) const = default;
  };
  // How the tiles lie, and what is seen of their labels.
  static std::vector<Lie> Tiles() {
    // Each tile is followed by an entry for each of its direct children, with only the active flag
    // filled. Comparing two lists therefore also notices a child that was added, lost or moved to
    // another place in the order.
    std::vector<Lie> tiles;
    for (const auto& hex : Board().allHexObjBehaviour) {
      tiles.push_back({hex->Object().Position(), hex->Object().Up(), hex->Object().ActiveInTree()});
      for (const SceneObject* child : hex->Object().Children()) tiles.push_back({{}, {}, child->ActiveSelf()});
    }
    return tiles;
  }
};

TEST_F(SeasonIntro, NeedsATrophyAlone) {
  SceneObject* set = SceneObject::Create("Set");
  auto* intro = set->Add<SeasonIntroAnimation>();
  const LogLines lines;
  EXPECT_FALSE(intro->InitDecorationObjects(nullptr));
  EXPECT_FALSE(intro->InitDecorationObjects(set));
  EXPECT_EQ(lines.all.back(), "[SeasonIntroAnimation] 未找到奖杯: Trophy");
  intro->PlayIntroAnimation().Forget();
  EXPECT_EQ(lines.all.back(), "[SeasonIntroAnimation] 未初始化，跳过开场动画");
  // The trophy hangs below another child, so a search among the direct children alone would miss
  // it.
  SceneObject::Create("Trophy", SceneObject::Create("Deeper", set));
  EXPECT_TRUE(intro->InitDecorationObjects(set));
}

TEST_F(SeasonIntro, EndsWithTheBattlesViewAndBoard) {
  ASSERT_TRUE(StartBattle());
  Seconds(1);
  const auto before = Tiles();
  const auto sets = AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>("SeasonIntro").Take();
  for (const bool whole : {true, false}) {
    SceneObject* set = sets->Instantiate();
    // Read before the animation starts, because that moves the statues at once.
    const Vec3 trophy = set->Find("Trophy")->Position(), statue = set->Find("Statue_A_L")->Position();
    auto* intro = set->Add<SeasonIntroAnimation>();
    intro->useNewCameraLogic = whole;
    auto playing = intro->PlayIntroAnimation(set);
    // No time has passed since the call: the statues must already be lowered, by 16 with the new
    // camera logic and by 8 without it, or they would be seen in their final place first.
    EXPECT_EQ(set->Find("Statue_A_L")->Position().y, statue.y - (whole ? 16 : 8));
    SceneCamera& camera = *CameraManager::Instance().MainCamera();
    EXPECT_FALSE(camera.orthographic);
    // Stops early once the animation is done; one that hangs ends the loop after 15 seconds and
    // fails at the next check.
    for (int seconds = 0; seconds < 15 && !playing.Done(); ++seconds) Seconds(1);
    ASSERT_TRUE(playing.Done());
    Seconds(1);
    EXPECT_EQ(set->Find("Trophy")->Position(), trophy + (Vec3{0, 0.5f, 0}));
    EXPECT_EQ(set->Find("Statue_A_L")->Position(), statue);
    EXPECT_TRUE(camera.orthographic);
    EXPECT_EQ(camera.orthographicSize, 13);
    EXPECT_EQ(camera.nearClip, 0.01f);
    EXPECT_NEAR(camera.Object().Euler().x, 60, 0.01f);
    EXPECT_EQ(Tiles(), before);
    EXPECT_FALSE(engine::Scene::Find("FadeCanvas"));
    engine::DestroyNow(set);
  }
}

}  // namespace
