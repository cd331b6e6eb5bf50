#include "game/meta/loop/SteerManager.h"

#include "game/core/startup/Services.h"
#include "game/meta/loop/TutorialPoints.h"

namespace GameModule {
namespace {

struct Anchor {
  std::string_view name;
  float x, z;
};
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

// By what steps call it, and by what it is recorded as.
constexpr std::pair<const char*, const char*> kPoints[] = {{"GetPlayerMainTowerPoint", "playerMainTower"},
                                                           {"GetGoldMineHexPoint", "playerGoldMine"},
                                                           {"GetGoldMinePoint", "playerGoldMine"},
                                                           {"GetNewGoldHexPoint", "playerNewGoldMine"},
                                                           {"GetNewGoldHexPoint1", "playerNewGoldMine1"},
                                                           {"Get1017aPoint", "Point1017a"},
                                                           {"GetOneStarHexPoint", "playerOneStartHex"},
                                                           {"GetOneStarPoint", "playerOneStartHex"},
                                                           {"GetDrgonKnightHexPoint", "playerDrgonKnightHex"},
                                                           {"MainCitySystem_GetMainCity", "mainCitySystem_MainCity"},
                                                           {"MainCitySystem_CanBuyHex", "mainCitySystem_CanBuyHex"},
                                                           {"GetDefense1Point", "playerDefense1"},
                                                           {"GetDefense2Point", "playerDefense2"},
                                                           {"GetUnChart1Point", "playerUnchart1"},
                                                           {"GetUnChart2Point", "playerUnchart2"},
                                                           {"GetGoldeMine1Point", "playerGodMine1"},
                                                           {"GetGoldeMine2Point", "playerGodMine2"},
                                                           {"GetTutor3Unchart1Point", "playerTutor3Unchart1"},
                                                           {"GetTutor3Unchart2Point", "playerTutor3Unchart2"},
                                                           {"GetTutor3DefensePoint", "playerTutor3Defense"},
                                                           {"GetSkeletonGiantPoint", "playerSkeletonGiant"},
                                                           {"GetEnemyGoldmine", "EnemyGoldmine"},
                                                           {"GetEnemyGoldmine1", "EnemyGoldmine1"},
                                                           {"GetEnemyGoldmine2", "EnemyGoldmine2"},
                                                           {"GetEnemyGoldmine3", "EnemyGoldmine3"},
                                                           {"GetEnemyGoldmine4", "EnemyGoldmine4"},
                                                           {"GetEnemyGoldmine5", "EnemyGoldmine5"},
                                                           {"GetGoldmine17003b", "GetGoldmine_17003b"},
                                                           {"Get1015bPoint", "Point1015b"},
                                                           {"Get1016bPoint", "Point1016b"},
                                                           {"Get1017bPoint", "Point1017b"},
                                                           {"Get1015aPoint", "Point1015a"},
                                                           {"Get1016aPoint", "Point1016a"},
                                                           {"Get22001Point", "Point22001"},
                                                           {"Get22010Point", "Point22010"},
                                                           {"Get22002Point", "Point22002"},
                                                           {"Get22020Point", "Point22020"},
                                                           {"Get22021Point", "Point22021"}};

std::vector<ToolModule::ServiceMembers<SteerManager>::Entry> Points() {
  static constexpr engine::Vec3 kTile{4, 0, 4};
  std::vector<ToolModule::ServiceMembers<SteerManager>::Entry> points;
  for (const auto& [getter, target] : kPoints) {
    points.emplace_back(getter, [name = target](const std::string&) -> std::any {
      return Wayfinch::TutorialPoint(
          std::make_shared<Wayfinch::TutorialPointTransInfo>(SteerManager::Instance().Target(name), kTile));
    });
  }
  return points;
}
const ToolModule::ServiceMembers<SteerManager> members(Points());

}  // namespace

void SteerManager::RecordHex(engine::SceneObject& hex) {
  const engine::Vec3 place = hex.Position();
  for (const Anchor& anchor : kAnchors) {
    if (place == engine::Vec3{anchor.x, 0, anchor.z}) Record(anchor.name, hex);
  }
}

engine::SceneObject* SteerManager::Target(std::string_view name) const {
  const auto found = targets_.find(name);
  return found == targets_.end() ? nullptr : found->second.Get();
}

}  // namespace GameModule
