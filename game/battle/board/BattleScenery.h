#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/task/Task.h"

namespace DataModule {
struct GlobalArenaInfo;
}
namespace engine {
class SceneObject;
class SceneTemplate;
}  // namespace engine

namespace GameModule {

struct BoardMap;

// What lies round and behind a board: water, things that stand about, the sky.
class BattleScenery {
 public:
  // An empty path stands for nothing. Both must stay as they are until the next call.
  engine::Task<> Show(std::string decorationPath, const DataModule::GlobalArenaInfo* arena, const BoardMap* map);
  // What the older movement walks on. Nobody sees it.
  void LayGround(const engine::SceneTemplate& ground);
  void Clear();

 private:
  engine::Ref<engine::SceneObject> decorationObj, waterPlane, groundPlane;
};

}  // namespace GameModule
