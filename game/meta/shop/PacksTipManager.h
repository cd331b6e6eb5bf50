#pragma once

#include <functional>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Offers packs at the right moment.
class PacksTipManager : public ToolModule::ManagerBase<PacksTipManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // A panel that greets the player after the loading, behind the packs: the action queues it at the given priority.
  void AddFirstPopAction(std::function<void(int priority)> action) { firstPopActionsList.push_back(std::move(action)); }
  void FirstPopPacks() {
    int priority = 0;
    for (const auto& action : firstPopActionsList) action(priority++);
  }

 private:
  std::vector<std::function<void(int priority)>> firstPopActionsList;
};

}  // namespace GameModule
