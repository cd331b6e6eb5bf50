#pragma once

#include <string>
#include <string_view>

// How the older talent system counts: the three levels of a talent have ids that follow each other.
namespace GameModule::LegacyTalentIds {

// The id of the first level, as the card talents write it; empty for a talent that no card has.
std::string BaseOf(std::string_view talentId);
// From 1 to 3; 0 when either is no id.
int LevelOf(std::string_view talentId, std::string_view baseTalentId);
std::string AtLevel(std::string_view baseTalentId, int level);

}  // namespace GameModule::LegacyTalentIds
