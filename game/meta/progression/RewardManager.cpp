/*
 * Finds the table row behind an asset id and hands rewards to the player. RewardUser passes each
 * entry to the function that RewardAppliers holds for its row's class, saves once after the last
 * and returns the list to show, which RewardUserAndShowPanel puts on a panel. Init has to run
 * before the panel's close event can hide it. Random cards take a detour in the lookup that
 * depends on what the player owns.
 */
#include "game/meta/progression/RewardManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBannerInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

engine::Task<> RewardManager::Init() {
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::OnRewardPanelCloseBtnClick, this,
                                                       &RewardManager::HideAllRewardPanels);
  co_return;
}

RewardConfig RewardManager::RewardUser(const RewardConfig& config) {
  // The copy shares its entries with config but has a list of its own. Appliers may change that
  // list while the loop walks config's, whose iterators stay valid.
  RewardConfig shown = config;
  for (const RewardConfig::Entry& entry : config.RewardAssetList) {
    // An entry without a row gives nothing, yet it stays in the list to show.
    if (!entry->Info) {
      engine::Log::Error("ApplyRewardDispatcher.ApplyReward => info 为空, num=" + entry->Num);
      continue;
    }
    if (const auto* apply = RewardAppliers::Find(entry->Info->RewardClass())) {
      // Whoever fails to hear of one thing doesn't cost the player the others.
      ToolModule::Attempt("a reward", [&] { (*apply)(*entry, config, shown.RewardAssetList); });
    }
  }
  SDKModule::CloudSaveManager::Instance().SaveAtOnce();
  return shown;
}

void RewardManager::RewardUserAndShowPanel(const RewardConfig& config) {
  const RewardConfig shown = RewardUser(config);
  const auto& entries = shown.RewardAssetList;
  // Judged by what is shown, since an applier may have changed the list. The reward has been given
  // by now, so returning here skips only the panel.
  if (entries.size() == 1 && entries[0]->Info && entries[0]->Info->Id().starts_with('4')) return;
  UIFramework::UIManager::Instance().ShowPanel(GetRewardPanelPath(), {shown}).Forget();
}

std::string RewardManager::GetRewardPanelPath() {
  using StrConstants::PanelPaths;
  return StrConstants::PathInArt(PanelPaths::RewardPanel, PanelPaths::NewRewardPanel);
}

void RewardManager::HideAllRewardPanels() {
  UIFramework::UIManager::HideIfShowing(GetRewardPanelPath());
}

bool RewardManager::IsAnyRewardPanelShowing() {
  return UIFramework::UIManager::IsShowing(GetRewardPanelPath());
}

// --- Rows

namespace {

using DataModule::DataManager;
using DataModule::GlobalRandomHeroCardInfo;

bool HasUnownedCardsForRandom(const GlobalRandomHeroCardInfo& row) {
  const auto excluded = WeeklyCardActivityManager::Instance().GetExcludedCardIdsForExternalRandomPools();
  const auto rarities = ToolModule::StringTool::ToDictionary<std::string, int>(row.randomProbability);
  // Only the rarities count here, not the numbers beside them. One card is drawn as a trial for
  // each, until a draw brings something; the card itself is dropped.
  return std::ranges::any_of(rarities, [&](const auto& rarity) {
    return !HeroCardManager::Instance().GetRandomCardByRareLevel(rarity.first, 1, false, excluded).empty();
  });
}

const GlobalRandomHeroCardInfo* TryFindRandomCardInfo(std::string_view id) {
  const auto& rows = DataManager::GlobalInfo->randomHeroCardInfos;
  const auto* row = rows.Find(id);
  // The row stays as it is if it draws from owned cards already, or if there is no player data to
  // judge by.
  if (!row || row->randomFromOwnedCards || !DataManager::newUserData || HasUnownedCardsForRandom(*row)) return row;
  // The twin has exactly the same chances but draws from owned cards. The row returned may
  // therefore carry another id than the one asked for.
  const auto twin = std::ranges::find_if(rows, [row](const GlobalRandomHeroCardInfo& other) {
    return other.randomFromOwnedCards && other.randomProbability == row->randomProbability;
  });
  return twin == rows.end() ? nullptr : twin;
}

}  // namespace

const DataModule::IGlobalAssetsInfo* RewardManager::TryFindAssetsInfo(std::string_view id) {
  const auto& tables = DataManager::GlobalInfo;
  // Reading id[0] needs at least one character. An entry built while the tables are absent keeps
  // no row, as it looks only once, and RewardUser will skip it.
  if (id.empty() || !tables) return nullptr;
  switch (id[0]) {
    case '1':
      return tables->heroCardInfos.Find(id);
    case '2':
      return tables->baseAssetInfos.Find(id);
    case '3':
      return tables->propInfoList.Find(id);
    case '4':
      return tables->boxInfos.Find(id);
    case '5':
      return TryFindRandomCardInfo(id);
    case '6':
      return tables->GlobalBannerInfos.Find(id);
    case '7':
      return tables->GlobalExpressionInfos.Find(id);
    default:
      return nullptr;
  }
}

}  // namespace GameModule
