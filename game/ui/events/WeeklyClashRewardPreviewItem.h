#pragma once

#include "game/ui/bindings/WeeklyClashRewardPreviewItemComponents.h"

namespace DataModule {
struct SeasonRankingRewardConfig;
}

namespace UIModule {

// What some places bring. Opened with their row, and whether the season's rewards are shown.
class WeeklyClashRewardPreviewItem : public WeeklyClashRewardPreviewItemComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

 private:
  void UpdateRank(const DataModule::SeasonRankingRewardConfig& row);
};

}  // namespace UIModule
