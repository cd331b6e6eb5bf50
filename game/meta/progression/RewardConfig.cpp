/*
 * Turns reward texts into lists of entries, merges further rewards into such a list and tells how
 * much of one id it holds. An asset's row is looked up once, when its entry is built, and merging
 * relies on that row afterwards. Counts stay text and become numbers only while they are added or
 * asked for. A merge puts a changed copy in the old entry's place, so whoever holds the old one
 * sees no change.
 */
#include "game/meta/progression/RewardConfig.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardManager.h"

namespace GameModule {

RewardConfigSingle::RewardConfigSingle(std::string_view id, std::vector<std::string> args)
    : Info(RewardManager::TryFindAssetsInfo(id)), Num(args.empty() ? "" : std::move(args.front())) {
  if (!args.empty()) MoreArgs.assign(std::make_move_iterator(args.begin() + 1), std::make_move_iterator(args.end()));
}

bool RewardConfigSingle::TryAddNum(std::string_view more) {
  if (!MoreArgs.empty()) return false;
  // Whole numbers are tried first, because a float would round a long count. "100" and "50" give
  // "150" here; floats take over only when one of the two isn't whole.
  const auto whole = engine::BigInt::Parse(Num), moreWhole = engine::BigInt::Parse(more);
  if (whole && moreWhole) {
    Num = (*whole + *moreWhole).ToString();
    return true;
  }
  const auto number = engine::ParseFloat(Num), moreNumber = engine::ParseFloat(more);
  if (!number || !moreNumber) return false;
  Num = engine::NumberText(*number + *moreNumber);
  return true;
}

RewardConfig::RewardConfig(std::string_view text, CurrencyTransactionSceneType sceneType)
    : currencyTransactionSceneType(sceneType) {
  for (const std::string_view entry : engine::Split(text, ';')) {
    if (engine::IsBlank(entry)) continue;
    const auto parts = engine::Split(entry, ':');
    // Both "20005" and "20005:" end here, and no half-read config comes to be. Blank entries are
    // passed over above, so a closing ';' does no harm.
    if (parts.size() < 2 || parts[1].empty())
      throw engine::ArgumentError("the reward " + std::string(entry) + " has no count");
    std::vector<std::string> args;
    for (const std::string_view arg : engine::Split(parts[1], ',')) args.emplace_back(arg);
    RewardAssetList.push_back(std::make_shared<RewardConfigSingle>(parts[0], std::move(args)));
  }
}

// Somebody may be showing the old entry, so a new one takes its place.
static bool AddTo(RewardConfig::Entry& entry, std::string_view count) {
  const auto sum = std::make_shared<RewardConfigSingle>(*entry);
  if (!sum->TryAddNum(count)) return false;
  entry = sum;
  return true;
}

void RewardConfig::AddReward(Entry entry) {
  const auto same = std::ranges::find(RewardAssetList, entry->Info, [](const Entry& each) { return each->Info; });
  // The end is ruled out before *same is read, and entry is moved only after AddTo has used its
  // Num.
  if (same == RewardAssetList.end() || !AddTo(*same, entry->Num)) RewardAssetList.push_back(std::move(entry));
}

static auto FindEntry(auto& entries, std::string_view id) {
  return std::ranges::find_if(entries,
                              [&](const RewardConfig::Entry& entry) { return entry->Info && entry->Info->Id() == id; });
}

void RewardConfig::AddResources(std::string_view id, std::string_view count) {
  const auto same = FindEntry(RewardAssetList, id);
  if (same != RewardAssetList.end() && AddTo(*same, count)) return;
  RewardAssetList.push_back(std::make_shared<RewardConfigSingle>(id, std::vector{std::string(count)}));
}

void RewardConfig::AddAssetDataList(const std::vector<Entry>& entries) {
  if (RewardAssetList.empty()) {
    RewardAssetList = entries;
    return;
  }
  // Equal entries among the new ones merge too: A:1 and A:1 added to a list that holds only B give
  // B and A:2.
  for (const Entry& entry : entries) AddReward(entry);
}

int RewardConfig::GetRewardAssetNum(std::string_view id) const {
  const auto entry = FindEntry(RewardAssetList, id);
  return entry == RewardAssetList.end() ? 0 : ToolModule::StringTool::ToBigInter((*entry)->Num).ToInt();
}

}  // namespace GameModule
