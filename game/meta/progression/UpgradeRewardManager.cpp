/*
 * Pays out the gifts tied to player levels and keeps a claimed flag for them in the player's core
 * record. Init adds flags for the rows of the table, then has the red dot checked again when
 * experience changes. Both ways of claiming run through Claim, which sets the flag, saves, hands
 * out the gift and checks the dot. The flags are shared state: the dot, the level-up panel and the
 * choice of the shown gift read them too, so the records have to be loaded before Init.
 */
#include "game/meta/progression/UpgradeRewardManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;

// Leads into the live record, keyed by the level as text. Writing through it changes the flag at
// once, but Save has to follow to keep it.
static auto& Claimed() {
  return DataManager::newUserData->playerCoreData->UpgradeReward;
}

static void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

engine::Task<> UpgradeRewardManager::Init() {
  UserResourcesManager& resources = UserResourcesManager::Instance();
  for (const auto& row : DataManager::GlobalInfo->globaUpgradeRewards) {
    // At level 5 a missing entry for level 3 starts as claimed and one for level 7 as open. An id
    // that can't be parsed counts as level 0.
    Claimed().TryAdd(row.id, resources.ExpLevel() >= engine::ParseInt(row.id).value_or(0));
  }
  Save();
  resources.RegisterResourceChangeAction(StrConstants::ResourcesId::Exp, this, &UpgradeRewardManager::CheckRedDot);
  // Registering only brings later changes, so the state at the start needs a check of its own.
  CheckRedDot();
  co_return;
}

// At level 4, with 3 claimed and 4 and 5 open, level 4 makes this true; 5 doesn't count yet. A key
// that is no number is logged and passed over.
bool UpgradeRewardManager::IsUnclaimedRewards() const {
  const int reached = UserResourcesManager::Instance().ExpLevel();
  return std::ranges::any_of(Claimed(), [reached](const auto& entry) {
    const auto level = engine::ParsePlainInt(entry.first);
    if (!level) engine::Log::Warning("UpgradeReward Key 无法解析为数字: " + entry.first);
    return level && !entry.second && *level <= reached;
  });
}

// With rewards waiting the count is still 0 as long as the list itself can't be shown.
void UpgradeRewardManager::CheckRedDot() {
  const bool canClaim = UIFramework::UIManager::CanShow(UpgradeRewardsPreviewPanelPath());
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::UpgradeReward, canClaim && IsUnclaimedRewards());
}

bool UpgradeRewardManager::IsGetLevelReward(std::string_view level) const {
  if (const bool* claimed = Claimed().Find(level)) return *claimed;
  engine::Log::Error("当前等级" + std::string(level) + "超出");
  return false;
}

const DataModule::IGlobalAssetsInfo* UpgradeRewardManager::GiftOf(const DataModule::GlobaUpgradeReward& row) {
  // A claimed random card is shown by its own table row, without asking TryFindAssetsInfo again.
  // Other rewards are looked up there, claimed or not.
  const bool* claimed = Claimed().Find(row.id);
  const auto* card = DataManager::GlobalInfo->randomHeroCardInfos.Find(row.rewardId);
  return card && claimed && *claimed ? card : RewardManager::TryFindAssetsInfo(row.rewardId);
}

// The cast gives null for a null gift and for other kinds of assets, so neither is a copy.
static bool IsCopy(const DataModule::IGlobalAssetsInfo* gift) {
  const auto* card = dynamic_cast<const DataModule::GlobalRandomHeroCardInfo*>(gift);
  return card && card->randomFromOwnedCards;
}

std::string UpgradeRewardManager::GiftName(const DataModule::GlobaUpgradeReward& row) {
  const auto* gift = GiftOf(row);
  const bool isNewCard = row.type == "1" && !IsCopy(gift);
  return isNewCard ? "GetNewCardPanel_NewCard" : gift ? gift->Name() : std::string();
}

// It is marked first: whatever goes wrong while it is given, it is given once.
bool UpgradeRewardManager::Claim(std::string_view level) {
  const auto* row = DataManager::GlobalInfo->globaUpgradeRewards.Find(level);
  bool* claimed = Claimed().Find(level);
  // The flag is touched only if both the row and the entry exist. The exchange returns the old
  // flag: false the first time, so the gift is given, and true the second time, so nothing is.
  const bool isNew = row && claimed && !std::exchange(*claimed, true);
  if (isNew) {
    Save();
    const RewardConfig gift(row->rewardConfig, CurrencyTransactionSceneType::upgradeReward);
    // New cards and chests show themselves.
    if (std::ranges::any_of(gift.RewardAssetList, IsCopy, [](const auto& entry) { return entry->Info; })) {
      // One copy among the assets is enough to send the whole gift through the panel.
      RewardManager::Instance().RewardUserAndShowPanel(gift);
    } else {
      RewardManager::Instance().RewardUser(gift);
    }
  } else {
    engine::Log::Error(engine::Format("领取奖励失败：等级 {0} 不存在 UpgradeReward", level));
  }
  CheckRedDot();
  return isNew;
}

void UpgradeRewardManager::RewardsPreviewPanelGetLevelReward(const DataModule::GlobaUpgradeReward& row) {
  Claim(row.id);
}

void UpgradeRewardManager::PlayerLevelUpPanelGetReward(int level) {
  // The list is told to refresh only after a claim that really gave something.
  if (!Claim(std::to_string(level))) return;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::UpgradeRewardRefreshList);
}

std::string UpgradeRewardManager::UpgradeRewardsPreviewPanelPath() {
  return PathInArt(PanelPaths::UpgradeRewardsPreviewPanel, PanelPaths::NewUpgradeRewardsPreviewPanel);
}

void UpgradeRewardManager::ShowUpgradeRewardsPreviewPanel(bool isupgrad) {
  UIFramework::UIManager::Instance().ShowPanel(UpgradeRewardsPreviewPanelPath(), {isupgrad}).Forget();
}

engine::Task<> UpgradeRewardManager::ShowUpgradeRewardsPanel() {
  // Since the level was reached, the records of another device may have taken over.
  const bool* claimed = Claimed().Find(std::to_string(UserResourcesManager::Instance().ExpLevel()));
  // Neither a level without an entry nor a claimed one opens the panel.
  if (!claimed || *claimed) co_return;
  co_await UIFramework::UIManager::Instance().ShowPanel(
      PathInArt(PanelPaths::PlayerLevelUpPanel, PanelPaths::NewPlayerLevelUpPanel));
}

}  // namespace GameModule
