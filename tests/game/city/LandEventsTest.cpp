// Land that asks what is to be built on it, and families with names, in the real program.
#include <gtest/gtest.h>

#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalMainCityBuildTalentInfo.h"
#include "game/meta/maincity/CityModes.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/MainCityTileBehaviour.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using EventModule::EventManager;
using GameModule::HomelLandCtrlNew;
using StrConstants::Events;
using StrConstants::FeatureId;

// Fixture for CityModes::LandEvents. It unlocks tiles and opens their events through
// HomelLandCtrlNew instead of tapping the map; only the buttons in the panels are tapped.
class LandEvents : public testing::Test {
 protected:
  LandEvents() {
    // The mode has to be on before Play starts the game; the destructor turns it off again for
    // later tests.
    GameModule::CityModes::LandEvents = true;
    run.Play();
  }
  ~LandEvents() override { GameModule::CityModes::LandEvents = false; }

  void Enter() {
    auto& feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList[FeatureId::Fief];
    if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
    feature->isUnlock = true;
    EventManager::Instance().TriggerEvent(FeatureId::Fief);
    GameModule::UserResourcesManager::Instance().SetResourceCount(StrConstants::ResourcesId::Wood, 1000);
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10004"));
    // Waits for the tiles themselves, because Tile uses what FindHex returns without checking it.
    run.Until([] { return HomelLandCtrlNew::Instance().IsCreateHex(); });
    run.Seconds(1);
  }
  // The tile must already exist, so land farther out can be named only after the land before it
  // has opened.
  HomelLandCtrlNew::Tile& Tile(std::string_view key) { return *HomelLandCtrlNew::Instance().FindHex(key); }
  void Open(std::string_view key) {
    HomelLandCtrlNew::Instance().TileUnLock(Tile(key));
    run.Seconds(1.5);
  }
  // The total for talent "1002", which must already have an entry.
  static int Health() { return *DataManager::newUserData->playerMainCityData->playerTalentNew.Find("1002"); }

  GameRun run;
};

TEST_F(LandEvents, ThePlayerChoosesWhatIsBuilt) {
  Enter();
  // Leads outwards step by step, since each opening brings up the land next to it. The last tile
  // is the one that asks for a building.
  for (const char* key : {"-1.73_0_-1", "-3.46_0_0", "-5.19_0_-1"}) Open(key);
  const std::string land = "-5.19_0_-1", choices = "NewMainCityEventPanel/Center/GrassPanel/Buildings/";
  ASSERT_TRUE(Tile(land).WaitsForBuilding());
  // Taken once the land is open, so the later difference comes from the chosen building alone.
  const int before = Health();
  HomelLandCtrlNew::Instance().OpenEvent(Tile(land));
  run.Seconds(1);
  EXPECT_TRUE(run.Shows(choices + "AtkBuilding2"));
  run.Tap(choices + "HpBuilding1");
  // The building site still stands after 0.6 seconds and is gone by 0.9.
  run.Seconds(0.6);
  EXPECT_TRUE(Tile(land).Object().FindDeep("BuildingSite")) << "the work goes on";
  run.Seconds(0.3);
  EXPECT_FALSE(Tile(land).Object().FindDeep("BuildingSite"));
  run.Seconds(2);
  // The choice HpBuilding1 is building "2" in the table, and health rises by exactly its
  // talentNum.
  EXPECT_EQ(Health(), before + DataManager::GlobalInfo->mainCityTalentInfos.Get("2").talentNum);
  EXPECT_FALSE(run.Shows(choices + "HpBuilding1"));
  EXPECT_FALSE(Tile(land).IsEventOpen());
  Open("0_0_2");
  EXPECT_NE(Tile("0_0_2").data->tileState, DataModule::E_MainCityTileState::Lock) << "the map takes taps again";
  // Read anew, because opening "0_0_2" may have changed the total as well.
  const int after = Health();
  run.Crash();
  EXPECT_EQ(Health(), after);
  // The tiles are looked up again after the crash, so the page has to be entered once more. The
  // land must remember its building and not ask a second time.
  Enter();
  EXPECT_EQ(Tile(land).data->buildModelId, "1016");
  EXPECT_FALSE(Tile(land).WaitsForBuilding());
}

// The family is found from the tile's key alone, and its faction must agree with the enemyType
// stored for that tile. Closing the panel with Sure must also end the event.
TEST_F(LandEvents, FamiliesHaveNames) {
  Enter();
  const std::string home = "-1.73_0_1";
  Open(home);
  const auto family = HomelLandCtrlNew::FamilyOf(home);
  ASSERT_TRUE(family);
  EXPECT_EQ(family->faction, Tile(home).data->enemyType);
  HomelLandCtrlNew::Instance().OpenEvent(Tile(home));
  run.Seconds(1);
  EXPECT_TRUE(run.Shows("NewMainCityEventPanel/Center/FamilyPanel/People/Population"));
  run.Tap("NewMainCityEventPanel/Center/FamilyPanel/Sure");
  run.Seconds(1);
  EXPECT_FALSE(Tile(home).IsEventOpen());
}

}  // namespace
