#include "game/meta/loop/SteerManager.h"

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
