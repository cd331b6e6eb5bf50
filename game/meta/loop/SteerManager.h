#pragma once

#include <map>
#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Finds what tutorials point at in the world.
class SteerManager : public ToolModule::ManagerBase<SteerManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // A new tile of a battle's board: remembers it where a tutorial has a name for its place.
  void RecordHex(engine::SceneObject& hex);
  // The name must last.
  void Record(std::string_view name, engine::SceneObject& target) { targets_[name] = &target; }
  // None while there is nothing of this name.
  engine::SceneObject* Target(std::string_view name) const;

 private:
  std::map<std::string_view, engine::Ref<engine::SceneObject>> targets_;
};

}  // namespace GameModule
