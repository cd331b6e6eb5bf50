/*
 * Turns the trigger text of a talent into an event type, or throws with the row's id and the text.
 */
#include "game/data/tables/GlobalCardTalentInfo.h"

#include <stdexcept>

namespace DataModule {

GameEventType GlobalCardTalentInfo::GetTriggerType() const {
  if (const auto type = engine::ParseEnum<GameEventType>(triggerTiming)) return *type;
  throw std::invalid_argument("Talent " + id + " has no such trigger: '" + triggerTiming + "'");
}

}  // namespace DataModule
