/*
 * Converts between the id of a talent at some level and the id of its first level. BaseOf searches
 * the card table for the range that holds an id; LevelOf and AtLevel are plain arithmetic on the
 * two numbers.
 */
#include "game/meta/cards/LegacyTalentIds.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalCardTalent2Info.h"

namespace GameModule::LegacyTalentIds {

using ToolModule::StringTool::ToInt;

namespace {

constexpr int kLevels = 3;

}  // namespace

std::string BaseOf(std::string_view talentId) {
  const int id = ToInt(talentId);
  for (const DataModule::GlobalCardTalent2Info& card :
       DataModule::DataManager::GlobalInfo->globalCardTalent2BaseInfos) {
    for (const std::string& talents : {card.cardHaveTalent, card.cardEpicTalent, card.cardGoldTalent}) {
      for (const std::string_view talent : engine::Split(talents, ';')) {
        const int base = ToInt(talent);
        // A base of 101 covers 101 to 103; 104 belongs to another talent. The copy is needed
        // because the view points into strings that end with the loop.
        if (base > 0 && base <= id && id < base + kLevels) return std::string(talent);
      }
    }
  }
  return {};
}

int LevelOf(std::string_view talentId, std::string_view baseTalentId) {
  const int id = ToInt(talentId), base = ToInt(baseTalentId);
  // With base 101, id 103 gives 3, and 110 is held at 3 too.
  return id > 0 && base > 0 ? std::clamp(id - base + 1, 1, kLevels) : 0;
}

std::string AtLevel(std::string_view baseTalentId, int level) {
  // Level 1 gives the base itself, and 5 counts as 3. Only the upper end is bounded, so the level
  // must be at least 1.
  return std::to_string(ToInt(baseTalentId) + std::min(level, kLevels) - 1);
}

}  // namespace GameModule::LegacyTalentIds
