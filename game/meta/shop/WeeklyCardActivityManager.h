#pragma once

#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The activity around a card that changes each week.
class WeeklyCardActivityManager : public ToolModule::ManagerBase<WeeklyCardActivityManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Whether only the activity gives this card for now.
  bool ShouldExcludeCardFromExternalRandomPools(std::string_view cardId) const { return false; }
};

}  // namespace GameModule
