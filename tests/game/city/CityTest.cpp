// The city in the real program, as a player meets it.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Panels.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalMainCityBuildTalentInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/maincity/CityEnemies.h"
#include "game/meta/maincity/CityLand.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/MainCityTileBehaviour.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/IdleTime.h"
#include "game/presentation/SceneCamera.h"
#include "tests/kit/GameRun.h"
#include "tests/kit/Tuned.h"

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

// Fixture that starts the whole game before each test and plays it through taps, events and the
// player's own records. Open gives wood and unlocks the feature, then GoThere shows the page.
// After that PixelOf and Tap find tiles through the camera, while Record, Wood and Worth read what
// the game has stored.
class City : public testing::Test {
 protected:
  // The start button shows that the main page is up; the extra second lets it settle before a test
  // acts.
  City() {
    run.Play();
    run.Until([&] { return run.Shows("NewMainReadyPanel/PvP/StartBtn"); });
    run.Seconds(1);
  }

  // Each further title comes after so many more tiles.
  void Open(int wood, int tilesForTitle = 5) {
    // std::exchange returns the old count while storing the new one, so with 5 the titles need 0,
    // 5, 10 tiles and so on. The rows are changed before the city is entered.
    int tiles = 0;
    for (const auto& title : DataManager::GlobalInfo->mainCityTitleInfos) {
      kit::Tuned(title).hexLevel = std::exchange(tiles, tiles + tilesForTitle);
    }
    // The reference reaches into the list itself, so a record made here for a player without one
    // is kept there.
    auto& feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList[FeatureId::Fief];
    if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
    feature->isUnlock = true;
    // Raised only after isUnlock is set, so a listener that reads the record finds the feature
    // open.
    EventManager::Instance().TriggerEvent(FeatureId::Fief);
    UserResourcesManager::Instance().AddResourceCount(ResourcesId::Wood, wood, false, {});
    GoThere();
  }
  void GoThere() {
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10004"));
    run.Seconds(1.5);
  }
  static const DataModule::PlayerMainCityData& Record() { return *DataManager::newUserData->playerMainCityData; }
  // Gives nullptr for land without a record. PixelOf and Tap use the result unchecked, so their
  // key must belong to a tile that already has one. The record keeps ownership of the tile.
  static const DataModule::UserTileData* Tile(std::string_view key) {
    for (const auto& tile : Record().tileDatas) {
      if (tile->tileKey == key) return tile.get();
    }
    return nullptr;
  }
  static int Wood() { return std::stoi(UserResourcesManager::Instance().Wood().ToString()); }
  // Uses the camera as it stands at this moment. A pixel kept in a variable goes stale once the
  // map is dragged, and the tests compare old and new pixels to see whether it moved.
  static engine::Vec2 PixelOf(std::string_view key) {
    const auto* camera = GameModule::CameraManager::Instance().MainCamera();
    const engine::Vec3 pixel = camera->WorldToScreenPoint(Tile(key)->GetPosition());
    return {pixel.x, pixel.y};
  }
  void Tap(std::string_view key) {
    const engine::Vec2 pixel = PixelOf(key);
    run.TapAt(pixel.x, pixel.y);
  }
  // Joins the values without their ids, so a comparison with WorthOf also depends on the order in
  // which the record lists them.
  static std::string Worth() {
    std::string all;
    for (const auto& [id, value] : Record().playerTalentNew) all += std::to_string(value) + " ";
    return all;
  }
  // What a title and these buildings are worth together.
  static std::string WorthOf(std::size_t title, const std::vector<const char*>& buildings) {
    const auto& tables = *DataManager::GlobalInfo;
    const auto& row = tables.mainCityTitleInfos[title];
    // The map sorts by id, which puts attack, hp and gold in this order whatever order the
    // buildings come in. Each building adds its talentNum to the entry of its own type.
    std::map<std::string, int> worth{{"1001", row.attack}, {"1002", row.hp}, {"1003", row.gold}};
    for (const char* id : buildings) {
      const auto& building = tables.mainCityTalentInfos.Get(id);
      worth[building.buildType] += building.talentNum;
    }
    std::string all;
    for (const auto& [id, value] : worth) all += std::to_string(value) + " ";
    return all;
  }
  // Needs the camp's event panel to be open. It returns once the battle has been left, so the
  // caller has to wait for whatever the city does next.
  void WinOrLose(bool win) {
    run.Tap("NewMainCityEventPanel/Center/EnemyPanel/Buttons/Fight");
    // A second tap straight after the first must not keep the battle from starting.
    run.Tap("NewMainCityEventPanel/Center/EnemyPanel/Buttons/Fight");
    run.Until([] { return CoreGameManager::Gaming; });
    EXPECT_EQ(BattleGameManager::Instance().GameType, GameModule::GameType::PVE);
    run.Seconds(2);
    // The result is set by hand, so the test does not depend on how the fight would go.
    BattleGameManager::Instance().GameEnd(win, false);
    run.Until([&] { return run.Shows("TxtSure"); });
    run.Seconds(1);
    // This tap has to leave the result screen, as the wait below ends only when Gaming is false.
    run.TapAt(540, 130);
    run.Until([] { return !CoreGameManager::Gaming; });
  }

  GameRun run;
};

// The idle clock runs on for more than 5 of the first 15 seconds, then stands still until a touch
// wakes it.
TEST_F(City, RestsWhenNobodyTouchesIt) {
  using GameModule::IdleTime;
  Open(0);
  const double arrived = IdleTime::Now();
  run.Seconds(15);
  const double rested = IdleTime::Now();
  EXPECT_GT(rested, arrived + 5);
  run.Seconds(3);
  // Compared exactly: three more seconds without a touch must not move the clock at all.
  EXPECT_EQ(IdleTime::Now(), rested);
  run.TapAt(540, 1900);
  run.Seconds(1);
  // The clock goes on from where it stopped and does not make up for the time it stood still. One
  // second after the tap it is about 1 ahead, with 0.2 for the frames the tap takes.
  EXPECT_NEAR(IdleTime::Now(), rested + 1, 0.2);
}

TEST_F(City, LandIsPaidOnceAndMakesTheTowerStronger) {
  EXPECT_EQ(Worth(), WorthOf(0, {}));
  Open(60);
  EXPECT_EQ(Record().tileDatas.size(), 7u);
  EXPECT_EQ(Tile("0_0_2")->price, 5);
  // Starting from 60 wood, the four tiles cost 5, 10, 15 and 21, which leaves 55, 45, 30 and 9.
  // The price rises with each tile opened, and the next one costs 27.
  const struct {
    const char* key;
    int woodLeft;
  } steps[] = {{"1.73_0_1", 55}, {"-1.73_0_-1", 45}, {"1.73_0_-1", 30}, {"0_0_2", 9}};
  for (const auto& step : steps) {
    // A finger that moves on has moved the map.
    const engine::Vec2 at = PixelOf(step.key);
    // Turns panel units into pixels, so the finger travels the same panel distance at any screen
    // size.
    const float unit = engine::Panels::PixelsPerUnit();
    const int before = Wood();
    engine::Input::Press(engine::Input::kMouse, at);
    run.Frames(2);
    // Let go 5.1 panel units from where it was pressed, the touch counts as a drag and buys
    // nothing.
    engine::Input::Release(engine::Input::kMouse, {at.x + 5.1f * unit, at.y});
    run.Frames(2);
    EXPECT_EQ(Wood(), before);
    run.Seconds(0.3);
    // Two taps in a row must pay once: the first step leaves 55 wood, not 50. Tap asks for the
    // pixel anew, since the drag may have moved the map.
    Tap(step.key);
    Tap(step.key);
    EXPECT_EQ(Wood(), step.woodLeft) << step.key;
    run.Seconds(2);
  }
  EXPECT_EQ(Record().mainCityTitleId, "2");
  // Four tiles bring the second title, row 1, and the buildings "3" and "6" add to what that row
  // gives.
  EXPECT_EQ(Worth(), WorthOf(1, {"3", "6"}));
  EXPECT_EQ(Tile("1.73_0_3")->price, 27);
}

// Follows the waiting reward through a clock that goes back, one that goes forward and one that
// passes the cap, then claims it.
TEST_F(City, EarnsByTheMinuteUpToItsCap) {
  auto& title = kit::Tuned(DataManager::GlobalInfo->mainCityTitleInfos[0]);
  // Half a coin and 0.04 of the other resource each minute, for at most 240 minutes. Set before
  // Open, so the city starts with these rates.
  title.idleRewardPerMins = "20005:0.5;20008:0.04";
  title.maxRewardMins = 240;
  Open(0);
  HomelLandCtrlNew& city = HomelLandCtrlNew::Instance();
  // Brings the reward up to date first, then lists it, so each call shows the amounts for the
  // clock as it now stands.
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
  // Offsets add up: -2 and 5 make 3 hours, or 180 minutes. That gives 90 coins and 7.2 of the
  // other, cut to 7. Had the clock going back moved the starting point, this would be 300 minutes
  // and the cap would apply.
  time.AddOffsetHours(5);
  EXPECT_EQ(waits(), "20005:90 20008:7 ");
  // Now 43 hours have passed, but only 240 minutes count: 120 coins, and 9.6 cut to 9.
  time.AddOffsetHours(40);
  EXPECT_EQ(waits(), "20005:120 20008:9 ");
  run.Tap("NewUpgradeMainTowerPanel/UIRoot/City/IdleInfos");
  run.Seconds(1);
  const int coins = std::stoi(UserResourcesManager::Instance().OutSideCoin().ToString());
  run.Tap("NewMainCityIdleRewardPanel/Top/Buttons/Claim");
  run.Seconds(1);
  // The claim pays the capped 120 coins and empties both amounts, so nothing can be claimed twice.
  EXPECT_EQ(std::stoi(UserResourcesManager::Instance().OutSideCoin().ToString()), coins + 120);
  EXPECT_EQ(waits(), "20005:0 20008:0 ");
}

TEST_F(City, OnlyItsOwnPageLetsTouchesThrough) {
  Open(30);
  const engine::Vec2 from = PixelOf("0_0_2");
  // Moves 120 pixels in ten steps of 12, one frame each, so the map can follow as it would follow
  // a finger.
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
  // Read again after the page has changed, because the first drag moved the tile away from its old
  // pixel.
  const engine::Vec2 before = PixelOf("0_0_2");
  drag();
  run.TapAt(before.x, before.y);
  // On the other page neither the drag nor the tap may reach the land: the map stays exactly where
  // it was, and all 30 wood is left.
  EXPECT_EQ(PixelOf("0_0_2").y, before.y);
  EXPECT_EQ(Wood(), 30);
}

TEST_F(City, WhoPaysHasTheLandWhateverHappens) {
  Open(12);
  Tap("0_0_2");
  // Comes straight after the tap, with no time given for the tile to open on screen.
  run.Crash();
  run.Seconds(1);
  EXPECT_EQ(Tile("0_0_2")->tileState, E_MainCityTileState::HadBuilt);
  // The price of 5 is gone from the 12, so payment and land were kept together. The land around
  // must have its records too, or the player could not go on from here.
  EXPECT_EQ(Wood(), 7);
  for (const std::string& near : CityLand::Around("0_0_2")) EXPECT_TRUE(Tile(near)) << near;
}

// A tap on one part of a lake opens all of it for one price, even if the game ends halfway.
// Mountains do the same while the player watches.
TEST_F(City, ALakeOpensAsAWhole) {
  constexpr std::string_view kLake[] = {"3.46_0_-2", "1.73_0_-3", "3.46_0_-4"};
  Open(1000);
  Tap("1.73_0_-1");
  run.Seconds(1.5);
  const int wood = Wood(), price = Tile(kLake[0])->price;
  Tap(kLake[0]);
  // In the middle of it.
  run.Seconds(0.1);
  // Proves that the restart falls into an unfinished opening; otherwise the checks after it would
  // show nothing.
  EXPECT_EQ(Tile(kLake[1])->tileState, E_MainCityTileState::Lock);
  run.Restart();
  for (const std::string_view part : kLake) {
    ASSERT_TRUE(Tile(part)) << part;
    EXPECT_EQ(Tile(part)->tileState, E_MainCityTileState::HadBuilt) << part;
  }
  EXPECT_EQ(Wood(), wood - price);
  EXPECT_EQ(Record().unLockTileNum, 3);
  // Mountains open part by part while one looks.
  Open(1000, 100);
  for (const char* key : {"1.73_0_1", "3.46_0_2"}) {
    Tap(key);
    run.Seconds(1.5);
  }
  // Counts the mountain parts that are already open.
  const auto ridge = [] {
    return std::ranges::count_if(Record().tileDatas, [](const auto& tile) {
      return tile->tileTypeID == StrConstants::TileType::TileNatureMountains &&
             tile->tileState == E_MainCityTileState::HadBuilt;
    });
  };
  // Walks a copy, since a tap can add records for new land to the list itself.
  for (const auto& tile : std::vector(Record().tileDatas)) {
    if (tile->tileTypeID != StrConstants::TileType::TileNatureMountains) continue;
    EXPECT_EQ(ridge(), 0);
    Tap(tile->tileKey);
    break;
  }
  run.Seconds(3);
  EXPECT_GT(ridge(), 1);
  // From 3 to 6 for three taps: the mountains open more than one part but count as one.
  EXPECT_EQ(Record().unLockTileNum, 6);
}

// Changes the record directly, with no tap and no payment, and then announces it as refilled.
// Worth, new tiles and prices must all follow from the record alone.
TEST_F(City, WhatAnotherDeviceHasOpenedIsSeen) {
  Open(10);
  auto& city = *DataManager::newUserData->playerMainCityData;
  for (const auto& tile : city.tileDatas) {
    if (tile->tileKey == "0_0_2") tile->TileUnLock();
  }
  ++city.unLockTileNum;
  DataManager::Instance().onRecordRefilled(city);
  run.Seconds(1);
  EXPECT_EQ(Worth(), WorthOf(0, {"1"}));
  for (const std::string& near : CityLand::Around("0_0_2")) {
    EXPECT_TRUE(HomelLandCtrlNew::Instance().FindHex(near)) << near;
    // The first tile costs 5; with one open, the land next to it costs 10. The castle is left out,
    // as it is not for sale here.
    if (near != CityLand::kCastle) EXPECT_EQ(Tile(near)->price, 10) << near;
  }
}

TEST_F(City, DecksOfCampsStayPlayable) {
  Open(10);
  Tap("0_0_-2");
  run.Seconds(1.5);
  // The reference leads to the camp's stored deck, so the changes below are what RepairDecks
  // finds.
  auto& enemy = *Tile("0_0_-2")->enemyConfig;
  EXPECT_EQ(enemy.info->name, "Undead Army");
  const auto deck = enemy.battleCardIDList;
  GameModule::CityEnemies::RepairDecks();
  // Repair must leave a sound deck exactly as it is.
  EXPECT_EQ(enemy.battleCardIDList, deck);
  // A card that is gone, and fewer levels than cards.
  enemy.battleCardIDList[2] = "9999";
  enemy.cardLevelDic.clear();
  // Leaves only the levels 2, 3 and 4 for a deck of eight.
  for (int level = 2; level < 5; ++level) enemy.cardLevelDic.Set(deck[static_cast<std::size_t>(level)], level);
  GameModule::CityEnemies::RepairDecks();
  std::string cards;
  for (const auto& card : enemy.GetCardList()) cards += card->id + ":" + std::to_string(card->level) + " ";
  // The unknown card is replaced, the three levels go to the first three cards listed, and the
  // other five fall back to level 1.
  EXPECT_EQ(cards, "1001:2 1002:3 1003:4 1004:1 1005:1 1011:1 1013:1 1014:1 ");
  EXPECT_TRUE(enemy.cardTalentProfileV3.empty());
  GameModule::CityEnemies::EnsurePeripheralEnemyTalentProfilesReady();
  EXPECT_EQ(enemy.cardTalentProfileV3.size(), 7u) << "the gold mine has none";
}

// Takes one camp through leaving the page, closing panels, a defeat and a victory. Only the
// victory turns HasEvent into HadBuilt.
TEST_F(City, ACampIsFoughtUntilItIsBeaten) {
  Open(20);
  const char* camp = nullptr;
  for (const auto& tile : Record().tileDatas) {
    // The pointer leads into the tile's own key and is good only as long as that record lives.
    if (tile->tileTypeID == StrConstants::TileType::TileCreatureEnemy) camp = tile->tileKey.c_str();
  }
  ASSERT_TRUE(camp);
  Tap(camp);
  run.Seconds(1.5);
  EXPECT_EQ(Tile(camp)->tileState, E_MainCityTileState::HasEvent);
  Tap(camp);
  run.Seconds(1.5);
  // Whoever is taken elsewhere finds the land as it always is.
  EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10003"));
  run.Seconds(2);
  EXPECT_FALSE(run.Shows("NewMainCityEventPanel"));
  GoThere();
  // Closes one panel at a time: the deck goes first and the camp's panel stays until the next
  // press.
  const auto escape = [&] {
    engine::Input::KeyDown(engine::Key::Escape, false);
    run.Frames(1);
    engine::Input::KeyUp(engine::Key::Escape);
    run.Seconds(1);
  };
  Tap(camp);
  run.Seconds(1.5);
  run.Tap("NewMainCityEventPanel/Center/EnemyPanel/EnemyInfo");
  run.Seconds(1);
  EXPECT_TRUE(run.Shows("NewCardDeckChangePanel"));
  escape();
  EXPECT_FALSE(run.Shows("NewCardDeckChangePanel"));
  EXPECT_TRUE(run.Shows("NewMainCityEventPanel"));
  escape();
  run.Seconds(1);
  EXPECT_FALSE(run.Shows("NewMainCityEventPanel"));
  Tap(camp);
  run.Seconds(1.5);
  WinOrLose(false);
  run.Seconds(3);
  EXPECT_EQ(Tile(camp)->tileState, E_MainCityTileState::HasEvent);
  // Read after the defeat, so the difference is what the victory alone brings.
  const int gems = std::stoi(UserResourcesManager::Instance().Diamond().ToString());
  // No tap on the camp comes first, so its panel has to be open again after the defeat.
  WinOrLose(true);
  run.Seconds(1);
  run.Seconds(4);
  EXPECT_EQ(Tile(camp)->tileState, E_MainCityTileState::HadBuilt);
  EXPECT_EQ(std::stoi(UserResourcesManager::Instance().Diamond().ToString()),
            gems + std::stoi(DataManager::GlobalInfo->formulaInfos.Get("10020").valueFormula));
  EXPECT_FALSE(run.Shows("NewMainCityEventPanel"));
  // The land lies where it was, and takes taps again.
  const engine::Vec2 place = PixelOf("0_0_2");
  run.Tap("NewUpgradeMainTowerPanel/UIRoot/City/CityPass");
  run.Seconds(1);
  escape();
  EXPECT_EQ(PixelOf("0_0_2").y, place.y);
  const int wood = Wood();
  Tap("0_0_2");
  EXPECT_LT(Wood(), wood);
}

}  // namespace
