// The shop's page: its packs.
#include "engine/base/Log.h"
#include "engine/ui/Panels.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/BtnHumanPackItem.h"
#include "game/ui/shop/BtnWeeklyActivityThroughItem.h"
#include "game/ui/shop/ShopPanel.h"

namespace UIModule {

using DataModule::GlobalShopInfo;
using StrConstants::IApId;

// The two arts unlock artifacts by different rules: the old one asks the arena progress, the new
// one the feature unlocks.
static bool ArtifactsAreOpen() {
  if (!ShopPanel::IsNewArt()) {
    return GameModule::ArenaProgressManager::Instance().ArtifactsIsUnLock();
  }
  return GameModule::FeatureUnlockManager::Instance().IsUnlock(StrConstants::FeatureId::ArtifactsSummon, false);
}

// A null row hides the cell and skips Init. The cell is made active before Init runs on it.
static void Offer(BtnHumanPackItem* cell, const GlobalShopInfo* row) {
  cell->Object().SetActive(row);
  if (row) cell->Init(*row);
}

// Their order is that of the layout. Packs that come by themselves, and those for newcomers, have no place here.
void ShopPanel::CreatSales() {
  // These point into the shop table itself. One that stays null hides its cell, and of several
  // rows with the same name the last one wins.
  const GlobalShopInfo *artifacts = nullptr, *common = nullptr, *all = nullptr;
  Rows packs;
  for (const GlobalShopInfo& row : DataModule::DataManager::GlobalInfo->shopInfoList) {
    if (row.group != "Pack" || row.type == "Push" || row.priceValue == IApId::NewbiewPack ||
        row.name == "MultistageNewcomerPackagePanel_Title") {
      continue;
    }
    // The three named packs have cells of their own and so never join the general list. A locked
    // artifact pack is dropped, not moved to that list.
    if (row.name == "ArtifactPack") {
      if (ArtifactsAreOpen()) artifacts = &row;
    } else if (row.name == "CommonCardGiftPack") {
      common = &row;
    } else if (row.name == "AllFetterGiftPack") {
      all = &row;
    } else {
      packs.push_back(&row);
    }
  }
  Offer(BtnHumanPackItemArtifactCell(), artifacts);
  Offer(BtnHumanPackItemCommonCardCell(), common);
  Offer(BtnHumanPackItemAllFetterCell(), all);
  UIFramework::FillCells<BtnHumanPackItem>(ObjectPacks(), packs,
                                           [](BtnHumanPackItem& cell, const GlobalShopInfo* row) { cell.Init(*row); });
  const bool hero = GameModule::WeeklyCardActivityManager::Instance().ShouldShowEntryButton();
  ObjectWeeklyCell()->SetActive(hero);
  if (hero) BtnWeeklyActivityThroughItemWeeklyCell()->UpdateInfo({});
  CreatRuneStonePack();
}

void ShopPanel::CreatRuneStonePack() {
  const auto product = GameModule::CardTalent_2Manager::Instance().PlayerCanPushStonePack();
  ObjectRuneStoneCell()->SetActive(product.has_value());
  if (product) BtnHumanPackItemRuneStoneCell()->UpdateInfo({*product});
}

// --- The whole list passes once, when the player first opens the shop

void ShopPanel::PreparePlaySlideUpAnimation() {
  // This only sets a request. Once PlaySlideUpAnimation has begun, further calls change nothing.
  if (!_hasTriggeredPlaySlideUpAnimationOnce) _pendingPlaySlideUpAnimation = true;
}

engine::Task<> ShopPanel::PlaySlideUpAnimation() {
  constexpr float kUnitsASecond = 1500;
  // Set before the first wait, so that a request made during it is already refused. An intro that
  // is skipped or cut short counts as played too.
  _hasTriggeredPlaySlideUpAnimationOnce = true;
  co_await engine::NextFrame();
  // The sizes read below depend on the layout, so it is brought up to date first.
  engine::Panels::Layout();
  // An older tween would go on moving the list against the positions set below.
  KillSalesIntroAnimation();
  engine::ScrollRect* list = SalesList();
  // The height by which the content exceeds the viewport. It also sets the duration, so the speed
  // is the same for lists of any length: 4000 units of content in a viewport of 1000 leave 3000,
  // which pass in 2 seconds.
  const float spare = list->Content()->RectSize().y - list->Viewport()->RectSize().y;
  // Vertical position 1 is the top and 0 the bottom. The list is left at the top if there is
  // nothing to scroll, or if the panel was hidden or the tab changed during the awaited frame.
  list->SetPosition({0, 1});
  if (spare <= 1 || !seen_ || tab_ != Sales) co_return;
  list->SetPosition({0, 0});
  salesIntroTween = engine::Tween::To(list, engine::ScrollRect::kPosition, {0, 1, 0, 0}, spare / kUnitsASecond);
  salesIntroTween.SetEase(engine::Ease::Linear).OnComplete([] { engine::Log::Info("Content 从下往上滑动动画完成"); });
}

void ShopPanel::KillSalesIntroAnimation() {
  // With no active tween the list is left alone, so that a call at any other time does not halt
  // its scrolling.
  if (!salesIntroTween.IsActive()) return;
  salesIntroTween.Kill();
  SalesList()->Stop();
}

}  // namespace UIModule
