/*
 * Gives the player a first set of banners and emotes, keeps them in the customization record and
 * puts banner pictures on images. Init handles banners before emotes. A banner record that exists
 * is kept and merely checked for the season pass banner, in a task that can outlast Init because
 * it waits for SeasonManager. Changes are made in the record itself and then saved as a whole. The
 * picture loaders start a load and return without waiting for it.
 */
#include "game/meta/progression/SkinManager.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/task/Waits.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalBannerInfo.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/framework/AssetLoads.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalBannerInfo;
using DataModule::PlayerCustomizationData;

// Needs the player's data loaded; nothing here tests for it.
static PlayerCustomizationData& Looks() {
  return *DataManager::newUserData->playerCustomizationData;
}

static void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerCustomizationData>();
}

engine::Task<> SkinManager::Init() {
  InitPlayerSkinData();
  InitPlayerExpressionData();
  co_return;
}

void SkinManager::InitPlayerSkinData() {
  if (Looks().playerSkinData) return FixSeasonPassLevel10BannerAsync().Forget();
  auto skin = std::make_shared<DataModule::PlayerSkinData>();
  for (const GlobalBannerInfo& banner : DataManager::GlobalInfo->GlobalBannerInfos) {
    const std::string& type = banner.BannerType;
    // If the table has several "player" banners, all are owned and the last one is worn.
    if (type == "player") skin->UseBanner = banner.id;
    if (type == "player" || type == "enemy" || type == "default") skin->HaveBanner.push_back(banner.id);
  }
  Looks().playerSkinData = std::move(skin);
  Save();
}

engine::Task<> SkinManager::FixSeasonPassLevel10BannerAsync() {
  constexpr int kLevel = 10;
  // The banner's id comes from SeasonManager, which may not be ready this early in the start.
  co_await engine::Until([] {
    const SeasonManager* seasons = SeasonManager::Existing();
    return seasons && seasons->hadInit;
  });
  const auto pass = DataManager::newUserData->playerShopData->fundData.Get(DataModule::FundType::SeasonPass);
  const auto free = pass ? pass->GetFundItem(DataModule::FundItem::kFree) : nullptr;
  // Reaching level 10 is not enough: the level must be among those claimed on the free track.
  if (!free || pass->currentLevel < kLevel || !std::ranges::count(free->hadClaimLevel, kLevel)) co_return;
  const std::string banner = SeasonManager::GetSeasonBannerId();
  auto& owned = Looks().playerSkinData->HaveBanner;
  // This runs at each start with an existing record, so the test keeps the banner from being added
  // again.
  if (banner.empty() || std::ranges::count(owned, banner)) co_return;
  owned.push_back(banner);
  Save();
}

void SkinManager::InitPlayerExpressionData() {
  auto& emotes = Looks().playerExpressionData;
  if (!emotes) emotes = std::make_shared<DataModule::PlayerExpressionData>();
  const auto& rows = DataManager::GlobalInfo->GlobalExpressionInfos;
  // Defaults are given only to an empty collection, so later starts leave the player's choice
  // alone. An empty table changes nothing.
  if (emotes->HaveExpression.empty() && rows.begin() != rows.end()) {
    for (const auto& row : rows) {
      if (row.DefaultExpression) emotes->HaveExpression.push_back(row.id);
    }
    emotes->UseExpression = emotes->HaveExpression;
  }
  Save();
}

void SkinManager::GMGetExpression() {
  const auto& emotes = Looks().playerExpressionData;
  if (!emotes) return;
  for (const auto& row : DataManager::GlobalInfo->GlobalExpressionInfos) {
    if (!std::ranges::count(emotes->HaveExpression, row.id)) emotes->HaveExpression.push_back(row.id);
  }
  Save();
}

void SkinManager::LoadBanner(engine::Image* image) const {
  const auto& skin = Looks().playerSkinData;
  // An unknown banner id, or no record yet, leaves the image as it was.
  const auto* row = skin ? DataManager::GlobalInfo->GlobalBannerInfos.Find(skin->UseBanner) : nullptr;
  if (row) UIFramework::ShowPicture(image, row->BannerPath()).Forget();
}

void SkinManager::LoadEnemyBanner(engine::Image* image) const {
  std::vector<const GlobalBannerInfo*> banners;
  for (const GlobalBannerInfo& banner : DataManager::GlobalInfo->GlobalBannerInfos) {
    if (banner.BannerType != "player") banners.push_back(&banner);
  }
  if (banners.empty()) return;
  // Open arenas widen the choice in table order. With 8 banners and 3 arenas the roll is 0 to 3,
  // so four can appear; with 20 arenas it stops at 7, the last index.
  const int last = std::min(ArenaManager::Instance().GetUnLockArenaCount(), static_cast<int>(banners.size()) - 1);
  const auto chosen = static_cast<std::size_t>(engine::Dice::Seen().RangeInclusive(0, last));
  UIFramework::ShowPicture(image, banners[chosen]->BannerPath()).Forget();
}

}  // namespace GameModule
