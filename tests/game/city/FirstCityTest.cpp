// The city's first form in the real program.
#include <gtest/gtest.h>

#include <map>

#include "engine/base/Format.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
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

// Fixture for the city with CityModes::FirstCity on. Each test calls Play itself and then Enter,
// which can be used again after a crash. The expected texts are worked out from the game's own
// formulas, so new numbers in the tables need no change here.
class FirstCity : public testing::Test {
 protected:
  // Set before a test calls Play, so the game starts in this mode.
  FirstCity() { GameModule::CityModes::FirstCity = true; }
  // The flag is global and would otherwise stay on for the tests that run later.
  ~FirstCity() override { GameModule::CityModes::FirstCity = false; }

  void Enter(int wood) {
    auto& feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList[FeatureId::Fief];
    if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
    feature->isUnlock = true;
    EventManager::Instance().TriggerEvent(FeatureId::Fief);
    // Sets the wood rather than adding to it, so the amount is exact on a second visit too.
    UserResourcesManager::Instance().SetResourceCount(ResourcesId::Wood, wood);
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10004"));
    run.Seconds(1.5);
  }
  static DataModule::PlayerMainCityData& Record() { return *DataManager::newUserData->playerMainCityData; }
  // What closed land raises, with its price, and how much of it there is.
  static std::string Closed() {
    // Sorted by talent and price, so the text does not depend on the order of the tiles. Two
    // closed tiles for 1001 at price 5 would read "1001:5x2 ".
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
  static int At(const std::string& formula, int level) {
    return ToolModule::FormulaTool::EvaluateFormula(formula, level).ToInt();
  }
  // What the tower is worth with these levels.
  static std::string WorthOf(int attack, int health, int coins) {
    const auto& rows = DataManager::GlobalInfo->talentFormulasInfoDic;
    std::string all;
    for (const auto& [id, level] : {std::pair{"1001", attack}, {"1002", health}, {"1003", coins}})
      all += std::to_string(At(rows.Get(id).numFormulas, level)) + " ";
    return all;
  }
  // {0} stands for what the first level costs, {1} for the second.
  static std::string Priced(std::string closed) {
    // The price formula of 1001 stands for all three talents, so the tests hold only while 1002
    // and 1003 cost the same.
    const std::string& price = DataManager::GlobalInfo->talentFormulasInfoDic.Get("1001").upgradeRequireAssetFormulas;
    return engine::Format(closed, At(price, 1), At(price, 2));
  }
  // The key itself holds the position, so no tile record is looked up.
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
  // Six closed tiles lie around the castle, two for each talent, all at the price of the first
  // level.
  EXPECT_EQ(Closed(), Priced("1001:{0}x2 1002:{0}x2 1003:{0}x2 "));
  EXPECT_EQ(Worth(), WorthOf(1, 1, 1));
  const auto around = GameModule::CityLand::Around(GameModule::CityLand::kCastle);
  const int left = 30 - std::stoi(Priced("{0}"));
  // Two taps 0.1 seconds apart on the same tile pay once and raise 1001 by one level, not two.
  Tap(around[0]);
  run.Seconds(0.1);
  Tap(around[0]);
  EXPECT_EQ(UserResourcesManager::Instance().GetResourceCount(ResourcesId::Wood), left);
  EXPECT_EQ(Worth(), WorthOf(2, 1, 1));
  // One of six tiles has opened and three new ones appeared, which makes eight. 1001 loses one and
  // gains one, now at the second price, while 1002 and 1003 gain one each.
  EXPECT_EQ(Closed(), Priced("1001:{1}x2 1002:{0}x3 1003:{0}x3 "));
  run.Crash();
  EXPECT_EQ(Closed(), Priced("1001:{1}x2 1002:{0}x3 1003:{0}x3 "))
      << "a tile that was turning over is open, paid and counted once";
  EXPECT_EQ(Worth(), WorthOf(2, 1, 1));
  Enter(25);
  Tap(around[1]);
  run.Seconds(1);
  // The second tile raises 1002, so its two remaining tiles move to the second price. Only two
  // tiles are new, both for 1001: 8 - 1 + 2 = 9.
  EXPECT_EQ(Closed(), Priced("1001:{1}x4 1002:{1}x2 1003:{0}x3 "));
}

// The first tile would raise 1001, but at level 10 with DanNum 1 there is no room left. The tap
// must be refused before any wood is taken.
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
