#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"

namespace Pipwork {

// The counts behind the red dots, by name.
class BadgeManager : public ToolModule::ManagerBase<BadgeManager> {
 public:
  engine::Task<> Init() override { co_return; }
  void SetBadgeCount(std::string_view badgeName, int num) { counts_[badgeName] = num; }
  int GetBadgeNodeNumber(std::string_view badgeName) const { return counts_.Get(badgeName); }

 private:
  engine::OrderedMap<std::string, int> counts_;
};

}  // namespace Pipwork
