// Small things that fly to their counters, and the tweens that they are made of.
#include "engine/scene/SceneTemplate.h"
#include "engine/ui/Image.h"
#include "game/battle/effects/EntityBase.h"
#include "game/data/tables/GlobalMetaModuleInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/PoolObjBase.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/kits/CollectTweenContent.h"
#include "game/ui/framework/kits/VeyTween.h"
#include "tests/game/ui/PanelKit.h"

namespace {

using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using QV::Heapflow::CollectTweenContent;
using QV::Heapflow::SingleCollection;

class CollectTest : public kit::Panels {
 protected:
  // The element serves both as the target of flights and as the thing that tweens move; its image
  // is there for the fade.
  CollectTest() {
    canvas = SceneObject::Create("Canvas");
    UIFramework::UIManager::InitToCanvas(*canvas, 0);
    element = SceneObject::Create("Element", canvas);
    element->SetRect({});
    element->Add<engine::Image>();
  }
  SceneObject *canvas, *element;
};

TEST_F(CollectTest, AValueIsSpreadOverTwentyThingsAtMost) {
  auto* content = engine::Layouts::Make("CollectFlight", canvas)->Get<CollectTweenContent>();
  element->SetRectPosition({300, 900});
  content->SetTargetTransFollowerTransform(element);
  // The value is divided by the number of things, rounded down, and the last one also takes the
  // rest: 45 over 20 gives nineteen shares of 2, which is 38, and a last share of 7. A value of 0
  // still sends one thing, with a share of 0.
  for (const auto& [value, items, last] : {std::tuple{45, 20, 7}, {7, 7, 1}, {1, 1, 1}, {0, 1, 0}}) {
    const auto flight = content->StartCollectTween({0, 0, 0}, value);
    ASSERT_EQ(flight->collections.size(), static_cast<std::size_t>(items)) << value;
    EXPECT_EQ(flight->collections.back()->Value, last) << value;
    // `first` starts at -1 because 0 is a possible share.
    int sum = 0, ends = 0, first = -1;
    flight->OnSingleCollectionsReached([&](int share) {
      sum += share;
      if (first < 0) first = share;
    });
    flight->OnAllCollectionsReached([&] { ++ends; });
    Seconds(0.9);
    EXPECT_EQ(ends, 0) << "the first takes a second";
    // After 0.9 seconds some shares have arrived, though not the slowest, so the end has not been
    // reported.
    if (value > 1) EXPECT_GT(sum, 0);
    Seconds(0.2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(sum, value);
    // The last thing overtakes the others, so for 45 the first share to arrive is the 7.
    if (items > 1) EXPECT_EQ(first, last) << "later ones are faster";
    Seconds(0.4);
    // Things that have arrived are switched off but stay where they landed, at the target's height
    // of 900.
    for (const auto& item : flight->collections) {
      EXPECT_FALSE(item->IsActive);
      EXPECT_NEAR(item->Object().Position().y, 900, 1);
    }
  }
  // The flight of 45 has made twenty things, enough for two flights of 5 at once. The two must
  // still not share a thing while both are under way.
  const int made = content->Object().ChildCount();
  const auto one = content->StartCollectTween({0, 0, 0}, 5), two = content->StartCollectTween({0, 0, 0}, 5);
  EXPECT_EQ(content->Object().ChildCount(), made) << "free ones are used again";
  EXPECT_NE(one->collections[0], two->collections[0]);
}

TEST_F(CollectTest, WhatIsWonFliesToItsCounter) {
  // Any key gives an empty template, so the flights do not depend on real prefabs.
  AssetsModule::AssetsManager::Instance().SetSource([](std::string key) -> engine::Task<AssetsModule::LoadedAsset> {
    co_return AssetsModule::LoadedAsset::Of(
        std::make_shared<engine::SceneTemplate>(engine::SceneTemplate::Of(key, [](SceneObject&) {})));
  });
  auto& collect = ToolModule::CollectTweenManager::Instance();
  // A flight asked for before Init is dropped: its name does not turn up in `arrived` below.
  // Calling Init twice must leave the manager usable.
  collect.ShowCollectTween("20005", Vec2{0, 200}, 3);
  collect.Init().Forget();
  collect.Init().Forget();
  ASSERT_TRUE(collect.CanShowCollectTween());

  // A counter that appears later than the panel which flies to it.
  SceneObject* counter = Manager().panelsParent.Get();
  // Each object goes below the one before, so `counter` ends as the innermost, ImgCoinIcon, and
  // the three offsets of 100 add up to move it away from the start of the flight.
  for (const char* name : {"GamePanel", "CoinBG", "ImgCoinIcon"}) {
    counter = SceneObject::Create(name, counter);
    counter->SetRect({.position = {100, 0}});
  }
  std::string arrived;
  auto& events = EventModule::EventManager::Instance();
  for (const char* event : {"RewardSingleReached", "UpdateResourcesUI"}) {
    events.StartListening(event, [&](std::string_view what) { arrived += std::string(what) + " "; });
  }
  collect.ShowCollectTween("GamePanelCoin", Vec2{0, 200}, 2);
  // An unknown name is ignored and leaves no trace in `arrived`.
  collect.ShowCollectTween("nothing", Vec2{0, 200}, 2);
  SceneObject* flight = Manager().panelsParent->Find("CollectTweenPanel/GamePanelCoin");
  // The flying things are the last children of the flight, so this is one of the two coins.
  const SceneObject* coin = flight->Child(flight->ChildCount() - 1);
  EXPECT_EQ(coin->Position(), (Vec3{0, 200, 0}));
  Seconds(1.1);
  EXPECT_EQ(coin->Position(), counter->Position());
  // Two coins of 1 each report their share, and the name alone follows when both are there.
  EXPECT_EQ(arrived, "GamePanelCoin;1 GamePanelCoin;1 GamePanelCoin ");

  // In a battle it first falls onto the board.
  Note("UpdatePanelWoodNum");
  auto* building = SceneObject::Create("Building")->Add<GameModule::EntityBase>();
  building->isEnemy = true;
  // Looks for a pooled object anywhere in the scene, so it tells whether something lies on the
  // board or is still on its way.
  const auto drops = [] { return engine::Scene::FindFirst<AssetsModule::PoolObjBase>() != nullptr; };
  // None of these three may drop anything: coins from an enemy building, wood whose amount is a
  // float, and wood with no amount at all. The call after them passes the int 2 and does drop.
  events.TriggerEvent("SpawnBattleCoins", UIFramework::PanelArgs{building, 5});
  events.TriggerEvent("SpawnWoods", UIFramework::PanelArgs{building, 2.5f});
  events.TriggerEvent("SpawnWoods", building);
  EXPECT_FALSE(drops());
  events.TriggerEvent("SpawnWoods", UIFramework::PanelArgs{building, 2});
  EXPECT_TRUE(drops());
  Seconds(1.7);
  EXPECT_FALSE(drops());
  // These are the raises of the whole sequence, two of them, both with the argument true.
  EXPECT_EQ(raised, "UpdatePanelWoodNum+ UpdatePanelWoodNum+ ");
}

TEST_F(CollectTest, EveryFlightFindsItsCounter) {
  NewPlayer();
  // The lobby's tabs.
  Fill(Tables().metaModuleInfos, {Make<DataModule::GlobalMetaModuleInfo>("10002", [](auto&) {})});
  for (const char* panel : {"CollectTweenPanel", "NewCollectTweenPanel"}) {
    for (const auto* flight : engine::Layouts::Make(panel)->AllBelow<CollectTweenContent>(true)) {
      const std::string& path = flight->targetPath;
      // The part before the first slash names the panel; a path without a slash is taken whole,
      // because substr then runs to the end.
      const std::string counters = path.substr(0, path.find('/'));
      // Some of these panels are still to come, and so are the battle's wood counters; morale is never won.
      const std::string& what = flight->resourceId;
      if (!engine::Layouts::Has(counters) || what.starts_with("InBattleWood") || what == "Morale") continue;
      // Several flights may lead to one panel, so it is made just once and found again for the
      // next path.
      if (!Manager().FindRectTrans(counters)) {
        auto* made = engine::Layouts::Make(counters, Manager().panelsParent.Get())->Get<UIFramework::UIPanel>();
        // This panel has to be shown and not merely made before its counters are looked up.
        if (counters.ends_with("MetaSwitchPanel")) made->Show({}).Forget();
      }
      EXPECT_TRUE(Manager().FindRectTrans(path)) << path;
    }
  }
}

TEST_F(CollectTest, TweensOfAPropertyReplaceEachOther) {
  std::string ended;
  // Gives back a callback that refers to `ended`, so the tweens must not outlive this test's
  // locals.
  const auto note = [&](const char* what) { return [&ended, what] { ended += what; }; };
  Vey::VeyTweenDoAnchorMove(*element, {100, 40}, 1).OnComplete(note("a")).OnComplete(note("b"));
  Seconds(0.5);
  EXPECT_NEAR(element->RectPosition().x, 50, 2);
  // Moving along y replaces the whole anchor move, so x stays where it was and neither "a" nor "b"
  // is heard. Both callbacks belonged to a tween that did not complete.
  Vey::VeyTweenDoAnchorMoveY(*element, 0, 0.5f);
  const float x = element->RectPosition().x;
  Seconds(0.6);
  EXPECT_EQ(element->RectPosition(), (Vec2{x, 0}));
  EXPECT_EQ(ended, "");
  // With a duration of 0 nothing happens at all: the element does not jump to (7, 7), and the
  // callback is not called.
  Vey::VeyTweenDoAnchorMove(*element, {7, 7}, 0).OnComplete(note("never"));
  Vey::VeyTweenDoLocalEulerZ(*element, 350, 0.1f).OnComplete(note("turned"));
  Vey::VeyTweenDoFade(*element->Get<engine::Image>(), 0.25f, 0.1f);
  // The running fade writes over this value, so the alpha still ends at 0.25.
  element->Get<engine::Image>()->SetAlpha(0.9f);
  Seconds(0.2);
  EXPECT_EQ(element->RectPosition(), (Vec2{x, 0}));
  EXPECT_FLOAT_EQ(element->Get<engine::Image>()->Alpha(), 0.25f);
  EXPECT_EQ(ended, "turned");
}

}  // namespace
