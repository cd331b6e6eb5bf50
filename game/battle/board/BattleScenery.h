#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/task/Task.h"

namespace DataModule {
struct GlobalArenaInfo;
}
namespace engine {
class SceneObject;
}

namespace GameModule {

// What lies round and behind a board: water, things that stand about, the sky.
class BattleScenery {
 public:
  // An empty path stands for nothing.
  engine::Task<> Show(std::string decorationPath, const DataModule::GlobalArenaInfo* arena);
  void Clear();

 private:
  engine::Ref<engine::SceneObject> decorationObj, waterPlane;
};

}  // namespace GameModule
