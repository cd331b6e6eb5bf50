#pragma once

#include <string_view>

#include "engine/base/EnumNames.h"

namespace GameModule {

class EntityBase;

// Against whom, or for whom, a talent works. Nobody stands for words that no filter has.
NAMED_ENUM(TargetFilter, None, SourceGround, SourceRemote, TargetFlying, TargetBuilding, TargetRaceTerran,
           TargetRaceOrcs, TargetRaceUndead, TargetRaceMachine, AllyRaceUndead, Nobody);

// Case, blanks, hyphens and underscores don't count.
TargetFilter TargetFilterOf(std::string_view word);
// The owner of the talent, and the other side of its blow or one of its friends.
bool Matches(TargetFilter filter, const EntityBase& owner, EntityBase* target);

}  // namespace GameModule
