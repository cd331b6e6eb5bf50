/*
 * Connects the names used in tutorial steps with objects in the world. RecordHex compares each new
 * tile with a table of places and files it under the names found there; other objects come in
 * through Record. When a step asks for a point by a service name, the table of members leads to a
 * target's name, and Target looks up the object at that moment. The map of targets is thus filled
 * by the battle and read by the tutorials.
 */
#include "game/meta/loop/SteerManager.h"

#include "game/core/startup/Services.h"
#include "game/meta/loop/TutorialPoints.h"

namespace GameModule {
namespace {

// A name for a place on the board. The height is left out, as RecordHex takes it to be 0.
struct Anchor {
  std::string_view name;
  float x, z;
};
// The places lie on a grid of hexagons whose centres are 2 apart: a step of 1.73 in x goes with
// one of 1 in z. Hence z is odd where x is 1.73 or -1.73, and even where x is 0, 3.46 or -3.46. A
// new row has to keep to this and to the same rounding, or it misses its tile. Several names may
// share one place.
constexpr Anchor kAnchors[] = {{"Point1015b", -3.46f, -10},
                               {"Point1016b", -3.46f, -12},
                               {"Point1017b", -1.73f, -13},
                               {"Point1015a", 0, -10},
                               {"Point1016a", 0, -12},
                               {"Point22021", -3.46f, -12},
                               {"Point22002", -1.73f, -9},
                               {"Point22020", -3.46f, -10},
                               {"Point22001", 1.73f, -11},
                               {"Point22010", 1.73f, -9},
                               {"GetGoldmine_17003b", -1.73f, -9},
                               {"EnemyGoldmine1", 1.73f, -7},
                               {"EnemyGoldmine2", 1.73f, -5},
                               {"EnemyGoldmine3", 1.73f, -3},
                               {"EnemyGoldmine4", 1.73f, -1},
                               {"EnemyGoldmine5", 3.46f, 0},
                               {"EnemyGoldmine", 1.73f, 1},
                               {"Point1017a", 1.73f, -13},
                               {"playerNewGoldMine1", 1.73f, -11},
                               {"playerNewGoldMine", 0, -10},
                               {"playerGoldMine", 0, -6},
                               {"playerOneStartHex", -1.73f, -9},
                               {"playerDefense1", -1.73f, -7},
                               {"playerDefense2", 0, -6},
                               {"playerGodMine1", -1.73f, -9},
                               {"playerGodMine2", 0, -10},
                               {"playerUnchart1", -1.73f, -11},
                               {"playerUnchart2", -1.73f, -13},
                               {"playerTutor3Unchart1", 1.73f, -7},
                               {"playerTutor3Unchart2", 1.73f, -5},
                               {"playerTutor3Defense", 3.46f, -4}};

// What steps call by name: a tile's size around what was recorded.
std::function<std::any(const std::string&)> Point(const char* target) {
  // Only the name is captured, and the object is looked up with each call. That is needed because
  // the table below is built at the program's start, before there are any tiles. The pointer has
  // to outlive the function, which string literals do.
  return [target](const std::string&) -> std::any {
    constexpr engine::Vec3 kTile{4, 0, 4};
    // The conversion to TutorialPoint is needed: TutorialManager::Add takes the answer out of the
    // std::any by its exact type, and a pointer to the derived type would not be recognized there.
    return Wayfinch::TutorialPoint(
        std::make_shared<Wayfinch::TutorialPointTransInfo>(SteerManager::Instance().Target(target), kTile));
  };
}
// The left names are what steps ask for, the right ones are keys of targets_. Two left names may
// share a target, as GetGoldMineHexPoint and GetGoldMinePoint do. playerMainTower,
// playerDrgonKnightHex, playerSkeletonGiant and the two of mainCitySystem have no row in kAnchors,
// so they have a target only after a call of Record. A name misspelt on the right shows up as a
// null target, not as an error here.
const ToolModule::ServiceMembers<SteerManager> members{{"GetPlayerMainTowerPoint", Point("playerMainTower")},
                                                       {"GetGoldMineHexPoint", Point("playerGoldMine")},
                                                       {"GetGoldMinePoint", Point("playerGoldMine")},
                                                       {"GetNewGoldHexPoint", Point("playerNewGoldMine")},
                                                       {"GetNewGoldHexPoint1", Point("playerNewGoldMine1")},
                                                       {"Get1017aPoint", Point("Point1017a")},
                                                       {"GetOneStarHexPoint", Point("playerOneStartHex")},
                                                       {"GetOneStarPoint", Point("playerOneStartHex")},
                                                       {"GetDrgonKnightHexPoint", Point("playerDrgonKnightHex")},
                                                       {"MainCitySystem_GetMainCity", Point("mainCitySystem_MainCity")},
                                                       {"MainCitySystem_CanBuyHex", Point("mainCitySystem_CanBuyHex")},
                                                       {"GetDefense1Point", Point("playerDefense1")},
                                                       {"GetDefense2Point", Point("playerDefense2")},
                                                       {"GetUnChart1Point", Point("playerUnchart1")},
                                                       {"GetUnChart2Point", Point("playerUnchart2")},
                                                       {"GetGoldeMine1Point", Point("playerGodMine1")},
                                                       {"GetGoldeMine2Point", Point("playerGodMine2")},
                                                       {"GetTutor3Unchart1Point", Point("playerTutor3Unchart1")},
                                                       {"GetTutor3Unchart2Point", Point("playerTutor3Unchart2")},
                                                       {"GetTutor3DefensePoint", Point("playerTutor3Defense")},
                                                       {"GetSkeletonGiantPoint", Point("playerSkeletonGiant")},
                                                       {"GetEnemyGoldmine", Point("EnemyGoldmine")},
                                                       {"GetEnemyGoldmine1", Point("EnemyGoldmine1")},
                                                       {"GetEnemyGoldmine2", Point("EnemyGoldmine2")},
                                                       {"GetEnemyGoldmine3", Point("EnemyGoldmine3")},
                                                       {"GetEnemyGoldmine4", Point("EnemyGoldmine4")},
                                                       {"GetEnemyGoldmine5", Point("EnemyGoldmine5")},
                                                       {"GetGoldmine17003b", Point("GetGoldmine_17003b")},
                                                       {"Get1015bPoint", Point("Point1015b")},
                                                       {"Get1016bPoint", Point("Point1016b")},
                                                       {"Get1017bPoint", Point("Point1017b")},
                                                       {"Get1015aPoint", Point("Point1015a")},
                                                       {"Get1016aPoint", Point("Point1016a")},
                                                       {"Get22001Point", Point("Point22001")},
                                                       {"Get22010Point", Point("Point22010")},
                                                       {"Get22002Point", Point("Point22002")},
                                                       {"Get22020Point", Point("Point22020")},
                                                       {"Get22021Point", Point("Point22021")}};

}  // namespace

// A tile that lies on no anchor is left out. One recorded later for the same place replaces the
// earlier one, so a new board takes over the names as its tiles arrive.
void SteerManager::RecordHex(engine::SceneObject& hex) {
  const engine::Vec3 place = hex.Position();
  for (const Anchor& anchor : kAnchors) {
    // The loop goes on after a match, since one tile can carry several names: the one at -1.73, 0,
    // -9 is filed as Point22002, GetGoldmine_17003b, playerOneStartHex and playerGodMine1. The
    // names are literals, so they last as keys of the map.
    if (place == engine::Vec3{anchor.x, 0, anchor.z}) Record(anchor.name, hex);
  }
}

// Looks the name up without adding it, so asking for an unknown one leaves the map as it was.
engine::SceneObject* SteerManager::Target(std::string_view name) const {
  const auto found = targets_.find(name);
  return found == targets_.end() ? nullptr : found->second.Get();
}

}  // namespace GameModule
