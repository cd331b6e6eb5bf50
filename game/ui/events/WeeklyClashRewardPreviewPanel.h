#pragma once

#include <optional>

#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/ui/bindings/WeeklyClashRewardPreviewPanelComponents.h"

namespace UIModule {

// What places bring, in the clash and in the season.
class WeeklyClashRewardPreviewPanel : public WeeklyClashRewardPreviewPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnToggleWeeklyToggleValueChanged(bool on) override;
  void OnToggleSeasonToggleValueChanged(bool on) override;

 private:
  using Record = GameModule::BFLeaderboardManager::Record;
  // The player's place on one of the two boards, asked for once each time that the panel opens.
  struct Place {
    std::optional<Record> record;
    bool loading = false;
  };

  void UpdateAllItem();
  void UpdateSelfRewardPreviewItem();
  engine::Task<> AskForPlace(bool ofSeason);
  void ApplyRankDisplayData(int place);

  bool showSeason = false;
  Place places_[2];
  // Rises whenever the panel opens: what was asked for before is not wanted any more.
  int opening_ = 0;
};

}  // namespace UIModule
