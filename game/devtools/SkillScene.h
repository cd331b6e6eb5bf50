#pragma once

#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace GameModule::SkillScene {

// The card that trains a unit, by the id of its row; empty for who has none.
std::string CardOf(std::string_view unitId);
// The player's card knows the skill of the older talents, and nothing else.
void LearnSkill(const std::string& cardId);

// The unit of the player's side, among friends that are hurt and before enemies that hold out.
engine::Result<> Begin(std::string_view unitId);

}  // namespace GameModule::SkillScene
