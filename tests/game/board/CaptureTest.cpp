/*
 * Checks how tiles change hands and what they bring: by standing on them, by opening the land
 * beside them, and by the odds of what lies under them. The tests start a battle on the stepped
 * clock, act on single tiles directly, and compare the counts of both sides before and after.
 * Where a test needs several battles, it sets Gaming to false and ends the board before the next
 * start, as StartBattle would otherwise take the old battle for the new one.
 */
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/SpawnLimits.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/data/UserLableManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;
using DataModule::Quality;
using DataModule::RareLevel;
using DataModule::UserLable;

class Capture : public BoardTest {
 protected:
  // A bare entity without figures or talents. It is put on the tile's centre because those who
  // stand elsewhere don't count for the tile.
  static EntityBase& Unit(const HexBehaviour& hex) {
    auto* unit = engine::SceneObject::Create("unit")->Add<EntityBase>();
    unit->Object().SetPosition(hex.Center());
    return *unit;
  }
};

TEST_F(Capture, AClosedTileGoesToTheSideThatStandsOnItAlone) {
  StartBattle();
  const int own = Board().HexCount(false), theirs = Board().HexCount(true);
  int changes = 0;
  EventManager::Instance().StartListening(Events::BothHexCountChange, [&changes] { ++changes; });
  HexBehaviour& hex = At(0, 2);
  ASSERT_TRUE(hex.isEnemyHex);
  EntityBase &player = Unit(hex), &enemy = Unit(hex);
  // Mind the flag: here true means the player's side, while for HexCount and OpenHex it means the
  // opponent's.
  hex.AddRole(2, false, enemy);
  hex.AddRole(1, true, player);
  EXPECT_TRUE(hex.isEnemyHex) << "both stand there";
  hex.RemoveRole(2, false);
  EXPECT_FALSE(hex.isEnemyHex);
  // One event for the whole change, although both counts move.
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(Board().HexCount(false), own + 1);
  EXPECT_EQ(Board().HexCount(true), theirs - 1);
  EXPECT_TRUE(hex._id.empty() || hex.IsCardInDeck());

  // A unit that changes sides counts for its new one at once.
  hex.RefreshRoleCamp(1, false, player);
  EXPECT_TRUE(hex.isEnemyHex);
  const int version = hex.OccupyingRolesVersion();
  hex.AddRole(1, false, player);
  // Adding a unit that is already there on the same side changes nothing, so the version must not
  // move either.
  EXPECT_EQ(hex.OccupyingRolesVersion(), version);
  // Those who died or went elsewhere without leaving don't count.
  player.isDead = true;
  // The first unit is still entered but dead, which leaves the new one alone on the tile.
  hex.AddRole(3, true, Unit(hex));
  EXPECT_FALSE(hex.isEnemyHex);
  EXPECT_TRUE(hex.GetOccupyingRoles(false).empty());
  // Opened land is not taken by standing on it.
  HexBehaviour& tower = At(0, 10);
  tower.AddRole(4, true, Unit(tower));
  EXPECT_TRUE(tower.isEnemyHex);
}

TEST_F(Capture, ASpecialTileJoinsTheFirstLandThatReachesIt) {
  CoreGameManager::NowPlayEdArenaID = "1004";
  const auto special = [] {
    for (const auto& hex : Board().allHexObjBehaviour) {
      if (hex->isSpecialHex && hex->_specialHexType == SpecialHexType::ResourcesBox) return hex.Get();
    }
    return static_cast<HexBehaviour*>(nullptr);
  };
  // Not every board has such a box, so seeds are tried until one does. The condition is checked
  // before the first battle too, when there is no tile to find.
  for (int seed = 1; !special() && seed < 50; ++seed) {
    CoreGameManager::Gaming = false;
    Board().EndGame();
    engine::Dice::Shared().Seed(static_cast<std::uint64_t>(seed));
    StartBattle();
  }
  HexBehaviour* hex = special();
  ASSERT_TRUE(hex);
  const std::size_t waiting = Board().specialHexPos.size();
  const int coins = BattleGameManager::Instance().hasCoin;
  HexBehaviour* near[6];
  ASSERT_GT(hex->GetNeighborHexesNonAlloc(near), 0);
  // The neighbour first becomes the player's and is then opened; the opening is what reaches the
  // box.
  Board().ChangeSide(*near[0], false);
  near[0]->OpenHex(false);
  Seconds(0.6);
  EXPECT_TRUE(hex->isOpened && !hex->isEnemyHex);
  EXPECT_EQ(Board().specialHexPos.size(), waiting - 1);
  Seconds(3);
  // At least a hundred, as other income may come in during these seconds.
  EXPECT_GE(BattleGameManager::Instance().hasCoin, coins + 100);

  hex->ArchitectureDeadCallBack().Forget();
  EXPECT_TRUE(hex->isEnemyHex);
  EXPECT_EQ(Board().HexCount(false) + Board().HexCount(true), static_cast<int>(Board().allHexObjBehaviour.size()))
      << "a taken tile that falls counts once";
}

TEST_F(Capture, SoldiersJoinWhoeverTakesTheirTile) {
  for (const bool isEnemy : {false, true}) {
    SCOPED_TRACE(isEnemy);
    StartBattle();
    // Exactly three more units are expected below, so the buildings mustn't send any.
    SampleScenes::StopBuildings();
    HexBehaviour& hex = At(0, isEnemy ? 4 : -4);
    hex.SetSpecialHex(hex.key, hex.isEnemyHex, SpecialHexType::Soldier).Forget();
    Seconds(0.5);
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    const int before = units.Count(), counted = SpawnLimits::Instance().RoleCount(isEnemy);
    isEnemy ? hex.SetToEnemy() : hex.SetToPlayer();
    // In the player's round this is the other side's attempt to take the tile back, in the
    // opponent's round a mere repetition. Neither may change the owner or bring more soldiers.
    hex.SetToEnemy();
    EXPECT_EQ(hex.isEnemyHex, isEnemy) << "it can be taken once";
    for (int frame = 0; frame < 120 && units.Count() < before + 3; ++frame) Step();
    ASSERT_EQ(units.Count(), before + 3);
    // The soldiers join the battle without using up the side's spawn limit.
    EXPECT_EQ(SpawnLimits::Instance().RoleCount(isEnemy), counted);
    // New units are appended, so those from the old count on are the three soldiers.
    for (int i = before; i < units.Count(); ++i) {
      EXPECT_EQ(units[i]->UnitId(), "1004");
      EXPECT_LT(Distance(units[i]->Place(), hex.Center()), 1.5f);
    }
    CoreGameManager::Gaming = false;
    Board().EndGame();
  }
}

TEST_F(Capture, OddsFollowTheTilesQuality) {
  // Places count from 0 and letters before the number are skipped, so "x3" gives 3. A place beyond
  // the end gives 0.
  EXPECT_EQ(HexContent::ReadProbabilityWeight("7,x3,9", 1), 3);
  EXPECT_EQ(HexContent::ReadProbabilityWeight("7,x3,9", 5), 0);
  EXPECT_EQ(HexContent::SumProbabilityProfile("60,30,8,2,100"), 200);

  auto& labels = UserLableManager::Instance().userAllLableType;
  // The share of one level among 20000 draws. Chance moves it by about 0.003, well within the
  // tolerances below.
  const auto share = [](Quality quality, RareLevel level, bool reset = false) {
    HexContent tile;
    tile.quality = quality;
    int found = 0;
    for (int i = 0; i < 20000; ++i) {
      tile.RandomHexRare(reset);
      found += tile.rareLevel == level;
    }
    return found / 20000.;
  };
  EXPECT_NEAR(share(Quality::OneStar, RareLevel::R), 0.70, 0.02);
  EXPECT_NEAR(share(Quality::OneStar, RareLevel::SSSR), 0.01, 0.005);
  EXPECT_NEAR(share(Quality::ThreeStar, RareLevel::SSR), 0.88, 0.02);
  EXPECT_NEAR(share(Quality::UnCharted, RareLevel::Null), 0.30, 0.02);
  // Who keeps losing finds more, until the first find.
  labels = {UserLable::LosingStreak};
  // The favour works like a weight of 50 on top: 1 of 100 becomes 51 of 150, which is 0.34. With
  // reset it is 1 of 100 again.
  EXPECT_NEAR(share(Quality::OneStar, RareLevel::SSSR), 51 / 150., 0.02);
  EXPECT_NEAR(share(Quality::OneStar, RareLevel::SSSR, true), 0.01, 0.005);
}

TEST_F(Capture, AFirstLegendaryTileTakesTheFavourWithIt) {
  // Set before the battle starts, because the tiles draw their level while the board is made.
  UserLableManager::Instance().userAllLableType = {UserLable::LosingStreak};
  StartBattle();
  const auto legendary = [] {
    int count = 0;
    for (const auto& hex : Board().StayHexes(false)) count += hex->rareLevel == RareLevel::SSSR;
    return count;
  };
  const int favoured = legendary();
  EXPECT_GT(favoured, 5);
  HexBehaviour& hex = At(0, -6);
  hex.ChooseLegendary();
  hex.price = 300;
  hex.OpenHex(false);
  Seconds(0.6);
  EXPECT_TRUE(BattleGameManager::Instance().playerNowGameOpenGoldCardEd);
  // The other tiles have been drawn again without the favour, while the opened one keeps its
  // level.
  EXPECT_LT(legendary(), favoured / 2);
  EXPECT_EQ(hex.rareLevel, RareLevel::SSSR);
}

}  // namespace
