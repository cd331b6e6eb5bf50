#pragma once

#include <memory>

#include "game/ui/bindings/RewardItemUIComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace DataModule {
class IGlobalAssetsInfo;
}
namespace GameModule {
struct RewardConfigSingle;
}

namespace UIModule {

// One reward of any kind. The newest UpdateInfo decides what is seen, whatever is still loading.
class RewardItemUI : public RewardItemUIComponents {
 public:
  enum class BoxAnimState { Locked, Unlocked, Claimed };
  using Entry = std::shared_ptr<const GameModule::RewardConfigSingle>;

  // --- How it looks: set by layouts, or before UpdateInfo
  bool forceHideBG = false;
  // Cards have the portrait for cells that are wider than high; in the new art only.
  bool wide = false;
  // A tap tells what it is.
  bool showPropDetails = true;
  bool showPropName = false;
  // Without the "+" in front of the count.
  bool HideCountPrefix = false;

  // --- In the old art only
  // "x" in front of the count; nothing at all.
  bool useXType = true, noUseType = false;
  bool autoUpdateBG = true, autoUpdateIcon = true, showMask = true, showRedDot = false;
  // Cards: the badge of their kind, the copies for the next level, and the whole card in the place of its portrait.
  bool cardShowType = true, cardShowProgress = false, cardRewardUseCardArt = false;
  // Picture, frame and count alone.
  bool useResourceDisplayStyle = false;

  using RewardItemUIComponents::UpdateInfo;
  void UpdateInfo(Entry entry);
  const Entry& CurrentData() const { return _currentData; }

  void SetIsShowCount(bool show);
  void SetIsShowName(bool show);
  // For chests; also while theirs is still loading.
  void SetBoxAnimState(BoxAnimState state);

  void OnCreated() override { ShowName(); }
  void OnButtonExtendShowDesClicked() override;

 private:
  struct Icon;
  // The newer art has pictures of its own for each kind, and no level, badge or progress.
  bool HasOwnPictures() const { return ObjectHeroCard() != nullptr; }
  const DataModule::IGlobalAssetsInfo* Row() const;

  engine::Task<> ShowPictures(const DataModule::IGlobalAssetsInfo* row);
  Icon IconOf(const DataModule::IGlobalAssetsInfo& row) const;
  std::string FrameOf(const DataModule::IGlobalAssetsInfo& row) const;
  int LevelOf(const DataModule::IGlobalAssetsInfo& row) const;
  bool IsCardArt(const DataModule::IGlobalAssetsInfo& row) const;
  bool ShowsType(const DataModule::IGlobalAssetsInfo& row) const;

  void RememberSizes();
  void ShowCount();
  void ShowName();
  void ShowFrame(const DataModule::IGlobalAssetsInfo& row);
  void ShowProgress(const DataModule::IGlobalAssetsInfo& row);
  void ShowOnly(const engine::SceneObject* icon);
  void Place(const engine::Image& icon, const DataModule::IGlobalAssetsInfo& row) const;
  void Play(engine::Skeletal& icon, std::shared_ptr<const engine::SkeletalData> data, bool loops);

  UIFramework::AssetLoads loads_;
  Entry _currentData;
  // How a chest is to move; null for everything else. The chest itself once it is there.
  const char* boxClip_ = nullptr;
  engine::Ref<engine::Skeletal> chest_;
  // As the layout has them; taken at the first UpdateInfo, which may come before the cell is shown.
  engine::Vec2 _imageBackSize, _maskBornSize, _imageIconSize;
};

}  // namespace UIModule
