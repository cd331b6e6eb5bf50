/*
 * Checks how AssetsManager shares, counts and names what it loads. The first tests swap its source
 * for one whose answers the test holds back, so that the state can be looked at while a load is
 * under way. The later ones run on the built assets that Presentation opens, and step frames until
 * a load has ended. Coroutines started with Forget write their outcome into objects on the test's
 * stack, so those must outlive them.
 */
#include "engine/assets/Pictures.h"
#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneTemplate.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBannerInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/WorldPicture.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using AssetsModule::AssetsManager;
using AssetsModule::LoadedAsset;
using engine::SceneObject;

// Asks for a text and keeps what came of it.
struct Asked {
  // Stays null until a load succeeds. While it is held, the asset counts as used for
  // ForceUnloadUnusedAssets.
  std::shared_ptr<const std::string> text;
  std::string error;
  // Set after success and failure alike, so it tells an ended load from a waiting one.
  bool over = false;
};
// The key is taken by value because the coroutine can go on after the caller's argument is gone.
// What asked points to has to last until over is true.
engine::Task<> Ask(std::string key, Asked* asked) {
  try {
    asked->text = co_await AssetsManager::Instance().LoadAssetAsync<std::string>(key);
  } catch (const std::exception& error) {
    asked->error = error.what();
  }
  asked->over = true;
}

// Loads that end when the test says so.
class SlowAssets : public Presentation {
 protected:
  SlowAssets() {
    // Asking for a key makes its entry in answers if there is none. A map doesn't move its entries
    // when others are added, so the pointer stays good while a load waits; an entry may be erased
    // once its load has ended.
    AssetsManager::Instance().SetSource([this](std::string key) { return Answer(key, &answers[key], &starts); });
  }
  // Counts before it waits, so starts tells how many loads began, not how many ended. The text is
  // made anew in each call: two loads of one key give two different objects.
  static engine::Task<LoadedAsset> Answer(std::string key, engine::Completion<std::string>* answer, int* starts) {
    ++*starts;
    co_return LoadedAsset::Of(std::make_shared<const std::string>(co_await *answer));
  }

  std::map<std::string, engine::Completion<std::string>> answers;
  int starts = 0;
};

TEST_F(SlowAssets, AreLoadedOnceForAllWhoAsk) {
  AssetsManager& assets = AssetsManager::Instance();
  Asked first, second, third;
  Ask("a/one", &first).Forget();
  Ask("a/one", &second).Forget();
  EXPECT_FALSE(first.over || second.over);
  // Set resumes both waiting callers before it returns, which is why no frame is stepped before
  // the checks.
  answers["a/one"].Set("hello");
  ASSERT_TRUE(first.text);
  EXPECT_EQ(*first.text, "hello");
  // Compares the pointers, not the texts: both callers got the same object.
  EXPECT_EQ(first.text, second.text);
  Ask("a/one", &third).Forget();
  EXPECT_TRUE(third.over);
  EXPECT_EQ(starts, 1);
  // Each request counts, also the third, which was served from what was already loaded.
  EXPECT_EQ(assets.RefCount("a/one"), 3);

  assets.UnloadAsset("a/one");
  // The group takes one more count from the key beneath it: 3 - 1 - 1 = 1, so the asset stays
  // loaded.
  assets.UnloadGroup("a");
  EXPECT_EQ(assets.RefCount("a/one"), 1);
  EXPECT_EQ(assets.GetMemoryUsageDetails().size(), 1u);
  // Drops the asset whatever its count is, though first and second still hold its text.
  assets.ForceUnloadAsset("a/one");
  EXPECT_EQ(assets.RefCount("a/one"), 0);
  EXPECT_TRUE(assets.GetMemoryUsageDetails().empty());
  // The answer is still set from before, so this second load ends at once. It replaces what third
  // held, while first and second keep the object of the first load.
  Ask("a/one", &third).Forget();
  EXPECT_EQ(starts, 2);

  // Given back or not: what nobody holds goes.
  assets.ForceUnloadUnusedAssets();
  EXPECT_EQ(assets.RefCount("a/one"), 1);
  // The count is still 1 here. It is letting go of the last pointer, not a call to UnloadAsset,
  // that lets the next sweep take the asset.
  third.text = nullptr;
  assets.ForceUnloadUnusedAssets();
  EXPECT_EQ(assets.RefCount("a/one"), 0);
}

TEST_F(SlowAssets, FailForAllWhoWait) {
  const LogLines lines;
  Asked first, second;
  Ask("a/two", &first).Forget();
  Ask("a/two", &second).Forget();
  answers["a/two"].Fail(std::make_exception_ptr(std::runtime_error("torn")));
  // The error names the key as well as the cause, so a caller can tell which load went wrong.
  EXPECT_NE(first.error.find("a/two"), std::string::npos);
  EXPECT_NE(first.error.find("torn"), std::string::npos);
  EXPECT_EQ(second.error, first.error);
  // One failed load is logged once, however many wait for it.
  EXPECT_EQ(lines.all.size(), 1u);
  // The next one tries again.
  answers.erase("a/two");
  // The failed answer was erased first, because the source would otherwise hand out the same
  // failure; now it makes a fresh one that waits.
  Ask("a/two", &first).Forget();
  answers["a/two"].Set("whole");
  EXPECT_EQ(*first.text, "whole");
}

TEST_F(SlowAssets, GivenBackWhileLoadingStillReachTheirCaller) {
  Asked asked;
  Ask("a/three", &asked).Forget();
  // The count falls to zero before the load ends. The caller still gets its text through its own
  // pointer, but the late answer must not bring the count back.
  AssetsManager::Instance().UnloadAsset("a/three");
  answers["a/three"].Set("late");
  EXPECT_EQ(*asked.text, "late");
  EXPECT_EQ(AssetsManager::Instance().RefCount("a/three"), 0);
}

using Assets = Presentation;

TEST_F(Assets, HaveOneKeyInEveryForm) {
  const std::string whole = "AudiosBundle/SFX/Coin.mp3";
  // The extension, the bundle's name or all folders may be left out, as long as one asset fits.
  for (const char* form : {"AudiosBundle/SFX/Coin.mp3", "AudiosBundle/SFX/Coin", "SFX/Coin", "Coin.mp3"}) {
    EXPECT_EQ(AssetsManager::KeyOf(form), whole) << form;
  }
  // Three folders have one, so the short form tells nothing.
  EXPECT_EQ(AssetsManager::KeyOf("arena_1.png"), "arena_1.png");
  // A path that names no asset comes back unchanged; loading it then fails as an unknown key.
  EXPECT_EQ(AssetsManager::KeyOf("../../etc/passwd"), "../../etc/passwd");
}

// Gives null where loading fails, in place of an exception.
template <class T>
engine::Task<> Take(std::string key, std::shared_ptr<const T>* into) {
  *into = co_await AssetsManager::Instance().LoadAssetOrNone<T>(key);
}
template <class T>
std::shared_ptr<const T> Load(const std::string& key) {
  std::shared_ptr<const T> loaded;
  // The task writes into a local variable, so the loop below must run until it is done before this
  // function returns.
  const auto task = Take<T>(key, &loaded);
  while (!task.Done()) engine::MainLoop::SteppedFrame(0.02);
  return loaded;
}

TEST_F(Assets, AreWhatTheirKeysSay) {
  EXPECT_TRUE(Load<engine::Sprite>("SpritesBundle/Dynamic/Archer.png"));
  EXPECT_TRUE(Load<std::string>("01FirstBundle/Config/GameGlobalConfig.asset"));
  const auto material = Load<engine::Material>("02CoreGameBundle/Materials/EnemyHex_03.mat");
  ASSERT_TRUE(material);
  EXPECT_EQ(material->name, "EnemyHex_03");
  EXPECT_TRUE(material->sprite && material->back);

  const LogLines lines;
  EXPECT_FALSE(Load<std::string>("../../etc/passwd"));
  // The key exists, but a picture can't be had as text: that gives null and a line in the log,
  // like the unknown key before it.
  EXPECT_FALSE(Load<std::string>("SpritesBundle/Dynamic/Archer.png"));
  EXPECT_EQ(lines.all.size(), 2u);
}

TEST_F(Assets, TemplatesHaveTheChildrenThatRulesLookFor) {
  const std::string folder = "02CoreGameBundle/Prefabs/CoreGame/";
  const auto tile = Load<engine::SceneTemplate>(folder + "Hex/PlayerHex_02.prefab");
  ASSERT_TRUE(tile);
  SceneObject* copy = tile->Instantiate({1, 0, 2});
  EXPECT_EQ(copy->Name(), "PlayerHex_02");
  EXPECT_EQ(copy->Position(), (engine::Vec3{1, 0, 2}));
  // Children are found by index here and by name further down, so their order and their exact
  // names matter, even the space at the end of "Shadow ".
  ASSERT_TRUE(copy->Child(0) && copy->Child(0)->Child(1));
  const auto* surface = copy->Child(0)->Child(1)->Get<GameModule::WorldPicture>();
  EXPECT_TRUE(surface && surface->sprite);

  SceneObject* figure = Load<engine::SceneTemplate>(folder + "Character/Role_Gargoyle_Red.prefab")->Instantiate();
  ASSERT_TRUE(figure->Find("IceBall") && figure->Find("SkillEff"));
  EXPECT_FALSE(figure->Find("IceBall")->ActiveSelf());
  SceneObject* tower = Load<engine::SceneTemplate>(folder + "Build/Build_ArrowTower_Blue.prefab")->Instantiate();
  EXPECT_EQ(tower->Child(0)->Name(), "Body");
  EXPECT_TRUE(tower->Find("Body/gong/jian") && tower->Find("Shadow "));
}

// Reward cells show all kinds of things alike: each has its picture or its animation.
TEST_F(Assets, EveryRewardHasItsPicture) {
  DataModule::GlobalInfo info;
  info.InitInfo().Take();
  // Takes tasks of different result types, steps frames until the load ends and tells whether it
  // gave something.
  const auto given = [](auto task) {
    while (!task.Done()) engine::MainLoop::SteppedFrame(0.02);
    return task.Take() != nullptr;
  };
  const auto check = [&given](const auto& rows) {
    EXPECT_GT(rows.size(), 0u);
    // Rows of seven different tables are seen through one interface, so one check serves them all.
    for (const DataModule::IGlobalAssetsInfo& row : rows) {
      // The ending of the path decides which of the two loads is asked for: ".asset" is an
      // animation, anything else a still picture.
      const bool moves = row.IconSpinePath(0).ends_with(".asset");
      EXPECT_TRUE(moves ? given(row.GetIconSpine(0)) : given(row.GetIconSprite(0))) << row.Id();
      EXPECT_EQ(given(row.GetBgIcon()), row.ShowBGImage()) << row.Id();
      // Chests have a type icon even where ShowTypeImage says no.
      EXPECT_EQ(given(row.GetTypeIcon()), row.ShowTypeImage() || row.Type() == DataModule::GlobalAssetsType::Chest)
          << row.Id();
      // The result isn't compared with anything; the load just has to come to an end.
      given(row.GetBg2Icon());
    }
  };
  check(info.baseAssetInfos);
  check(info.heroCardInfos);
  check(info.propInfoList);
  check(info.boxInfos);
  check(info.randomHeroCardInfos);
  check(info.GlobalBannerInfos);
  check(info.GlobalExpressionInfos);
}

}  // namespace
