// How the parameters of a talent's row become the members of its effect's arguments.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/battle/effects/Stats.h"
#include "game/battle/talents/TargetFilter.h"

namespace GameModule {

// The texts of a JSON object's members, by their names.
using EffectParameters = engine::OrderedMap<std::string, std::string>;

// What is missing, empty or of another kind leaves the value as it is.
void ReadParameter(const EffectParameters& parameters, std::string_view name, float& value);
void ReadParameter(const EffectParameters& parameters, std::string_view name, int& value);
void ReadParameter(const EffectParameters& parameters, std::string_view name, bool& value);
void ReadParameter(const EffectParameters& parameters, std::string_view name, std::string& value);
void ReadParameter(const EffectParameters& parameters, std::string_view name, Stat& value);
// The objects of a list; none if it is broken.
std::vector<EffectParameters> ReadList(const EffectParameters& parameters, std::string_view name);

}  // namespace GameModule
