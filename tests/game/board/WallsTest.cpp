/*
 * Checks on which sides of a tile walls stand, how they take blows for the building behind them,
 * and how they give damage back. The tests open tiles around the player's tower and compare the
 * standing walls as a string with one place for each side. Walls appear only after a tile has
 * turned over, so time must pass between opening and looking.
 */
#include "engine/base/Log.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/meta/cards/BattleDeck.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;

class Walls : public BoardTest {
 protected:
  Walls() { StartBattle(); }

  // With a barracks on it, or with nothing.
  static HexBehaviour& Open(HexBehaviour& hex, bool barracks = true) {
    // The tile must hold its building before it is opened, as opening brings out what it holds.
    hex.Hold(barracks ? BattleDeck::BuildingOf("1002") : CardBuilding());
    hex.OpenHex(hex.isEnemyHex);
    Seconds(0.6);
    return hex;
  }
  // The sides on which walls stand, as letters: a U b above, c D d below.
  static std::string Standing(const HexBehaviour& hex) {
    // The index of a letter is the number of its side, and a dot replaces it where a wall is
    // missing or has fallen. "aUbc.d" thus lacks only the wall straight below.
    std::string sides = "aUbcDd";
    for (int side = 0; side < kHexSides; ++side) {
      const StoneWallBehaviour* wall = hex.Wall(WallType(side));
      if (!wall || !wall->IsStanding()) sides[side] = '.';
    }
    return sides;
  }
  // A bare entity that serves as the place from which a blow comes.
  static EntityBase& Unit(Vec3 position) {
    auto* unit = engine::SceneObject::Create("unit")->Add<EntityBase>();
    unit->Object().SetPosition(position);
    return *unit;
  }
};

TEST_F(Walls, StandWhereBuiltLandEnds) {
  HexBehaviour &tower = At(0, -8), &first = At(0, -6), &second = At(0, -4);
  EXPECT_EQ(Standing(tower), "......");
  first.Hold(BattleDeck::BuildingOf("1002"));
  first.OpenHex(false);
  Seconds(0.2);
  EXPECT_EQ(Standing(first), "......") << "it is still turning over";
  Seconds(0.6);
  EXPECT_EQ(Standing(first), "aUbc.d");
  // Two held tiles have no wall between them: first lacks the one below, the tower the one above.
  // The tower had no walls at all until a building stood beside it.
  EXPECT_EQ(Standing(tower), "a.bcDd");
  // Empty land belongs to the building that it touches, also through more of its kind.
  Open(second, false);
  EXPECT_EQ(Standing(first), "a.bc.d");
  EXPECT_EQ(Standing(second), "aUbc.d");
  EXPECT_TRUE(second.shouldHasWall);
  HexBehaviour& third = Open(At(0, -2), false);
  EXPECT_EQ(Standing(third), "aUbc.d");
  // The first building falls: its land is the other side's now.
  first.ArchitectureDeadCallBack().Forget();
  Step();
  EXPECT_EQ(Standing(first), "......");
  // The empty tile has lost the building it belonged to, so its walls go too, although nothing
  // struck it.
  EXPECT_EQ(Standing(second), "......");
  EXPECT_FALSE(second.shouldHasWall);
  EXPECT_EQ(Standing(tower), "......");
}

TEST_F(Walls, ANeighbourThatFallsLeavesAWall) {
  HexBehaviour &middle = Open(At(0, -6)), &left = Open(At(-1.73f, -7));
  EXPECT_EQ(Standing(middle), "aUb..d");
  EXPECT_TRUE(middle.IsCombo());
  left.ArchitectureDeadCallBack().Forget();
  // The wall towards the fallen neighbour is up as soon as the call returns, with no Step between.
  EXPECT_EQ(Standing(middle), "aUbc.d");
}

TEST_F(Walls, TakeTheBlowsBeforeTheBuilding) {
  HexBehaviour& hex = Open(At(0, -6));
  Seconds(0.4);
  StoneWallBehaviour& wall = *hex.Wall(WallType::Up);
  EXPECT_EQ(wall.hp, 100);
  EXPECT_EQ(wall.Object().Position(), (Vec3{0, 0, -5.1f}));
  // The wall lies 0.9 above the centre at -6, and this unit stands just beyond it, so its blows
  // meet the upper wall.
  EntityBase& before = Unit({0, 0, -4.9f});
  // False means that a wall took the blow, here 60 of its 100; true means that it goes through to
  // what stands on the tile.
  EXPECT_FALSE(hex.Wound({.damage = 60, .id = "1003", .attacker = &before}));
  EXPECT_EQ(wall.hp, 40);
  const auto& buildings = BattleRegistry::Instance().Architectures(false);
  EntityBase& barracks = *buildings[buildings.Count() - 1];
  const int health = barracks.Hp();
  // A blow at the building itself is led to the wall as well: 40 becomes 30, and the building
  // keeps its health.
  barracks.Wound({.damage = 10, .attacker = &before, .atkWayType = DataModule::AtkWayType::Melee});
  EXPECT_EQ(wall.hp, 30);
  EXPECT_EQ(barracks.Hp(), health);
  EXPECT_TRUE(hex.Wound({.damage = 60})) << "nobody knows where it comes from";
  // Where no wall stands, the way is free.
  EXPECT_TRUE(hex.Wound({.damage = 60, .attacker = &Unit({0, 0, -8})}));

  int fallen = 0;
  EventManager::Instance().StartListening(Events::HasWallDestroy, [&fallen] { ++fallen; });
  // The wall has 30 left and takes 60. The surplus isn't passed on, so this still returns false;
  // only the next blow gets through, and the fall is reported once.
  EXPECT_FALSE(hex.Wound({.damage = 60, .attacker = &before}));
  EXPECT_EQ(fallen, 1);
  EXPECT_TRUE(hex.Wound({.damage = 60, .attacker = &before}));
  EXPECT_EQ(fallen, 1);
  // It never comes back.
  Open(At(1.73f, -7));
  EXPECT_EQ(Standing(hex), "a.bc..");

  std::string logged;
  const auto log =
      engine::Log::SetHandler([&](engine::LogLevel, std::string_view text, std::string_view) { logged += text; });
  // Too short on purpose, for three walls stand. The two that fit are returned and the shortage is
  // logged. The second is RightUp, so the fallen upper wall was left out.
  StoneWallBehaviour* two[2];
  EXPECT_EQ(hex.GetWallBehavioursNonAlloc(two), 2);
  engine::Log::SetHandler(log);
  EXPECT_NE(logged.find("hex=0_0_-6, bufferLength=2"), std::string::npos);
  EXPECT_EQ(two[1]->WallType, WallType::RightUp);
}

TEST_F(Walls, GiveBackAShareOfTheBlow) {
  // Adds up what comes back instead of losing health.
  struct Attacker final : RoleBehaviour {
    int taken = 0;
    void Wound(const Hit& hit) override { taken += hit.damage; }
  };
  auto& attacker = *engine::SceneObject::Create("unit")->Add<Attacker>();
  StoneWallBehaviour& wall = *Open(At(0, -6)).Wall(WallType::Up);
  wall.reflection.AddTempDamageReflect(0.3f);
  // The share is cut to a whole number: 0.3 of 3 is 0.9 and gives 0, 0.3 of 4 is 1.2 and gives 1.
  for (const auto& [damage, total] : {std::pair(3, 0), {4, 1}}) {
    wall.Wound({.damage = damage, .attacker = &attacker});
    EXPECT_EQ(attacker.taken, total);
  }
  // This blow gives back 5 in all, from 1 to 6, and not the share of 3 on top of it.
  wall.reflection.AddTempDamageReflectFixed(5, -1);
  wall.Wound({.damage = 10, .attacker = &attacker});
  EXPECT_EQ(attacker.taken, 6);
  // With the share pushed below zero nothing comes back, and the attacker isn't healed either.
  wall.reflection.AddTempDamageReflect(-1);
  wall.Wound({.damage = 10, .attacker = &attacker});
  EXPECT_EQ(attacker.taken, 6);
}

}  // namespace
