#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

class BattleDeck;

// What the player has done for the activity; "WeeklyCardActivityTaskTrigger" brings it.
struct WeeklyCardTask {
  DataModule::WeekLyTaskType type;
  int count = 1;
};

// The activity around a card that changes each week.
class WeeklyCardActivityManager : public ToolModule::ManagerBase<WeeklyCardActivityManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Whether only the activity gives this card at present.
  bool ShouldExcludeCardFromExternalRandomPools(std::string_view cardId) const { return false; }
  std::vector<std::string> GetExcludedCardIdsForExternalRandomPools() const { return {}; }
  // Whether a battle's deck holds this week's card.
  bool HasCycleCard(const BattleDeck& deck) const { return false; }
};

}  // namespace GameModule
