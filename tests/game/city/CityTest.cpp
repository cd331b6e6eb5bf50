// The city in the real program, as a player meets it.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Panels.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/time/TimeManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/meta/maincity/CityLand.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/MainCityTileBehaviour.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using DataModule::E_MainCityTileState;
using EventModule::EventManager;
using GameModule::BattleGameManager;
using GameModule::CityLand;
using GameModule::CoreGameManager;
using GameModule::HomelLandCtrlNew;
using GameModule::UserResourcesManager;
using StrConstants::Events;
using StrConstants::FeatureId;
using StrConstants::ResourcesId;

class City : public testing::Test {
 protected:
  City() {
    run.Play();
    run.Until([&] { return run.Shows("NewMainReadyPanel/PvP/StartBtn"); });
    run.Seconds(1);
  }

  void Open(int wood) {
    auto& feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList[FeatureId::Fief];
    if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
    feature->isUnlock = true;
    EventManager::Instance().TriggerEvent(FeatureId::Fief);
    UserResourcesManager::Instance().AddResourceCount(ResourcesId::Wood, wood, false, {});
    GoThere();
  }
  void GoThere() {
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10004"));
    run.Seconds(1.5);
  }
  static const DataModule::PlayerMainCityData& Record() { return *DataManager::newUserData->playerMainCityData; }
  static const DataModule::UserTileData* Tile(std::string_view key) {
    for (const auto& tile : Record().tileDatas) {
      if (tile->tileKey == key) return tile.get();
    }
    return nullptr;
  }
  static int Wood() { return std::stoi(UserResourcesManager::Instance().Wood().ToString()); }
  static engine::Vec2 PixelOf(std::string_view key) {
    const auto* camera = GameModule::CameraManager::Instance().MainCamera();
    const engine::Vec3 pixel = camera->WorldToScreenPoint(Tile(key)->GetPosition());
    return {pixel.x, pixel.y};
  }
  void Tap(std::string_view key) {
    const engine::Vec2 pixel = PixelOf(key);
    run.TapAt(pixel.x, pixel.y);
  }
  static std::string Worth() {
    std::string all;
    for (const auto& [id, value] : Record().playerTalentNew) all += std::to_string(value) + " ";
    return all;
  }
  void WinOrLose(bool win) {
    run.Tap("NewMainCityEventPanel/Center/EnemyPanel/Buttons/Fight");
    run.Tap("NewMainCityEventPanel/Center/EnemyPanel/Buttons/Fight");
    run.Until([] { return CoreGameManager::Gaming; });
    EXPECT_EQ(BattleGameManager::Instance().GameType, GameModule::GameType::PVE);
    run.Seconds(2);
    BattleGameManager::Instance().GameEnd(win, false);
    run.Until([&] { return run.Shows("TxtSure"); });
    run.Seconds(1);
    run.TapAt(540, 130);
    run.Until([] { return !CoreGameManager::Gaming; });
  }

  GameRun run;
};

TEST_F(City, LandIsPaidOnceAndMakesTheTowerStronger) {
  EXPECT_EQ(Worth(), "30 1500 15 ");
  Open(60);
  EXPECT_EQ(Record().tileDatas.size(), 7u);
  EXPECT_EQ(Tile("0_0_2")->price, 5);
  const struct {
    const char* key;
    int woodLeft;
  } steps[] = {{"1.73_0_1", 55}, {"-1.73_0_-1", 45}, {"1.73_0_-1", 30}, {"0_0_2", 9}};
  for (const auto& step : steps) {
    // A finger that moves on has moved the map.
    const engine::Vec2 at = PixelOf(step.key);
    const float unit = engine::Panels::PixelsPerUnit();
    const int before = Wood();
    engine::Input::Press(engine::Input::kMouse, at);
    run.Frames(2);
    engine::Input::Release(engine::Input::kMouse, {at.x + 5.1f * unit, at.y});
    run.Frames(2);
    EXPECT_EQ(Wood(), before);
    run.Seconds(0.3);
    Tap(step.key);
    Tap(step.key);
    EXPECT_EQ(Wood(), step.woodLeft) << step.key;
    run.Seconds(2);
  }
  if (const char* file = std::getenv("CITY_PICTURE")) run.SavePicture(file);
  EXPECT_EQ(Record().mainCityTitleId, "2");
  EXPECT_EQ(Worth(), "35 1660 16 ");
  EXPECT_EQ(Tile("1.73_0_3")->price, 27);
}

TEST_F(City, EarnsByTheMinuteUpToItsCap) {
  Open(0);
  HomelLandCtrlNew& city = HomelLandCtrlNew::Instance();
  const auto waits = [&] {
    city.CheckIdleReward();
    std::string all;
    for (const auto& [id, amount] : city.IdleRewards()) all += id + ":" + std::to_string(amount) + " ";
    return all;
  };
  auto& time = TimeModule::TimeManager::Instance();
  EXPECT_EQ(waits(), "20005:0 20008:0 ");
  time.AddOffsetHours(-2);
  EXPECT_EQ(waits(), "20005:0 20008:0 ") << "the clock went back";
  time.AddOffsetHours(5);
  EXPECT_EQ(waits(), "20005:90 20008:7 ");
  time.AddOffsetHours(40);
  EXPECT_EQ(waits(), "20005:120 20008:9 ");
  run.Tap("NewUpgradeMainTowerPanel/UIRoot/City/IdleInfos");
  run.Seconds(1);
  if (const char* file = std::getenv("CITY_PICTURE")) run.SavePicture(std::string(file) + ".idle.png");
  const int coins = std::stoi(UserResourcesManager::Instance().OutSideCoin().ToString());
  run.Tap("NewMainCityIdleRewardPanel/Top/Buttons/Claim");
  run.Seconds(1);
  EXPECT_EQ(std::stoi(UserResourcesManager::Instance().OutSideCoin().ToString()), coins + 120);
  EXPECT_EQ(waits(), "20005:0 20008:0 ");
}

TEST_F(City, OnlyItsOwnPageLetsTouchesThrough) {
  Open(30);
  const engine::Vec2 from = PixelOf("0_0_2");
  const auto drag = [&] {
    engine::Input::Press(engine::Input::kMouse, from);
    run.Frames(2);
    for (int i = 1; i <= 10; ++i) {
      engine::Input::Move(engine::Input::kMouse, {from.x, from.y + 12.f * static_cast<float>(i)});
      run.Frames(1);
    }
    engine::Input::Release(engine::Input::kMouse, {from.x, from.y + 120});
    run.Frames(2);
  };
  drag();
  EXPECT_NEAR(PixelOf("0_0_2").y, from.y + 120, 15);
  EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10003"));
  run.Seconds(3);
  const engine::Vec2 before = PixelOf("0_0_2");
  drag();
  run.TapAt(before.x, before.y);
  EXPECT_EQ(PixelOf("0_0_2").y, before.y);
  EXPECT_EQ(Wood(), 30);
}

TEST_F(City, WhoLeavesAfterPayingKeepsTheLand) {
  Open(12);
  Tap("0_0_2");
  run.Seconds(0.1);
  run.Restart();
  run.Seconds(1);
  EXPECT_EQ(Tile("0_0_2")->tileState, E_MainCityTileState::HadBuilt);
  EXPECT_EQ(Wood(), 7);
  for (const std::string& near : CityLand::Around("0_0_2")) EXPECT_TRUE(Tile(near)) << near;
}

TEST_F(City, ACampIsFoughtUntilItIsBeaten) {
  Open(20);
  const char* camp = nullptr;
  for (const auto& tile : Record().tileDatas) {
    if (tile->tileTypeID == StrConstants::TileType::TileCreatureEnemy) camp = tile->tileKey.c_str();
  }
  ASSERT_TRUE(camp);
  Tap(camp);
  run.Seconds(1.5);
  EXPECT_EQ(Tile(camp)->tileState, E_MainCityTileState::HasEvent);
  Tap(camp);
  run.Seconds(1.5);
  if (const char* file = std::getenv("CITY_PICTURE")) run.SavePicture(std::string(file) + ".camp.png");
  run.Tap("NewMainCityEventPanel/Center/EnemyPanel/Buttons/Run");
  run.Seconds(2);
  EXPECT_FALSE(run.Shows("NewMainCityEventPanel"));
  Tap(camp);
  run.Seconds(1.5);
  WinOrLose(false);
  run.Seconds(3);
  EXPECT_EQ(Tile(camp)->tileState, E_MainCityTileState::HasEvent);
  if (const char* file = std::getenv("CITY_PICTURE")) run.SavePicture(std::string(file) + ".lost.png");
  const int gems = std::stoi(UserResourcesManager::Instance().Diamond().ToString());
  WinOrLose(true);
  run.Seconds(1);
  if (const char* file = std::getenv("CITY_PICTURE")) run.SavePicture(std::string(file) + ".won.png");
  run.Seconds(4);
  if (const char* file = std::getenv("CITY_PICTURE")) run.SavePicture(std::string(file) + ".after.png");
  EXPECT_EQ(Tile(camp)->tileState, E_MainCityTileState::HadBuilt);
  EXPECT_EQ(std::stoi(UserResourcesManager::Instance().Diamond().ToString()), gems + 5);
  EXPECT_FALSE(run.Shows("NewMainCityEventPanel"));
  // The land takes taps again.
  const int wood = Wood();
  Tap("0_0_2");
  EXPECT_LT(Wood(), wood);
}

}  // namespace
