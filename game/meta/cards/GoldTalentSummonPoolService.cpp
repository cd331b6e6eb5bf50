/*
 * Filters a pool's rows by weight and by the rarity that the talent level allows, draws one at
 * random, and follows its card through building to unit in the global tables. Rarity and fetter
 * type may be set on the pool row itself. Nothing is kept here between calls.
 */
#include "game/meta/cards/GoldTalentSummonPoolService.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/WeightRandomTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/data/tables/GlobalSummonPoolInfo.h"

namespace GameModule {

using DataModule::AtkWayType;
using DataModule::CardFettersType;
using DataModule::GlobalSummonPoolInfo;
using DataModule::RareLevel;
using ToolModule::StringTool::ToEnum;
using Pick = GoldTalentSummonPoolService::SummonPoolPickResult;

namespace {

// A row's own cell goes before the card's.
template <class E>
E OwnOr(const std::string& own, const std::string& cards) {
  // A cell that is blank or itself reads Null leaves the choice to the card.
  const E value = engine::IsBlank(own) ? E::Null : ToEnum<E>(own);
  return value == E::Null ? ToEnum<E>(cards) : value;
}

RareLevel ResolveRowRareLevel(const GlobalSummonPoolInfo& row) {
  const auto* card = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(row.cardId);
  return OwnOr<RareLevel>(row.rareLevel, card ? card->rareLevel : std::string());
}

RareLevel ResolveAllowedMaxRareLevel(std::string_view poolId, int talentLevel) {
  if (poolId != GoldTalentSummonPoolService::QueenSummonPoolId) return RareLevel::SSSR;
  // Level 0, the default of TryPick, counts like the first. The filter compares with >, so it
  // relies on the enumerators rising with rarity.
  return talentLevel < 2 ? RareLevel::R : talentLevel == 2 ? RareLevel::SR : RareLevel::SSR;
}

std::optional<Pick> TryBuildResult(std::string_view poolId, const GlobalSummonPoolInfo& row) {
  const DataModule::GlobalInfo& tables = *DataModule::DataManager::GlobalInfo;
  const auto* card = tables.heroCardInfos.Find(row.cardId);
  const auto* building = card ? tables.architectureInfos.Find(card->architecturdID) : nullptr;
  const auto* unit = building ? tables.roleInfos.Find(building->roleID) : nullptr;
  if (!unit) {
    // One call covers three failures: the pattern takes only the arguments it needs, and empty
    // strings fill in for rows that weren't reached, so no null pointer is read.
    engine::Log::Warning(engine::Format(
        !card       ? "[GoldTalentSummonPoolService] heroCardInfo missing. cardId={0}."
        : !building ? "[GoldTalentSummonPoolService] architectureInfo missing. cardId={0}, architectureId={1}."
                    : "[GoldTalentSummonPoolService] roleInfo missing. cardId={0}, roleId={2}.",
        row.cardId, card ? card->architecturdID : std::string(), building ? building->roleID : std::string()));
    return std::nullopt;
  }
  return Pick{std::string(poolId),
              card->id,
              unit->id,
              ResolveRowRareLevel(row),
              OwnOr<CardFettersType>(row.fetterType, card->cardFetters),
              ToEnum<AtkWayType>(card->atkType)};
}

}  // namespace

std::optional<Pick> GoldTalentSummonPoolService::TryPick(std::string_view poolId, int talentLevel) {
  poolId = engine::Trim(poolId);
  const RareLevel most = ResolveAllowedMaxRareLevel(poolId, talentLevel);
  std::vector<const GlobalSummonPoolInfo*> rows;
  std::vector<int> weights;
  for (const auto* row : DataModule::DataManager::GlobalInfo->globalSummonPoolInfoGroupDic.Find(poolId)) {
    // Both lists grow together, so an index drawn from the weights fits the rows: weights 5, 0 and
    // 3 leave 5 and 3, and index 1 is then the pool's third row.
    if (row->weight <= 0 || ResolveRowRareLevel(*row) > most) continue;
    rows.push_back(row);
    weights.push_back(row->weight);
  }
  if (rows.empty()) return std::nullopt;
  const int drawn = ToolModule::WeightRandomTool::GetRandomIndexByWeight(weights);
  return TryBuildResult(poolId, *rows[static_cast<std::size_t>(drawn)]);
}

std::vector<Pick> GoldTalentSummonPoolService::TryPickMultiple(std::string_view poolId, int talentLevel, int count) {
  std::vector<Pick> picks;
  for (int i = 0; i < count; ++i) {
    auto pick = TryPick(poolId, talentLevel);
    // One failed draw throws away the earlier picks. The draws are independent, so a card can come
    // more than once. A count of 0 or less gives an empty list too, just like a failure.
    if (!pick) return {};
    picks.push_back(*std::move(pick));
  }
  return picks;
}

}  // namespace GameModule
