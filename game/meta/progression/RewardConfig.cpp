#include "game/meta/progression/RewardConfig.h"

#include "engine/base/Errors.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardManager.h"

namespace GameModule {

RewardConfigSingle::RewardConfigSingle(std::string_view id, std::vector<std::string> args)
    : Info(RewardManager::TryFindAssetsInfo(id)), Num(args.empty() ? "" : std::move(args.front())) {
  if (!args.empty()) MoreArgs.assign(std::make_move_iterator(args.begin() + 1), std::make_move_iterator(args.end()));
}

RewardConfig::RewardConfig(std::string_view text, CurrencyTransactionSceneType sceneType)
    : currencyTransactionSceneType(sceneType) {
  for (const std::string_view entry : engine::Split(text, ';')) {
    if (engine::IsBlank(entry)) continue;
    const auto parts = engine::Split(entry, ':');
    if (parts.size() < 2 || parts[1].empty())
      throw engine::ArgumentError("the reward " + std::string(entry) + " has no count");
    std::vector<std::string> args;
    for (const std::string_view arg : engine::Split(parts[1], ',')) args.emplace_back(arg);
    RewardAssetList.push_back(std::make_shared<RewardConfigSingle>(parts[0], std::move(args)));
  }
}

void RewardConfig::AddResources(std::string_view id, int count) {
  for (Entry& entry : RewardAssetList) {
    if (!entry->Info || entry->Info->Id() != id) continue;
    const auto present = engine::ParseInt(entry->Num);
    if (!present || !entry->MoreArgs.empty()) break;
    entry = std::make_shared<RewardConfigSingle>(entry->Info, std::to_string(*present + count));
    return;
  }
  RewardAssetList.push_back(std::make_shared<RewardConfigSingle>(id, std::vector{std::to_string(count)}));
}

}  // namespace GameModule
