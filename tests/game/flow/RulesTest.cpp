// Limits, searches and what cards give each other.
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/SynergyEffectManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "tests/game/board/BoardKit.h"
#include "tests/game/units/UnitKit.h"

namespace {

using namespace kit;
using DataModule::DataManager;
using DataModule::Quality;
using DataModule::RareLevel;

// Checks the battle's rules by calling them directly on a small board. The population limits are
// driven through a cycle of reserving, taking and giving back, with Barracks counting how often a
// waiting building is told that there is room. The other cases place units, tiles or cards and
// compare what the searches, mirror records and faction bonuses answer. The expected numbers
// depend on the order of the calls, since each case builds on the state its earlier lines left
// behind.
class Rules : public BoardTest {
 protected:
  struct Barracks final : ArchitectureBehaviour {
    int calls = 0;
    void OnCanSpawnRole() override { ++calls; }
  };
  static Barracks& MakeBarracks(RareLevel rareLevel) {
    auto* barracks = engine::SceneObject::Create("barracks")->Add<Barracks>();
    barracks->rareLevel = rareLevel;
    barracks->PropertyTemp.emplace(DataManager::GlobalInfo->architectureInfos.Get("1002"), 1, rareLevel);
    // The same id is later passed to AddLegendaryBarracks, which is how the legend's unit is named
    // there.
    barracks->PropertyTemp->roleID = "1004";
    return *barracks;
  }
  static RoleBehaviour& Plain() { return *engine::SceneObject::Create("unit")->Add<RoleBehaviour>(); }
};

TEST_F(Rules, ASideHasRoomForAHundredAndBarracksWaitForIt) {
  SpawnLimits& limits = SpawnLimits::Instance();
  const BattleSpawnOptions counted{.CountInMainPopulation = true};
  std::vector<RoleBehaviour*> units;
  while (limits.RoleCount(false) < 99) limits.Take(*units.emplace_back(&Plain()), counted);
  // 99 taken and one kept make 100, so no slot is free for others. Admits still says yes, because
  // it answers for the one who holds the reservation, and Take then fills that place.
  limits.ReserveRoleSlot(false);
  EXPECT_FALSE(limits.CanSpawnRole(false));
  EXPECT_EQ(limits.GetAvailableSlots(false), 0);
  ASSERT_TRUE(limits.Admits(false, counted)) << "for whom the place is kept";
  limits.Take(*units.emplace_back(&Plain()), counted);
  EXPECT_EQ(limits.RoleCount(false), 100);
  EXPECT_FALSE(limits.Admits(false, counted));
  EXPECT_TRUE(limits.Admits(false, {})) << "whoever is not counted may come";
  EXPECT_TRUE(limits.Admits(true, counted));

  Barracks &fallen = MakeBarracks(RareLevel::SSR), &plain = MakeBarracks(RareLevel::SR),
           &rare = MakeBarracks(RareLevel::SSR), &legend = MakeBarracks(RareLevel::SSSR);
  // They are served in the order of registration. The dead one is passed over without using up a
  // place, so the two places freed below go to plain and rare.
  for (Barracks* each : {&fallen, &plain, &rare, &legend}) limits.RegisterWaitingBarracks(*each);
  fallen.isDead = true;
  // Charmed meanwhile: its place is free on the side for which it was counted.
  units[0]->isEnemy = true;
  for (int i = 0; i < 2; ++i) limits.GiveBack(*units[i]);
  EXPECT_EQ(limits.RoleCount(false), 98);
  EXPECT_EQ(std::tuple(fallen.calls, plain.calls, rare.calls, legend.calls), std::tuple(0, 1, 1, 0));
  limits.AddLegendaryBarracks("1004", false);
  limits.GiveBack(*units[2]);
  EXPECT_EQ(legend.calls, 1) << "now its unit may live";

  // Two of these cost 10 and a third is refused, while one plus another fits: the channel holds at
  // least 10 and less than 15. They are not counted in the main population.
  const BattleSpawnOptions summoned{.ExtraLimitChannelId = "QueenSummon", .ExtraLimitCost = 5};
  for (int i = 0; i < 2; ++i) limits.Take(*(units[i] = &Plain()), summoned);
  EXPECT_FALSE(limits.Admits(false, summoned));
  limits.GiveBack(*units[0]);
  EXPECT_TRUE(limits.Admits(false, summoned));
  // A channel that is not known sets no limit, whatever the cost.
  EXPECT_TRUE(limits.Admits(false, {.ExtraLimitChannelId = "NoSuchChannel", .ExtraLimitCost = 1000}));
  // A place of the channel that is kept for somebody is his alone.
  limits.ReserveSpawnQuota(false, summoned);
  EXPECT_FALSE(limits.CanSpawnRole(false, summoned));
  EXPECT_EQ(limits.RoomFor(false, summoned), 0);
  ASSERT_TRUE(limits.Admits(false, summoned));
  // Take must use up the reservation. If it stayed after the unit is given back, 5 in use and 5
  // kept would still leave no room.
  limits.Take(*units[0], summoned);
  limits.GiveBack(*units[0]);
  EXPECT_TRUE(limits.CanSpawnRole(false, summoned));
  limits.ReserveSpawnQuota(false, summoned);
  // A reservation can also be dropped without any unit having come.
  limits.ReleaseReservedSpawnQuota(false, summoned);
  EXPECT_TRUE(limits.CanSpawnRole(false, summoned));
}

TEST_F(Rules, TilesAcrossTheMiddleShareARecord) {
  auto& scene = Board();
  scene.AddToRecord({"1.73_0_-11", Quality::TwoStar});
  scene.AddToRecord({"1.73_0_11", Quality::ThreeStar});
  // The two keys differ in the sign of the last number alone. Asking with one yields the TwoStar
  // recorded for the other side, not the ThreeStar added under the key itself.
  ASSERT_TRUE(scene.GetMirror("1.73_0_11"));
  EXPECT_EQ(scene.GetMirror("1.73_0_11")->Quality, Quality::TwoStar);
  scene.SetMirrorRecordForKey({"1.73_0_11", Quality::ThreeStar});
  EXPECT_EQ(scene.GetMirror("1.73_0_-11")->Quality, Quality::ThreeStar);
  scene.AddToRecord({"1.73_0_0", Quality::OneStar});
  // A tile on the middle line has no counterpart, even though it has just been recorded.
  EXPECT_FALSE(scene.GetMirror("1.73_0_0"));
  // A key with two parts instead of three is an error, not a missing record.
  EXPECT_THROW(scene.GetMirror("1.73_0"), engine::ArgumentError);
}

TEST_F(Rules, SearchesFindWhoCanBeAimedAt) {
  UnitWorld world;
  // The distances below rest on where the units are spawned, so the battle is paused first.
  BattleGameManager::Instance().SetGamePaused(true);
  RoleBehaviour* near = world.Spawn("1005", true, {0, 0, 2});
  RoleBehaviour* twin = world.Spawn("1005", true, {0, 0, -2});
  RoleBehaviour* far = world.Spawn("1005", true, {1.73f, 0, 5});
  world.Spawn("1005", true, {1.73f, 0, 5.5f});
  using namespace BattleSearch;
  EXPECT_EQ(GetNearestRoleTarget({}, false, 6), near) << "of two that are equally near, who came first";
  near->StealthIng = true;
  EXPECT_EQ(GetNearestRoleTarget({}, false, 6), twin);
  // The twin stands 2 away, just outside a range of 1.9.
  EXPECT_EQ(GetNearestRoleTarget({}, false, 1.9f), nullptr);
  EXPECT_EQ(GetNearestRoleTarget({}, true, 60), nullptr) << "nobody opposes the opponent";
  // The hidden unit is left out, and the two come back in the order they were spawned.
  EXPECT_EQ(GetRandomNumberRole(false, 2, false), (std::vector<EntityBase*>{twin, far}));
  // Three visible units and the post make four; asking for nine does not fill the list with
  // repeats.
  EXPECT_EQ(GetRandomNumberRole(false, 9, false).size(), 4u) << "the post comes last";
  const auto crowd = GetMostDenseEnemyRolePosition(false, {}, 1, 20);
  ASSERT_TRUE(crowd);
  // The last two units stand at 5 and 5.5, half a unit apart, and the answer is the middle between
  // them.
  EXPECT_NEAR(crowd->z, 5.25f, 0.01f);
  EXPECT_FALSE(IsLoneUnit(*far));
  EXPECT_TRUE(IsLoneUnit(*twin));
  for (const Vec3 place : GetHexTargetPosNoThisFoot({0, 0, -4}, 5)) EXPECT_GT(Distance(place, {0, 0, -4}), 1);
  // Asking for more places than there are gives those that exist.
  EXPECT_LT(GetHexTargetPosNoThisFoot({0, 0, -4}, 1000).size(), 100u);

  // The outermost tile has neighbours on three sides.
  const HexBehaviour& edge = *GetMainTowerForwardHex(false);
  EXPECT_TRUE(IsHexSurrounded(edge) && !IsInnerHex(edge));
  // Being surrounded does not depend on this neighbour being open, but being an inner tile does.
  edge.Neighbour(WallType::Down)->isOpened = true;
  EXPECT_TRUE(IsInnerHex(edge));
  EXPECT_FALSE(IsHexSurrounded(At(0, -4)));

  // A tile that is struck again while it still shakes comes to rest where it was.
  const engine::SceneObject* model = At(0, -4).Object().Child(0);
  const float y = model->LocalPosition().y;
  Board().PlayNearestHexShock({0, 0, -4});
  Seconds(0.06);
  EXPECT_LT(model->LocalPosition().y, y);
  // The second shock starts while the model is below its resting height. Taking that height as the
  // new rest would leave the tile sunk.
  Board().PlayNearestHexShock({0, 0, -4});
  Seconds(0.5);
  EXPECT_EQ(model->LocalPosition().y, y);
}

TEST_F(Rules, CardsOfOneFactionHelpEachOther) {
  // Replaces the whole deck with up to count cards of one faction. The event then tells listeners
  // that the deck has changed, which editing the list in place does not do.
  const auto choose = [](std::string_view faction, int count) {
    auto& deck = DataManager::newUserData->playerCardData->GetBattleCardIDList();
    deck.clear();
    for (const auto& card : DataManager::GlobalInfo->heroCardInfos) {
      if (card.cardFetters == faction && static_cast<int>(deck.size()) < count) deck.push_back(std::stoi(card.id));
    }
    EventManager::Instance().TriggerEvent(Events::ChangeCardDeckCofig);
  };
  using namespace SynergyEffectManager;
  choose("0", 3);
  // Three cards reach the bonus for two, but not the one for four.
  EXPECT_EQ(OrcsFetter2_MoveSpeed(1, false), 1.2f);
  EXPECT_FALSE(OrcsFetter4_AttackSpeed(1, 10, false));
  choose("0", 4);
  // 4 of 10 health is low enough and 5 of 10 is not. A maximum of zero gives no bonus either.
  EXPECT_TRUE(OrcsFetter4_AttackSpeed(4, 10, false));
  EXPECT_FALSE(OrcsFetter4_AttackSpeed(5, 10, false));
  EXPECT_FALSE(OrcsFetter4_AttackSpeed(0, 0, false));
  EXPECT_EQ(OrcsFetter6_BuildingDamage(100, false, true), 100);
  choose("0", 6);
  EXPECT_EQ(OrcsFetter6_BuildingDamage(100, false, true), 175);
  EXPECT_EQ(OrcsFetter6_BuildingDamage(100, false, false), 100);
  choose("3", 4);
  EXPECT_EQ(MachineFetter4(1, false), 1);
  EXPECT_EQ(MachineFetter4(3, false), 4);
  choose("2", 2);
  // Half as much again would be 151.5; the fraction is dropped.
  EXPECT_EQ(HumanFetter2_BuildingHp(101, false), 151);
  EXPECT_EQ(GetFetterCount(CardFettersType::Null, false), 0);
}

}  // namespace
