#pragma once

#include <memory>
#include <vector>

#include "engine/base/BigInt.h"
#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/RewardConfig.h"

namespace DataModule {
struct UserBoxData;
}

namespace GameModule {

// A cell of the backpack: so much of a resource, or chests of one kind, of which it has the first. An empty cell has
// neither.
struct BackpackData {
  RewardConfig::Entry RewardConfigSingle;
  engine::BigInt Count;
  std::shared_ptr<DataModule::UserBoxData> BoxData;
  int BoxCount = 0;
};

// What the player has besides cards and the resources of the bar.
class BackpackManager : public ToolModule::ManagerBase<BackpackManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // What there is most of comes first, empty cells last.
  std::vector<BackpackData> GetAllBackpackDatas() const;

 private:
  // Wild cards, also those of which there are none, and the empty cells.
  static std::vector<BackpackData> GetUniversalCardData();
};

}  // namespace GameModule
