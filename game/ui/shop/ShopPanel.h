#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/ui/bindings/ShopPanelComponents.h"
#include "game/ui/framework/PanelInterfaces.h"

namespace DataModule {
struct ArenaPackageData;
struct GlobalShopInfo;
}  // namespace DataModule

namespace UIModule {

class BtnHumanPackItem;

// The shop's page in the lobby, in either art: packs, supplies and arena packs. It is filled anew whenever it is shown;
// times and lights run only while it is.
class ShopPanel : public ShopPanelComponents,
                  public UIFramework::IPanelOnOnSecondClick,
                  public UIFramework::IMetaShopPanelJump {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;
  void OnLateTick() override;

  void ShowSales();
  void ShowPrimary();
  void ShowArena();
  // Nobody buys before the training is over.
  bool IsShopLockedByTraining() const;

  void PanelOnOnSecondClickInit() override;
  void OnSecondClick(int step) override;
  void OnHide() override;
  void JumpToResPos(const std::string& resourceId) override;
  void JumpToUniversalCardPos() override;

 private:
  using Row = DataModule::GlobalShopInfo;
  using Rows = std::vector<const Row*>;
  enum Tab { Sales, Primary, Arena };

  // --- The page
  void Fill();
  void ApplyTrainingLockUI();
  void OpenTab(Tab tab);
  void OnTabChanged(int tab);
  void ShowTimes();
  template <class Do>
  void ForCells(Do tell);
  engine::ScrollRect* SalesList() const;
  void GoToBuyChests();
  engine::Task<> ScrollTo(engine::SceneObject* section);

  // --- Packs
  void CreatSales();
  void CreatRuneStonePack();
  void PreparePlaySlideUpAnimation();
  engine::Task<> PlaySlideUpAnimation();
  void KillSalesIntroAnimation();

  // --- Supplies
  void CreatPrimary();
  void CreatDailyOffers();
  template <class Cell>
  void FillResource(engine::SceneObject* first, engine::SceneObject* last, const Rows& rows, const char* badge);
  void RefreshDailyItem();
  void RefreshDailyAdCallBack();
  void TellOfVideos();

  // --- Arena packs
  engine::SceneObject* OnGetItemByIndex(int index);

  engine::Task<> RewardFlyCollectAnimation(std::string text);
  engine::SceneObject* FlyFrom(std::string_view resource, int cell) const;

  std::vector<std::shared_ptr<DataModule::ArenaPackageData>> arenaPackItemList;
  Tab tab_ = Sales;
  // Filled at the end of the frame in which it was shown, if it still is.
  bool seen_ = false, stale_ = false;
  double toldAt_ = 0;
  bool refresh_daily_shop = false, primaryIsShow = false;
  bool _pendingPlaySlideUpAnimation = false, _hasTriggeredPlaySlideUpAnimationOnce = false, playIntro_ = false;
  engine::Tween salesIntroTween;
};

}  // namespace UIModule
