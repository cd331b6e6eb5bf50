/*
 * Turns moments of the weekly card event into custom events for BFSDKManager. The public methods
 * pack their arguments into a JSON object, with the card type spelled by one helper and the
 * sending done by another. Nothing is kept between calls, so no order among them is required here.
 */
#include "game/meta/reports/WeeklyCardTrackCustomEventController.h"

#include "engine/base/Text.h"
#include "game/core/constants/Events.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/publisher/BFSDKManager.h"

namespace SDKModule {

using Values = engine::JsonValue::Object;
using StrConstants::Events;

// A value without an enum name is sent as its number, so an unnamed 7 becomes "7" instead of empty
// text.
static std::string NameOf(DataModule::CycleCardType card) {
  const std::string_view name = engine::EnumName(card);
  return name.empty() ? std::to_string(static_cast<int>(card)) : engine::Lower(name);
}

static void Send(std::string_view name, engine::JsonValue values) {
  // The lambda borrows the name and moves the values out, so it has to run before Send returns,
  // and no more than once.
  TryReport([&] { BFSDKManager::Instance().TrackCustomEvent(std::string(name), std::move(values)); });
}

void WeeklyCardTrackCustomEventController::TrackWeeklyCardsEntry(CycleCardType cardType) const {
  Send(Events::WeeklyCardsEntry, Values{{"card_type", NameOf(cardType)}});
}
void WeeklyCardTrackCustomEventController::TrackWeeklyCardsPurchase(CycleCardType cardType,
                                                                    std::string_view iapId) const {
  // The card goes under "unit_name" here, but under "card_type" in the entry and summary events.
  Send(Events::WeeklyCardsPurchase, Values{{"unit_name", NameOf(cardType)}, {"iap_id", iapId}});
}
void WeeklyCardTrackCustomEventController::TrackWeeklyCardsFirstTaskCompleted() const {
  Send(Events::WeeklyCardsFirstTaskCompleted, nullptr);
}
void WeeklyCardTrackCustomEventController::TrackWeeklyCardsTaskCompletionSummary(int completedTasksCount,
                                                                                 int totalProgressPoints,
                                                                                 bool hasPurchasedWeeklyCard,
                                                                                 CycleCardType cardType) const {
  Send(Events::WeeklyCardsTaskCompletionSummary, Values{{"tasks_completed", completedTasksCount},
                                                        {"progress_points", totalProgressPoints},
                                                        {"has_purchased_weeklycard", hasPurchasedWeeklyCard},
                                                        {"card_type", NameOf(cardType)}});
}

}  // namespace SDKModule
