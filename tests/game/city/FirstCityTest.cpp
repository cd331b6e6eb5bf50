// The city's first form in the real program.
#include <gtest/gtest.h>

#include <map>

#include "engine/base/Format.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/records/PositionKey.h"
#include "game/meta/maincity/CityLand.h"
#include "game/meta/maincity/CityModes.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using EventModule::EventManager;
using GameModule::UserResourcesManager;
using StrConstants::Events;
using StrConstants::FeatureId;
using StrConstants::ResourcesId;

class FirstCity : public testing::Test {
 protected:
  FirstCity() { GameModule::CityModes::FirstCity = true; }
  ~FirstCity() override { GameModule::CityModes::FirstCity = false; }

  void Enter(int wood) {
    auto& feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList[FeatureId::Fief];
    if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
    feature->isUnlock = true;
    EventManager::Instance().TriggerEvent(FeatureId::Fief);
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Wood, wood);
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10004"));
    run.Seconds(1.5);
  }
  static DataModule::PlayerMainCityData& Record() { return *DataManager::newUserData->playerMainCityData; }
  // What closed land raises, with its price, and how much of it there is.
  static std::string Closed() {
    std::map<std::string, int> all;
    for (const auto& hex : Record().HexDatas) {
      if (!hex->isOpen) ++all[hex->talentId + ":" + std::to_string(hex->price)];
    }
    std::string text;
    for (const auto& [kind, count] : all) text += engine::Format("{0}x{1} ", kind, count);
    return text;
  }
  static std::string Worth() {
    std::string all;
    for (const auto& [id, value] : Record().playerTalentNew) all += std::to_string(value) + " ";
    return all;
  }
  void Tap(const std::string& key) {
    const auto* camera = GameModule::CameraManager::Instance().MainCamera();
    const engine::Vec3 at = camera->WorldToScreenPoint(DataModule::FromPositionKey(key));
    run.TapAt(at.x, at.y);
  }

  GameRun run;
};

TEST_F(FirstCity, TheIslandGrowsTileByTile) {
  run.Play();
  Enter(30);
  EXPECT_EQ(Closed(), "1001:5x2 1002:5x2 1003:5x2 ");
  EXPECT_EQ(Worth(), "30 1560 14 ");
  const auto around = GameModule::CityLand::Around(GameModule::CityLand::kCastle);
  Tap(around[0]);
  run.Seconds(0.1);
  Tap(around[0]);
  EXPECT_EQ(UserResourcesManager::Instance().GetResourceCount(ResourcesId::Wood), 25);
  EXPECT_EQ(Worth(), "32 1560 14 ");
  EXPECT_EQ(Closed(), "1001:21x2 1002:5x3 1003:5x3 ");
  run.Crash();
  EXPECT_EQ(Closed(), "1001:21x2 1002:5x3 1003:5x3 ") << "a tile that was turning over is open, paid and counted once";
  EXPECT_EQ(Worth(), "32 1560 14 ");
  Enter(25);
  Tap(around[1]);
  run.Seconds(1);
  EXPECT_EQ(Closed(), "1001:21x4 1002:21x2 1003:5x3 ");
}

TEST_F(FirstCity, TheRankEndsWhatCanRise) {
  run.Play();
  Record().playerTalentLevel.Set("1001", 10);
  DataManager::newUserData->playerArenaData->DanNum = 1;
  Enter(1000);
  Tap(GameModule::CityLand::Around(GameModule::CityLand::kCastle)[0]);
  run.Seconds(0.5);
  EXPECT_EQ(UserResourcesManager::Instance().GetResourceCount(ResourcesId::Wood), 1000);
}

}  // namespace
