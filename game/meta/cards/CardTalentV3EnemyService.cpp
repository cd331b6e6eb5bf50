/*
 * Decides which talents the cards of an opponent bring into battle. One rule is looked up for the
 * whole deck, from the trophy row or the difficulty level; a card then gets the first few of its
 * entries, as many as its level and that rule allow, copied into a profile. Nothing is kept here,
 * and one of the rules rolls dice, so a second call with the same arguments can give another
 * result.
 */
#include "game/meta/cards/CardTalentV3EnemyService.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/DifficultyByTrophyInfos.h"
#include "game/data/tables/EnemyDifficultLevelInfos.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using DataModule::DataManager;
using Entries = CardTalentV3ConfigService::Entries;
using Profile = DataModule::TalentV3EnemyCardProfileData;

namespace {

// How much a card knows of what its level allows. The tables say it by number; any other number means all.
enum class Knows { Some = 0, All = 1, Nothing = 2 };

// A missing row or a blank weight passes the question on: first the trophy row, which counts in
// the B group of the test alone, then the difficulty level, and at last All.
Knows ResolveRule(int difficultLevel, std::string_view trophyRow) {
  using ToolModule::StringTool::ToInt;
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  if (SDKModule::ABTestManager::Instance().ArenaBalanceV1IsBTest() && !engine::IsBlank(trophyRow)) {
    const auto* row = tables.difficultyByTrophyInfosDic.Find(ToInt(trophyRow));
    // The cast keeps a number outside 0 to 2 as it is. CountUnlocked compares with Some and
    // Nothing alone, so a 7 works like All.
    if (row && !engine::IsBlank(row->enemyTalent3LevelWeight)) return Knows(ToInt(row->enemyTalent3LevelWeight));
  }
  const auto* row = tables.enemyDifficultLevelInfoDic.Find(difficultLevel);
  return row && !engine::IsBlank(row->enemyTalent3LevelWeight) ? Knows(ToInt(row->enemyTalent3LevelWeight))
                                                               : Knows::All;
}

// How many of the entries, from the first one on.
int CountUnlocked(const Entries& entries, int cardLevel, Knows rule, bool isLegendary) {
  // Counts up to the first entry above the card's level, so the entries must be sorted by level.
  // With unlock levels 1, 3, 5 and 8, a card of level 5 gets 3, and Some then rolls from 0 to 3.
  const auto beyond =
      std::ranges::find_if(entries, [&](const auto* entry) { return entry->unlockCardLevel > cardLevel; });
  int count = static_cast<int>(beyond - entries.begin());
  if (rule == Knows::Some) count = engine::Dice::Shared().RangeInclusive(0, count);
  if (rule == Knows::Nothing) count = 0;
  // A hero without its skill would be none.
  return std::max<int>(count, isLegendary);
}

// The count may not exceed the number of entries. The minimum of 1 for a legendary card respects
// that because the caller skips cards without entries.
Profile Build(const std::string& cardId, const Entries& entries, int count) {
  Profile profile;
  profile.cardId = cardId;
  profile.schemaVersion = CardTalentV3ProgressService::CurrentSchemaVersion;
  std::vector<std::string>& talents = profile.unlockedTalentIdsCache;
  for (int i = 0; i < count; ++i) {
    const auto& entry = *entries[static_cast<std::size_t>(i)];
    profile.unlockedEntryIds.push_back(entry.entryId);
    // Several entries may teach the same talent: three entries for talents a, b, a give three
    // entry ids but the talents a, b.
    if (std::ranges::find(talents, entry.talentId) == talents.end()) talents.push_back(entry.talentId);
  }
  return profile;
}

}  // namespace

CardTalentV3EnemyService::Profiles CardTalentV3EnemyService::BuildEnemyTalentProfile(
    const std::vector<std::string>& battleCardIDList, const engine::OrderedMap<std::string, int>& cardLevelDic,
    int difficultLevel, std::string_view gameType, std::string_view difficultyByTrophyConfigId) const {
  Profiles profiles;
  // Has to come before Config(), which throws when the newer system has not been started.
  if (!TalentSystemRouter::Decided().IsBattleOverhaulV1()) return profiles;
  const Knows rule = ResolveRule(difficultLevel, difficultyByTrophyConfigId);
  for (const std::string& id : battleCardIDList) {
    if (id == BattleDeck::GoldMineId || engine::IsBlank(id)) continue;
    const int* level = cardLevelDic.Find(id);
    const Entries& entries = CardTalentV3Manager::Config().GetCardUnlockEntries(id);
    // Such a card is left out of the result, so whoever looks it up finds no profile rather than
    // an empty one.
    if (!level || entries.empty()) {
      engine::Log::Warning(engine::Format(level ? "[CardTalentV3EnemyService] 缺少敌方 V3 解锁条目配置：cardId={0}。"
                                                : "[CardTalentV3EnemyService] 缺少敌方卡牌等级：cardId={0}。",
                                          id));
      continue;
    }
    const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(id);
    const bool isLegendary = card && card->rareLevel == "SSSR";
    const Profile& profile = profiles.Set(id, Build(id, entries, CountUnlocked(entries, *level, rule, isLegendary)));
    engine::Log::Info(engine::Format(
        "[CardTalentV3EnemyService] 构建敌方天赋快照：cardId={0}，gameType={1}，difficultLevel={2}，cardLevel={3}，"
        "unlockedEntryCount={4}，unlockedTalentCount={5}，unlockedTalentIds={6}",
        id, gameType, difficultLevel, *level, profile.unlockedEntryIds.size(), profile.unlockedTalentIdsCache.size(),
        engine::Join(profile.unlockedTalentIdsCache, ",")));
  }
  return profiles;
}

}  // namespace GameModule
