/*
 * Turns the filter words of talent data into values and tests a blow or a friend against them.
 * TargetFilterOf strips and lowers the word and compares it with the lowered enum names, so
 * "target_race-Orcs" becomes TargetRaceOrcs. An empty word gives None, which lets everything
 * through, while an unknown one gives Nobody, which lets nothing through. Matches asks some
 * filters of the owner and the others of the target.
 */
#include "game/battle/talents/TargetFilter.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/battle/effects/EntityBase.h"

namespace GameModule {

using DataModule::CardFettersType;

TargetFilter TargetFilterOf(std::string_view word) {
  std::string wanted = engine::Lower(word);
  std::erase_if(wanted, [](char c) { return c == '_' || c == '-' || engine::IsBlank({&c, 1}); });
  if (wanted.empty()) return TargetFilter::None;
  for (const auto& [name, value] : engine::EnumNames::Of<TargetFilter>().All()) {
    if (engine::Lower(name) == wanted) return static_cast<TargetFilter>(value);
  }
  return TargetFilter::Nobody;
}

bool Matches(TargetFilter filter, const EntityBase& owner, EntityBase* target) {
  const auto isOf = [&](CardFettersType faction) { return target && target->fetterType == faction; };
  switch (filter) {
    case TargetFilter::None:
      return true;
    case TargetFilter::SourceGround:
      return owner.IsLandRole();
    case TargetFilter::SourceRemote:
      return owner.atkWayType == DataModule::AtkWayType::Remote;
    case TargetFilter::TargetFlying:
      // Flying means a unit that isn't a land one; buildings fail at AsRole. Without a target the
      // target filters are false.
      return target && target->AsRole() && !target->IsLandRole();
    case TargetFilter::TargetBuilding:
      return target && target->IsBuilding();
    case TargetFilter::TargetRaceTerran:
      return isOf(CardFettersType::Terran);
    case TargetFilter::TargetRaceOrcs:
      return isOf(CardFettersType::Orcs);
    case TargetFilter::TargetRaceUndead:
    // Both words test only the faction; which side the target is on isn't checked here.
    case TargetFilter::AllyRaceUndead:
      return isOf(CardFettersType::Undead);
    case TargetFilter::TargetRaceMachine:
      return isOf(CardFettersType::Machine);
    default:
      return false;
  }
}

}  // namespace GameModule
