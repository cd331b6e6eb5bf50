#pragma once

#include "game/ui/bindings/WeeklyClashRoleRankingItemComponents.h"

namespace UIModule {

// One of the first three. Opened with its SeasonRankData, and whether it is the player.
class WeeklyClashRoleRankingItem : public WeeklyClashRoleRankingItemComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
};

}  // namespace UIModule
