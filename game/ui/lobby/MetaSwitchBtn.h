#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/MetaSwitchBtnComponents.h"
#include "game/ui/lobby/MetaSwitchBottomLayout.h"

namespace DataModule {
struct GlobalMetaModuleInfo;
}

namespace UIModule {

// One tab of the lobby. A tap asks for its page by an event; also while the tab is locked, for the lock is only a sign.
class MetaSwitchBtn : public MetaSwitchBtnComponents, public IMetaSwitchBtn {
 public:
  // Once, right after it was made.
  void InitInfo(const DataModule::GlobalMetaModuleInfo& metaModuleInfo);
  const std::string& MetaInfoId() const override { return metaInfoId; }
  engine::SceneObject& RectTransform() const override { return Object(); }
  void UpdateSelected(std::string_view selectedId) override;

  // The shop opens when the player has learned the game.
  static bool IsShopLockedByTraining();

  void OnCreated() override;
  void OnButtonExtendMetaSwitchBtnClicked() override;

 private:
  bool IsShopEntryLockedByTraining() const;
  void RefreshShopEntryLockAndRedDotState();
  void OnFeatureUnlockStateChanged(bool) { RefreshShopEntryLockAndRedDotState(); }
  engine::Task<> InitSpine();
  void PlaySpine(bool isShow);

  std::string metaInfoId;
  const DataModule::GlobalMetaModuleInfo* _info = nullptr;
  bool isSelected = false, banClick = false, _isUpgradeMainTowerPanelDoAniIng = false;
  // Those that make it look marked or not, and the one of a tap on the tab that is shown.
  engine::Tween iconMove_, iconScale_, backWidth_, backHeight_, punch_;
};

}  // namespace UIModule
