#pragma once

#include <string_view>

#include "game/data/records/Enums.h"

namespace SDKModule {

// Reports of the hero of the week.
class WeeklyCardTrackCustomEventController {
 public:
  using CycleCardType = DataModule::CycleCardType;

  // The event's screen is shown.
  void TrackWeeklyCardsEntry(CycleCardType cardType) const;
  void TrackWeeklyCardsPurchase(CycleCardType cardType, std::string_view iapId) const;
  void TrackWeeklyCardsFirstTaskCompleted() const;
  // A week ends.
  void TrackWeeklyCardsTaskCompletionSummary(int completedTasksCount, int totalProgressPoints,
                                             bool hasPurchasedWeeklyCard, CycleCardType cardType) const;
};

}  // namespace SDKModule
